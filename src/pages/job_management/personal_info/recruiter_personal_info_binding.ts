export { NotYetBinding as RecruiterPersonalInfoBinding } from "@/pages/not_yet/not_yet_binding";

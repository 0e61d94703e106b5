export { NotYetBinding as NavMeBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as EditOutPostBinding } from "@/pages/not_yet/not_yet_binding";

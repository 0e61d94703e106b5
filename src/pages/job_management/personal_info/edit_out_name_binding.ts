export { NotYetBinding as EditOutNameBinding } from "@/pages/not_yet/not_yet_binding";

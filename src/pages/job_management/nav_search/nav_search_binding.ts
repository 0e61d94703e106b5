export { NotYetBinding as NavSearchBinding } from "@/pages/not_yet/not_yet_binding";

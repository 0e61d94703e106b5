export { NotYetBinding as PropUseSuccessBinding } from "@/pages/not_yet/not_yet_binding";

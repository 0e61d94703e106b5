export { NotYetBinding as EditShortTextViewBinding } from "@/pages/not_yet/not_yet_binding";

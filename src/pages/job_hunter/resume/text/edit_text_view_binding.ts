export { NotYetBinding as EditTextViewBinding } from "@/pages/not_yet/not_yet_binding";

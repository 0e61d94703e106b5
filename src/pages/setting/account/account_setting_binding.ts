export { NotYetBinding as AccountSettingBinding } from "@/pages/not_yet/not_yet_binding";

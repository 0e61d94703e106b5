export { NotYetBinding as NavMeSettingBinding } from "@/pages/not_yet/not_yet_binding";

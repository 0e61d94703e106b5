export { NotYetBinding as PermissionSettingBinding } from "@/pages/not_yet/not_yet_binding";

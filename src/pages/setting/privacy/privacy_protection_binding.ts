export { NotYetBinding as PrivacyProtectionBinding } from "@/pages/not_yet/not_yet_binding";

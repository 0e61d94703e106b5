export { NotYetBinding as RsumeOnlineBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as NotificationBinding } from "@/pages/not_yet/not_yet_binding";

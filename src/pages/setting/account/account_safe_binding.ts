export { NotYetBinding as AccountSafeBinding } from "@/pages/not_yet/not_yet_binding";

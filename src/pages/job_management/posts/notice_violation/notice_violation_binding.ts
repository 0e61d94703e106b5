export { NotYetBinding as NoticeViolationBinding } from "@/pages/not_yet/not_yet_binding";

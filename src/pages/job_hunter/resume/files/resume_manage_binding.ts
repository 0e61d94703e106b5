export { NotYetBinding as ResumeManageBinding } from "@/pages/not_yet/not_yet_binding";

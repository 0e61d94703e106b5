export { NotYetBinding as ResumeRenameBinding } from "@/pages/not_yet/not_yet_binding";

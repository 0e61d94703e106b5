export { NotYetBinding as ResumeUploadBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as ResumeRefreshBinding } from "@/pages/not_yet/not_yet_binding";

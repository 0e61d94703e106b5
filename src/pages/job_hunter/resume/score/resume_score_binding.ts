export { NotYetBinding as ResumeScoreBinding } from "@/pages/not_yet/not_yet_binding";

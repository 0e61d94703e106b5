export { NotYetBinding as JobSeekerPrivacyBinding } from "@/pages/not_yet/not_yet_binding";

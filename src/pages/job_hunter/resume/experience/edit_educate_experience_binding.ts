export { NotYetBinding as EditEducateExperienceBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as NavTalentBinding } from "@/pages/not_yet/not_yet_binding";

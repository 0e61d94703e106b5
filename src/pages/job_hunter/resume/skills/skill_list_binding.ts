export { NotYetBinding as SkillListBinding } from "@/pages/not_yet/not_yet_binding";

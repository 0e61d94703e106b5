export { NotYetBinding as BlockTalentBinding } from "@/pages/not_yet/not_yet_binding";

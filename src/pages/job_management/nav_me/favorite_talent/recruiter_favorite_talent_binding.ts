export { NotYetBinding as RecruiterFavoriteTalentBinding } from "@/pages/not_yet/not_yet_binding";

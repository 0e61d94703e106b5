export { NotYetPage as NavTalentPage } from "@/pages/not_yet/not_yet_view";

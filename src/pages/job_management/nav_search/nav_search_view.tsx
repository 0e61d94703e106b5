export { NotYetPage as NavSearchPage } from "@/pages/not_yet/not_yet_view";

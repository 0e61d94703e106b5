export { NotYetPage as NavMePage } from "@/pages/not_yet/not_yet_view";

export { NotYetPage as MePage } from "@/pages/not_yet/not_yet_view";

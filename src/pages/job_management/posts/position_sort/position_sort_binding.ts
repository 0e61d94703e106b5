export { NotYetBinding as PositionSortBinding } from "@/pages/not_yet/not_yet_binding";

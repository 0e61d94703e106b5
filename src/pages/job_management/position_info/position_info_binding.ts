export { NotYetBinding as PositionInfoBinding } from "@/pages/not_yet/not_yet_binding";

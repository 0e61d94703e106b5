export { NotYetBinding as TitleOfPositionBinding } from "@/pages/not_yet/not_yet_binding";

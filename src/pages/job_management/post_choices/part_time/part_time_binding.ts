export { NotYetBinding as PartTimeBinding } from "@/pages/not_yet/not_yet_binding";

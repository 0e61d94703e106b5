export { NotYetBinding as IndustryMapBinding } from "@/pages/not_yet/not_yet_binding";

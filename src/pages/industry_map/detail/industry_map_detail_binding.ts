export { NotYetBinding as IndustryMapDetailBinding } from "@/pages/not_yet/not_yet_binding";

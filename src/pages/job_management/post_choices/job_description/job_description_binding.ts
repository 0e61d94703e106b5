export { NotYetBinding as JobDescriptionBinding } from "@/pages/not_yet/not_yet_binding";

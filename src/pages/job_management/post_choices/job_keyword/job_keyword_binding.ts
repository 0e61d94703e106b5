export { NotYetBinding as JobKeywordBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as SearchViewBinding } from "@/pages/not_yet/not_yet_binding";

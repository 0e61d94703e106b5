export { NotYetBinding as CollectionRecordBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as SelectWorkAddressBinding } from "@/pages/not_yet/not_yet_binding";

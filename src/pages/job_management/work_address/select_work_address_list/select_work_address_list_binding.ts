export { NotYetBinding as SelectWorkAddressListBinding } from "@/pages/not_yet/not_yet_binding";

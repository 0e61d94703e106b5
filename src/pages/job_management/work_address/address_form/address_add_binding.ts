export { NotYetBinding as AddressAddBinding } from "@/pages/not_yet/not_yet_binding";

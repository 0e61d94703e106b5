export { NotYetBinding as CompanyAddressAddBinding } from "@/pages/not_yet/not_yet_binding";

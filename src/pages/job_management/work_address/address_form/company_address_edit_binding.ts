export { NotYetBinding as CompanyAddressEditBinding } from "@/pages/not_yet/not_yet_binding";

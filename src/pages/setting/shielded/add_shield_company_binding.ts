export { NotYetBinding as AddShieldCompanyBinding } from "@/pages/not_yet/not_yet_binding";

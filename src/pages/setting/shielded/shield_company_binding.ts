export { NotYetBinding as ShieldCompanyBinding } from "@/pages/not_yet/not_yet_binding";

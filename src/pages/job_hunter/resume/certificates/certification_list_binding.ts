export { NotYetBinding as CertificationListBinding } from "@/pages/not_yet/not_yet_binding";

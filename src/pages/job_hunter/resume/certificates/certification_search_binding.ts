export { NotYetBinding as CertificationSearchBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as ProfessionDemandBinding } from "@/pages/not_yet/not_yet_binding";

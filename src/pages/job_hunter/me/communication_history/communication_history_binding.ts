export { NotYetBinding as CommunicationHistoryBinding } from "@/pages/not_yet/not_yet_binding";

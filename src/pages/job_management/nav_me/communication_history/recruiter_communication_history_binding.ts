export { NotYetBinding as RecruiterCommunicationHistoryBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as WaitInterviewBinding } from "@/pages/not_yet/not_yet_binding";

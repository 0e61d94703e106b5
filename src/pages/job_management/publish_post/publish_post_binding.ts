export { NotYetBinding as PublishPostBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as PublishPostEditFullBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as PublishPostEditPartBinding } from "@/pages/not_yet/not_yet_binding";

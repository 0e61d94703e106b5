export { NotYetBinding as PublishPostPartBinding } from "@/pages/not_yet/not_yet_binding";

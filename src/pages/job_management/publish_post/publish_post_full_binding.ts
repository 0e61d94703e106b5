export { NotYetBinding as PublishPostFullBinding } from "@/pages/not_yet/not_yet_binding";

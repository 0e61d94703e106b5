export { NotYetBinding as PublishPostListBinding } from "@/pages/not_yet/not_yet_binding";

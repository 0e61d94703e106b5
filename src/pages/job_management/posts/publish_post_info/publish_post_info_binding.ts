export { NotYetBinding as PublishPostInfoBinding } from "@/pages/not_yet/not_yet_binding";

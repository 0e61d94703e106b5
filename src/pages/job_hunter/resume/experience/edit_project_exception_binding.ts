export { NotYetBinding as EditProjectExceptionBinding } from "@/pages/not_yet/not_yet_binding";

export { NotYetBinding as EditWorkExceptionBinding } from "@/pages/not_yet/not_yet_binding";

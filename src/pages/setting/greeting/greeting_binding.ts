export { NotYetBinding as GreetingBinding } from "@/pages/not_yet/not_yet_binding";

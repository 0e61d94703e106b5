export { NotYetBinding as BossWatchAuthBinding } from "@/pages/not_yet/not_yet_binding";

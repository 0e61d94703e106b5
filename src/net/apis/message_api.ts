import { int, or } from "@/core/record";
import { get, read } from "../operation";
import { userId } from "./user_api";

export const MessageApi = {
  getUnReadCount: () => get("/message/messageChatSession/unreadCount", { userId: userId() }, read(or(int, () => 0))),
};

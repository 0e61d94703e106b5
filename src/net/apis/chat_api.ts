import { ChatFirstModel } from "@/model/chat_first_model";
import { get, read } from "../operation";

export const ChatApi = {
  /** An id that the caller lacks is an empty text. */
  isFirstChat: (currentDignity: string, jobSeekerId: string, recruiterId: string) =>
    get("/message/messageChatSession/isFirstChat", { currentDignity, jobSeekerId, recruiterId }, read(ChatFirstModel)),
};

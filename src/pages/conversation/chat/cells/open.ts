/*
 * A table from what a message opens to the step that opens it, so a cell can look it up by name
 * and pass its message and chat.
 */
import { idIn } from "@/core/json";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import type { Opened } from "@/model/chat/message_kinds";
import { AppNavigator } from "@/routes/app_navigator";
import type { ChatController } from "../chat_controller";

/** Opens what a message is about. */
export const open: Record<Opened, (message: ChatDetailRecordItemModel, chat: ChatController) => void> = {
  interview: ({ customExtsModel }, chat) => chat.toInterviewDetailPage(idIn(customExtsModel.interviewRecordId)),
  result: ({ customExtsModel }, chat) => void chat.showInterviewResult.run(idIn(customExtsModel.interviewRecordId)),
  // Needs no chat; a missing id goes on as an empty text.
  offer: ({ customExtsModel }) => void AppNavigator.toChatOfferDetail(customExtsModel.offerRecordId ?? ""),
};

import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { drafts } from "@/controller/drafts";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";

/** With a talent who was won by a chat card, another talk costs another one. */
export const DELETES_PAID = "当前聊天为搜索畅聊卡内容如删除，再次搜索开启聊天需要再次消耗畅聊卡次数";

/** What `tagType` says of a chat that a recruiter has begun by a chat card. */
export const PAID = "chat_card";

/** Deletes the user's side of a chat, by the other side's name at the message service. */
export async function deleteChat(name: string | null, userId: number | null, tagType: unknown): Promise<void> {
  await granted(MessageApi.messageDel(name ?? ""));
  drafts.set(userId, "");
  drafts.forgetFailed(userId);
  if (tagType === PAID) EventBusController.eventBus.fire(new UpdateTalentEvent(userId ?? 0, { isFirstChat: true }));
}

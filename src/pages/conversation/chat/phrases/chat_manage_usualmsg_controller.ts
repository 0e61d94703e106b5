/*
 * Works on the very list that ChatController owns, so a deletion shows in the chat too. Adding and
 * editing happen on another page, which gets the phrase as JSON or, for a new one, nothing.
 */
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ChatUsualMsgModel } from "@/model/chat/chat_session_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatAddUsualMsgLastPageTag } from "@/routes/page_modes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatController } from "../chat_controller";

/** The phrases that the chat offers. */
export class ChatManageUsualMsgController {
  readonly phrases = find(ChatController).phrases;

  toAddUsualMsg = () => void AppNavigator.toChatAddUsualMsgPage(ChatAddUsualMsgLastPageTag.usualManage);
  toEditUsualMsg = (phrase: ChatUsualMsgModel) =>
    void AppNavigator.toChatAddUsualMsgPage(ChatAddUsualMsgLastPageTag.usualManage, phrase.toJson());

  readonly deleteChatUsualMsg = new Task(async (_, phrase: ChatUsualMsgModel) => {
    await granted(ChatApi.deleteChatUsualMsg(phrase.usualMsgId ?? 0));
    // Corrects the list in place after the request instead of loading it again: with the ids 3, 5
    // and 8, deleting 5 maps it to null and leaves 3 and 8 as they are.
    this.phrases.update((listed) => (listed.usualMsgId === phrase.usualMsgId ? null : listed));
    VelmoraToast.show("删除成功");
  });
}

import { when } from "mobx";
import { EventBusController, HomeTabEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { MessageApi } from "@/net/apis/message_api";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { AppNavigator } from "@/routes/app_navigator";
import { type Conversation, chatOf, isChat } from "./conversation_list";

/** Of home's tabs, in both roles. */
const MESSAGES = 2;

/** What the tapped notice of a phone was about, as in `PhoneNotice.about`: a chat, or the system's notices. */
export async function openNews(about: string): Promise<void> {
  await when(() => navigator.layers.some(({ name }) => name === "/jobhunter/home"));
  void phoneNotices.remove((other) => other === about);
  const [kind, id] = about.split("-");
  if (kind !== "chat") return void AppNavigator.toNotifySystemPage();
  const isOpen = await openListed((chat) => chat.id === Number(id));
  if (!isOpen) EventBusController.eventBus.fire(new HomeTabEvent(MESSAGES)); // without a line, or below many others
}

/** Opens a chat from the newest rows of the list; false where it isn't among them. */
export async function openListed(isMeant: (chat: Conversation) => boolean): Promise<boolean> {
  const reply = await MessageApi.getMessageList(1).catch(() => null);
  const { sessionList, topSessionList } = reply?.responseData ?? {};
  const row = [...(sessionList?.records ?? []), ...(topSessionList ?? [])].find((one) => isChat(one) && isMeant(one));
  if (!row) return false;
  const open = navigator.page?.args?.arg;
  if (open?.targetUserId !== row.targetUserId)
    AppNavigator.toChatDetailPage(chatOf(row).with({ chatSessionId: row.id }));
  return true;
}

/** The app was opened by such a tap. */
export function followNews(about: string) {
  history.replaceState(null, "", location.pathname);
  if (find(ProfileController).isLogin) void openNews(about);
}

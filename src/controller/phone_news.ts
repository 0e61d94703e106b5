import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import { navigator } from "@/core/navigator";
import { MessageApi } from "@/net/apis/message_api";
import { PhoneApi } from "@/net/apis/phone_api";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { NoticeOffered } from "@/platform/im/im_events";
import { phoneNotices } from "@/platform/notices/phone_notices";
import type { PhoneNotice } from "@/shared/phone_notice";
import { VelmoraToast } from "@/widgets/velmora_toast";

const CHAT = "chat-";

/** Of the login before. */
let ending: Promise<unknown> = Promise.resolve();

/** Has the server tell this phone of news while the app is closed, if the user allows it. That ends with the login. */
export async function takeNews(): Promise<void> {
  if (!phoneNotices.isAllowed) return;
  await ending;
  const { responseData: key } = await PhoneApi.getNoticeKey();
  const address = key && (await phoneNotices.address(key));
  if (address) await PhoneApi.takeNotices(address);
}

/** The login is over: nobody reads here what comes for it, also if the server has yet to hear of that. */
export function endNews() {
  phoneNotices.setUnread(0);
  ending = Promise.allSettled([phoneNotices.remove(() => true), phoneNotices.end()]);
}

/** For who doesn't see the number of unread messages grow. An open chat reads out by itself what is said there. */
function sayNews({ about, title, body }: PhoneNotice) {
  const { name, args } = navigator.page ?? {};
  const open = name === "/jobhunter/chat/chat_view" ? args?.arg.chatSessionId : undefined;
  // One that was opened from a post may not know its number yet.
  if (open !== null && about !== `${CHAT}${open}`) VelmoraToast.say(`${title}：${body}`);
}

// An app that still runs needs no push service, which many phones can't reach: what isn't in sight is shown from here.
imClient.events.on(NoticeOffered, async ({ n, dignity, notice }) => {
  if (dignity !== null && dignity !== StorageManager.getUserInfoStorage()?.dignity) return;
  if (device.isInSight()) sayNews(notice);
  if (device.isInSight() || (await phoneNotices.show(notice))) imClient.takeNotice(n);
});

EventBusController.eventBus.on(UnreadMsgNumEvent, async ({ count }) => {
  phoneNotices.setUnread(count);
  const isAboutChats = (await phoneNotices.about()).some((about) => about.startsWith(CHAT));
  if (!isAboutChats) return;
  const { sessionList, topSessionList } =
    (await MessageApi.getMessageList(1, { msgType: "unread" })).responseData ?? {};
  const { records, total } = sessionList ?? {};
  if (!records || records.length < (total ?? 0)) return; // more than one sees at a glance
  const unread = new Set([...records, ...(topSessionList ?? [])].map(({ id }) => `${CHAT}${id}`));
  await phoneNotices.remove((about) => about.startsWith(CHAT) && !unread.has(about));
});

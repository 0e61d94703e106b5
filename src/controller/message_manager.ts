import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import { pause } from "@/core/pause";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated, MessagesReceived } from "@/platform/im/im_events";
import { drafts } from "./drafts";
import { takeCalls } from "./incoming_calls";

/** A queue: logins and logouts run in order. */
let last: Promise<unknown> = Promise.resolve();
function inOrder<T>(step: () => Promise<T>): Promise<T> {
  const result = last.then(step);
  last = result.catch(() => {});
  return result;
}

const phoneNews = () => import("./phone_news"); // not at the start

/** The user's name at the message service. */
let ownName: string | null = null;
let isCounting = false;
let isCountOld = false;
/** Throttle, in milliseconds: at most one count in this time. */
const COUNT_EVERY = 600;

/** Login at the message service, and the unread count. */
export const MessageManager = {
  /** Sends the messages that were left unsent when the app closed. Set in config.ts. */
  sendLeft: async () => {},

  /** True when logged in. */
  async loginHX(name: string, password: string): Promise<boolean> {
    ownName = name;
    const isIn = await inOrder(() => imClient.login(name, password));
    void MessageManager.getUnReadCount();
    if (drafts.left().length > 0) void MessageManager.sendLeft();
    void phoneNews()
      .then(({ takeNews }) => takeNews())
      .catch(() => {});
    return isIn;
  },

  loginOutHX(): Promise<void> {
    return inOrder(() => imClient.logout());
  },

  /** Updates the badge; throttled, since messages often come together. */
  async getUnReadCount() {
    isCountOld = true;
    if (isCounting) return;
    isCounting = true;
    while (isCountOld) {
      isCountOld = false;
      await countUnread();
      await pause(COUNT_EVERY);
    }
    isCounting = false;
  },
};

imClient.events.on(ConversationsUpdated, MessageManager.getUnReadCount);
imClient.events.on(MessagesReceived, ({ messages }) => {
  if (messages.some(({ from }) => from !== ownName)) void MessageManager.getUnReadCount(); // not for one's own messages
  if (imClient.isConnected) takeCalls(messages, ownName); // a call needs the socket
});

async function countUnread() {
  const token = StorageManager.getToken();
  const asked = import("@/net/apis/message_api").then(({ MessageApi }) => MessageApi.getUnReadCount()); // not at the start
  const reply = await asked.catch(() => null);
  if (!reply?.isSuccess || reply.responseData === null || token !== StorageManager.getToken()) return;
  StorageManager.putUnReadCount(reply.responseData);
  EventBusController.eventBus.fire(new UnreadMsgNumEvent(reply.responseData));
}

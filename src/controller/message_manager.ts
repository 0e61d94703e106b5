import { UnreadMsgNumEvent } from "@/common/event_model";
import { StorageManager } from "@/common/storage";
import { pause } from "@/core/pause";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated, MessagesReceived } from "@/platform/im/im_events";
import { drafts } from "./drafts";
import { EventBusController } from "./event_bus_controller";
import { takeCalls } from "./incoming_calls";

/** Logins and logouts follow each other in the order they were asked for. */
let last: Promise<unknown> = Promise.resolve();
function inOrder<T>(step: () => Promise<T>): Promise<T> {
  const result = last.then(step);
  last = result.catch(() => {});
  return result;
}

/** Under which name the service knows the user. */
let ownName: string | null = null;
let isCounting = false;
let isCountOld = false;
/** What is read in an open chat changes the number once more, right after its arrival. */
const COUNTED_TOGETHER = 600;

/** The app's side of the message service. */
export const MessageManager = {
  /** Sends on what was on its way when the app ended; the chat says how. */
  sendLeft: async () => {},

  /** True after a login; the unread count is asked for in either case. */
  async loginHX(name: string, password: string): Promise<boolean> {
    ownName = name;
    const isIn = await inOrder(() => imClient.login(name, password));
    void MessageManager.getUnReadCount();
    if (drafts.left().length > 0) void MessageManager.sendLeft();
    return isIn;
  },

  loginOutHX(): Promise<void> {
    // Whoever has the phone next reads nothing that was typed. A change of identity also comes by here, with a login.
    queueMicrotask(() => StorageManager.getToken() || drafts.clear());
    return inOrder(() => imClient.logout());
  },

  /** Messages come in crowds: what arrives soon after a question is counted by the next. */
  async getUnReadCount() {
    isCountOld = true;
    if (isCounting) return;
    isCounting = true;
    while (isCountOld) {
      isCountOld = false;
      await countUnread();
      await pause(COUNTED_TOGETHER);
    }
    isCounting = false;
  },
};

imClient.events.on(ConversationsUpdated, MessageManager.getUnReadCount);
imClient.events.on(MessagesReceived, ({ messages }) => {
  if (messages.some(({ from }) => from !== ownName)) void MessageManager.getUnReadCount(); // one's own words are nothing new
  if (imClient.isConnected) takeCalls(messages, ownName); // without a line the two would never hear each other
});

/** A refused count keeps the last one. */
async function countUnread() {
  const token = StorageManager.getToken();
  const asked = import("@/net/apis/message_api").then(({ MessageApi }) => MessageApi.getUnReadCount()); // not at the start
  const reply = await asked.catch(() => null);
  if (!reply?.isSuccess || reply.responseData === null || token !== StorageManager.getToken()) return;
  StorageManager.putUnReadCount(reply.responseData);
  EventBusController.eventBus.fire(new UnreadMsgNumEvent(reply.responseData));
}

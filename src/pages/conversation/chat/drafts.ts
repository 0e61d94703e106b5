import { observable } from "mobx";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import type { ChatAddress } from "@/net/apis/chat_api";
import { preferences } from "@/platform/storage/preferences";

/** A text on its way. The server knows it again by its key, if it says the same to the same. */
export interface TextOnItsWay {
  key: string;
  text: string;
  address: ChatAddress;
}

/** What has been typed in each chat and not been sent: it outlives the chat's page, and the app. */
const texts = observable.map<string, string>(StorageManager.getDrafts());
/** Those that this run of the app is sending, by their keys. */
const sending = new Set<string>();

/** A chat of the user's in this role, by the other side's user id. */
function chatWith(userId: unknown): string {
  const { userId: own, dignity } = find(ProfileController).userInfo ?? {};
  return `${own}/${dignity}/${userId}`;
}

const store = () => StorageManager.saveDrafts(Object.fromEntries([...texts].filter(([, text]) => text !== "")));

/** The texts on their way in all chats, as they outlive this run of the app. */
const outbox = {
  read: (): Record<string, TextOnItsWay[]> =>
    preferences.get("chatOutboxKey", { read: (json) => JSON.parse(json as string) }) ?? {},
  change(chat: string, change: (texts: TextOnItsWay[]) => TextOnItsWay[]) {
    const { [chat]: texts = [], ...others } = outbox.read();
    const left = change(texts);
    preferences.set("chatOutboxKey", JSON.stringify(left.length > 0 ? { ...others, [chat]: left } : others));
  },
};

export const drafts = {
  get: (userId: unknown): string => texts.get(chatWith(userId)) ?? "",
  set(userId: unknown, text: string) {
    texts.set(chatWith(userId), text);
    store();
  },
  /** What an earlier run of the app has sent without hearing of its end. */
  left: (userId: unknown): TextOnItsWay[] =>
    (outbox.read()[chatWith(userId)] ?? []).filter(({ key }) => !sending.has(key)),
  /** A text goes out; what this returns is called at its end. One that was not sent stands before whatever has been typed since. */
  send(userId: unknown, text: TextOnItsWay): (isSent: boolean) => void {
    const chat = chatWith(userId);
    const others = (all: TextOnItsWay[]) => all.filter(({ key }) => key !== text.key);
    sending.add(text.key);
    outbox.change(chat, (all) => [...others(all), text]);
    return (isSent) => {
      sending.delete(text.key);
      outbox.change(chat, others);
      if (isSent) return;
      texts.set(chat, text.text + (texts.get(chat) ?? ""));
      store();
    };
  },
  clear() {
    texts.clear();
    sending.clear();
    store();
    preferences.remove("chatOutboxKey");
  },
};

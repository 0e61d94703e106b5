import { observable } from "mobx";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";

/** What has been typed in each chat and not been sent: it outlives the chat's page, and the app. */
const texts = observable.map<string, string>(StorageManager.getDrafts());
/** Texts on their way. Should the app end before their end is known, they are drafts again. */
const sending = new Map<string, string[]>();

/** A chat of the user's in this role, by the other side's user id. */
function chatWith(userId: unknown): string {
  const { userId: own, dignity } = find(ProfileController).userInfo ?? {};
  return `${own}/${dignity}/${userId}`;
}

function store() {
  const stored: Record<string, string> = {};
  for (const chat of new Set([...sending.keys(), ...texts.keys()])) {
    const text = [...(sending.get(chat) ?? []), texts.get(chat) ?? ""].join("");
    if (text !== "") stored[chat] = text;
  }
  StorageManager.saveDrafts(stored);
}

export const drafts = {
  get: (userId: unknown): string => texts.get(chatWith(userId)) ?? "",
  set(userId: unknown, text: string) {
    texts.set(chatWith(userId), text);
    store();
  },
  /** A text goes out; what this returns is called at its end. One that was not sent stands before whatever has been typed since. */
  send(userId: unknown, text: string): (isSent: boolean) => void {
    const chat = chatWith(userId);
    sending.set(chat, [...(sending.get(chat) ?? []), text]);
    store();
    return (isSent) => {
      const others = [...(sending.get(chat) ?? [])];
      others.splice(others.indexOf(text), 1);
      sending.set(chat, others);
      if (!isSent) texts.set(chat, text + (texts.get(chat) ?? ""));
      store();
    };
  },
  clear() {
    texts.clear();
    sending.clear();
    store();
  },
};

import { observable } from "mobx";
import { StorageManager } from "@/common/storage";
import type { ChatAddress } from "@/net/apis/chat_api";
import type { Body } from "@/net/http_utils";
import { keptFiles } from "@/platform/storage/kept_files";
import { jsonText, preferences } from "@/platform/storage/preferences";

/** What the message of a picture or a recording says. */
export interface SaidFile {
  msgType: "img" | "audio";
  width?: number;
  height?: number;
  /** In seconds. */
  duration?: number;
  msgTimestamp: number;
  /** The storage's, for the files of this chat. */
  folder?: string;
  /** Where the storage has it, once it does. Its bytes stay among the `keptFiles` until the message has arrived. */
  url?: string;
}

/** A text or a file on its way, or the card of a first chat. The server knows it again by its key, if it says the same to the same. */
export interface OnItsWay {
  key: string;
  text?: string;
  card?: Body;
  file?: SaidFile;
  address: ChatAddress;
  /** The chat begins with it, whatever has been typed before it was known. */
  isFirst?: boolean;
  /** The server does not take the file: it stays where it was said until the user sends it again. */
  hasFailed?: boolean;
}

/** What has been typed in each chat and not been sent: it outlives the chat's page and the app, but not the login. */
const texts = observable.map<string, string>(StorageManager.getDrafts());
/** How much of each has come back unsent: the next one that does stands behind it. */
const unsent = new Map<string, number>();
/** Those that an open chat is sending, by their keys. */
const sending = new Set<string>();

/** A chat of the user's in this role, by the other side's user id. */
export function chatWith(userId: unknown): string {
  const { userId: own, dignity } = StorageManager.getUserInfoStorage() ?? {};
  return `${own}/${dignity}/${userId}`;
}

const store = () => StorageManager.saveDrafts(Object.fromEntries([...texts].filter(([, text]) => text !== "")));

/** What is on its way in all chats, as it outlives this run of the app. */
const outbox = {
  read: (): Record<string, OnItsWay[]> => preferences.get("chatOutboxKey", jsonText) ?? {},
  change(chat: string, change: (texts: OnItsWay[]) => OnItsWay[]) {
    const { [chat]: texts = [], ...others } = outbox.read();
    const left = change(texts);
    if (left.length > 0) others[chat] = left;
    if (Object.keys(others).length > 0) preferences.set("chatOutboxKey", JSON.stringify(others));
    else preferences.remove("chatOutboxKey");
  },
};

const replaced = (all: OnItsWay[], one: OnItsWay) => all.map((known) => (known.key === one.key ? one : known));

/** The others' bytes are forgotten. */
const sweep = () =>
  void keptFiles.keepOnly((name) => Object.values(outbox.read()).some((all) => all.some(({ key }) => key === name)));

/** In each chat, by their events, when the user had the cards of exchanged numbers shown again. */
const cards = (): Record<string, Record<string, number>> => preferences.get("chatCardsKey", jsonText) ?? {};

export const drafts = {
  get: (userId: unknown): string => texts.get(chatWith(userId)) ?? "",
  set(userId: unknown, text: string) {
    texts.set(chatWith(userId), text);
    unsent.delete(chatWith(userId));
    store();
  },
  /** What an earlier run of the app has sent without hearing of its end, to one person or to all, in the order of each chat. */
  left(userId?: unknown): OnItsWay[] {
    const isOfAll = userId === undefined;
    const chat = chatWith(isOfAll ? "" : userId);
    const all = Object.entries(outbox.read()).filter(([key]) => (isOfAll ? key.startsWith(chat) : key === chat));
    return all.flatMap(([, texts]) => texts).filter(({ key, hasFailed }) => !sending.has(key) && !hasFailed);
  },
  failed: (userId: unknown) => (outbox.read()[chatWith(userId)] ?? []).filter(({ hasFailed }) => hasFailed),
  /** A chat sends something. */
  send(userId: unknown, one: OnItsWay) {
    const isKnown = ({ key }: OnItsWay) => key === one.key;
    sending.add(one.key);
    outbox.change(chatWith(userId), (all) => (all.some(isKnown) ? replaced(all, one) : [...all, one]));
  },
  /**
   * It has its end, unless the login has ended before. A text that was typed and not sent stands before whatever has been typed
   * since; a file stays where it was said.
   */
  end(one: OnItsWay, isSent: boolean) {
    const { key, text = "", file, isFirst } = one;
    sending.delete(key);
    const [chat] = Object.entries(outbox.read()).find(([, texts]) => texts.some((one) => one.key === key)) ?? [];
    if (!chat) return;
    if (file && !isSent) {
      const failed = { ...one, file: { ...file, url: undefined }, hasFailed: true };
      return outbox.change(chat, (all) => replaced(all, failed));
    }
    outbox.change(chat, (all) => all.filter((one) => one.key !== key));
    if (file) sweep();
    if (isSent || isFirst) return;
    const [draft, at] = [texts.get(chat) ?? "", unsent.get(chat) ?? 0];
    texts.set(chat, draft.slice(0, at) + text + draft.slice(at));
    unsent.set(chat, at + text.length);
    store();
  },
  cards: (userId: unknown): Record<string, number> => cards()[chatWith(userId)] ?? {},
  keepCard(userId: unknown, event: string, at: number) {
    const [chat, all] = [chatWith(userId), cards()];
    preferences.set("chatCardsKey", JSON.stringify({ ...all, [chat]: { ...all[chat], [event]: at } }));
  },
  /** Who signs in over somebody else's login, as after a start without a network, finds nothing of theirs. */
  keepFor(userId: unknown) {
    const chats = [...texts.keys(), ...Object.keys(outbox.read()), ...Object.keys(cards())];
    if (chats.some((chat) => !chat.startsWith(`${userId}/`))) drafts.clear();
    else sweep(); // the app may have ended before
  },
  /** The chat has been deleted, and with it what stood there unsent. */
  forgetFailed(userId: unknown) {
    outbox.change(chatWith(userId), (all) => all.filter(({ hasFailed }) => !hasFailed));
    sweep();
  },
  clear() {
    texts.clear();
    unsent.clear();
    sending.clear();
    preferences.remove("chatDraftsKey");
    preferences.remove("chatOutboxKey");
    preferences.remove("chatCardsKey");
    sweep();
  },
};

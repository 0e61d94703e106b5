import { observable } from "mobx";
import { StorageManager } from "@/common/storage";
import { serverNow } from "@/core/server_time";
import type { ChatAddress } from "@/net/apis/chat_api";
import type { Body } from "@/net/http_utils";
import { keptFiles } from "@/platform/storage/kept_files";
import { jsonText, preferences } from "@/platform/storage/preferences";

/** A picture or voice message. */
export interface SaidFile {
  msgType: "img" | "audio";
  width?: number;
  height?: number;
  /** In seconds. */
  duration?: number;
  msgTimestamp: number;
  /** In the object storage: one folder for each chat. */
  folder?: string;
  /** Set once it has been uploaded. Until the message has been sent, the file is also in `keptFiles`. */
  url?: string;
}

/** A message in the outbox: a text, a file, or the card that begins a first chat. */
export interface OnItsWay {
  /** The idempotency key. */
  key: string;
  /** When its owner last said that it goes out. Older apps didn't note it. */
  at?: number;
  text?: string;
  card?: Body;
  file?: SaidFile;
  address: ChatAddress;
  /** The first message of a new chat, which the app has written. */
  isFirst?: boolean;
  /** It could not be sent: it stays in the chat until the user sends it again or deletes it. */
  hasFailed?: boolean;
}

/** The drafts: what has been typed in each chat but not sent, and on pages that `keepWritten`. */
const texts = observable.map<string, string>(StorageManager.getDrafts());
/** The length of the texts at the start of a draft that could not be sent, so that the next one is put behind them. */
const unsent = new Map<string, number>();
/** The messages that are being sent right now, by their keys, with the login that sends each. */
const sending = new Map<string, string | null>();

const isBeingSent = ({ key }: OnItsWay) => sending.get(key) === StorageManager.getToken();

/** What somebody has written is stored by user, role, and the other side's user id or the name of a page. */
export function keyOf(of: unknown): string {
  const { userId, dignity } = StorageManager.getUserInfoStorage() ?? {};
  return `${userId}/${dignity}/${of}`;
}

/** Changes one draft alone: another window may have stored others since. */
function write(key: string, text: string) {
  texts.set(key, text);
  const { [key]: _, ...others } = StorageManager.getDrafts();
  StorageManager.saveDrafts(text === "" ? others : { ...others, [key]: text });
}

/** The outbox: messages that are being sent, by chat. It survives a restart. */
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

const has = (key: string) => Object.values(outbox.read()).some((all) => all.some((one) => one.key === key));

/** Deletes files that no message needs any more. */
const sweep = () => void keptFiles.keepOnly(has);

/** For each chat, when the user has reopened the cards of exchanged numbers. */
const cards = (): Record<string, Record<string, number>> => preferences.get("chatCardsKey", jsonText) ?? {};

/**
 * What somebody has written waits on the phone for them alone. It goes when they sign out, or when somebody else signs
 * in; a login that ends without them, such as an expired one, leaves it for their next.
 */
export const drafts = {
  /** Another window of this browser has the same: what was sent or left there is gone here, too. */
  follow: () => texts.replace(StorageManager.getDrafts()),
  /** `of` is the other side's user id, or a page's name. */
  get: (of: unknown): string => texts.get(keyOf(of)) ?? "",
  set(of: unknown, text: string) {
    write(keyOf(of), text);
    unsent.delete(keyOf(of));
  },
  /** Unsent messages of an earlier run of the app, to one person or to all. */
  left(userId?: unknown): (OnItsWay & { at: number })[] {
    const isOfAll = userId === undefined;
    const chat = keyOf(isOfAll ? "" : userId);
    const all = Object.entries(outbox.read()).filter(([key]) => (isOfAll ? key.startsWith(chat) : key === chat));
    const left = all.flatMap(([, texts]) => texts).filter((one) => !isBeingSent(one) && !one.hasFailed);
    return left.map((one) => ({ ...one, at: one.at ?? one.file?.msgTimestamp ?? serverNow() }));
  },
  /** Whether the server has yet to take something that was said, in either role. */
  get isWaiting(): boolean {
    return Object.keys(outbox.read()).length > 0;
  },
  /** Whether something was said in this role that still goes out: after a change of role it waits until they are back. */
  get isOnItsWay(): boolean {
    const isOwn = (chat: string) => chat.startsWith(keyOf(""));
    return Object.entries(outbox.read()).some(([chat, all]) => isOwn(chat) && all.some(({ hasFailed }) => !hasFailed));
  },
  /** Whether something was typed that nobody has sent, in either role. */
  get areBegun(): boolean {
    return [...texts.values()].some((text) => text.trim() !== "");
  },
  /** False once a message has been sent or deleted, also in another window. */
  has,
  failed: (userId: unknown) => (outbox.read()[keyOf(userId)] ?? []).filter(({ hasFailed }) => hasFailed),
  /** Puts a message into the outbox. */
  send(userId: unknown, one: OnItsWay) {
    const isKnown = ({ key }: OnItsWay) => key === one.key;
    sending.set(one.key, StorageManager.getToken());
    outbox.change(keyOf(userId), (all) => (all.some(isKnown) ? replaced(all, one) : [...all, one]));
  },
  /**
   * The message was sent, or has failed: then its text goes back into the draft, before what has been typed since; a file stays. What
   * has waited for too long goes back only where nothing else stands, and else stays, too.
   */
  end(one: OnItsWay, isSent: boolean, isTooLate = false) {
    const { key, text = "", file, isFirst } = one;
    sending.delete(key);
    const [chat] = Object.entries(outbox.read()).find(([, texts]) => texts.some((one) => one.key === key)) ?? [];
    if (!chat) return;
    if (!isSent && (file || (isTooLate && (isFirst || texts.get(chat))))) {
      const failed = { ...one, file: file && { ...file, url: undefined }, hasFailed: true };
      return outbox.change(chat, (all) => replaced(all, failed));
    }
    outbox.change(chat, (all) => all.filter((one) => one.key !== key));
    if (file) sweep();
    if (isSent || isFirst) return;
    const [draft, at] = [texts.get(chat) ?? "", unsent.get(chat) ?? 0];
    write(chat, draft.slice(0, at) + text + draft.slice(at));
    unsent.set(chat, at + text.length);
  },
  cards: (userId: unknown): Record<string, number> => cards()[keyOf(userId)] ?? {},
  keepCard(userId: unknown, event: string, at: number) {
    const [chat, all] = [keyOf(userId), cards()];
    preferences.set("chatCardsKey", JSON.stringify({ ...all, [chat]: { ...all[chat], [event]: at } }));
  },
  /** After a sign-in: deletes everything if it belongs to another user. */
  keepFor(userId: unknown) {
    const stored = [StorageManager.getDrafts(), outbox.read(), cards()].flatMap(Object.keys);
    if ([...texts.keys(), ...stored].some((chat) => !chat.startsWith(`${userId}/`))) drafts.clear();
    else sweep(); // the app may have ended before
  },
  /** After a chat has been deleted. */
  forgetFailed(userId: unknown) {
    outbox.change(keyOf(userId), (all) => all.filter(({ hasFailed }) => !hasFailed));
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

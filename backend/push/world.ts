import type { Dignity } from "../../src/shared/codes.ts";
import type { PhoneNotice } from "../../src/shared/phone_notice.ts";
import type { Store } from "../store/store.ts";

/** Where a browser's push service takes notices for one phone (Web Push); by that address. */
export interface Subscription {
  accountId: number;
  /** The login with which it ends. */
  token: string;
  /** The app's address as the phone has it: push services want to know who sends. */
  site: string;
  keys: { p256dh: string; auth: string };
}

/** A notice on its way. */
export interface Due {
  accountId: number;
  /** For phones that are signed in so; null for both roles. */
  dignity: Dignity | null;
  notice: PhoneNotice;
  /** The message in the chat: it is no news any more once that is read. */
  message?: string;
  /** When it goes out, and until when that makes sense. */
  next: number;
  until: number;
  /** It goes to this address alone, where it has failed so many times. */
  endpoint?: string;
  failures?: number;
  /** How far among all phones it has come, if it goes to everybody. */
  after?: number;
}

export const pushTables = (store: Store) => ({
  subscriptions: store.table<Subscription>("subscriptions", ["accountId"]),
  /** By account, what it is about, and perhaps the address. */
  due: store.table<Due>("dueNotices", ["accountId", "next"]),
  /** The server's own, by which push services know it: without them no phone hears of anything. */
  keys: store.table<{ publicKey: string; privateKey: string }>("pushKeys"),
});

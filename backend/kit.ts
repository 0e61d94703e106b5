import type { Context } from "hono";
import { routePath } from "hono/route";
import { Dignity } from "../src/shared/codes.ts";
import type { Texter } from "./account/sms.ts";
import type { Account } from "./account/world.ts";
import type { Chat, Saying, Told } from "./chat/world.ts";
import type { Clock } from "./clock.ts";
import { DAY, MINUTE } from "./clock.ts";
import type { Answer } from "./contract.ts";
import type { DeskSection } from "./desk/sections.ts";
import type { ImHub } from "./im/hub.ts";
import { jsonResponse } from "./json.ts";
import type { BankAccount } from "./onboarding/remittances.ts";
import type { Phones } from "./push/phones.ts";
import type { rateLimits } from "./rate_limits.ts";
import type { FileStore } from "./storage/routes.ts";
import type { Store } from "./store/store.ts";
import type { DeepReadonly, Key, Table } from "./store/table.ts";
import type { World } from "./world.ts";

/** The services and hooks that every area is given (dependency injection). */
export interface Backend {
  readonly world: World;
  readonly store: Store;
  /** Whether the data has just been created: areas add their sample data then. */
  readonly isNew: boolean;
  /** Whether mocked WeChat and Apple sign-ins are accepted: only on a server that nobody else can reach. */
  readonly hasStandIns: boolean;
  /** Into which a new company pays a small sum, to prove its own; null where its licence alone is checked. */
  readonly bankAccount: BankAccount | null;
  /** Sends text messages; null while the desk shows them instead. */
  readonly texter: Texter | null;
  readonly clock: Clock;
  /** A new id, unique across all tables. */
  nextId(): number;
  /** Rate limits for each account, phone number or IP address. */
  readonly limits: ReturnType<typeof rateLimits>;
  /** Pushes messages and changes to the apps that are open (WebSocket), and knows who is online. */
  readonly im: ImHub;
  /** Tells people of news while the app is closed. */
  readonly phones: Phones;
  readonly files: FileStore;
  /** When the data was last backed up: 0 if it never was, undefined where nobody has to. */
  lastBackup(): number | undefined;
  /** The sections of the admin panel at `/desk`; an area adds its own. */
  readonly desk: DeskSection[];
  /** The counts on the "me" page; an area adds its own. */
  readonly counters: ((me: Caller) => MePageCounts | Promise<MePageCounts>)[];
  /** Handlers of the custom events in chats, by the event's name; an area adds its own. They return what the event's message holds. */
  readonly said: Record<string, (saying: Saying) => Told>;
  /** Adds an area's fields to the status of a chat. */
  readonly chatStatus: ((chat: Chat, me: Caller) => object)[];
  /** Hooks that delete a cancelled account's data; each area adds its own (the cascade). */
  readonly onAccountDeleted: ((account: Account) => void | Promise<void>)[];
}

export interface MePageCounts {
  chatCount?: number;
  collectionCount?: number;
  resumeCount?: number;
  waitInterviewCount?: number;
  /** The online resume: its score, and how many of its items could be better. */
  score?: { score: number; yhcount: number };
}

/** A business error. It ends the request and rolls back; the user reads its message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
    readonly data: unknown = null,
  ) {
    super(message);
  }
}

export function refuse(msg: string, code = 500): never {
  throw new Refusal(msg, code);
}

/** The engine's error for writing into a frozen record. */
const FROZEN = /^Cannot (assign to read only|add|delete) property/;

/** Logs an error. Of a URL only its pattern is logged, as it may hold a token. */
export function report(where: Context | string, error: unknown): void {
  const place = typeof where === "string" ? where : `${where.req.method} ${routePath(where, -1)}`;
  const isFrozen = error instanceof TypeError && FROZEN.test(error.message);
  const advice = isFrozen ? ["changed a record that was only looked at: fetch it by get()"] : [];
  console.error(new Date().toISOString(), place, ...advice, error);
}

export const reply = <const B extends Record<string, unknown>>(body: B, status = 200): Answer<B> =>
  jsonResponse(body, status);

export const refusal = (code: number, msg: string, status = code, data: unknown = null): Response =>
  reply({ code, msg, data }, status);

export const ok = <const D = null>(data: D = null as D): Answer<{ data: D }> =>
  reply({ code: 200, msg: "操作成功", data });

/** Reads a key that came from outside: `__proto__` and its like find nothing. */
export function own<T>(records: Record<string, T>, key: number | string): T | undefined {
  return Object.hasOwn(records, key) ? records[key] : undefined;
}

/** A record that expires, such as a token: undefined once it is older than `lasts`. */
export function fresh<T extends { since: number }>(
  { clock }: Backend,
  records: Table<T>,
  key: string,
  lasts: number,
): T | undefined {
  const record = records.get(key);
  return record && clock.age(record.since) <= lasts ? record : undefined;
}

/** Who has sent a request: the account of its session, and the role in which it is signed in. */
export interface Caller {
  account: Account;
  dignity: Dignity;
  token: string;
}

/** A session expires when it hasn't been used for this long. */
export const LOGIN_LASTS = 180 * DAY;

export const DISABLED = "您的账号已被企业禁用，请联系企业管理员";

/**
 * Authentication: the account of the session whose token the request carries; else 401. So is a recruiter whom their company has disabled,
 * but for those whom `isWelcome` lets in.
 */
export function caller(
  { world, clock, store }: Backend,
  c: Context,
  isWelcome: (disabled: DeepReadonly<Account>) => boolean = () => false,
): Caller {
  const { sessions, accounts } = world.account;
  const token = c.req.header("Velmora") ?? "";
  const session = sessions.get(token);
  const recruiter = session?.dignity === Dignity.recruiter ? accounts.peek(session.accountId) : undefined;
  // The app shows the data of a 401 after it has signed out.
  if (recruiter?.recruiter?.disabledAt && !isWelcome(recruiter)) throw new Refusal(DISABLED, 401, DISABLED);
  const idle = session ? clock.now() - session.lastUsed : 0;
  // Noted every ten minutes at most, so that requests that only read write nothing.
  if (session && idle <= LOGIN_LASTS && (!session.used || Math.abs(idle) > 10 * MINUTE)) {
    Object.assign(session, { used: true, lastUsed: clock.now() });
    Object.assign(accounts.get(session.accountId) ?? {}, { lastSeen: clock.now() });
    if (session.replaces) sessions.delete(session.replaces);
    try {
      store.commit(); // even if the request fails
    } catch (error) {
      report(c, error); // with a full disk one can still read
    }
  }
  const account = session && accounts.get(session.accountId);
  if (!account || idle > LOGIN_LASTS) refuse("登录已过期，请重新登录", 401);
  return { account, dignity: session.dignity, token };
}

/** Authorization: refuses the id of another user in a path or body. */
export function ownOnly(me: Caller, sentId: number | string): void {
  if (String(sentId) !== String(me.account.id)) refuse("无权操作他人的数据", 403);
}

/** The record of this id, to be changed, if it is the caller's own; refuses anybody else's as if there were none. */
export function mine<T extends { userId: number }>(
  { account }: Caller,
  records: Table<T>,
  id: Key,
  missing: string,
): T {
  const record = records.get(id);
  return record?.userId === account.id ? record : refuse(missing);
}

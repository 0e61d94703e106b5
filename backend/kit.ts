import type { Context } from "hono";
import { routePath } from "hono/route";
import { Dignity } from "../src/shared/codes.ts";
import type { Account } from "./account/world.ts";
import type { Chat, Saying, Told } from "./chat/world.ts";
import type { Clock } from "./clock.ts";
import { DAY, MINUTE } from "./clock.ts";
import type { DeskSection } from "./desk/sections.ts";
import type { ImHub } from "./im/hub.ts";
import { jsonResponse } from "./json.ts";
import type { rateLimits } from "./rate_limits.ts";
import type { FileStore } from "./storage/routes.ts";
import type { Store } from "./store/store.ts";
import type { Table } from "./store/table.ts";
import type { World } from "./world.ts";

/** What every area is handed. */
export interface Backend {
  readonly world: World;
  readonly store: Store;
  /** Whether the world has just been made, and its sample people are still to meet. */
  readonly isNew: boolean;
  /** Whether the app's stand-ins for WeChat and Apple may sign somebody in: only where nobody else can reach the server. */
  readonly hasStandIns: boolean;
  readonly clock: Clock;
  /** A fresh id, unique in the whole world. */
  nextId(): number;
  /** What one account or address may ask for in a time. */
  readonly limits: ReturnType<typeof rateLimits>;
  /** Pushes messages to phones. */
  readonly im: ImHub;
  readonly files: FileStore;
  /** What `/desk` shows; an area adds what the outside world sees of it. */
  readonly desk: DeskSection[];
  /** The numbers on the me page; an area adds what it can count. */
  readonly counters: ((me: Caller) => MePageCounts | Promise<MePageCounts>)[];
  /** What a custom event does when it is said in a chat, and tells, by its name; an area adds those that move its records. */
  readonly said: Record<string, (saying: Saying) => Told>;
  /** How far the two of a chat have come, in the words of the app; an area adds its part. */
  readonly chatStatus: ((chat: Chat, me: Caller) => object)[];
  /** What happens once an account is cancelled; an area adds how it forgets the person, who may have left very much. */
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

/** Ends a request with a business error; `msg` is shown to the user. */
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

/** What the engine says to whoever writes into a frozen record. */
const FROZEN = /^Cannot (assign to read only|add|delete) property/;

/** Tells the operator when and where something went wrong, an address by its pattern: what it names may open something. */
export function report(where: Context | string, error: unknown): void {
  const place = typeof where === "string" ? where : `${where.req.method} ${routePath(where, -1)}`;
  const isFrozen = error instanceof TypeError && FROZEN.test(error.message);
  const advice = isFrozen ? ["changed a record that was only looked at: fetch it by get()"] : [];
  console.error(new Date().toISOString(), place, ...advice, error);
}

export const reply = (body: Record<string, unknown>, status = 200) => jsonResponse(body, status);

export const ok = (data: unknown = null) => reply({ code: 200, msg: "操作成功", data });

/** What stands in a record under a key that came from outside. */
export function own<T>(records: Record<string, T>, key: number | string): T | undefined {
  return Object.hasOwn(records, key) ? records[key] : undefined;
}

/** A record that holds good for a while only, if its time is not over. */
export function fresh<T extends { since: number }>(
  { clock }: Backend,
  records: Table<T>,
  key: string,
  lasts: number,
): T | undefined {
  const record = records.get(key);
  return record && clock.age(record.since) <= lasts ? record : undefined;
}

export interface Caller {
  account: Account;
  dignity: Dignity;
  token: string;
}

/** A login ends when it has not been used for this long. */
export const LOGIN_LASTS = 180 * DAY;

/** Says why a recruiter whom their company has disabled has no access. */
export const DISABLED = "您的账号已被企业禁用，请联系企业管理员";

/** Who is asking, by the token alone. */
export function caller({ world, clock, store }: Backend, c: Context): Caller {
  const { sessions, accounts } = world.account;
  const token = c.req.header("Velmora") ?? "";
  const session = sessions.get(token);
  // A phone shows what comes beside this code once it has signed out.
  if (session?.dignity === Dignity.recruiter && accounts.peek(session.accountId)?.recruiter?.disabledAt)
    throw new Refusal(DISABLED, 401, DISABLED);
  const idle = session ? clock.now() - session.lastUsed : 0;
  // Noted now and then only: who just looks around changes nothing that would have to be stored.
  if (session && idle <= LOGIN_LASTS && (!session.used || Math.abs(idle) > 10 * MINUTE)) {
    Object.assign(session, { used: true, lastUsed: clock.now() });
    Object.assign(accounts.get(session.accountId) ?? {}, { lastSeen: clock.now() });
    if (session.replaces) sessions.delete(session.replaces);
    try {
      store.commit(); // whatever becomes of the request
    } catch (error) {
      report(c, error); // a full disk keeps nobody from looking around
    }
  }
  const account = session && accounts.get(session.accountId);
  if (!account || idle > LOGIN_LASTS) refuse("登录已过期，请重新登录", 401);
  return { account, dignity: session.dignity, token };
}

/** Refuses an id in a path or body that is not the caller's own. */
export function ownOnly(me: Caller, sentId: number | string): void {
  if (String(sentId) !== String(me.account.id)) refuse("无权操作他人的数据", 403);
}

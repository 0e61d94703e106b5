import type { Context } from "hono";
import type { Account, Dignity } from "./account/world.ts";
import type { Chat, Saying } from "./chat/world.ts";
import type { Clock } from "./clock.ts";
import type { DeskSection } from "./desk/sections.ts";
import type { ImHub } from "./im/hub.ts";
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
  /** Pushes messages to phones. */
  readonly im: ImHub;
  readonly files: FileStore;
  /** What `/desk` shows; an area adds what the outside world sees of it. */
  readonly desk: DeskSection[];
  /** The numbers on the me page; an area adds what it can count. */
  readonly counters: ((me: Caller) => MePageCounts)[];
  /** What a custom event does when it is said in a chat, by its name; an area adds those that move its records. */
  readonly said: Record<string, (saying: Saying) => void>;
  /** How far the two of a chat have come, in the words of the app; an area adds its part. */
  readonly chatStatus: ((chat: Chat, me: Caller) => object)[];
  /** What happens when an account is cancelled; an area adds how it forgets the person. */
  readonly farewells: ((account: Account) => void)[];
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
  ) {
    super(message);
  }
}

export function refuse(msg: string, code = 500): never {
  throw new Refusal(msg, code);
}

export const reply = (body: Record<string, unknown>, status = 200) => Response.json(body, { status });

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

const MINUTE = 60_000;
/** A login ends when it has not been used for this long. */
const LOGIN_LASTS = 180 * 24 * 60 * MINUTE;

/** Who is asking, by the token alone. */
export function caller({ world, clock, store }: Backend, c: Context): Caller {
  const { sessions, accounts } = world.account;
  const token = c.req.header("Velmora") ?? "";
  const session = sessions.get(token);
  const idle = session ? clock.now() - session.lastUsed : 0;
  // Noted now and then only: who just looks around changes nothing that would have to be stored.
  if (session && idle <= LOGIN_LASTS && (!session.used || Math.abs(idle) > 10 * MINUTE)) {
    Object.assign(session, { used: true, lastUsed: clock.now() });
    if (session.replaces) sessions.delete(session.replaces);
    try {
      store.commit(); // whatever becomes of the request
    } catch (error) {
      console.error(error); // a full disk keeps nobody from looking around
    }
  }
  const account = session && accounts.get(session.accountId);
  if (!account || idle > LOGIN_LASTS) refuse("登录已过期，请重新登录", 401);
  return { account, dignity: session.dignity, token };
}

/** Texts that may be longer than this may have several lines. */
const ONE_LINE = 500;
/** The day may also end at 24:00. */
const TIME = /^(([01]\d|2[0-3]):[0-5]\d|24:00)$/;

/** Characters that leave nothing to see. */
const BLANK = /^[\s\u2800\p{Default_Ignorable_Code_Point}]*$/u;

/** Control characters, halves of an emoji, and what turns the direction of all that stands behind it. */
const UNSEEN = /(?!\n)[\p{Cc}\p{Cs}\u202a-\u202e\u2066-\u2069]/gu;

/** Without what no screen shows and some readers choke on. */
function plain(text: string, hasLines: boolean): string {
  if (BLANK.test(text)) return "";
  const lines = text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, "\n").replaceAll("\t", " ");
  return (hasLines ? lines : lines.replace(/\n+/g, " ")).replace(UNSEEN, "");
}

/** In characters as the app's fields count them: an emoji is one. */
export const lengthOf = (text: string) => [...text].length;

/** A request's query and JSON body (the body wins), each value checked as it is read. */
export class Input {
  constructor(readonly values: Record<string, unknown>) {}

  has(key: string): boolean {
    const value = this.raw(key);
    return value !== undefined && value !== null && value !== "";
  }

  raw(key: string): unknown {
    return own(this.values, key);
  }

  /** A text, trimmed; numbers are taken in their text form. Refused when missing and no fallback is given. */
  text(key: string, fallback?: string, maxLength = ONE_LINE): string {
    const value = this.raw(key);
    if (value === undefined || value === null) return fallback ?? refuse(`缺少参数：${key}`);
    if (typeof value !== "string" && typeof value !== "number") refuse(`参数格式不正确：${key}`);
    const text = plain(String(value), maxLength > ONE_LINE).trim();
    // A user who typed it reads these.
    if (text === "" && fallback === undefined) refuse("内容不能为空");
    if (lengthOf(text) > maxLength) refuse(`内容不能超过${maxLength}字`);
    return text;
  }

  /** A time of day as HH:mm; one that may be missing may also be emptied. */
  time(key: string, fallback?: string): string {
    const text = this.text(key, fallback);
    return !this.has(key) || TIME.test(text) ? text : refuse("时间格式不正确");
  }

  /** A whole number, sent as a number or as text. */
  int(key: string, fallback?: number): number {
    if (!this.has(key)) return fallback ?? refuse(`缺少参数：${key}`);
    const number = this.number(key);
    return Number.isSafeInteger(number) ? number : refuse(`参数格式不正确：${key}`);
  }

  number(key: string, fallback?: number): number {
    if (!this.has(key)) return fallback ?? refuse(`缺少参数：${key}`);
    const value = this.raw(key);
    const number = typeof value === "string" ? Number(value) : value;
    return typeof number === "number" && Number.isFinite(number) ? number : refuse(`参数格式不正确：${key}`);
  }

  /** A nested object; an absent one is empty. */
  part(key: string): Input {
    const value = this.raw(key) ?? {};
    return new Input(isObject(value) ? value : refuse(`参数格式不正确：${key}`));
  }

  /** A list of nested objects; an absent one is empty. */
  list(key: string): Input[] {
    const value = this.raw(key) ?? [];
    if (!Array.isArray(value) || value.length > 500) refuse(`参数格式不正确：${key}`);
    return value.map((entry) => new Input(isObject(entry) ? entry : refuse(`参数格式不正确：${key}`)));
  }

  /** A list of texts or numbers, or one comma-separated text; an absent one is empty. */
  texts(key: string): string[] {
    const value = this.raw(key) ?? [];
    const entries = typeof value === "string" ? value.split(",").filter(Boolean) : value;
    if (!Array.isArray(entries) || entries.length > 500) refuse(`参数格式不正确：${key}`);
    return entries.map((entry) =>
      typeof entry === "string" || typeof entry === "number"
        ? plain(String(entry), false)
        : refuse(`参数格式不正确：${key}`),
    );
  }
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

export async function read(c: Context): Promise<Input> {
  const query: Record<string, unknown> = c.req.query();
  const text = c.req.method === "GET" ? "" : await c.req.text();
  if (text === "") return new Input(query);
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    refuse("请求内容不是有效的 JSON");
  }
  // A bare null is how the app sends "no body".
  return new Input({ ...query, ...(isObject(body) ? body : body === null ? {} : refuse("请求内容格式不正确")) });
}

export interface Page {
  pageNum: number;
  pageSize: number;
}

/** The asked-for page of a list that is already filtered and sorted. */
export function pageOf<T>(rows: readonly T[], { pageNum, pageSize }: Page): T[] {
  return rows.slice((pageNum - 1) * pageSize, pageNum * pageSize);
}

export const readPage = (input: Input): Page => ({
  pageNum: Math.max(1, input.int("pageNum", 1)),
  pageSize: Math.min(100, Math.max(1, input.int("pageSize", input.int("sizeNum", 10)))),
});

/** Refuses an id in a path or body that is not the caller's own. */
export function ownOnly(me: Caller, sentId: number | string): void {
  if (String(sentId) !== String(me.account.id)) refuse("无权操作他人的数据", 403);
}

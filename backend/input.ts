import type { Context } from "hono";
import { legible, seenByAll, withoutMargin } from "../src/shared/as_seen.ts";
import { own, refuse } from "./kit.ts";

const LONGEST = 500;
const MOST_ENTRIES = 500;
/** Room for invisible characters, such as blank lines and what some keyboards leave. */
const UNSEEN_LENGTH = 1000;
/** Texts are compared with their signs written out: … is three letters, which any text may be full of, and ﷺ eighteen. */
const MOST_FOR_ONE = 3;
/** The day may also end at 24:00. */
const TIME = /^(([01]\d|2[0-3]):[0-5]\d|24:00)$/;

/** Control characters, halves of an emoji, and marks that change the text's direction. */
const UNSEEN = /(?!\n)[\p{Cc}\p{Cs}\u202a-\u202e\u2066-\u2069]/gu;

/** A line across the page, which is how the app begins a section of its own. */
const DRAWN = /[\p{Pd}\p{Pc}=~¯\u2500-\u259f]{4,}/gu;

/** Lines without a letter, behind which somebody would read no further. */
const EMPTY_LINES = /\n(?:(?:[^\p{L}\p{N}\n]|[\u115f\u1160\u3164\uffa0])*\n){4,}/gu;

/** Sanitizes a text: normal line breaks, no invisible characters. */
function plain(text: string, hasLines: boolean): string {
  if (legible(text) === "") return "";
  const lines = seenByAll(text).replaceAll("\t", " ");
  const shaped = hasLines
    ? lines.replace(DRAWN, (line) => line.slice(0, 3)).replace(EMPTY_LINES, "\n\n")
    : lines.replace(/\n+/g, " ");
  return shaped.replace(UNSEEN, "").replace(/(\p{M}{4})\p{M}+/gu, "$1"); // a pile of accents would strike out what stands above
}

/** The same, trimmed and of a limited length. */
function cleaned(sent: string, maxLength: number, hasLines: boolean): string {
  const shaped = sent.length > 2 * maxLength + UNSEEN_LENGTH ? null : plain(sent, hasLines);
  const text = shaped && (hasLines ? withoutMargin(shaped) : shaped.trim());
  return text === null || lengthOf(text) > maxLength || lengthOf(text.normalize("NFKC")) > MOST_FOR_ONE * maxLength
    ? refuse(`内容不能超过${maxLength}字`)
    : text;
}

/** In characters as the app's fields count them: an emoji is one. */
export const lengthOf = (text: string) => [...text].length;

/** Those of an object within: of "ext.postId" it is "postId". */
type Within<K extends string, Outer extends K> = string extends K
  ? string
  : K extends `${Outer}.${infer Name}`
    ? Name
    : never;

/** Validates a request's parameters as they are read: the query and the JSON body, which wins. */
export class Input<K extends string = string> {
  /** For the compiler alone: whoever reads a field names it in `K`, and the app has to send it. */
  declare readonly reads?: (key: K) => void;

  constructor(
    readonly values: Record<string, unknown>,
    private readonly stored: Record<string, unknown> = {},
  ) {}

  /** The same for changes to a record: a field that stays as it is there isn't checked. */
  changing(record: object | null): Input<K> {
    return new Input(this.values, { ...record });
  }

  has(key: K): boolean {
    const value = this.sent(key);
    return value !== undefined && value !== null && value !== "";
  }

  /** Unchecked, but for its length: longer texts are read by `text` and `lines`, which know how long they may be. */
  raw(key: K): unknown {
    const value = this.sent(key);
    return typeof value === "string" && value.length > LONGEST ? refuse(`参数格式不正确：${key}`) : value;
  }

  private sent(key: string): unknown {
    const value = own(this.values, key);
    return Array.isArray(value) && value.length > MOST_ENTRIES ? refuse(`参数格式不正确：${key}`) : value;
  }

  /** A text, trimmed; numbers are taken in their text form. Refused when missing and no fallback is given, or by `check`. */
  text(key: K, fallback?: string, maxLength = LONGEST, check?: (text: string) => void): string {
    const text = this.typed(key, fallback, maxLength, false);
    if (own(this.stored, key) !== text) check?.(text);
    return text;
  }

  /** The same for a text of several lines. */
  lines(key: K, fallback?: string, maxLength = LONGEST): string {
    return this.typed(key, fallback, maxLength, true);
  }

  private typed(key: string, fallback: string | undefined, maxLength: number, hasLines: boolean): string {
    const value = this.sent(key);
    if (value === undefined || value === null) return fallback ?? refuse(`缺少参数：${key}`);
    if (typeof value !== "string" && typeof value !== "number") refuse(`参数格式不正确：${key}`);
    const text = cleaned(String(value), maxLength, hasLines);
    // The user reads this one.
    if (text === "" && fallback === undefined) refuse("内容不能为空");
    return text;
  }

  /** A time of day as HH:mm; one that may be missing may also be emptied. */
  time(key: K, fallback?: string): string {
    const text = this.text(key, fallback);
    return !this.has(key) || TIME.test(text) ? text : refuse("时间格式不正确");
  }

  /** A whole number, sent as a number or as text. */
  int(key: K, fallback?: number): number {
    if (!this.has(key)) return fallback ?? refuse(`缺少参数：${key}`);
    const number = this.number(key);
    return Number.isSafeInteger(number) ? number : refuse(`参数格式不正确：${key}`);
  }

  number(key: K, fallback?: number): number {
    if (!this.has(key)) return fallback ?? refuse(`缺少参数：${key}`);
    const value = this.raw(key);
    const number = typeof value === "string" ? Number(value) : value;
    return typeof number === "number" && Number.isFinite(number) ? number : refuse(`参数格式不正确：${key}`);
  }

  /** A nested object; an absent one is empty. */
  part<O extends K>(key: O): Input<Within<K, O>> {
    const value = this.raw(key) ?? {};
    return new Input(isObject(value) ? value : refuse(`参数格式不正确：${key}`));
  }

  /** A list of nested objects; an absent one is empty. */
  list<O extends K>(key: O): Input<Within<K, O>>[] {
    const value = this.raw(key) ?? [];
    if (!Array.isArray(value)) refuse(`参数格式不正确：${key}`);
    return value.map((entry) => new Input(isObject(entry) ? entry : refuse(`参数格式不正确：${key}`)));
  }

  /** A list of texts or numbers, or one comma-separated text; an absent one is empty. */
  texts(key: K): string[] {
    const value = this.sent(key) ?? [];
    const entries = typeof value === "string" ? value.split(",", MOST_ENTRIES + 1).filter(Boolean) : value;
    if (!Array.isArray(entries) || entries.length > MOST_ENTRIES) refuse(`参数格式不正确：${key}`);
    return entries.map((entry) =>
      typeof entry === "string" || typeof entry === "number"
        ? cleaned(String(entry), LONGEST, false)
        : refuse(`参数格式不正确：${key}`),
    );
  }
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** Of lists and objects in each other. Who writes down what lies thousands deep runs out of room. */
const DEEPEST = 20;

/** What can't be written down: too deep, or with a `toString` that is none. */
const isUnreadable = (value: unknown, levels = DEEPEST): boolean =>
  typeof value === "object" &&
  value !== null &&
  (levels === 0 ||
    Object.hasOwn(value, "toString") ||
    Object.values(value).some((one) => isUnreadable(one, levels - 1)));

/** The compiler takes the names of the fields from the route; a function between them hands them on: `c: Asked<string, K>`. */
export async function read<K extends string = never>(
  c: Context & { readonly sends?: (key: K) => void },
): Promise<Input<K>> {
  const query: Record<string, unknown> = c.req.query();
  const text = c.req.method === "GET" ? "" : await c.req.text();
  if (text === "") return new Input<K>(query);
  let body: unknown;
  try {
    body = JSON.parse(text);
  } catch {
    refuse("请求内容不是有效的 JSON");
  }
  if (isUnreadable(body)) refuse("请求内容格式不正确");
  // A bare null is how the app sends "no body".
  return new Input<K>({ ...query, ...(isObject(body) ? body : body === null ? {} : refuse("请求内容格式不正确")) });
}

import type { Context } from "hono";
import type { Dignity } from "../../src/shared/codes.ts";
import { ours, quote, type Sentence } from "../../src/shared/sentence.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { type Backend, refuse, report } from "../kit.ts";
import { waitInWords } from "../rate_limits.ts";
import { randomDigits, secret } from "../secret.ts";
import { phoneOrRefuse } from "./accounts.ts";
import { type Asker, askerOf, isTrustedDevice, remember } from "./devices.ts";
import type { CodePurpose, SmsCode, TypedCode } from "./world.ts";

/** A code expires so long after it was first sent, even if it was sent again. */
export const CODE_LASTS = 5 * MINUTE;
/** A code younger than this is sent again in place of a new one: then it doesn't matter which message arrives first. */
const REPEATED = 3 * MINUTE;
/** Earlier codes that are remembered: typing one isn't counted as a guess. */
const REMEMBERED = 4;

/** Wrong codes: in a day for a number, and for its owner where they are at home; in an hour from an address, which many may share. */
const MOST_WRONG = 10;
/** From a shared address one more wrong code is allowed for so many right ones. */
const CROWD = 4;

/**
 * All text messages. Many services send only what they have approved: there each is registered as it stands here, and in the table of
 * docs/running.md. What people have typed stands within marks; a path of the app at the end is the message's link.
 */
export const MESSAGES = {
  login: "验证码{code}，用于登录，{minutes}分钟内有效，请勿告诉他人。",
  bind: "验证码{code}，用于验证手机号，{minutes}分钟内有效，请勿告诉他人。",
  logoff: "验证码{code}，用于注销账号，{minutes}分钟内有效，请勿告诉他人。",
  admin: "验证码{code}，用于转让企业管理员，{minutes}分钟内有效，请勿告诉他人。",
  companyPassed: "您的企业认证已通过，快去发布职位吧。",
  companyRefused: "您的企业认证未通过，请打开应用查看原因。",
  companyTaken: "贵企业已由他人创建，请打开应用申请加入。",
  invited: "“{company}”邀请您加入，职务：{duty}。点击链接查看 /?invite={invite}",
  joined: "您加入“{company}”的申请已通过，欢迎加入。",
  notJoined: "您加入“{company}”的申请未通过，您可以重新申请或联系企业管理员。",
  nobodyLeft: "“{company}”已没有招聘者，您的加入申请已失效，请重新填写公司信息。",
  replaced: "“{company}”的管理员已由平台变更，您不再担任管理员。如有异议，请联系客服{service}。",
  revoked: "“{company}”的企业认证已撤销，您已退出该企业，可以加入或创建其他企业。",
  banned: "您被举报“{reason}”，经核实属实，处理结果：永久封禁。如有疑问，请联系客服{service}。",
  bannedForPost:
    "您发布的职位“{post}”被举报“{reason}”，经核实属实，处理结果：永久封禁。如有疑问，请联系客服{service}。",
  unbanned: "您因“{reason}”受到的处理（永久封禁）已撤销，给您带来不便，敬请谅解。您可以重新登录。",
} as const;

export type MessageName = keyof typeof MESSAGES;
type NamesIn<Text> = Text extends `${string}{${infer Name}}${infer Rest}` ? Name | NamesIn<Rest> : never;
type ValuesIn<Text> = {
  [Name in NamesIn<Text>]: Text extends `${string}“{${Name}}”${string}` ? string : Sentence | number;
};
type Values<Name extends MessageName> = ValuesIn<(typeof MESSAGES)[Name]>;

/** Services take no longer values. */
const LONGEST_VALUE = 35;

/** A message as people read it, and its values as services take them, in their order. */
export function filledIn<Name extends MessageName>(message: Name, given: Values<Name>) {
  const values: Record<string, string> = {};
  const fill = (part: string) =>
    part.replace(/(“?)\{(\w+)\}”?/g, (_, mark: string, name: string) => {
      const value = String(given[name as keyof Values<Name>]);
      values[name] = quote(value, LONGEST_VALUE).replace(/[“”【】\u2068\u2069]/g, "");
      return mark ? quote(value) : value;
    });
  const [text, link] = MESSAGES[message].split(/ (?=\/)/).map(fill);
  return { text: `【汐岚职选】${text}`, link, values };
}

/**
 * Sends a text message to a phone, or throws. A service takes either its `text`, to which `link` is added with the server's address, or
 * the name of the message and its values.
 */
export type Texter = (sent: {
  phone: string;
  text: string;
  link?: string;
  message: MessageName;
  values: Record<string, string>;
}) => Promise<void>;

/**
 * The real service goes here. Then the desk of a server for others shows no text messages any more. On a developer's own machine and
 * in tests it still shows them all, and none is sent.
 */
export const texter: Texter | null = null;

/** When each service has failed. */
const failures = new WeakMap<Texter, number[]>();

/** When text messages have failed within the last day: the desk says so, as nobody else would notice. */
export const failedTexts = ({ texter, clock }: Pick<Backend, "texter" | "clock">): number[] =>
  ((texter && failures.get(texter)) ?? []).filter((at) => clock.age(at) < DAY);

/** Sends a text message once the request has been saved; none to an account without a number. */
export function sendText<Name extends MessageName>(
  backend: Backend,
  phone: string,
  message: Name,
  given: Values<Name>,
): void {
  if (phone) void send(backend, phone, message, given);
}

/** Tells whether it has gone out. */
function send<Name extends MessageName>(
  backend: Backend,
  phone: string,
  message: Name,
  given: Values<Name>,
): Promise<boolean> {
  const { world, clock, store, nextId, texter } = backend;
  const { text, link, values } = filledIn(message, given);
  const { code = "" } = values;
  if (!texter || !code) world.account.texts.set(nextId(), { phone, text, link, code, at: clock.now() });
  if (!texter) return Promise.resolve(true);
  const fail = (error: unknown) => {
    report("text message", error);
    failures.set(texter, [...failedTexts(backend), clock.now()]);
    return false;
  };
  return new Promise((tell) =>
    store.afterCommit(() => tell(texter({ phone, text, link, message, values }).then(() => true, fail))),
  );
}

/** For who waits for it: others have their turns until it has gone out, and records have to be fetched anew. `undo` what counts if it hasn't. */
export async function mustSend<Name extends MessageName>(
  backend: Backend,
  phone: string,
  message: Name,
  given: Values<Name>,
  undo: () => void,
): Promise<void> {
  const sending = send(backend, phone, message, given);
  if (backend.texter) await backend.store.yieldLock(() => sending);
  if (await sending) return;
  undo();
  backend.store.commit();
  refuse("短信发送失败，请稍后再试");
}

/** Sends a text message with a code; the result names it. Whoever asks within the minute goes on with the text that is on its way. */
export async function sendCode(backend: Backend, c: Context, sentPhone: string, purpose: CodePurpose): Promise<string> {
  const { world, clock, limits } = backend;
  const phone = phoneOrRefuse(sentPhone);
  const asker = askerOf(c);
  const { codes, texts } = world.account;
  const now = clock.now();
  codes.deleteExpired("sentAt", now - 2 * CODE_LASTS);
  const [last, known] = codes.entriesWhere("phone", phone).findLast(([, one]) => one.purpose === purpose) ?? [];
  // Who has used one may have the next at once.
  if (last && known && clock.age(known.sentAt) < MINUTE && !hasSignedIn(backend, known)) return last;
  const { address } = isTrustedDevice(backend, asker, phone) ? {} : asker;
  const counted = [
    [limits.texts, address],
    [limits.textsFromOne, address && `${address} ${phone}`],
    [limits.textsTo, whose(backend, asker, phone)],
  ] as const;
  for (const [limit, who] of counted) limit.take(who);
  texts.deleteExpired("at", now - DAY);
  const isOpen = known?.token === null;
  const before = isOpen ? known.sent : [];
  const newest = before.at(-1);
  const isRepeated = newest !== undefined && clock.age(newest.since) < REPEATED;
  const { code, since } = isRepeated ? newest : { code: randomDigits(6), since: now };
  const sent = isRepeated ? before : [...before, { code, since }].slice(-REMEMBERED);
  const id = (isOpen && last) || secret();
  codes.set(id, { phone, purpose, sent, sentAt: now, token: null });
  const minutes = Math.floor((since + CODE_LASTS - now) / MINUTE);
  await mustSend(backend, phone, purpose, { code: ours(code), minutes }, () => {
    for (const [limit, who] of counted) limit.giveBack(who);
    if (codes.peek(id)?.sentAt !== now) return; // another one has been asked for meanwhile
    if (isOpen) codes.set(id, { ...known, sent: before });
    else codes.delete(id);
  });
  return id;
}

/** What a number's owner asks for where they are at home is counted apart from what anybody asks for. */
const whose = (backend: Backend, asker: Asker, phone: string) =>
  isTrustedDevice(backend, asker, phone) ? `${asker.device} ${phone}` : phone;

/** Refuses who has typed too many wrong codes, and says when it goes on. */
function mustHaveTries({ world, clock }: Backend, phone: string, by: string, isOwner: boolean): void {
  const { typed, devices } = world.account;
  const refuseOver = (wrong: readonly TypedCode[], most: number, lasts: number, advice = "") => {
    const first = wrong.at(-most);
    if (first) refuse(`验证码错误次数过多，请${waitInWords(lasts - clock.age(first.at))}后再试${advice}`);
  };
  const isToday = ({ at }: TypedCode) => clock.age(at) < DAY;
  const isCounted = (one: TypedCode) => (isOwner ? one.by === by : !devices.has(`${one.by}/${phone}`));
  const forNumber = typed.where("phone", phone).filter((one) => !one.isRight && isToday(one));
  refuseOver(forNumber.filter(isCounted), MOST_WRONG, DAY);
  if (isOwner || !by) return;
  const there = typed.where("by", by).filter(isToday);
  const people = new Set(there.flatMap((one) => (one.isRight ? one.phone : [])));
  const most = MOST_WRONG + Math.floor(people.size / CROWD);
  refuseOver(
    there.filter(({ isRight, at }) => !isRight && clock.age(at) < HOUR),
    most,
    HOUR,
    "，或换一个网络",
  );
}

/** Takes a code that was sent, for which this may be called again, or refuses. The result is who has typed it. */
function check(backend: Backend, c: Context, sent: SmsCode | undefined, code: string): Asker {
  const { world, clock, store, limits, nextId } = backend;
  const isGood = ({ since }: { since: number }) => clock.age(since) <= CODE_LASTS;
  if (!sent?.sent.some(isGood)) return refuse("验证码已失效，请重新获取");
  const { phone } = sent;
  const asker = askerOf(c);
  if (sent.heldBy && sent.heldBy !== asker.device) refuse("验证码已使用，请重新获取");
  const isOwner = isTrustedDevice(backend, asker, phone);
  const by = isOwner ? asker.device : (asker.address ?? "");
  const { typed } = world.account;
  typed.deleteExpired("at", clock.now() - DAY);
  mustHaveTries(backend, phone, by, isOwner);

  const found = sent.sent.find((one) => one.code === code);
  if (found && !isGood(found)) refuse("验证码已失效，请输入最新短信中的验证码");
  if (!found) {
    typed.set(nextId(), { phone, by, isRight: false, at: clock.now() });
    store.commit();
    refuse("验证码错误");
  }
  for (const [key, one] of typed.entriesWhere("phone", phone)) if (one.by === by) typed.delete(key);
  typed.set(nextId(), { phone, by, isRight: true, at: clock.now() });
  limits.textsTo.forget(whose(backend, asker, phone));
  return asker;
}

/** A code that somebody has typed rightly. Their device isn't trusted yet. */
export interface Typed {
  id: string;
  sent: SmsCode;
  code: string;
  asker: Asker;
}

/** Checks the code that was sent to a phone for this purpose, or refuses. */
export function checkCode(backend: Backend, c: Context, phone: string, purpose: CodePurpose, code: string): Typed {
  const { codes } = backend.world.account;
  const [id = "", sent] = codes.entriesWhere("phone", phone).findLast(([, one]) => one.purpose === purpose) ?? [];
  const asker = check(backend, c, sent, code);
  return { id, sent: sent!, code, asker };
}

/** The same, and uses it up. */
export function useCode(backend: Backend, c: Context, phone: string, purpose: CodePurpose, code: string): void {
  const { id, asker } = checkCode(backend, c, phone, purpose, code);
  remember(backend, asker, phone);
  backend.world.account.codes.delete(id);
}

/**
 * Whoever has typed a code is asked about an account first. Once, the code stays good for them as long as a new one, and for nobody else.
 */
export function holdCode({ clock }: Backend, { sent, code, asker }: Typed, asked: number): void {
  sent.asked = asked;
  if (sent.heldBy !== undefined) return;
  sent.heldBy = asker.isNew ? "" : asker.device;
  sent.sent = sent.sent.map((one) => (one.code === code ? { code, since: clock.now() } : one));
}

/** True once the login that a sign-in code has opened is used. */
const hasSignedIn = ({ world }: Backend, { token }: SmsCode) =>
  token !== null && world.account.sessions.get(token)?.used !== false;

/** What somebody who has asked for a sign-in code gets: it names the text messages, and whom they sign in as. */
export const ticketFor = (id: string, dignity: Dignity) => `${id}-${dignity}`;
const TICKET = /^([0-9a-f]+)-([12])$/;

/**
 * Checks a sign-in code. The app asks for the agreement only afterwards and then checks the same code again:
 * it stays good until the login that it opened has been used.
 */
export function checkLoginCode(backend: Backend, c: Context, ticket: string, code: string) {
  const { codes, sessions } = backend.world.account;
  const [, id = "", dignity] = TICKET.exec(ticket) ?? [];
  const known = codes.get(id);
  const asker = check(backend, c, known?.purpose === "login" ? known : undefined, code);
  const sent = known!;
  if (hasSignedIn(backend, sent)) refuse("验证码已使用，请重新获取");
  if (sent.token !== null) sessions.delete(sent.token);
  return { id, sent, code, asker, dignity: dignity === "2" ? 2 : 1 } as const;
}

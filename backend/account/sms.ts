import type { Context } from "hono";
import { DAY, MINUTE } from "../clock.ts";
import { type Backend, refuse } from "../kit.ts";
import { inWords } from "../measure.ts";
import { randomDigits, secret } from "../secret.ts";
import { phoneOrRefuse } from "./accounts.ts";
import { type Asker, askerOf, isAtHome, remember } from "./devices.ts";
import type { CodePurpose, Dignity, Miss, SmsCode } from "./world.ts";

/** From when it was first sent, whoever asks again. */
const LIFETIME = 5 * MINUTE;
/** A later text message repeats a code that is good for a while yet: whichever of them arrives first, it is right. */
const REPEATED = 3 * MINUTE;
/** Wrong codes in a day: for a number, from an address for all numbers, and for a number's owner where they are at home. */
const MOST_MISSES = 10;

const PURPOSES: Record<CodePurpose, string> = {
  login: "登录",
  bind: "验证手机号",
  logoff: "注销账号",
  admin: "转让企业管理员",
};

/** Sends a text message with a code; the result names it. Whoever asks within the minute goes on with the text that is on its way. */
export function sendCode(backend: Backend, c: Context, sentPhone: string, purpose: CodePurpose): string {
  const { world, clock, nextId, measures } = backend;
  const phone = phoneOrRefuse(sentPhone);
  const asker = askerOf(c);
  const { codes, texts } = world.account;
  const now = clock.now();
  codes.deleteOver("since", now - LIFETIME - 1);
  const [last, known] = codes.entriesWhere("phone", phone).findLast(([, one]) => one.purpose === purpose) ?? [];
  // Who has used one may have the next at once.
  if (last && known && clock.age(known.sentAt) < MINUTE && !hasSignedIn(backend, known)) return last;
  if (!isAtHome(backend, asker, phone)) measures.texts.take(asker.address);
  measures.textsTo.take(whose(backend, asker, phone));
  texts.deleteOver("at", now - DAY);
  const open = known?.token === null ? known : undefined;
  const { code, since } = open && clock.age(open.since) < REPEATED ? open : { code: randomDigits(6), since: now };
  const id = (open && last) || secret();
  codes.set(id, { phone, purpose, code, since, sentAt: now, token: null });
  const minutes = Math.floor((LIFETIME - clock.age(since)) / MINUTE);
  const text = `【汐岚职选】验证码${code}，用于${PURPOSES[purpose]}，${minutes}分钟内有效，请勿告诉他人。`;
  texts.set(nextId(), { phone, code, at: now, text });
  return id;
}

/** A text message without a code, but with a link perhaps that opens the app. */
export function sendText({ world, clock, nextId }: Backend, phone: string, text: string, link?: string): void {
  world.account.texts.set(nextId(), { phone, code: "", at: clock.now(), text: `【汐岚职选】${text}`, link });
}

/** What a number's owner asks for where they are at home is counted apart from what anybody asks for. */
const whose = (backend: Backend, asker: Asker, phone: string) =>
  isAtHome(backend, asker, phone) ? `${asker.device} ${phone}` : phone;

/** Takes the code that was sent, for which this may be called again, or refuses. */
function check(backend: Backend, c: Context, sent: SmsCode | undefined, typed: string): SmsCode {
  const { world, clock, store, measures, nextId } = backend;
  const now = clock.now();
  if (!sent || clock.age(sent.since) > LIFETIME) return refuse("验证码已失效，请重新获取");
  const { phone } = sent;
  const { misses } = world.account;
  const asker = askerOf(c);
  const isOwner = isAtHome(backend, asker, phone);
  const by = isOwner ? asker.device : (asker.address ?? "");
  misses.deleteOver("at", now - DAY);
  const forNumber = misses.where("phone", phone);
  const isStrangers = (one: Miss) => !isAtHome(backend, { ...asker, device: one.by }, phone);
  const counted = isOwner
    ? [forNumber.filter((one) => one.by === by)]
    : [forNumber.filter(isStrangers), by ? misses.where("by", by) : []];
  for (const [first, ...others] of counted)
    if (first && others.length + 1 >= MOST_MISSES)
      refuse(`验证码错误次数过多，请${inWords(DAY - clock.age(first.at))}后再试`);

  if (sent.code !== typed) {
    misses.set(nextId(), { phone, by, at: now });
    store.commit();
    refuse("验证码错误");
  }
  for (const [key, one] of misses.entriesWhere("phone", phone)) if (one.by === by) misses.delete(key);
  measures.textsTo.forget(whose(backend, asker, phone));
  remember(backend, asker, phone);
  return sent;
}

/** Uses up the code that was sent to a phone for this purpose, or refuses. */
export function useCode(backend: Backend, c: Context, phone: string, purpose: CodePurpose, typed: string): void {
  const { codes } = backend.world.account;
  const [id, sent] = codes.entriesWhere("phone", phone).findLast(([, code]) => code.purpose === purpose) ?? [];
  check(backend, c, sent, typed);
  if (id) codes.delete(id);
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
export function checkLoginCode(backend: Backend, c: Context, ticket: string, typed: string) {
  const { codes, sessions } = backend.world.account;
  const [, id = "", dignity] = TICKET.exec(ticket) ?? [];
  const known = codes.get(id);
  const sent = check(backend, c, known?.purpose === "login" ? known : undefined, typed);
  if (hasSignedIn(backend, sent)) refuse("验证码已使用，请重新获取");
  if (sent.token !== null) sessions.delete(sent.token);
  return { sent, dignity: dignity === "2" ? 2 : 1 } as const;
}

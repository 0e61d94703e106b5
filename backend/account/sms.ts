import { DAY, MINUTE } from "../clock.ts";
import { type Backend, own, refuse } from "../kit.ts";
import { randomDigits, secret } from "../secret.ts";
import { phoneOrRefuse } from "./accounts.ts";
import type { CodePurpose, Dignity, SmsCode } from "./world.ts";

const LIFETIME = 5 * MINUTE;
const MISSES = 5;

const PURPOSES: Record<CodePurpose, string> = {
  login: "登录",
  bind: "验证手机号",
  logoff: "注销账号",
  admin: "转让企业管理员",
};

/**
 * Sends a text message with a code; the result names it. Whoever asks within the minute goes on with the text that is on its way, and
 * a later text repeats a code that is still good: a stranger who asks all the time keeps nobody from theirs.
 */
export function sendCode(backend: Backend, sentPhone: string, purpose: CodePurpose, from?: string): string {
  const { world, clock, nextId, measures } = backend;
  const phone = phoneOrRefuse(sentPhone);
  const { codes, texts } = world.account;
  const [last, sent] = codes.entriesWhere("phone", phone).findLast(([, one]) => one.purpose === purpose) ?? [];
  // Who has used one may have the next at once.
  if (last && sent && clock.age(sent.sentAt) < MINUTE && !hasSignedIn(backend, sent)) return last;
  measures.texts.take(from);
  const now = clock.now();
  codes.deleteOver("sentAt", now - LIFETIME);
  texts.deleteOver("at", now - DAY);
  const isRepeated = sent?.token === null && isGood(backend, sent);
  const [id, code] = last && isRepeated ? [last, sent.code] : [secret(), randomDigits(6)];
  codes.set(id, { phone, purpose, code, sentAt: now, misses: {}, token: null });
  const text = `【汐岚职选】验证码${code}，用于${PURPOSES[purpose]}，5分钟内有效，请勿告诉他人。`;
  texts.set(nextId(), { phone, code, at: now, text });
  return id;
}

/** A text message without a code, but with a link perhaps that opens the app. */
export function sendText({ world, clock, nextId }: Backend, phone: string, text: string, link?: string): void {
  world.account.texts.set(nextId(), { phone, code: "", at: clock.now(), text: `【汐岚职选】${text}`, link });
}

const isGood = ({ clock }: Backend, { sentAt }: SmsCode) => clock.age(sentAt) <= LIFETIME;

/** Everybody has their own tries: a stranger can't use up those of the phone's owner, nor get more by asking for ever new codes. */
function check(backend: Backend, sent: SmsCode | undefined, typed: string, by: string, from = by): SmsCode {
  if (!sent || !isGood(backend, sent)) return refuse("验证码已失效，请重新获取");
  backend.measures.guesses.take(`${sent.phone} ${from}`);
  const misses = own(sent.misses, by) ?? 0;
  if (misses >= MISSES) refuse("验证码错误次数过多，请重新获取");
  if (sent.code === typed) return sent;
  sent.misses[by] = misses + 1;
  backend.store.commit();
  return refuse("验证码错误");
}

/** Uses up the code that was sent to a phone for this purpose, or refuses. */
export function useCode(backend: Backend, phone: string, purpose: CodePurpose, typed: string, by: number | string) {
  const { codes } = backend.world.account;
  const [id, sent] = codes.entriesWhere("phone", phone).findLast(([, code]) => code.purpose === purpose) ?? [];
  check(backend, sent, typed, String(by));
  if (id) codes.delete(id);
}

/** True once the login that a sign-in code has opened is used. */
const hasSignedIn = ({ world }: Backend, { token }: SmsCode) =>
  token !== null && world.account.sessions.get(token)?.used !== false;

/** What somebody who has asked for a sign-in code gets: it names the text message, whom they sign in as, and their tries. */
export const ticketFor = (id: string, dignity: Dignity) => `${id}-${dignity}-${secret(8)}`;
const TICKET = /^([0-9a-f]+)-([12])-([0-9a-f]{16})$/;

/**
 * Checks a sign-in code. The app asks for the agreement only afterwards and then checks the same code again:
 * it stays good until the login that it opened has been used.
 */
export function checkLoginCode(backend: Backend, ticket: string, typed: string, from = "") {
  const { codes, sessions } = backend.world.account;
  const [, id = "", dignity, by = ""] = TICKET.exec(ticket) ?? [];
  const known = codes.get(id);
  const sent = check(backend, known?.purpose === "login" ? known : undefined, typed, by, from);
  if (hasSignedIn(backend, sent)) refuse("验证码已使用，请重新获取");
  if (sent.token !== null) sessions.delete(sent.token);
  return { sent, dignity: dignity === "2" ? 2 : 1 } as const;
}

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

/** Sends a text message with a new code; the result is the opaque value that names it. */
export function sendCode(backend: Backend, sentPhone: string, purpose: CodePurpose, dignity: Dignity): string {
  const { world, clock, nextId } = backend;
  const phone = phoneOrRefuse(sentPhone);
  const { codes, texts } = world.account;
  const now = clock.now();
  // Who has used one may have the next at once.
  const last = codes.where("phone", phone).findLast((sent) => !hasSignedIn(backend, sent));
  if (last && clock.age(last.sentAt) < MINUTE) refuse("验证码发送过于频繁，请稍后再试");
  codes.deleteWhere("sentAt", 0, now - LIFETIME);
  texts.deleteWhere("at", 0, now - DAY);
  // A sign-in code is good for who has asked for it alone, and stays so when a stranger asks for another.
  if (purpose !== "login")
    for (const [id, sent] of codes.entriesWhere("phone", phone)) if (sent.purpose === purpose) codes.delete(id);
  const code = randomDigits(6);
  const id = secret();
  codes.set(id, { phone, purpose, code, sentAt: now, misses: {}, dignity, token: null });
  const text = `【汐岚职选】验证码${code}，用于${PURPOSES[purpose]}，5分钟内有效，请勿告诉他人。`;
  texts.set(nextId(), { phone, code, at: now, text });
  return id;
}

/** A text message without a code, but with a link perhaps that opens the app. */
export function sendText({ world, clock, nextId }: Backend, phone: string, text: string, link?: string): void {
  world.account.texts.set(nextId(), { phone, code: "", at: clock.now(), text: `【汐岚职选】${text}`, link });
}

/** Everybody has their own tries: a stranger can't use up those of the phone's owner. */
function check({ clock, store }: Backend, sent: SmsCode | undefined, typed: string, by: string): SmsCode {
  if (!sent || clock.age(sent.sentAt) > LIFETIME) return refuse("验证码已失效，请重新获取");
  const misses = own(sent.misses, by) ?? 0;
  if (misses >= MISSES) refuse("验证码错误次数过多，请重新获取");
  if (sent.code === typed) return sent;
  sent.misses[by] = misses + 1;
  store.commit();
  return refuse("验证码错误");
}

/** Uses up the code that was sent to a phone for this purpose, or refuses. */
export function useCode(backend: Backend, phone: string, purpose: CodePurpose, typed: string, by: number | string) {
  const { codes } = backend.world.account;
  const [id, sent] = codes.entriesWhere("phone", phone).find(([, code]) => code.purpose === purpose) ?? [];
  check(backend, sent, typed, String(by));
  if (id) codes.delete(id);
}

/** True once the login that a sign-in code has opened is used. */
const hasSignedIn = ({ world }: Backend, { token }: SmsCode) =>
  token !== null && world.account.sessions.get(token)?.used !== false;

/**
 * Checks a sign-in code. The app asks for the agreement only afterwards and then checks the same code again:
 * it stays good until the login that it opened has been used.
 */
export function checkLoginCode(backend: Backend, id: string, typed: string): SmsCode {
  const { codes, sessions } = backend.world.account;
  const known = codes.get(id);
  const sent = check(backend, known?.purpose === "login" ? known : undefined, typed, "");
  if (hasSignedIn(backend, sent)) refuse("验证码已使用，请重新获取");
  if (sent.token !== null) sessions.delete(sent.token);
  return sent;
}

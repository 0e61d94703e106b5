import { type Backend, own, refuse } from "../kit.ts";
import { randomDigits, secret } from "../secret.ts";
import { phoneOrRefuse } from "./accounts.ts";
import type { CodePurpose, Dignity, SmsCode } from "./world.ts";

const MINUTE = 60_000;
const LIFETIME = 5 * MINUTE;
const MISSES = 5;

const PURPOSES: Record<CodePurpose, string> = {
  login: "登录",
  bind: "验证手机号",
  logoff: "注销账号",
  admin: "转让企业管理员",
};

/**
 * Sends a text message with a new code; the result is the opaque value that names it. Who asks again within the minute has
 * lost the answer, and gets it for the code that is on its way.
 */
export function sendCode(backend: Backend, sentPhone: string, purpose: CodePurpose, dignity: Dignity): string {
  const { world, clock, changed } = backend;
  const phone = phoneOrRefuse(sentPhone);
  const { codes, texts, sessions } = world.account;
  const now = clock.now();
  const last = texts.find((text) => text.phone === phone);
  if (last && clock.age(last.at) < MINUTE) {
    const isOnItsWay = (sent: SmsCode) =>
      sent.phone === phone &&
      sent.purpose === purpose &&
      sent.dignity === dignity &&
      sent.misses < MISSES &&
      (sent.token === null || sessions[sent.token]?.used === false);
    return Object.keys(codes).find((id) => isOnItsWay(codes[id]!)) ?? refuse("验证码发送过于频繁，请稍后再试");
  }
  for (const [id, code] of Object.entries(codes)) {
    if (clock.age(code.sentAt) > LIFETIME || (code.phone === phone && code.purpose === purpose)) delete codes[id];
  }
  const code = randomDigits(6);
  const id = secret();
  codes[id] = { phone, purpose, code, sentAt: now, misses: 0, dignity, token: null };
  texts.unshift({
    phone,
    code,
    at: now,
    text: `【汐岚职选】验证码${code}，用于${PURPOSES[purpose]}，5分钟内有效，请勿告诉他人。`,
  });
  texts.length = Math.min(texts.length, 100);
  changed();
  return id;
}

function check({ clock }: Backend, sent: SmsCode | undefined, typed: string): SmsCode {
  if (!sent || clock.age(sent.sentAt) > LIFETIME) return refuse("验证码已失效，请重新获取");
  if (sent.misses >= MISSES) refuse("验证码错误次数过多，请重新获取");
  if (sent.code === typed) return sent;
  sent.misses++;
  return refuse("验证码错误");
}

/** Uses up the code that was sent to a phone for this purpose, or refuses. */
export function useCode(backend: Backend, phone: string, purpose: CodePurpose, typed: string): void {
  const { codes } = backend.world.account;
  const [id, sent] = Object.entries(codes).find(([, code]) => code.phone === phone && code.purpose === purpose) ?? [];
  check(backend, sent, typed);
  if (id) delete codes[id];
}

/**
 * Checks a sign-in code. The app asks for the agreement only afterwards and then checks the same code again:
 * it stays good until the login that it opened has been used.
 */
export function checkLoginCode(backend: Backend, id: string, typed: string): SmsCode {
  const { codes, sessions } = backend.world.account;
  const known = own(codes, id);
  const sent = check(backend, known?.purpose === "login" ? known : undefined, typed);
  if (sent.token !== null) {
    if (sessions[sent.token]?.used !== false) refuse("验证码已使用，请重新获取");
    delete sessions[sent.token];
  }
  return sent;
}

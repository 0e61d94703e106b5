import { ours, say } from "../../src/shared/sentence.ts";
import type { Backend } from "../kit.ts";
import { secret } from "../secret.ts";
import { CODE_LASTS } from "./sms.ts";
import { type TextMessage, WEB_LOGIN_LASTS } from "./world.ts";

/** Sent text messages, and the web site's sign-in codes, in the admin panel. */
export function addAccountDesk(backend: Backend): void {
  const { clock, desk, texter } = backend;
  const { codes, texts, webLogins } = backend.world.account;

  /** Until somebody has typed their code, or it has expired, they wait for it. */
  const isWanted = ({ phone, code, at }: TextMessage) =>
    clock.age(at) < CODE_LASTS &&
    codes.peekWhere("phone", phone).some(({ sent, token }) => token === null && sent.some((one) => one.code === code));

  // Whoever reads the codes can sign in as anybody.
  if (!texter)
    desk.push({
      id: "texts",
      title: "短信",
      empty: "还没有发送过短信",
      seeks: "手机号",
      entries: (sought = "") =>
        (sought ? texts.entriesWhere("phone", sought) : texts.entries())
          .slice(-8)
          .reverse()
          .map(([id, sent]) => ({
            id,
            waits: isWanted(sent),
            read: () => {
              const { phone, text, code, at, link } = sent;
              return { at, title: ours(phone), facts: [ours(text)], code: code || undefined, link };
            },
          })),
    });

  desk.push({
    id: "web",
    title: "网页版扫码登录",
    empty: "",
    actions: [
      {
        label: "显示新的二维码",
        run: () => {
          webLogins.deleteExpired("since", clock.now() - WEB_LOGIN_LASTS);
          webLogins.set(secret(8), { since: clock.now(), accountId: null });
        },
      },
    ],
    entries: () =>
      webLogins
        .entriesWhere("since", clock.now() - WEB_LOGIN_LASTS, clock.now())
        .reverse()
        .map(([token, { since, accountId }]) => ({
          id: token,
          waits: false,
          read: () => ({
            at: since,
            title: accountId === null ? say`等待扫码` : say`已登录`,
            facts: [accountId === null ? say`在应用里扫一扫，5分钟内有效` : say`用户 ${accountId}`],
            code: accountId === null ? token : undefined,
            qrCode: accountId === null ? token : undefined,
          }),
        })),
  });
}

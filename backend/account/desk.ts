/*
 * Adds sections to the admin panel's desk: sent texts, the search for an account whose number has
 * to change, and sign-in codes for the web site. Each section's `entries` looks into the tables
 * when it is called, and an entry's `read` puts its details together only when that is called in
 * turn. Tables are changed from the `run` functions of the actions, while `preview` only words
 * what would happen.
 */
import { joined, ours, quote, say } from "../../src/shared/sentence.ts";
import { peopleNamed, whoIs } from "../desk/named.ts";
import type { Backend } from "../kit.ts";
import { secret } from "../secret.ts";
import { findAccount, phoneOrRefuse } from "./accounts.ts";
import { giveNumber, isBlank, monthOf } from "./reissued.ts";
import { CODE_LASTS } from "./sms.ts";
import { AccountStatus, type TextMessage, WEB_LOGIN_LASTS } from "./world.ts";

/** Sent text messages, accounts whose owner has lost their phone or number, and the web site's sign-in codes, in the admin panel. */
export function addAccountDesk(backend: Backend): void {
  const { clock, desk, texter } = backend;
  const { accounts, codes, texts, webLogins } = backend.world.account;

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
      // Takes the last eight and turns them round: of ten texts it lists the tenth down to the
      // third. A search narrows them to one exact phone number first.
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

  const lastUsed = ({ lastSeen = 0 }) => say`最近使用 ${ours(monthOf(lastSeen))}`;

  /** What the operator reads before an account gets this number. */
  const previewOf = (id: number, typed: string) => {
    // The preview and the action both pass the typed number through the same check, so the
    // operator reads about the number that will be used.
    const phone = phoneOrRefuse(typed);
    const other = findAccount(backend, "phone", phone);
    const now = say`今后用${ours(phone)}登录下面的账号，已登录的手机全部退出。`;
    // The warning appears only if another account that isn't blank has the number. If it is free,
    // or already this account's own, the plain sentence is enough.
    return other && other.id !== id && !isBlank(other)
      ? say`${now}\n该号码现有的账号将失去手机号：${whoIs(other)}，${lastUsed(other)}。登录着它的手机须先退出登录，才能换到下面的账号。`
      : now;
  };

  // For whoever calls: nothing waits here.
  desk.push({
    id: "numbers",
    title: "找回账号",
    empty: "手机丢失或手机号换了主人的账号",
    seeks: "手机号或姓名",
    // An empty search lists nobody instead of everybody. Banned and cancelled accounts are left
    // out, so they can't get a number here.
    entries: (sought = "") =>
      (sought ? peopleNamed(backend, sought) : [])
        .filter(({ status }) => status === AccountStatus.active)
        .map((account) => ({
          id: String(account.id),
          waits: false,
          read: () => {
            const { id, birthday, lastSeen = 0, recruiter } = account;
            const company = backend.world.market.companies.peek(recruiter?.corporationId ?? 0);
            const cardId = recruiter?.company.cardId;
            // Earlier numbers, like the birthday and the company below, are facts that the
            // operator can compare with what the caller says.
            const before = backend.world.support.formerNumbers.peekWhere("userId", id).map(({ phone }) => ours(phone));
            return {
              at: lastSeen,
              title: whoIs(account),
              facts: [
                joined(
                  [
                    before.length > 0 && say`原手机号 ${joined(before, "、")}`,
                    !!birthday && say`生日 ${ours(birthday)}`,
                    !!cardId && say`证件号 ${ours(cardId)}`,
                    company && say`任职于${quote(company.name)}`,
                    lastUsed(account),
                  ],
                  "，",
                ),
              ],
              actions: [
                {
                  label: "换绑手机号",
                  hint: "本人现在的手机号",
                  isWeighty: true,
                  preview: (typed: string) => previewOf(id, typed),
                  // Gets the row from the table by its id when the action runs, instead of holding
                  // on to the one that the search returned.
                  run: (typed: string) => giveNumber(backend, accounts.get(id)!, phoneOrRefuse(typed)),
                },
              ],
            };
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
          // Old codes are cleared out whenever a new one is made; between two such calls they may
          // still lie in the table.
          webLogins.deleteExpired("since", clock.now() - WEB_LOGIN_LASTS);
          // The random key is the code itself, and `accountId` stays null until somebody has
          // signed in with it.
          webLogins.set(secret(8), { since: clock.now(), accountId: null });
        },
      },
    ],
    // The range leaves out expired codes that haven't been deleted yet. With a limit of five
    // minutes, one made at 12:00 is gone from the list after 12:05.
    entries: () =>
      webLogins
        .entriesWhere("since", clock.now() - WEB_LOGIN_LASTS, clock.now())
        .reverse()
        .map(([token, { since, accountId }]) => ({
          id: token,
          waits: false,
          // Once an account is attached, neither the code nor its QR image is shown any more.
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

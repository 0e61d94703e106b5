import type { Backend } from "../kit.ts";
import { secret } from "../secret.ts";
import { WEB_LOGIN_LASTS } from "./world.ts";

/** Steps of company onboarding that wait for the operator, with what follows a yes and a no. */
const REVIEWS: Record<number, { title: string; passed: number; failed: number }> = {
  6: { title: "企业认证", passed: 7, failed: 8 },
  11: { title: "加入企业", passed: 12, failed: 13 },
};

/** What the outside world sees of the accounts: text messages, the web site's sign-in codes, waiting reviews. */
export function addAccountDesk(backend: Backend): void {
  const { clock, nextId, desk } = backend;
  const { texts, webLogins, accounts } = backend.world.account;

  desk.push({
    id: "texts",
    title: "短信",
    empty: "还没有发送过短信",
    entries: () =>
      texts
        .entries()
        .slice(-8)
        .reverse()
        .map(([id, { phone, text, code, at }]) => ({ id, at, title: phone, text, code })),
  });

  const answer = (id: number, isPassed: boolean, cause: string) => {
    const account = accounts.get(id);
    const recruiter = account?.recruiter;
    const review = recruiter && REVIEWS[recruiter.step];
    if (!review) return;
    const flowId = recruiter.company.flowId ?? nextId();
    recruiter.company.approve = {
      approveId: nextId(),
      flowId,
      status: isPassed ? 1 : 2,
      failStep: isPassed ? "" : review.title,
      failCause: isPassed ? [] : [{ step: review.title, cause: cause || "提交的资料不清晰" }],
      approveUserId: 1,
      approveTime: clock.stamp(),
      createTime: clock.stamp(),
      createBy: account.id,
    };
    recruiter.step = isPassed ? review.passed : review.failed;
  };

  desk.push({
    id: "reviews",
    title: "等待审核",
    empty: "没有等待审核的申请",
    entries: () =>
      accounts.look().flatMap(({ id, phone, recruiter }) => {
        const review = recruiter && REVIEWS[recruiter.step];
        if (!review) return [];
        return {
          id: String(id),
          at: clock.now(),
          title: `${review.title} · ${phone}`,
          text: recruiter.company.companyName ?? recruiter.company.corporationName ?? "",
          actions: [
            { label: "通过", run: () => answer(id, true, "") },
            { label: "驳回", hint: "提交的资料不清晰", run: (cause) => answer(id, false, cause) },
          ],
        };
      }),
  });

  desk.push({
    id: "web",
    title: "网页版扫码登录",
    empty: "",
    actions: [
      {
        label: "显示新的二维码",
        run: () => {
          webLogins.deleteWhere("since", 0, clock.now() - WEB_LOGIN_LASTS);
          webLogins.set(secret(8), { since: clock.now(), accountId: null });
        },
      },
    ],
    entries: () =>
      webLogins
        .entriesWhere("since", clock.now() - WEB_LOGIN_LASTS, clock.now())
        .map(([token, { since, accountId }]) => ({
          id: token,
          at: since,
          title: accountId === null ? "等待扫码" : "已登录",
          text: accountId === null ? "在应用里扫一扫，5分钟内有效" : `用户 ${accountId}`,
          code: accountId === null ? token : undefined,
          qrCode: accountId === null ? token : undefined,
        })),
  });
}

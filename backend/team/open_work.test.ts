import { expect, test } from "vitest";
import { banAccount, partFromAll } from "../account/ban.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { twoPeople } from "../interviews/testing.ts";
import { accountOf, deskEntries } from "../testing.ts";
import { Members } from "./members.ts";

type Two = Awaited<ReturnType<typeof twoPeople>>;

const COLLEAGUE = "13803160002";

const handOver = (two: Two, from: Account) => {
  new Members(two).handOver(from, accountOf(two, COLLEAGUE));
  two.store.commit();
};
const decidedBy = (path: string) => async (two: Two, gone: Account) => {
  handOver(two, gone);
  const { call } = await two.phoneOf(COLLEAGUE, 2);
  const { relationId } = gone.recruiter!;
  expect(await call("PUT", `/company/colleague/${path}`, { relationId })).toMatchObject({ code: 200 });
};

test.for<[way: string, go: (two: Two, gone: Account) => unknown, words: RegExp]>([
  ["is sent away", decidedBy("changePost"), /^“.+”已离开企业，请您或其他同事联系以下人才：$/],
  ["is disabled", decidedBy("disable"), /^“.+”的账号已禁用，请/],
  [
    "was the administrator, has quit and calls the operator",
    (two, gone) => deskEntries(two, "leaving", gone.phone)[0]!.press("退出企业"),
    /^“.+”已离开企业，请/,
  ],
  [
    "cancels the account",
    (two, gone) => {
      handOver(two, gone);
      return cancelAccount(two, accountOf(two, gone.phone));
    },
    /^“.(先生|女士)”已注销账号，请/,
  ],
  [
    "is banned, and was the administrator",
    async (two, gone) => {
      await partFromAll(two, gone);
      banAccount(two, accountOf(two, gone.phone));
    },
    /^“.+”的账号已被封禁，原有约定均已取消，请/,
  ],
])("a recruiter %s: whoever administers the company then reads whom they have hired", async ([, go, words]) => {
  const two = await twoPeople();
  const { clock, invite, say, send, store, to, phoneOf, red } = two;
  say(1, "interview_agree", { interviewRecordId: invite() });
  clock.advance(3 * DAY);
  const { offerRecordId } = (await send(2, "offer_initiator")).data;
  await send(1, "offer_agree", { offerRecordId });
  accountOf(two, "13903160001").jobSeeker!.privacy.homepageHideResume = 1; // who has found work looks for none

  await go(two, accountOf(two, to.phone));
  store.commit();
  const { id, phone } = new Members(two).administrator(red.companyId)!;
  const { records } = (await (await phoneOf(phone, 2)).call("GET", `/system/systemMsg/${id}`)).data;
  const notice = records.find(({ title }: { title: string }) => title === "请接手同事的招聘工作");
  const [first, hired] = notice.content.split("\n");
  expect(first).toMatch(words);
  expect(hired).toMatch(/^“朱子轩”：\d+月\d+日的“.+”录用邀约（已接受），面试地址：“.+”$/);
});

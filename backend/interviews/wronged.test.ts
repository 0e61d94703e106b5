import { expect, test } from "vitest";
import { banAccount } from "../account/ban.ts";
import { Chats } from "../chat/chats.ts";
import { messageInWords } from "../chat/words.ts";
import { DAY, HOUR } from "../clock.ts";
import { Payouts } from "../coins/payouts.ts";
import { noticesOf } from "../support/notices.ts";
import { accountOf, deskEntries, newBackend, tryOut } from "../testing.ts";
import { NoShows } from "./no_shows.ts";
import { twoPeople } from "./testing.ts";

const SEEKER = "13903160001";
const RECRUITER = "13803160001";

/** They have agreed on an interview with 20 yuan for who comes. */
async function agreed(back = tryOut()) {
  const two = await twoPeople(back);
  const id = two.invite(two.red);
  two.say(1, "interview_agree", { interviewRecordId: id });
  const seeker = accountOf(two, SEEKER);
  const close = (phone: string) => {
    banAccount(two, accountOf(two, phone));
    two.store.commit();
  };
  const record = async (dignity: 1 | 2) => (await two.call(dignity, "GET", `/interview/interviewRecord/${id}`)).data;
  return { ...two, id, seeker, close, record };
}

test("who is at the door of a recruiter who is closed out reads so, and can still sign in", async () => {
  const { clock, close, goThere, id, record, send } = await agreed();
  goThere(id);
  clock.advance(HOUR / 2);
  expect((await record(1)).whyOver).toBeNull();
  close(RECRUITER);
  expect(await record(1)).toMatchObject({
    whyOver: "对方账号因违规已被封禁",
    interviewRecordResult: { signInType: 0 },
  });
  expect(await send(1, "interview_sign_in", { interviewRecordId: id })).toMatchObject({ code: 200 });
});

test("an interview ahead is called off with what has become of its recruiter, not in their words", async () => {
  const two = await agreed();
  const { close, id, see, seekerId, to } = two;
  close(RECRUITER);
  expect(await see(1, id)).toMatchObject({ cancelReason: "招聘者账号已被封禁" });
  const chats = new Chats(two);
  const chat = chats.with({ account: to, dignity: 2 }, seekerId)!;
  expect(messageInWords(chats.newest(chat)!, 1)).toBe("面试已取消");
  expect(chats.market.isOnline(accountOf(two, RECRUITER), false)).toBe(false);
});

test("no recruiter is asked what came of an interview whose talent is closed out", async () => {
  const { clock, close, manage, record } = await agreed();
  clock.advance(3 * DAY);
  expect((await manage(0)).toFeedbackCount).toBe(1);
  close(SEEKER);
  expect([(await manage(0)).toFeedbackCount, (await record(2)).whyOver]).toEqual([0, "对方账号因违规已被封禁"]);
});

test("the operator who pays by hand reads that the talent is closed out", async () => {
  const two = await agreed();
  const { close, confirm, goThere, id, seeker, send } = two;
  seeker.unionId = "wechat";
  goThere(id);
  await send(1, "interview_sign_in", { interviewRecordId: id });
  await confirm(id);
  await new Payouts(two).send();
  close(SEEKER);
  expect(deskEntries(two, "payouts", SEEKER)[0]!.text).toContain("账号已封禁");
});

test("both read what has come of a no-show that was reported, and it is reported once", async () => {
  const two = await agreed();
  const { call, clock, envelopes, goThere, id, manage, record, seekerId, send, to } = two;
  goThere(id);
  await send(1, "interview_sign_in", { interviewRecordId: id });
  clock.advance(2 * HOUR);
  const file = `license/${to.id}/a.png`;
  two.world.storage.objects.set(file, { owner: to.id });
  const about = { respondent: seekerId, interviewRecordId: id, typeId: 12, reasonIds: 1, reasonContent: "没有来" };
  const report = () => call(2, "POST", "/system/complaintRecord", { ...about, imgUrls: `[/storage/${file}]` });
  const told = async () => [
    (await manage(10)).dataList[0].noShow,
    (await record(1)).interviewRecordResult.noShow,
    (await envelopes(0)).postInfoList.records[0].wasAbsent,
  ];
  expect(await told()).toEqual([null, null, false]);
  expect(await report()).toMatchObject({ code: 200 });
  expect(await told()).toEqual([0, 0, false]);
  expect((await report()).msg).toContain("请等待处理结果");
  for (const status of [1, 2] as const) {
    const complaint = two.world.support.complaints.where("userId", to.id).at(-1)!;
    complaint.status = status;
    new NoShows(two).settle(complaint);
    two.store.commit();
    expect(await told()).toEqual([status, status, status === 1]);
    expect((await report()).msg).toContain("已处理");
  }
});

test("whoever has earned a red envelope and has no WeChat bound reads once that it waits for that", async () => {
  const two = await agreed();
  const { confirm, goThere, id, seeker, send } = two;
  seeker.unionId = null;
  goThere(id);
  await send(1, "interview_sign_in", { interviewRecordId: id });
  const asked = async () => {
    for (const _ of "twice") await new Payouts(two).send(async () => "paid");
    return noticesOf(two, seeker.id).filter(({ title }) => title === "求职红包待绑定微信").length;
  };
  expect(await asked()).toBe(0);
  await confirm(id);
  expect(await asked()).toBe(1);
});

test("where nobody can bind WeChat the operator pays at once, also what had waited for that", async () => {
  const two = await agreed(tryOut(newBackend({ standIns: false })));
  const { confirm, goThere, id, seeker, send } = two;
  Object.assign(seeker, { unionId: null, wechat: "lin_2026" });
  goThere(id);
  await send(1, "interview_sign_in", { interviewRecordId: id });
  await confirm(id);
  two.world.coins.payouts.get(id)!.isWechatAsked = true;
  await new Payouts(two).send();
  const [due] = deskEntries(two, "payouts", SEEKER);
  expect(due!.title).toBe(`¥20 · 待支付 · “${seeker.nickName}”`);
  expect(due!.text).toMatch(`${SEEKER}，微信号 “lin_2026”`);
  due!.press("已支付");
  expect(noticesOf(two, seeker.id)[0]!.content).toBe("您的20元求职红包已支付给您。");
});

test("whoever is closed out without a WeChat bound is paid by hand what they have earned", async () => {
  const two = await agreed();
  const { close, confirm, goThere, id, seeker, send } = two;
  seeker.unionId = null;
  goThere(id);
  await send(1, "interview_sign_in", { interviewRecordId: id });
  await confirm(id);
  await new Payouts(two).send();
  close(SEEKER);
  await new Payouts(two).send();
  const [shown] = deskEntries(two, "payouts", SEEKER);
  expect(shown!.title).toContain("待支付");
  shown!.press("已支付");
  expect(two.world.coins.payouts.peek(id)).toMatchObject({ state: "paid" });
});

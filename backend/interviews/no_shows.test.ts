/*
 * These tests follow a red envelope of 20 from the agreed interview through sign-in, confirmation,
 * complaint, verdict and payout, and check who has the money at the end. `agreed` sets up a fresh
 * pair, and time passes when a test moves the clock. Complaints come from the two people, verdicts
 * through `decide`, and payouts when `payOut` or a `Payouts` run is called with a made-up answer
 * of the payment service. The outcome is read from the recruiter's balance, the job seeker's
 * envelopes, the notices, the count of no-shows and the desk's entries. While the money is held or
 * paid the balance is 30, and once it is given back 50.
 */
import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { chatBetween } from "../chat/chats.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { moveCoins } from "../coins/coins.ts";
import { Payouts } from "../coins/payouts.ts";
import { type Place, type Point, places } from "../reference/places.ts";
import { noShows } from "../support/complaints.ts";
import { noticesOf } from "../support/notices.ts";
import type { Complaint } from "../support/world.ts";
import { accountOf, deskEntries } from "../testing.ts";
import { NoShows } from "./no_shows.ts";
import { twoPeople } from "./testing.ts";

const SEEKER = "13903160001";

/** They have agreed on an interview with 20 yuan for who comes, of the recruiter's 50. */
async function agreed() {
  const two = await twoPeople();
  const { clock, invite, red, say, seekerId, to, world } = two;
  const id = invite(red);
  say(1, "interview_agree", { interviewRecordId: id });
  const complain = (changes = {}) => two.complainAbout(id, changes);
  // The function stands in for the payment service. Other tests answer "refused" or "waits" here
  // to leave a payment to the desk or under way.
  const payOut = () => new Payouts(two).send(async () => "paid");
  // Whether the confirmation took effect is told by the code within the data, where 0 is success.
  const confirm = async () => (await two.confirm(id)).data.code === 0;
  const isBlocked = () => chatBetween(two, seekerId, to.id)?.sides[2].isBlocking;
  // The hour is read once, so `goTo` keeps counting from the first appointment, also after the
  // interview has been moved.
  const hour = world.interviews.interviews.get(id)!.from;
  const goTo = (at: number) => clock.advance(hour + at - clock.now());
  accountOf(two, SEEKER).unionId = "wechat";
  return { ...two, id, complain, payOut, confirm, isBlocked, goTo };
}
type Two = Awaited<ReturnType<typeof agreed>>;

/**
 * The sign-in is at 13:59, which the desk's texts are later compared with.
 */
const come = ({ id, say, goTo }: Two) => {
  goTo(-MINUTE);
  say(1, "interview_sign_in", { interviewRecordId: id });
};

/** How far the interview had come when the recruiter complained. */
const stages: Record<string, (two: Two) => unknown> = {
  "not signed in": () => {},
  "signed in": come,
  // The stages build on one another: a confirmation needs the sign-in, and the payout in the next
  // stage needs both.
  async confirmed(two) {
    come(two);
    await two.confirm();
  },
  async paid(two) {
    come(two);
    await two.confirm();
    await two.payOut();
  },
};

const OPEN = 0;
const TRUE = 1;
const UNTRUE = 2;
/**
 * The verdicts are given in this order on one complaint, and the last one counts. OPEN after TRUE
 * takes the verdict back. Two TRUE in a row must not return the envelope twice, which would make
 * the balance 70 instead of 50.
 */
const verdicts: Record<string, Complaint["status"][]> = {
  open: [],
  true: [TRUE],
  untrue: [UNTRUE],
  "true, taken back": [TRUE, OPEN],
  "true, then untrue": [TRUE, OPEN, UNTRUE],
  "untrue, then true": [UNTRUE, TRUE],
  "true again and again": [TRUE, OPEN, TRUE, TRUE],
};

/**
 * The values are the phone numbers by which the account to be cancelled is found; null cancels
 * nobody.
 */
const gone = { "both are there": null, "the job seeker is gone": SEEKER, "the recruiter is gone": "13803160001" };

// Each stage is combined with each verdict and each departure: 4 × 7 × 3 makes 84 cases.
test.for(
  Object.keys(stages).flatMap((stage) =>
    Object.keys(verdicts).flatMap((verdict) =>
      (Object.keys(gone) as (keyof typeof gone)[]).map((who) => [stage, verdict, who] as const),
    ),
  ),
)("%s, the complaint %s, and %s: who has the money", async ([stage, verdict, who]) => {
  const two = await agreed();
  const { balance, clock, complain, decide, envelopes, goTo, id, manage, payOut, world } = two;
  await stages[stage]!(two);
  goTo(2 * HOUR);
  expect(await complain()).toMatchObject({ code: 200 });
  expect(two.isBlocked()).toBe(true);
  // The account goes after the complaint and before the verdicts, so these are also decided with
  // one side missing.
  if (gone[who]) await cancelAccount(two, accountOf(two, gone[who]));
  for (const status of verdicts[verdict]!) decide(status);
  clock.advance(30 * DAY);
  await payOut();

  // Without a verdict the complaint counts as open.
  const last = verdicts[verdict]!.at(-1) ?? OPEN;
  const isForfeited = who === "the job seeker is gone" && stage === "signed in"; // as without any complaint
  // What was paid before the complaint stays paid whatever the verdict. Otherwise it takes a
  // sign-in and UNTRUE as the last word; the recruiter's confirmation isn't needed. "signed in"
  // with "untrue, then true" ends in TRUE, so nothing is paid or held and the recruiter has 50
  // again.
  const isPaid = stage === "paid" || (stage !== "not signed in" && last === UNTRUE && !isForfeited);
  // An open complaint keeps the money from both sides, even after 30 days and a payout run.
  const isHeld = !isPaid && stage !== "not signed in" && last === OPEN && !isForfeited;
  expect(world.coins.payouts.peek(id)?.state === "paid").toBe(isPaid);
  if (who !== "the recruiter is gone") expect(balance()).toBe(isPaid || isHeld ? 30 : 50);
  if (who !== "the job seeker is gone") {
    const shown = await envelopes(0);
    expect([shown.totalWithdrawalAmount, shown.comingAmount]).toEqual([isPaid ? 20 : 0, 0]);
    // 2 is paid, 1 still waits, and 3 means that nothing will come.
    const signStatus = isPaid ? 2 : isHeld ? 1 : 3;
    // Where the recruiter is gone and nobody had signed in, the envelope may be missing from the
    // list; it is compared there if it is listed.
    const isListed = who === "both are there" || stage !== "not signed in" || shown.postInfoList.total > 0;
    if (isListed) expect(shown.postInfoList.records).toMatchObject([{ interviewRecordId: id, signStatus }]);
    expect(noShows(two, two.seekerId)).toBe(last === TRUE ? 1 : 0);
    // The newest notice comes first. A verdict of TRUE that no longer stands must have been
    // followed by a withdrawal, while "open" and "untrue" were never TRUE and leave no such
    // notice.
    const told = noticesOf(two, two.seekerId).filter(({ title }) => title.startsWith("面试爽约"));
    expect(told[0]?.title).toBe(
      [verdict === "open" || verdict === "untrue" ? undefined : "面试爽约记录已撤回", "面试爽约"][
        last === TRUE ? 1 : 0
      ],
    );
  }
  if (who === "both are there") {
    // The complaint blocks the job seeker in the chat, and UNTRUE as the last verdict lifts that.
    expect(two.isBlocked()).toBe(last !== UNTRUE);
    // A held envelope reads as signed in and unconfirmed, even where the recruiter had confirmed
    // before complaining.
    expect((await manage(10)).dataList).toMatchObject([
      { signInStatus: isPaid || isHeld ? 1 : 2, signInConfirmStatus: isPaid ? 1 : 0 },
    ]);
  }
});

test("the desk reads what a complaint is about, and while it is open nothing confirms the red envelope", async () => {
  const two = await agreed();
  const { clock, complain, confirm, envelopes, goTo, payOut, world } = two;
  // The entry is looked up anew at each call, since its text follows the state of the interview
  // and the payout.
  const entry = () => deskEntries(two, "complaints").find(({ text }) => text.includes("没有来"))!;
  come(two);
  goTo(HOUR);
  await complain();
  expect(entry().text).toMatch(/面试：\d+月\d+日 14:00\n求职者签到：\d+月\d+日 13:59\n红包：20元，等待本次处理/);
  expect(entry().text).not.toContain("同一时段");
  const { interviews } = world.interviews;
  // A copy with the same hour and sign-in, but another chat and place, makes it look as if the job
  // seeker had been in two places at once. The desk then reads both addresses. It is deleted again
  // so that it has no part in the payout below.
  interviews.set(1, {
    ...interviews.peek(two.id)!,
    id: 1,
    chatId: 1,
    place: { name: "三河大厦", address: "", lat: "", lon: "" },
  });
  expect(entry().text).toMatch(/同一时段另有签到：\d+月\d+日 13:59\n.*\n杨庄大街49号朝阳花园3层\n三河大厦/s);
  interviews.delete(1);
  expect(await confirm()).toBe(false);
  clock.advance(30 * DAY);
  await payOut();
  expect(await envelopes(2)).toMatchObject({ comingAmount: 0, postInfoList: { total: 1 } });
  // The state is set directly, as an open complaint would keep a payout run from reaching it.
  world.coins.payouts.get(two.id)!.state = "paid";
  expect(entry().text).toContain("已转给求职者，不能退回");
});

test("whoever has confirmed somebody's coming, or passed them, and then reports them: the desk reads that first", async () => {
  const two = await agreed();
  const first = () =>
    deskEntries(two, "complaints")
      .find(({ text }) => text.includes("没有来"))!
      .text.split("\n")[0];
  come(two);
  two.goTo(HOUR);
  await two.complain();
  expect(first()).toContain("举报 ");
  // Both the complaint and its mark on the interview have to go, so that the same interview can be
  // reported a second time, now after the confirmation and the pass.
  two.world.support.complaints.delete(two.complaint().id);
  delete two.world.interviews.interviews.get(two.id)!.absence;
  await two.confirm();
  two.say(2, "interview_send_result", { interviewRecordId: two.id, interviewResult: 1 });
  await two.complain();
  expect(first()).toBe("注意：举报人已确认求职者到场签到、通知求职者面试通过");
});

// Each act returns the time of the next appointment, reckoned from the sign-in at 13:59: 31
// minutes later is 14:30, and 61 minutes later 15:00.
test.for<[string, (two: Two) => number, hours: string[]]>([
  [
    "is moved after they had signed in",
    (two) => {
      come(two);
      return two.clock.now() + 31 * MINUTE;
    },
    ["14:00", "14:30"],
  ],
  [
    "is called off at the last minute, and then held after all",
    (two) => {
      come(two);
      two.say(2, "interview_cancel", { interviewRecordId: two.id });
      return two.clock.now() + HOUR + MINUTE;
    },
    ["14:00", "15:00"],
  ],
])("a visit that %s is one for the desk, the red envelope and the count", async ([, act, hours]) => {
  const two = await agreed();
  const { clock, complain, decide, payOut, red, say, seekerId, terms } = two;
  const interviewTime = act(two);
  const { interviewRecordId } = say(2, "interview_initiator", { ...terms(red), interviewTime });
  say(1, "interview_agree", { interviewRecordId });
  clock.advance(interviewTime + HOUR - clock.now());
  expect(await complain({ interviewRecordId })).toMatchObject({ code: 200 });
  // The first record belongs to the same visit, so a complaint about the second one has used it
  // up.
  expect((await complain()).msg).toContain("已投诉过");

  const { text } = deskEntries(two, "complaints").find((one) => one.text.includes("没有来"))!;
  // Each line about an interview is cut to its last five characters, the hour: both appointments
  // are listed, the older one first.
  expect(text.match(/^面试：.*? (\d\d:\d\d)/gm)!.map((line) => line.slice(-5))).toEqual(hours);
  expect(text).toMatch(/\n求职者签到：\d+月\d+日 13:59\n红包：20元，等待本次处理/);

  decide(TRUE);
  // Though two records carried an envelope, 20 comes back once and one no-show is counted. UNTRUE
  // then reverses both.
  expect([two.balance(), noShows(two, seekerId)]).toEqual([50, 1]);
  expect(noticesOf(two, seekerId)[0]!.content).toContain("20元求职红包已退回企业");
  decide(UNTRUE);
  expect([two.balance(), noShows(two, seekerId)]).toEqual([30, 0]);
  clock.advance(30 * DAY);
  await payOut();
  expect(await two.envelopes(0)).toMatchObject({ totalWithdrawalAmount: 20 });
});

/** Minutes are counted from the hour of the first interview. */
type Story = (two: Two, moveTo: (minute: number) => number, at: (minute: number) => void) => Promise<unknown>;

/** Nobody is reported before the last hour is over. */
const moveTwice: Story = async ({ complain }, moveTo, at) => {
  // At minute 50 they still wait for minute 60, which is put off to 120. The complaint at minute
  // 170 is ten minutes early, as an hour has to pass after the last appointment.
  moveTo(60);
  at(50);
  moveTo(120);
  at(170);
  expect(await complain()).toMatchObject({ code: 500 });
};

test.for<[string, Story]>([
  [
    "comes to a first round, and not to the second",
    async ({ call, confirm, complain, decide, id }, moveTo, at) => {
      // The confirmed first round is ended, so the next appointment is a visit of its own. Its
      // no-show, reported at 151, 61 minutes after minute 90, returns the second envelope and
      // leaves the first to be paid.
      await confirm();
      await call(2, "PUT", `/interview/interviewRecord/endInterview/${id}`);
      const interviewRecordId = moveTo(90);
      at(151);
      expect(await complain({ interviewRecordId })).toMatchObject({ code: 200 });
      decide(TRUE);
    },
  ],
  ["waits while it is moved by an hour, and by another one,", moveTwice],
  [
    "waits while it is called off, made anew and moved",
    (two, ...ways) => {
      two.say(2, "interview_cancel", { interviewRecordId: two.id });
      return moveTwice(two, ...ways);
    },
  ],
])("who %s is paid once", async ([, act]) => {
  const two = await agreed();
  const { clock, goTo, payOut, red, say, terms } = two;
  come(two);
  const hour = clock.now() + MINUTE;
  // Minutes count from 14:00, one minute after the sign-in. The job seeker agrees at once, so no
  // appointment is left unanswered.
  const moveTo = (minute: number) => {
    const { interviewRecordId } = say(2, "interview_initiator", {
      ...terms(red),
      interviewTime: hour + minute * MINUTE,
    });
    say(1, "interview_agree", { interviewRecordId });
    return Number(interviewRecordId);
  };
  await act(two, moveTo, (minute) => goTo(minute * MINUTE));
  goTo(30 * DAY);
  await payOut();
  // However many appointments were made, one envelope has left the recruiter: 50 − 20 = 30.
  expect([two.balance(), (await two.envelopes(0)).totalWithdrawalAmount]).toEqual([30, 20]);
});

test("who doesn't come to an earlier hour to which it was moved is reported an hour after that", async () => {
  const { clock, complain, goTo, red, say, terms } = await agreed();
  // At 10:00 the interview is moved from 14:00 to 13:00. Four hours later it is 14:00, an hour
  // after the new appointment, and the old hour must not delay the complaint.
  goTo(-4 * HOUR);
  const interviewTime = clock.now() + 3 * HOUR;
  const { interviewRecordId } = say(2, "interview_initiator", { ...terms(red), interviewTime });
  say(1, "interview_agree", { interviewRecordId });
  clock.advance(4 * HOUR);
  expect(await complain({ interviewRecordId })).toMatchObject({ code: 200 });
});

test.for([[[]], [[TRUE]], [[TRUE, OPEN]], [[UNTRUE]]])(
  "what the operator has sent by hand is noted also after a complaint, judged %j, and the recruiter has paid for it",
  async ([before]) => {
    const two = await agreed();
    const entry = () => deskEntries(two, "payouts").find(({ id }) => id === String(two.id))!;
    come(two);
    await two.confirm();
    // A refusal by the payment service leaves the transfer to the operator, whose desk lists it as
    // still to be paid.
    await new Payouts(two).send(async () => "refused");
    expect(entry().title).toContain("待支付");
    two.goTo(2 * HOUR);
    await two.complain();
    expect(deskEntries(two, "complaints").some(({ text }) => text.includes("如已转账"))).toBe(true);
    for (const status of before!) two.decide(status);
    // An empty list has no last verdict, so it too differs from UNTRUE, and the desk warns against
    // paying.
    expect(entry().title.includes("请勿支付")).toBe(before!.at(-1) !== UNTRUE);
    // The operator may have sent the money in spite of the warning, so noting it works after each
    // of these verdicts.
    entry().press("已支付");
    expect([entry().title, two.balance()]).toEqual([expect.stringContaining("已支付"), 30]);
    // Money that has reached the job seeker isn't given back: the balance stays at 30, even with
    // the complaint upheld.
    two.decide(TRUE);
    expect([two.balance(), (await two.envelopes(0)).totalWithdrawalAmount]).toEqual([30, 20]);
  },
);

test.for([
  [[], "请勿支付"],
  [[TRUE], "请勿支付"],
  [[UNTRUE], "待支付"],
] as const)(
  "a payment that the service had been asked for before a complaint, judged %j, and then refuses: %s",
  async ([verdict, stage]) => {
    const two = await agreed();
    come(two);
    await two.confirm();
    // The payment is under way when the complaint arrives. The later refusal brings it to the
    // desk, where the verdict decides whether it may be paid by hand.
    await new Payouts(two).send(async () => "waits");
    two.goTo(2 * HOUR);
    await two.complain();
    for (const status of verdict) two.decide(status);
    await new Payouts(two).send(async () => "refused");
    expect(deskEntries(two, "payouts").find(({ id }) => id === String(two.id))!.title).toContain(stage);
  },
);

test("coins that a verdict has given back, and that wait in another red envelope, come back to who is paid after all", async () => {
  const two = await agreed();
  const { balance, clock, decide, envelopes, invite, payOut, red, to, world } = two;
  // The remaining 30 is spent, so the 20 that the verdict returns is all that the next envelope
  // can be filled with.
  moveCoins(two, to.id, -balance(), "purchase");
  come(two);
  two.goTo(HOUR);
  await two.complain();
  decide(TRUE);
  expect(balance()).toBe(20);
  await two.call(2, "PUT", `/interview/interviewRecord/endInterview/${two.id}`);
  const next = invite(red);
  expect([balance(), world.interviews.interviews.get(next)!.packet]).toEqual([0, 20]);
  // The recruiter has nothing free now, as the 20 is in the second invitation. When that has
  // lapsed unanswered, its coins make up for what the job seeker is paid, and the balance ends at
  // 0.
  decide(UNTRUE);
  clock.advance(30 * DAY); // nobody has answered the other invitation
  await payOut();
  expect([balance(), (await envelopes(0)).totalWithdrawalAmount]).toEqual([0, 20]);
});

test("both read what becomes of a no-show, and of the red envelope, until it is decided for good", async () => {
  const two = await agreed();
  // The pattern takes the last clause of the newest notice, from behind the last comma, colon or
  // full stop to the end, for the job seeker and then the recruiter.
  const newest = () =>
    [two.seekerId, two.to.id].map((id) => noticesOf(two, id)[0]?.content.match(/[^，：。]+。$/)?.[0]);
  const before = () => noticesOf(two, two.to.id).length;
  come(two);
  two.goTo(HOUR);
  await two.complain();
  const first = before();
  two.decide(UNTRUE);
  // A first verdict of UNTRUE changes nothing for the recruiter's coins, so they get no notice.
  // The same verdict after a reversal is told, as it takes the coins once more.
  expect([newest()[0], before()]).toEqual(["20元求职红包不受影响。", first]);
  const said: [Complaint["status"], string, string][] = [
    [TRUE, "请联系客服", "红包中您支付的20岚豆已退回给您。"],
    [OPEN, "20元求职红包将在核实后处理。", "不成立则支付给求职者。"],
    [UNTRUE, "20元求职红包不受影响。", "经重新核实须支付给求职者。"],
  ];
  // All of these are decided on one complaint, in this order, since the wording depends on what
  // was decided before.
  for (const [status, seeker, payer] of said) {
    two.decide(status);
    expect(newest()).toEqual([expect.stringContaining(seeker), payer]);
  }
});

test("where the money was spent after a verdict that is taken back, whoever has come is paid all the same, and it is owed", async () => {
  const two = await agreed();
  come(two);
  two.goTo(HOUR);
  await two.complain();
  two.decide(TRUE);
  // The returned 20 makes 50, and spending 45 leaves 5. Taking the 20 again brings the balance to
  // −15, and the desk is warned of the shortage before it decides.
  moveCoins(two, two.to.id, -45, "purchase");
  expect(new NoShows(two).partsOf(two.complaint()).facts.join()).toContain("余额现已不足");
  two.decide(UNTRUE);
  expect(two.balance()).toBe(-15);
  expect(noticesOf(two, two.to.id)[0]!.content).toContain("您目前欠15岚豆");
  two.clock.advance(30 * DAY);
  await two.payOut();
  expect(await two.envelopes(3)).toMatchObject({ totalWithdrawalAmount: 20 });
});

test("a red envelope that the operator has noted as paid by mistake still waits, for the verdict too", async () => {
  const two = await agreed();
  come(two);
  await two.confirm();
  two.goTo(HOUR);
  await new Payouts(two).send(async () => "refused");
  // The entry is fetched anew for each press, after a commit, because its buttons and state change
  // with the previous one.
  const press = (label: string) => {
    two.store.commit();
    deskEntries(two, "payouts", SEEKER)
      .find(({ id }) => id === String(two.id))!
      .press(label);
  };
  await two.complain();
  const before = two.balance();
  // Noting a payment and undoing the note each tell the job seeker, and leave the envelope waiting
  // for the verdict.
  for (const [label, title] of [
    ["已支付", "求职红包已到账"],
    ["未支付", "求职红包尚未到账"],
  ] as const) {
    press(label);
    expect(noticesOf(two, two.seekerId)[0]).toMatchObject({ title });
  }
  two.decide(TRUE);
  // Noted as paid after TRUE, the envelope would count as spent. Undoing the note lets the verdict
  // take effect again, so the 20 is back with the recruiter.
  for (const label of ["已支付", "未支付"]) press(label);
  expect(two.balance()).toBe(before + 20);
  const [told] = noticesOf(two, two.seekerId);
  expect(told).toMatchObject({ title: "求职红包未到账", content: expect.stringContaining("已退回企业") });
  two.decide(UNTRUE);
  // After UNTRUE the payment is due, and the note settles it: the balance is the 30 from before,
  // and the job seeker has 20.
  press("已支付");
  expect([two.balance(), await two.envelopes(3)]).toMatchObject([before, { totalWithdrawalAmount: 20 }]);
});

test("only who has agreed to an interview whose hour has come can have stayed away, and is complained about once", async () => {
  const two = await agreed();
  const { call, complain, goTo, id, invite, to } = two;
  const refused = { code: 500, msg: expect.stringContaining("爽约") };
  goTo(-MINUTE);
  expect(await complain()).toMatchObject(refused);
  const stranger = accountOf(two, "13903160002").id;
  expect(await complain({ respondent: stranger })).toMatchObject(refused);
  // No interview is named here, so the one that the two of them had is looked up.
  const about = { respondent: to.id, typeId: 1306, reasonIds: 1, reasonContent: "没有人接待" };
  expect(await call(1, "POST", "/system/complaintRecord", about)).toMatchObject(refused);
  goTo(HOUR - MINUTE); // they may be late
  expect(await complain()).toMatchObject(refused);
  // There is a last day too: after 31 days the complaint comes too late.
  goTo(31 * DAY);
  expect(await complain()).toMatchObject(refused);
  // The clock goes back, as the remaining complaints have to fall into the period in which they
  // are accepted.
  two.clock.reset();
  goTo(HOUR);
  expect(await complain({ interviewRecordId: 1 })).toMatchObject(refused);
  expect(await call(1, "POST", "/system/complaintRecord", about)).toMatchObject({ code: 200 });
  expect(await complain()).toMatchObject({ code: 200 });
  expect(await complain()).toMatchObject({ msg: expect.stringContaining("已投诉过") });
  const entries = deskEntries(two, "complaints");
  // Both have reported each other, so two entries mention the other side's complaint.
  expect(entries.filter(({ text }) => text.includes("对方也投诉了爽约：等待处理"))).toHaveLength(2);
  for (const { id } of [accountOf(two, SEEKER), to])
    expect(noticesOf(two, id)[0]).toMatchObject({ title: "您被投诉爽约", content: expect.stringContaining("客服") });

  await call(2, "PUT", `/interview/interviewRecord/endInterview/${id}`);
  // The first interview is ended beforehand, so this is a new one with no earlier yes to rely on.
  const next = invite();
  goTo(3 * DAY);
  expect(await complain({ interviewRecordId: next })).toMatchObject(refused); // nobody has said yes

  const later = Number(
    two.say(2, "interview_initiator", { ...two.terms(), interviewTime: two.clock.now() + 9 * DAY }).interviewRecordId,
  );
  two.say(1, "interview_agree", { interviewRecordId: later });
  // They had agreed, but it was called off nine days ahead, so nobody can have stayed away from
  // it.
  two.say(2, "interview_cancel", { interviewRecordId: later });
  expect(await call(1, "POST", "/system/complaintRecord", { ...about, interviewRecordId: later })).toMatchObject(
    refused,
  );
});

test.for(["interview_cancel", "interview_initiator"])(
  "who signs in and stays away can be complained about also after the recruiter's %s",
  async (event) => {
    const two = await agreed();
    come(two);
    // The recruiter acts at 13:59, after the sign-in. That doesn't end the matter: from an hour
    // after the appointment the complaint is accepted, and TRUE returns the 20.
    two.say(2, event, { ...two.terms(), interviewRecordId: two.id });
    expect(await two.complain()).toMatchObject({ code: 500 });
    two.goTo(HOUR);
    expect(await two.complain()).toMatchObject({ code: 200 });
    two.decide(TRUE);
    expect(two.balance()).toBe(50);
  },
);

test("a block that the recruiter has set or lifted by hand is no business of a complaint", async () => {
  const two = await agreed();
  const { call, complain, decide, goTo, isBlocked, seekerId, to } = two;
  const block = (status: string) =>
    call(
      2,
      "PUT",
      `/message/messageChatBlock/${to.hxUname}/${two.world.account.accounts.get(seekerId)!.hxUname}/${status}`,
    );
  goTo(2 * HOUR);
  // The block is there before the complaint, so UNTRUE must not lift it. Once the recruiter has
  // lifted it, a later TRUE must not set it again.
  await block("block");
  await complain();
  decide(UNTRUE);
  expect(isBlocked()).toBe(true);
  await block("unblock");
  decide(TRUE);
  expect(isBlocked()).toBe(false);
});

// `void` runs `goTo` first and then passes undefined, so `complain` falls back on its empty
// default.
test.for([
  ["has not confirmed it", () => {}, 1],
  ["has confirmed it", ({ confirm }: Two) => confirm(), 0],
  ["says that nobody came", ({ complain, goTo }: Two) => complain(void goTo(HOUR)), 0],
] as const)("three days after a sign-in a recruiter who %s is reminded %i times", async ([, act, times]) => {
  const two = await agreed();
  come(two);
  await act(two);
  const reminders = () => noticesOf(two, two.to.id).filter(({ title }) => title === "请确认人才签到").length;
  two.goTo(2 * DAY);
  await two.payOut();
  expect(reminders()).toBe(0);
  // The payout run also sends the reminders. Three runs on three days give one reminder, so it
  // isn't repeated daily.
  for (const day of [3, 4, 5]) {
    two.goTo(day * DAY);
    await two.payOut();
  }
  expect(reminders()).toBe(times);
});

test("the desk reads from where somebody tried to sign in, also before the interview was moved", async () => {
  const two = await agreed();
  const { call, clock, complain, goTo, id, red, say, terms } = two;
  const [door] = places;
  const tried = (id: number, from: object) => call(1, "PUT", `/interview/interviewRecord/signInTried/${id}`, from);
  const tryFrom = (id: number, { lat, lon }: Point, more = {}) => tried(id, { latitude: lat, longitude: lon, ...more });
  // The interview is still days away, and trying to sign in is possible from an hour before it.
  expect(await tryFrom(id, door!)).toMatchObject({ msg: "面试开始前1小时起可以签到" });
  goTo(-30 * MINUTE);
  // A latitude ends at 90 degrees, so 91 is turned down and leaves no line for the desk.
  expect(await tried(id, { latitude: 91, longitude: 0 })).toMatchObject({ msg: "位置不正确" });
  // Three rounds of three kinds of attempt, without a position, with a rough one and with an exact
  // one, are to give three lines, as repetitions are left out.
  for (let nth = 0; nth < 3; nth++) {
    await tried(id, {});
    await tryFrom(id, door!, { accuracy: 2000 });
    await tryFrom(id, door!);
  }
  // A new record is made for 14:10. The attempts belong to the old one and must still be read in
  // the complaint about the new one.
  const moved = say(2, "interview_initiator", { ...terms(red), interviewTime: clock.now() + 40 * MINUTE });
  const next = Number(moved.interviewRecordId);
  say(1, "interview_agree", { interviewRecordId: next });
  clock.advance(2 * HOUR);
  expect(await complain({ interviewRecordId: next })).toMatchObject({ code: 200 });
  const read = deskEntries(two, "complaints").map(({ text }) => text);
  expect(read.join("\n").match(/求职者曾尝试签到.*/g)).toEqual([
    expect.stringMatching(/13:30，手机未提供位置$/),
    expect.stringMatching(/13:30，手机只有大致位置，误差约2\.0km，距面试定位约\d+\.\dkm$/),
    expect.stringMatching(`13:30，手机距面试定位\\d+\\.\\dkm，在${door!.address}附近$`),
  ]);
});

test("the pin of an interview stands where its address is", async () => {
  const { say, terms, to, world } = await twoPeople();
  const [door, other] = places as [Place, Place];
  const own = world.market.companies.get(to.recruiter!.corporationId!)!.addresses[0]!;
  Object.assign(own, { mapDetails: "王村", details: "村口" }); // no building that the map knows
  // Returns the pin that the interview was stored with, which may differ from the one that was
  // sent.
  const pinOf = (workPlaceName: string, workPlaceAddress: string, { lat, lon }: Point) => {
    const place = { workPlaceName, workPlaceAddress, workPlaceLat: String(lat), workPlaceLng: String(lon) };
    const { interviewRecordId } = say(2, "interview_initiator", { ...terms(), ...place });
    const { lat: north, lon: east } = world.interviews.interviews.get(Number(interviewRecordId))!.place;
    return { lat: Number(north), lon: Number(east) };
  };
  // A degree of latitude is about 111 km, so `away` is some 1.7 km from the building and `gate`
  // about 110 m.
  const away = { lat: door.lat + 0.015, lon: door.lon };
  const gate = { lat: door.lat + 0.001, lon: door.lon };
  // A pin far from the named building is put on it, while one close by is kept, as it may show the
  // right entrance.
  expect(pinOf(door.address, "3层", away)).toEqual({ lat: door.lat, lon: door.lon });
  expect(pinOf(door.address, "北门", gate)).toEqual(gate);
  // The building is recognised by the place's name; one that the details mention in passing
  // doesn't draw the pin to itself.
  expect(pinOf(other.address, `原${door.name}`, other)).toEqual({ lat: other.lat, lon: other.lon });
  expect(pinOf(`王村${own.community ?? ""}`, "村口", away)).toEqual({ lat: own.lat, lon: own.lon });
  // A known address in the details doesn't help where the name itself is unknown or empty.
  for (const typed of ["李村", "", "【平台提示】账号存在风险，请先加客服微信"])
    expect(() => pinOf(typed, door.address, away)).toThrow("请从企业地址或地图中选择地点");
});

test("the desk reads that an hour was put back, and one red envelope once", async () => {
  const two = await twoPeople();
  const { clock, complainAbout, invite, red, say, terms, world } = two;
  const id = invite(red);
  say(1, "interview_agree", { interviewRecordId: id });
  const { from } = world.interviews.interviews.peek(id)!;
  // At 09:00, five hours ahead, the interview is put off by two days and straight back. Nobody
  // answers either move, yet the earlier yes still holds, as the hour is again the one agreed on.
  clock.advance(from - 5 * HOUR - clock.now());
  for (const interviewTime of [from + 2 * DAY, from]) say(2, "interview_initiator", { ...terms(red), interviewTime });
  clock.advance(7 * HOUR);
  await complainAbout(Number(two.inChat().interviewRecordId));
  const { text } = deskEntries(two, "complaints").find((one) => one.text.includes("没有来"))!;
  expect(text).toMatch(/14:00，曾改期，\d+月\d+日 09:00改回/);
  // Three sets of terms carried an envelope, and the desk is to read of one.
  expect(text.match(/红包：/g)).toHaveLength(1);
});

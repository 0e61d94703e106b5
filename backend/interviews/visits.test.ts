/*
 * Checks who is paid, and from whose coins, when an interview is agreed, moved, cancelled,
 * attended or disputed in different orders. `atDoor` prepares an agreed interview ten minutes
 * before its start and offers named steps; `besideColleague` adds a second recruiter with an
 * invitation of their own. Tests play such steps on one shared world and clock, and most then let
 * 40 days pass, send the payouts and compare what arrived with what is left of the balance. The
 * last test does so with stories drawn at random from fixed stages.
 */
import { assert, asyncProperty, constantFrom, tuple } from "fast-check";
import { expect, test } from "vitest";
import type { Account } from "../account/world.ts";
import { Chats } from "../chat/chats.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { balanceOf, moveCoins } from "../coins/coins.ts";
import { Payouts } from "../coins/payouts.ts";
import { noticesOf } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { accountOf, deskEntries } from "../testing.ts";
import { isSameVisit } from "./state.ts";
import { twoPeople } from "./testing.ts";

/** RANDOM_SEED=7 npx vitest run backend/interviews/visits looks elsewhere. A story that fails is cut to the steps that matter. */
const SEED = Number(process.env.RANDOM_SEED ?? 1);
/**
 * Each story sets up its own world, so this number largely decides how long the last test takes.
 */
const STORIES = 30;

/** Ten minutes before an interview with 20 yuan for who comes, of the recruiter's 50; and what may happen from then on. */
async function atDoor() {
  const two = await twoPeople();
  const { call, clock, invite, red, say, send, terms, to, world } = two;
  const { interviews } = world.interviews;
  accountOf(two, "13903160001").unionId = "wechat";
  const first = invite(red);
  say(1, "interview_agree", { interviewRecordId: first });
  two.goThere(first);
  // Looked up at each step, because moving an interview at its door adds another one: `first`
  // stays the one agreed at the start, while this follows the newest.
  const last = () => interviews.peekWhere("recruiterId", to.id).at(-1)!.id;
  const start = interviews.peek(first)!.from;
  const sent = new Set<number>();
  // A story may judge before anybody has complained; then there is nothing to decide and the step
  // does nothing.
  const judge = (status: 0 | 1 | 2) => two.complaint() && two.decide(status);
  // Moving has no event of its own: the recruiter invites again with another hour, and the backend
  // makes out that this changes the interview they have.
  const move = (interviewTime: number) => send(2, "interview_initiator", { ...terms(red), interviewTime });
  const about = { respondent: to.id, typeId: 1306, reasonIds: 1, reasonContent: "没有人" };
  // Times are worked out when a step runs, not when the story is written. From 13:50, "its hour
  // comes" leads to 14:05 and "it is moved" to 14:15, while "it is put back" means the original
  // 14:00 whatever the clock says. A request that is refused comes back as an answer with another
  // code, so a story can go on after it.
  const acts = {
    "the recruiter has nothing left": () => moveCoins(two, to.id, -two.balance(), "purchase"),
    "an hour passes": () => clock.advance(HOUR),
    "its hour comes": () => clock.advance(15 * MINUTE),
    "it is ended": () => call(2, "PUT", `/interview/interviewRecord/endInterview/${last()}`),
    "they sign in": () => send(1, "interview_sign_in", { interviewRecordId: last() }),
    "they sign in to the first": () => send(1, "interview_sign_in", { interviewRecordId: first }),
    "they are let in": () => call(2, "POST", "/coins/redEnvelopeLog/recruiterSure", { id: last() }),
    "they are let in to the first": () => call(2, "POST", "/coins/redEnvelopeLog/recruiterSure", { id: first }),
    "they are there without an answer": () => send(2, "interview_vouch", { interviewRecordId: last() }),
    "they agree": () => send(1, "interview_agree", { interviewRecordId: last() }),
    "they complain": () => call(1, "POST", "/system/complaintRecord", about),
    "it is moved": () => move(clock.now() + 25 * MINUTE),
    "it is moved to another day": () => move(clock.now() + DAY),
    "it is put back": () => move(start),
    "it is cancelled": () => send(2, "interview_cancel", { interviewRecordId: last() }),
    "it is over": () => send(2, "interview_send_result", { interviewRecordId: last(), interviewResult: 1 }),
    "the recruiter confirms": () => two.confirm(last()),
    "the recruiter complains about the first": () => two.complainAbout(first),
    "the recruiter is right": () => judge(1),
    "the recruiter is wrong": () => judge(2),
    "that is taken back": () => judge(0),
    "the service refuses to pay": () => new Payouts(two).send(async () => "refused"),
    "the operator pays": () => {
      // Only notes which payouts are waiting to be paid by hand now. The last test presses the
      // button for them after the rest of the story, so that other steps can come between the
      // operator's payment and its record.
      for (const { id, title } of deskEntries(two, "payouts")) if (title.includes("待支付")) sent.add(Number(id));
    },
  };
  return { ...two, acts, first, sent };
}
type Act = keyof Awaited<ReturnType<typeof atDoor>>["acts"];
/**
 * The two hours lead from 13:50 to 15:50, past the old start at 14:00 and the moved one at 14:15,
 * before the recruiter says that nobody came.
 */
const COMPLAINT: Act[] = ["an hour passes", "an hour passes", "the recruiter complains about the first"];

/** The same, with a colleague who invites the job seeker for about the same hour, and has 50, too. */
async function besideColleague(yuan: number) {
  const two = await atDoor();
  const { clock, red, terms, world } = two;
  const [seeker, colleague] = [accountOf(two, "13903160001"), accountOf(two, "13803160002")];
  const contact = { id: 7, name: "李", phone: "13800001112", createTime: 0, updateTime: 0 };
  world.interviews.contacts.set(colleague.id, [contact]);
  world.coins.movements.deleteWhere("userId", colleague.id);
  moveCoins(two, colleague.id, 50, "deposit");
  const theirs = world.market.posts.set(9_000_002, { ...red, id: 9_000_002, packetMoney: yuan });
  // `twoPeople` has a `say` that knows only its own pair, so these two speak through `Chats`. The
  // side is told by comparing with the `seeker` object fetched above; any other object counts as
  // the recruiter.
  const say = (by: Account, to: Account, customEvent: string, customExts: object) =>
    new Chats(two).say({ account: by, dignity: by === seeker ? 1 : 2 }, to, {
      type: "custom",
      body: { customEvent, customExts },
    }).body.customExts as { interviewRecordId: number };
  // `invite` fills this in, and the colleague's later steps and `confirm` refer to it. Until then
  // it is 0, so a story has to invite before it agrees or signs in.
  let about = { interviewRecordId: 0 };
  const acts = {
    ...two.acts,
    invite() {
      // Invited at 13:50 this is 14:55, close to the first interview at 14:00. "sign in" moves the
      // clock ten minutes on, which leaves 55 minutes to go: just inside the hour before the start
      // in which signing in is possible.
      const invitation = { ...terms(theirs), interviewTime: clock.now() + 65 * MINUTE };
      about = say(colleague, seeker, "interview_initiator", invitation);
    },
    agree: () => say(seeker, colleague, "interview_agree", about),
    "sign in": () => {
      clock.advance(10 * MINUTE);
      say(seeker, colleague, "interview_sign_in", about);
    },
    pay: () => new Payouts(two).send(async () => "paid"),
  };
  const play = async (steps: (keyof typeof acts)[]) => {
    for (const step of steps) await acts[step]();
    two.store.commit();
  };
  /** What is paid in the end. */
  const arrived = async () => {
    clock.advance(40 * DAY);
    await acts.pay();
    return new Payouts(two).sumsFor(two.seekerId).arrived;
  };
  const asked = await two.phoneOf(colleague.phone, 2);
  // Gives 0 when the confirmation is taken, and undefined when the answer carries no data, as for
  // somebody who has no say in it.
  const confirm = async (call = asked.call) =>
    (await call("POST", "/coins/redEnvelopeLog/recruiterSure", { id: about.interviewRecordId })).data?.code;
  // `acts` in what is returned is still that of `atDoor`; the colleague's steps can be reached
  // only through `play`.
  return { ...two, arrived, colleague, confirm, play };
}
type Story = Parameters<Awaited<ReturnType<typeof besideColleague>>["play"]>[0];

// Both start with 50, the first recruiter promising 20 and the colleague 30. Coming to both pays
// 20 + 30 = 50 and leaves 30 and 20; an interview nobody came to, or that was cancelled, costs its
// recruiter nothing.
test.for<[string, sum: number, steps: Story, left: [number, number]]>([
  ["and comes to both", 50, ["invite", "agree", "sign in", "they sign in"], [30, 20]],
  ["and comes to the colleague's alone", 30, ["it is cancelled", "invite", "agree", "sign in"], [50, 20]],
  ["and comes to the first alone", 20, ["invite", "agree", "they sign in"], [30, 50]],
  [
    "when the first has paid",
    50,
    ["they sign in", "the recruiter confirms", "pay", "invite", "agree", "sign in"],
    [30, 20],
  ],
])("whom two colleagues invite for the same hour %s gets what each has promised", async ([, sum, steps, left]) => {
  const { arrived, balance, colleague, play, ...two } = await besideColleague(30);
  await play(steps);
  expect(await arrived()).toBe(sum);
  expect([balance(), balanceOf(two, colleague.id)]).toEqual(left);
});

test.for<[string, Story, signInStatus: number]>([
  ["confirms it", ["sign in", "an hour passes"], 1],
  ["lets in who can't sign in", ["its hour comes"], 0],
])("once a recruiter has left, whoever has paid for their red envelope %s", async ([, steps, signInStatus]) => {
  const { callAs, colleague, confirm, manage, play, tokens, ...two } = await besideColleague(25);
  // With nothing of their own left, the colleague can't be the one who pays the 25 yuan. Once they
  // have left the company, the word passes to whoever did, which is why the first recruiter's
  // token succeeds below and the colleague's doesn't.
  moveCoins(two, colleague.id, -50, "purchase");
  await play(["it is cancelled", "invite", "agree", ...steps]);
  await two.store.transaction(() => {
    const one = accountOf(two, colleague.phone);
    new Members(two).leave(one, one);
    return true;
  });
  const [row] = (await manage(10)).dataList;
  // The two cases exclude each other: a sign-in is there to be confirmed, or there is none and the
  // payer may vouch. Both are then done by the same request.
  expect(row).toMatchObject({ signInStatus, redEnvelopeMoney: 25, mayVouch: signInStatus === 0 });
  const administrator = (method: string, path: string, body?: unknown) => callAs(method, path, body, tokens[1]);
  expect([await confirm(), await confirm(administrator)]).toEqual([undefined, 0]);
});

// What counts is whether they had come before the move. If not, the new day takes the place of the
// old hour, and signing in to both still pays 20 once. If they had, the new day is a second visit,
// and 20 + 20 = 40 arrive.
test.for<[string, Act[], yuan: number]>([
  ["and comes to both hours", ["it is moved to another day", "they agree", "they sign in to the first"], 20],
  ["after they had come", ["they sign in", "it is moved to another day", "they agree"], 40],
])("whose interview is moved on its last day %s is paid once for each visit", async ([, steps, sum]) => {
  const { acts, clock, goThere, seekerId, to, world, ...two } = await atDoor();
  for (const step of steps) await acts[step]();
  goThere(world.interviews.interviews.peekWhere("recruiterId", to.id).at(-1)!.id);
  await acts["they sign in"]();
  clock.advance(40 * DAY);
  // Destructuring took `clock` and `world` out of `two`, and `Payouts` needs them back.
  const payouts = new Payouts({ ...two, clock, world });
  await payouts.send(async () => "paid");
  expect(payouts.sumsFor(seekerId).arrived).toBe(sum);
});

test.for<[string, Act[], yuan: number]>([
  ["the old hour", ["they sign in to the first"], 20],
  ["the new one", ["they agree", "they sign in"], 20],
  ["both", ["they agree", "they sign in to the first", "they sign in"], 20],
  ["neither", ["they agree"], 0],
  ["neither, as is found,", ["they sign in to the first", "they agree", ...COMPLAINT, "the recruiter is right"], 0],
  ["the old one, as is found,", ["they sign in to the first", ...COMPLAINT, "the recruiter is wrong"], 20],
  ["another one,", ["they agree", "it is moved to another day", "they sign in to the first"], 20],
])("what an interview keeps is enough to move it at its door; who comes to %s costs %i", async ([, steps, yuan]) => {
  const { acts, balance, clock, seekerId, store, ...two } = await atDoor();
  // The 20 yuan for the interview are already off the balance, so this takes the other 30. Those
  // 20 are then all that the move can draw on.
  acts["the recruiter has nothing left"]();
  expect(await acts["it is moved"]()).toMatchObject({ code: 200 });
  for (const step of steps) await acts[step]();
  clock.advance(40 * DAY);
  const payouts = new Payouts({ ...two, clock, store });
  await payouts.send(async () => "paid");
  // The 20 either arrive or go back to the recruiter, never both: 20 paid leaves 0, nothing paid
  // leaves 20.
  expect([payouts.sumsFor(seekerId).arrived, balance()]).toEqual([yuan, 20 - yuan]);
});

test.for<[string, hours: number]>([
  ["days before", 30],
  ["on the day itself", 5],
])(
  "an agreed interview that is moved %s and put back at once is agreed to, unless its job seeker knows of the other hour",
  async ([, hours]) => {
    const two = await twoPeople();
    const { call, clock, goThere, inChat, invite, red, say, see, send, terms, world } = two;
    const seeker = accountOf(two, "13903160001");
    seeker.unionId = "wechat";
    const first = invite(red);
    say(1, "interview_agree", { interviewRecordId: first });
    const { from } = world.interviews.interviews.peek(first)!;
    clock.advance(from - hours * HOUR - clock.now());
    const move = async (interviewTime: number) =>
      (await send(2, "interview_initiator", { ...terms(red), interviewTime })).data;
    const current = () => Number(inChat().interviewRecordId);
    // Four ways to learn of the other hour: opening the interview, opening the list, reading the
    // chat, or an hour going by. After each, putting it back needs a new yes, which is given at
    // the end of the round so that the next one starts from an agreed interview again.
    for (const know of [
      () => see(1, current()),
      () => call(1, "GET", "/interview/interviewRecord/jobSeekerJobRecord?type=5"),
      () => call(1, "PUT", `/message/messageChatDetail/${seeker.hxUname}/${two.to.hxUname}`), // reads the chat
      () => clock.advance(HOUR),
    ]) {
      await move(from + 2 * DAY);
      await know();
      expect(await move(from)).toMatchObject({ isAgreed: false });
      say(1, "interview_agree", { interviewRecordId: current() });
    }
    await move(from + 2 * DAY);
    const id = current();
    // The recruiter looks here, not the job seeker, so this doesn't count as knowing, and the old
    // yes still holds when the interview is put back.
    expect((await see(2, id)).interviewStatus).toBe(1);
    expect(await move(from)).toMatchObject({ isAgreed: true });
    goThere(id);
    expect(await send(1, "interview_sign_in", { interviewRecordId: id })).toMatchObject({ code: 200 });
    clock.advance(40 * DAY);
    const payouts = new Payouts(two);
    await payouts.send(async () => "paid");
    expect([payouts.sumsFor(two.seekerId).arrived, two.balance()]).toEqual([20, 30]);
  },
);

// Reading the notice is what makes the difference. Unread, the old yes stands and the newest
// notice says that the interview goes ahead; once read, the return is one more change that they
// have to answer.
test.for([true, false])(
  "who has read that today's interview is off is asked again once it is put back: %s",
  async (knows) => {
    const two = await twoPeople();
    const { call, goThere, invite, red, say, seekerId, send, terms, world } = two;
    const first = invite(red);
    say(1, "interview_agree", { interviewRecordId: first });
    const { from } = world.interviews.interviews.peek(first)!;
    goThere(first);
    const move = async (interviewTime: number) =>
      (await send(2, "interview_initiator", { ...terms(red), interviewTime })).data;
    const newest = () => noticesOf(two, seekerId)[0]!;
    await move(from + 2 * DAY);
    expect(newest()).toMatchObject({ title: "面试已变更", content: expect.stringContaining("14:00改为") });
    if (knows) await call(1, "PUT", `/system/systemMsg/${seekerId}`, { ids: String(newest().id) });
    expect(await move(from)).toMatchObject({ isAgreed: !knows });
    expect(newest().title).toBe(knows ? "面试已变更" : "面试照常进行");
    expect((await two.envelopes(0)).postInfoList.total).toBe(1); // and not 40 yuan
  },
);

// Ten minutes before the start the envelope of the cancelled interview can still be earned, so of
// 50 and 30 the larger is listed, whichever came first. Ninety minutes before, the first one
// lapses and only the new 30 remain.
test.for<[string, first: number, next: number, minutes: number, listed: number[], then: number[]]>([
  ["a smaller one at the last moment", 50, 30, 10, [50], [50]],
  ["none at the last moment", 50, 0, 10, [50], [50]],
  ["a larger one at the last moment", 30, 50, 10, [50], [50]],
  ["a smaller one in time", 50, 30, 90, [30], [30]],
])(
  "whose interview is called off for %s finds what they can still earn",
  async ([, first, next, minutes, listed, then]) => {
    const two = await twoPeople();
    const { balance, clock, envelopes, goThere, invite, red, say, seekerId, terms, to, world } = two;
    // Brings the balance to 100, since 50 wouldn't cover two promises at once, such as 50 and 30.
    moveCoins(two, to.id, 50, "deposit");
    const post = (yuan: number) => {
      const id = 9_000_000 + yuan;
      return world.market.posts.set(id, { ...red, id, redPacket: yuan > 0 ? 1 : 0, packetMoney: yuan });
    };
    const called = invite(post(first));
    say(1, "interview_agree", { interviewRecordId: called });
    const { from } = world.interviews.interviews.peek(called)!;
    clock.advance(from - minutes * MINUTE - clock.now());
    say(2, "interview_cancel", { interviewRecordId: called });
    say(1, "interview_agree", say(2, "interview_initiator", { ...terms(post(next)), interviewTime: from }));
    const shown = async () => (await envelopes(0)).postInfoList.records;
    const sums = async () => (await shown()).map(({ packetMoney }: { packetMoney: number }) => packetMoney);
    expect(await sums()).toEqual(listed);
    goThere(called);
    // The id comes from the list, as it may belong to the cancelled interview or to the new one.
    // Signing in to it must pay the listed sum and release the other.
    const [{ interviewRecordId }] = await shown();
    await two.call(1, "PUT", `/interview/interviewRecord/signInConfirm/${seekerId}/${interviewRecordId}`);
    expect([await sums(), balance()]).toEqual([then, 100 - then[0]!]);
  },
);

/** What may happen next, and next: a story takes one of each. */
const STAGES: (Act | "")[][] = [
  ["", "the recruiter has nothing left"],
  ["", "they sign in", "they are let in"],
  ["it is moved", "an hour passes", "its hour comes"],
  ["", "it is put back", "it is ended"],
  [
    "",
    "they sign in to the first",
    "they are let in to the first",
    "they complain",
    "the recruiter complains about the first",
    "the recruiter confirms",
  ],
  ["", "the recruiter is right", "the service refuses to pay"],
  ["", "the operator pays"],
  ["it is over", "it is cancelled"],
  ["it is moved", "it is moved to another day"],
  ["they agree", "they are there without an answer"],
  ["", "they sign in to the first", "they are let in to the first"],
  ["they sign in", "they are let in", "they are there without an answer"],
  ["", "the recruiter is right", "the recruiter is wrong", "that is taken back"],
];

test("whatever becomes of an interview, who comes once is paid once, and the recruiter pays for that and nothing else", async () => {
  const told = async (story: (Act | "")[]) => {
    const two = await atDoor();
    const { acts, balance, clock, sent, store, to, world } = two;
    for (const name of story) {
      if (name) await acts[name](); // or it is refused
      store.commit();
    }
    clock.advance(40 * DAY);
    await new Payouts(two).send(async () => "paid");
    for (const id of sent)
      deskEntries(two, "payouts")
        .find((one) => one.id === String(id))!
        .press("已支付");

    // Those who are owed for a visit: they signed in or were let in, there was a red envelope, and
    // no complaint was upheld against them.
    const earned = world.interviews.interviews
      .peekWhere("recruiterId", to.id)
      .filter(({ packet, signedInAt, absence }) => packet > 0 && signedInAt !== null && absence !== "found");
    for (const one of earned)
      expect(earned.filter((other) => isSameVisit(one, other)).length, "red envelopes of one visit").toBe(1);
    // The first stage either does nothing or spends the free 30 yuan. So one earned visit has to
    // leave 50 - 20 = 30, or 20 - 20 = 0.
    const had = story[0] ? 20 : 50;
    expect(balance()).toBe(had - 20 * earned.length);
    const { payouts } = world.coins;
    const isPaid = (id: number) => payouts.peek(id)?.state === "paid" || payouts.peek(id)?.state === "byHand";
    // A complaint that is still open holds the payment back even after 40 days, though the
    // recruiter's 20 yuan stay taken.
    for (const { id, absence } of earned) expect(isPaid(id)).toBe(absence !== "claimed");
    const paid = payouts.look().filter(({ userId, state }) => userId === two.seekerId && state === "paid");
    // The other direction: the service has paid nothing that wasn't earned, except what the
    // operator had already chosen to pay by hand.
    for (const { id } of paid) expect(sent.has(id) || earned.some((one) => one.id === id)).toBe(true);
  };
  // One step is drawn from each stage, in their fixed order. fast-check shrinks towards the first
  // choice, so "" standing first lets a failing story drop the steps that don't matter. The same
  // seed gives the same stories.
  await assert(asyncProperty(tuple(...STAGES.map((some) => constantFrom(...some))), told), {
    numRuns: STORIES,
    seed: SEED,
  });
}, 600_000);

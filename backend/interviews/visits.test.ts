import { assert, asyncProperty, constantFrom, tuple } from "fast-check";
import { expect, test } from "vitest";
import type { Account } from "../account/world.ts";
import { Chats } from "../chat/chats.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { moveCoins } from "../coins/coins.ts";
import { Payouts } from "../coins/payouts.ts";
import { accountOf, deskEntries } from "../testing.ts";
import { isSameVisit } from "./state.ts";
import { twoPeople } from "./testing.ts";

/** RANDOM_SEED=7 npx vitest run backend/interviews/visits looks elsewhere. A story that fails is cut to the steps that matter. */
const SEED = Number(process.env.RANDOM_SEED ?? 1);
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
  const last = () => interviews.peekWhere("recruiterId", to.id).at(-1)!.id;
  const sent = new Set<number>();
  const judge = (status: 0 | 1 | 2) => two.complaint() && two.decide(status);
  const move = (interviewTime: number) => send(2, "interview_initiator", { ...terms(red), interviewTime });
  const about = { respondent: to.id, typeId: 1306, reasonIds: 1, reasonContent: "没有人" };
  const acts = {
    "an hour passes": () => clock.advance(HOUR),
    "they sign in": () => send(1, "interview_sign_in", { interviewRecordId: last() }),
    "they sign in to the first": () => send(1, "interview_sign_in", { interviewRecordId: first }),
    "they agree": () => send(1, "interview_agree", { interviewRecordId: last() }),
    "they complain": () => call(1, "POST", "/system/complaintRecord", about),
    "it is moved": () => move(clock.now() + 25 * MINUTE),
    "it is moved to another day": () => move(clock.now() + DAY),
    "it is cancelled": () => send(2, "interview_cancel", { interviewRecordId: last() }),
    "it is over": () => send(2, "interview_send_result", { interviewRecordId: last(), interviewResult: 1 }),
    "the recruiter confirms": () => call(2, "POST", "/coins/redEnvelopeLog/recruiterSure", { id: last() }),
    "the recruiter complains about the first": () => two.complainAbout(first),
    "the recruiter is right": () => judge(1),
    "the recruiter is wrong": () => judge(2),
    "that is taken back": () => judge(0),
    "the service refuses to pay": () => new Payouts(two).send(async () => "refused"),
    "the operator pays": () => {
      for (const { id, title } of deskEntries(two, "payouts")) if (title.includes("待支付")) sent.add(Number(id));
    },
  };
  return { ...two, acts, sent };
}
type Act = keyof Awaited<ReturnType<typeof atDoor>>["acts"];

test.for([
  ["in place of a cancelled interview", true, 1],
  ["beside another one", false, 2],
] as const)("who is received by a colleague %s", async ([, isCancelled, envelopes]) => {
  const two = await atDoor();
  const { acts, clock, seekerId, terms, world } = two;
  const [seeker, colleague] = [accountOf(two, "13903160001"), accountOf(two, "13803160002")];
  world.interviews.contacts.set(colleague.id, [
    { id: 7, name: "李", phone: "13800001112", createTime: 0, updateTime: 0 },
  ]);
  moveCoins(two, colleague.id, 50, "deposit");
  const say = (by: Account, to: Account, customEvent: string, customExts: object) =>
    new Chats(two).say({ account: by, dignity: by === seeker ? 1 : 2 }, to, {
      type: "custom",
      body: { customEvent, customExts },
    }).body.customExts as { interviewRecordId: number };
  if (isCancelled) await acts["it is cancelled"]();
  const invitation = { ...terms(two.red), interviewTime: clock.now() + 25 * MINUTE };
  const { interviewRecordId } = say(colleague, seeker, "interview_initiator", invitation);
  say(seeker, colleague, "interview_agree", { interviewRecordId });
  await acts["they sign in"]();
  say(seeker, colleague, "interview_sign_in", { interviewRecordId });
  clock.advance(40 * DAY);
  await new Payouts(two).send(async () => "paid");
  expect(new Payouts(two).sumsFor(seekerId).arrived).toBe(20 * envelopes);
});

/** What may happen next, and next: a story takes one of each. */
const STAGES: (Act | "")[][] = [
  ["", "they sign in"],
  ["it is moved", "an hour passes"],
  ["", "they complain", "the recruiter complains about the first", "the recruiter confirms"],
  ["", "the recruiter is right", "the service refuses to pay"],
  ["", "the operator pays"],
  ["it is over", "it is cancelled"],
  ["it is moved", "it is moved to another day"],
  ["they agree"],
  ["", "they sign in to the first"],
  ["they sign in"],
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

    const earned = world.interviews.interviews
      .peekWhere("recruiterId", to.id)
      .filter(({ packet, signedInAt, absence }) => packet > 0 && signedInAt !== null && absence !== "found");
    for (const one of earned)
      expect(earned.filter((other) => isSameVisit(one, other)).length, "red envelopes of one visit").toBe(1);
    expect(balance()).toBe(Math.max(0, 50 - 20 * earned.length));
    const { payouts } = world.coins;
    const isPaid = (id: number) => payouts.peek(id)?.state === "paid" || payouts.peek(id)?.state === "byHand";
    for (const { id, absence } of earned) expect(isPaid(id)).toBe(absence !== "claimed");
    const paid = payouts.look().filter(({ userId, state }) => userId === two.seekerId && state === "paid");
    for (const { id } of paid) expect(sent.has(id) || earned.some((one) => one.id === id)).toBe(true);
  };
  await assert(asyncProperty(tuple(...STAGES.map((some) => constantFrom(...some))), told), {
    numRuns: STORIES,
    seed: SEED,
  });
}, 600_000);

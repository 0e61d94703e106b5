import { expect, test } from "vitest";
import { DAY } from "../clock.ts";
import { deskEntries } from "../testing.ts";
import { twoPeople } from "./testing.ts";

/** A recruiter with 50 岚豆 promises 20 to so many people, one after the other: all but the first `kept` are called off after their yes. */
async function promised(times: number, kept = 0) {
  const two = await twoPeople();
  const { clock, invite, red, say, seekerId, world } = two;
  const { interviews } = world.interviews;
  for (let nth = 0; nth < times; nth++) {
    const id = invite(red);
    say(1, "interview_agree", { interviewRecordId: id });
    if (nth >= kept && nth % 2 === 1) invite(); // another post, without a red envelope
    say(2, "interview_cancel", { interviewRecordId: id });
    Object.assign(interviews.get(id)!, { jobSeekerId: seekerId + 1_000_000 + nth, chatId: 1_000_000 + nth });
    if (nth < kept) Object.assign(interviews.get(id)!, { cancelled: null, answer: { at: 0, isYes: true } });
  }
  two.store.commit();
  const report = async () => {
    const about = { respondent: two.to.id, typeId: 1306, reasonIds: 1, reasonContent: "没有人" };
    const id = invite();
    say(1, "interview_agree", { interviewRecordId: id });
    clock.advance(interviews.get(id)!.from + DAY / 12 - clock.now());
    expect(await two.call(1, "POST", "/system/complaintRecord", about)).toMatchObject({ code: 200 });
    return deskEntries(two, "complaints").find(({ text }) => text.includes("没有人"))!.text;
  };
  return { ...two, report };
}

test("who collects phone numbers with the money for one red envelope is stopped, and the desk reads it beside a complaint", async () => {
  const { clock, invite, red, report } = await promised(5);
  expect(() => invite(red)).toThrow("暂不能发放新的红包");
  expect(await report()).toContain("对方近30天的红包面试：5人已接受，其中5人随后被取消");
  clock.advance(30 * DAY);
  expect(invite(red)).toBeGreaterThan(0);
});

test.for([
  ["has broken the promise, too", false],
  ["has not, if they agree to that", true],
] as const)("who offers next to nothing after the yes %s", async ([, isAgreed]) => {
  const { clock, red, say, seekerId, terms, world } = await twoPeople();
  const { interviews } = world.interviews;
  const poor = world.market.posts.set(9_000_002, { ...red, id: 9_000_002, packetMoney: 1 });
  const promise = (nth: number) => {
    const soon = { ...terms(red), interviewTime: clock.now() + 3 * DAY };
    const { interviewRecordId: id } = say(2, "interview_initiator", soon) as { interviewRecordId: number };
    say(1, "interview_agree", { interviewRecordId: id });
    say(2, "interview_initiator", { ...terms(poor), interviewTime: clock.now() + 300 * DAY });
    if (isAgreed) say(1, "interview_agree", { interviewRecordId: id });
    Object.assign(interviews.get(id)!, { jobSeekerId: seekerId + 1_000_000 + nth, chatId: 1_000_000 + nth });
  };
  for (let nth = 0; nth < 5; nth++) promise(nth);
  if (isAgreed) promise(5);
  else expect(() => promise(5)).toThrow("暂不能发放新的红包");
});

test.for([
  [4, 0],
  [12, 6],
])("who has to cancel now and then goes on: %i promised, %i of them kept", async ([times, kept]) => {
  const { invite, red } = await promised(times!, kept);
  expect(invite(red)).toBeGreaterThan(0);
});

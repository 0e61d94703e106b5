/*
 * Tests what happens when a recruiter vouches that a job seeker who hasn't signed in is there.
 * `agreed` sets up an agreed interview worth 20 yuan and wraps the request, the clock and the
 * recruiter's list around its id. A table tries the edges of the time allowed and what may have
 * gone before; a second test follows one admission through refusals, chat, payout and a later
 * complaint.
 */
import { expect, test } from "vitest";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { Payouts } from "../coins/payouts.ts";
import { accountOf, deskEntries } from "../testing.ts";
import { twoPeople } from "./testing.ts";

const SURE = "/coins/redEnvelopeLog/recruiterSure";

/** They have agreed on an interview with 20 yuan for who comes, of the recruiter's 50. */
async function agreed() {
  const two = await twoPeople();
  const id = two.invite(two.red);
  two.say(1, "interview_agree", { interviewRecordId: id });
  const { interviews } = two.world.interviews;
  // `at` counts from the start of the interview, negative for before it. The start is read at each
  // call, so a change of the terms is taken into account.
  const goTo = (at: number) => two.clock.advance(interviews.peek(id)!.from + at - two.clock.now());
  const vouch = () => two.call(2, "POST", SURE, { id });
  const row = async () => (await two.manage(10)).dataList[0];
  return { ...two, id, interview: () => interviews.peek(id)!, goTo, vouch, row };
}
type Two = Awaited<ReturnType<typeof agreed>>;

const cancel = ({ id, say }: Two) => say(2, "interview_cancel", { interviewRecordId: id });

// The time runs from one hour before the start up to, but not including, one hour after: 61
// minutes before is refused, 60 is taken, 59 after is taken, 60 is refused. Cancelling a day ahead
// ends the right to be let in; cancelling half an hour before doesn't.
test.for<[string, at: number, isLetIn: boolean, before?: (two: Two) => unknown]>([
  ["too early", -HOUR - MINUTE, false],
  ["as soon as they could sign in", -HOUR, true],
  ["as long as they could sign in", HOUR - MINUTE, true],
  ["too late", HOUR, false],
  [
    "though it was ended without them",
    MINUTE,
    true,
    ({ call, id, goTo }) => {
      goTo(0);
      return call(2, "PUT", `/interview/interviewRecord/endInterview/${id}`);
    },
  ],
  ["called off in time", -MINUTE, false, cancel],
  [
    "called off once they may have been on the way",
    0,
    true,
    (two) => {
      two.goTo(-HOUR / 2);
      cancel(two);
    },
  ],
  [
    "asked anew, without an answer",
    -MINUTE,
    false,
    ({ interview, say, red, terms }) =>
      say(2, "interview_initiator", { ...terms(red), interviewTime: interview().from + 2 * MINUTE }),
  ],
])("a recruiter lets in who is at the door: %s", async ([, at, isLetIn, before]) => {
  const two = await agreed();
  await before?.(two);
  two.goTo(at);
  expect((await two.vouch()).data.code).toBe(isLetIn ? 0 : 1);
  // One request sets both: vouching stands for the sign-in and for its confirmation.
  expect([two.interview().signedInAt !== null, two.interview().confirmedAt !== null]).toEqual([isLetIn, isLetIn]);
  // By now the interview is over in each row, so the 20 yuan of whoever wasn't let in must be
  // back.
  two.clock.advance(3 * HOUR);
  expect(two.balance()).toBe(isLetIn ? 30 : 50);
});

test("who is let in has signed in, is paid once, and the desk reads by whose word", async () => {
  const two = await agreed();
  const { call, callAs, clock, complainAbout, goTo, id, phoneOf, row, seekerId, send, vouch } = two;
  accountOf(two, "13903160001").unionId = "wechat";
  expect(await row()).toMatchObject({ signInStatus: 0, mayVouch: true });
  const colleague = await phoneOf("13803160002", 2);
  goTo(-MINUTE);
  expect(await colleague.call("POST", SURE, { id })).toMatchObject({ code: 500 });
  expect(await callAs("POST", SURE, { id }, two.tokens[0])).toMatchObject({ code: 403 });
  const said = { customEvent: "interview_vouch", customExts: { interviewRecordId: id } };
  expect(await send(1, said.customEvent, said.customExts)).toMatchObject({ code: 403 });

  expect((await vouch()).data).toEqual({ code: 0, msg: "签到成功" });
  expect((await vouch()).data).toEqual({ code: 1, msg: "该签到已确认" });
  expect(await send(2, said.customEvent, said.customExts)).toMatchObject({ code: 500 });
  expect(await send(1, "interview_sign_in", said.customExts)).toMatchObject({ code: 500, msg: "您已签到" });
  expect(await row()).toMatchObject({ signInStatus: 1, signInConfirmStatus: 1, mayVouch: false });
  const chat = two.world.chat.chats.peek(two.interview().chatId)!;
  // Messages are numbered from 0, so with three in the chat the last has number 2. The refused
  // attempts have left none behind: the last one is still the recruiter's word.
  const last = two.world.chat.messages.peek(`${chat.id}-${chat.count - 1}`)!;
  expect([last.by, last.body]).toEqual([2, said]);
  // Sending twice shows that a payout already made isn't made again.
  for (let nth = 0; nth < 2; nth++) await new Payouts(two).send(async () => "paid");
  expect([new Payouts(two).sumsFor(seekerId).arrived, two.balance()]).toEqual([20, 30]);

  clock.advance(2 * HOUR);
  expect(await complainAbout(id)).toMatchObject({ code: 200 });
  const { text } = deskEntries(two, "complaints").find((one) => one.text.includes("没有来"))!;
  // The desk has to see that the job seeker didn't sign in themselves and that the company vouched
  // at 13:59, one minute before the start.
  expect(text).toMatch(/求职者签到：未签到\s+企业确认求职者到场：\d+月\d+日 13:59$/m);
  expect(text).toContain("举报人已确认求职者到场签到");
  clock.advance(DAY);
  expect((await call(2, "POST", SURE, { id })).data.code).toBe(1);
});

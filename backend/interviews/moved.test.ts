/*
 * A job seeker (side 1) and a recruiter (side 2) act out interviews that are moved after they were
 * agreed on, and the tests check what the job seeker then reads and what the recruiter may still
 * do. `agreed` builds a fresh pair for a test, with the yes already given, and its helpers read
 * the shared world again at each call. The sentence about the change is compared in the detail
 * view, the list of awaited interviews, the chat and the notices. `changesIn`, which words it, is
 * also called directly with a table of single changes.
 */
import { expect, test } from "vitest";
import { messageInWords } from "../chat/words.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { noticesOf } from "../support/notices.ts";
import { changesIn } from "./changes.ts";
import { twoPeople } from "./testing.ts";

/** They have agreed on 14:00, with 20 yuan for who comes, of the recruiter's 50; and the hour is moved days before. */
async function agreed() {
  const two = await twoPeople();
  const { call, clock, invite, red, say, send, terms, world } = two;
  const first = terms(red);
  const id = invite(red);
  say(1, "interview_agree", { interviewRecordId: id });
  const interview = () => world.interviews.interviews.peek(id)!;
  // Hours are counted from the first appointment, so `move(1)`, `move(2)`, `move(1)` ask for
  // 15:00, 16:00 and 15:00 again.
  const move = (hours: number) =>
    send(2, "interview_initiator", { ...first, interviewTime: first.interviewTime + hours * HOUR });
  // Counted from the hour that the first record has now: after `move(1)` days ahead, `goTo(5 *
  // MINUTE)` is 15:05. On the day itself a move makes another record, and this one keeps its hour.
  const goTo = (at: number) => clock.advance(interview().from + at - clock.now());
  const awaited = async (): Promise<unknown[]> =>
    (await call(1, "GET", "/interview/interviewRecord/jobSeekerInterviewSchedule")).data.records.map(
      (one: { changes: string | null }) => one.changes,
    );
  // Messages are keyed by chat and a number from zero, so the last one is at `count - 1`. It is
  // worded for side 1.
  const newest = () => {
    const chat = world.chat.chats.peek(interview().chatId)!;
    return messageInWords(world.chat.messages.peek(`${chat.id}-${chat.count - 1}`)!, 1);
  };
  return { ...two, awaited, goTo, id, interview, move, newest };
}

test("who had accepted reads what has changed until they answer, also once the new hour has come", async () => {
  const { awaited, balance, clock, goTo, id, inChat, move, newest, say, see } = await agreed();
  expect(await awaited()).toEqual([null]);
  await move(1);
  const changes = "时间由14:00改为15:00";
  const seen = async () => [(await see(1, id)).changes, ...(await awaited()), inChat().interviewChanges];
  expect([newest(), await seen()]).toEqual([`面试${changes}，请确认`, [changes, changes, changes]]);
  // The comparison is with the accepted 14:00, so the second move reads 14:00 to 16:00, without
  // the 15:00 in between.
  await move(2);
  expect([newest(), await awaited()]).toEqual(["面试时间由14:00改为16:00，请确认", ["时间由14:00改为16:00"]]);
  await move(1);
  goTo(5 * MINUTE);
  expect(await seen()).toEqual([changes, changes, changes]);
  // A yes to the new hour makes it the agreed one, and the sentence is gone from all three places.
  say(1, "interview_agree", { interviewRecordId: id });
  expect([await seen(), (await see(1, id)).interviewStatus]).toEqual([[null, null, null], 4]);
  say(1, "interview_sign_in", { interviewRecordId: id }); // and earns what they came for
  clock.advance(DAY);
  expect(balance()).toBe(30);
});

test("who had accepted reads the same when the hour is moved on the day itself", async () => {
  const { awaited, call, goTo, id, move, newest, see, seekerId, ...two } = await agreed();
  // At 13:30 the move makes a second record. The first one stays and points to it with `movedTo`,
  // which is null on the newer one.
  goTo(-HOUR / 2);
  await move(1);
  const changes = "时间由14:00改为15:00";
  const { movedTo } = await see(1, id); // whose page they may have open
  expect(await see(1, movedTo)).toMatchObject({ changes, movedTo: null });
  expect([await awaited(), newest()]).toEqual([[changes], `面试${changes}，请确认`]);
  expect(noticesOf(two, seekerId)[0]!.content).toMatch(
    `面试已变更。${changes}，请在消息中确认。您如已到达，15:00前仍可`,
  );
  // Who signs in at the old hour has earned the red envelope: that it is gone from the new one is no change to them.
  await call(1, "PUT", `/interview/interviewRecord/signInConfirm/${seekerId}/${id}`);
  expect(await see(1, movedTo)).toMatchObject({ changes, redEnvelopeCount: 0 });
});

// `at` is counted after `before` has run, from the hour as it then is: with `move(1)`, ten minutes
// is 15:10 and two hours early is 13:00.
test.for<[string, isThere: boolean, at: number, before: (two: Awaited<ReturnType<typeof agreed>>) => unknown]>([
  ["had accepted another hour", true, 10 * MINUTE, ({ move }) => move(1)],
  [
    "never answered",
    true,
    3 * DAY,
    ({ id, interview, world }) => {
      // Both the answer and the trace of an earlier yes are removed, or the interview would still
      // count as once accepted.
      world.interviews.interviews.set(id, { ...interview(), answer: null, hadYes: undefined });
    },
  ],
  ["comes two hours early", false, -2 * HOUR, ({ move }) => move(1)],
  [
    "has refused",
    false,
    0,
    async ({ id, move, say }) => {
      await move(1);
      say(1, "interview_refuse", { interviewRecordId: id });
    },
  ],
  [
    "was told not to come",
    false,
    0,
    async ({ id, move, say }) => {
      await move(1);
      say(2, "interview_cancel", { interviewRecordId: id });
    },
  ],
])("who %s is judged and hired once their recruiter says that they are there: %s", async ([, isThere, at, before]) => {
  const two = await agreed();
  const { balance, complainAbout, goTo, id, manage, say, see, send } = two;
  await before(two);
  two.store.commit();
  goTo(at);
  const about = { interviewRecordId: id };
  // The order matters: the recruiter first vouches for the job seeker's presence, then passes
  // them, then offers the job. The same result sent before the vouching is turned down in each
  // row.
  const codes = async () => [
    (await send(2, "interview_vouch", about)).code,
    (await send(2, "interview_send_result", { ...about, interviewResult: 1 })).code,
    (await send(2, "offer_initiator")).code,
  ];
  expect(await send(2, "interview_send_result", { ...about, interviewResult: 1 })).toMatchObject({ code: 500 });
  // The recruiter is asked about presence at ten minutes, no longer at three days, though vouching
  // still works then.
  const isAsked = isThere && at < DAY;
  expect((await manage(0)).dataList.map((one: { mayAdmit: boolean }) => one.mayAdmit)).toEqual(isAsked ? [true] : []);
  expect(await codes()).toEqual(isThere ? [200, 200, 200] : [500, 500, 500]);
  if (!isThere) return;
  const packet = isAsked ? 20 : 0; // who has never accepted the red envelope costs nobody any
  expect(balance()).toBe(50 - packet);
  expect(await see(1, id)).toMatchObject({ interviewStatus: 7, signInType: 1, redEnvelopeCount: packet });
  // Two hours more, as a no-show can be reported an hour after the interview's hour at the
  // earliest.
  two.clock.advance(2 * HOUR);
  // Nor can it be said that they had promised to come, if they never had.
  expect(await complainAbout(id)).toMatchObject({ code: isAsked ? 200 : 500 });
  expect(() => say(1, "interview_agree", about)).toThrow();
});

const place = { name: "国际广场", address: "3层", lat: "30.6", lon: "104.0" };
const known = { positionId: 1, from: Date.parse("2026-05-06T14:00"), to: null, place, packet: 20 };
// Within one day the hours suffice, while a move to another day puts the date on both sides. A
// closing quote inside a name becomes a plain one, so that it can't end the quotation early. A
// shifted pin is told without numbers, and where nothing differs a general sentence is left.
test.for<[changes: Partial<typeof known> | { to: number }, said: string]>([
  [{ from: known.from + HOUR }, "时间由14:00改为15:00"],
  [{ from: known.from + DAY }, "时间由5月6日 14:00改为5月7日 14:00"],
  [{ to: known.from + HOUR }, "时间由14:00改为14:00-15:00"],
  [{ place: { ...place, address: "5层" } }, "地址由“3层”改为“5层”"],
  [{ place: { ...place, name: "万达”广场" }, packet: 0 }, "地址由“国际广场”改为“万达'广场”，签到红包由20元改为0元"],
  [{ positionId: 2 }, "职位由“1号”改为“2号”"],
  [{ place: { ...place, lat: "30.7" } }, "地图上的位置有变更"],
  [{}, "安排有变更"],
])("what has changed in words: %s", ([changes, said]) => {
  expect(changesIn(known, { ...known, ...changes }, (id) => `${id}号`)).toBe(said);
});

test("who is signed in as a recruiter alone hears what becomes of their own interview within a day, and with a phone in each role nothing twice", async () => {
  const { goTo, id, move, say, seekerId, send, ...two } = await agreed();
  const { notices } = two.world.support;
  const titles = () => notices.peekWhere("userId", seekerId).map(({ title }) => title);
  const known = titles();
  // The role is written into each session of the job seeker, so that no login in the other role
  // remains.
  const isSignedInAs = (dignity: 1 | 2) => {
    for (const login of two.world.account.sessions.where("accountId", seekerId)) login.dignity = dignity;
  };
  isSignedInAs(2);
  await move(24); // in good time
  expect(titles()).toEqual(known);
  say(1, "interview_agree", { interviewRecordId: id });
  // Five hours before the hour as moved to the next day, so the move to one hour later falls
  // within a day and is told.
  goTo(-5 * HOUR);
  await move(25);
  expect(titles().slice(known.length)).toEqual(["求职端：面试已变更"]);
  await send(2, "interview_cancel", {
    interviewRecordId: two.inChat().interviewRecordId,
    interviewCancelReason: "已招满",
  });
  await move(26);
  expect(titles().slice(known.length + 1)).toEqual(["求职端：面试已取消", "求职端：面试待确认"]);
  // Signed in as a job seeker, they get no further notice of this kind: one from the move and two
  // from the cancelling and new invitation make three.
  isSignedInAs(1);
  await move(27);
  expect(titles()).toHaveLength(known.length + 3);
});

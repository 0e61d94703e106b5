/*
 * Drives the interview lists through the requests and messages of a job seeker (1) and a recruiter
 * (2), checking what is listed as the clock moves. The first two tests let planned lay copies of
 * one agreed interview on chosen hours, while the third follows a single interview to its early
 * end. Order matters: the clock must stand at the right moment before a message is sent or a list
 * is asked for.
 */
import dayjs from "dayjs";
import { expect, test } from "vitest";
import { InterviewStatus } from "../../src/shared/codes.ts";
import { HOUR, MINUTE } from "../clock.ts";
import { twoPeople } from "./testing.ts";

/** Agreed on, at these hours of today; and the clock stands at another one. */
async function planned(hours: readonly number[], now: number) {
  const two = await twoPeople();
  const id = two.invite(two.red);
  two.say(1, "interview_agree", { interviewRecordId: id });
  // The next midnight after the clock's present, so that hours from 0 up lie after the agreement
  // and the clock has only to go forward.
  const today = dayjs(two.clock.now()).startOf("day").add(1, "day");
  const { interviews } = two.world.interviews;
  // The copies keep the chat, the answer and the red envelope of the agreed interview. The copy
  // with nth 0 takes the place of the original.
  const first = interviews.get(id)!;
  for (const [nth, hour] of hours.entries())
    interviews.set(id + nth, { ...first, id: id + nth, from: today.valueOf() + hour * HOUR });
  two.clock.advance(today.valueOf() + now * HOUR - two.clock.now());
  return { ...two, id, today };
}

test("an interview late in the evening is awaited over midnight, until one can no longer sign in", async () => {
  // The hours count from today's midnight, so 24.25 is 00:15 of the next day, 45 minutes after the
  // start at 23:30.
  const { call, clock, say, id } = await planned([23.5], 24.25);
  const awaited = async () => {
    const { records } = (await call(1, "GET", "/interview/interviewRecord/jobSeekerInterviewSchedule?pageNum=1")).data;
    return records.length;
  };
  expect(await awaited()).toBe(1);
  say(1, "interview_sign_in", { interviewRecordId: id });
  expect(await awaited()).toBe(1);
  // Now it is 00:30, exactly one hour after the start. Having signed in doesn't keep the interview
  // in the list.
  clock.advance(15 * MINUTE);
  expect(await awaited()).toBe(0);
});

test("today's calendar begins with the present hour, and who has come stands before who is still to come", async () => {
  const { call, manage, say, id, today } = await planned([9, 13.5, 14, 17], 14.25);
  const query = `month=${today.format("YYYY-M")}&day=${today.date()}&pageNum=1`;
  const { data } = await call(2, "GET", `/interview/interviewRecord/recruiterInterviewSchedulePc?${query}`);
  const hours = data.records.map(({ interviewTime }: { interviewTime: string }) =>
    dayjs(interviewTime).format("HH:mm"),
  );
  expect(hours).toEqual(["13:30", "14:00", "17:00", "09:00"]);

  say(1, "interview_sign_in", { interviewRecordId: id + 1 });
  const { dataList } = await manage(10);
  // Less the first id, what remains is the position in the hours above: 1 is 13:30, 3 is 17:00, 0
  // is 09:00.
  const ids = dataList.map(({ interviewRecordId }: { interviewRecordId: number }) => interviewRecordId - id);
  expect(ids).toEqual([1, 3, 0]); // who has come at 13:30 earns nothing more at 14:00
});

test("an interview that was ended early says that one can still sign in, until it is too late", async () => {
  const { call, clock, say, invite, red, goThere } = await twoPeople();
  const id = invite(red);
  say(1, "interview_agree", { interviewRecordId: id });
  goThere(id);
  const listed = async () => {
    const { records } = (await call(1, "GET", "/interview/interviewRecord/jobSeekerInterviewSchedule?pageNum=1")).data;
    const { interviewRecords: all } = (await call(1, "GET", "/interview/interviewRecord/jobSeekerJobRecord?type=5"))
      .data;
    return [records.length, all.records[0].interviewStatus, all.records[0].canStillSignIn];
  };
  // The flag is still false here, though the interview is awaited; it turns true only once the
  // result has ended it.
  expect(await listed()).toEqual([1, InterviewStatus.WAITE_INTERVIEW, false]);
  clock.advance(HOUR / 2);
  say(2, "interview_send_result", { interviewRecordId: id, interviewResult: 2 });
  expect(await listed()).toEqual([1, InterviewStatus.INTERVIEW_DONE, true]);
  clock.advance(2 * HOUR);
  expect(await listed()).toEqual([0, InterviewStatus.INTERVIEW_DONE, false]);
});

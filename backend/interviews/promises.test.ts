import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { DAY } from "../clock.ts";
import { accountOf } from "../testing.ts";
import { promisesOf } from "./promises.ts";
import { twoPeople } from "./testing.ts";

/** What comes after somebody's yes to a red envelope: whether their recruiter has called it off. */
test.for<[what: string, broken: number, then: (two: Awaited<ReturnType<typeof agreed>>) => unknown]>([
  ["is called off", 1, ({ cancel }) => cancel()],
  ["is changed and then called off", 1, ({ cancel, move }) => [move(3), cancel()]],
  [
    "is moved to a day on which they can't come",
    0,
    ({ move, say, last }) => [move(3), say(1, "interview_refuse", last())],
  ],
  ["is moved on its last day", 0, ({ goThere, id, move }) => [goThere(id), move(3)]],
  [
    "is kept, and another one called off",
    0,
    async ({ come, agree, cancel, move }) => [await come(), move(3), agree(), cancel()],
  ],
  [
    "is kept, and they have left since",
    0,
    async (two) => [await two.come(), await cancelAccount(two, accountOf(two, "13903160001"))],
  ],
  [
    "ends as the recruiter is disabled",
    0,
    ({ say, last }) => say(2, "interview_cancel", { ...last(), interviewCancelReason: "招聘者已不再负责招聘" }),
  ],
])("the desk reads how many a recruiter has called off: an interview %s", async ([, broken, then]) => {
  const two = await agreed();
  await then(two);
  expect(promisesOf(two, two.to.id)).toEqual({ agreed: 1, broken });
  two.clock.advance(31 * DAY);
  expect(promisesOf(two, two.to.id).agreed).toBe(0);
});

async function agreed() {
  const two = await twoPeople();
  const { clock, goThere, invite, red, say, send, terms, to, world } = two;
  const last = () => ({ interviewRecordId: world.interviews.interviews.peekWhere("recruiterId", to.id).at(-1)!.id });
  const agree = () => say(1, "interview_agree", last());
  const id = invite(red);
  agree();
  const come = () => {
    goThere(id);
    return send(1, "interview_sign_in", { interviewRecordId: id });
  };
  const move = (days: number) =>
    say(2, "interview_initiator", { ...terms(red), interviewTime: clock.now() + days * DAY });
  const cancel = () => say(2, "interview_cancel", { ...last(), interviewCancelReason: "已招满" });
  return { ...two, agree, cancel, come, id, last, move };
}

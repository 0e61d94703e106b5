import { CALLED_OFF } from "../chat/words.ts";
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Interview } from "./world.ts";

const LATELY = 30 * DAY;

/** Whether somebody has said yes to its red envelope, which also gives away their phone number. */
export const hadYesTo = ({ hadYes, answer, packet }: DeepReadonly<Interview>): boolean =>
  !!hadYes || (answer?.isYes === true && packet > 0);

/** How many people have said yes to a recruiter's red envelope in the last 30 days, and with how many the recruiter then called it off. */
export function promisesOf({ clock, world }: Pick<Backend, "clock" | "world">, recruiterId: number) {
  const all = world.interviews.interviews.peekWhere("recruiterId", recruiterId);
  const isPromise = (one: DeepReadonly<Interview>) => hadYesTo(one) || (one.signedInAt !== null && one.answer?.isYes);
  const agreed = all.filter((one) => clock.age(one.invitedAt) < LATELY && isPromise(one));
  const came = agreed.filter(({ signedInAt }) => signedInAt !== null);
  const latest = new Map([...agreed, ...came].map((one) => [one.chatId, one]));
  const isCalledOff = ({ signedInAt, cancelled }: DeepReadonly<Interview>) =>
    signedInAt === null && cancelled !== null && !Object.values(CALLED_OFF).includes(cancelled.reason);
  return { agreed: latest.size, broken: [...latest.values()].filter(isCalledOff).length };
}

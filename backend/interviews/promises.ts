import { InterviewStatus } from "../../src/shared/codes.ts";
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { promisedIn, statusOf } from "./state.ts";
import type { Interview } from "./world.ts";

const LATELY = 30 * DAY;

/** The largest red envelope to which somebody has said yes, which also gives away their phone number. */
export const agreedIn = (one: DeepReadonly<Interview>): number =>
  Math.max(Number(one.hadYes ?? 0), one.answer?.isYes ? promisedIn(one) : 0);

const OVER: number[] = [InterviewStatus.CANCEL, InterviewStatus.REFUSE, InterviewStatus.TIMEOUT_UN_RECEIVE];

/**
 * How many people have said yes to a recruiter's red envelope in the last 30 days, and for how many the recruiter then cancelled it, or
 * offered less, to which they haven't said yes.
 */
export function promisesOf({ clock, world }: Pick<Backend, "clock" | "world">, recruiterId: number) {
  const now = clock.now();
  const latest = new Map<number, DeepReadonly<Interview>>();
  for (const one of world.interviews.interviews.peekWhere("recruiterId", recruiterId))
    if (one.invitedAt > now - LATELY && agreedIn(one) > 0) latest.set(one.jobSeekerId, one);
  const isBroken = (one: DeepReadonly<Interview>) =>
    one.signedInAt === null &&
    (OVER.includes(statusOf(one, now)) || (!one.answer?.isYes && promisedIn(one) < agreedIn(one)));
  return { agreed: latest.size, broken: [...latest.values()].filter(isBroken).length };
}

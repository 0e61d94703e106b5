import dayjs from "dayjs";
import { InterviewStatus, SignIn } from "../../src/shared/codes.ts";
import { SIGN_IN_LASTS } from "../../src/shared/sign_in_time.ts";
import { DAY } from "../clock.ts";
import type { Interview } from "./world.ts";

const CONFIRMED_AFTER = 7;

/** Whether its hour is so near, or so little past, that its job seeker can sign in. */
export const isNear = ({ from }: Pick<Interview, "from">, now: number): boolean =>
  now >= from - SIGN_IN_LASTS && now < from + SIGN_IN_LASTS;

/** So near each other that one visit would sign in to both. */
export const isSameVisit = (one: Pick<Interview, "from">, other: Pick<Interview, "from">): boolean =>
  Math.abs(one.from - other.from) < 2 * SIGN_IN_LASTS;

/** Called off when whoever had agreed may have been on the way: they can still sign in, and earn the red envelope. */
const isLateCancelled = ({ cancelled, answer, from, packet }: Interview): boolean =>
  packet > 0 && answer?.isYes === true && cancelled !== null && cancelled.at >= from - SIGN_IN_LASTS;

/** One that its recruiter never ends is over a day after its hour. */
export const overAt = ({ endedAt, from }: Interview): number => endedAt ?? from + DAY;

export function statusOf(interview: Interview, now: number): number {
  const { cancelled, answer, from, packet, signedInAt } = interview;
  if (cancelled) return InterviewStatus.CANCEL;
  if (!answer) return now < from ? InterviewStatus.WAIT_RECEIVE : InterviewStatus.TIMEOUT_UN_RECEIVE;
  if (!answer.isYes) return InterviewStatus.REFUSE;
  if (now >= overAt(interview)) return InterviewStatus.INTERVIEW_DONE;
  // Who comes a little late may still sign in, which the app offers only before the interview.
  const isAwaited = packet > 0 && signedInAt === null && now < from + SIGN_IN_LASTS;
  return now < from || isAwaited ? InterviewStatus.WAITE_INTERVIEW : InterviewStatus.TIME_COME;
}

export function signInOf(interview: Interview, now: number): number {
  const { confirmedAt, signedInAt, from, absence } = interview;
  if (absence === "found") return SignIn.late;
  if (signedInAt !== null && absence === "claimed") return SignIn.done; // nothing confirms it meanwhile
  if (confirmedAt !== null) return SignIn.confirmed;
  // Who has come has earned it, whatever becomes of the interview.
  if (signedInAt !== null) {
    // Signing in early pays no earlier, and an interview that is moved afterwards pays no later.
    const came = Math.min(Math.max(signedInAt, from), signedInAt + DAY);
    return now < workdaysAfter(came, CONFIRMED_AFTER) ? SignIn.done : SignIn.confirmed;
  }
  const status = statusOf(interview, now);
  if (status === InterviewStatus.REFUSE || status === InterviewStatus.TIMEOUT_UN_RECEIVE) return SignIn.void;
  if (now < from + SIGN_IN_LASTS && (status !== InterviewStatus.CANCEL || isLateCancelled(interview)))
    return SignIn.open;
  return status === InterviewStatus.CANCEL ? SignIn.void : SignIn.late;
}

/** When the red envelope comes back if nothing more happens; never once it has been earned. */
export function envelopeEnd(interview: Interview): number | null {
  const { signedInAt, cancelled, answer, from, absence } = interview;
  if (absence === "found") return 0; // nobody had earned it
  if (signedInAt !== null) return null;
  if (cancelled && !isLateCancelled(interview)) return cancelled.at;
  if (!answer) return from;
  return answer.isYes ? from + SIGN_IN_LASTS : answer.at;
}

/** The beginning of the working day that is so many after the day of a moment. */
function workdaysAfter(at: number, count: number): number {
  let day = dayjs(at).startOf("day");
  for (let left = count; left > 0; left -= day.day() % 6 === 0 ? 0 : 1) day = day.add(1, "day");
  return day.valueOf();
}

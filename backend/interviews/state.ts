import dayjs from "dayjs";
import { InterviewStatus, OfferStatus, SignIn } from "../../src/shared/codes.ts";
import { BEGINS_WITHIN } from "../../src/shared/offer_time.ts";
import { isOneVisit, SIGN_IN_LASTS } from "../../src/shared/sign_in_time.ts";
import { DAY } from "../clock.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Interview, Offer } from "./world.ts";

const CONFIRMED_AFTER = 7;

/** Whether one can sign in to it now: from an hour before it to an hour after. */
export const isNear = ({ from }: Pick<Interview, "from">, now: number): boolean =>
  now >= from - SIGN_IN_LASTS && now < from + SIGN_IN_LASTS;

export const planOf = ({ id, insteadOf }: DeepReadonly<Interview>) => insteadOf ?? id;

/** One visit counts for both: they are close in time, or one has taken the other's place. */
export const isSameVisit = (one: DeepReadonly<Interview>, other: DeepReadonly<Interview>): boolean =>
  isOneVisit(one.from, other.from) || planOf(one) === planOf(other);

/** Cancelled. If its job seeker may have been on the way by then, they can still sign in, and earn the red envelope: it isn't off. */
export const isOff = ({ cancelled, answer, from, packet }: DeepReadonly<Interview>): boolean =>
  cancelled !== null && !(packet > 0 && answer?.isYes && cancelled.at >= from - SIGN_IN_LASTS);

/** When it is over: a day after its time, if the recruiter doesn't end it. */
export const overAt = ({ endedAt, from }: Interview): number => endedAt ?? from + DAY;

/** Neither yes nor no; and who has come, as their recruiter says, takes part without an answer. */
export const isUnanswered = ({ answer, cancelled, confirmedAt }: DeepReadonly<Interview>): boolean =>
  !answer && !cancelled && confirmedAt === null;

/** Until when an invitation can be answered. Who had agreed before it was changed may be at the door. */
const lapsesAt = ({ agreed, from }: Interview): number => (agreed ? from + SIGN_IN_LASTS : from);

/** Whether somebody who didn't come can be blamed: a yes that came later only says that they were there. */
export const hasPromised = ({ answer, from }: DeepReadonly<Interview>): boolean =>
  answer?.isYes === true && answer.at < from + SIGN_IN_LASTS;

export function statusOf(interview: Interview, now: number): number {
  const { cancelled, answer, from, packet, signedInAt } = interview;
  if (cancelled) return InterviewStatus.CANCEL;
  if (answer?.isYes === false) return InterviewStatus.REFUSE;
  if (isUnanswered(interview))
    return now < lapsesAt(interview) ? InterviewStatus.WAIT_RECEIVE : InterviewStatus.TIMEOUT_UN_RECEIVE;
  if (now >= overAt(interview)) return InterviewStatus.INTERVIEW_DONE;
  // Late job seekers can still sign in.
  const isAwaited = packet > 0 && signedInAt === null && now < from + SIGN_IN_LASTS;
  return now < from || isAwaited ? InterviewStatus.WAITE_INTERVIEW : InterviewStatus.TIME_COME;
}

export function signInOf(interview: Interview, now: number): number {
  const { confirmedAt, signedInAt, from, absence } = interview;
  if (absence === "found") return SignIn.late;
  if (signedInAt !== null && absence === "claimed") return SignIn.done; // not confirmed while the complaint is open
  if (confirmedAt !== null) return SignIn.confirmed;
  // A sign-in counts even if the interview is cancelled.
  if (signedInAt !== null) {
    // Confirmed by itself some working days after the interview; if that was moved afterwards, after the sign-in.
    const came = Math.min(Math.max(signedInAt, from), signedInAt + DAY);
    const isLongAgo = now > came + 2 * CONFIRMED_AFTER * DAY; // lists ask for thousands, and working days take their time
    return isLongAgo || now >= workdaysAfter(came, CONFIRMED_AFTER) ? SignIn.confirmed : SignIn.done;
  }
  const status = statusOf(interview, now);
  if (status === InterviewStatus.REFUSE || status === InterviewStatus.TIMEOUT_UN_RECEIVE) return SignIn.void;
  if (now < from + SIGN_IN_LASTS && !isOff(interview)) return SignIn.open;
  return status === InterviewStatus.CANCEL || !interview.answer ? SignIn.void : SignIn.late;
}

/** When the red envelope is refunded if nothing more happens; null once it is earned. */
export function envelopeEnd(interview: Interview): number | null {
  const { signedInAt, cancelled, answer, agreed, from, absence } = interview;
  if (absence === "found") return 0; // it was never earned
  if (signedInAt !== null) return null;
  if (cancelled && isOff(interview)) return cancelled.at;
  if (answer?.isYes === false) return answer.at;
  return answer || agreed ? from + SIGN_IN_LASTS : from;
}

/** Nobody can answer any more what has waited for too long. */
export const offerStatusOf = ({ status, at }: Offer, now: number): Offer["status"] =>
  status === OfferStatus.waits && now >= at + BEGINS_WITHIN ? OfferStatus.withdrawn : status;

/** The start of the n-th working day after a moment. */
function workdaysAfter(at: number, count: number): number {
  let day = dayjs(at).startOf("day");
  for (let left = count; left > 0; left -= day.day() % 6 === 0 ? 0 : 1) day = day.add(1, "day");
  return day.valueOf();
}

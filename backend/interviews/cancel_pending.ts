import { Dignity, InterviewStatus } from "../../src/shared/codes.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { Chats, otherSide, type Speaker, shownName, userOf, waitingIn } from "../chat/chats.ts";
import { CALLED_OFF } from "../chat/words.ts";
import { DAY, HOUR } from "../clock.ts";
import type { Backend } from "../kit.ts";
import { DepartureNotice } from "./departure_notice.ts";
import { Interviews } from "./interviews.ts";

/** Older interviews aren't mentioned to the other side. */
const MATTERS_FOR = 730 * DAY;

export const TITLES = { left: say`对方已不再负责招聘`, closed: say`对方账号已被封禁` };

/** For so long whoever was told of it isn't told again. */
const TOLD_FOR = HOUR;

/**
 * A recruiter leaves their company or is disabled, or somebody is banned: cancels all that waits for an answer in their chats, and
 * their future interviews, and tells the others in one notice each. An interview that has begun goes on, and what was agreed on
 * stays.
 */
export function cancelPending(backend: Backend, me: Speaker, why?: keyof typeof TITLES): void {
  for (const _ of partings(backend, me, why));
}

/**
 * To be awaited ahead of it, as there may be thousands: others have their turns in between, and `cancelPending` then finds only what has
 * come since. Records have to be fetched anew.
 */
export async function cancelInTurns(backend: Backend, me: Speaker, why?: keyof typeof TITLES): Promise<void> {
  const begun = backend.clock.now();
  for (const _ of partings(backend, me, why)) await backend.store.yieldLock();
  const role = roleOf({ ...me, account: backend.world.account.accounts.get(me.account.id)! });
  if (role) role.partedAt = begun; // none if they have cancelled their account meanwhile
}

const roleOf = ({ account, dignity }: Speaker) =>
  dignity === Dignity.jobSeeker ? account.jobSeeker : account.recruiter;

/** One person after the other. */
function* partings(backend: Backend, me: Speaker, why: keyof typeof TITLES = "left"): Generator<void> {
  const interviews = new Interviews(backend);
  const chats = new Chats(backend);
  const { account, dignity } = me;
  const name = shownName(account, dignity);
  const company = dignity === Dignity.recruiter ? chats.market.companyOf(me) : null;
  const say = (to: Account, customEvent: string, customExts: object) =>
    chats.say(me, to, { type: "custom", body: { customEvent, customExts } });

  const { data, now } = interviews;
  const { partedAt = 0 } = roleOf(me) ?? {};
  const since = backend.clock.age(partedAt) < TOLD_FOR ? partedAt : 0;
  const recent = interviews.of(me).filter(({ from, invitedAt }) => from > now - MATTERS_FOR && invitedAt >= since);
  const waiting = chats.waitingFor(me).filter(({ lastAt }) => lastAt >= since);
  for (const id of new Set([...recent, ...waiting].map((one) => userOf(one, otherSide(dignity))))) {
    const chat = chats.with(me, id);
    const other = chats.market.account(id);
    if (!chat || !other) continue;
    const notice = new DepartureNotice({ id: account.id, called: quote(name), name }, why);
    const isThere = other.status === AccountStatus.active; // else their account is being deleted
    for (const interview of isThere ? data.interviews.peekWhere("chatId", chat.id) : []) {
      if (company ? interview.companyId !== company.id : !interviews.isRecruitersOwn(interview)) continue; // of a company that they have left before
      interviews.part(interview, notice);
      const about = { interviewRecordId: interview.id, interviewCancelReason: CALLED_OFF[why] };
      if (interviews.isAhead(interview)) {
        if (company) say(other, "interview_cancel", about);
        else interviews.cancel(data.interviews.get(interview.id)!, CALLED_OFF.banned);
      } else if (interviews.status(interview) === InterviewStatus.INTERVIEW_DONE) interviews.withdraw(interview);
    }
    const endsCall = chat.call?.by === dignity ? "send_call_cancel" : "send_call_refuse";
    if (chat.call?.since === null) say(other, endsCall, { callId: chat.call.id });
    const asked = waitingIn(chat);
    if (asked) {
      notice.ended.push(asked);
      chats.settle(chat, () => true, 2);
    }
    if (notice.send(backend, id, TITLES[why], company)) chats.market.pushChange(account.id, [id]);
    yield;
  }
}

import { Dignity, InterviewStatus } from "../../src/shared/codes.ts";
import { AccountStatus } from "../account/world.ts";
import { Chats, otherSide, type Speaker, shownName, userOf, waitingIn } from "../chat/chats.ts";
import { CALLED_OFF } from "../chat/words.ts";
import type { Chat } from "../chat/world.ts";
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import { DepartureNotice } from "./departure_notice.ts";
import { Interviews } from "./interviews.ts";

/** Older interviews aren't mentioned to the other side. */
const MATTERS_FOR = 730 * DAY;

const TITLES = { left: "对方已不再负责招聘", closed: "对方账号已被封禁" };

/**
 * A recruiter leaves their company or is disabled, or somebody is banned: cancels all that waits for an answer in their chats, and
 * their future interviews, and tells the others in one notice each. An interview that has begun goes on, and what was agreed on
 * stays.
 */
export function cancelPending(backend: Backend, me: Speaker, why: keyof typeof TITLES = "left"): void {
  const interviews = new Interviews(backend);
  const chats = new Chats(backend);
  const { account, dignity } = me;
  const name = shownName(account, dignity);
  const company = dignity === Dignity.recruiter ? chats.market.companyOf(me) : null;
  const say = (chat: Chat, customEvent: string, customExts: object) =>
    chats.say(me, chats.partner(chat, dignity), { type: "custom", body: { customEvent, customExts } });
  const notices = new Map<number, DepartureNotice>();
  const noticeFor = (other: number) => {
    const notice = notices.get(other) ?? new DepartureNotice({ id: account.id, name }, why);
    notices.set(other, notice);
    return notice;
  };

  const waiting = chats.waitingFor(me);
  const { data, now } = interviews;
  const recent = interviews.of(me).filter(({ from }) => from > now - MATTERS_FOR);
  const offered = waiting.flatMap(({ id }) => data.interviews.peekWhere("chatId", id));
  for (const interview of [...new Set([...recent, ...offered])].sort((a, b) => a.id - b.id)) {
    const { id, chatId, jobSeekerId, recruiterId, companyId } = interview;
    if (company ? companyId !== company.id : !interviews.isRecruitersOwn(interview)) continue; // of a company that they have left before
    const other = company ? jobSeekerId : recruiterId;
    if (chats.market.account(other)?.status !== AccountStatus.active) continue; // their account is being deleted
    interviews.part(interview, noticeFor(other));
    const about = { interviewRecordId: id, interviewCancelReason: CALLED_OFF[why] };
    if (interviews.isAhead(interview)) {
      if (company) say(chats.chat(me, chatId), "interview_cancel", about);
      else interviews.cancel(data.interviews.get(id)!, "求职者账号已被封禁");
    } else if (interviews.status(interview) === InterviewStatus.INTERVIEW_DONE) interviews.withdraw(interview);
  }
  for (const chat of waiting) {
    const { id, call } = chat;
    const endsCall = call?.by === dignity ? "send_call_cancel" : "send_call_refuse";
    if (call?.since === null) say(chat, endsCall, { callId: call.id });
    const asked = waitingIn(chat);
    if (!asked) continue;
    noticeFor(userOf(chat, otherSide(dignity))).ended.push(asked);
    chats.settle(chats.chat(me, id), () => true, 2);
  }

  for (const [other, notice] of notices)
    if (notice.send(backend, other, TITLES[why], company)) chats.market.pushChange(account.id, [other]);
}

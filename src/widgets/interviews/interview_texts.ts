import { serverNow } from "@/core/server_time";
import { TownTime } from "@/core/town_time";
import type { InterviewRecordModelInterviewRecordResult } from "@/model/interview/interview_record_model";
import { canBindWechat } from "@/platform/wechat/wechat";
import { InterviewStatus } from "@/shared/codes";
import { BEGINS_WITHIN } from "@/shared/offer_time";
import { quote } from "@/shared/sentence";
import { NO_SHOW_REPORTED_WITHIN, SIGN_IN_LASTS } from "@/shared/sign_in_time";

const WAITING = "等待面试";

/** In days and hours, else in hours, else in minutes: 1天2小时后面试. */
function countdown(interviewTime: string | null): string {
  const minutes = Math.floor((new TownTime(interviewTime).at - serverNow()) / 60_000);
  if (!(minutes > 0)) return WAITING;
  const hours = Math.floor(minutes / 60);
  if (hours >= 24) return `${Math.floor(hours / 24)}天${hours % 24}小时后面试`;
  return hours > 0 ? `${hours}小时后面试` : `${minutes}分钟后面试`;
}

const titles: Record<number, string> = {
  [InterviewStatus.NULL]: "未邀请面试",
  [InterviewStatus.WAIT_RECEIVE]: "面试待接受",
  [InterviewStatus.TIMEOUT_UN_RECEIVE]: "面试超时未接受",
  [InterviewStatus.REFUSE]: "面试已拒绝",
  [InterviewStatus.WAITE_INTERVIEW]: WAITING,
  [InterviewStatus.CANCEL]: "面试已取消",
  [InterviewStatus.TIME_COME]: "面试时间到",
  [InterviewStatus.INTERVIEW_DONE]: "面试已完成",
};

/** How an interview stands, whenever it is. */
export const standingOf = (interviewStatus: number | null): string => titles[interviewStatus ?? Number.NaN] ?? "";

/** The same in a list. */
export const interviewLabels = ["未邀请", "待接受", "已超时", "已拒绝", "待面试", "已取消", "时间到", "已完成"];

type Standing = Pick<InterviewRecordModelInterviewRecordResult, "interviewStatus" | "interviewTime">;

/** The same as the headline of its page, where one that is awaited tells how long until then. */
export const interviewTitle = ({ interviewStatus, interviewTime }: Standing): string =>
  interviewStatus === InterviewStatus.WAITE_INTERVIEW ? countdown(interviewTime) : standingOf(interviewStatus);

const timeAround = (interviewTime: string | null, away: number) => new TownTime(new TownTime(interviewTime).at + away);

/** From when on a job seeker can sign in, with the day unless it is today. */
export function signInOpens(interviewTime: string | null): string {
  const opens = timeAround(interviewTime, -SIGN_IN_LASTS);
  return opens.format(opens.isSame("day", TownTime.now()) ? "HH:mm" : "M月D日 HH:mm");
}

/** Whether that time has come. */
export const canSignInBy = (interviewTime: string | null): boolean =>
  timeAround(interviewTime, -SIGN_IN_LASTS).at <= serverNow();

/** Until when they can. */
export const signInEnds = (interviewTime: string | null): string =>
  timeAround(interviewTime, SIGN_IN_LASTS).format("HH:mm");

/** Whether its hour has come. */
export const hasBegun = (interviewTime: string | null): boolean => timeAround(interviewTime, 0).at <= serverNow();

/** Until when an offer can be answered. */
export const offerEnds = (sent: string | number | null): TownTime =>
  new TownTime(new TownTime(sent).at + BEGINS_WITHIN);

/** The same in words. */
export const answerBy = (sent: string | number | null): string =>
  `请在${offerEnds(sent).format("YYYY年M月D日 HH:mm")}前答复`;

/** Whether it can be said by now, and still, that somebody didn't come. */
export const canReportNoShow = (interviewTime: string | null): boolean =>
  timeAround(interviewTime, SIGN_IN_LASTS).at <= serverNow() &&
  timeAround(interviewTime, NO_SHOW_REPORTED_WITHIN).at > serverNow();

/** How a red envelope arrives: where nobody can bind WeChat, the operator pays it by hand. */
export const paidInto = (wechat: string): string => (canBindWechat ? wechat : "由平台支付给您");

/** What has come of saying so, by `noShow`. */
export const noShowLabels = ["投诉处理中", "投诉属实", "投诉不成立"];

/** Whom a result or an offer is for; `who` is there if the recruiter has met others of that name. */
export const whoIsMeant = (name: string | null, who: string | null | undefined): string =>
  quote(name ?? "") + (who ? `（${who}）` : "");

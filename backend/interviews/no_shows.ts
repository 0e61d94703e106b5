import dayjs from "dayjs";
import {
  Category,
  Dignity,
  NoticeType,
  ChatInterviewResultType as Result,
  ReviewStatus,
} from "../../src/shared/codes.ts";
import { distanceText } from "../../src/shared/distance_text.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { isOneVisit, NO_SHOW_REPORTED_WITHIN, SIGN_IN_LASTS } from "../../src/shared/sign_in_time.ts";
import { blockOf, chatBetween, otherSide, shownName } from "../chat/chats.ts";
import { setBlock } from "../chat/contacts.ts";
import { DAY } from "../clock.ts";
import { balanceOf } from "../coins/coins.ts";
import { NOBODY } from "../coins/world.ts";
import type { Quote } from "../desk/sections.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { metresBetween, placesAround } from "../reference/places.ts";
import type { DeepReadonly } from "../store/table.ts";
import { serviceIn } from "../support/contacts.ts";
import { notify } from "../support/notices.ts";
import { accountsFor } from "../support/past_accounts.ts";
import type { Complaint } from "../support/world.ts";
import { Envelopes, sameVisit } from "./envelopes.ts";
import { hasPromised, isSameVisit } from "./state.ts";
import { witnessOf } from "./witness.ts";
import type { Interview, SignInTry } from "./world.ts";

export const isNoShow = ({ typeId }: Pick<Complaint, "typeId">): boolean =>
  typeId === Category.noShow || typeId === Category.recruiterNoShow;

/**
 * What a complaint about an interview is about, the earliest hour first: also what was called off for another one about the same hour. One
 * that was held stands for itself, however soon the next one is.
 */
function visitOf(backend: Backend, interview: DeepReadonly<Interview>): DeepReadonly<Interview>[] {
  const agreed = sameVisit(backend, interview).filter(({ answer }) => answer?.isYes);
  const all = [interview, ...agreed].sort((a, b) => a.id - b.id);
  const heldAs = (one: DeepReadonly<Interview>): number => {
    const next = one.cancelled && all.find(({ id, from }) => id > one.id && isOneVisit(from, one.from));
    return next ? heldAs(next) : one.id;
  };
  return all.filter((one) => heldAs(one) === heldAs(interview)).sort((a, b) => a.from - b.from || a.id - b.id);
}

/** The red envelopes that they have earned; else the last one, which those before it had promised. */
function envelopesOf(visit: readonly DeepReadonly<Interview>[]): readonly DeepReadonly<Interview>[] {
  const all = visit.filter(({ packet }) => packet > 0).sort((a, b) => a.id - b.id);
  const earned = all.filter(({ signedInAt }) => signedInAt !== null);
  return earned.length > 0 ? earned : all.slice(-1);
}

/** An hour that was agreed later is none of it. */
const isAbout = ({ interviewId, at }: DeepReadonly<Complaint>, { id, from, cancelled }: DeepReadonly<Interview>) =>
  interviewId === id || Math.min(from, cancelled?.at ?? from) <= at;

/** One side's complaint that the other side didn't come to an interview. */
export function noShowReported(backend: Backend, by: Dignity, interview: DeepReadonly<Interview>) {
  const { complaints } = backend.world.support;
  return visitOf(backend, interview)
    .flatMap(({ id }) => complaints.peekWhere("interviewId", id))
    .find((one) => one.dignity === by && isNoShow(one) && isAbout(one, interview));
}

const timeOf = (at: number) => ours(dayjs(at).format("M月D日 HH:mm"));

const addressOf = ({ name, address }: DeepReadonly<Interview>["place"]) => `${name}${address}`;

const STATES = {
  [ReviewStatus.waits]: say`等待处理`,
  [ReviewStatus.passed]: say`属实`,
  [ReviewStatus.refused]: say`不成立`,
};

/** What it makes of the visit's red envelopes. */
const ABSENCES = {
  [ReviewStatus.waits]: "claimed",
  [ReviewStatus.passed]: "found",
  [ReviewStatus.refused]: "settled",
} as const;

/** No-shows: what a complaint about one means for the interview, its red envelope and the chat. */
export class NoShows {
  private readonly data: Backend["world"]["interviews"]["interviews"];
  private readonly envelopes: Envelopes;

  constructor(readonly backend: Backend) {
    this.data = backend.world.interviews.interviews;
    this.envelopes = new Envelopes(backend);
  }

  /** Whether a recruiter says for the company if somebody has come to this interview, also if a colleague had invited them. */
  isWitness({ account }: Pick<Caller, "account">, jobSeekerId: number, interviewId: number | null): boolean {
    const interview = this.data.peek(interviewId ?? 0);
    return interview?.jobSeekerId === jobSeekerId && witnessOf(this.backend, interview) === account.id;
  }

  /** The interview that was missed: that of this id, or the last one. Refuses if there is none, or if they may only be late. */
  missed({ account, dignity }: Caller, respondentId: number, interviewId: number | null): Interview {
    const [jobSeekerId, recruiterId] =
      dignity === Dignity.jobSeeker ? [account.id, respondentId] : [respondentId, account.id];
    const chat = chatBetween(this.backend, jobSeekerId, recruiterId);
    const isTheirs = (one: DeepReadonly<Interview>) =>
      dignity === Dignity.jobSeeker
        ? one.jobSeekerId === jobSeekerId && one.recruiterId === recruiterId
        : this.isWitness({ account }, jobSeekerId, one.id);
    const named = this.data.peek(interviewId ?? 0);
    const meant = interviewId === null ? this.data.peekNewest("chatId", chat?.id ?? 0) : named ? [named] : [];
    const theirs = meant.filter(isTheirs);
    const now = this.backend.clock.now();
    const isMissed = (one: DeepReadonly<Interview>) => {
      const { from, cancelled, signedInAt } = one;
      if (!hasPromised(one) || now > from + NO_SHOW_REPORTED_WITHIN) return false;
      // A job seeker can complain about a late cancellation. A recruiter can't, unless the job seeker claims to have come.
      if (cancelled && dignity === Dignity.jobSeeker) return cancelled.at > from - DAY;
      const others = visitOf(this.backend, one).filter((other) => !other.cancelled);
      const last = Math.max(from, ...others.map((other) => other.from));
      return now >= last + SIGN_IN_LASTS && (!cancelled || signedInAt !== null);
    };
    const interview = theirs.findLast(isMissed) ?? refuse("约定的面试开始1小时后、30天内，才能投诉爽约");
    const before = noShowReported(this.backend, dignity, interview);
    if (before)
      refuse(
        before.status === ReviewStatus.waits
          ? "您已投诉过该面试，请等待处理结果"
          : "您对该面试的投诉已处理，不能重复投诉",
      );
    return this.data.get(interview.id)!;
  }

  /** What recruiters have said themselves of a visit that they complain about now; none if nothing speaks against them. */
  contradictionIn({ typeId, interviewId, at }: DeepReadonly<Complaint>): Sentence | undefined {
    const interview = typeId === Category.noShow && this.data.peek(interviewId ?? 0);
    if (!interview) return undefined;
    const { offers } = this.backend.world.interviews;
    const visit = visitOf(this.backend, interview);
    const said = [
      visit.some(({ confirmedAt }) => confirmedAt !== null && confirmedAt <= at) && say`确认求职者到场签到`,
      visit.some(({ result }) => result === Result.passed) && say`通知求职者面试通过`,
      visit.some(({ id }) => offers.peekWhere("interviewId", id).length > 0) && say`发出录用邀约`,
    ];
    return said.some(Boolean) ? say`注意：举报人已${joined(said, "、")}` : undefined;
  }

  /** The facts for the operator who decides; empty for other complaints. */
  partsOf(complaint: DeepReadonly<Complaint>): { facts: Sentence[]; quotes: Quote[] } {
    const interview = isNoShow(complaint) && this.data.peek(complaint.interviewId ?? 0);
    if (!interview) return { facts: [], quotes: [] };
    const visit = visitOf(this.backend, interview);
    const counter = noShowReported(this.backend, otherSide(complaint.dignity), interview);
    const cameAt = (isVouched: boolean) => [
      ...new Set(visit.flatMap((one) => (!!one.isVouched === isVouched && one.signedInAt) || [])),
    ];
    const [signedIn, vouched] = [cameAt(false), cameAt(true)];
    const elsewhere = this.data
      .peekWhere("jobSeekerId", interview.jobSeekerId)
      .filter(({ chatId, signedInAt }) => chatId !== interview.chatId && signedInAt !== null)
      .filter((one) => visit.some((other) => isSameVisit(one, other)));
    const facts = [
      ...visit.map(({ from, answer, invitedAt, cancelled }) =>
        joined(
          [
            say`面试：${timeOf(from)}`,
            answer && answer.at < invitedAt && say`曾改期，${timeOf(invitedAt)}改回`,
            cancelled && say`${timeOf(cancelled.at)}已取消`,
          ],
          "，",
        ),
      ),
      say`求职者签到：${signedIn.length === 0 ? say`未签到` : joined(signedIn.map(timeOf), "、")}`,
      ...vouched.map((at) => say`企业确认求职者到场：${timeOf(at)}`),
      ...this.triesInWords(visit),
      ...elsewhere.map(
        (one) => say`同一时段另有${one.isVouched ? say`企业确认到场` : say`签到`}：${timeOf(one.signedInAt!)}`,
      ),
      ...envelopesOf(visit).map((one) => say`红包：${one.packet}元，${this.envelopeInWords(one)}`),
      ...(counter ? [say`对方也投诉了爽约：${STATES[counter.status]}`] : []),
    ];
    const quotes = [
      ...[...new Set(visit.map(({ place }) => addressOf(place)))].map((words) => ({ whose: say`面试地址`, words })),
      ...elsewhere.map((one) => ({ whose: say`另一签到地址`, words: addressOf(one.place) })),
    ];
    return { facts, quotes };
  }

  /** From where the job seeker's phone could not sign in to this visit. They may have stood at the door of an address with a wrong pin. */
  private triesInWords(visit: readonly DeepReadonly<Interview>[]): Sentence[] {
    const whereIs = ({ lat, lon, accuracy }: DeepReadonly<SignInTry>, place: Interview["place"]): Sentence => {
      if (lat === undefined || lon === undefined) return say`手机未提供位置`;
      const away = ours(distanceText(metresBetween(lat, lon, Number(place.lat), Number(place.lon))));
      if (accuracy) return say`手机只有大致位置，误差约${ours(distanceText(accuracy))}，距面试定位约${away}`;
      const [near] = placesAround(lat, lon, 1000);
      const there = near && near.place.kind !== "外" ? `，在${near.place.address || near.place.name}附近` : "";
      return say`手机距面试定位${away}${ours(there)}`;
    };
    return visit.flatMap(({ triedFrom = [], place }) =>
      triedFrom.map((one) => say`求职者曾尝试签到：${timeOf(one.at)}，${whereIs(one, place)}`),
    );
  }

  private envelopeInWords({ id, packet, signedInAt, absence }: DeepReadonly<Interview>): Sentence {
    if (this.envelopes.hasLeft({ id })) return say`已转给求职者，不能退回`;
    const { state } = this.backend.world.coins.payouts.peek(id) ?? {};
    if (state === "byHand" || state === "failed") return say`由平台人工支付：如已转账，请先在“求职红包”中登记`;
    if (absence === "found")
      return this.leftOf(id) < packet
        ? say`已退回企业，余额现已不足：如改判不成立，仍会支付给求职者，不足部分由付款人欠付`
        : say`已退回企业`;
    if (signedInAt === null) return say`求职者未领取`;
    return absence === "claimed" ? say`等待本次处理：属实则退回企业，不成立则继续发放` : say`求职者待领取`;
  }

  /** The balance of those who had paid for this red envelope. */
  private leftOf(interviewId: number): number {
    const payers = new Set(this.backend.world.coins.movements.peekWhere("of", interviewId).map(({ userId }) => userId));
    payers.delete(NOBODY);
    return [...payers].reduce((sum, id) => sum + Math.max(0, balanceOf(this.backend, id)), 0);
  }

  /** After a new complaint: blocks the accused in the chat, unless the recruiter has done so. */
  begin(complaint: Complaint): void {
    const side = complaint.typeId === Category.noShow && this.chatOf(complaint)?.sides[Dignity.recruiter];
    if (side && !side.isBlocking) side.isReported = true;
    this.settle(complaint);
    this.hear(complaint);
  }

  /** Tells the accused, who can respond before it is decided. */
  private hear({ interviewId, respondentId, userId, dignity }: Complaint): void {
    const interview = this.data.peek(interviewId ?? 0);
    if (!interview) return;
    const by = shownName(this.backend.world.account.accounts.peek(userId)!, dignity);
    const packet = this.earnedIn(interview, "claimed");
    const content = joined([
      say`${quote(by)}投诉您未按约参加${this.nameOf(interview)}，平台正在核实。`,
      packet > 0 && say`${packet}元求职红包将在核实后处理。`,
      say`如与事实不符，请尽快联系客服${serviceIn(this.backend)}说明情况。`,
    ]);
    notify(this.backend, respondentId, {
      type: NoticeType.system,
      title: say`您被投诉爽约`,
      content,
      about: { id: userId, name: by },
    });
  }

  /** Yuan that a visit has earned, in red envelopes that stand so with the complaint. */
  private earnedIn(interview: DeepReadonly<Interview>, standing: Interview["absence"]): number {
    const visit = visitOf(this.backend, interview);
    const earned = visit.filter(({ absence, signedInAt }) => absence === standing && signedInAt !== null);
    return earned.reduce((sum, { packet }) => sum + packet, 0);
  }

  private nameOf = ({ from, positionId }: DeepReadonly<Interview>) =>
    say`${timeOf(from)}的${quote(new Market(this.backend).post(positionId).title)}面试`;

  /** Applies the complaint's current status, also after a decision was taken back. */
  settle(complaint: Complaint): void {
    if (!isNoShow(complaint)) return;
    const interview = this.data.get(complaint.interviewId ?? 0);
    if (complaint.typeId === Category.noShow) this.settleBlock(complaint);
    if (interview) this.settleEnvelopes(visitOf(this.backend, interview).filter((one) => isAbout(complaint, one)));
    this.tellAccused(complaint, interview);
    new Market(this.backend).pushChange(complaint.userId, [complaint.userId, complaint.respondentId]);
  }

  /** A payment that nothing could hold back any more was not made: what has come since counts after all, as a complaint. */
  goOn(interviewId: number): void {
    const interview = this.data.get(interviewId);
    if (interview?.absence) this.settleEnvelopes([interview]);
    else if (interview) this.envelopes.follow(interview);
  }

  /** Of one visit. */
  private settleEnvelopes(some: readonly DeepReadonly<Interview>[]): void {
    for (const { id } of some) {
      const interview = this.data.get(id)!;
      const complaint = noShowReported(this.backend, Dignity.recruiter, interview);
      const before = interview.absence;
      if (this.envelopes.hasLeft(interview)) interview.absence = "settled";
      else if (complaint) interview.absence = ABSENCES[complaint.status];
      else interview.absence ??= "settled";
      if (before === "found" && interview.absence !== "found") this.envelopes.share(interview, complaint?.at);
      this.envelopes.follow(interview);
      if (before === "claimed" && interview.absence === "settled") this.envelopes.release(interview);
    }
  }

  private chatOf({ respondentId, userId }: Complaint) {
    return this.backend.world.chat.chats.get(chatBetween(this.backend, respondentId, userId)?.id ?? 0);
  }

  /** Lifts or keeps the automatic block, but never one that was set by hand. */
  private settleBlock(complaint: Complaint): void {
    const { userId, respondentId, typeId, status, gone } = complaint;
    const { blocks } = this.backend.world.chat;
    const left = gone && blockOf(userId, gone.phone);
    if (left && status === ReviewStatus.refused && blocks.peek(left)?.isReported) blocks.delete(left);
    const chat = this.chatOf(complaint);
    if (!chat?.sides[Dignity.recruiter].isReported) return;
    const holds = this.backend.world.support.complaints
      .peekWhere("userId", userId)
      .some((one) => one.respondentId === respondentId && one.typeId === typeId && one.status !== ReviewStatus.refused);
    setBlock(this.backend, chat, 2, holds);
  }

  /** Tells the accused what has become of it, also if they are cleared. Others see the number of those that count. */
  private tellAccused(complaint: Complaint, interview: DeepReadonly<Interview> | undefined): void {
    const { status, typeId, isCounted: wasCounted = false } = complaint;
    const isCounted = status === ReviewStatus.passed;
    if (isCounted === wasCounted && status !== ReviewStatus.refused) return;
    complaint.isCounted = isCounted;
    const missed = interview ? this.nameOf(interview) : say`${ours(dayjs(complaint.at).format("M月D日"))}前的面试`;
    const what = say`未按约参加${missed}`;
    const packet = typeId === Category.noShow && interview ? this.earnedIn(interview, ABSENCES[status]) : 0;
    const counted = joined([
      say`您被投诉${what}，经核实属实，已记为一次面试爽约，三个月内与您约面试的用户可以看到。`,
      packet > 0 && say`${packet}元求职红包已退回企业。`,
      say`如有疑问，请联系客服${serviceIn(this.backend)}。`,
    ]);
    const cleared = joined([
      say`您被投诉${what}，经核实不成立，不计入面试爽约。`,
      packet > 0 && say`${packet}元求职红包不受影响。`,
    ]);
    const reopened = joined([
      say`关于您${what}的投诉正在重新核实，结果已撤回，暂不计入面试爽约。`,
      packet > 0 && say`${packet}元求职红包将在核实后处理。`,
    ]);
    const [title, content] = isCounted
      ? [say`面试爽约`, counted]
      : wasCounted
        ? [say`面试爽约记录已撤回`, reopened]
        : [say`爽约投诉不成立`, cleared];
    for (const { id } of accountsFor(this.backend, complaint.respondentId))
      notify(this.backend, id, { type: NoticeType.system, title, content });
  }
}

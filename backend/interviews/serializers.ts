import { Dignity, InterviewStatus, ReviewStatus, SignIn, SignInType } from "../../src/shared/codes.ts";
import { otherSide, whyOver } from "../chat/chats.ts";
import { contactFor } from "../chat/contacts.ts";
import { CALLED_OFF } from "../chat/words.ts";
import { moment, stamp } from "../clock.ts";
import { addressSince } from "../company/moves.ts";
import { addressOut } from "../company/shared.ts";
import { type Caller, own } from "../kit.ts";
import type { Market } from "../market/market.ts";
import { postOut } from "../market/serializers.ts";
import type { Post } from "../market/world.ts";
import type { Interviews } from "./interviews.ts";
import { noShowReported } from "./no_shows.ts";
import { hasPromised } from "./state.ts";
import type { Interview, Offer } from "./world.ts";

const timesOf = ({ from, to }: Pick<Interview, "from" | "to">) => ({
  interviewTime: moment(from),
  interviewEndTime: to === null ? null : moment(to),
});

const payOf = ({ type, lowestMoney, maximumMoney, monthMoney, settlementUnit }: Post) => ({
  moneyType: maximumMoney === 0 ? 1 : 0,
  lowestMoney,
  maximumMoney,
  moneyMonth: monthMoney,
  type,
  settlementUnit,
});

const signInType = (signIn: number) => {
  if (signIn === SignIn.late) return SignInType.late;
  return signIn === SignIn.done || signIn === SignIn.confirmed ? SignInType.done : SignInType.open;
};

function noShowOf({ backend }: Interviews, interview: Interview): number | null {
  if (interview.absence === undefined) return null;
  if (interview.absence === "found") return ReviewStatus.passed;
  return noShowReported(backend, Dignity.recruiter, interview)?.status ?? null;
}

/** Why the other side no longer answers; one may still be able to sign in. */
export function whyEnded(interviews: Interviews, dignity: Dignity, interview: Interview): string | null {
  const other = interviews.market.account(
    dignity === Dignity.jobSeeker ? interview.recruiterId : interview.jobSeekerId,
  );
  const isOver = other ? whyOver(other, otherSide(dignity)) : null;
  return (
    isOver ??
    (dignity === Dignity.recruiter || interviews.isRecruitersOwn(interview) ? null : "对方已不再负责该企业的招聘")
  );
}

/** The other side's phone number, if it was exchanged. */
export function phoneFor({ backend }: Interviews, dignity: Dignity, { chatId }: Interview): string | null {
  const chat = backend.world.chat.chats.peek(chatId);
  return chat ? contactFor(backend, chat, dignity).phone : null;
}

function sidesOf(interviews: Interviews, { account: me, dignity }: Caller, interview: Interview) {
  const { market } = interviews;
  const jobSeeker = market.account(interview.jobSeekerId);
  const recruiter = market.account(interview.recruiterId);
  const company = market.company(interview.companyId);
  const phoneOf = (id: number) => (id === me.id ? me.phone : phoneFor(interviews, dignity, interview));
  return {
    jobSeekerInfoResult: {
      jobSeekerAvatar: jobSeeker?.jobSeeker?.avatar,
      jobSeekerHxUsername: jobSeeker?.hxUname,
      jobSeekerId: interview.jobSeekerId,
      jobSeekerName: jobSeeker?.nickName,
      jobSeekerPhone: phoneOf(interview.jobSeekerId),
      resumeId: jobSeeker?.jobSeeker?.resumeId,
    },
    recruiterInfoResult: {
      companyLogo: company.logo,
      companyName: company.name,
      companyShortName: company.abbreviation,
      recruiterAvatar: recruiter?.recruiter?.avatar,
      recruiterHxUsername: recruiter?.hxUname,
      recruiterId: interview.recruiterId,
      recruiterName: recruiter?.recruiter?.outName,
      recruiterPhone: phoneOf(interview.recruiterId),
      recruiterPosition: recruiter?.recruiter?.outPost,
    },
  };
}

const wasMoved = ({ cancelled }: Partial<Pick<Interview, "cancelled">>) => cancelled?.reason === CALLED_OFF.moved;

/** The new address of a company that has moved: as others read it, who are invited there. */
function placeNow(market: Market, { companyId, place }: Interview) {
  const company = market.company(companyId);
  const address = addressSince(company, place);
  return address ? addressOut(company, { ...address, review: undefined }) : null;
}

/** An interview in full, as one of its two sees it. */
export function recordOut(interviews: Interviews, me: Caller, interview: Interview, complaintNum: number) {
  const { contact, place, result, askedAt, positionId, packet } = interview;
  const post = interviews.market.post(positionId);
  return {
    chatSessionId: interview.chatId,
    complaintNum,
    whyOver: whyEnded(interviews, me.dignity, interview),
    interviewRecordResult: {
      // Nobody has to ask for a result that is there.
      askResult: askedAt === null && result === null ? 0 : 1,
      cancelReason: interview.cancelled?.reason,
      changes: interviews.changesOf(interview),
      contactId: contact.id,
      contactName: contact.name,
      contactPhone:
        me.dignity === Dignity.recruiter || interview.answer?.isYes || interview.agreed ? contact.phone : null,
      ...timesOf(interview),
      interviewRecordId: interview.id,
      interviewStatus: interviews.status(interview),
      movedTo: wasMoved(interview) ? interviews.nextAfter(interview)?.id : null,
      invitedAt: interview.invitedAt,
      jobSeekerId: interview.jobSeekerId,
      hasPromised: hasPromised(interview),
      mayAdmit: interviews.mayAdmit(me, interview),
      keepsPacket: interviews.keepsPacket(interview),
      noShow: noShowOf(interviews, interview),
      positionId,
      positionMaxSalary: post.maximumMoney,
      positionMinSalary: post.lowestMoney,
      positionName: post.title,
      recruiterId: interview.recruiterId,
      isOneOfSeveral: interviews.isOneOfSeveral(interview),
      redEnvelopeCount: packet,
      redEnvelopeType: packet > 0 ? 1 : 0,
      resultType: result,
      signInType: signInType(interviews.signIn(interview)) || (interviews.canArrive(interview) ? 0 : null),
      workPlaceAddress: place.address,
      workPlaceLat: place.lat,
      workPlaceLng: place.lon,
      workPlaceName: place.name,
      workPlaceNow: me.dignity === Dignity.recruiter ? placeNow(interviews.market, interview) : null,
    },
    ...sidesOf(interviews, me, interview),
  };
}

/** The current interview above a chat; null after its reminder was opened. */
export function interviewDetails(interviews: Interviews, interview: Interview) {
  if (interviews.status(interview) === InterviewStatus.WAIT_RECEIVE && interview.reminded) return null;
  const { market } = interviews;
  const company = market.company(interview.companyId);
  const recruiter = market.account(interview.recruiterId)?.recruiter;
  const post = market.post(interview.positionId);
  return {
    corporationName: company.abbreviation,
    interviewRecordId: interview.id,
    ...timesOf(interview),
    logo: company.logo,
    ...payOf(post),
    outName: recruiter?.outName,
    outPost: recruiter?.outPost,
    postName: post.title,
  };
}

/** A row of the job seeker's lists. */
export function jobSeekerRow(interviews: Interviews, interview: Interview) {
  const company = interviews.market.company(interview.companyId);
  const post = interviews.market.post(interview.positionId);
  return {
    interviewRecordId: interview.id,
    ...timesOf(interview),
    title: post.title,
    ...payOf(post),
    interviewStatus: interviews.status(interview),
    canStillSignIn:
      interviews.status(interview) === InterviewStatus.INTERVIEW_DONE && interviews.isPaidToArrive(interview),
    changes: interviews.changesOf(interview),
    companyName: company.abbreviation,
    companyLogo: company.logo,
    corporationId: company.id,
  };
}

/** A row of the recruiter's lists. */
export function recruiterRow(interviews: Interviews, me: Caller, interview: Interview, who: string | null) {
  const { market } = interviews;
  const jobSeeker = market.account(interview.jobSeekerId);
  const post = market.post(interview.positionId);
  const signIn = interviews.signIn(interview);
  return {
    interviewRecordId: interview.id,
    ...timesOf(interview),
    jobSeekerName: jobSeeker?.nickName,
    who,
    jobSeekerAvatar: jobSeeker?.jobSeeker?.avatar,
    recruiterName: market.account(interview.recruiterId)?.recruiter?.outName,
    title: post.title,
    ...payOf(post),
    interviewStatus: interviews.status(interview),
    interviewResult: interview.result,
    signInStatus: signInType(signIn),
    signInConfirmStatus: signIn === SignIn.confirmed ? 1 : 0,
    mayVouch: interviews.mayVouch(me, interview),
    mayAdmit: interviews.mayAdmit(me, interview),
    keepsPacket: interviews.keepsPacket(interview),
    noShow: noShowOf(interviews, interview),
    redEnvelopeMoney: interview.packet,
    workPlaceLng: interview.place.lon,
    workPlaceLat: interview.place.lat,
    workPlaceName: interview.place.name,
    workPlaceAddress: interview.place.address,
    redId: interview.packet > 0 ? interview.id : null,
    jobSeekerId: interview.jobSeekerId,
    hxId: jobSeeker?.hxUname,
  };
}

/** A row of the recruiter's calendar. */
export function calendarRow(interviews: Interviews, me: Caller, interview: Interview) {
  const { market } = interviews;
  const jobSeeker = market.account(interview.jobSeekerId);
  return {
    interviewRecordId: interview.id,
    interviewTime: moment(interview.from),
    interviewStatus: interviews.status(interview),
    postName: market.post(interview.positionId).title,
    nickName: jobSeeker?.nickName,
    phone: phoneFor(interviews, Dignity.recruiter, interview),
    avatar: jobSeeker?.jobSeeker?.avatar,
    chatSessionId: interview.chatId,
    publishPostId: interview.positionId,
    userId: interview.jobSeekerId,
    hxId: jobSeeker?.hxUname,
    resultType: interview.result,
    inappropriate: own(market.marks(me.account.id).unsuitable.talents, interview.jobSeekerId) !== undefined,
  };
}

/** A red envelope. The place is missing if the interview was deleted. */
export type Envelope = Pick<Interview, "id" | "positionId" | "invitedAt" | "from" | "to" | "packet"> &
  Partial<Pick<Interview, "place" | "absence" | "cancelled">> & { signIn: number };

export function redEnvelopeRow(market: Market, me: Caller, envelope: Envelope) {
  const { id, positionId, invitedAt, place, packet, signIn, absence } = envelope;
  return {
    ...postOut(market, market.post(positionId), me),
    createTime: stamp(invitedAt),
    interviewRecordId: id,
    ...timesOf(envelope),
    latitude: place ? Number(place.lat) : null,
    longitude: place ? Number(place.lon) : null,
    redPacket: 1,
    packetMoney: packet,
    signStatus: signIn,
    wasAbsent: absence === "found",
    wasMoved: wasMoved(envelope),
  };
}

export function offerOut(interviews: Interviews, me: Caller, offer: Offer) {
  const interview = interviews.mine(me, offer.interviewId);
  return {
    chatSessionId: offer.chatId,
    offerStatus: interviews.offerStatus(offer),
    positionId: interview.positionId,
    positionName: offer.title ?? interviews.market.post(interview.positionId).title,
    createTime: stamp(offer.at),
    ...sidesOf(interviews, me, interview),
  };
}

import { anyText, bool, id, int, record, sometimes } from "@/core/record";
import { listOf, recordOf } from "../fields";
import { PostInfosModel } from "../post_list_model";
import { ChatSendLocationModel } from "../recruit_talent/company_address_self_list_model";

export class InterviewRecordModelInterviewRecordResult extends record({
  askResult: int, // 0 until the job seeker has asked for the result
  cancelReason: sometimes(anyText),
  changes: anyText, // what is different since the job seeker had agreed, until they answer
  contactId: id,
  contactName: anyText,
  contactPhone: anyText,
  interviewEndTime: anyText,
  interviewRecordId: id,
  interviewStatus: int, // InterviewStatus
  interviewTime: anyText,
  isOneOfSeveral: bool, // red envelopes for the same visit, of which one is paid
  movedTo: id, // of one that was called off for another hour
  invitedAt: int, // when these terms were sent, which an answer names
  jobSeekerId: id,
  hasPromised: bool, // the job seeker had said yes before it was too late to come
  keepsPacket: bool, // whoever is there earns it without an answer, as they had accepted before the hour was changed
  mayAdmit: bool, // the recruiter can say that they are there without an answer, as soon as they could sign in
  noShow: int, // `ReviewStatus` of the complaint that nobody came
  positionId: id,
  positionMaxSalary: int,
  positionMinSalary: int,
  positionName: anyText,
  recruiterId: id,
  redEnvelopeCount: int, // yuan
  redEnvelopeType: int,
  resultType: int, // 0 still considered, 1 passed, 2 not passed; nothing until it was given
  signInType: int, // `SignInType`
  workPlaceAddress: anyText,
  workPlaceLat: anyText,
  workPlaceLng: anyText,
  workPlaceName: anyText,
  workPlaceNow: recordOf(() => ChatSendLocationModel), // the company's address there, if that has changed since; for recruiters
}) {
  /** Who comes earns a red envelope. */
  get hasPacket(): boolean {
    return this.redEnvelopeType === 1;
  }

  /** Why less may come than each of them says. */
  get packetNote(): string | undefined {
    return this.isOneOfSeveral ? "同一次面试只发放一个红包" : undefined;
  }

  /** Where it is, down to the door. */
  get address(): string {
    return (this.workPlaceName ?? "") + (this.workPlaceAddress ?? "");
  }
}

export class InterviewRecordModelJobSeekerInfoResult extends record({
  jobSeekerAvatar: anyText,
  jobSeekerHxUsername: anyText,
  jobSeekerId: id,
  jobSeekerName: anyText,
  jobSeekerPhone: anyText,
  resumeId: id,
}) {}

export class InterviewRecordModelRecruiterInfoResult extends record({
  companyLogo: anyText,
  companyName: anyText,
  companyShortName: anyText,
  recruiterAvatar: anyText,
  recruiterHxUsername: anyText,
  recruiterId: id,
  recruiterName: anyText,
  recruiterPhone: anyText,
  recruiterPosition: anyText,
}) {}

/** One interview with both sides. */
export class InterviewRecordModel extends record({
  chatSessionId: id,
  complaintNum: int,
  whyOver: anyText, // says why nothing more comes from the other one
  interviewRecordResult: recordOf(() => InterviewRecordModelInterviewRecordResult),
  jobSeekerInfoResult: recordOf(() => InterviewRecordModelJobSeekerInfoResult),
  recruiterInfoResult: recordOf(() => InterviewRecordModelRecruiterInfoResult),
}) {}

/** The same two sides of an offer. */
export {
  InterviewRecordModelJobSeekerInfoResult as OfferSeekerInfoModel,
  InterviewRecordModelRecruiterInfoResult as OfferRecruiterInfoModel,
};

export class OfferRecordModel extends record({
  chatSessionId: id,
  jobSeekerInfoResult: recordOf(() => InterviewRecordModelJobSeekerInfoResult),
  offerStatus: int, // 0 waits for the job seeker, 1 accepted, 2 refused, 3 lapsed, or ended when its recruiter had gone
  positionId: id,
  positionName: anyText,
  createTime: anyText,
  recruiterInfoResult: recordOf(() => InterviewRecordModelRecruiterInfoResult),
}) {}

/** An interview in the job seeker's lists. */
export class InterviewRecordItem extends record({
  interviewRecordId: id,
  interviewTime: anyText,
  interviewEndTime: anyText,
  title: anyText,
  moneyType: int, // 1 negotiable
  lowestMoney: int,
  maximumMoney: int,
  moneyMonth: int,
  type: int, // 1 part-time
  settlementUnit: int,
  interviewStatus: int,
  canStillSignIn: bool, // and earn the red envelope, though the recruiter has ended it
  changes: anyText, // as above
  companyName: anyText,
  companyLogo: anyText,
  corporationId: id,
}) {}

export class InterviewRecords extends record({
  current: int,
  pages: int,
  records: listOf(() => InterviewRecordItem),
  size: int,
  total: int,
}) {}

/** What a job seeker has done with posts, numbered as the server does. */
export enum JobSeekerJobRecordTab {
  WATCHED,
  CHATED,
  EXCHANGE_RESUME,
  EXCHANGE_WECHAT,
  EXCHANGE_PHONE,
  INTERVIEW,
}

export class JobSeekerRecordModel extends record({
  interviewRecords: sometimes(recordOf(() => InterviewRecords)),
  postInfos: sometimes(recordOf(() => PostInfosModel)),
}) {}

/** Whom a job seeker asks for at the interview. */
export class RecruitInterviewContactModel extends record({
  contactsId: id,
  userId: id,
  name: anyText,
  phone: anyText,
  defaultd: int,
  deleted: int,
  createTime: anyText,
  updateTime: anyText,
}) {}

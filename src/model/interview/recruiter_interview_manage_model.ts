import { anyText, bool, decimal, id, int, record } from "@/core/record";
import { listOf, recordOf } from "../fields";

/** An interview in the recruiter's lists. */
export class RecruiterInterviewManageModelData extends record({
  interviewRecordId: id,
  interviewTime: anyText,
  interviewEndTime: anyText,
  jobSeekerName: anyText,
  who: anyText, // tells them from others of that name whom the recruiter has met
  jobSeekerAvatar: anyText,
  recruiterName: anyText,
  title: anyText,
  moneyType: int, // `MoneyType`
  lowestMoney: int,
  maximumMoney: int,
  moneyMonth: int,
  type: int, // `PostType`
  settlementUnit: int,
  interviewStatus: int, // InterviewStatus
  interviewResult: int, // 0 still considered, 1 passed, 2 not passed
  signInStatus: int, // `SignInType`
  signInConfirmStatus: int,
  mayVouch: bool, // as soon as its job seeker can sign in
  mayAdmit: bool, // the same of who hasn't answered
  keepsPacket: bool, // and they earn the red envelope, as they had accepted before the hour was changed
  noShow: int, // `ReviewStatus` of the complaint that nobody came
  redEnvelopeMoney: int,
  workPlaceLng: anyText,
  workPlaceLat: anyText,
  workPlaceName: anyText,
  workPlaceAddress: anyText,
  redId: id,
  jobSeekerId: id,
  hxId: anyText,
}) {}

export class RecruiterInterviewManageModel extends record({
  toFeedbackCount: int,
  feedbackCount: int,
  signInRedEnvelopeCount: int,
  dataList: listOf(() => RecruiterInterviewManageModelData),
}) {}

/** An interview of one day. */
export class RecruiterInterviewScheduleModelRecord extends record({
  interviewRecordId: id,
  interviewTime: anyText,
  interviewStatus: int,
  postName: anyText,
  nickName: anyText,
  phone: anyText,
  avatar: anyText,
  chatSessionId: id,
  publishPostId: id,
  userId: id,
  hxId: anyText,
  resultType: int,
  inappropriate: bool,
}) {}

export class RecruiterInterviewScheduleModel extends record({
  records: listOf(() => RecruiterInterviewScheduleModelRecord),
  total: int,
  size: int,
  current: int,
  pages: int,
}) {}

/** A day with interviews. */
export class RecruiterInterviewCountModel extends record({ year: int, month: int, day: int }) {}

/** A post whose interview pays who comes. */
export class JobRedEnvelopeModelPostInfoListRecords extends record({
  avatar: anyText,
  belonger: id,
  corporationName: anyText,
  createTime: anyText,
  experience: int,
  financeStage: int,
  id,
  interviewRecordId: id,
  interviewEndTime: anyText,
  interviewTime: anyText,
  latitude: decimal,
  longitude: decimal,
  lowestMoney: int,
  maximumMoney: int,
  moneyType: int,
  monthMoney: int,
  outName: anyText,
  outPost: anyText,
  packetMoney: int, // yuan
  redPacket: int,
  scale: int,
  settlementUnit: int,
  signStatus: int, // `SignIn`
  wasAbsent: bool, // they had signed in maybe, but did not come: it is the company's again
  wasMoved: bool, // called off for another hour
  tag: anyText,
  title: anyText,
  type: int,
  urgent: int,
  province: anyText,
  city: anyText,
}) {}

export class JobRedEnvelopeModelPostInfoList extends record({
  current: int,
  pages: int,
  size: int,
  total: int,
  records: listOf(() => JobRedEnvelopeModelPostInfoListRecords),
}) {}

export class JobRedEnvelopeModel extends record({
  totalWithdrawalAmount: int, // yuan that have arrived
  comingAmount: int, // confirmed, and on their way
  postInfoList: recordOf(() => JobRedEnvelopeModelPostInfoList),
}) {}

/** What somebody who has signed in gets once that is confirmed, in yuan. */
export class SignedInModel extends record({ packetMoney: int }) {}

/** A talent whom the recruiter has blocked. */
export class BlockTalentResultModel extends record({
  blockId: id,
  jobSeekerId: id,
  jobSeekerName: anyText,
  jobSeekerAvatar: anyText,
  hxUserId: anyText,
}) {}

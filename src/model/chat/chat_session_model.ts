import { anyText, bool, id, int, record } from "@/core/record";
import { recordOf } from "../fields";

/** The interview that a chat's invitation is about. */
export class ChatSessionStatusInterviewDetailsModel extends record({
  corporationName: anyText,
  interviewEndTime: anyText,
  interviewRecordId: id,
  interviewTime: anyText,
  logo: anyText,
  lowestMoney: anyText,
  maximumMoney: anyText,
  moneyType: int,
  type: int, // 1 part-time
  settlementUnit: int,
  outName: anyText,
  outPost: anyText,
  postName: anyText,
}) {}

/** How far two people have come in their chat. */
export class ChatSessionStatusModel extends record({
  collectStatus: int,
  exchangePhoneStatus: int, // 0 none, 2 exchanged
  exchangeWechatStatus: int,
  inappropriateTalent: int,
  interviewChanges: anyText, // what is different since the job seeker had agreed, until they answer
  interviewDetails: recordOf(() => ChatSessionStatusInterviewDetailsModel),
  interviewRecordId: id,
  interviewResult: int, // nothing until one was sent
  interviewStatus: int, // InterviewStatus
  isHeld: bool, // an interview for the same post: then comes an offer
  offerRecordId: id,
  offerStatus: int, // 0 not sent yet
  who: anyText, // tells the job seeker from others of their name whom the recruiter has met
  resumeStatus: int, // 2 once an attachment resume was received
  resumeFileUrl: anyText,
  whyOver: anyText, // says why nothing more can be sent
  whyUnanswered: anyText, // says why no answer may come
  company: anyText, // for which the recruiter talks
  formerCompany: anyText, // for which the recruiter had talked, and no longer does
}) {}

/** What the server answers to a message. */
export class ChatSendCallBackModel extends record({
  msgId: anyText,
  chatSessionId: anyText,
  hxMsgId: anyText, // the id under which everybody knows it
  offerRecordId: anyText,
  isAgreed: bool, // of an invitation: they have said yes to all of it
}) {}

/** How to reach the other side, as far as that was exchanged. */
export class ChatUserInfoModel extends record({ dignity: anyText, name: anyText, phone: anyText, wechat: anyText }) {}

/** A phrase that somebody keeps for their chats. */
export class ChatUsualMsgModel extends record({
  content: anyText,
  createBy: id,
  createTime: anyText,
  deleted: int,
  updateBy: id,
  updateTime: anyText,
  usualMsgId: id,
}) {}

/** A resume as a file. */
export class ChatResumeModel extends record({
  id,
  userName: anyText,
  userId: id,
  type: int,
  url: anyText,
  fileName: anyText,
  size: anyText, // bytes
  createTime: anyText,
  updateTime: anyText,
  createBy: id,
  updateBy: id,
}) {
  get customSize(): string {
    return `${Math.round(Number(this.size ?? 0) / 1024) || 0} KB`;
  }
}

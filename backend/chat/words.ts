import type { Dignity } from "../account/world.ts";
import type { Message } from "./world.ts";

type Words = string | [mine: string, theirs: string];

/**
 * What the lists say of a custom event: to everybody the same, or to who said it and to who heard it. One that no
 * chat shows can't be said: it would count as unread, and nobody would find it.
 */
const EVENTS: Record<string, Words> = {
  greet_job_info: ["您发起了沟通", "对方发起了沟通"],
  exchange_phone_initiator: ["请求交换电话已发送", "我想要和您交换联系方式，您是否同意?"],
  exchange_phone_agree: ["您同意了交换电话给对方", "对方同意了与您交换电话"],
  exchange_phone_refuse: ["您拒绝了交换电话给对方", "对方拒绝了您的交换电话请求"],
  exchange_wechat_initiator: ["请求交换微信已发送", "我想要和您交换微信，您是否同意？"],
  exchange_wechat_agree: ["您同意了交换微信给对方", "对方同意了与您交换微信"],
  exchange_wechat_refuse: ["您拒绝了交换微信给对方", "对方拒绝了您的交换微信请求"],
  request_resume_initiator: ["求附件简历的请求已发送", "我想要一份您的附件简历，您是否同意?"],
  request_resume_agree: ["同意了请求简历", "对方向您发送了附件简历"],
  request_resume_refuse: ["您拒绝向对方发送附件简历", "对方拒绝向您发送附件简历"],
  send_resume_initiator: ["发附件简历的请求已发送", "我想发送附件简历给您，您是否同意?"],
  send_resume_agree: ["您接收了对方的附件简历", "对方查看了你的简历"],
  send_resume_refuse: ["您已经拒绝对方的发送请求", "对方拒绝了您的简历"],
  interview_initiator: ["您已经向对方发起了面试", "向你发来面试邀请，等待你的接受"],
  interview_agree: ["您接受了面试邀请", "对方接受了面试邀请"],
  interview_refuse: ["您拒绝了面试邀请", "对方拒绝了面试邀请"],
  interview_cancel: ["您取消了面试", "对方取消了面试"],
  interview_sign_in: ["您已到达面试现场", "对方已到达面试现场"],
  interview_request_result: ["您询问了面试结果", "对方询问了面试结果"],
  interview_send_result: ["您发送了面试结果", "对方发送了面试结果"],
  offer_initiator: ["您向对方发了Offer", "向你发来重要邀约，等待你的接受"],
  offer_agree: ["您接受了录用邀约", "对方接受了录用邀约"],
  offer_refuse: ["您拒绝了录用邀约", "对方拒绝了录用邀约"],
  card_work_address: "[工作地点]",
  change_job: ["您更换了沟通的职位", "对方更换了沟通的职位"],
  send_call_initiator: "[语音通话]",
  send_call_accept: "[语音通话]",
  send_call_refuse: ["[语音通话] 已拒绝", "[语音通话] 对方已拒绝"],
  send_call_cancel: ["[语音通话] 已取消", "[语音通话] 对方已取消"],
  send_call_unaccept: "[语音通话] 无人接听",
  send_call_over: "[语音通话] 通话结束",
};

/** Why an interview is called off whose recruiter has left, or may no longer recruit; or was closed out. */
export const CALLED_OFF = { left: "招聘者已不再负责招聘", closed: "招聘者账号已被封禁" };

export const isEvent = (name: string) => Object.hasOwn(EVENTS, name);

/** A message in one line, as the lists show it to one of the two. */
export function inWords({ type, body, by }: Message, reader: Dignity): string {
  if (type === "img") return "[图片]";
  if (type === "audio") return "[语音]";
  if (type === "txt") return String(body.msg);
  // Said in their name, though they have not done it.
  if (Object.values(CALLED_OFF).includes(Object(body.customExts).interviewCancelReason)) return "面试已取消";
  const words = EVENTS[String(body.customEvent)] ?? "";
  return typeof words === "string" ? words : words[by === reader ? 0 : 1];
}

/** What a list marks a message with: 2 phone, 3 WeChat, 4 interview, 5 offer, 6 resume. */
const MARKS: [event: RegExp, status: number][] = [
  [/^exchange_phone/, 2],
  [/^exchange_wechat/, 3],
  [/^interview/, 4],
  [/^offer/, 5],
  [/resume/, 6],
];

export const markOf = ({ body }: Message): number | null =>
  MARKS.find(([event]) => event.test(String(body.customEvent)))?.[1] ?? null;

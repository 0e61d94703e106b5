import type { SaidEvent } from "../../src/shared/chat_custom_event_type.ts";
import { own } from "../kit.ts";
import type { Figure } from "../statistics/world.ts";

type EventName = `${SaidEvent}`;

/** What a list marks a message with. */
const Mark = { phone: 2, wechat: 3, interview: 4, offer: 5, resume: 6 } as const;

export interface MessageKind {
  /** What the lists of chats say of it: to everybody the same, or to who said it and to who heard it. */
  words: string | readonly [mine: string, theirs: string];
  mark?: (typeof Mark)[keyof typeof Mark];
  /** A request, and what it asks for. One of the two events answers it; without them a text does, which the app's row has. */
  asks?: { what: string; agree?: EventName; refuse?: EventName };
  /**
   * It answers, goes on with or ends what is there already: it also reaches who has blocked its sender. Whoever says nothing but
   * "refuses" has not answered: the other one may not yet call them, or write on and on.
   */
  goesOn?: true | "refuses";
  /** And one of the two may have gone: who comes to an interview has earned their red envelope, and a call has an end. */
  outlasts?: true;
  /** The other one was there: it is nothing new to them. */
  isKnown?: true;
  /** A signal between two phones, which is no part of what was said. */
  isSignal?: true;
  /** What it adds to in the statistics. */
  counts?: Figure;
}

/** Those of the chat itself: `chat/events.ts` does their work when they are said. */
export const chatKinds = {
  greet_job_info: { words: ["您发起了沟通", "对方发起了沟通"] },
  change_job: { words: ["您更换了沟通的职位", "对方更换了沟通的职位"] },
  card_work_address: { words: "[工作地点]", asks: { what: "工作地点" } },

  exchange_phone_initiator: {
    mark: Mark.phone,
    words: ["请求交换电话已发送", "我想要和您交换联系方式，您是否同意?"],
    asks: { what: "交换电话", agree: "exchange_phone_agree", refuse: "exchange_phone_refuse" },
  },
  exchange_phone_agree: {
    mark: Mark.phone,
    words: ["您同意了交换电话给对方", "对方同意了与您交换电话"],
    goesOn: true,
    counts: "exchangePhone",
  },
  exchange_phone_refuse: {
    mark: Mark.phone,
    words: ["您拒绝了交换电话给对方", "对方拒绝了您的交换电话请求"],
    goesOn: "refuses",
  },

  exchange_wechat_initiator: {
    mark: Mark.wechat,
    words: ["请求交换微信已发送", "我想要和您交换微信，您是否同意？"],
    asks: { what: "交换微信", agree: "exchange_wechat_agree", refuse: "exchange_wechat_refuse" },
  },
  exchange_wechat_agree: {
    mark: Mark.wechat,
    words: ["您同意了交换微信给对方", "对方同意了与您交换微信"],
    goesOn: true,
    counts: "exchangeWechat",
  },
  exchange_wechat_refuse: {
    mark: Mark.wechat,
    words: ["您拒绝了交换微信给对方", "对方拒绝了您的交换微信请求"],
    goesOn: "refuses",
  },

  request_resume_initiator: {
    mark: Mark.resume,
    words: ["求附件简历的请求已发送", "我想要一份您的附件简历，您是否同意?"],
    asks: { what: "附件简历", agree: "request_resume_agree", refuse: "request_resume_refuse" },
  },
  request_resume_agree: {
    mark: Mark.resume,
    words: ["同意了请求简历", "对方向您发送了附件简历"],
    goesOn: true,
    counts: "getResume",
  },
  request_resume_refuse: {
    mark: Mark.resume,
    words: ["您拒绝向对方发送附件简历", "对方暂未发送附件简历"],
    goesOn: "refuses",
  },

  send_resume_initiator: {
    mark: Mark.resume,
    words: ["发附件简历的请求已发送", "我想发送附件简历给您，您是否同意?"],
    asks: { what: "附件简历", agree: "send_resume_agree", refuse: "send_resume_refuse" },
  },
  send_resume_agree: {
    mark: Mark.resume,
    words: ["您接收了对方的附件简历", "对方查看了你的简历"],
    goesOn: true,
    counts: "getResume",
  },
  send_resume_refuse: {
    mark: Mark.resume,
    words: ["您已经拒绝对方的发送请求", "对方拒绝了您的简历"],
    goesOn: "refuses",
  },

  send_call_initiator: { words: "[语音通话]", isSignal: true },
  send_call_accept: { words: "[语音通话]", goesOn: true, isSignal: true },
  send_call_refuse: { words: ["[语音通话] 已拒绝", "[语音通话] 对方已拒绝"], goesOn: "refuses", outlasts: true },
  send_call_cancel: { words: ["[语音通话] 已取消", "[语音通话] 对方已取消"], goesOn: true, outlasts: true },
  send_call_unaccept: { words: "[语音通话] 无人接听", goesOn: true, outlasts: true },
  send_call_over: { words: "[语音通话] 通话结束", goesOn: true, outlasts: true, isKnown: true },
  send_call_failed: { words: "[语音通话] 网络原因未接通", goesOn: true, outlasts: true, isKnown: true },
} as const satisfies Partial<Record<EventName, MessageKind>>;

/** Those that move an interview or an offer: `interviews/chat_events.ts` does their work. */
const interviewKinds = {
  interview_initiator: {
    mark: Mark.interview,
    words: ["您已经向对方发起了面试", "向你发来面试邀请，等待你的接受"],
    counts: "interviewInvitation",
  },
  interview_agree: {
    mark: Mark.interview,
    words: ["您接受了面试邀请", "对方接受了面试邀请"],
    goesOn: true,
    counts: "interviewAgree",
  },
  interview_refuse: { mark: Mark.interview, words: ["您拒绝了面试邀请", "对方拒绝了面试邀请"], goesOn: "refuses" },
  interview_cancel: { mark: Mark.interview, words: ["您取消了面试", "对方取消了面试"], goesOn: true },
  interview_sign_in: {
    mark: Mark.interview,
    words: ["您已到达面试现场", "对方已到达面试现场"],
    goesOn: true,
    outlasts: true,
  },
  interview_vouch: {
    mark: Mark.interview,
    words: ["您确认了对方到达面试现场", "对方确认您已到达面试现场"],
    goesOn: true,
    outlasts: true,
  },
  interview_request_result: { mark: Mark.interview, words: ["您询问了面试结果", "对方询问了面试结果"] },
  interview_send_result: { mark: Mark.interview, words: ["您发送了面试结果", "对方发送了面试结果"], goesOn: true },

  offer_initiator: { mark: Mark.offer, words: ["您向对方发了Offer", "向你发来重要邀约，等待你的接受"] },
  offer_agree: { mark: Mark.offer, words: ["您接受了录用邀约", "对方接受了录用邀约"], goesOn: true },
  offer_refuse: { mark: Mark.offer, words: ["您拒绝了录用邀约", "对方拒绝了录用邀约"], goesOn: "refuses" },
} as const satisfies Partial<Record<EventName, MessageKind>>;

/** All that the back end knows of what is said in a chat beside texts, pictures and recordings: one row for each kind. */
export const messageKinds: Record<EventName, MessageKind> = { ...chatKinds, ...interviewKinds };

export type ChatKind = keyof typeof chatKinds;
export type InterviewKind = keyof typeof interviewKinds;

/** What is known of a message by its event; nothing of one without, such as a text. */
export const kindOf = (event: unknown): Partial<MessageKind> => own(messageKinds, String(event)) ?? {};

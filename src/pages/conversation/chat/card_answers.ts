import { ChatCustomEventType as Event } from "@/model/chat/chat_custom_event_type";

/** What whoever asks or agrees must have to give, and is told while they don't. */
export const needs = { phone: "请先绑定手机号", wechat: "请先绑定微信" };

export interface Answer {
  /** Another message than an event: what is said instead. */
  text?: string;
  event?: Event;
  needs?: keyof typeof needs;
  /** What goes along: nothing, a file that the user chooses, or what the request brought. */
  brings?: "resume" | "the same";
}

interface Answers {
  agree: Answer;
  refuse: Answer;
  /** Each request hands over something of its own; one answer holds for all others of a kind. */
  isSingle?: boolean;
}

/** What is said to a request, by the request's own event: agreed to, and refused. */
export const cardAnswers: Partial<Record<Event, Answers>> = {
  [Event.exchangePhoneInitiator]: {
    agree: { event: Event.exchangePhoneAgree, needs: "phone" },
    refuse: { event: Event.exchangePhoneRefuse },
  },
  [Event.exchangeWechatInitiator]: {
    agree: { event: Event.exchangeWechatAgree, needs: "wechat" },
    refuse: { event: Event.exchangeWechatRefuse },
  },
  [Event.requestResumeInitiator]: {
    agree: { event: Event.requestResumeAgree, brings: "resume" },
    refuse: { event: Event.requestResumeRefuse },
  },
  [Event.sendResumeInitiator]: {
    agree: { event: Event.sendResumeAgree, brings: "the same" },
    refuse: { event: Event.sendResumeRefuse },
    isSingle: true,
  },
  [Event.cardWorkAddress]: {
    agree: { text: "工作地点我可以接受。" },
    refuse: { text: "暂不考虑此工作地点。" },
  },
};

/** The request that an event answers, and how. */
export function answeredBy(event: string | null): { request: string; isAgreed: boolean } | null {
  for (const [request, { agree, refuse }] of Object.entries(cardAnswers)) {
    if (event && (event === agree.event || event === refuse.event)) return { request, isAgreed: event === agree.event };
  }
  return null;
}

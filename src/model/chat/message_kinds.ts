import { ChatCustomEventType as Event, type SaidEvent } from "@/shared/chat_custom_event_type";

/** A line about what has happened, or one of the cells in the chat's `cells`, by its name and with what it needs. */
export type Look =
  | string
  | { cell: "ChatListJobView" | "ChatListLocationView" | "PhoneCard" | "WechatCard" | "ResumeCard" }
  | { cell: "ExchangedCard"; text: string; card: "PhoneCard" | "WechatCard" }
  | { cell: "RequestCard"; icon: "contact" | "wechat"; title: string }
  | { cell: "InvitationCard"; what: string; button: string; opens: Opened }
  | { cell: "StepView"; icon: "yes" | "no" | "place" | "question" | "result"; text: string; opens: Opened }
  | { cell: "CallView"; text: string };

/** What a tap on a message opens. */
export type Opened = "interview" | "result" | "offer";

export interface Answer {
  event?: Event;
  /** What is said instead, where no event answers. */
  text?: string;
  /** What whoever gives this answer must have. */
  needs?: "phone" | "wechat";
  /** What goes along: nothing, a file that the user chooses, or what the request brought. */
  brings?: "resume" | "the same";
}

export type MessageKind = (Shown | Signal) & {
  /** What a job seeker sees instead, whoever has sent it. */
  shownToJobSeeker?: Look;
  /** Who looks at a call or at interviews follows these. */
  about?: "call" | "interview";
  /** Of a request: what the other side can say to it. */
  answers?: {
    agree: Answer;
    refuse: Answer;
    /** Each request hands over something of its own; one answer holds for all others of a kind. */
    isSingle?: true;
  };
};

interface Shown {
  /** To everybody the same, or to who has sent it and to the other side. */
  shown: Look | readonly [mine: Look, theirs: Look];
  isHidden?: undefined;
}

/** Between two phones, and no part of what was said. */
interface Signal {
  isHidden: true;
  shown?: undefined;
}

type Icon<Cell> = Extract<Look, { cell: Cell; icon: unknown }>["icon"];
const request = (icon: Icon<"RequestCard">, title: string): Look => ({ cell: "RequestCard", icon, title });
const step = (icon: Icon<"StepView">, text: string, opens: Opened = "interview"): Look => ({
  cell: "StepView",
  icon,
  text,
  opens,
});
const call = (text: string): Look => ({ cell: "CallView", text });

/** All that the app knows of what is said in a chat beside texts, pictures and recordings: one row for each kind. */
export const messageKinds: Record<SaidEvent, MessageKind> = {
  [Event.greetJobInfo]: { shown: { cell: "ChatListJobView" } },
  [Event.changeJob]: {
    shown: ["您更换了与该牛人沟通的职位", "该牛人更换了您沟通的职位"],
    shownToJobSeeker: { cell: "ChatListJobView" },
  },
  [Event.cardWorkAddress]: {
    shown: { cell: "ChatListLocationView" },
    answers: { agree: { text: "工作地点我可以接受。" }, refuse: { text: "暂不考虑此工作地点。" } },
  },

  [Event.exchangePhoneInitiator]: {
    shown: ["请求交换电话已发送", request("contact", "我想要和您交换联系方式，您是否同意?")],
    answers: {
      agree: { event: Event.exchangePhoneAgree, needs: "phone" },
      refuse: { event: Event.exchangePhoneRefuse },
    },
  },
  [Event.exchangePhoneAgree]: {
    shown: [{ cell: "ExchangedCard", text: "您同意了交换电话给对方", card: "PhoneCard" }, { cell: "PhoneCard" }],
  },
  [Event.exchangePhoneRefuse]: { shown: ["您拒绝了交换电话给对方", "对方拒绝了您的交换电话请求"] },

  [Event.exchangeWechatInitiator]: {
    shown: ["请求交换微信已发送", request("wechat", "我想要和您交换微信，您是否同意？")],
    answers: {
      agree: { event: Event.exchangeWechatAgree, needs: "wechat" },
      refuse: { event: Event.exchangeWechatRefuse },
    },
  },
  [Event.exchangeWechatAgree]: {
    shown: [{ cell: "ExchangedCard", text: "您同意了交换微信给对方", card: "WechatCard" }, { cell: "WechatCard" }],
  },
  [Event.exchangeWechatRefuse]: { shown: ["您拒绝了交换微信给对方", "对方拒绝了您的交换微信请求"] },

  [Event.requestResumeInitiator]: {
    shown: ["求附件简历的请求已发送", request("contact", "我想要一份您的附件简历，您是否同意?")],
    answers: {
      agree: { event: Event.requestResumeAgree, brings: "resume" },
      refuse: { event: Event.requestResumeRefuse },
    },
  },
  [Event.requestResumeAgree]: { shown: ["同意了请求简历", { cell: "ResumeCard" }] },
  [Event.requestResumeRefuse]: { shown: ["您拒绝向对方发送附件简历", "对方暂未发送附件简历"] },

  [Event.sendResumeInitiator]: {
    shown: ["发附件简历的请求已发送", request("contact", "我想发送附件简历给您，您是否同意?")],
    answers: {
      agree: { event: Event.sendResumeAgree, brings: "the same" },
      refuse: { event: Event.sendResumeRefuse },
      isSingle: true,
    },
  },
  [Event.sendResumeAgree]: { shown: [{ cell: "ResumeCard" }, "对方查看了你的简历"] },
  [Event.sendResumeRefuse]: { shown: ["您已经拒绝对方的发送请求", "对方拒绝了您的简历"] },

  [Event.interviewInitiator]: {
    shown: [
      "您已经向对方发起了面试",
      { cell: "InvitationCard", what: "面试邀请", button: "查看详情", opens: "interview" },
    ],
    about: "interview",
  },
  [Event.interviewAgree]: { shown: step("yes", "接受了面试邀请"), about: "interview" },
  [Event.interviewRefuse]: { shown: step("no", "拒绝面试申请"), about: "interview" },
  [Event.interviewCancel]: { shown: step("no", "取消了面试"), about: "interview" },
  [Event.interviewSignIn]: { shown: step("place", "到达面试现场"), about: "interview" },
  [Event.interviewVouch]: {
    shown: [step("place", "已确认对方到达面试现场"), step("place", "已确认您到达面试现场")],
    about: "interview",
  },
  [Event.interviewRequestResult]: { shown: step("question", "询问了面试结果"), about: "interview" },
  [Event.interviewSendResult]: { shown: step("result", "发送了面试结果", "result"), about: "interview" },

  [Event.offerInitiator]: {
    shown: ["您向对方发了Offer", { cell: "InvitationCard", what: "重要邀约", button: "立即查看", opens: "offer" }],
  },
  [Event.offerAgree]: { shown: step("yes", "录用邀约已接受", "offer") },
  [Event.offerRefuse]: { shown: step("no", "录用邀约已拒绝", "offer") },

  [Event.sendCallInitiator]: { isHidden: true, about: "call" },
  [Event.sendCallAccept]: { isHidden: true, about: "call" },
  [Event.sendCallRefuse]: { shown: call("已拒绝"), about: "call" },
  [Event.sendCallCancel]: { shown: [call("已取消"), call("对方已取消")], about: "call" },
  [Event.sendCallUnaccept]: { shown: call("无人接听"), about: "call" },
  [Event.sendCallOver]: { shown: call("通话已结束"), about: "call" },
  [Event.sendCallFailed]: { shown: call("网络原因未接通"), about: "call" },
};

/** What is known of a message by its event, if it has one. */
export const kindOf = (event: unknown): MessageKind | undefined => messageKinds[event as SaidEvent];

/** Whether it is the job seeker's answer to an offer. */
export const answersOffer = ({ customEvent }: { customEvent?: unknown }): boolean =>
  customEvent === Event.offerAgree || customEvent === Event.offerRefuse;

export const hiddenEvents: readonly string[] = Object.values(Event).filter((event) => kindOf(event)?.isHidden);

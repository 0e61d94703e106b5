import { CircleCheck, CircleQuestionMark, CircleX, ClipboardCheck, MapPin } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ComponentType } from "react";
import { idIn } from "@/core/json";
import { useLogic } from "@/core/navigator_view";
import { ChatCustomEventType as Event } from "@/model/chat/chat_custom_event_type";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatSendController } from "../chat_send_controller";
import { EmojiText } from "../input/emoji";
import {
  contactIcon,
  exchanged,
  invitation,
  type Open,
  PhoneCard,
  ResumeCard,
  request,
  WechatCard,
  wechatIcon,
} from "./cards";
import { type CellProps, ChatListHintView, SaidInBubble } from "./cell";
import { ChatListImgView } from "./chat_list_img_view";
import { ChatListJobView } from "./chat_list_job_view";
import { ChatListLocationView } from "./chat_list_location_view";
import { call, status } from "./chat_list_status_view";
import { ChatListVoiceView } from "./chat_list_voice_view";

const ChatListTextView = ({ message }: CellProps) => (
  <SaidInBubble message={message}>
    <EmojiText text={message.text ?? ""} />
  </SaidInBubble>
);

const toInterview: Open = ({ customExtsModel }, chat) =>
  chat.toInterviewDetailPage(idIn(customExtsModel.interviewRecordId));
const toResult: Open = ({ customExtsModel }, chat) =>
  void chat.showInterviewResult.run(idIn(customExtsModel.interviewRecordId));
const toOffer: Open = ({ customExtsModel }) => void AppNavigator.toChatOfferDetail(customExtsModel.offerRecordId ?? "");

/** A line of text, or a cell. */
type Shown = string | ComponentType<CellProps>;
/** To who has sent the message, and to the other side. */
type Sides = readonly [mine: Shown, theirs: Shown];

/** Nobody says the first four, and the others are for phones alone. */
type Unseen =
  | Event.greetResumeInfo
  | Event.cardExchangePhone
  | Event.cardExchangeWechat
  | Event.cardResume
  | Event.sendCallInitiator
  | Event.sendCallAccept;
type Kind = "txt" | "img" | "audio" | "loc" | Exclude<Event, Unseen>;

/** How each kind of message is shown. */
const looks: Record<Kind, Shown | Sides> = {
  txt: ChatListTextView,
  img: ChatListImgView,
  audio: ChatListVoiceView,
  loc: ChatListLocationView,

  [Event.greetJobInfo]: ChatListJobView,
  [Event.changeJob]: ["您更换了与该牛人沟通的职位", "该牛人更换了您沟通的职位"], // the job seeker sees the post itself
  [Event.cardWorkAddress]: ChatListLocationView,

  [Event.exchangePhoneInitiator]: ["请求交换电话已发送", request(contactIcon, "我想要和您交换联系方式，您是否同意?")],
  [Event.exchangePhoneAgree]: [exchanged("您同意了交换电话给对方", PhoneCard), PhoneCard],
  [Event.exchangePhoneRefuse]: ["您拒绝了交换电话给对方", "对方拒绝了您的交换电话请求"],

  [Event.exchangeWechatInitiator]: ["请求交换微信已发送", request(wechatIcon, "我想要和您交换微信，您是否同意？")],
  [Event.exchangeWechatAgree]: [exchanged("您同意了交换微信给对方", WechatCard), WechatCard],
  [Event.exchangeWechatRefuse]: ["您拒绝了交换微信给对方", "对方拒绝了您的交换微信请求"],

  [Event.requestResumeInitiator]: [
    "求附件简历的请求已发送",
    request(contactIcon, "我想要一份您的附件简历，您是否同意?"),
  ],
  [Event.requestResumeAgree]: ["同意了请求简历", ResumeCard],
  [Event.requestResumeRefuse]: ["您拒绝向对方发送附件简历", "对方拒绝向您发送附件简历"],

  [Event.sendResumeInitiator]: ["发附件简历的请求已发送", request(contactIcon, "我想发送附件简历给您，您是否同意?")],
  [Event.sendResumeAgree]: [ResumeCard, "对方查看了你的简历"],
  [Event.sendResumeRefuse]: ["您已经拒绝对方的发送请求", "对方拒绝了您的简历"],

  [Event.interviewInitiator]: ["您已经向对方发起了面试", invitation("面试邀请", "查看详情", toInterview)],
  [Event.interviewAgree]: status(CircleCheck, "接受了面试邀请", toInterview),
  [Event.interviewRefuse]: status(CircleX, "拒绝面试申请", toInterview),
  [Event.interviewCancel]: status(CircleX, "取消了面试", toInterview),
  [Event.interviewSignIn]: status(MapPin, "到达面试现场", toInterview),
  [Event.interviewRequestResult]: status(CircleQuestionMark, "询问了面试结果", toInterview),
  [Event.interviewSendResult]: status(ClipboardCheck, "发送了面试结果", toResult),

  [Event.offerInitiator]: ["您向对方发了Offer", invitation("重要邀约", "立即查看", toOffer)],
  [Event.offerAgree]: status(CircleCheck, "录用邀约已接受", toOffer),
  [Event.offerRefuse]: status(CircleX, "录用邀约已拒绝", toOffer),

  [Event.sendCallRefuse]: call("已拒绝"),
  [Event.sendCallCancel]: [call("已取消"), call("对方已取消")],
  [Event.sendCallUnaccept]: call("无人接听"),
  [Event.sendCallOver]: call("通话已结束"),
};

export const CellFor = observer(({ message }: CellProps) => {
  const { isJobSeeker, isMine } = useLogic(ChatSendController);
  const kind = (message.msgType === "custom" ? message.customEvent : message.msgType) as Kind;
  const look = kind === Event.changeJob && isJobSeeker ? ChatListJobView : looks[kind];
  const Shown = Array.isArray(look) ? (look as Sides)[isMine(message) ? 0 : 1] : (look as Shown | undefined);
  if (!Shown) return null;
  return typeof Shown === "string" ? (
    <ChatListHintView message={message}>{Shown}</ChatListHintView>
  ) : (
    <Shown message={message} />
  );
});

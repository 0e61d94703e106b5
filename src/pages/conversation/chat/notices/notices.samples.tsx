/*
 * Puts up a grid of buttons, each of which opens one of the chat's notices with made-up data, so
 * that they can be looked at without a chat or a backend.
 */
import { navigator } from "@/core/navigator";
import { ChatSessionStatusInterviewDetailsModel } from "@/model/chat/chat_session_model";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChatInterviewAlert, ChatOfferAlert } from "./chat_invitations";
import { showInterviewResult } from "./interview_results";

export const title = "聊天中的通知";

/**
 * Used by both samples of the interview alert, which differ only in whether `changes` is given.
 */
const interview = new ChatSessionStatusInterviewDetailsModel({
  corporationName: "凌云大药房",
  outName: "萧浩然",
  postName: "医疗器械销售",
  interviewTime: "2026-05-12 14:00",
  moneyType: 0,
  type: 0,
  lowestMoney: "8",
  maximumMoney: "12",
});

/**
 * Each entry is a function, so nothing opens before its button is pressed. The key serves as the
 * button's title and as its React key.
 */
const samples: Record<string, () => Promise<unknown>> = {
  面试邀请函: () => navigator.openDialog(<ChatInterviewAlert interview={interview} />),
  面试变更: () =>
    navigator.openDialog(
      <ChatInterviewAlert interview={interview} changes="时间由5月11日 14:00改为5月12日 14:00，地址由“3层”改为“5层”" />,
    ),
  录用邀约: () => navigator.openDialog(<ChatOfferAlert company="凌云大药房" name="萧浩然" />),
  面试结果: () => showInterviewResult(1),
};

export default () => (
  <div className="grid grid-cols-3 gap-10">
    {Object.entries(samples).map(([name, open]) => (
      <VelmoraLongButton key={name} title={name} fontSize={14} onPressed={() => void open()} />
    ))}
  </div>
);

/*
 * Picks the view for one chat message. A plain kind is found by its `msgType`; for the rest,
 * `kindOf` looks up the `customEvent`, and what its row holds for the viewer's side becomes a hint
 * line, a card or nothing at all. Long texts are folded on the way.
 */
import { observer } from "mobx-react-lite";
import type { ComponentType } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { kindOf, type Look } from "@/model/chat/message_kinds";
import { FoldedText } from "@/widgets/folded_text";
import { ChatSendController } from "../chat_send_controller";
import { EmojiText } from "../input/emoji";
import { ExchangedCard, InvitationCard, PhoneCard, RequestCard, ResumeCard, WechatCard } from "./cards";
import { type CellOf, type CellProps, ChatListHintView, SaidInBubble } from "./cell";
import { ChatListImgView } from "./chat_list_img_view";
import { ChatListJobView } from "./chat_list_job_view";
import { ChatListLocationView } from "./chat_list_location_view";
import { CallView, StepView } from "./chat_list_status_view";
import { ChatListVoiceView } from "./chat_list_voice_view";

/** More lines would push out of sight what else was said. */
const LINES = 20;
/**
 * An estimate without measuring: 20 lines of 12 characters make 240, so a text of 241 characters,
 * or one with 20 line breaks, goes to `FoldedText`.
 */
const mayBeLonger = (text: string) => text.length > 12 * LINES || text.split("\n").length > LINES;

const ChatListTextView = ({ message }: CellProps) => {
  const text = message.text ?? "";
  return (
    <SaidInBubble message={message}>
      {mayBeLonger(text) ? <FoldedText text={text} lines={LINES} Text={EmojiText} /> : <EmojiText text={text} />}
    </SaidInBubble>
  );
};

const plain: Record<string, ComponentType<CellProps>> = {
  txt: ChatListTextView,
  img: ChatListImgView,
  audio: ChatListVoiceView,
  loc: ChatListLocationView,
};

type CellName = Exclude<Look, string>["cell"];

/** Those that the rows of `messageKinds` name. */
const cells: { [Name in CellName]: ComponentType<CellOf<Name>> } = {
  ChatListJobView,
  ChatListLocationView,
  PhoneCard,
  WechatCard,
  ResumeCard,
  ExchangedCard,
  RequestCard,
  InvitationCard,
  StepView,
  CallView,
};

export const CellFor = observer(({ message }: CellProps) => {
  const { isJobSeeker, isMine } = useLogic(ChatSendController);
  const Plain = plain[message.msgType ?? ""];
  if (Plain) return <Plain message={message} />;
  const { shown = null, shownToJobSeeker } = kindOf(message.customEvent) ?? {};
  // A pair holds the sender's look first and the other side's second; a single look serves both.
  const sides = Array.isArray(shown) ? shown : [shown, shown];
  // For a job seeker `shownToJobSeeker` goes before either side, even on a message of their own.
  const look: Look | null = (isJobSeeker && shownToJobSeeker) || sides[isMine(message) ? 0 : 1];
  if (look === null) return null;
  if (typeof look === "string") return <ChatListHintView message={message}>{look}</ChatListHintView>;
  // The name is known only at run time, hence the cast; the spread hands the row's other fields to
  // the card as props.
  const Cell = cells[look.cell] as ComponentType<CellProps>;
  return <Cell {...look} message={message} />;
});

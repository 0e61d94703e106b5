/*
 * Draws the chat messages that ask for something to be done: requests, contact details, résumés
 * and invitations. They share one frame, ChatListCardView, and differ in icon, title and buttons.
 * What they show beyond the message itself comes from ChatSendController, reached directly or
 * through ChatController, so cards that read the same contact or history change together. An
 * agreed exchange leads from the hint to a contact card, which loads the details if they aren't
 * there.
 */
import { Contact, FileUser } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect } from "react";
import { CommonUtils } from "@/actions/common_utils";
import { useLogic } from "@/core/navigator_hooks";
import { answersOffer } from "@/model/chat/message_kinds";
import { device } from "@/platform/device/device";
import { quote } from "@/shared/sentence";
import { answerBy } from "@/widgets/interviews/interview_texts";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatController } from "../chat_controller";
import { ChatSendController } from "../chat_send_controller";
import { type CellOf, type CellProps, ChatListHintView, Said } from "./cell";
import { open } from "./open";

const buttonColors = { grey: "bg-[#F4F4F4]", green: "bg-[#DFF3CD]", red: "bg-[#FFE7E7]" };

interface ButtonProps {
  text: string;
  color?: keyof typeof buttonColors;
  enabled?: boolean;
  onTap: () => void;
}

/**
 * Buttons in a row share its width equally. The click event isn't handed on, so onTap is called
 * without arguments.
 */
const ChatListButton = ({ text, color = "grey", enabled = true, onTap }: ButtonProps) => (
  <button
    type="button"
    disabled={!enabled}
    className={`min-w-0 flex-1 rounded-6 py-8 text-13 leading-18 disabled:opacity-30 ${buttonColors[color]}`}
    onClick={() => onTap()}
  >
    {text}
  </button>
);

/** The answers to a request; once one is given they are grey. */
export const Answers = observer(
  ({ message, refuse = "拒绝", agree = "同意" }: CellProps & { refuse?: string; agree?: string }) => {
    // Both are called apart from requests, so they have to work without it as their this. They get
    // the whole message, and one flag greys both buttons.
    const { answer, isWaiting } = useLogic(ChatSendController).requests;
    const enabled = isWaiting(message);
    return (
      <div className="flex gap-6">
        <ChatListButton text={refuse} enabled={enabled} onTap={() => answer(message, false)} />
        <ChatListButton text={agree} enabled={enabled} color="green" onTap={() => answer(message, true)} />
      </div>
    );
  },
);

interface CardProps extends CellProps {
  icon: ReactNode;
  title: ReactNode;
  /** How much of the title is shown. */
  lines?: string;
  /** What can be done. */
  children: ReactNode;
}

/**
 * Line breaks in the title are kept, and two lines are shown by default: just enough for a contact
 * card, with the name on the first and the number on the second.
 */
const ChatListCardView = ({ message, icon, title, lines = "line-clamp-2", children }: CardProps) => (
  <Said message={message}>
    <div className="w-247 rounded-16 bg-white px-18 pt-18 pb-12">
      <div className="mb-16 flex items-center gap-16">
        {icon}
        <p className={`${lines} min-w-0 flex-1 text-13 leading-20 whitespace-pre-line`}>{title}</p>
      </div>
      {children}
    </div>
  </Said>
);

/**
 * The look carries the text colour as well, which the line icons are drawn in; the WeChat image
 * brings its own and gets a background only.
 */
const tile = (icon: ReactNode, look: string) => (
  <span className={`flex size-39 shrink-0 items-center justify-center rounded-8 ${look}`}>{icon}</span>
);
const contactIcon = tile(<Contact className="size-22" strokeWidth={1.6} />, "bg-[#E9F1FF] text-[#3B7DF0]");
const resumeIcon = tile(<FileUser className="size-22" strokeWidth={1.6} />, "bg-[#FFF0E4] text-[#F08A33]");
const wechatIcon = tile(<VelmoraImage source="assets/images/wechat.svg" width={24} />, "bg-[#E6F9EE]");

/** Something that the other side asks for. */
export const RequestCard = ({ message, icon, title }: CellOf<"RequestCard">) => (
  <ChatListCardView message={message} icon={icon === "wechat" ? wechatIcon : contactIcon} title={title}>
    <Answers message={message} />
  </ChatListCardView>
);

/** What the other side has told of itself, and what can be done with it. */
const told = (
  icon: ReactNode,
  key: "phone" | "wechat",
  name: string,
  actions: Record<string, (value: string) => void>,
) =>
  observer(({ message }: CellProps) => {
    const { contact, argModel } = useLogic(ChatSendController);
    const value = contact.value?.[key];
    // With a load under way at this render the card only waits for it.
    const isMissing = !value && contact.state !== "loading";
    // Runs once for each mounted card, so a load that fails isn't repeated by itself. The buttons
    // do that: without a value, a tap loads the contact instead of acting on it.
    useEffect(() => {
      if (isMissing) void contact.load();
    }, []);
    // The loaded name comes first, then the one the chat was opened with. Until the value is
    // there, the second line reads "…".
    const title = `${quote(contact.value?.name ?? argModel.targetName ?? "", 4)}的${name}\n${value ?? "…"}`;
    return (
      <ChatListCardView message={message} icon={icon} title={title}>
        <div className="flex gap-6">
          {Object.entries(actions).map(([text, act]) => (
            <ChatListButton key={text} text={text} onTap={() => (value ? act(value) : void contact.load())} />
          ))}
        </div>
      </ChatListCardView>
    );
  });

/**
 * Made once, outside of any render: a component made anew in each render would be mounted anew
 * too, and its effect would run again. The keys are the labels of the buttons, in this order.
 */
export const PhoneCard = told(contactIcon, "phone", "电话号码", {
  发短信: (phone) => device.openOutside(`sms:${phone}`),
  拨号: (phone) => device.openOutside(`tel:${phone}`),
  复制: CommonUtils.copyText,
});
export const WechatCard = told(wechatIcon, "wechat", "微信号", { 复制微信号: CommonUtils.copyText });

/** To who has agreed to an exchange: that they have, and what the other side has given for it. */
export const ExchangedCard = observer(({ message, text, card }: CellOf<"ExchangedCard">) => {
  const { history, theirs } = useLogic(ChatSendController);
  // While the message is still being sent, only the hint is shown. The card is mounted after that,
  // and only then does it look for the contact.
  const Card = card === "PhoneCard" ? PhoneCard : WechatCard;
  return (
    <>
      <ChatListHintView message={message}>{text}</ChatListHintView>
      {!history.isSending(message) && <Card message={message.with(theirs({}))} />}
    </>
  );
});

export const ResumeCard = ({ message }: CellProps) => {
  // The fallback name serves as the title and for opening the file; the title alone goes through
  // quote.
  const { resumeFileName, resumeFileUrl } = message.customExtsModel;
  const name = resumeFileName ?? "附件简历";
  return (
    <ChatListCardView message={message} icon={resumeIcon} title={quote(name, 22)}>
      <div className="flex">
        <ChatListButton
          text="点击查看附件简历"
          color="green"
          onTap={() => CommonUtils.openResumeFile(name, resumeFileUrl ?? "")}
        />
      </div>
    </ChatListCardView>
  );
};

/** Something that the company invites the job seeker to: the one for which the recruiter has worked then. */
export const InvitationCard = observer(({ message, what, button, opens }: CellOf<"InvitationCard">) => {
  // The whole controller is needed, not just its send part, because the opener for this card gets
  // it along with the message.
  const chat = useLogic(ChatController);
  const { argModel, postInfoModel } = chat.send;
  const { jobCompanyName, jobRecruiterAvatar, isAgreed, changes } = message.customExtsModel;
  const company = jobCompanyName ?? postInfoModel.corporationName ?? "";
  const logo = VelmoraImage.companyLogo(jobRecruiterAvatar ?? postInfoModel.logo, { width: 39, height: 39, radius: 4 });
  const by = quote(company + (argModel.targetName ?? ""), 12);
  const asked = changes ? `面试${changes}，请确认` : `${by}向你发来${what}，等待你的接受`;
  // An agreed interview wins over the list of changes. With changes "时间" the title is 面试时间，请确认,
  // but with isAgreed set as well it says that the interview was updated.
  const title = isAgreed ? `${by}更新了面试信息` : asked;
  const { rows } = chat.send.history.list;
  // Looks only from this message on, so an answer further up doesn't count for this offer: at
  // index 4 of 10 rows, 4 to 9 are checked. The message has to be one of the rows, since indexOf
  // would otherwise give -1 and slice the last row alone.
  const isAnswered = rows.slice(rows.indexOf(message)).some(answersOffer);
  return (
    <ChatListCardView message={message} icon={logo} title={title} lines={changes ? "wrap-anywhere" : undefined}>
      {opens === "offer" && !isAnswered && (
        <p className="pb-12 text-12 text-ink-faint">{answerBy(message.msgTimestamp)}</p>
      )}
      <div className="flex">
        <ChatListButton text={button} color="red" onTap={() => open[opens](message, chat)} />
      </div>
    </ChatListCardView>
  );
});

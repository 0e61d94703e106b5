import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { ProfileController } from "@/controller/profile_controller";
import { idIn } from "@/core/json";
import { find } from "@/core/navigator";
import { useLogic } from "@/core/navigator_hooks";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import type { Look } from "@/model/chat/message_kinds";
import type { ChatArgModel } from "@/model/chat_arg_model";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { unit } from "@/widgets/unit";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatSendController } from "../chat_send_controller";

export interface CellProps {
  message: ChatDetailRecordItemModel;
}

/** With what the row of its kind says. */
export type CellOf<Name> = CellProps & Extract<Look, { cell: Name }>;

interface FrameProps extends CellProps {
  children: ReactNode;
}

export const openTalent = ({ targetUserId, resumeId, publishPostId }: ChatArgModel) =>
  void RecruiterNavigator.toTalentPositionInfo(targetUserId ?? 0, resumeId ?? 0, publishPostId ?? 0);

/** What somebody has said, beside their picture: that leads to the talent or the post, one's own to what one says of oneself. */
export const Said = observer(({ message, children }: FrameProps) => {
  const { argModel, isMine, isJobSeeker } = useLogic(ChatSendController);
  const mine = isMine(message);
  const openPost = () => {
    const post = new PostInfoModel({ id: argModel.publishPostId, belonger: idIn(message.fromUserId) });
    void AppNavigator.toPostDetail(post, { isChatPage: true });
  };
  const [ownLabel, openOwn, label, open] = isJobSeeker
    ? (["我的简历", AppNavigator.toEditOnlineResume, "职位详情", openPost] as const)
    : (["个人信息", RecruiterNavigator.toEditProfileInfoPage, "简历详情", () => openTalent(argModel)] as const);
  return (
    <div className={`flex items-start gap-10 px-14 ${mine ? "flex-row-reverse pl-30" : "pr-30"}`}>
      <span className="sr-only">{mine ? "我" : argModel.targetName}：</span>
      <button
        type="button"
        aria-label={mine ? ownLabel : label}
        className="flex shrink-0"
        onClick={() => void (mine ? openOwn() : open())}
      >
        {VelmoraImage.userAvatar(mine ? find(ProfileController).userInfo?.avatar : argModel.targetAvatar, {
          width: 40,
          height: 40,
        })}
      </button>
      {children}
      <SendingMark message={message} />
    </div>
  );
});

/** A message is still on its way, or could not be sent: then a tap asks what becomes of it. */
const SendingMark = observer(({ message }: CellProps) => {
  const { history, onItsWay } = useLogic(ChatSendController);
  return (
    <>
      {history.isSending(message) && message.msgType !== "img" && (
        <span
          className="size-6 shrink-0 animate-late self-center rounded-full bg-ink-faint/50"
          role="status"
          aria-label="发送中"
        />
      )}
      {history.hasFailed(message) && (
        <button
          type="button"
          aria-label="发送失败"
          className="relative size-18 shrink-0 self-center rounded-full bg-brand text-center text-13 leading-18 font-bold text-white before:absolute before:-inset-12"
          onClick={() => void onItsWay.decide(message)}
        >
          !
        </button>
      )}
    </>
  );
});

interface BubbleProps extends FrameProps {
  /** How wide a line may be. */
  width?: number;
  /** Stands before the text, and after it in what the user has said. */
  icon?: ReactNode;
  onTap?: () => void;
}

/** The same in a speech bubble; its sharp corner points at who speaks. */
export const SaidInBubble = observer(({ message, width = 193, icon, onTap, children }: BubbleProps) => {
  const mine = useLogic(ChatSendController).isMine(message);
  const Bubble = onTap ? "button" : "div";
  return (
    <Said message={message}>
      <Bubble
        {...(onTap && { type: "button", onClick: () => onTap() })}
        className={`flex min-h-40 items-center gap-5 rounded-9 px-12 py-8 text-left text-14 leading-22 ${onTap ? "presses-row" : "select-text"} ${
          mine ? "flex-row-reverse rounded-tr-3 bg-[#FFE7E7]" : "rounded-tl-3 bg-white"
        }`}
        style={{ maxWidth: unit(width + 24) }}
      >
        {icon}
        <span className="min-w-0 break-words whitespace-pre-wrap">{children}</span>
      </Bubble>
    </Said>
  );
});

/** A line about what has happened. */
export const ChatListHintView = ({ message, children }: Partial<CellProps> & { children: ReactNode }) => (
  <p className="flex justify-center gap-6 px-30 text-center text-12 font-light text-ink-faint">
    {message && <SendingMark message={message} />}
    {children}
  </p>
);

/*
 * Holds the building blocks of a chat's messages: a frame with the speaker's picture, a bubble for
 * the words and a centred line for events. A cell wraps a Bubble in Said and gives both the same
 * message; each asks isMine for itself, so the side, the colour and the sharp corner agree.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { useLogic } from "@/core/navigator_view";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { PostInfoModel } from "@/model/post_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatSendController } from "../chat_send_controller";

export interface CellProps {
  message: ChatDetailRecordItemModel;
}

/** Whether the signed-in user has said it. The two sides of a chat always have different roles. */
export const isMine = ({ extModel }: ChatDetailRecordItemModel): boolean =>
  extModel.fromUserDignity === find(ProfileController).userInfo?.dignity;

interface FrameProps extends CellProps {
  children: ReactNode;
}

/** What somebody has said, beside their picture. */
export const Said = observer(({ message, children }: FrameProps) => {
  const { argModel, history } = useLogic(ChatSendController);
  // Decides the side, the picture and where a tap on it leads: one's own opens the résumé, the
  // other's the post.
  const mine = isMine(message);
  // Runs only for the other side's messages, so the sender's id can serve as belonger; a missing
  // one becomes 0.
  const openPost = () =>
    AppNavigator.toPostDetail(
      new PostInfoModel({ id: argModel.publishPostId, belonger: Number(message.fromUserId ?? 0) }),
      { isChatPage: true },
    );
  // The markup has one order for both sides and flex-row-reverse mirrors it, so the dot of a
  // message still being sent comes to the left of one's own bubble.
  return (
    <div className={`flex items-start gap-10 px-14 ${mine ? "flex-row-reverse pl-30" : "pr-30"}`}>
      <button
        type="button"
        aria-label={mine ? "我的简历" : "职位详情"}
        className="shrink-0"
        onClick={() => void (mine ? AppNavigator.toEditOnlineResume() : openPost())}
      >
        {VelmoraImage.userAvatar((mine ? find(ProfileController).userInfo?.avatar : argModel.targetAvatar) ?? "", {
          width: 40,
          height: 40,
        })}
      </button>
      {children}
      {history.isSending(message) && (
        <span
          className="size-8 animate-late self-center rounded-full bg-ink-faint/50"
          role="status"
          aria-label="发送中"
        />
      )}
    </div>
  );
});

/** The speech bubble; its sharp corner points at who speaks. */
export const Bubble = ({ message, children }: FrameProps) => (
  <div
    className={`min-h-40 max-w-193 rounded-9 px-12 py-10 text-14 leading-20 break-words whitespace-pre-wrap ${
      isMine(message) ? "rounded-tr-3 bg-[#FFE7E7]" : "rounded-tl-3 bg-white"
    }`}
  >
    {children}
  </div>
);

/** A line about what has happened. */
export const Hint = ({ children }: { children: ReactNode }) => (
  <p className="px-30 text-center text-12 font-light text-ink-faint">{children}</p>
);

/*
 * Row of round-cornered buttons above a chat, all of which hand over to ChatController. A job
 * seeker sees three: phone, WeChat and sending the résumé. A recruiter sees five, with collecting
 * and interviewing in between, and the last one asks for the résumé instead.
 */
import { CalendarCheck, Contact, FileUser, Star } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatController } from "../chat_controller";

/**
 * Shared by the line icons, which draw in the text colour that each tool's `look` sets. The WeChat
 * picture is an image and takes its own width, so its tool sets only a background.
 */
const icon = { className: "size-20", strokeWidth: 1.6 };

/** What one tap asks of the other side, and what a recruiter can do about a talent. */
export const ChatTopToolsView = observer(() => {
  const { send, exchange, exchangeResume, collectStatus, onTapCollect, jumpToTipsLook } = useLogic(ChatController);
  // Only 1 counts as collected; any other value offers 收藏 with a hollow star, while 1 offers 取消收藏
  // with a filled one.
  const isCollected = collectStatus === 1;
  return (
    <div className="flex shrink-0 justify-around bg-white">
      <Tool title="换电话" look="bg-[#E9F1FF] text-[#3B7DF0]" onTap={() => exchange.run("phone")}>
        <Contact {...icon} />
      </Tool>
      <Tool title="换微信" look="bg-[#E6F9EE]" onTap={() => exchange.run("wechat")}>
        <VelmoraImage source="assets/images/wechat.svg" width={22} />
      </Tool>
      {!send.isJobSeeker && (
        <>
          <Tool
            title={isCollected ? "取消收藏" : "收藏"}
            look="bg-[#FFF6DB] text-[#F0A800]"
            onTap={() => onTapCollect.run()}
          >
            <Star {...icon} fill={isCollected ? "currentColor" : "none"} />
          </Tool>
          <Tool title="面试TA" look="bg-[#FFE9E9] text-brand" onTap={jumpToTipsLook}>
            <CalendarCheck {...icon} />
          </Tool>
        </>
      )}
      <Tool
        title={send.isJobSeeker ? "发简历" : "求简历"}
        look="bg-[#FFF0E4] text-[#F08A33]"
        onTap={() => exchangeResume.run()}
      >
        <FileUser {...icon} />
      </Tool>
    </div>
  );
});

/**
 * `title` is the visible label and so also names the button; `look` holds the classes for the
 * background and, for line icons, the colour.
 */
interface ToolProps {
  title: string;
  look: string;
  onTap: () => void;
  children: ReactNode;
}

/**
 * Calls `onTap` without arguments, so a handler passed on directly, such as `jumpToTipsLook`, does
 * not receive the click event.
 */
const Tool = ({ title, look, onTap, children }: ToolProps) => (
  <button type="button" className="flex w-70 flex-col items-center gap-2 py-15 text-10" onClick={() => onTap()}>
    <span className={`flex size-32 items-center justify-center rounded-10 ${look}`}>{children}</span>
    {title}
  </button>
);

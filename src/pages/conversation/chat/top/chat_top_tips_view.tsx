import { CalendarClock } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { standingOf } from "@/widgets/interviews/interview_texts";
import { ChatController } from "../chat_controller";

/** Tells a job seeker how far the interview is that the chat has led to. */
export const ChatTopTipsView = observer(() => {
  const { send, jumpToTipsLook } = useLogic(ChatController);
  const { interviewStatus } = send.sessionStatusModel;
  if (!interviewStatus || !send.isJobSeeker) return null;
  return (
    <div className="flex h-35 shrink-0 items-center gap-11 bg-[#FEE8E8] px-15 text-12">
      <CalendarClock className="size-16 shrink-0 text-brand" strokeWidth={1.6} />
      <p className="min-w-0 flex-1 truncate">{standingOf(interviewStatus) || "未邀请面试"}</p>
      <button
        type="button"
        className="relative rounded-9 border-[0.5px] border-brand px-11 py-2 text-brand before:absolute before:-inset-10"
        onClick={jumpToTipsLook}
      >
        查看
      </button>
    </div>
  );
});

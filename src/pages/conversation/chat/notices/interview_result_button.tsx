import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { ChatController } from "../chat_controller";

/** Stands over the messages: the recruiter sends the result of an interview, or sees which was sent. */
export const InterviewResultButton = observer(() => {
  const { resultsLeft, hasResultButton, showBottomSendInterviewResult } = useLogic(ChatController);
  if (!hasResultButton) return null;
  return (
    <button
      type="button"
      className="absolute bottom-10 left-20 h-36 w-100 rounded-18 bg-white text-12 font-medium shadow-[0_2px_4px_rgb(244_47_47/0.1)]"
      onClick={showBottomSendInterviewResult}
    >
      {resultsLeft.length > 0 ? "发送面试结果" : "查看面试结果"}
    </button>
  );
});

import { observer } from "mobx-react-lite";
import { InterviewStatus } from "@/common/interview_status";
import { useLogic } from "@/core/navigator_view";
import { ChatController } from "../chat_controller";

/** Stands over the messages once an interview is over: the recruiter sends its result, or sees which was sent. */
export const InterviewResultButton = observer(() => {
  const { send, showBottomSendInterviewResult } = useLogic(ChatController);
  const { interviewStatus, interviewResult } = send.sessionStatusModel;
  if (send.isJobSeeker || interviewStatus !== InterviewStatus.INTERVIEW_DONE) return null;
  return (
    <button
      type="button"
      className="absolute bottom-10 left-20 h-36 w-100 rounded-18 bg-white text-12 font-medium shadow-[0_2px_4px_rgb(244_47_47/0.1)]"
      onClick={showBottomSendInterviewResult}
    >
      {interviewResult === null ? "发送面试结果" : "查看面试结果"}
    </button>
  );
});

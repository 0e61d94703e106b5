/*
 * Puts up to three strips above a chat, each under its own condition and all fed by the session
 * status of the sending controller. The strip on the interview is a component of its own, whose
 * button goes to ChatController.
 */
import { CalendarClock } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { quote } from "@/shared/sentence";
import { standingOf } from "@/widgets/interviews/interview_texts";
import { ChatController } from "../chat_controller";

/**
 * Tells a job seeker for whom the recruiter talks by now, why they may wait in vain for an answer, and how far the interview is that
 * the chat has led to.
 */
export const ChatTopTipsView = observer(() => {
  const { send } = useLogic(ChatController);
  const { interviewStatus, company, formerCompany, whyUnanswered } = send.sessionStatusModel;
  // Stands after the hook, as React needs the same hooks in every render; a recruiter gets no
  // strips.
  if (!send.isJobSeeker) return null;
  return (
    <>
      {formerCompany && formerCompany !== company && (
        <Tip>
          对方已不再负责{quote(formerCompany)}的招聘，现任职于{quote(company ?? "")}
        </Tip>
      )}
      {whyUnanswered && <Tip>{whyUnanswered}</Tip>}
      {interviewStatus ? <Standing /> : null}
    </>
  );
});

/**
 * `shrink-0` keeps the full height of the text when the column around it gets tight.
 */
const Tip = ({ children }: { children: ReactNode }) => (
  <p className="shrink-0 bg-white px-15 py-8 text-12 text-ink-soft">{children}</p>
);

/**
 * Mounted only for an interview status other than null or 0. A change goes before the standing:
 * 时间由5月11日改为5月12日 reads 面试时间由5月11日改为5月12日. Without a change the words come from the status, and
 * 未邀请面试 fills in when there are none for it.
 */
const Standing = observer(() => {
  const { send, jumpToTipsLook } = useLogic(ChatController);
  const { interviewStatus, interviewChanges } = send.sessionStatusModel;
  return (
    <div className="flex h-35 shrink-0 items-center gap-11 bg-[#FEE8E8] px-15 text-12">
      <CalendarClock className="size-16 shrink-0 text-brand" strokeWidth={1.6} />
      <p className="min-w-0 flex-1 truncate">
        {interviewChanges ? `面试${interviewChanges}` : standingOf(interviewStatus) || "未邀请面试"}
      </p>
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

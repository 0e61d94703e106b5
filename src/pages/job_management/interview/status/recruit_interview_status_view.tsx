/*
 * Shows a recruiter one interview and the moves its status allows. The exported view hands a new
 * interview over to the invitation view; otherwise it builds a frame with the talent, the facts, a
 * reason for cancelling and the results to send. The smaller parts get no data from their parent:
 * each asks useLogic for the same controller and so redraws by itself when the fields it reads
 * change. The footer lies outside LoadedView and has to check by itself that the record has
 * arrived.
 */
import { FileUser, type LucideIcon, MessageCircle, Phone } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { InterviewStatus as Status } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import {
  CancelReason,
  ContactOf,
  InterviewFrame,
  InterviewSection,
  RecruitInterViewCardItemView as Item,
  SignInPacketItem,
} from "@/widgets/interviews/interview_frame";
import { ResultPicture, resultLooks } from "@/widgets/interviews/interview_result";
import { whoIsMeant } from "@/widgets/interviews/interview_texts";
import { LoadedView } from "@/widgets/loaded_view";
import { Arrow } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { RecruitInterviewDetailView } from "../invitation/recruit_interview_detail_view";
import { RecruitInterviewStatusController } from "./recruit_interview_status_controller";

export const RecruitInterviewStatusView = observer(() => {
  const logic = useLogic(RecruitInterviewStatusController);
  // The fields are read here, during render, because observer tracks reads made while rendering. A
  // field first read inside a click handler would not cause a redraw.
  const { isNew, title, note, record, interview, status, results, canReport, unInterviewToReport } = logic;
  // The return comes after the hook call, so the hooks run in the same order whether or not isNew
  // holds, even if it changes while the page stays open.
  if (isNew) return <RecruitInterviewDetailView />;
  // The invisible before: layer reaches past the text on all sides and enlarges the area that can
  // be tapped.
  const report = (
    <button
      type="button"
      className="relative px-4 text-14 text-white before:absolute before:-inset-12"
      onClick={unInterviewToReport}
    >
      爽约投诉
    </button>
  );
  // The footer is empty until record.value is there, once whyOver is set, and for Status.NULL. A
  // cancelled interview without whyOver, for example, shows the talent, the facts, the reason and
  // the buttons, while Status.NULL leaves the talent and whatever results there are.
  return (
    <InterviewFrame
      title={title}
      note={note}
      actions={canReport && report}
      footer={record.value && !record.value.whyOver && status !== Status.NULL && <Buttons />}
    >
      <LoadedView of={record}>
        {() => (
          <>
            <Talent />
            {status !== Status.NULL && <Facts />}
            {status === Status.CANCEL && <CancelReason interview={interview} />}
            {results.length > 0 && <Results />}
          </>
        )}
      </LoadedView>
    </InterviewFrame>
  );
});

/**
 * The résumé button depends on the session, which may have no value yet, so it can appear later
 * than the chat and phone buttons, which don't wait for it.
 */
const Talent = observer(() => {
  const { seeker, session, jumpToTalent, jumpToResumeDetail, jumpToChatDetail, callPhone } = useLogic(
    RecruitInterviewStatusController,
  );
  // min-w-0 lets a long name be cut short with an ellipsis; without it the name would keep its
  // full width and push the tools, which don't shrink, out of the row.
  return (
    <section className="flex items-center gap-4 rounded-8 bg-white px-16 py-14">
      <button type="button" className="flex min-w-0 flex-1 items-center gap-8 text-left" onClick={jumpToTalent}>
        {VelmoraImage.userAvatar(seeker.jobSeekerAvatar, { width: 44, height: 44 })}
        <span className="truncate text-16 font-medium">{seeker.jobSeekerName}</span>
        <Arrow />
      </button>
      {session.value?.resumeFileUrl && <Tool title="简历" Icon={FileUser} onTap={jumpToResumeDetail} />}
      <Tool title="聊天" Icon={MessageCircle} onTap={jumpToChatDetail} />
      <Tool title="电话" Icon={Phone} onTap={callPhone.run} />
    </section>
  );
});

/**
 * The click goes through a small arrow function so that onTap gets no arguments; callPhone.run
 * would otherwise receive the click event as its input.
 */
const Tool = ({ title, Icon, onTap }: { title: string; Icon: LucideIcon; onTap: () => void }) => (
  <button type="button" className="flex w-44 shrink-0 flex-col items-center gap-4 text-12" onClick={() => onTap()}>
    <Icon className="size-24 text-brand" strokeWidth={1.5} />
    {title}
  </button>
);

/**
 * With a packet, a missing redEnvelopeCount is shown as 0. Without one, the packet row appears
 * just when there is a note to show. The address comes last and therefore drops its bottom line.
 */
const Facts = observer(() => {
  const { interview, seeker } = useLogic(RecruitInterviewStatusController);
  return (
    <InterviewSection title="面试信息">
      <Item title="时间" content={DateTimeUtils.getBeginAndEnd(interview.interviewTime, interview.interviewEndTime)} />
      <Item title="职位" content={interview.positionName} />
      <Item title="联系人" content={<ContactOf name={seeker.jobSeekerName} phone={seeker.jobSeekerPhone} />} />
      {interview.hasPacket ? (
        <SignInPacketItem amount={interview.redEnvelopeCount ?? 0} note={interview.packetNote} />
      ) : (
        interview.packetNote && <Item title="签到红包" value={interview.packetNote} />
      )}
      <Item title="地址" content={interview.address} showBottomLine={false} />
    </InterviewSection>
  );
});

/**
 * Each result serves as the React key and as the key into resultLooks, so results must hold no
 * duplicates and every value needs an entry there. Before the session has a value, the title is
 * worked out from the name alone.
 */
const Results = observer(() => {
  const { results, seeker, session, sendInterviewResult } = useLogic(RecruitInterviewStatusController);
  return (
    <InterviewSection title={`将面试结果发送给${whoIsMeant(seeker.jobSeekerName, session.value?.who)}`}>
      <div className="flex justify-around pt-10 pb-12">
        {results.map((result) => (
          <button
            key={result}
            type="button"
            className="flex flex-col items-center gap-8 text-13"
            onClick={() => sendInterviewResult.run(result)}
          >
            <ResultPicture result={result} />
            {resultLooks[result].text}
          </button>
        ))}
      </div>
    </InterviewSection>
  );
});

/**
 * Sorts the statuses into three cases: the time has come, still waiting, and everything else.
 * Within a case, quietLook tones down the lesser buttons so that the likeliest next step stands
 * out.
 */
const Buttons = observer(() => {
  const { status, isLate, canAdmit, admit, cancelInterview, editInterview, reinviteInterview, finishInterview } =
    useLogic(RecruitInterviewStatusController);
  // This has to be tested first, because TIME_COME would also pass the next condition and would
  // then offer a new invitation.
  if (status === Status.TIME_COME) return <VelmoraLongButton title="结束面试" onPressed={finishInterview.run} />;
  // Any status other than the two waiting ones ends up here, CANCEL among them. Inviting again is
  // the prominent button until canAdmit adds the arrival button and takes that place; spreading
  // false adds no props.
  if (status !== Status.WAIT_RECEIVE && status !== Status.WAITE_INTERVIEW)
    return (
      <>
        <VelmoraLongButton title="重新邀约" {...(canAdmit && quietLook)} onPressed={reinviteInterview} />
        {canAdmit && <VelmoraLongButton title="对方已到场" onPressed={admit.run} />}
      </>
    );
  // Editing stands out as long as neither isLate nor canAdmit holds. If both hold there are four
  // buttons: cancelling and editing are quiet, arrival and finishing are prominent.
  return (
    <>
      <VelmoraLongButton title="取消面试" {...quietLook} onPressed={cancelInterview.run} />
      <VelmoraLongButton title="修改面试" {...((isLate || canAdmit) && quietLook)} onPressed={editInterview} />
      {canAdmit && <VelmoraLongButton title="对方已到场" onPressed={admit.run} />}
      {isLate && <VelmoraLongButton title="结束面试" onPressed={finishInterview.run} />}
    </>
  );
});

export const RecruitInterviewStatusBinding = binding(RecruitInterviewStatusView, RecruitInterviewStatusController);

/*
 * Draws the interview page for a job seeker: the invitation, the progress once it is accepted, and
 * the buttons that fit the current status. The components take no interview data as props; each
 * reads the shared `InterviewLogic` through `useLogic` and, being an observer, renders again when
 * what it read changes. Taps go back to the logic's methods and tasks, which reload the record,
 * and the new status then decides which sections and buttons remain. `Progress` and `AtDoor` both
 * contain the sign-in button but never appear together.
 */
import { CircleCheck } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { InterviewStatus as Status } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { DateTimeUtils } from "@/texts/date_time_utils";
import {
  CancelReason,
  ContactOf,
  InterviewFrame,
  InterviewSection,
  RecruitInterViewCardItemView as Item,
} from "@/widgets/interviews/interview_frame";
import { interviewTitle } from "@/widgets/interviews/interview_texts";
import { LoadedView } from "@/widgets/loaded_view";
import { PlacePreview } from "@/widgets/places/place_preview";
import { type StepLine, StepWidget } from "@/widgets/step_widget";
import { VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { InterviewLogic } from "./interview_logic";

/** Of an address, the three lines of the bubble on the map. */
const BUBBLE = 30;

export const InterviewPage = observer(() => {
  // The methods can be taken off the logic like this only because it binds them itself.
  const { record, interview, status, currentStep, complaintNum, whyOver, toNewTerms } = useLogic(InterviewLogic);
  const isOpen = status === Status.WAIT_RECEIVE;
  // With no changes given, `&&` hands on the null or undefined, so the note below can fall back to
  // its next choice.
  const changes = interview.changes && `${interview.changes}，请确认`;
  const { movedTo } = interview;
  // Still unanswered or accepted and awaited: the two statuses in which the note about exchanging
  // phone number and résumé is shown.
  const isAhead = isOpen || status === Status.WAITE_INTERVIEW;
  // An unanswered invitation has its two answers in the footer even if `movedTo` is set; otherwise
  // a moved interview offers the way to its new terms. A cancelled one has a null `currentStep`,
  // so `AtDoor` takes the place of `Progress`. Its cancel reason is left out when it has moved, as
  // the title already says so.
  return (
    <InterviewFrame
      title={movedTo ? "面试已变更" : interviewTitle(interview)}
      note={whyOver ?? changes ?? (isAhead ? "接受面试邀请后，会自动交换电话和附件简历" : undefined)}
      footer={isOpen ? <Answers /> : movedTo && <VelmoraLongButton title="查看新的安排" onPressed={toNewTerms} />}
    >
      <LoadedView of={record}>
        {() => (
          <>
            <Invitation />
            {currentStep !== null && <Progress />}
            {(isOpen || status === Status.TIMEOUT_UN_RECEIVE) && (
              <p className="text-center text-12 text-ink-faint">{complaintNum}</p>
            )}
            {status === Status.CANCEL && !movedTo && <CancelReason interview={interview} />}
            {status === Status.CANCEL && <AtDoor />}
          </>
        )}
      </LoadedView>
    </InterviewFrame>
  );
});

const Answers = observer(() => {
  // Both buttons start a task through `run`. They are on the page only in `WAIT_RECEIVE`, so the
  // reload after an answer removes them as soon as the status has changed.
  const { cancelInterview, acceptInterview } = useLogic(InterviewLogic);
  return (
    <>
      <VelmoraLongButton title="拒绝面试" {...quietLook} onPressed={cancelInterview.run} />
      <VelmoraLongButton title="接受面试" className="flex-2" onPressed={acceptInterview.run} />
    </>
  );
});

const Invitation = observer(() => {
  const { interview, recruiter, place, toContactsInfo, makePhoneCall, toMapNavigation } = useLogic(InterviewLogic);
  // The red envelope row appears for a packet or for a note alone. The amount is shown only with a
  // packet, and a missing count reads ¥0. The address row has the full address, while the map
  // preview gets it cut by `quote` to fit its bubble.
  return (
    <section className="overflow-hidden rounded-8 bg-white">
      <header className="flex items-center gap-12 px-16 pt-16 pb-8">
        {VelmoraImage.companyLogo(recruiter.companyLogo, { width: 44, height: 44, radius: 8 })}
        <div className="min-w-0 flex-1">
          <h2 className="text-16 font-medium wrap-anywhere">{recruiter.companyName}</h2>
          <p className="mt-4 truncate text-12 text-ink-faint">{recruiter.recruiterName}</p>
        </div>
      </header>
      <div className="px-16">
        <Item title="时间" content={DateTimeUtils.getYYYYMMDDHHmm(interview.interviewTime)} />
        <Item title="职位" content={interview.positionName} onTap={toContactsInfo} />
        <Item
          title="联系人"
          content={<ContactOf name={interview.contactName} phone={interview.contactPhone} className="text-[#037AFF]" />}
          onTap={makePhoneCall}
        />
        {(interview.hasPacket || interview.packetNote) && (
          <Item
            title="签到红包"
            content={interview.hasPacket && `¥${interview.redEnvelopeCount ?? 0}`}
            value={interview.packetNote}
          />
        )}
        <Item title="地址" content={interview.address} showBottomLine={false} onTap={toMapNavigation} />
      </div>
      <PlacePreview
        place={place}
        address={quote(interview.address, BUBBLE)}
        onTap={toMapNavigation}
        className="h-150"
      />
    </section>
  );
});

const Progress = observer(() => {
  // `signInNote` and `result` come as finished texts, so the wording for each status is decided in
  // the logic and not here.
  const { status, currentStep, interview, signInNote, result, whyOver, toReportComplaint, sendRequestResultInterview } =
    useLogic(InterviewLogic);
  // The order is fixed by `currentStep`, which indexes this list: 0 is accepting, 1 signing in, 2
  // the interview and 3 the result. An awaited interview therefore stands at 1, "面试签到". Inserting
  // or moving a step here means changing the numbers in the logic's `steps` too.
  const steps: StepLine[] = [
    {
      icon: <CircleCheck className="size-15 text-brand" />,
      title: "接受面试",
      content: status === Status.WAITE_INTERVIEW && !whyOver && <Note>即将面试，此时不能取消面试</Note>,
    },
    { title: "面试签到", content: signInNote && <Note>{signInNote}</Note> },
    {
      title: "进行面试",
      content: (
        <Note>
          面试过程中，如有任何问题您可以
          <button
            type="button"
            className="relative text-[#4A90E2] before:absolute before:-inset-12"
            onClick={toReportComplaint}
          >
            投诉
          </button>
        </Note>
      ),
    },
    { title: "面试结果", content: <Note>{result}</Note> },
  ];
  // The result can be asked for only after the interview is done, while `askResult` is 0 and
  // nothing rules it out. These are the same values that `result` reads, so button and text change
  // together. The 0 for `currentStep` is a fallback, as the page renders this section only when
  // there is a step.
  return (
    <InterviewSection>
      <header className="flex h-44 items-center justify-between">
        <h2 className="text-16 font-medium">面试进度</h2>
        <SignIn />
      </header>
      <StepWidget steps={steps} currentIndex={currentStep ?? 0} />
      {status === Status.INTERVIEW_DONE && interview.askResult === 0 && !whyOver && (
        <button
          type="button"
          className="mx-auto mb-14 block h-34 rounded-17 bg-[#FFE7E7] px-24 text-13 text-brand"
          onClick={sendRequestResultInterview.run}
        >
          获取面试结果
        </button>
      )}
    </InterviewSection>
  );
});

/** It is called off, and who is there already has come all the same. */
const AtDoor = observer(() => {
  const { signIn, signInNote } = useLogic(InterviewLogic);
  // Without a sign-in label the whole section goes, so a cancelled interview that offers no
  // sign-in shows no empty box.
  if (!signIn) return null;
  return (
    <InterviewSection>
      <header className="flex h-44 items-center justify-between">
        <h2 className="text-16 font-medium">面试签到</h2>
        <SignIn />
      </header>
      <div className="pb-10">
        <Note>{signInNote}</Note>
      </div>
    </InterviewSection>
  );
});

const Note = ({ children }: { children: ReactNode }) => <p className="text-12 text-ink-faint">{children}</p>;

const SignIn = observer(() => {
  const { signIn, sendSignInInterview } = useLogic(InterviewLogic);
  // Null means that signing in has no meaning at the moment, for instance before it opens; the
  // header then keeps only its title.
  if (!signIn) return null;
  // One element serves as button and as badge. Only "面试签到" can be tapped; "已签到", "签到已超时" and "未到场"
  // use the disabled look to tell how things stand.
  return (
    <button
      type="button"
      disabled={signIn !== "面试签到"}
      className="h-30 rounded-15 bg-brand-gradient px-16 text-13 text-white disabled:opacity-60"
      onClick={sendSignInInterview.run}
    >
      {signIn}
    </button>
  );
});

export const InterviewBinding = binding(InterviewPage, InterviewLogic);

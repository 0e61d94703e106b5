/*
 * Draws an interview as a card in the forms that the management lists need: plain, with its
 * result, awaiting feedback, or with its sign-in packet. The cards get an interview and callbacks,
 * and derive labels and permitted buttons from its status fields. Marking a result and confirming
 * a sign-in pass through isSure before the callback runs. Nothing is stored or sent here; the
 * owner of the callbacks does that and supplies the changed interview.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import type { RecruiterInterviewManageModelData as Interview } from "@/model/interview/recruiter_interview_manage_model";
import { ChatInterviewResultType as Result, ReviewStatus, SignInType } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { InterviewCard, TimeAndState } from "@/widgets/interviews/interview_card";
import { ResultPicture, resultLooks } from "@/widgets/interviews/interview_result";
import {
  canReportNoShow,
  canSignInBy,
  interviewLabels,
  noShowLabels,
  whoIsMeant,
} from "@/widgets/interviews/interview_texts";
import { DashedLine } from "@/widgets/step_widget";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraImage } from "@/widgets/velmora_image";
import { resultsLeft } from "../results_left";

interface Props {
  interview: Interview;
}

/**
 * The salary function takes the maximum before the minimum, the reverse of how the fields are
 * listed here.
 */
const postOf = ({ title, lowestMoney, maximumMoney, type, settlementUnit }: Interview) =>
  `${title ?? ""}·${VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, null, { type, settlementUnit })}`;

const timeOf = ({ interviewTime }: Interview) => `面试时间: ${DateTimeUtils.getYYYYMMDDHHmm(interviewTime)}`;

/**
 * Spread into the cards built on InterviewCard, so that avatar and title are the same in each of
 * them.
 */
const talentOf = ({ jobSeekerAvatar, jobSeekerName }: Interview) => ({
  avatar: jobSeekerAvatar,
  title: `与${quote(jobSeekerName ?? "")}的面试`,
});

/**
 * A missing status is read as 0, and a status without a label shows as empty text.
 */
export const InterviewAllCardWidget = ({ interview }: Props) => (
  <InterviewCard
    {...talentOf(interview)}
    standing={
      <TimeAndState
        time={DateTimeUtils.getHHss(interview.interviewTime)}
        state={interviewLabels[interview.interviewStatus ?? 0] ?? ""}
      />
    }
    lines={[postOf(interview)]}
  />
);

/** The buttons, and what each asks before it tells the job seeker. */
const answers = [
  { result: Result.passed, button: "面试通过", title: "面试通过", mark: "通过" },
  { result: Result.passing, button: "考虑中", title: "考虑中", mark: "考虑中" },
  { result: Result.unpass, button: "不合适", title: "面试不合适", mark: "不合适" },
];

/**
 * Callers go on just for a truthy answer, so cancelling has no effect.
 */
const isSure = (title: string, content: string) =>
  VelmoraDialog.showAlert({ title, content, okText: "确认", cancelText: "取消" });

interface JudgedProps extends Props {
  onResult: (result: Result) => void;
}

const Answers = ({ interview, onResult }: JudgedProps) => {
  // resultsLeft gets the raw result, null included, and so can tell an unanswered interview from
  // one marked as being considered. With nothing left to choose, the whole row of buttons is
  // dropped.
  const left = resultsLeft(interview.interviewResult);
  const whose = whoIsMeant(interview.jobSeekerName, interview.who);
  if (left.length === 0) return null;
  return (
    <div className="mt-14 flex justify-center gap-18">
      {answers
        .filter(({ result }) => left.includes(result))
        .map(({ result, button, title, mark }) => (
          <button
            key={result}
            type="button"
            className="relative h-28 w-96 rounded-14 border border-[#CCCCCC] text-12 text-ink-soft before:absolute before:-inset-8"
            onClick={async () => {
              // The callback waits for the confirmation, whose text names the person and the mark
              // about to be set.
              if (await isSure(title, `确认将${whose}的面试结果标记为${mark}吗？`)) onResult(result);
            }}
          >
            {button}
          </button>
        ))}
    </div>
  );
};

/**
 * Serves two lists: with onResult the result can still be changed, without it the card is for
 * reading.
 */
export const InterviewDoneCardWidget = ({ interview, onResult }: Props & Partial<JudgedProps>) => {
  // An unanswered interview borrows the picture of `passing`, but its text says that no reply was
  // given. A result that resultLooks doesn't know shows neither picture nor text.
  const result: Result = interview.interviewResult ?? Result.passing;
  return (
    <InterviewCard
      {...talentOf(interview)}
      standing={
        result in resultLooks && (
          <>
            <ResultPicture result={result} className="size-18" />
            {interview.interviewResult === null ? "未回复" : resultLooks[result].short}
          </>
        )
      }
      lines={[postOf(interview), timeOf(interview)]}
    >
      {onResult && <Answers interview={interview} onResult={onResult} />}
    </InterviewCard>
  );
};

interface FeedbackProps extends JudgedProps {
  /** Who hasn't answered is there. */
  onAdmit: () => void;
}

/**
 * Admitting comes before judging: while mayAdmit holds, the card offers just the button for
 * somebody who has turned up, and the result buttons take its place afterwards.
 */
export const InterviewFeedbackCardWidget = ({ interview, onResult, onAdmit }: FeedbackProps) => (
  <InterviewCard {...talentOf(interview)} avatarSize={56} lines={[`面试岗位: ${postOf(interview)}`, timeOf(interview)]}>
    {interview.mayAdmit ? (
      <div className="mt-14 flex items-center justify-between text-12 text-ink-faint">
        未接受面试邀请
        <button
          type="button"
          className="relative h-28 rounded-14 border border-brand px-16 text-brand before:absolute before:-inset-8"
          onClick={onAdmit}
        >
          对方已到场
        </button>
      </div>
    ) : (
      <Answers interview={interview} onResult={onResult} />
    )}
  </InterviewCard>
);

/**
 * Indexed by signInStatus, with null read as 0, so no sign-in yet gives "待签到". The button falls
 * back to these once it is neither paid nor a proven absence.
 */
const signInStates = ["待签到", "待确认", "签到超时"];

interface PacketProps extends Props {
  onConfirm: () => void;
  /** Somebody has signed in, and did not come all the same. */
  onReport: () => void;
}

/** What the interview pays who comes, and whether that was paid. */
export const InterviewCardWidget = observer(({ interview, onConfirm, onReport }: PacketProps) => {
  const { signInStatus, signInConfirmStatus, redEnvelopeMoney, noShow, mayVouch, interviewTime } = interview;
  const isPaid = signInConfirmStatus === 1;
  // Signed in but not yet paid. A no-show report that is still waiting takes this away, so the
  // packet can't be confirmed while the report is open.
  const isAwaitingSure = signInStatus === SignInType.done && !isPaid && noShow !== ReviewStatus.waits;
  // A second way to enable the button, without a sign-in: the interview has to allow vouching and
  // its time has to pass canSignInBy.
  const canVouch = mayVouch === true && canSignInBy(interviewTime);
  // Needs both a missed sign-in and a report that was upheld. The button then reads "未到场" and the
  // no-show line adds that the packet went back.
  const wasAbsent = signInStatus === SignInType.late && noShow === ReviewStatus.passed;
  const confirm = async () => {
    if (
      await isSure(
        `确认${whoIsMeant(interview.jobSeekerName, interview.who)}签到`,
        "请您确认人才签到面试完毕, 红包将发送人才账户",
      )
    )
      onConfirm();
  };
  // The button is disabled unless a sign-in awaits confirmation or vouching is possible. The link
  // for reporting a no-show asks for more: no report so far, a sign-in awaiting confirmation, and
  // a time that canReportNoShow accepts. Once a report exists, its state stands in that place.
  return (
    <article className="flex items-center gap-12 rounded-8 bg-white p-12 text-12">
      <div className="flex w-64 shrink-0 flex-col items-center gap-6">
        {VelmoraImage.userAvatar(interview.jobSeekerAvatar, { width: 44, height: 44 })}
        <span className="w-full truncate text-center font-medium">{interview.jobSeekerName}</span>
        <button
          type="button"
          disabled={!isAwaitingSure && !canVouch}
          className="relative h-22 w-full rounded-11 border border-brand bg-[#FFE6E6] text-brand before:absolute before:-inset-10 disabled:border-ink-faint disabled:bg-ground disabled:text-ink-faint"
          onClick={confirm}
        >
          {isPaid ? "已确认" : wasAbsent ? "未到场" : signInStates[signInStatus ?? 0]}
        </button>
      </div>
      <DashedLine color="#F0F0F0" dashHeight={10} dashSpace={8} />
      <dl className="grid min-w-0 flex-1 grid-cols-[auto_1fr] gap-x-12 gap-y-8">
        <Line label="面试时间">{DateTimeUtils.getYYYYMMDDHHmm(interviewTime)}</Line>
        <Line label="面试职位">{interview.title}</Line>
        <Line label="面试地址">{interview.workPlaceName}</Line>
        <Line label="职位红包">{redEnvelopeMoney ?? 0}元</Line>
        {noShow !== null && (
          <Line label="爽约">
            {noShowLabels[noShow]}
            {wasAbsent && "，红包已退回"}
          </Line>
        )}
        {noShow === null && isAwaitingSure && canReportNoShow(interviewTime) && (
          <Line label="人才未到场？">
            <button type="button" className="relative text-brand before:absolute before:-inset-10" onClick={onReport}>
              爽约投诉
            </button>
          </Line>
        )}
      </dl>
    </article>
  );
});

/**
 * A fragment, so that label and value are direct children of the two-column grid; an element
 * around them would take up one cell and break the alignment.
 */
const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <>
    <dt className="text-ink-faint">{label}</dt>
    <dd className="truncate text-right">{children}</dd>
  </>
);

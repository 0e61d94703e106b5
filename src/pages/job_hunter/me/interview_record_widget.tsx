/*
 * Draws one interview as a row: the company's logo and name, the job with its salary, and on the
 * right what is to be done or how things stand, above the time. It keeps no state; everything
 * comes from the `interview` and a few options with which a list or another page adapts the row. A
 * tap leads to the company unless the caller gives a handler of its own.
 */
import type { InterviewRecordItem } from "@/model/interview/interview_record_model";
import { AppNavigator } from "@/routes/app_navigator";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { Row } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";

interface InterviewRecordProps {
  interview: InterviewRecordItem;
  /** Instead of the company. */
  onTap?: () => void;
  /** The day stands beside the time, where no header tells it. */
  showDay?: boolean;
  /** Above it, to the row before. */
  hasLine?: boolean;
  /**
   * Also the colour of the shadow that covers the seam to the row above, so the two cannot drift
   * apart.
   */
  bgColor?: string;
}

/** One of the job seeker's interviews. */
export function InterviewRecordWidget({
  interview,
  onTap,
  showDay = false,
  hasLine = false,
  bgColor = "white",
}: InterviewRecordProps) {
  // On the right, `changes` goes before `canStillSignIn`, and that before the plain status. An
  // interview with both a change and an open sign-in therefore shows "去确认" and not "仍可签到", with
  // the text of the change under the job. A missing status is looked up as 0.
  const { corporationId, companyLogo, companyName, title, interviewStatus, interviewTime, changes, canStillSignIn } =
    interview;
  // The whole `interview` goes along with these three to the salary text.
  const { maximumMoney, lowestMoney, moneyMonth } = interview;
  // The tap has three outcomes: the caller's `onTap` if there is one, else the company's page,
  // else, with a `corporationId` that is null or 0, no handler at all.
  return (
    // Rows begin at parts of a pixel: without the shadow the page could show between two of them.
    <div className="px-24" style={{ background: bgColor, boxShadow: hasLine ? `0 -1px ${bgColor}` : undefined }}>
      <Row
        line={hasLine ? "border-t-[0.5px] border-line" : ""}
        className="py-14"
        onTap={onTap ?? (corporationId ? () => void AppNavigator.toCompanyDetail(corporationId) : undefined)}
      >
        {VelmoraImage.companyLogo(companyLogo, { width: 54, height: 54, radius: 12 })}
        <span className="ml-12 min-w-0 flex-1">
          <span className="block truncate text-17">{companyName}</span>
          <span className="mt-6 flex gap-4 text-12 text-ink-faint">
            <span className="truncate">{title}</span>
            <span className="shrink-0">
              {VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, moneyMonth, interview)}
            </span>
          </span>
          {changes && <span className="mt-6 block text-12 text-brand wrap-anywhere">{changes}</span>}
        </span>
        <span className="ml-12 shrink-0 text-right text-12 text-ink-faint">
          <span className="block leading-25 font-medium">
            {changes ? (
              <span className="rounded-12 bg-brand px-10 py-4 text-white">去确认</span>
            ) : canStillSignIn ? (
              <span className="text-brand">仍可签到</span>
            ) : (
              VelmoraUtils.getShowInterviewStatusByInt(interviewStatus ?? 0)
            )}
          </span>
          <time className="mt-6 block">
            {showDay && `${DateTimeUtils.getMMdd(interviewTime)} `}
            {DateTimeUtils.getHHss(interviewTime)}
          </time>
        </span>
      </Row>
    </div>
  );
}

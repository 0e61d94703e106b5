/*
 * Turns the months and comma-joined names of a resume into what is shown: a period as text, and a
 * wrapping row of tags.
 */
import type { WorkExperienceModel } from "@/model/resume_note_model";
import { partsOf } from "@/texts/text_utils";

/**
 * Null becomes "", which lets periodOf put 至今 for a missing end. Only the first hyphen is
 * replaced, enough for "2022-09", which gives "2022.09".
 */
const dotted = (month: string | null) => (month ?? "").replace("-", ".");

/** From one month to another, both as "2022-09"; what has no end still lasts. */
export const periodOf = (from: string | null, to: string | null): string =>
  from || to ? `${dotted(from)}-${dotted(to) || "至今"}` : "";

/**
 * With endThisDay at 1 a stored thenEndTime is ignored; the null makes periodOf end a known start
 * with 至今.
 */
export const endOf = ({ thenEndTime, endThisDay }: WorkExperienceModel) => (endThisDay === 1 ? null : thenEndTime);

/** Names joined by ",". */
export const ResumeTags = ({ of, className = "mt-12" }: { of: string | null; className?: string }) => (
  <span className={`flex flex-wrap gap-8 empty:hidden ${className}`}>
    {partsOf(of).map((text, at) => (
      <span key={at} className="rounded-4 bg-[#EAEAEA] px-10 py-4 text-11 text-ink-soft">
        {text}
      </span>
    ))}
  </span>
);

/*
 * Draws one person from the lists of an exposure card as a row to tap, with face, name and a line
 * of facts.
 */
import type { PropExposureLookModeRecords } from "@/model/props/effect_models";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { TalentFace } from "@/widgets/talents/talent_card";

/** A talent whom a card has reached; leads to their resume. */
export const TalentRow = ({ talent }: { talent: PropExposureLookModeRecords }) => {
  const { userId, resumeId, nickName, workYear, background, salary } = talent;
  // An empty workYear stands for a new graduate, while null drops the fact; 3 gives 3年经验. A null
  // salary reads 面议. Facts that come out empty are filtered away below, so no divider is left for
  // them.
  const facts = [
    workYear === "" ? "应届生" : workYear && `${workYear}年经验`,
    background,
    salary === null ? "面议" : `${salary}K`,
  ];
  // Without a userId or a resumeId the row is still drawn, but a tap does nothing.
  return (
    <button
      type="button"
      className="flex w-full items-center gap-10 presses-row rounded-8 bg-white p-14 text-left"
      onClick={() => userId && resumeId && void RecruiterNavigator.toTalentPositionInfo(userId, resumeId, 0)}
    >
      <TalentFace talent={talent} />
      <span className="min-w-0 flex-1">
        <span className="block truncate text-16 font-medium">{nickName}</span>
        <span className="mt-6 flex divide-x-[0.5px] divide-ink-faint text-12 leading-12 text-ink-soft *:px-5 *:first:pl-0">
          {facts.filter(Boolean).map((fact) => (
            <span key={fact}>{fact}</span>
          ))}
        </span>
      </span>
    </button>
  );
};

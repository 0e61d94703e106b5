/*
 * Draws what is known of a company: its name over a row of facts, or a row with its hours, rest
 * days and overtime. Both collect candidate texts first and filter out the empty ones, so dividers
 * and icons are drawn only for texts that exist. The name block goes through an observer
 * component, which draws again when observable state read during its render changes; the working
 * hours are computed by a plain function and depend on its arguments alone.
 */
import { observer } from "mobx-react-lite";
import { Fragment } from "react";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { unit } from "../unit";
import { VelmoraImage } from "../velmora_image";

interface ShortInfoLook {
  /**
   * Has no default: left out, the name keeps the weight it inherits.
   */
  corporationNameWeight?: number;
  nameColor?: string;
  nameSize?: number;
  infoColor?: string;
  infoSize?: number;
  spaceSize?: number;
}

/** A company's name over its financing stage, size and industry, as far as they are known. */
export const getCompanyShortInfo = (
  name: string,
  financeStage: number | null,
  scale: number | null,
  industry: string | null,
  look: ShortInfoLook = {},
) => <CompanyShortInfo name={name} financeStage={financeStage} scale={scale} industry={industry} look={look} />;

interface ShortInfoProps {
  name: string;
  financeStage: number | null;
  scale: number | null;
  industry: string | null;
  look: ShortInfoLook;
}

/**
 * The name lookups stay inside this render so that the observer can track what they read; done in
 * getCompanyShortInfo, they would belong to the caller's render.
 */
const CompanyShortInfo = observer(({ name, financeStage, scale, industry, look }: ShortInfoProps) => {
  const facts = [
    nameOf(financeStage, DictionaryEnum.financing),
    nameOf(scale, DictionaryEnum.scaleOfCompany),
    industry,
  ].filter(Boolean);
  // Defaults stand in for undefined fields only, so a size or space of 0 is kept.
  const {
    nameSize = 14,
    nameColor = "var(--color-ink-soft)",
    infoSize = 12,
    infoColor = "var(--color-ink-faint)",
    spaceSize = 2,
  } = look;
  // The facts' row keeps the height of one line even when no fact is known. In a narrow place only
  // the last fact shrinks and is cut off.
  return (
    <div className="min-w-0">
      <div style={{ fontSize: unit(nameSize), color: nameColor, fontWeight: look.corporationNameWeight }}>{name}</div>
      <div
        className="flex min-h-lh items-center"
        style={{ marginTop: unit(spaceSize), fontSize: unit(infoSize), color: infoColor }}
      >
        {facts.map((fact, index) => (
          <Fragment key={fact}>
            {index > 0 && <span className="mx-5 h-[1em] w-px shrink-0 bg-current" />}
            <span className="shrink-0 last:shrink last:truncate">{fact}</span>
          </Fragment>
        ))}
      </div>
    </div>
  );
});

interface WorkTimeLook {
  isOnlyShowTime?: boolean;
  showIcon?: boolean;
  /**
   * Colours the texts only; the icons stay white.
   */
  timeColor?: string;
}

/** Working hours ("上午09:00-下午18:00"), rest days and overtime, as far as they are known. */
export function companyWorkTimeInfo(
  restDays: string | null,
  overtime: string | null,
  end: string | null,
  start: string | null,
  { isOnlyShowTime = false, showIcon = true, timeColor = "white" }: WorkTimeLook = {},
) {
  // A missing time leaves the list before the join, so no hyphen is left over: without an end,
  // 09:00 gives "上午09:00", and without both the text is empty. Note that the parameters take the
  // end before the start.
  const hours = [start, end].flatMap((time) => (time ? [VelmoraUtils.getTimeBy12(time) + time] : [])).join("-");
  // With isOnlyShowTime the other two texts become empty, and the filter below drops them just as
  // it drops unknown ones.
  const entries = [
    { icon: "work_plan", text: hours },
    { icon: "day_off_times", text: isOnlyShowTime ? "" : restDays },
    { icon: "time", text: isOnlyShowTime ? "" : overtime },
  ].filter(({ text }) => text);
  return (
    <div className="flex items-center justify-between text-12" style={{ color: timeColor }}>
      {entries.map(({ icon, text }) => (
        <span key={icon} className="flex items-center gap-8">
          {showIcon && <VelmoraImage source={`assets/images/${icon}.svg`} width={14} height={14} color="white" />}
          {text}
        </span>
      ))}
    </div>
  );
}

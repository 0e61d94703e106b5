/*
 * Shows a calendar of whole weeks and reports the day that is tapped. getDays begins on a Sunday,
 * which keeps the days under their weekday headings. It also brings days outside the permitted
 * span to fill the weeks; canChoose disables those. The chosen day is held by the parent and comes
 * back as date.
 */
import { observer } from "mobx-react-lite";
import { TownTime } from "@/core/town_time";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { canChoose, getDays } from "./interview_times";

interface Props {
  /** As in "2024-05-20"; empty for none. */
  date: string;
  onSelect: (date: string) => void;
}

/** The weeks from today on, of which one day is chosen. */
export const RecruitInterViewDateView = observer(({ date, onSelect }: Props) => (
  <div className="grid grid-cols-7 justify-items-center text-center">
    {[..."日一二三四五六"].map((weekday) => (
      <span key={weekday} className="py-8 text-16">
        {weekday}
      </span>
    ))}
    {getDays().map((day) => {
      // Serves as key, as the value reported and for the comparison with date, so both must be
      // written alike.
      const text = DateTimeUtils.getYYYYMMdd(day);
      return <DayCell key={text} day={day} isChosen={text === date} onTap={() => onSelect(text)} />;
    })}
  </div>
));

function DayCell({ day, isChosen, onTap }: { day: TownTime; isChosen: boolean; onTap: () => void }) {
  const isToday = day.isSame("day", TownTime.now());
  // Today goes before the month's name when it is also the first. A chosen day shows its number
  // alone.
  const label = isToday ? "今天" : day.day === 1 ? DateTimeUtils.getMonthName(day.month) : "";
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      aria-label={day.format("M月D日")}
      disabled={!canChoose(day)}
      className="group flex h-50 w-full items-center justify-center leading-none disabled:text-ink-faint"
      onClick={() => onTap()}
    >
      <span className="flex size-40 flex-col items-center justify-center gap-3 rounded-full group-aria-pressed:size-32 group-aria-pressed:bg-brand group-aria-pressed:text-white">
        {day.day}
        {label && !isChosen && <span className="text-11 whitespace-nowrap">{label}</span>}
      </span>
    </button>
  );
}

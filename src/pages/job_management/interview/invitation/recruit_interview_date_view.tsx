import type { Dayjs } from "dayjs";
import { useState } from "react";
import { serverNow } from "@/core/server_time";
import { DateTimeUtils } from "@/utils/date_time_utils";
import { canChoose, getDays } from "./interview_times";

interface Props {
  /** As in "2024-05-20"; empty for none. */
  date: string;
  onSelect: (date: string) => void;
}

/** The weeks from today on, of which one day is chosen. */
export function RecruitInterViewDateView({ date, onSelect }: Props) {
  const [days] = useState(() => getDays());
  return (
    <div className="grid grid-cols-7 justify-items-center text-center">
      {[..."日一二三四五六"].map((weekday) => (
        <span key={weekday} className="py-8 text-16">
          {weekday}
        </span>
      ))}
      {days.map((day) => {
        const text = DateTimeUtils.getYYYYMMdd(day.toDate());
        return <DayCell key={text} day={day} isChosen={text === date} onTap={() => onSelect(text)} />;
      })}
    </div>
  );
}

function DayCell({ day, isChosen, onTap }: { day: Dayjs; isChosen: boolean; onTap: () => void }) {
  const isToday = day.isSame(serverNow(), "day");
  const label = isToday ? "今天" : day.date() === 1 ? DateTimeUtils.getMonthName(day.month() + 1) : "";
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
        {day.date()}
        {label && !isChosen && <span className="text-11 whitespace-nowrap">{label}</span>}
      </span>
    </button>
  );
}

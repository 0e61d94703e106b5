/*
 * Lets the user set an interview's time on three wheels: the kind, the start, and then the minute
 * or the end. The state holds positions only; the lists are worked out anew at each render from
 * the date, the kind and the chosen hour. Confirming joins the texts at those positions into the
 * form that wheelsAt reads back.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { Wheel } from "@/widgets/wheels/wheel";
import { WheelSheet } from "@/widgets/wheels/wheel_sheet";
import { endHours, startHours, startMinutes, wheelsAt } from "./interview_times";

/**
 * The order matters: position 1 is the precise kind, here and in wheelsAt.
 */
const KINDS = ["宽松时间", "精准时间"];

const twoDigits = (numbers: readonly number[]) => numbers.map(VelmoraUtils.zeroFill);
const fullHours = (hours: readonly number[]) => twoDigits(hours).map((hour) => `${hour}:00`);

export const RecruitInterviewDatePicker = {
  /** "09:00-10:00" for some time between the two, "09:35" for just that minute; it begins with the one that stood there. */
  show: (date: string, time: string) => navigator.openSheet<string>(<TimeSheet date={date} time={time} />),
};

function TimeSheet({ date, time }: { date: string; time: string }) {
  const layer = useLayer();
  const [at, setAt] = useState(() => wheelsAt(date, time));
  const isPrecise = at.kind === 1;
  const hours = startHours(date, isPrecise);
  // A change of kind keeps this hour, not its position: today at 10:20, 14 is at 4 among the
  // precise hours but at 3 among the full ones.
  const hour = hours[at.start] ?? 0;
  const starts = isPrecise ? twoDigits(hours) : fullHours(hours);
  // This list hangs on the hour, so a new start or kind puts its wheel back to 0.
  const ends = isPrecise ? twoDigits(startMinutes(date, hour)) : fullHours(endHours(hour));
  const mark = isPrecise ? ":" : "-";
  return (
    <WheelSheet title="请选择面试时间" onConfirm={() => layer.close(starts[at.start] + mark + ends[at.end])}>
      <Wheel
        label="时间类型"
        items={KINDS}
        index={at.kind}
        onChange={(kind) => setAt({ kind, start: Math.max(0, startHours(date, kind === 1).indexOf(hour)), end: 0 })}
        className="text-14"
      />
      <Wheel
        label={isPrecise ? "小时" : "开始"}
        items={starts}
        index={at.start}
        onChange={(start) => setAt(({ kind }) => ({ kind, start, end: 0 }))}
        className="text-14"
      />
      <span className="w-20 self-center text-center text-14">{mark}</span>
      <Wheel
        label={isPrecise ? "分钟" : "结束"}
        items={ends}
        index={at.end}
        onChange={(end) => setAt((before) => ({ ...before, end }))}
        className="text-14"
      />
    </WheelSheet>
  );
}

/*
 * Shows two wheels over one list of half hours, for the start and the end. The sheet keeps
 * positions in that list and turns them back into texts only on confirming, when the end must lie
 * after the start.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { VelmoraToast } from "../velmora_toast";
import { steps } from "./steps";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

export interface WorkTime {
  /** As in "09:30". */
  startTime: string;
  endTime: string;
}

/** Picks a company's daily working hours, which end on the day they begin. */
export const WorkTimeBottomSheetView = (current: WorkTime): Promise<WorkTime | null> =>
  navigator.openSheet(<WorkTimeSheet {...current} />);

/**
 * 48 texts in ascending order, so "09:00" is at 18 and "18:00" at 36.
 */
const times = steps(0, 23).flatMap((hour) => [
  `${VelmoraUtils.zeroFill(hour)}:00`,
  `${VelmoraUtils.zeroFill(hour)}:30`,
]);

function WorkTimeSheet({ startTime, endTime }: WorkTime) {
  const layer = useLayer();
  // A time off the half hours, such as "08:15", is not found: -1 becomes 0, and the wheel stands
  // at "00:00".
  const [start, setStart] = useState(Math.max(0, times.indexOf(startTime)));
  const [end, setEnd] = useState(Math.max(0, times.indexOf(endTime)));
  const confirm = () => {
    // Positions compare like times because the list ascends. Equal times are refused too, and the
    // sheet stays open.
    if (end <= start) return VelmoraToast.show("开始时间不能大于结束时间");
    layer.close({ startTime: times[start], endTime: times[end] });
  };
  return (
    <WheelSheet title="工作时间" onConfirm={confirm}>
      <Wheel label="开始时间" items={times} index={start} onChange={setStart} />
      <Wheel label="结束时间" items={times} index={end} onChange={setEnd} />
    </WheelSheet>
  );
}

import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { VelmoraToast } from "../velmora_toast";
import { steps } from "./steps";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

/** One daily working period of a part-time post. */
export class TimeModel {
  constructor(
    /** As in "08:30"; the hour goes from 00 to 24. */
    readonly startTime: string,
    readonly endTime: string,
  ) {}

  /** It ends on the next day. */
  get isMorrow(): boolean {
    return this.endTime < this.startTime;
  }

  toMap() {
    return { startTime: this.startTime, endTime: this.endTime, isMorrow: this.isMorrow };
  }
}

export const partTimeSheetView = (): Promise<TimeModel | null> => navigator.openSheet(<PartTimeSheet />);

/** The hours; "24" is the end of the day. */
export const loadListData1 = () => steps(0, 24).map(VelmoraUtils.zeroFill);

/** The minutes. */
export const loadListData2 = () => steps(0, 45, 15).map(VelmoraUtils.zeroFill);

/** The period between two times, or null when it has no length. */
export function dailyPeriod(startTime: string, endTime: string): TimeModel | null {
  // The day's end is the next day's beginning.
  if (startTime === endTime || (startTime === "24:00" && endTime === "00:00")) return null;
  return new TimeModel(startTime, endTime);
}

const hours = loadListData1();
const minutes = loadListData2();
const lastMinutes = minutes.slice(0, 1);

/** The time on an hour and a minute wheel. */
function useTime(first: number) {
  const [hour, setHour] = useState(first);
  const [minute, setMinute] = useState(0);
  const isLast = hour === hours.length - 1;
  const turnHour = (at: number) => {
    setHour(at);
    if (at === hours.length - 1) setMinute(0);
  };
  return {
    text: `${hours[hour]}:${minutes[minute]}`,
    hour: { items: hours, index: hour, onChange: turnHour },
    minute: { items: isLast ? lastMinutes : minutes, index: minute, onChange: setMinute },
  };
}

const Between = ({ mark }: { mark: string }) => <span className="flex-1 self-center text-center text-14">{mark}</span>;

function PartTimeSheet() {
  const layer = useLayer();
  const start = useTime(9);
  const end = useTime(18);
  const confirm = () => {
    const period = dailyPeriod(start.text, end.text);
    if (!period) return VelmoraToast.show("不可选择相同时间段");
    layer.close(period);
  };
  return (
    <WheelSheet title="请选择工作时间段" onConfirm={confirm}>
      <Wheel label="开始小时" {...start.hour} className="text-14" />
      <Between mark=":" />
      <Wheel label="开始分钟" {...start.minute} className="text-14" />
      <Between mark="-" />
      <Wheel label="结束小时" {...end.hour} className="text-14" />
      <Between mark=":" />
      <Wheel label="结束分钟" {...end.minute} className="text-14" />
    </WheelSheet>
  );
}

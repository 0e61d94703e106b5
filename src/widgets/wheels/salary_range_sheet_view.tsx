import { observer } from "mobx-react-lite";
import { useState } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { payText } from "@/shared/pay_text";
import { VelmoraToast } from "../velmora_toast";
import { steps, withStored } from "./steps";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

/** Whole yuan for one settlement unit. */
export interface PartTimeSalary {
  unitCode: number;
  lowest: number;
  highest: number;
  /** As in "50-80元/天" or "200元/天". */
  text: string;
}

type Stored = Omit<PartTimeSalary, "text">;

interface RangeProps {
  settlementMethod: number;
  /** The wheels open on it, unless its unit isn't offered. */
  current?: Stored;
}

/** Picks the salary of a part-time post, in the units that go with its settlement method. */
export const salaryRangeSheetView = (settlementMethod: number, current?: Stored): Promise<PartTimeSalary | null> =>
  navigator.openSheet(<SalaryRangeSheet settlementMethod={settlementMethod} current={current} />);

/** For each unit's code the first and the last amount, and the step between them. */
const amounts: Record<number, [first: number, last: number, step: number]> = {
  1: [5, 150, 5],
  2: [50, 1000, 10],
  3: [100, 4000, 100],
  4: [500, 15000, 500],
};

const FIRST = { unit: 0, low: 0, high: 0 };

/** Settlement methods that don't go with every unit. */
const unitsOfMethod: Record<number, number[]> = { 1: [1, 2], 2: [1, 2, 3] };

export function settlementUnit(settlementMethod: number): DefaultModel[] {
  const units = itemsOf(DictionaryEnum.settlementUnit);
  const fitting = unitsOfMethod[settlementMethod];
  return units.filter(({ code }) => !fitting || fitting.includes(code ?? 0));
}

/** The lowest amounts of a unit; null when it has none. */
export function loadListData1(unitCode: number): string[] | null {
  const range = amounts[unitCode];
  return range ? steps(...range).map(String) : null;
}

/** The highest amounts that go with one of the lowest; the first is the same, for pay that is one sum. */
export function loadListData2(unitCode: number, position: number, lowest: readonly string[]): string[] | null {
  const range = amounts[unitCode];
  if (!range) return null;
  const [, last, step] = range;
  return steps(Number(lowest[position]), last, step).map(String);
}

/** What the wheels offer for a unit and a row of the lowest amounts. */
function offeredFor(unitCode: number, low: number, stored: Stored | undefined) {
  const own = stored?.unitCode === unitCode ? stored : null;
  const lowest = withStored(loadListData1(unitCode) ?? [], own ? String(own.lowest) : null);
  const isOwn = own && lowest[low] === String(own.lowest);
  const highest = withStored(loadListData2(unitCode, low, lowest) ?? [], isOwn ? String(own.highest) : null);
  return { lowest, highest };
}

function placesOf(stored: Stored, units: readonly DefaultModel[]) {
  const unit = units.findIndex(({ code }) => code === stored.unitCode);
  if (unit < 0) return FIRST;
  const low = offeredFor(stored.unitCode, 0, stored).lowest.indexOf(String(stored.lowest));
  return { unit, low, high: offeredFor(stored.unitCode, low, stored).highest.indexOf(String(stored.highest)) };
}

const SalaryRangeSheet = observer(({ settlementMethod, current }: RangeProps) => {
  const layer = useLayer();
  const units = settlementUnit(settlementMethod).filter(({ code }) => amounts[code ?? 0]);
  const [at, setAt] = useState(() => (current ? placesOf(current, units) : FIRST));
  const unit = units[at.unit];
  const unitCode = unit?.code ?? 0;
  const { lowest, highest } = offeredFor(unitCode, at.low, current);
  const confirm = () => {
    if (!unit) return VelmoraToast.show("暂无数据");
    const [low, high] = [Number(lowest[at.low]), Number(highest[at.high])];
    layer.close({ unitCode, lowest: low, highest: high, text: payText(low, high) + (unit.name ?? "") });
  };
  return (
    <WheelSheet title="职位薪资（单位：元）" onConfirm={confirm}>
      <Wheel
        label="最低"
        items={lowest}
        index={at.low}
        onChange={(low) => setAt(({ unit }) => ({ unit, low, high: 0 }))}
      />
      <Wheel
        label="最高"
        items={highest}
        index={at.high}
        onChange={(high) => setAt((before) => ({ ...before, high }))}
      />
      <Wheel
        label="单位"
        items={units.map(({ name }) => name ?? "")}
        index={at.unit}
        onChange={(unit) => setAt({ unit, low: 0, high: 0 })}
      />
    </WheelSheet>
  );
});

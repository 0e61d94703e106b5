/*
 * Opens a sheet with two wheels, the lowest and the highest monthly salary, and resolves with the
 * confirmed pair. The second wheel's list is worked out from the row of the first, so turning the
 * first puts the second back on its top row. A stored pair is added to the lists through
 * `withStored`.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { steps, withStored } from "./steps";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

/** A monthly salary in thousands of yuan; twice 0 is "面议". */
export interface MonthlySalary {
  lowest: number;
  highest: number;
}

/** Picks the monthly salary of a full-time post. */
export const contactBottomSheetView = (lowest: number, highest: number): Promise<MonthlySalary | null> =>
  navigator.openSheet(<SalarySheet lowest={lowest} highest={highest} />);

function highestOf(lowest: number): number[] {
  // "面议" goes only with itself.
  if (lowest === 0) return [0];
  if (lowest < 10) return steps(lowest + 1, lowest + 5);
  // An odd lowest adds one to the end, so that steps of 2 land on it: 11 gives 13 to 23, 20 gives
  // 22 to 40.
  if (lowest <= 40) return steps(lowest + 2, 2 * lowest + (lowest % 2), 2);
  return lowest <= 80 ? steps(lowest + 5, 2 * lowest, 5) : steps(lowest + 10, 2 * lowest, 10);
}

/** The highest amounts that go with each lowest one. */
export const buildSalaryData = (): Map<number, number[]> =>
  new Map([0, ...steps(1, 30), ...steps(35, 100, 5), ...steps(110, 160, 10)].map((low) => [low, highestOf(low)]));

export function salaryLabel(thousands: number): string {
  if (thousands === 0) return "面议";
  return thousands < 10 ? `${thousands}千` : `${thousands / 10}万`;
}

const salaries = buildSalaryData();

function SalarySheet({ lowest, highest }: MonthlySalary) {
  const layer = useLayer();
  const lowests = withStored([...salaries.keys()], lowest);
  const [low, setLow] = useState(lowests.indexOf(lowest));
  // The stored highest is offered only beside its own lowest, and only when it is above it.
  const isStored = lowests[low] === lowest && highest > lowest;
  const highests = withStored(highestOf(lowests[low]!), isStored ? highest : null);
  const [high, setHigh] = useState(Math.max(0, highests.indexOf(highest)));
  const turnLow = (at: number) => {
    setLow(at);
    setHigh(0);
  };
  return (
    <WheelSheet title="期望薪资" onConfirm={() => layer.close({ lowest: lowests[low], highest: highests[high] })}>
      <Wheel label="最低" items={lowests.map(salaryLabel)} index={low} onChange={turnLow} />
      <Wheel label="最高" items={highests.map(salaryLabel)} index={high} onChange={setHigh} />
    </WheelSheet>
  );
}

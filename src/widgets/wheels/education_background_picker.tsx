/*
 * Shows a wheel of education levels, with a study mode wheel beside it for the higher ones, and a
 * sheet that asks for both. The picker keeps the turned places itself and reports the resulting
 * pair through `onChanged`, first once the levels are there. The sheet stores the last pair in a
 * ref and checks it only on confirming.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { VelmoraLog } from "@/core/velmora_logger";
import { DefaultModel } from "@/model/default_model";
import { VelmoraToast } from "../velmora_toast";
import { Wheel } from "./wheel";
import { PickerSheet } from "./wheel_sheet";

/** An education level, and whether it was studied for full-time. */
export type EducationBackground = [level: DefaultModel, studyMode: DefaultModel];

/**
 * `confirm` compares with this very object, so the list has to hold it and not a copy. Its code -1
 * is also what the sheet passes for an unknown mode.
 */
const NOT_CHOSEN = new DefaultModel({ code: -1, name: "请选择" });
const FULL_TIME = new DefaultModel({ code: 0, name: "全日制" });
const PART_TIME = new DefaultModel({ code: 1, name: "非全日制" });
const fullTimeList = [NOT_CHOSEN, FULL_TIME, PART_TIME];

const placeOf = (items: readonly DefaultModel[], wanted: number) => {
  const at = items.findIndex(({ code }) => code === wanted);
  // A code that isn't in the list, or an empty list, gives the first row.
  return Math.max(at, 0);
};

/**
 * A missing name becomes an empty row, so that places on the wheel still match those in the list.
 */
const namesOf = (items: readonly DefaultModel[]) => items.map(({ name }) => name ?? "");

/**
 * The row and wheel sizes match `h-41` of the band behind the chosen row and `h-220` of the box.
 */
const look = { rowSize: 41, size: 220, className: "text-14" };

interface PickerProps {
  initialBackground: number;
  /** -1 when it isn't known. */
  initialFullTimeType: number;
  /** Told at the start and after every change. */
  onChanged: (...chosen: EducationBackground) => void;
}

/** Two wheels: the level and, for the higher ones, the study mode. */
export const EducationBackgroundPicker = observer(
  ({ initialBackground, initialFullTimeType, onChanged }: PickerProps) => {
    // "不限" is for those who ask for an education.
    const levels = itemsOf(DictionaryEnum.education).filter(({ code }) => code !== 0);
    // Until it is turned the wheel stands on the initial level, also when the levels arrive late.
    const [turnedTo, setTurnedTo] = useState<number | null>(null);
    const [mode, setMode] = useState(placeOf(fullTimeList, initialFullTimeType));
    const at = turnedTo ?? placeOf(levels, initialBackground);
    const level = levels[at];
    // Only codes from 4 up have a mode to choose; no level counts as 0.
    const hasModes = (level?.code ?? 0) > 3;
    // Lower levels are reported as full-time whatever `mode` holds. `mode` itself is kept, so
    // turning back to a higher level shows the earlier choice.
    const studyMode = hasModes ? fullTimeList[mode]! : FULL_TIME;

    // Calls the latest `onChanged` without being a dependency: the sheet passes a new function on
    // each render, which must not report again.
    const report = useEffectEvent(onChanged);
    useEffect(() => {
      if (level) report(level, studyMode);
    }, [level, studyMode]);

    const turnLevel = (to: number) => {
      VelmoraLog.d(`-----选择 学历 ${levels[to]?.name}`);
      setTurnedTo(to);
    };

    return (
      <div className="relative isolate flex h-220 shrink-0 px-24 font-medium">
        <div className="absolute inset-x-24 top-1/2 -z-10 h-41 -translate-y-1/2 rounded-8 bg-[#747480]/8" />
        <Wheel label="学历" {...look} items={namesOf(levels)} index={at} onChange={turnLevel} />
        {hasModes ? (
          <Wheel label="学习形式" {...look} items={namesOf(fullTimeList)} index={mode} onChange={setMode} />
        ) : (
          <div className="flex-1" />
        )}
      </div>
    );
  },
);

/** Picks the highest education; the codes are those known so far. */
export const showEduBackgroundPicker = (
  fullTimeType: number | null,
  background: number | null,
): Promise<EducationBackground | null> =>
  navigator.openSheet(<EducationSheet fullTimeType={fullTimeType ?? -1} background={background ?? 1} />);

function EducationSheet({ fullTimeType, background }: { fullTimeType: number; background: number }) {
  const layer = useLayer();
  // A ref, since nothing drawn depends on it and a report need not render the sheet again.
  const chosen = useRef<EducationBackground | null>(null);
  const confirm = () => {
    // Still null while there are no levels, as the picker then reports nothing.
    if (!chosen.current) return VelmoraToast.show("请选择");
    if (chosen.current[1] === NOT_CHOSEN) return VelmoraToast.show("请选择是否是全日制");
    layer.close(chosen.current);
  };
  return (
    <PickerSheet title="请选择最高学历" confirmText="确认" onConfirm={confirm}>
      <div className="h-12" />
      <EducationBackgroundPicker
        initialBackground={background}
        initialFullTimeType={fullTimeType}
        onChanged={(...pair) => {
          chosen.current = pair;
        }}
      />
      <div className="h-12" />
    </PickerSheet>
  );
}

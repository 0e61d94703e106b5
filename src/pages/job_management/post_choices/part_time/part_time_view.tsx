/*
 * Draws the chips for days and hours and, while the hours are custom, the list of periods with its
 * button for adding one. Taps go to the logic, and both components read the same logic through
 * useLogic, so a change made by one shows in the other. Hiding the periods loses nothing, because
 * they are kept in the logic and not in the component.
 */
import { Plus, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Chip } from "@/widgets/chip";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { ActionsSave } from "@/widgets/velmora_app_bar";
import type { TimeModel } from "@/widgets/wheels/part_time_sheet_view";
import { PartTimeLogic } from "./part_time_logic";

/**
 * A period from 22:00 to 06:00 that ends on the next day reads 22:00-次日06:00.
 */
const labelOf = ({ startTime, endTime, isMorrow }: TimeModel) => `${startTime}-${isMorrow ? "次日" : ""}${endTime}`;

const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className="pt-28 pb-14 text-16 font-semibold">{title}</h2>
    <div className="flex flex-wrap gap-x-16 gap-y-14">{children}</div>
  </section>
);

export const PartTimePage = observer(() => {
  // The logic binds its methods, so they can be passed on without it.
  const { weekList, isChosen, clickWeek, isCustomTime, clickTime, save } = useLogic(PartTimeLogic);
  return (
    <Page appBar={{ actions: <ActionsSave onTap={save} /> }} className="px-24 pb-24">
      <Heading title="选择兼职时间" />
      <Part title="工作日">
        {weekList.map((day) => (
          <Chip key={day.code} text={day.name} isChosen={isChosen(day)} onTap={() => clickWeek(day)} />
        ))}
      </Part>
      <Part title="工作时间">
        <Chip text="自定义时间" isChosen={isCustomTime} onTap={() => clickTime(true)} />
        <Chip text="不限时间" isChosen={!isCustomTime} onTap={() => clickTime(false)} />
      </Part>
      {isCustomTime && <Periods />}
    </Page>
  );
});

/**
 * Equal periods may stand side by side, so rows are keyed by position, while removal hands over
 * the period itself.
 */
const Periods = observer(() => {
  const { timeList, removeTime, clickAddTime } = useLogic(PartTimeLogic);
  return (
    <div className="flex flex-wrap gap-x-16 gap-y-14 pt-20 text-12">
      {timeList.map((period, at) => (
        <button
          key={at}
          type="button"
          aria-label={`删除${labelOf(period)}`}
          className="flex h-32 items-center gap-6 rounded-4 bg-ground px-12"
          onClick={() => removeTime(period)}
        >
          {labelOf(period)}
          <X className="size-14 text-ink-faint" />
        </button>
      ))}
      <button
        type="button"
        className="flex h-32 items-center gap-4 rounded-4 bg-ground px-12"
        onClick={() => clickAddTime()}
      >
        <Plus className="size-14" />
        添加时间段
      </button>
    </div>
  );
});

export const PartTimeBinding = binding(PartTimePage, PartTimeLogic);

import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { DateChoice, type DateOptions } from "./date_choice";
import { Wheel } from "./wheel";
import { WheelSheet } from "./wheel_sheet";

/**
 * Picks a day or a month: 2024年03月05日, 2024年03月 or 至今; `plainDate` makes of it what is stored. The years offered
 * end with this one (`yearMode` 1) or begin with it (2); any other mode offers both.
 */
export const dateSelectDialog = (title: string, yearMode: number, options?: DateOptions): Promise<string | null> =>
  navigator.openSheet(<DateSheet title={title} choice={new DateChoice(yearMode, options)} />);

const DateSheet = observer(({ title, choice }: { title: string; choice: DateChoice }) => {
  const layer = useLayer();
  const { isUpNow, isVisibleDay } = choice;
  return (
    <WheelSheet title={title} onConfirm={() => layer.close(choice.text)}>
      <Column isShown>
        <Wheel label="年" items={choice.years} index={choice.year} onChange={choice.turnYear} onRest={choice.rest} />
      </Column>
      <Column isShown={!isUpNow}>
        <Wheel label="月" items={choice.months} index={choice.month} onChange={choice.turnMonth} onRest={choice.rest} />
      </Column>
      <Column isShown={!isUpNow && isVisibleDay}>
        <Wheel label="日" items={choice.days} index={choice.day} onChange={choice.turnDay} />
      </Column>
    </WheelSheet>
  );
});

/** Makes room and gives it up smoothly, so that the year does not jump aside under the finger. */
const Column = ({ isShown, children }: { isShown: boolean; children: ReactNode }) => (
  <div
    className={`flex min-w-0 basis-0 transition-[flex-grow,opacity] duration-250 ${isShown ? "grow" : "grow-0 opacity-0"}`}
  >
    {isShown && children}
  </div>
);

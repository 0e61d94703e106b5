/*
 * Edits the company's working hours through one row that opens a time sheet, and its rest days and
 * overtime through two rows of chips. The view keeps no state: the row and the chips show the
 * logic's fields, and taps write back into them. Nothing reaches the server before the bar button
 * runs save.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Chip } from "@/widgets/chip";
import { Heading, PartHeading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { BarButton } from "@/widgets/velmora_app_bar";
import { JMEditCompanyWorkTimeController } from "./company_work_time_logic";

export const JMEditCompanyWorktimeView = observer(() => {
  // Needed whole besides the parts taken from it, since the chips read logic[field] anew and the
  // setter writes to the object.
  const logic = useLogic(JMEditCompanyWorkTimeController);
  const { startTime, endTime, chooseTimes, save, known } = logic;
  // Both ends are required: "09:00" and "18:00" give "09:00-18:00", while one empty end makes the
  // whole text empty, and the row then shows its faint prompt.
  const times = startTime && endTime && `${startTime}-${endTime}`;
  // Builds the chips for either code. The comparison goes through known, so with a code that the
  // dictionary lacks the first chip looks chosen, just as save would send it. A tap only sets the
  // field.
  const choice = (dictionary: DictionaryEnum, field: "breakStatus" | "overtime") => (
    <div className="flex gap-9 border-b-[0.5px] border-line pt-12 pb-20">
      {itemsOf(dictionary).map(({ code, name }) => (
        <Chip
          key={code}
          text={name}
          isChosen={code === known(dictionary, logic[field])}
          onTap={() => setter(logic, field)(code ?? 0)}
          className="min-h-36 flex-1 px-4 text-12"
        />
      ))}
    </div>
  );
  return (
    <Page appBar={{ actions: <BarButton title="保存" onTap={save.run} /> }} className="px-24 pb-24">
      <Heading title="公司标准工作时间" note="添加工作时间，标准时间仅为求职者参考，不代表公司下所有职位工作时间" />
      <Part title="工作时间">
        <Row onTap={chooseTimes.run} className="min-h-52 justify-between text-14">
          <span className={times ? "" : "text-ink-faint"}>{times || "选择时间段"}</span>
          <Arrow />
        </Row>
      </Part>
      <Part title="休息时间">{choice(DictionaryEnum.restTime, "breakStatus")}</Part>
      <Part title="加班情况">{choice(DictionaryEnum.overTime, "overtime")}</Part>
    </Page>
  );
});

/**
 * Sets a heading above its content, giving the three sections the same spacing.
 */
const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="pt-24">
    <PartHeading>{title}</PartHeading>
    {children}
  </section>
);

export const JMEditCompanyWorkTimeBinding = binding(JMEditCompanyWorktimeView, JMEditCompanyWorkTimeController);

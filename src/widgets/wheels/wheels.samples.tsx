/*
 * Lists the pickers as rows, one per entry of `pickers`, to be tried by hand. A tap on a row makes
 * sure the shared data service is there, waits for its dictionary, opens the picker and waits for
 * its answer. The answer is kept under the row's name and shown at its end as JSON.
 */
import { useState } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { find, put } from "@/core/navigator";
import { Row } from "../row";
import { JobWantedDialog } from "../sheets/job_wanted_dialog";
import { contactBottomSheetView } from "./contact_bottom_sheet_view";
import { dateSelectDialog } from "./date_select_dialog";
import { showEduBackgroundPicker } from "./education_background_picker";
import { partTimeSheetView } from "./part_time_sheet_view";
import { redEnvelopeSelector } from "./red_envelope_selector";
import { salaryRangeSheetView } from "./salary_range_sheet_view";
import { singleRollerDialog } from "./single_roller_dialog";
import { steps } from "./steps";
import { WorkTimeBottomSheetView } from "./worktime_bottom_sheet_view";

export const title = "滚轮";

/**
 * A function, so that the dictionary is read when a sample opens and not when the module loads,
 * which comes before `open` has waited for the data.
 */
const experience = () => itemsOf(DictionaryEnum.experience);

/**
 * The key is both the text of the row and the name under which its result is kept, so two samples
 * must not share one. Each value is a function, as calling it opens the sheet.
 */
const pickers: Record<string, () => Promise<unknown>> = {
  "出生年月（已存1998-05-03）": () => dateSelectDialog("出生年月", 1, { current: "1998-05-03" }),
  "入职时间（不晚于今天）": () => dateSelectDialog("选择时间", 1, { isVisibleDay: false, isFuture: false }),
  "离职时间（已存至今）": () =>
    dateSelectDialog("选择时间", 1, { current: "至今", isUpNow: true, isVisibleDay: false }),
  "成立时间（1980年起）": () => dateSelectDialog("成立时间", 1, { years: [1980, 2030] }),
  招聘截止时间: () => dateSelectDialog("请选择招聘截止时间", 2),
  期望薪资: () => contactBottomSheetView(8, 12),
  工作时间: () => WorkTimeBottomSheetView({ startTime: "09:00", endTime: "18:00" }),
  兼职时间段: () => partTimeSheetView(),
  兼职薪资: () => salaryRangeSheetView(2),
  经验要求: () => singleRollerDialog("请选择经验要求", experience()[3] ?? null, experience()),
  签到红包: () => redEnvelopeSelector(20, steps(0, 200)),
  最高学历: () => showEduBackgroundPicker(null, 5),
  求职状态: () => JobWantedDialog.show(1),
};

export default () => {
  const [results, setResults] = useState<Record<string, unknown>>({});
  const open = async (name: string) => {
    if (!find.optional(CommonDataService)) put(new CommonDataService()); // the samples open without the app's start
    await find(CommonDataService).dictionaryData();
    const result = await pickers[name]?.();
    // Built on `before`, not on `results`: a sheet may have been open for long, and the `results`
    // of the render in which it was tapped would drop later answers.
    setResults((before) => ({ ...before, [name]: result }));
  };
  // Before its first answer a row has no result, and `JSON.stringify(undefined)` renders nothing.
  return Object.keys(pickers).map((name) => (
    <Row key={name} onTap={() => open(name)} margin={16} className="min-h-44 justify-between gap-12">
      {name}
      <span className="text-12 break-all text-ink-faint">{JSON.stringify(results[name])}</span>
    </Row>
  ));
};

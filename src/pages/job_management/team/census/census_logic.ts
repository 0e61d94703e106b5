/*
 * Loads the colleagues who joined in a chosen month and, separately, those who have not signed in.
 * The joined list asks for whatever month is set at the moment it loads, so choosing another one
 * means setting it and then restarting the list.
 */
import { makeAutoObservable } from "mobx";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { TownTime } from "@/core/town_time";
import type { RecruiterStatisticJoinedModel } from "@/model/recruit_statistic_model";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";
import { wholeList } from "@/net/list_reply";
import { MonthPickerBottomSheet } from "./month_sheet";

/** The colleagues who have joined in one month. */
export class CompanyStatisticJoinLogic {
  month = TownTime.now().month;
  readonly colleagues = new PagedList<RecruiterStatisticJoinedModel>(
    () => wholeList(RecruitStatisticApi.getJoinList(this.month)),
    ({ userId }) => userId,
  );

  constructor() {
    makeAutoObservable(this, { colleagues: false }, { autoBind: true });
  }

  /** Nothing until the server has told. */
  get count(): number | null {
    // An empty list counts as 0, while a list that is loading or has failed gives null.
    const { state, rows } = this.colleagues;
    return state === "ready" || state === "empty" ? rows.length : null;
  }

  readonly chooseMonth = new Task(async (ask) => {
    const month = await ask(MonthPickerBottomSheet.show(this.month));
    // A sheet closed without a choice, or the same month again, leaves the list alone.
    if (!month || month === this.month) return;
    // Must come before the restart, because the loader reads the month when it is called.
    this.month = month;
    await this.colleagues.restart();
  });
}

/** The colleagues who have long stayed away. */
export class CompanyStatisticNoLoginLogic {
  readonly colleagues = new PagedList<RecruiterStatisticJoinedModel>(
    () => wholeList(RecruitStatisticApi.getNoLoginList()),
    ({ userId }) => userId,
  );
}

/*
 * Holds the days and periods of a part-time post from opening the page until saving. The page's
 * arguments replace the defaults, taps put new lists in place of old ones, which the
 * reference-only observables need in order to notice, and save hands everything back by closing
 * the page.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import type { Logic, PageOf } from "@/core/layer";
import type { DefaultModel } from "@/model/default_model";
import { WorkTimeMode } from "@/shared/codes";
import { dayNamesOf } from "@/widgets/posts/post_texts";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { partTimeSheetView, TimeModel } from "@/widgets/wheels/part_time_sheet_view";

const ANY_DAY = "0";

/** Says on which days and at what hours a part-time post is worked. */
export class PartTimeLogic implements Logic {
  page!: PageOf<"/job_management/postManagePartTime">;
  weekCodes: readonly string[] = [ANY_DAY];
  /** Without it the periods stay, out of sight. */
  isCustomTime = false;
  timeList: readonly TimeModel[] = [];

  constructor() {
    makeAutoObservable(this, { page: false, weekCodes: observableRef, timeList: observableRef }, { autoBind: true });
  }

  onInit() {
    const hours = this.page.arguments;
    if (!hours) return;
    // Splitting an empty text would give one empty code instead of any day.
    if (hours.workDays) this.weekCodes = hours.workDays.split(",");
    // The mode comes as a number or a text; when missing from given hours it counts as periods.
    this.isCustomTime = Number(hours.workTimeMode ?? WorkTimeMode.periods) === WorkTimeMode.periods;
    this.timeList = (hours.workTimes ?? []).map(
      ({ startTime, endTime }) => new TimeModel(startTime ?? "", endTime ?? ""),
    );
  }

  /** The first one stands for any day. */
  get weekList(): readonly DefaultModel[] {
    return itemsOf(DictionaryEnum.workDays);
  }

  isChosen({ code }: DefaultModel): boolean {
    return this.weekCodes.includes(String(code));
  }

  /** Any day gives way to a real one, and takes the place of all of them, or of none. */
  clickWeek(tapped: DefaultModel) {
    const days = this.weekList.slice(1);
    // Flips the tapped day and keeps the rest: with 1 and 3 chosen, tapping 2 gives 1, 2, 3, in
    // the order of weekList. The tapped object must come from that list.
    const chosen = days.filter((day) => this.isChosen(day) !== (day === tapped));
    // None and all seven both leave a remainder of 0, so either becomes any day.
    const isAny = !days.includes(tapped) || chosen.length % days.length === 0;
    this.weekCodes = isAny ? [ANY_DAY] : chosen.map(({ code }) => String(code));
  }

  clickTime(isCustomTime: boolean) {
    this.isCustomTime = isCustomTime;
  }

  async clickAddTime() {
    const period = await partTimeSheetView();
    if (period) this.timeList = [...this.timeList, period];
  }

  removeTime(period: TimeModel) {
    // Identity decides, so an equal period stays.
    this.timeList = this.timeList.filter((other) => other !== period);
  }

  save() {
    if (this.isCustomTime && this.timeList.length === 0) return VelmoraToast.show("请添加时间段");
    const workDays = this.weekCodes.join(",");
    this.page.close({
      workDays,
      workTimeMode: String(this.isCustomTime ? WorkTimeMode.periods : WorkTimeMode.anyTime),
      workTimes: this.timeList.map((period) => period.toMap()),
      weekNames: dayNamesOf(workDays),
    });
  }
}

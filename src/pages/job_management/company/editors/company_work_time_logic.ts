/*
 * Holds the hours, the rest days and the overtime of a company while they are edited. onInit
 * copies the page arguments into the fields, chooseTimes and the view change them, and save sends
 * them together. The two codes may be missing from their dictionaries, so known translates them
 * both for display and for saving, while onBack compares the raw fields with the arguments.
 */
import { makeAutoObservable } from "mobx";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { WorkTimeBottomSheetView } from "@/widgets/wheels/worktime_bottom_sheet_view";

/** The company's usual hours, rest days and overtime. */
export class JMEditCompanyWorkTimeController implements Logic {
  page!: PageOf<"/job_management/editCompanyWorkTimePage">;
  startTime = "";
  endTime = "";
  breakStatus = 0;
  overtime = 0;

  readonly chooseTimes = new Task(async (ask) => {
    // 09:00 and 18:00 are only where the sheet starts when a time is empty. The fields stay empty
    // until the sheet's answer is assigned, so opening it alone changes nothing.
    const { startTime, endTime } = this;
    Object.assign(
      this,
      await ask(WorkTimeBottomSheetView({ startTime: startTime || "09:00", endTime: endTime || "18:00" })),
    );
  });

  readonly save = new Task(
    async (ask) => {
      const { startTime: workStart, endTime: workEnd } = this;
      // Goes through known like the chips of the view, so that the option shown as chosen is the
      // one sent.
      const breakStatus = this.known(DictionaryEnum.restTime, this.breakStatus);
      const overtime = this.known(DictionaryEnum.overTime, this.overtime);
      await ask(granted(CompanyApi.updateCompanyWelfare({ breakStatus, overtime, workStart, workEnd })));
      this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    // The view calls known and the setter-free tasks after taking them off the object; autoBind
    // keeps this in place for the method.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const { start, end, restCode, overTimeCode } = this.page.args;
    // The arguments have other names than the fields, and onBack has to pair them in the same way.
    Object.assign(this, { startTime: start, endTime: end, breakStatus: restCode, overtime: overTimeCode });
  }

  onBack(): boolean {
    // The codes are compared as they came in, without known: a first option that is merely shown
    // for an unknown code is no change by the user.
    const { start, end, restCode, overTimeCode } = this.page.args;
    const isUntouched =
      this.startTime === start &&
      this.endTime === end &&
      this.breakStatus === restCode &&
      this.overtime === overTimeCode;
    return isUntouched || this.save.pending || VelmoraDialog.askToLeave(this.page);
  }

  /** The first option is meant until another is chosen. */
  known(dictionary: DictionaryEnum, code: number): number {
    const options = itemsOf(dictionary);
    // With the codes 1 and 2 on offer, 2 stays 2 and 0 becomes 1. An empty dictionary has no first
    // option, so the code comes back as it was.
    return options.some((option) => option.code === code) ? code : (options[0]?.code ?? code);
  }
}

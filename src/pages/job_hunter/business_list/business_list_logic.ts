/*
 * Lets the user choose industries and closes the page with them. The choosing itself is left to
 * GroupedChoice; this class gives it the request and the limits, and passes its selection on.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { BusinessListType } from "@/routes/page_modes";
import { GroupedChoice } from "@/widgets/groups/grouped_choice";

/** Chooses industries up to a limit, and closes with them. */
export class BusinessListLogic implements Logic {
  page!: PageOf<"/jobhunter/business_list">;
  /**
   * Both arguments are functions because page isn't set yet at this point. Without maxSelectNum
   * the limit is 3.
   */
  readonly choice = new GroupedChoice(
    () => granted(SystemDictApi.getDictIndustry()),
    () => ({
      noun: "行业",
      most: this.page.args.maxSelectNum ?? 3,
      before: this.page.args.lastSelectBusiness,
    }),
  );

  constructor() {
    makeAutoObservable(this, { page: false, choice: false }, { autoBind: true });
  }

  get title(): string {
    return this.page.args.type === BusinessListType.Normal ? "行业" : "期望行业";
  }

  submit() {
    this.page.close(this.choice.selected);
  }
}

/*
 * Offers grouped industries, at most three, starting from those chosen before, and closes the page
 * with the selection.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { GroupedChoice } from "@/widgets/groups/grouped_choice";

/** Chooses the industries that those wanted for a post should know. */
export class ProfessionDemandLogic implements Logic {
  page!: PageOf<"/job_management/profession_demand">;
  /**
   * The settings come from a function because page is not yet set when this field is made.
   */
  readonly choice = new GroupedChoice(
    () => granted(SystemDictApi.getDictIndustry()),
    () => ({ noun: "行业", most: 3, before: this.page.args.lastSelectBusiness }),
  );

  constructor() {
    makeAutoObservable(this, { page: false, choice: false }, { autoBind: true });
  }

  /**
   * An empty selection is handed back as well.
   */
  submit() {
    this.page.close(this.choice.selected);
  }
}

import type { Logic, PageOf } from "@/core/layer";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { GroupedChoice } from "@/widgets/groups/grouped_choice";

/** Chooses the industry of a new company, and closes with it. */
export class IndustryListLogic implements Logic {
  page!: PageOf<"/enterprise/industry_list">;
  readonly choice = new GroupedChoice(
    () => granted(SystemDictApi.getDictIndustry()),
    () => ({ noun: "行业", most: 1, before: this.page.args.trade }),
  );
}

import { or, record } from "@/core/record";
import { BusinessModel } from "./business_model";
import { DefaultModel } from "./default_model";
import { listOf, recordOf } from "./fields";

const choice = recordOf(() => DefaultModel);

/** What is chosen in the filter sheets of posts and talents. */
export class PostFilterSelectModel extends record({
  salary: choice,
  industryList: or(
    listOf(() => BusinessModel),
    () => [],
  ),
  experience: choice,
  scale: choice,
  financeStage: choice,
  education: choice,
  settlementMethod: choice,
  jobWantedStatus: choice,
}) {
  /** The lowest and highest salary in thousands, 0 for no limit, out of "3K以下", "5-10K" or "50K以上". */
  getMoneyLimit(): [lowest: number, maximum: number] {
    const { code, name } = this.salary ?? {};
    const [first = 0, second = 0] = code === 0 ? [] : (name?.match(/\d+/g) ?? []).map(Number);
    return name?.includes("以下") ? [0, first] : [first, second];
  }

  getIndustryCodeList(): (number | null)[] {
    return this.industryList.map((industry) => industry.code);
  }

  /** The choice with nothing chosen. */
  clear() {
    return new PostFilterSelectModel();
  }
}

/*
 * Holds the filter choices and turns them into two requests, one for posts and one for talents.
 * Both take their salary limits from the same private getter, which parses the label of the chosen
 * range. The other choices are sent as their codes.
 */
import { or, record } from "@/core/record";
import { BusinessModel } from "./business_model";
import { DefaultModel } from "./default_model";
import { listOf, recordOf } from "./fields";
import type { PostWishes } from "./request_model/home_list_request";
import type { TalentWishes } from "./request_model/list_by_score_request";

const choice = recordOf(() => DefaultModel);

/** What is chosen in the filters of posts and talents, and how the server is asked for it. */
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
  enterpriseNature: choice,
}) {
  /** The lowest and highest salary in thousands, 0 for no limit, out of "3K以下", "5-10K" or "50K以上". */
  getMoneyLimit(): [lowest: number, maximum: number] {
    const { code, name } = this.salary ?? {};
    // Code 0 gives [0, 0] whatever its label says; otherwise "5-10K" gives [5, 10] and "50K以上"
    // gives [50, 0].
    const [first = 0, second = 0] = code === 0 ? [] : (name?.match(/\d+/g) ?? []).map(Number);
    // In "3K以下" the only number is the upper limit, so it moves to second place: [0, 3].
    return name?.includes("以下") ? [0, first] : [first, second];
  }

  getIndustryCodeList(): (number | null)[] {
    return this.industryList.map((industry) => industry.code);
  }

  /** The choice with nothing chosen. */
  clear() {
    // This object stays as it is; callers must keep the returned one.
    return new PostFilterSelectModel();
  }

  get postWishes(): PostWishes {
    const industries = this.getIndustryCodeList().filter((code) => code !== null);
    // Without a chosen experience startWorkDate is 0 here, but null in talentWishes.
    return {
      ...this.pay,
      background: this.education?.code ?? null,
      enterpriseNature: this.enterpriseNature?.code ?? null,
      financeStage: this.financeStage?.code ?? null,
      industryList: industries.length > 0 ? industries : null,
      scale: this.scale?.code ?? null,
      settlementMethod: this.settlementMethod?.code ?? null,
      startWorkDate: this.experience?.code ?? 0,
    };
  }

  get talentWishes(): TalentWishes {
    return {
      ...this.pay,
      jobWantedStatus: this.jobWantedStatus?.code ?? null,
      maxBackground: this.education?.code ?? null,
      startWorkDate: this.experience?.code ?? null,
    };
  }

  private get pay() {
    // No salary, or code 0, sends null for both limits instead of zeros.
    const [lowestMoney, maximumMoney] = this.salary?.code ? this.getMoneyLimit() : [null, null];
    return { lowestMoney, maximumMoney };
  }
}

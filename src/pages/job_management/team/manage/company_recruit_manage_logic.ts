import { Loaded } from "@/core/loaded";
import { granted } from "@/net/api_response";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";

/** Where the administrator begins to look after the company's people. */
export class CompanyRecruitManageLogic {
  readonly census = new Loaded(() => granted(RecruitStatisticApi.getCompanyCensus()));
}

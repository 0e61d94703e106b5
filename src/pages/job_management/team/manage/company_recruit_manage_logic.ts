/*
 * Fetches the company's census for the management page and has pages that can be opened from there
 * loaded in advance.
 */
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";

/** Where the administrator begins to look after the company's people. */
export class CompanyRecruitManageLogic implements Logic {
  /**
   * Being given a function, the loader can fetch again; the view does so when it is pulled down.
   */
  readonly census = new Loaded(() => granted(RecruitStatisticApi.getCompanyCensus()));

  onInit() {
    // Nothing waits for these pages, so the census and the first drawing are not held up.
    navigator.preload(
      "/job_management/me/company_manage/colleague",
      "/job_management/me/company_manage/colleague/approve",
      "/job_management/me/company_manage/statistic",
      "/job_management/me/post_correlation",
      "/job_management/me/manage/statistic/this_year",
      "/job_management/me/company_manage/transfer_admin",
    );
  }
}

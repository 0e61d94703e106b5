import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";

/** All that the company's page says, each with the way to its editor. */
export class JMEditCompanyDetailController implements Logic {
  page!: PageOf<"/job_management/editCompanyDetailPage">;
  readonly details = new Loaded(() => granted(CompanyApi.getCompanyEditDetails()));

  /** One editor of each script brings the others along. */
  onInit() {
    navigator.preload(
      "/job_management/editCompanyIntroPage",
      "/job_management/editCompanyLogoPage",
      "/job_management/editCompanyPicPage",
      "/job_management/editCompanySeniorListPage",
    );
  }

  /** An editor may have saved something. */
  onUncovered() {
    void this.details.load();
  }
}

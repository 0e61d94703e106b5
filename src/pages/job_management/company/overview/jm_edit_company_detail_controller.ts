import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import type { PageOf } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";

/** All that the company's page says, each with the way to its editor. */
export class JMEditCompanyDetailController implements Logic {
  page!: PageOf<"/job_management/editCompanyDetailPage">;
  readonly details = new Loaded(() => granted(CompanyApi.getCompanyEditDetails()));

  /** An editor may have saved something. */
  onUncovered() {
    void this.details.load();
  }
}

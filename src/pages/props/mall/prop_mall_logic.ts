import { ofRole } from "@/controller/of_role";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { jobSeekerMall, recruiterMall } from "./malls";

/** The front door of all that is paid for. */
export class PropMallLogic implements Logic {
  readonly mall = ofRole({ jobSeeker: jobSeekerMall, recruiter: recruiterMall });
  readonly count = new Loaded(() => granted(PropApi.getWechatCount()));

  onInit() {
    void this.count.load();
    navigator.prepare(...this.mall.offers.map(({ page }) => page), this.mall.owned, this.mall.records);
  }

  /** Something may have been bought or used above. */
  onUncovered() {
    void this.count.load();
  }
}

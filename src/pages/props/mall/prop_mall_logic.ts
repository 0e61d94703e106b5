import { followOwnRecord } from "@/controller/follow_own_record";
import { ofRole } from "@/controller/of_role";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { jobSeekerMall, recruiterMall } from "./malls";

/** The front door of all that is paid for. */
export class PropMallLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/prop_mall"> | PageOf<"/job_management/me/propMall">;
  readonly mall = ofRole({ jobSeeker: jobSeekerMall, recruiter: recruiterMall });
  readonly count = new Loaded(() => granted(PropApi.getWechatCount()));

  onInit() {
    void this.count.load();
    this.page.whileOpen(followOwnRecord(this.count.load)); // a payment may arrive late
    navigator.preload(...this.mall.offers.map(({ page }) => page), this.mall.owned, this.mall.records);
  }

  /** Something may have been bought or used above. */
  onUncovered() {
    void this.count.load();
  }
}

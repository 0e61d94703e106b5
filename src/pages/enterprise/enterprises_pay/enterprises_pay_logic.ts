import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { Task } from "@/core/task";
import { TownTime } from "@/core/town_time";
import { granted } from "@/net/api_response";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { FoundingType } from "@/routes/page_modes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { failCauses, flowIds, flowStep, follow, isToPay, lead } from "../flow";

/** A company proves its account by a transfer from it. After a refusal the page mends that. */
export class EnterprisesPayLogic implements Logic {
  page!: PageOf<"/enterprise/enterprises_pay">;

  /** Account and amount hold until their deadline: who asks again before that learns so. */
  readonly createflowRetrieve = new Task(
    async (ask, isAskedFor: boolean) => {
      const profile = find(ProfileController);
      const before = profile.userInfo?.remittedEndTime;
      await ask(granted(EnterpriseApi.retrieveAccount(flowIds())));
      if (!(await ask(this.renew()))) return; // the record has the account
      if (isAskedFor && profile.userInfo?.remittedEndTime === before) VelmoraToast.show("当前打款信息仍然有效");
    },
    { busy: "" },
  );

  private readonly submitCompany = flowStep(flowIds, EnterpriseApi.payForCompany);

  private readonly resubmit = flowStep(flowIds, EnterpriseApi.resubmitCompany);

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const isOver = new TownTime(find(ProfileController).userInfo?.remittedEndTime).at < serverNow();
    if (this.isMending || isOver) void this.createflowRetrieve.run(false);
    else void this.renew();
    follow(this.page, this.renew);
  }

  /** The operator may have corrected the account. Where they ask for no transfer any more, the road goes on without. */
  private async renew(): Promise<boolean> {
    if (!(await find(ProfileController).getUserInfo())) return false;
    if (!isToPay()) lead(this.page);
    return isToPay();
  }

  get isMending(): boolean {
    return this.page.args.type === FoundingType.mends;
  }

  /** The licence has to be mended as well. */
  get hasMore(): boolean {
    return !this.isMending || failCauses().length > 1;
  }

  /** The phone's own back key; the page has no arrow. */
  onBack(): boolean {
    if (!this.isMending) this.previous();
    return this.isMending;
  }

  next() {
    if (!this.isMending) void this.submitCompany.run();
    else if (this.hasMore) void navigator.replace("/enterprise/upload_license", { type: FoundingType.mends });
    else void this.resubmit.run();
  }

  retrieve() {
    void this.createflowRetrieve.run(true);
  }

  previous() {
    navigator.goBackTo("/enterprise/building_company");
  }
}

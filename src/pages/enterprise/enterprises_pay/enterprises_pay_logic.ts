import dayjs from "dayjs";
import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator, type PageOf } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { enterpriseApiGet, enterpriseApiPost } from "@/net/apis/enterprise_api";
import { createFlowResubmit, failCauses, flowIds, flowStep } from "../flow";

/** A company proves its account by a transfer from it. After a refusal the page mends that. */
export class EnterprisesPayLogic implements Logic {
  page!: PageOf<"/enterprise/enterprises_pay">;

  readonly createflowRetrieve = new Task(
    async (ask) => {
      await ask(granted(enterpriseApiGet("/company/createflow/retrieve", flowIds())));
      await ask(find(ProfileController).getUserInfo()); // the record has the account
    },
    { busy: "" },
  );

  private readonly submitCompany = flowStep(
    () => ({ flowId: flowIds().flowId, step: "4" }),
    (details) => enterpriseApiPost("/company/createflow", details),
  );

  private readonly resubmit = flowStep(flowIds, createFlowResubmit);

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** Account and amount hold until their deadline. */
  onInit() {
    const isOver = dayjs(find(ProfileController).userInfo?.remittedEndTime).isBefore(serverNow());
    if (this.isMending || isOver) void this.createflowRetrieve.run();
  }

  get isMending(): boolean {
    return this.page.args.type === 1;
  }

  /** The licence has to be mended as well. */
  get hasMore(): boolean {
    return !this.isMending || failCauses().length > 1;
  }

  next() {
    if (!this.isMending) void this.submitCompany.run();
    else if (this.hasMore) void navigator.replace("/enterprise/upload_license", { type: 1 });
    else void this.resubmit.run();
  }

  previous() {
    navigator.goBackTo("/enterprise/building_company");
  }
}

import { makeAutoObservable } from "mobx";
import { choosePicture } from "@/actions/choose_picture";
import { UploadUtils } from "@/actions/upload_utils";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { once } from "@/net/idempotency";
import { AuditType, FoundingType } from "@/routes/page_modes";
import { ReviewStatus } from "@/shared/codes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { causeOf, companyName, failCauses, flowIds, flowStep, isToPay } from "../flow";
import { FlowForm } from "../flow_form";

/**
 * A company proves itself by its licence, and goes to the reviewers with that. After a refusal the page mends it. Whoever waits for an
 * absent administrator to let them in shows the licence as well.
 */
export class UploadLicenseLogic implements Logic {
  page!: PageOf<"/enterprise/upload_license">;
  /** A picture that was refused is not offered again. */
  readonly form = new FlowForm(`license ${companyName()}`, {
    businessLicense: (!causeOf("2") && find(ProfileController).userInfo?.businessLicense) || "",
  });

  /** A picture that can't be stored leaves the one that was there. Nothing can be sent meanwhile. */
  readonly chooseLicense = new Task(async (ask) => {
    const businessLicense = await ask(choosePicture(UploadUtils.uploadLicense));
    if (businessLicense) this.form.change({ businessLicense });
  });

  private readonly submitCompany = flowStep(
    () => ({ ...this.form.values, flowId: flowIds().flowId }),
    EnterpriseApi.proveCompany,
    this.form,
  );

  private readonly resubmit = once(EnterpriseApi.resubmitCompany);

  /** Two requests, each with a key of its own: another try does neither twice. */
  private readonly createflowReupload = flowStep(
    () => ({ ...flowIds(), ...this.form.values }),
    async ({ businessLicense, ...ids }) => {
      const reply = await EnterpriseApi.renewLicense({ ...ids, businessLicense });
      return reply.isSuccess ? this.resubmit(ids) : reply;
    },
    this.form,
  );

  private readonly showLicense = flowStep(
    () => ({ ...flowIds(), ...this.form.values }),
    EnterpriseApi.renewLicense,
    this.form,
  );

  constructor() {
    makeAutoObservable(this, { page: false, form: false }, { autoBind: true });
  }

  get isMending(): boolean {
    return this.page.args.type === FoundingType.mends;
  }

  get isJoining(): boolean {
    return this.page.args.type === FoundingType.joins;
  }

  /** Back to the page before this one; who mends the licence has one if the transfer was refused as well. */
  get canGoBack(): boolean {
    return !this.isMending || failCauses().length > 1;
  }

  onBack(): boolean {
    if (this.canGoBack) this.previous();
    return !this.canGoBack;
  }

  previous() {
    if (this.isJoining)
      navigator.goBackTo("/enterprise/enterprise_audit", { type: AuditType.joins, state: ReviewStatus.waits });
    else if (isToPay()) navigator.goBackTo("/enterprise/enterprises_pay", this.page.args);
    else navigator.goBackTo("/enterprise/building_company");
  }

  submit() {
    if (!this.form.values.businessLicense) return VelmoraToast.show("请上传营业执照");
    if (this.isJoining) return this.showLicense.run();
    return (this.isMending ? this.createflowReupload : this.submitCompany).run();
  }
}

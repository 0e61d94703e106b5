/*
 * Collects the email and the name shown to others, and sends them with the flow's id to ask a
 * company for entry. The form starts from what the user record already says.
 */
import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { outNames } from "@/shared/out_names";
import { RegExpUtils } from "@/texts/regexp_utils";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { flowIds, flowStep } from "../flow";
import { FlowForm } from "../flow_form";

/** Asks a company that is there already to let the recruiter in. */
export class JoinCompanyLogic implements Logic {
  /**
   * Must stay above form, whose start values read this list through known.
   */
  readonly outNameList = outNames(find(ProfileController).userInfo ?? {});
  readonly form = new FlowForm("join", this.known);

  private readonly send = flowStep(
    () => ({ ...this.form.values, flowId: flowIds().flowId }),
    EnterpriseApi.askToJoin,
    this.form,
  );

  constructor() {
    makeAutoObservable(this, { outNameList: false, form: false }, { autoBind: true });
  }

  companyEnterflow() {
    const { email } = this.form.values;
    // Silent, as the page's button is disabled while the email is empty.
    if (email === "") return;
    if (RegExpUtils.matchEmail(email)) void this.send.run();
    else VelmoraToast.show("请输入正确的邮箱");
  }

  /** Who was refused has said both before. */
  private get known() {
    const { email, outName } = find(ProfileController).userInfo ?? {};
    const [fullName = ""] = this.outNameList;
    // An earlier name counts only if it is still on offer; otherwise the first is taken, or ""
    // from an empty list.
    return { email: email ?? "", outName: this.outNameList.find((name) => name === outName) ?? fullName };
  }

  onBack(): boolean {
    // Passes over the real name page, straight to the first step.
    navigator.goBackTo("/enterprise/certification");
    return false;
  }
}

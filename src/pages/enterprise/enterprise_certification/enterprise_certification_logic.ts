/*
 * Collects the company name, the recruiter's position and an optional portrait, and sends them as
 * a step of the flow. The form begins with the user record, and what was kept from an earlier
 * visit overrides it. The server's answer, read again from the user record, decides which page
 * follows.
 */
import { makeAutoObservable } from "mobx";
import { chooseAvatar } from "@/actions/choose_avatar";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { RecruiterStep } from "@/shared/recruiter_step";
import { flowIds, flowStep } from "../flow";
import { FlowForm } from "../flow_form";

/** The first step into a company: its name, and what the recruiter does there. */
export class EnterpriseCertificationLogic implements Logic {
  readonly form = new FlowForm("certification", this.known);

  /**
   * Has to be made together with the logic, because flowStep takes the page from Layer.making at
   * that moment. The function inside runs on each tap, so it reads the form and the ids as they
   * are then.
   */
  readonly submitCompany = flowStep(
    () => {
      const { avatar, corporationName, outPost } = this.form.values;
      const { flowId } = flowIds();
      const mode = find(ProfileController).userInfo?.mode ?? null;
      return { avatar, corporationName, outPost, flowId, mode };
    },
    EnterpriseApi.nameCompany,
    this.form,
  );

  /** An upload that fails leaves the picture that was there. */
  readonly editAvatar = new Task(async (ask) => {
    const avatar = await ask(chooseAvatar(false));
    if (avatar) this.form.change({ avatar });
  });

  constructor() {
    makeAutoObservable(this, { form: false }, { autoBind: true });
  }

  onInit() {
    navigator.preload(
      "/enterprise/real_name",
      "/enterprise/building_company",
      "/enterprise/industry_list",
      "/enterprise/enterprises_pay",
      "/enterprise/upload_license",
      "/enterprise/enterprise_audit",
    );
  }

  get canSubmit(): boolean {
    // The portrait is not asked for: an empty avatar does not hold the step back.
    const { corporationName, outPost } = this.form.values;
    return corporationName !== "" && outPost !== "";
  }

  private get known() {
    // On the join step the name comes from the corporation's own record, otherwise from
    // corporationName. If the chosen one is missing, the field starts empty; the other is not
    // tried.
    const { userInfo, userSettingStep } = find(ProfileController);
    const { avatar, outPost, corporation, corporationName } = userInfo ?? {};
    return {
      avatar: avatar ?? "",
      corporationName: (userSettingStep === RecruiterStep.join ? corporation?.name : corporationName) ?? "",
      outPost: outPost ?? "",
    };
  }
}

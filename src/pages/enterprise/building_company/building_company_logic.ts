/*
 * Holds the step on which a recruiter gives a new company's short name, trade and scale. The form
 * starts from the user record, the two choosers write codes into it, and the getters turn those
 * codes back into names for the page. Submitting sends the form's values with the current flow id
 * through flowStep, which then leads on to whatever page the server names next.
 */
import { makeAutoObservable } from "mobx";
import { DictionaryEnum, itemsOf, nameOf } from "@/common/dictionary_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { singleRollerDialog } from "@/widgets/wheels/single_roller_dialog";
import { companyName, flowIds, flowStep } from "../flow";
import { FlowForm } from "../flow_form";

/** A new company: how it is called, what it does, and how many work there. */
export class BuildingCompanyLogic implements Logic {
  /**
   * The getter known sits on the prototype, so it can already be read here, before the constructor
   * body runs. The company name is read just once, when the logic is made.
   */
  readonly form = new FlowForm(`company ${companyName()}`, this.known);

  readonly submitCompany = flowStep(
    () => ({ ...this.form.values, flowId: flowIds().flowId }),
    EnterpriseApi.describeCompany,
    this.form,
  );

  readonly chooseScaleOfCompany = new Task(async (ask) => {
    // A scale of 0 would also count as missing in canSubmit, which tests for a truthy code.
    const items = itemsOf(DictionaryEnum.scaleOfCompany).filter(({ code }) => code !== 0); // "不限" is for filters
    if (items.length === 0) return;
    const current = items.find(({ code }) => code === this.form.values.scale) ?? null;
    const chosen = await ask(singleRollerDialog("人员规模", current, items));
    if (chosen) this.form.change({ scale: chosen.code });
  });

  readonly chooseIndustry = new Task(async (ask) => {
    const chosen = await ask(navigator.open("/enterprise/industry_list", { trade: this.form.values.trade }));
    if (chosen) this.form.change({ trade: chosen.code });
  });

  constructor() {
    // The form makes itself observable, so it is left out here; autoBind lets the page hand over
    // onBack without its object.
    makeAutoObservable(this, { form: false }, { autoBind: true });
  }

  onBack(): boolean {
    navigator.goBackTo("/enterprise/certification");
    return false;
  }

  get industryName(): string {
    // Just the second level is searched, and an industry without a subList adds nothing. A trade
    // that is null or not found gives an empty name.
    const industries = CommonDataService.logic.industries.flatMap(({ subList }) => subList ?? []);
    return industries.find(({ code }) => code === this.form.values.trade)?.name ?? "";
  }

  get scaleName(): string {
    return nameOf(this.form.values.scale, DictionaryEnum.scaleOfCompany);
  }

  get canSubmit(): boolean {
    const { corporationAbbreviation, trade, scale } = this.form.values;
    return corporationAbbreviation !== "" && !!trade && !!scale;
  }

  private get known() {
    // The defaults replace undefined alone; without a user record the form starts with an empty
    // name and two nulls.
    const { corporationAbbreviation, trade = null, scale = null } = find(ProfileController).userInfo ?? {};
    return { corporationAbbreviation: corporationAbbreviation ?? "", trade, scale };
  }
}

/*
 * Keeps two lists, all shielded companies and those found by a keyword, and lets companies go from
 * either. The keyword decides which list is shown, and the choice follows the shown one. Each way
 * of letting go ends in one task, which asks the user, then saves, then takes the rows out of both
 * lists.
 */
import { makeAutoObservable } from "mobx";
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CompanyChoice } from "./company_choice";
import { companiesOf, findAnew, shieldCompanies } from "./shielding";

/** The companies that the job seeker keeps away from: finds some of them, and lets one or several go. */
export class ShieldCompanyLogic implements Logic {
  page!: PageOf<"/jobhunter/me/setting/shild_company/shield_company">;
  readonly companies = companiesOf(() => CorrelationApi.getShieldCorporationList());
  /**
   * The keyword is read when the list is asked for, not here, so each request carries the current
   * one.
   */
  private readonly found = companiesOf(() => CorrelationApi.getShieldCorporationList(this.keyword.trim()));
  keyword = "";
  /** Several can be chosen. */
  batchManager = false;
  readonly choice = new CompanyChoice(() => this.showList.rows);

  constructor() {
    // With autoBind the page can take methods off this object and use them as handlers.
    makeAutoObservable(this, { page: false, companies: false, choice: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followOwnRecord(this.companies.refreshSilently));
  }

  /** All companies, or those that the search has found. */
  get showList() {
    return this.keyword.trim() ? this.found : this.companies;
  }

  search(keyword: string) {
    this.keyword = keyword;
    // Looks at the keyword just set, so the order matters. Blanks alone count as no keyword and
    // bring back all companies.
    if (this.showList === this.found) void findAnew(this.found);
    else this.found.clear();
  }

  turnBatchManager() {
    this.batchManager = !this.batchManager;
    this.choice.clear();
  }

  async addShieldCompany() {
    const added = await navigator.open("/jobhunter/me/setting/shild_company/add_shield_company");
    if (!added) return;
    this.search("");
    for (const company of added.toReversed()) this.companies.add(company);
    void this.companies.refreshSilently();
  }

  /**
   * Reads unshield only when called, so it may stand above that field.
   */
  removeOnlyOneShield = (id: number) => this.unshield.run([id], "确定要解除所选公司吗？");

  removeSelectShield = () => this.unshield.run(this.choice.selectedList, "确定要解除所选公司吗？");

  removeAllShield = () => this.unshield.run(this.choice.shownIds, "确定要清空所有公司吗？");

  private readonly unshield = new Task(async (ask, ids: readonly number[], content: string) => {
    // Stops before the question when nothing is chosen.
    if (ids.length === 0) return VelmoraToast.show("请选择需要解除屏蔽的公司");
    if (!(await ask(VelmoraDialog.showAlert({ content })))) return;
    await ask(shieldCompanies(ids, false));
    // A company can stand in both lists, so both are updated: for ids [7] the row of 7 gives null
    // and goes, the others are returned as they are.
    for (const list of [this.companies, this.found])
      list.update((company) => (ids.includes(company.corporationId ?? 0) ? null : company));
    this.batchManager = false;
    this.choice.clear();
  });
}

import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { CompanyApi } from "@/net/apis/company_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CompanyChoice } from "./company_choice";
import { companiesOf, findAnew, shieldCompanies } from "./shielding";

/** Finds companies to keep away from, and closes with those that are new. */
export class AddShieldCompanyLogic implements Logic {
  page!: PageOf<"/jobhunter/me/setting/shild_company/add_shield_company">;
  keyword = "";
  /** What the companies that are shown were found by. */
  foundBy = "";
  readonly searchList = companiesOf(async () => {
    const { keyword } = this;
    const reply = await CompanyApi.getSearchCompany(keyword.trim());
    if (reply.isSuccess && keyword === this.keyword) this.foundBy = keyword;
    return reply;
  });
  readonly choice = new CompanyChoice(() => this.searchList.rows);

  constructor() {
    makeAutoObservable(this, { page: false, searchList: false, choice: false }, { autoBind: true });
  }

  search(keyword: string) {
    this.keyword = keyword;
    this.choice.clear();
    if (keyword.trim()) void findAnew(this.searchList);
    else this.searchList.clear();
  }

  readonly submit = new Task(async (ask) => {
    const chosen = this.searchList.rows.filter(({ corporationId }) => this.choice.isSelected(corporationId));
    if (chosen.length === 0) return VelmoraToast.show("请选择需要屏蔽的公司");
    if (!(await ask(VelmoraDialog.showAlert({ content: "确定要屏蔽所选公司吗？" })))) return;
    const ids = chosen.flatMap(({ corporationId }) => corporationId ?? []);
    await ask(shieldCompanies(ids, true));
    VelmoraToast.show("屏蔽成功");
    this.page.close(chosen);
  });
}

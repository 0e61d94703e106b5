/*
 * Searches companies by keyword, keeps which are chosen and shields them after a question. A new
 * keyword drops the choice and starts the search anew. For a company that can't be found,
 * hideByWork leads to a work experience that hides from it instead.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { WorkExperienceModel } from "@/model/resume_note_model";
import { CompanyApi } from "@/net/apis/company_api";
import { loadResume } from "@/pages/job_hunter/resume/own_resume";
import { AppNavigator } from "@/routes/app_navigator";
import { EditWorkExceptionType } from "@/routes/page_modes";
import { chooseRow } from "@/widgets/sheets/row_sheet";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CompanyChoice } from "./company_choice";
import { companiesOf, findAnew, shieldCompanies } from "./shielding";

/** A work experience that hides from its company. */
const ANOTHER = new WorkExperienceModel({ internship: 0, shieldCorporation: 1 });

/** Finds companies to keep away from, and closes with those that are new. */
export class AddShieldCompanyLogic implements Logic {
  page!: PageOf<"/jobhunter/me/setting/shild_company/add_shield_company">;
  keyword = "";
  /** What the companies that are shown were found by. */
  foundBy = "";
  readonly searchList = companiesOf(async () => {
    const { keyword } = this;
    const reply = await CompanyApi.getSearchCompany(keyword.trim());
    // A late reply must not name the results: if "ab" is answered when the field already says
    // "abc", foundBy stays as it was.
    if (reply.isSuccess && keyword === this.keyword) this.foundBy = keyword;
    return reply;
  });
  readonly choice = new CompanyChoice(() => this.searchList.rows);

  constructor() {
    makeAutoObservable(this, { page: false, searchList: false, choice: false }, { autoBind: true });
  }

  search(keyword: string) {
    this.keyword = keyword;
    // Ids chosen under the last keyword would otherwise stay selected unseen. A blank keyword then
    // empties the list instead of searching.
    this.choice.clear();
    if (keyword.trim()) void findAnew(this.searchList);
    else this.searchList.clear();
  }

  readonly submit = new Task(async (ask) => {
    const chosen = this.searchList.rows.filter(({ corporationId }) => this.choice.isSelected(corporationId));
    if (chosen.length === 0) return VelmoraToast.show("请选择需要屏蔽的公司");
    if (!(await ask(VelmoraDialog.showAlert({ content: "确定要屏蔽所选公司吗？" })))) return;
    // Drops null ids for the type's sake; isSelected(null) is false, so chosen has none.
    const ids = chosen.flatMap(({ corporationId }) => corporationId ?? []);
    await ask(shieldCompanies(ids, true));
    VelmoraToast.show("屏蔽成功");
    // Hands the chosen companies to whoever opened the page.
    this.page.close(chosen);
  });

  /** From a company that hasn't joined yet only a work experience hides. */
  readonly hideByWork = new Task(async (ask) => {
    const { workExperienceList } = await VelmoraLoading.during(ask(loadResume()));
    const works = workExperienceList ?? [];
    // Without any work experience there is nothing to choose from, so a new one is added right
    // away. Closing the sheet without a choice does nothing.
    const chosen = works.length === 0 ? ANOTHER : await ask(chooseWork([...works, ANOTHER]));
    if (chosen === ANOTHER) await AppNavigator.toEditWorkExpPage(ANOTHER, EditWorkExceptionType.ADD);
    else if (chosen) await AppNavigator.toEditWorkExpPage(chosen);
  });
}

const chooseWork = (rows: readonly WorkExperienceModel[]) =>
  chooseRow({
    title: "在哪段工作经历里隐藏？",
    rows,
    isCurrent: () => false,
    // ANOTHER is recognised by identity, here and in hideByWork, so it must stay one shared object
    // and not be copied.
    text: (work) => (work === ANOTHER ? "添加工作经历" : work.corporationName),
  });

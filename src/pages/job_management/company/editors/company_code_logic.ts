import { makeAutoObservable } from "mobx";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import type { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";

/** What is chosen out of a dictionary, by the page that asks for it. */
const FIELDS = {
  "/job_management/editCompanyScalePage": {
    title: "编辑人员规模",
    note: "当前您公司的在职员工数",
    dictionary: DictionaryEnum.scaleOfCompany,
    save: CompanyApi.updateCompanyScale,
  },
  "/job_management/editCompanyFinancingPage": {
    title: "公司发展阶段",
    note: "公司融资状态是公司阶段的重要体现之一，使企业形象更加丰富和全面",
    dictionary: DictionaryEnum.financing,
    save: CompanyApi.updateCompanyFinanceStage,
  },
} as const;

/** One choice about the company; the first is meant until another is made. */
export class CompanyCodeLogic implements Logic {
  page!: PageOf<keyof typeof FIELDS>;
  private tapped: DefaultModel | null = null;

  readonly save = new Task(
    async (ask) => {
      const code = this.chosen?.code;
      if (!code) return; // the dictionary is still on its way
      await ask(granted(this.field.save(code)));
      this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  get field() {
    return FIELDS[this.page.name as keyof typeof FIELDS];
  }

  /** Without "不限", by which companies are looked for. */
  get options(): readonly DefaultModel[] {
    return itemsOf(this.field.dictionary).filter(({ code }) => code);
  }

  get chosen(): DefaultModel | null {
    const [stored] = Object.values(this.page.args);
    return this.tapped ?? this.options.find(({ code }) => code === stored) ?? this.options[0] ?? null;
  }

  choose(option: DefaultModel) {
    this.tapped = option;
  }
}

/*
 * Holds what the business info page shows of one company: its register entry and six sets of chart
 * figures, each in a Loaded of its own that can fail and be asked again apart from the others. Two
 * indexes say which chart of each group is open, and the two chart getters turn an index into the
 * Loaded to draw.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import type { ChartDataModel } from "@/model/chart_data_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";

const { getCompanyPostChartPercentage, getCompanyPostChartSalaryPercentage } = CompanyApi;
/** What the shares are counted by. */
const EXPERIENCE = 1;
const EDUCATION = 2;

export type Figures = Loaded<ChartDataModel[]>;
/**
 * A reply without data becomes an empty list, so the charts are given an array, not null, once
 * loaded.
 */
const figures = (ask: () => Promise<ApiResponse<ChartDataModel[] | null>>): Figures =>
  new Loaded(async () => (await granted(ask())) ?? []);

/** What the business register and its posts tell of a company. */
export class BusinessInfoLogic implements Logic {
  page!: PageOf<"/BusinessInfoPage">;
  recruitSelectIndex = 0;
  salarySelectIndex = 0;

  /**
   * The request is a closure because page isn't set yet while the fields are built; corporationId
   * is read when it is asked.
   */
  readonly infoModel = new Loaded(() => granted(CompanyApi.getBusinessInfo(this.corporationId)));
  readonly recruitTrends = figures(() => CompanyApi.getCompanyPostChartCount(this.corporationId));
  readonly recruitExps = figures(() => getCompanyPostChartPercentage(this.corporationId, EXPERIENCE));
  readonly recruitEdus = figures(() => getCompanyPostChartPercentage(this.corporationId, EDUCATION));
  readonly salaryList = figures(() => CompanyApi.getCompanyPostChartSalary(this.corporationId));
  readonly salaryEdus = figures(() => getCompanyPostChartSalaryPercentage(this.corporationId, EDUCATION));
  readonly salaryWork = figures(() => getCompanyPostChartSalaryPercentage(this.corporationId, EXPERIENCE));

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  get corporationId(): number {
    return this.page.args.corporationId ?? 0;
  }

  /** One tap asks again for all that has failed. */
  retry() {
    // Goes through the object's own fields, so a further Loaded field is covered without being
    // named here.
    for (const part of Object.values(this)) if (part instanceof Loaded && part.state === "failed") void part.load();
  }

  get recruitChart(): Figures {
    // The order is that of the tabs in RecruitAnalysis.
    return [this.recruitTrends, this.recruitExps, this.recruitEdus][this.recruitSelectIndex]!;
  }

  get salaryChart(): Figures {
    // Education comes before experience here, unlike above: index 1 gives salaryEdus.
    return [this.salaryList, this.salaryEdus, this.salaryWork][this.salarySelectIndex]!;
  }

  selectRecruit(index: number) {
    this.recruitSelectIndex = index;
  }

  selectSalary(index: number) {
    this.salarySelectIndex = index;
  }
}

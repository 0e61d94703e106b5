import { makeAutoObservable, observableRef } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { Task } from "@/core/task";
import type { BusinessInfoModel } from "@/model/business_info_model";
import { CompanyApi } from "@/net/apis/company_api";
import { Figures } from "./figures";

const { getCompanyPostChartPercentage, getCompanyPostChartSalaryPercentage } = CompanyApi;
/** What the shares are counted by. */
const EXPERIENCE = 1;
const EDUCATION = 2;

/** What the business register and its posts tell of a company. */
export class BusinessInfoLogic implements Logic {
  page!: Layer;
  infoModel: BusinessInfoModel | null = null;
  recruitSelectIndex = 0;
  salarySelectIndex = 0;

  readonly recruitTrends = new Figures(() => CompanyApi.getCompanyPostChartCount(this.corporationId));
  readonly recruitExps = new Figures(() => getCompanyPostChartPercentage(this.corporationId, EXPERIENCE));
  readonly recruitEdus = new Figures(() => getCompanyPostChartPercentage(this.corporationId, EDUCATION));
  readonly salaryList = new Figures(() => CompanyApi.getCompanyPostChartSalary(this.corporationId));
  readonly salaryEdus = new Figures(() => getCompanyPostChartSalaryPercentage(this.corporationId, EDUCATION));
  readonly salaryWork = new Figures(() => getCompanyPostChartSalaryPercentage(this.corporationId, EXPERIENCE));

  readonly getBusinessInfo = new Task(async (ask) => {
    const { isSuccess, responseData } = await ask(CompanyApi.getBusinessInfo(this.corporationId));
    if (isSuccess) this.infoModel = responseData;
  });

  constructor() {
    makeAutoObservable(this, { page: false, infoModel: observableRef }, { autoBind: true });
  }

  onInit() {
    this.load();
  }

  get corporationId(): number {
    return this.page.argument<number>("corporationId") ?? 0;
  }

  get recruitChart(): Figures {
    return [this.recruitTrends, this.recruitExps, this.recruitEdus][this.recruitSelectIndex]!;
  }

  get salaryChart(): Figures {
    return [this.salaryList, this.salaryEdus, this.salaryWork][this.salarySelectIndex]!;
  }

  /** Asks for whatever is to be seen and has not come yet. */
  load() {
    if (!this.infoModel) void this.getBusinessInfo.run();
    for (const { records, load } of [this.recruitChart, this.salaryChart]) if (!records) void load.run();
  }

  /** The first chart has been asked for with the page; the others are whenever they are chosen. */
  selectRecruit(index: number) {
    this.recruitSelectIndex = index;
    if (index > 0) void this.recruitChart.load.run();
  }

  selectSalary(index: number) {
    this.salarySelectIndex = index;
    if (index > 0) void this.salaryChart.load.run();
  }
}

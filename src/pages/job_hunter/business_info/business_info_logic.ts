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
    void this.getBusinessInfo.run();
    void this.recruitTrends.load.run();
    void this.salaryList.load.run();
  }

  get corporationId(): number {
    return this.page.argument<number>("corporationId") ?? 0;
  }

  /** The trend has been asked for with the page; the other charts are when they are chosen. */
  selectRecruit(index: number) {
    this.recruitSelectIndex = index;
    if (index === 1) void this.recruitExps.load.run();
    if (index === 2) void this.recruitEdus.load.run();
  }

  selectSalary(index: number) {
    this.salarySelectIndex = index;
    if (index === 1) void this.salaryEdus.load.run();
    if (index === 2) void this.salaryWork.load.run();
  }
}

import { makeAutoObservable, observableRef } from "mobx";
import { Loaded } from "@/core/loaded";
import type { IndustryMapCompanyModel, IndustryMapRatioModel } from "@/model/industry_map_model";
import { granted } from "@/net/api_response";
import { IndustryApi } from "@/net/apis/industry_api";

type Companies = IndustryMapCompanyModel[];

/** The areas where an industry has most of its companies, and the companies of one of them. */
export class HotAreas {
  selected = 2;
  readonly areas = new Loaded(
    async () => (await granted(IndustryApi.getIndustryDetailTown(this.industryCode))).ratios ?? [],
  );
  /** Of the chosen area: each has its own, so that a late answer is never taken for another's. */
  companies = this.companiesHere();
  /** Of the area before it: they stay until there are others. */
  before: Companies | null = null;

  constructor(private readonly industryCode: number) {
    makeAutoObservable(this, { companies: observableRef, before: observableRef }, { autoBind: true });
  }

  get area(): IndustryMapRatioModel | undefined {
    return this.areas.value?.[this.selected];
  }

  select(index: number) {
    if (index === this.selected) return;
    const { value, state } = this.companies;
    if (value || state === "failed") this.before = value;
    this.selected = index;
    this.companies = this.companiesHere();
  }

  private companiesHere(): Loaded<Companies> {
    return new Loaded(async () => {
      const reply = IndustryApi.getIndustryDetailStreetCompanys(this.industryCode, this.area?.areaId ?? 0);
      return (await granted(reply)) ?? [];
    });
  }
}

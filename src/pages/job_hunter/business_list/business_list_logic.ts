import { makeAutoObservable, observableRef } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { BusinessModel, BusinessModelSub } from "@/model/business_model";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { wholeList } from "@/net/list_reply";
import { BusinessListType } from "@/routes/page_modes";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Chooses industries up to a limit, and closes with them. */
export class BusinessListLogic implements Logic {
  page!: Layer;
  /** The whole tree comes at once. */
  readonly businessList = new PagedList<BusinessModel>(() => wholeList(SystemDictApi.getDictIndustry()));
  /** In the order of choosing. Null until something is chosen or cleared: the opener's choice then stays as it is. */
  selBusinessList: readonly BusinessModelSub[] | null = null;

  constructor() {
    makeAutoObservable(this, { page: false, selBusinessList: observableRef }, { autoBind: true });
  }

  onInit() {
    void this.getBusinessList();
  }

  async getBusinessList() {
    await VelmoraLoading.during(this.businessList.refresh(), "", { dismissOnTap: true });
    this.getLastSelectBusiness();
  }

  get maxSelectNum(): number {
    return this.page.argument<number>("maxSelectNum") ?? 3;
  }

  get title(): string {
    return this.page.argument("type") === BusinessListType.Normal ? "行业" : "期望行业";
  }

  get chosen(): readonly BusinessModelSub[] {
    return this.selBusinessList ?? [];
  }

  isChosen(business: BusinessModelSub): boolean {
    return this.chosen.some((other) => other.equals(business));
  }

  chosenCount({ subList }: BusinessModel): number {
    return subList?.filter(this.isChosen).length ?? 0;
  }

  selectBusiness(business: BusinessModelSub) {
    if (this.isChosen(business)) this.removeSelBusiness(business);
    else this.add(business);
  }

  removeSelBusiness(business: BusinessModelSub) {
    this.selBusinessList = this.chosen.filter((other) => !other.equals(business));
  }

  clearAllSelBusiness() {
    this.selBusinessList = [];
  }

  submit() {
    this.page.close(this.selBusinessList);
  }

  private add(business: BusinessModelSub) {
    if (this.chosen.length < this.maxSelectNum) this.selBusinessList = [...this.chosen, business];
    else VelmoraToast.show(`最多${this.maxSelectNum}个行业`);
  }

  /** The codes of the last choice come joined by ","; an industry that stands in several places is chosen once. */
  private getLastSelectBusiness() {
    const codes = String(this.page.argument("lastSelectBusiness") ?? "").split(",");
    for (const { subList } of this.businessList.rows) {
      for (const business of subList ?? []) {
        if (codes.includes(String(business.code)) && !this.isChosen(business)) this.add(business);
      }
    }
  }
}

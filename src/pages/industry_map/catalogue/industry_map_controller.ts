import { makeAutoObservable } from "mobx";
import { createRef } from "react";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import type { BusinessModelSub } from "@/model/business_model";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { AppNavigator } from "@/routes/app_navigator";
import { isCalled } from "@/shared/as_seen";

/** The industries by category: the categories at the left and their sections at the right move together. */
export class IndustryMapController implements Logic {
  readonly categories = new Loaded(async () => (await granted(SystemDictApi.getDictIndustry())) ?? []);
  searchText = "";
  selectedIndex = 0;
  /** Scrolls, and has the sections as its children. */
  readonly sections = createRef<HTMLDivElement>();
  /** The choice leads and the sections follow, until a finger moves them: the last ones cannot come to the top. */
  private isChosen = false;

  constructor() {
    makeAutoObservable<this, "isChosen">(
      this,
      { categories: false, sections: false, isChosen: false },
      { autoBind: true },
    );
  }

  onInit() {
    navigator.preload("/me/industry_mapdetail");
  }

  switchBusinessSort(index: number) {
    this.selectedIndex = index;
    this.isChosen = true;
    this.sections.current?.scrollTo({ top: this.sectionTops[index] ?? 0, behavior: "smooth" });
  }

  /** A finger or a wheel moves the sections. */
  takeOver() {
    this.isChosen = false;
  }

  rightScroll() {
    if (!this.isChosen) this.selectedIndex = this.computeLeftSelectIndex(this.sections.current!.scrollTop);
  }

  onTapSearch(text: string) {
    this.searchText = text;
    if (this.foundIndex >= 0) this.switchBusinessSort(this.foundIndex);
  }

  /** The first category with an industry that is called so; -1 when there is none. */
  get foundIndex(): number {
    if (this.searchText === "") return 0;
    const isFound = (industry: BusinessModelSub) => isCalled(industry, this.searchText);
    return (this.categories.value ?? []).findIndex(({ subList }) => subList?.some(isFound));
  }

  jumpToIndustryMapDetail({ code, name }: BusinessModelSub) {
    void AppNavigator.toIndustryMapDetail({ code, name });
  }

  private get sectionTops(): number[] {
    return Array.from(this.sections.current?.children ?? [], (section) => (section as HTMLElement).offsetTop);
  }

  /** The section that stands at the top; a scrolled place may lack a part of a pixel. */
  private computeLeftSelectIndex(offset: number): number {
    return Math.max(
      0,
      this.sectionTops.findLastIndex((top) => top <= offset + 1),
    );
  }
}

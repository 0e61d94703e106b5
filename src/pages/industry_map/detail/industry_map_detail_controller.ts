/*
 * Holds what the detail page knows of its industry, read from the arguments the page was opened
 * with.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { TownTime } from "@/core/town_time";

/** One industry, whose figures each tab asks for by itself. */
export class IndustryMapDetailController implements Logic {
  /**
   * Set from outside after construction, so the getters below must not be read in the constructor.
   */
  page!: PageOf<"/me/industry_mapdetail">;
  readonly updateText = `${TownTime.now().format("YYYY.MM")} 更新`;

  constructor() {
    makeAutoObservable(this, { page: false, updateText: false }, { autoBind: true });
  }

  /**
   * Without a code the tabs ask for industry 0.
   */
  get industryCode(): number {
    return this.page.args.code ?? 0;
  }

  get industryName(): string {
    return this.page.args.name ?? "";
  }

  chooseOther() {
    this.page.close();
  }
}

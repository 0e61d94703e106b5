import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import { find, navigator, type PageOf } from "@/core/navigator";
import { HomeLogic } from "@/pages/home/home_logic";

const SEARCH_TAB = 1;
const MALL = "/job_management/me/propMall";

/** Where to go once a chat card has been activated. */
export class PropUseSuccessLogic implements Logic {
  page!: PageOf<"/job_management/prop_use_success">;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** Only the page's own buttons lead on. */
  onBack(): boolean {
    return false;
  }

  findTalents() {
    find(HomeLogic).navIndex = SEARCH_TAB;
    navigator.backTo("/jobhunter/home");
  }

  showDetails() {
    navigator.backTo(MALL);
    if (this.page.isOpen) void navigator.replace(MALL);
  }

  /** To the mall, or to wherever the card was found. */
  leave() {
    navigator.backTo(MALL);
    this.page.close();
  }
}

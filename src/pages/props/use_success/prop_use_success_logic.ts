import { makeAutoObservable } from "mobx";
import { ofRole } from "@/controller/of_role";
import type { Logic } from "@/core/layer";
import { find, navigator, type PageOf } from "@/core/navigator";
import { HomeLogic } from "@/pages/home/home_logic";

const SEARCH_TAB = 1;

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
    const mall = ofRole({ jobSeeker: "/jobhunter/prop/prop_mall", recruiter: "/job_management/me/propMall" });
    navigator.backTo(mall);
    if (this.page.isOpen) void navigator.replace(mall);
  }

  /** To the mall, or to wherever the card was found. */
  leave() {
    navigator.backTo("/job_management/me/propMall");
    this.page.close();
  }
}

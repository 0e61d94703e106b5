import { makeAutoObservable } from "mobx";
import { EventBusController, HomeTabEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";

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
    EventBusController.eventBus.fire(new HomeTabEvent(SEARCH_TAB));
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

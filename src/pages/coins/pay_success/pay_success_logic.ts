import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { kinds } from "@/pages/props/cards";

/** The pages that sell: nobody wants to be there again once they have paid. */
const SHOPS: readonly string[] = Object.values(kinds).map(({ shop }) => shop);

/** Something has been bought. */
export class PaySuccessLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/prop_use_success">;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** Only the page's own buttons lead on. */
  onBack(): boolean {
    return false;
  }

  /** To wherever the purchase began: the mall, or what needed it. */
  leave() {
    const shop = navigator.layers.at(-2);
    if (shop && SHOPS.includes(shop.name) && navigator.layers.length > 2) shop.close();
    this.page.close();
  }
}

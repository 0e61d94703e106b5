/*
 * Keeps the balance, the packages on sale and the user's pick for the page that sells refreshes.
 * The balance is loaded when the page opens and again when it is uncovered, while the packages are
 * not requested at opening. The pick is held as an id, from which the pay task finds the package
 * to hand on.
 */
import { makeAutoObservable } from "mobx";
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Sells refreshes, which put a resume before the others. */
export class ResumeRefreshLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/resume_refresh">;
  readonly count = new Loaded(() => granted(PropApi.getWechatCount()));
  readonly goods = new Loaded(() => granted(PropApi.getPropGoods("REFRESH")));
  private chosen: number | null = null;

  constructor() {
    // count and goods are excluded as objects that keep their own state. autoBind lets the view
    // pass select on as a bare function.
    makeAutoObservable(this, { page: false, count: false, goods: false }, { autoBind: true });
  }

  onInit() {
    void this.count.load();
    this.page.whileOpen(followOwnRecord(this.count.load)); // a payment may arrive late
  }

  /** Something may have been bought or used above. */
  onUncovered() {
    void this.count.load();
  }

  /** The first package until the user picks another. */
  get selectedId(): number | null {
    // With packages 4 and 7 and no pick this is 4; it is null while there are no packages.
    return this.chosen ?? this.goods.value?.[0]?.id ?? null;
  }

  select(id: number | null) {
    this.chosen = id;
  }

  readonly toBalancePay = new Task(async (ask) => {
    // A tap may come before the packages have arrived; without the wait it would show the toast
    // although a first package is on its way.
    await ask(VelmoraLoading.during(this.goods.known()));
    // A picked id that is not among the packages finds nothing and ends in the toast too.
    const model = this.goods.value?.find(({ id }) => id === this.selectedId);
    if (model) void AppNavigator.toPropBalancePay({ model, buyNum: 1, propType: "REFRESH" });
    else VelmoraToast.show("请选择套餐");
  });
}

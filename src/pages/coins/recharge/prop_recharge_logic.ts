/*
 * Lets the user buy coins and closes the page once that has worked. The balance and the products
 * are loaded apart; both are loaded again when the page is uncovered.
 */
import { makeAutoObservable } from "mobx";
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Amounts } from "../amounts";
import { buyCoins } from "../buy_coins";

/** Turns money into 岚豆. */
export class PropRechargeLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/prop_recharge"> | PageOf<"/job_management/landou_recharge">;
  readonly balance = new Loaded(() => granted(PropApi.getBalance()));
  /**
   * What is still lacking: a price of 30 with a balance of 20 gives 10. A balance that isn't
   * loaded counts as 0, and without a price the result is zero or below.
   */
  readonly amounts = new Amounts(() => (this.page.args?.price ?? 0) - (this.balance.value ?? 0));

  constructor() {
    makeAutoObservable(this, { page: false, balance: false, amounts: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followOwnRecord(this.balance.load)); // a payment may arrive late
  }

  onUncovered() {
    void this.balance.load();
    void this.amounts.products.load();
  }

  /** Whoever has recharged is back where they needed it. */
  readonly recharge = new Task(async (ask) => {
    // The products must be known before the choice is read, or there might be none yet.
    await ask(VelmoraLoading.during(this.amounts.products.known()));
    const { chosen } = this.amounts;
    if (!chosen) return VelmoraToast.show("请选择充值数量");
    // Without a purchase the page stays open.
    if (!(await ask(buyCoins(chosen)))) return;
    VelmoraToast.show("充值成功");
    this.page.close();
  });
}

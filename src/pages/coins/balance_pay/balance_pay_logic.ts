import { makeAutoObservable } from "mobx";
import { onceHere } from "@/actions/earlier_attempts";
import { openOrders } from "@/actions/open_order";
import { followOwnRecord } from "@/controller/follow_own_record";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { type Ask, Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { TOO_LITTLE_MONEY } from "@/shared/pay_type";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Amounts } from "../amounts";
import { buyCoins } from "../buy_coins";

const DONE = "/jobhunter/prop/prop_use_success";

/** Pays for props with 岚豆, and has the user recharge what is missing. */
export class BalancePayLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/balance_pay">;
  readonly count = new Loaded(() => granted(PropApi.getWechatCount()));
  readonly amounts = new Amounts(() => this.needPay);
  private readonly buy = onceHere(PropApi.payDirect, () => this.page.isOpen, {
    title: "上一笔购买已成功",
    content: "还要再买一份吗？",
    okText: "再买一份",
  });

  constructor() {
    makeAutoObservable(this, { page: false, count: false, amounts: false }, { autoBind: true });
  }

  onInit() {
    void this.amounts.products.load();
    this.page.whileOpen(followOwnRecord(this.onUncovered)); // a payment may arrive late
    navigator.preload(DONE);
  }

  onUncovered() {
    if (!this.pay.pending) void this.count.load();
  }

  get total(): number {
    const { model, buyNum } = this.page.args;
    return buyNum * (model.currentPrice ?? 0);
  }

  get discount(): number {
    const { model, buyNum } = this.page.args;
    return buyNum * (model.originalPrice ?? 0) - this.total;
  }

  /** While nobody knows the balance, the server decides whether it is enough. */
  get deduction(): number {
    return this.count.value ? Math.min(this.total, this.count.value.dou ?? 0) : this.total;
  }

  get needPay(): number {
    return this.total - this.deduction;
  }

  readonly pay = new Task(async (ask) => {
    if (!(await ask(navigator.isAtHand(DONE)))) return;
    const recharges = this.needPay > 0;
    // Nobody recharges for what was bought before without a word, or what no money buys: the server knows.
    let reply = await ask(VelmoraLoading.during(this.purchase()));
    if (recharges && reply?.code === TOO_LITTLE_MONEY) {
      if (!(await this.recharge(ask))) return;
      reply = await ask(VelmoraLoading.during(this.purchase()));
    }
    if (!reply) return this.page.close();
    await granted(reply);
    void navigator.replace(DONE);
  });

  /** True when the purchase may go on: the balance is enough for it now, and the user is still here. */
  private async recharge(ask: Ask): Promise<boolean> {
    const { amounts, count } = this;
    await ask(VelmoraLoading.during(count.load()));
    if (count.state !== "ready") return false;
    if (this.needPay === 0) return true; // an earlier payment has arrived
    await ask(VelmoraLoading.during(amounts.products.known()));
    if (!amounts.chosen) {
      VelmoraToast.show("请选择充值数量");
      return false;
    }
    const isPaid = await ask(buyCoins(amounts.chosen, this.total));
    await VelmoraLoading.during(count.load());
    if (isPaid && !this.page.isOpen) VelmoraToast.show("充值成功"); // who has gone back meanwhile
    await ask(null);
    if (!isPaid) return false;
    amounts.choose(null); // what is missing now may be another amount
    // By the old balance they would recharge again.
    if (count.state !== "ready") await ask(VelmoraLoading.during(count.restart()));
    if (count.state === "ready" && this.needPay === 0 && navigator.top === this.page) return true;
    VelmoraToast.show("充值成功");
    return false;
  }

  private async purchase() {
    const { model, buyNum, postId } = this.page.args;
    const handleType = find(ProfileController).userInfo?.isAdministrator ? 2 : 3;
    const reply = await this.buy({ productId: model.id, num: buyNum, handleType, postId });
    if (!reply || reply.isSuccess) void openOrders.forgetArrived(); // it was bought with them, maybe
    if (!reply) return null;
    if (!reply.isSuccess && !reply.isLost) void this.count.load(); // the balance may have been spent elsewhere
    if (reply.isLost) reply.msg = "网络不稳定，是否买到请以“我的道具”为准"; // it may have gone through
    if (reply.isSuccess && !this.page.isOpen) {
      VelmoraToast.show("支付成功"); // who went back while it lasted would buy it again
      navigator.lookAgain();
    }
    return reply;
  }
}

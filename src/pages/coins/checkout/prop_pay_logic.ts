import { makeAutoObservable, observableRef } from "mobx";
import { AppController } from "@/controller/app_controller";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import { pause } from "@/core/pause";
import { type Ask, Task } from "@/core/task";
import type { NewOrder } from "@/model/props/order_models";
import { type ApiResponse, NotGranted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { once } from "@/net/once";
import { device } from "@/platform/device/device";
import { authorizeByWechat, type Outcome, pay } from "@/platform/payment/payment";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type Channel, channels } from "./channels";
import { OpenOrder, openOrders, paysAllTheSame, wantsAnother } from "./open_order";

/** How often the back end is asked whether a payment has arrived, and how many milliseconds lie between. */
const TIMES = 7;
const EVERY = 2000;
/** And then for five minutes, while the user may do something else. */
const TIMES_AFTER = 150;

/** Has one amount of 岚豆 paid for: by one order, which is asked about before there is another payment. */
export class PropPayLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/prop_pay">;
  channel: Channel | null = null;
  open: OpenOrder | null = null;
  /** WeChat gives it for one order; it serves until the back end has answered. */
  private code: string | null = null;
  private readonly order = once(PropApi.payCreateOrder);
  private asking: Promise<ApiResponse<unknown>> | null = null;

  readonly pay = new Task(
    async (ask) => {
      const { channel } = this;
      if (!channel || !(await this.isStillToPay(ask))) return;
      if (this.open?.channel !== channel) {
        const order = await this.newOrder(channel, ask);
        if (!order) return;
        this.keep(new OpenOrder({ order, channel, mayBePaid: false, at: Date.now() }));
      }
      const before = this.open!;
      this.keep(before.with({ mayBePaid: true })); // the app may be gone before there is an answer
      const outcome = await pay(channels[channel].payment(before.order!.data!));
      const isOver = outcome.is === "cancelled" || outcome.is === "failed";
      if (isOver) this.keep(before);
      await ask(null); // whoever has left the page is told nothing
      if (isOver) this.tell(outcome, channel);
      else await VelmoraLoading.during(this.confirm(ask, TIMES), "正在确认支付结果");
      if (this.open?.mayBePaid) void this.watch.run();
    },
    { busy: "" },
  );

  /** Goes on asking without a sign of it, until there is another payment. */
  readonly watch = new Task((ask) => this.confirm(ask, TIMES_AFTER, () => !this.pay.pending));

  /** An order of an earlier visit: who has left before it was credited may not know that it has been. */
  private readonly recall = new Task(
    async (ask) => {
      if (!(await ask(this.query())).isSuccess) return void this.watch.run();
      this.keep(null);
      if (!(await ask(wantsAnother()))) this.page.close(true);
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable<this, "code" | "order" | "asking" | "recall">(
      this,
      { page: false, open: observableRef, code: false, order: false, asking: false, recall: false },
      { autoBind: true },
    );
  }

  onInit() {
    this.open = openOrders.get(this.page.args.propId);
    if (this.open?.mayBePaid) {
      this.channel = this.open.channel as Channel;
      void this.recall.run();
    }
    this.page.whileOpen(device.onInSight(this.lookAgain));
  }

  onUncovered() {
    this.lookAgain();
  }

  /** A payment was made, as far as the phone knows, and has not arrived. */
  get isAwaited(): boolean {
    return !!this.open?.mayBePaid && !this.pay.pending;
  }

  choose(channel: Channel) {
    this.channel = channel;
  }

  private lookAgain() {
    if (this.isAwaited && !this.recall.pending) void this.watch.run();
  }

  private keep(open: OpenOrder | null) {
    this.open = open;
    openOrders.set(this.page.args.propId, open);
  }

  private finish() {
    this.keep(null);
    this.page.close(true);
  }

  /** False when the order has been paid after all, or the user would rather wait for it. */
  private async isStillToPay(ask: Ask): Promise<boolean> {
    if (!this.open) return true;
    const reply = await ask(this.query());
    if (reply.isLost) throw new NotGranted(reply);
    if (reply.isSuccess) this.finish();
    else if (!this.open.mayBePaid || (await ask(paysAllTheSame()))) return true;
    else void this.watch.run();
    return false;
  }

  private async newOrder(channel: Channel, ask: Ask): Promise<NewOrder | null> {
    const { propId: productId, price: realPrice } = this.page.args;
    const { needsCode, order } = channels[channel];
    if (needsCode && !(await this.authorize(ask))) return null;
    const code = needsCode ? { code: this.code } : {};
    const reply = await ask(this.order({ ...code, productId, num: 1, realPrice, handleType: 1, ...order(realPrice) }));
    if (!reply.isLost) this.code = null;
    if (!reply.isSuccess) throw new NotGranted(reply);
    return reply.responseData;
  }

  private async authorize(ask: Ask): Promise<boolean> {
    await ask(AppController.wechatApi);
    if (this.code) return true;
    const answer = await ask(authorizeByWechat());
    if (answer?.errCode === 0 && answer.code) this.code = answer.code;
    else VelmoraToast.show(answer?.errStr);
    return this.code !== null;
  }

  private async confirm(ask: Ask, times: number, goesOn = () => true) {
    for (let time = 0; time < times; time++) {
      await ask(pause(EVERY));
      if (!goesOn()) return;
      const { isSuccess } = await ask(this.query());
      if (isSuccess) return this.finish();
    }
  }

  /** One question at a time, whoever asks it. */
  private query(): Promise<ApiResponse<unknown>> {
    this.asking ??= PropApi.payOrderInfo(this.open!.number).finally(() => {
      this.asking = null;
    });
    return this.asking;
  }

  private tell(outcome: Outcome, channel: Channel) {
    const { endsCheckout } = channels[channel];
    if (outcome.is === "failed") VelmoraToast.show(["支付失败", outcome.reason].filter(Boolean).join("："));
    else if (endsCheckout) VelmoraToast.show("支付已取消");
    if (endsCheckout) this.page.close();
  }
}

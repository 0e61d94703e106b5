import { makeAutoObservable, observableRef } from "mobx";
import { OpenOrder, openOrders, paysAgain, paysAllTheSame, Stage } from "@/actions/open_order";
import { AppController } from "@/controller/app_controller";
import type { Logic, PageOf } from "@/core/layer";
import { pause } from "@/core/pause";
import { type Ask, Task } from "@/core/task";
import { type ApiResponse, NotGranted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { once } from "@/net/idempotency";
import { device } from "@/platform/device/device";
import { authorizeByWechat, type Outcome, pay } from "@/platform/payment/payment";
import { PAYMENT_REFUSED } from "@/shared/pay_type";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type Channel, channels } from "./channels";

/** How often the back end is asked whether a payment has arrived, and how many milliseconds lie between. */
const TIMES = 7;
const EVERY = 2000;
/** And then for five minutes, while the user may do something else. */
const TIMES_AFTER = 150;

interface News {
  arrived: readonly OpenOrder[];
  /** An answer that did not come. */
  lost?: ApiResponse<unknown>;
}

/** Has one amount of 岚豆 paid for: by one order. Whatever may have been paid for before is asked about first. */
export class PropPayLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/prop_pay">;
  channel: Channel | null = null;
  private orders: readonly OpenOrder[] = [];
  /** WeChat gives it for one order; it serves until the back end has answered. */
  private code: string | null = null;
  private readonly order = once(PropApi.payCreateOrder);
  private asking: Promise<News> | null = null;
  /** The order that is being paid for, or was last. */
  private paying = "";

  readonly pay = new Task(
    async (ask) => {
      const { channel } = this;
      if (!channel || !(await this.isStillToPay(ask))) return;
      const order = this.open ?? (await this.newOrder(channel, ask));
      if (!order) return;
      this.keep(order.with({ stage: Stage.sentOff })); // the app may be gone before there is an answer
      this.paying = order.number;
      const outcome = await pay(channels[channel].payment(order.order!.data!));
      const isOver = outcome.is === "cancelled" || outcome.is === "failed";
      if (isOver) this.keep(order);
      await ask(null); // whoever has left the page is told nothing
      if (isOver) this.tell(outcome, channel);
      else await VelmoraLoading.during(this.confirm(ask, TIMES), "正在确认支付结果");
      if (this.awaited.length > 0) void this.watch.run();
    },
    { busy: "" },
  );

  /** Goes on asking without a sign of it, until there is another payment. */
  readonly watch = new Task((ask) => this.confirm(ask, TIMES_AFTER, () => !this.pay.pending));

  /** An order of an earlier visit: who has left before it was credited may not know that it has been. */
  private readonly recall = new Task(
    async (ask) => {
      const { arrived } = await ask(this.query());
      if (arrived.length === 0 || (await this.wantsMore(arrived, ask))) void this.watch.run();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable<this, "code" | "order" | "orders" | "asking" | "recall">(
      this,
      { page: false, orders: observableRef, code: false, order: false, asking: false, recall: false },
      { autoBind: true },
    );
  }

  onInit() {
    this.orders = openOrders.all();
    const { awaited } = this;
    const { channel } = awaited.findLast(this.isForThis) ?? {};
    if (channel) this.channel = channel as Channel;
    if (awaited.length > 0) void this.recall.run();
    this.page.whileOpen(device.onInSight(this.lookAgain));
  }

  onUncovered() {
    this.lookAgain();
  }

  private isForThis({ productId }: OpenOrder): boolean {
    return productId === this.page.args.propId;
  }

  /** With which the next try goes on: the other way to pay has another one. */
  private get open(): OpenOrder | undefined {
    return this.orders.findLast((one) => this.isForThis(one) && one.channel === this.channel);
  }

  /** Those that may be paid for. */
  private get awaited(): readonly OpenOrder[] {
    return this.orders.filter(({ stage }) => stage !== Stage.ordered);
  }

  private get doubtful(): readonly OpenOrder[] {
    return this.orders.filter(({ stage }) => stage === Stage.sentOff);
  }

  /** A payment was made, as far as the phone knows, and has not arrived. */
  get warns(): boolean {
    return this.doubtful.some(({ number }) => !this.pay.pending || number !== this.paying);
  }

  choose(channel: Channel) {
    this.channel = channel;
  }

  private lookAgain() {
    if (this.awaited.length > 0 && !this.pay.pending && !this.recall.pending) void this.watch.run();
  }

  private keep(open: OpenOrder) {
    openOrders.keep(open);
    this.orders = openOrders.all();
  }

  private forget(orders: readonly OpenOrder[]) {
    for (const { number } of orders) openOrders.forget(number);
    this.orders = openOrders.all();
  }

  /** Who is told that a payment has arrived may not need another one, nor this page. A purchase tells it by itself. */
  private async wantsMore(arrived: readonly OpenOrder[], ask: Ask): Promise<boolean> {
    this.forget(arrived);
    const isForPurchase = this.page.args.needed !== null;
    const isWanted = isForPurchase ? !(await this.isEnough(ask)) : await ask(paysAgain());
    if (!isWanted) this.page.close(isForPurchase || null);
    return isWanted;
  }

  /** The purchase for which the user recharges can go on. */
  private async isEnough(ask: Ask): Promise<boolean> {
    const { needed } = this.page.args;
    return needed !== null && ((await ask(PropApi.getBalance())).responseData ?? 0) >= needed;
  }

  /** False when an earlier payment has arrived after all and is enough, or the user would rather wait for it. */
  private async isStillToPay(ask: Ask): Promise<boolean> {
    const { arrived, lost } = await ask(this.query());
    const isNews = arrived.length > 0 || this.page.args.needed !== null; // from another phone, maybe
    if (isNews && !(await this.wantsMore(arrived, ask))) return false;
    if (lost) throw new NotGranted(lost);
    const { doubtful } = this;
    if (doubtful.length === 0) return true;
    if (await ask(paysAllTheSame())) {
      for (const open of doubtful) this.keep(open.with({ stage: Stage.letBe }));
      return this.isStillToPay(ask); // it may have come while they thought about it
    }
    void this.watch.run();
    return false;
  }

  private async newOrder(channel: Channel, ask: Ask): Promise<OpenOrder | null> {
    const { propId: productId, price: realPrice } = this.page.args;
    const { needsCode, order } = channels[channel];
    if (needsCode && !(await this.authorize(ask))) return null;
    const code = needsCode ? { code: this.code } : {};
    const reply = await ask(this.order({ ...code, productId, num: 1, realPrice, handleType: 1, ...order(realPrice) }));
    if (!reply.isLost) this.code = null;
    if (!reply.isSuccess) throw new NotGranted(reply);
    return new OpenOrder({ order: reply.responseData, productId, channel, stage: Stage.ordered, at: Date.now() });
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
    for (let time = 0; time < times && this.awaited.length > 0; time++) {
      await ask(pause(EVERY));
      if (!goesOn()) return;
      const { arrived } = await ask(this.query());
      if (arrived.length === 0) continue;
      this.forget(arrived);
      if (arrived.some(this.isForThis) || (await this.isEnough(ask))) return this.page.close(true);
      VelmoraToast.show("上一笔充值已到账");
    }
  }

  /** One question at a time, whoever asks it. */
  private query(): Promise<News> {
    this.asking ??= this.askAbout(
      this.orders.filter((one) => one.stage !== Stage.ordered || one === this.open),
    ).finally(() => {
      this.asking = null;
    });
    return this.asking;
  }

  private async askAbout(orders: readonly OpenOrder[]): Promise<News> {
    const replies = await Promise.all(orders.map(({ number }) => PropApi.payOrderInfo(number)));
    const refused = orders.filter((_, nth) => replies[nth]!.code === PAYMENT_REFUSED);
    this.forget(refused);
    const news = refused.filter(({ stage }) => stage !== Stage.ordered);
    const told = news.find(({ number }) => number === this.paying) ?? news[0];
    if (told) {
      const { msg } = replies[orders.indexOf(told)]!;
      VelmoraToast.show(told.number === this.paying ? msg : `上一笔${msg}`);
    }
    return { arrived: orders.filter((_, nth) => replies[nth]!.isSuccess), lost: replies.find(({ isLost }) => isLost) };
  }

  private tell(outcome: Outcome, channel: Channel) {
    const { endsCheckout } = channels[channel];
    if (outcome.is === "failed") VelmoraToast.show(["支付失败", outcome.reason].filter(Boolean).join("："));
    else if (endsCheckout) VelmoraToast.show("支付已取消");
    if (endsCheckout) this.page.close();
  }
}

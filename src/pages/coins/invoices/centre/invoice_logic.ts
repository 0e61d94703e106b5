import { makeAutoObservable, observableRef } from "mobx";
import type { Logic } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { InvoiceOrder } from "@/model/invoice";
import { granted } from "@/net/api_response";
import { InvoiceApi } from "@/net/apis/invoice_api";
import { recordsPageOf } from "@/net/list_reply";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { toggled } from "../order_choice";

/** What one invoice can hold, and how many the server tells at once. */
const MOST = 200;
const LARGEST_PAGE = 100;

/** Recharges that aren't invoiced, or not wholly: some of them are chosen for an invoice. */
export class InvoiceLogic implements Logic {
  /** Also some that the list has not come to yet. */
  chosen: readonly InvoiceOrder[] = [];
  isNoticeShown = true;
  /** How many there are on all pages. */
  private total = 0;
  readonly orders = new PagedList(
    (page) => this.load(page),
    ({ id }) => id,
  );

  constructor() {
    makeAutoObservable(this, { orders: false, chosen: observableRef }, { autoBind: true });
  }

  /** Some may stand on an invoice by now. */
  onUncovered() {
    void this.orders.refreshSilently();
  }

  /** A list that begins anew has nothing chosen. */
  private async load(page: number) {
    if (page === 1) this.chosen = [];
    const reply = await recordsPageOf(InvoiceApi.getInvoiceOrderList(page));
    if ("rows" in reply) this.total = reply.total ?? 0;
    return reply;
  }

  get isAll(): boolean {
    return this.chosen.length > 0 && this.chosen.length === Math.min(this.total, MOST);
  }

  toggle(order: InvoiceOrder) {
    this.chosen = toggled(this.chosen, order);
  }

  /** All that there are, be they in the list yet or not. */
  readonly toggleAll = new Task(async (ask) => {
    if (this.isAll) {
      this.chosen = [];
      return;
    }
    const { rows, more } = this.orders;
    this.chosen = (more === "end" ? rows : await ask(VelmoraLoading.during(newest()))).slice(0, MOST);
    if (this.total > MOST) VelmoraToast.show(`每次最多${MOST}单，已选择最近的${MOST}单`);
  });

  toApplyInvoicePage() {
    const { chosen } = this;
    if (chosen.length === 0) return VelmoraToast.show("请选择需要开发票的订单");
    if (chosen.length > MOST) return VelmoraToast.show(`每次最多${MOST}单`);
    const newestFirst = (a: InvoiceOrder, b: InvoiceOrder) =>
      (b.createTime ?? "").localeCompare(a.createTime ?? "") || (b.id ?? 0) - (a.id ?? 0);
    const orders = chosen.toSorted(newestFirst); // as in the list
    void navigator.open("/job_management/me/invoice_apply", { orders });
  }
}

async function newest(): Promise<InvoiceOrder[]> {
  const pages = Array.from({ length: MOST / LARGEST_PAGE }, (_, at) => at + 1);
  const replies = await Promise.all(pages.map((page) => granted(InvoiceApi.getInvoiceOrderList(page, LARGEST_PAGE))));
  const orders = replies.flatMap(({ records }) => records ?? []);
  return [...new Map(orders.map((order) => [order.id, order])).values()];
}

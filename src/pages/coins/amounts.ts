import { makeAutoObservable } from "mobx";
import { Loaded } from "@/core/loaded";
import type { ProductModel } from "@/model/props/order_models";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";

/** So many are seen before the user asks for more. */
export const FIRST = 3;

/** The amounts of 岚豆 on sale, one of which is chosen. */
export class Amounts {
  readonly products = new Loaded(() => granted(PropApi.getProductList()));
  private chosenId: number | null = null;
  private isOpened = false;

  /** Until the user chooses, the first amount that covers what is `missing` is taken. */
  constructor(private readonly missing: () => number = () => 0) {
    makeAutoObservable<this, "missing">(this, { products: false, missing: false }, { autoBind: true });
  }

  private get all(): readonly ProductModel[] {
    return this.products.value ?? [];
  }

  get chosen(): ProductModel | null {
    const { all, chosenId } = this;
    const proposed = all.find(({ dou }) => (dou ?? 0) >= this.missing()) ?? all.at(-1);
    return all.find(({ id }) => id === chosenId) ?? proposed ?? null;
  }

  /** What is chosen can always be seen. */
  get isExpanded(): boolean {
    return this.isOpened || this.all.findIndex(({ id }) => id === this.chosen?.id) >= FIRST;
  }

  choose(id: number | null) {
    this.isOpened = this.isExpanded;
    this.chosenId = id;
  }

  expand() {
    this.isOpened = true;
  }
}

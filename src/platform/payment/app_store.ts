import { isForThisMachine, standIns } from "../stand_in/stand_ins";
import { jsonText, preferences } from "../storage/preferences";

/** What the store says of a payment. */
export interface Purchase {
  status: "pending" | "cancelled" | "error" | "purchased" | "restored";
  /** The order that it was made for. */
  orderNo: string;
  /** By which the back end knows that it was made. */
  receipt: string;
  /** What went wrong, in the store's words. */
  error: string;
}

/** What the app asks of the App Store. */
export interface AppStore {
  isAvailable(): Promise<boolean>;
  /** Whether it sells that; fails when it can't say. */
  sells(productId: string): Promise<boolean>;
  /** Over once its sheet has closed, false when there was none; what came of it arrives as a purchase. */
  buy(productId: string, orderNo: string): Promise<boolean>;
  /** What has been paid for arrives anew with each start, until it is finished. */
  onPurchase(listener: (purchase: Purchase) => void): () => void;
  finish(purchase: Purchase): Promise<void>;
}

/** Paid for and not finished, as the store remembers it. */
interface Sale {
  orderNo: string;
  productId: string;
  /** Somebody else, a parent say, may have to agree first. */
  at: number;
}

const SALES = "appStoreSalesKey";
const LATER = 60_000;

const sales = (): Sale[] => preferences.get(SALES, jsonText) ?? [];
const keep = (sales: Sale[]) => preferences.set(SALES, JSON.stringify(sales));

const listeners = new Set<(purchase: Purchase) => void>();
const tell = (purchase: Purchase) => {
  for (const listener of [...listeners]) listener(purchase);
};
const purchaseOf = ({ orderNo, productId }: Sale): Purchase => ({
  status: "purchased",
  orderNo,
  receipt: `${productId}/${orderNo}`,
  error: "",
});

/** In a browser a sheet takes its place. */
export const appStore: AppStore = {
  isAvailable: async () => isForThisMachine,
  sells: async (productId) => /\d$/.test(productId),
  async buy(productId, orderNo) {
    const amount = Number(/\d+$/.exec(productId)).toFixed(2);
    const ending = await standIns.pay({ service: "appStore", amount, ticket: null });
    const news: Purchase = { status: "pending", orderNo, receipt: "", error: "" };
    if (ending === "cancelled") tell({ ...news, status: "cancelled" });
    else if (ending === "failed") tell({ ...news, status: "error", error: "无法完成购买" });
    else {
      const isLater = ending === "later";
      const sale = { orderNo, productId, at: Date.now() + (isLater ? LATER : 0) };
      keep([...sales(), sale]);
      if (isLater) {
        tell(news);
        setTimeout(() => tell(purchaseOf(sale)), LATER);
      } else if (ending === "paid") tell(purchaseOf(sale));
    }
    return true;
  },
  onPurchase(listener) {
    listeners.add(listener);
    const timers = sales().map((sale) => setTimeout(() => listener(purchaseOf(sale)), sale.at - Date.now()));
    return () => {
      listeners.delete(listener);
      timers.forEach(clearTimeout);
    };
  },
  finish: async ({ orderNo }) => keep(sales().filter((sale) => sale.orderNo !== orderNo)),
};

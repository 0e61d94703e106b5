import { navigator } from "@/core/navigator";
import type { ProductModel } from "@/model/props/order_models";

/** Has the user pay for one of the amounts on sale; true once that is credited. */
export async function buyCoins({ id, title, price }: ProductModel): Promise<boolean> {
  const args = { propId: id ?? 0, title: title ?? "", price: price ?? 0 };
  return (await navigator.open("/jobhunter/prop/prop_pay", args)) === true;
}

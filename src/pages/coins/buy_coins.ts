import { startApplePay } from "@/controller/apple_pay_controller";
import type { ProductModel } from "@/model/props/order_models";
import { device } from "@/platform/device/device";
import { canPay } from "@/platform/payment/payment";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraToast } from "@/widgets/velmora_toast";

/**
 * Has the user pay for one of the amounts on sale; true once that is credited. Who has to have so many 岚豆 is asked for no
 * more once an earlier payment makes them up, and otherwise goes on, whatever has arrived before.
 */
export async function buyCoins(product: ProductModel, needed: number | null = null): Promise<boolean> {
  if (!canPay) {
    VelmoraToast.show("支付暂未开通");
    return false;
  }
  if (device.isIOS) return startApplePay().buy(product);
  const { id, title, price } = product;
  const order = { propId: id ?? 0, title: title ?? "", price: price ?? 0, needed };
  return (await AppNavigator.toPropPay(order)) === true;
}

import { startApplePay } from "@/controller/apple_pay_controller";
import { navigator } from "@/core/navigator";
import type { ProductModel } from "@/model/props/order_models";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { device } from "@/platform/device/device";
import { canPay } from "@/platform/payment/payment";
import { AppNavigator } from "@/routes/app_navigator";
import { PayType } from "@/shared/pay_type";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/**
 * Has the user pay for one of the amounts on sale; true once that is credited. Who has to have so many 岚豆 is asked for no
 * more once an earlier payment makes them up, and otherwise goes on, whatever has arrived before.
 */
export async function buyCoins(product: ProductModel, needed: number | null = null): Promise<boolean> {
  if (!canPay) return payOperator(product);
  if (device.isIOS) return startApplePay().buy(product);
  const { id, title, price } = product;
  const order = { propId: id ?? 0, title: title ?? "", price: price ?? 0, needed };
  return (await AppNavigator.toPropPay(order)) === true;
}

/** While the app reaches no payment service. The server gives the same order again until it is paid. */
async function payOperator({ id, price }: ProductModel): Promise<boolean> {
  const { page } = navigator;
  const order = { productId: id ?? 0, num: 1, realPrice: price ?? 0, handleType: 1, payType: PayType.service };
  const { orderId, ends } = await VelmoraLoading.during(granted(PropApi.payCreateOrder(order)));
  if (!page?.isOpen) return false;
  const pay = navigator.open("/jobhunter/prop/service_pay", { number: orderId ?? "", price: price ?? 0, ends });
  return (await pay) === true;
}

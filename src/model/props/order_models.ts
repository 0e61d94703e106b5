import { anyText, id, int, record, sometimes } from "@/core/record";
import { recordOf } from "../fields";
import { recordsPage } from "../pages";

/** An amount of the app's currency on sale. */
export class ProductModel extends record({
  id: int,
  title: anyText,
  appleProductId: anyText,
  price: int, // yuan
  dou: int,
  createTime: sometimes(anyText),
  updateTime: sometimes(anyText),
  enabled: int,
}) {}

/** What a payment app has to know of an order: a signed text for Alipay, the others for WeChat. */
export class PaymentParameters extends record({
  orderStr: sometimes(anyText),
  appid: sometimes(anyText),
  partnerId: sometimes(anyText),
  prepayId: sometimes(anyText),
  packageValue: sometimes(anyText),
  noncestr: sometimes(anyText),
  timestamp: sometimes(anyText),
  sign: sometimes(anyText),
}) {}

export class NewOrder extends record({
  orderId: anyText, // its number, a text
  ends: anyText, // unless it is paid
  data: recordOf(() => PaymentParameters),
}) {}

/** A recharge. */
export class PropBuyRecordModel extends record({
  id,
  title: anyText,
  orderNo: anyText,
  userId: id,
  productId: int,
  totalFee: int,
  paymentType: anyText,
  orderStatus: anyText, // "0": to be paid to the operator; "2": refunded; "3": nobody had paid
  ends: anyText, // until then it can be paid
  openId: sometimes(anyText),
  unionId: sometimes(anyText),
  invoiceStatus: int,
  createTime: anyText,
  updateTime: sometimes(anyText),
  handleType: int,
  dou: int,
}) {}

export class PropBuyRecordListModel extends record(recordsPage(() => PropBuyRecordModel)) {}

/** A movement of the currency. */
export class PropConsumeRecordModel extends record({
  id,
  userId: id,
  orderId: id,
  handleType: int,
  num: int,
  consumeDescribe: int, // `Consumed`
  remark: anyText, // of a red envelope: who has invited whom
  createTime: anyText,
  updateTime: sometimes(anyText),
}) {
  get isIn(): boolean {
    return this.handleType === 1;
  }
}

export class PropConsumeRecordListModel extends record(recordsPage(() => PropConsumeRecordModel)) {}

import { int } from "@/core/record";
import { AssignRecordModel, PropAllocationUserModel, PropAssignModel } from "@/model/props/allocation_models";
import {
  ChartModel,
  PropChatEffect,
  PropExposureEffectModel,
  PropExposureLookMode,
  ResumeRefreshModel,
} from "@/model/props/effect_models";
import { MyPropModel } from "@/model/props/my_prop_model";
import { NewOrder, ProductModel, PropBuyRecordListModel, PropConsumeRecordListModel } from "@/model/props/order_models";
import { PropFreeModel } from "@/model/props/prop_free_model";
import { PropCountModel, PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import type { PayType } from "@/shared/pay_type";
import type { PropKind, PropState } from "@/shared/prop_kind";
import { part } from "../http_utils";
import { onceEach } from "../idempotency";
import { done, get, post, raw, read, readList, toastFailure } from "../operation";

/** Whether a chat with a talent can be begun by a chat card. */
export enum ChatCard {
  ready,
  /** There are cards, but none is in use. */
  toActivate,
  toBuy,
}

export interface RechargeOrder {
  productId: number;
  num: number;
  realPrice: number;
  handleType: number;
  payType: PayType;
  /** By which WeChat knows who pays. */
  code?: string | null;
  tradeType?: string;
  scence?: string;
  totalFee?: number;
}

interface Purchase {
  productId: number | null;
  num: number;
  /** 2 for an administrator, 3 for other recruiters. */
  handleType?: number;
  /** The post that the card is for. */
  postId?: number | null;
}

/** What a card has brought, day by day. */
const chart =
  <const W extends string>(way: W) =>
  (propId: number) =>
    get(`${way}/${part(propId)}`, undefined, read(ChartModel));
/** Whom it has brought. */
const reached =
  <const W extends string>(way: W) =>
  (id: number, pageNum: number) =>
    get(way, { id, pageNum, pageSize: 20 }, read(PropExposureLookMode));
const brought =
  <const W extends string>(way: W) =>
  (id: number, pageNum: number) =>
    get(way, { id, pageNum, pageSize: 20 }, read(ResumeRefreshModel));

/** Who has left the page after a lost answer and comes back within an hour may not know that it was bought, or used. */
const SAME_WISH = 3_600_000;

/** What is bought, paid for and used: the app's currency and the props that it buys. */
export const PropApi = {
  getProductList: () => get("/api/product/list", undefined, readList(ProductModel, { guard: "or default" })),
  payCreateOrder: (order: RechargeOrder) => post("/pay/createOrder", order, read(NewOrder, { from: "data.data" })),
  /** A refusal says that it has not been paid yet. */
  payOrderInfo: (orderNo: string) => get(`/api/order-info/info/${part(orderNo)}`, undefined, raw),
  getBalance: () => get("/coins/account/getBalance", undefined, read(int, { guard: "if present" })),
  getWechatCount: () => get("/prop/wechat/count", undefined, read(PropCountModel)),
  getOrderLogList: (pageNum: number) =>
    get("/api/order-info/list/", { pageNum, pageSize: 10 }, read(PropBuyRecordListModel)),
  /** All (0), what came in (1), what went out (2). */
  getAccountLogList: (status: number, pageNum: number) =>
    get("/coins/accountLog/getList", { status, pageNum, pageSize: 10 }, read(PropConsumeRecordListModel)),

  getPropGoods: (propType: PropKind) =>
    get("/prop/payInfo", { propType }, readList(PropPayInfoModel, { guard: "or default" }), toastFailure),
  /** Paid with the app's currency. */
  payDirect: onceEach("purchase", (purchase: Purchase) => post("/prop/order/directBuy", purchase, raw), SAME_WISH),

  getMyProps: (status: PropState) =>
    get("/prop/myProps", { status }, readList(MyPropModel, { guard: "or default" }), toastFailure),
  /** Puts one of these cards to use. */
  saveProp: onceEach(
    "activation",
    (belongId: number, type: PropKind, postId: number | null = null) =>
      post("/prop/activate", { belongId, type, postId }, done),
    SAME_WISH,
  ),
  /** Above 0 while a refresh is at work. */
  getPropUsing: () => get("/prop/using", undefined, read(int, { guard: "if present" })),
  getRefreshLookedList: brought("/prop/refresh/getLookedPropData"),
  getRefreshConcatList: brought("/prop/refresh/getConcatPropData"),
  getLookPropChart: chart("/prop/refresh/getLookPropChart"),
  getConcatPropChart: chart("/prop/refresh/getConcatPropChart"),
  /** 1 when recruiters don't find the resume, which then can't be refreshed. */
  getHideResume: () =>
    post("/user/jobSeekerPersonalSettings/getHomepageHideResume", undefined, read(int, { guard: "if present" })),
  setHideResume: () => post("/user/jobSeekerPersonalSettings/setHomepageHideResume", { status: 0 }, raw),

  checkChatActive: (talentId: number) =>
    get(`/prop/checkChatActive/${part(talentId)}`, undefined, read(int, { guard: "if present" }), toastFailure),
  /** Spends one chat of the card in use; once for each talent. */
  propUse: (talentId: number) => post("/prop/use", { contacts: talentId, type: "CHAT" }, raw, toastFailure),
  getTalkPropData: reached("/prop/chat/getTalkPropData"),
  propChatEffect: (propId: number) => get(`/prop/chat/effect/${part(propId)}`, undefined, read(PropChatEffect)),
  propExposureLookData: reached("/prop/exposure/getLookedPropData"),
  propExposureConcatData: reached("/prop/exposure/getConcatPropData"),
  propExposureLookChart: chart("/prop/exposure/getLookPropChart"),
  propExposureConcatChart: chart("/prop/exposure/getConcatPropChart"),
  propExposureExposureChart: chart("/prop/exposure/getPostExposureChart"),
  getPropExposureEffect: (propId: number) =>
    get(`/prop/exposure/effect/${part(propId)}`, undefined, read(PropExposureEffectModel)),

  /** Cards that are still to be put to use. */
  getAssignList: () => get("/prop/assignList", undefined, readList(PropAssignModel, { guard: "or default" })),
  propAllocationManager: (pageNum: number) =>
    get("/company/propAllocationManager", { pageNum, pageSize: 100 }, read(PropAllocationUserModel)),
  propAssign: onceEach(
    "allocation",
    (belongId: number, users: readonly { userId: number; num: number }[]) =>
      post("/prop/appAssign", { belongId, users }, done),
    SAME_WISH,
  ),
  propAssignRecord: (pageNum: number, propType: number | null) =>
    get("/prop/assignRecord", { pageNum, pageSize: 20, propType }, read(AssignRecordModel)),

  getAssistanceByUser: () =>
    get("/activity/assistance/assistanceByUser", undefined, read(PropFreeModel, { guard: "if present" })),
  createAssistance: () => post("/activity/assistance/createAssistance", undefined, read(PropFreeModel)),
  getAssistance: onceEach(
    "prize",
    (activityId: number) => get(`/activity/assistance/getAssistancePrize/${part(activityId)}`, undefined, raw),
    Number.MAX_SAFE_INTEGER, // each activity has one
  ),
};

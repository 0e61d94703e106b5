import type { PropKind } from "@/common/prop_kind";
import type { RouteTable } from "@/core/navigator";
import type { InvoiceHistoryListModelRecord, InvoiceOrder } from "@/model/invoice";
import type { PropAssignModel } from "@/model/props/allocation_models";
import type { MyPropModel } from "@/model/props/my_prop_model";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import type { Page } from "./pages";

/** Coins, what they buy, and the red envelopes. */
export interface CoinPages
  extends Record<
    | "/job_hunter/me/red_envelope/home"
    | "/jobhunter/prop/prop_mall"
    | "/jobhunter/prop/prop_buy_list"
    | "/jobhunter/prop/prop_buy"
    | "/jobhunter/prop/prop_recharge"
    | "/jobhunter/prop/resume_refresh"
    | "/jobhunter/prop/prop_use_success"
    | "/jobhunter/prop/my_prop"
    | "/jobhunter/prop/free"
    | "/job_management/me/manage/statistic/prop"
    | "/job_management/me/propMall"
    | "/job_management/me/invoice"
    | "/job_management/me/invoice_history"
    | "/job_management/prop/exposure"
    | "/job_management/prop/chat"
    | "/job_management/prop/list"
    | "/job_management/prop_use_success"
    | "/job_management/prop_allocation_list"
    | "/job_management/prop_allocation_record"
    | "/job_management/landou_record"
    | "/job_management/landou_buy_record"
    | "/job_management/landou_explainpage"
    | "/job_management/prop_chat_use_select",
    Page
  > {
  /** With what is to be paid for, if the user comes from there. */
  "/job_management/landou_recharge": Page<{ price: number } | undefined>;
  "/jobhunter/prop/prop_pay": Page<{ title: string; propId: number; price: number; needed: number | null }, true>;
  "/jobhunter/prop/balance_pay": Page<{
    model: PropPayInfoModel;
    buyNum: number;
    propType: PropKind;
    postId: number | null;
    postName: string | null;
  }>;
  "/jobhunter/prop/using": Page<{ propId: number }>;
  "/job_management/me/invoice_detail": Page<{ model: InvoiceHistoryListModelRecord }>;
  "/job_management/me/invoice_apply": Page<{ orders: readonly InvoiceOrder[] }, true>;
  "/job_management/prop_exposure_use": Page<{ card: MyPropModel }>;
  "/job_management/prop_chat_use": Page<{ card: MyPropModel }>;
  "/job_management/prop_exposure_details": Page<{ card: MyPropModel }>;
  "/job_management/prop_chat_details": Page<{ card: MyPropModel }>;
  "/job_management/prop_allocation": Page<{ bundle: PropAssignModel }, true>;
}

export const coinPages = {
  "/job_hunter/me/red_envelope/home": () =>
    import("@/pages/job_hunter/me/red_envelope/red_envelope_binding").then((m) => m.RedEnvelopeBinding),
  "/jobhunter/prop/prop_mall": () => import("@/pages/props/mall/prop_mall_binding").then((m) => m.PropMallBinding),
  "/jobhunter/prop/prop_buy_list": () =>
    import("@/pages/coins/records/prop_buy_list_binding").then((m) => m.PropBuyListBinding),
  "/jobhunter/prop/prop_buy": () =>
    import("@/pages/coins/records/prop_buy_list_binding").then((m) => m.PropBuyListBinding),
  "/jobhunter/prop/prop_recharge": () =>
    import("@/pages/coins/recharge/prop_recharge_binding").then((m) => m.PropRechargeBinding),
  "/jobhunter/prop/prop_pay": () => import("@/pages/coins/checkout/prop_pay_binding").then((m) => m.PropPayBinding),
  "/jobhunter/prop/resume_refresh": () =>
    import("@/pages/props/refresh_goods/resume_refresh_binding").then((m) => m.ResumeRefreshBinding),
  "/jobhunter/prop/balance_pay": () =>
    import("@/pages/coins/balance_pay/balance_pay_binding").then((m) => m.BalancePayBinding),
  "/jobhunter/prop/prop_use_success": () =>
    import("@/pages/coins/pay_success/pay_success_binding").then((m) => m.PaySuccessBinding),
  "/jobhunter/prop/my_prop": () => import("@/pages/props/my_refreshes/my_prop_binding").then((m) => m.MyPropBinding),
  "/jobhunter/prop/using": () =>
    import("@/pages/props/effects/refresh/prop_used_binding").then((m) => m.PropUsedBinding),
  "/jobhunter/prop/free": () => import("@/pages/props/free/prop_free_binding").then((m) => m.PropFreeBinding),
  "/job_management/me/manage/statistic/prop": () =>
    import("@/pages/props/allocation/stock/statistic_prop_binding").then((m) => m.CompanyStatisticPropBinding),
  "/job_management/me/propMall": () => import("@/pages/props/mall/prop_mall_binding").then((m) => m.PropMallBinding),
  "/job_management/me/invoice": () =>
    import("@/pages/coins/invoices/centre/invoice_binding").then((m) => m.InvoiceBinding),
  "/job_management/me/invoice_history": () =>
    import("@/pages/coins/invoices/history/invoice_history_binding").then((m) => m.InvoiceHistoryBinding),
  "/job_management/me/invoice_detail": () =>
    import("@/pages/coins/invoices/detail/invoice_detail_binding").then((m) => m.InvoiceDetailBinding),
  "/job_management/me/invoice_apply": () =>
    import("@/pages/coins/invoices/apply/invoice_apply_edit_binding").then((m) => m.InvoiceApplyEditBinding),
  "/job_management/prop/exposure": () =>
    import("@/pages/props/card_goods/prop_exposure_binding").then((m) => m.PropExposureBinding),
  "/job_management/prop/chat": () =>
    import("@/pages/props/card_goods/prop_chat_binding").then((m) => m.PropChatBinding),
  "/job_management/prop/list": () => import("@/pages/props/my_cards/prop_list_binding").then((m) => m.PropListBinding),
  "/job_management/prop_exposure_use": () =>
    import("@/pages/props/card_use/prop_exposure_use_binding").then((m) => m.PropExposureUseBinding),
  "/job_management/prop_chat_use": () =>
    import("@/pages/props/card_use/prop_chat_use_binding").then((m) => m.PropChatUseBinding),
  "/job_management/prop_use_success": () =>
    import("@/pages/props/use_success/prop_use_success_binding").then((m) => m.PropUseSuccessBinding),
  "/job_management/prop_exposure_details": () =>
    import("@/pages/props/effects/exposure/prop_exposure_details_binding").then((m) => m.PropExposureDetailsBinding),
  "/job_management/prop_chat_details": () =>
    import("@/pages/props/effects/chat/prop_chat_details_binding").then((m) => m.PropChatDetailsBinding),
  "/job_management/prop_allocation_list": () =>
    import("@/pages/props/allocation/bundles/prop_allocation_list_binding").then((m) => m.PropAllocationListBinding),
  "/job_management/prop_allocation": () =>
    import("@/pages/props/allocation/allocate/prop_allocation_binding").then((m) => m.PropAllocationBinding),
  "/job_management/prop_allocation_record": () =>
    import("@/pages/props/allocation/records/prop_record_binding").then((m) => m.PropRecordBinding),
  "/job_management/landou_recharge": () =>
    import("@/pages/coins/recharge/prop_recharge_binding").then((m) => m.PropRechargeBinding),
  "/job_management/landou_record": () =>
    import("@/pages/coins/records/prop_buy_consume_binding").then((m) => m.PropBuyConsumeBinding),
  "/job_management/landou_buy_record": () =>
    import("@/pages/coins/records/prop_buy_record_binding").then((m) => m.PropBuyRecordBinding),
  "/job_management/landou_explainpage": () =>
    import("@/pages/coins/explanation/lan_dou_explain_binding").then((m) => m.LanDouExplainBinding),
  "/job_management/prop_chat_use_select": () =>
    import("@/pages/props/card_use/prop_chat_use_select_binding").then((m) => m.PropChatUseSelectBinding),
} satisfies RouteTable<CoinPages>;

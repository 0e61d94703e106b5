/*
 * Maps each coin, prop and invoice route to a function that imports the view module when called
 * and resolves to the binding it exports, so creating an instance loads no page code. The entries
 * are instance fields because `laterPages` spreads `new CoinPages()`, and a spread copies own
 * fields but not prototype methods. It is spread last, so a key repeated from another table would
 * win here. The same class extends the `Pages` interface, which gives openers the argument and
 * result types. Some routes share a binding: `prop_recharge` and `landou_recharge` both end at
 * `PropRechargeBinding`, though only the second declares an argument.
 */
import type { Page } from "@/core/layer";
import type { InvoiceHistoryListModelRecord, InvoiceOrder } from "@/model/invoice";
import type { PropAssignModel } from "@/model/props/allocation_models";
import type { MyPropModel } from "@/model/props/my_prop_model";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import type { PropKind } from "@/shared/prop_kind";

/** Coins, what they buy, and the red envelopes. */
export class CoinPages {
  "/job_hunter/me/red_envelope/home": Page = () =>
    import("@/pages/job_hunter/me/red_envelope/red_envelope_view").then((m) => m.RedEnvelopeBinding);
  "/jobhunter/prop/prop_mall": Page = () => import("@/pages/props/mall/prop_mall_view").then((m) => m.PropMallBinding);
  "/jobhunter/prop/prop_buy_list": Page = () =>
    import("@/pages/coins/records/coin_records_view").then((m) => m.PropBuyListBinding);
  "/jobhunter/prop/prop_buy": Page = () =>
    import("@/pages/coins/records/coin_records_view").then((m) => m.PropBuyListBinding);
  "/jobhunter/prop/prop_recharge": Page = () =>
    import("@/pages/coins/recharge/prop_recharge_view").then((m) => m.PropRechargeBinding);
  "/jobhunter/prop/prop_pay": Page<{ title: string; propId: number; price: number; needed: number | null }, true> =
    () => import("@/pages/coins/checkout/prop_pay_view").then((m) => m.PropPayBinding);
  "/jobhunter/prop/service_pay": Page<{ number: string; price: number; ends: string | null }, true> = () =>
    import("@/pages/coins/checkout/service_pay_view").then((m) => m.ServicePayBinding);
  "/jobhunter/prop/resume_refresh": Page = () =>
    import("@/pages/props/refresh_goods/resume_refresh_view").then((m) => m.ResumeRefreshBinding);
  "/jobhunter/prop/balance_pay": Page<{
    /**
     * Handed over as a whole object, so the page starts from what the opener already holds. This
     * route declares no result, whereas `prop_pay` and `service_pay` are typed to answer true; an
     * opener that has to branch on the outcome gets no typed answer from here.
     */
    model: PropPayInfoModel;
    /**
     * Travels beside the model as its own value, and the type has no default for it, so the opener
     * must settle on a number even for a single purchase. The type is a bare number and sets no
     * lower or upper bound.
     */
    buyNum: number;
    /**
     * `PropKind` comes in through a type-only import, which is erased when compiled. The table
     * therefore keeps no run-time link to the module that declares it; using one of its values in
     * this class would need an ordinary import.
     */
    propType: PropKind;
    /**
     * Nullable but not optional: an opener without a post has to write `postId: null`, and leaving
     * the key out is a type error. That makes the absence of a post a stated choice instead of a
     * forgotten argument.
     */
    postId: number | null;
    /**
     * May be null independently of `postId`. The type accepts `{ postId: 5, postName: null }` as
     * well as both or neither, so a page that shows the name has to test this field itself and not
     * infer it from the id.
     */
    postName: string | null;
  }> = () => import("@/pages/coins/balance_pay/balance_pay_view").then((m) => m.BalancePayBinding);
  "/jobhunter/prop/prop_use_success": Page = () =>
    import("@/pages/coins/pay_success/pay_success_view").then((m) => m.PaySuccessBinding);
  "/jobhunter/prop/my_prop": Page = () =>
    import("@/pages/props/my_refreshes/my_prop_view").then((m) => m.MyPropBinding);
  "/jobhunter/prop/using": Page<{ propId: number }> = () =>
    import("@/pages/props/effects/refresh/prop_used_view").then((m) => m.PropUsedBinding);
  "/jobhunter/prop/free": Page = () => import("@/pages/props/free/prop_free_view").then((m) => m.PropFreeBinding);
  "/job_management/me/manage/statistic/prop": Page = () =>
    import("@/pages/props/allocation/stock/statistic_prop_view").then((m) => m.CompanyStatisticPropBinding);
  "/job_management/me/propMall": Page = () =>
    import("@/pages/props/mall/prop_mall_view").then((m) => m.PropMallBinding);
  "/job_management/me/invoice": Page = () =>
    import("@/pages/coins/invoices/centre/invoice_view").then((m) => m.InvoiceBinding);
  "/job_management/me/invoice_history": Page = () =>
    import("@/pages/coins/invoices/history/invoice_history_view").then((m) => m.InvoiceHistoryBinding);
  "/job_management/me/invoice_detail": Page<{ model: InvoiceHistoryListModelRecord }> = () =>
    import("@/pages/coins/invoices/detail/invoice_detail_view").then((m) => m.InvoiceDetailBinding);
  "/job_management/me/invoice_apply": Page<{ orders: readonly InvoiceOrder[] }, true> = () =>
    import("@/pages/coins/invoices/apply/invoice_apply_edit_view").then((m) => m.InvoiceApplyEditBinding);
  "/job_management/prop/exposure": Page = () =>
    import("@/pages/props/card_goods/card_goods_view").then((m) => m.PropExposureBinding);
  "/job_management/prop/chat": Page = () =>
    import("@/pages/props/card_goods/card_goods_view").then((m) => m.PropChatBinding);
  "/job_management/prop/list": Page = () =>
    import("@/pages/props/my_cards/my_cards_view").then((m) => m.PropListBinding);
  "/job_management/prop_exposure_use": Page<{ card: MyPropModel }> = () =>
    import("@/pages/props/card_use/exposure_card_use_view").then((m) => m.PropExposureUseBinding);
  "/job_management/prop_chat_use": Page<{ card: MyPropModel }> = () =>
    import("@/pages/props/card_use/chat_card_use_view").then((m) => m.PropChatUseBinding);
  "/job_management/prop_use_success": Page = () =>
    import("@/pages/props/use_success/prop_use_success_view").then((m) => m.PropUseSuccessBinding);
  "/job_management/prop_exposure_details": Page<{ card: MyPropModel }> = () =>
    import("@/pages/props/effects/exposure/prop_exposure_details_view").then((m) => m.PropExposureDetailsBinding);
  "/job_management/prop_chat_details": Page<{ card: MyPropModel }> = () =>
    import("@/pages/props/effects/chat/prop_chat_details_view").then((m) => m.PropChatDetailsBinding);
  "/job_management/prop_allocation_list": Page = () =>
    import("@/pages/props/allocation/bundles/prop_allocation_list_view").then((m) => m.PropAllocationListBinding);
  "/job_management/prop_allocation": Page<{ bundle: PropAssignModel }, true> = () =>
    import("@/pages/props/allocation/allocate/prop_allocation_view").then((m) => m.PropAllocationBinding);
  "/job_management/prop_allocation_record": Page = () =>
    import("@/pages/props/allocation/records/prop_record_view").then((m) => m.PropRecordBinding);
  /** With what is to be paid for, if the user comes from there. */
  "/job_management/landou_recharge": Page<{ price: number } | undefined> = () =>
    import("@/pages/coins/recharge/prop_recharge_view").then((m) => m.PropRechargeBinding);
  "/job_management/landou_record": Page = () =>
    import("@/pages/coins/records/coin_records_view").then((m) => m.PropBuyConsumeBinding);
  "/job_management/landou_buy_record": Page = () =>
    import("@/pages/coins/records/coin_records_view").then((m) => m.PropBuyRecordBinding);
  "/job_management/landou_explainpage": Page = () =>
    import("@/pages/coins/explanation/lan_dou_explain_view").then((m) => m.LanDouExplainBinding);
  "/job_management/prop_chat_use_select": Page = () =>
    import("@/pages/props/card_use/chat_card_use_view").then((m) => m.PropChatUseSelectBinding);
}

import type { RouteTable } from "@/core/navigator";
import type { BoughtProp, PropPayInfoModel } from "@/model/prop_pay_info_model";
import { notYet } from "./not_yet";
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
    | "/job_management/me/invoice_detail"
    | "/job_management/me/invoice_apply"
    | "/job_management/prop/exposure"
    | "/job_management/prop/chat"
    | "/job_management/prop/list"
    | "/job_management/prop_exposure_use"
    | "/job_management/prop_chat_use"
    | "/job_management/prop_use_success"
    | "/job_management/prop_exposure_details"
    | "/job_management/prop_chat_details"
    | "/job_management/prop_allocation_list"
    | "/job_management/prop_allocation"
    | "/job_management/prop_allocation_record"
    | "/job_management/landou_recharge"
    | "/job_management/landou_record"
    | "/job_management/landou_buy_record"
    | "/job_management/landou_explainpage"
    | "/job_management/prop_chat_use_select",
    Page
  > {
  "/jobhunter/prop/prop_pay": Page<{ title: string; propId: number; price: number; isBuy?: boolean }>;
  "/jobhunter/prop/balance_pay": Page<{
    model: PropPayInfoModel;
    buyNum: number;
    propType: BoughtProp;
    postId: number | null;
  }>;
  "/jobhunter/prop/using": Page<{ propId: number }>;
}

export const coinPages = {
  "/job_hunter/me/red_envelope/home": notYet,
  "/jobhunter/prop/prop_mall": notYet,
  "/jobhunter/prop/prop_buy_list": notYet,
  "/jobhunter/prop/prop_buy": notYet,
  "/jobhunter/prop/prop_recharge": notYet,
  "/jobhunter/prop/prop_pay": notYet,
  "/jobhunter/prop/resume_refresh": () =>
    import("@/pages/job_hunter/resume/refresh/resume_refresh_binding").then((m) => m.ResumeRefreshBinding),
  "/jobhunter/prop/balance_pay": notYet,
  "/jobhunter/prop/prop_use_success": notYet,
  "/jobhunter/prop/my_prop": notYet,
  "/jobhunter/prop/using": notYet,
  "/jobhunter/prop/free": notYet,
  "/job_management/me/manage/statistic/prop": notYet,
  "/job_management/me/propMall": notYet,
  "/job_management/me/invoice": notYet,
  "/job_management/me/invoice_history": notYet,
  "/job_management/me/invoice_detail": notYet,
  "/job_management/me/invoice_apply": notYet,
  "/job_management/prop/exposure": notYet,
  "/job_management/prop/chat": notYet,
  "/job_management/prop/list": notYet,
  "/job_management/prop_exposure_use": notYet,
  "/job_management/prop_chat_use": notYet,
  "/job_management/prop_use_success": () =>
    import("@/pages/job_management/prop_use_success/prop_use_success_binding").then((m) => m.PropUseSuccessBinding),
  "/job_management/prop_exposure_details": notYet,
  "/job_management/prop_chat_details": notYet,
  "/job_management/prop_allocation_list": notYet,
  "/job_management/prop_allocation": notYet,
  "/job_management/prop_allocation_record": notYet,
  "/job_management/landou_recharge": notYet,
  "/job_management/landou_record": notYet,
  "/job_management/landou_buy_record": notYet,
  "/job_management/landou_explainpage": notYet,
  "/job_management/prop_chat_use_select": notYet,
} satisfies RouteTable<CoinPages>;

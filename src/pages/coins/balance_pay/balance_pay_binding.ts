import { binding } from "@/core/layer";
import { BalancePayLogic } from "./balance_pay_logic";
import { BalancePayPage } from "./balance_pay_view";

export const BalancePayBinding = binding(BalancePayPage, BalancePayLogic);

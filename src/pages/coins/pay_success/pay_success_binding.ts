/*
 * Pairs the page shown after a payment with its logic.
 */
import { binding } from "@/core/layer";
import { PaySuccessLogic } from "./pay_success_logic";
import { PaySuccessPage } from "./pay_success_view";

export const PaySuccessBinding = binding(PaySuccessPage, PaySuccessLogic);

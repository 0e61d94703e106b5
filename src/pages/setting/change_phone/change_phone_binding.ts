/*
 * Joins the page for changing the number with its logic.
 */
import { binding } from "@/core/layer";
import { ChangePhoneLogic } from "./change_phone_logic";
import { ChangePhonePage } from "./change_phone_view";

export const ChangePhoneBinding = binding(ChangePhonePage, ChangePhoneLogic);

/*
 * Makes the binding from the page alone, as it has no logic.
 */
import { binding } from "@/core/layer";
import { AccountSafePage } from "./account_safe_view";

export const AccountSafeBinding = binding(AccountSafePage);

/*
 * Binds the account removal page, which has no logic class.
 */
import { binding } from "@/core/layer";
import { RemoveAccountPage } from "./remove_account_view";

export const RemoveAccountBinding = binding(RemoveAccountPage);

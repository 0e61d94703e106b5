/*
 * Joins the account page with the logic that it reads.
 */
import { binding } from "@/core/layer";
import { AccountSettingLogic } from "./account_setting_logic";
import { AccountSettingPage } from "./account_setting_view";

export const AccountSettingBinding = binding(AccountSettingPage, AccountSettingLogic);

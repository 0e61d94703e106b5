/*
 * Ties the permissions page to the logic class it reads through useLogic.
 */
import { binding } from "@/core/layer";
import { PermissionSettingLogic } from "./permission_setting_logic";
import { PermissionSettingPage } from "./permission_setting_view";

export const PermissionSettingBinding = binding(PermissionSettingPage, PermissionSettingLogic);

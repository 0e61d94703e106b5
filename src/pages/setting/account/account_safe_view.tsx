/*
 * Shows a fixed menu with two entries, account management and permissions. Both routes lie under
 * the recruiter's prefix, so nothing is chosen by role here.
 */
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { type SettingEntry, SettingMenu } from "../setting_menu";

const entries: SettingEntry[] = [
  { title: "账户管理", route: "/job_management/me/setting/account_setting" },
  { title: "权限管理", route: "/job_management/me/setting/permisson_setting" },
];

export const AccountSafePage = () => (
  <Page title="账户与安全中心">
    <SettingMenu entries={entries} />
  </Page>
);

export const AccountSafeBinding = binding(AccountSafePage);

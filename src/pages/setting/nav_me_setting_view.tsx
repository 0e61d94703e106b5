/*
 * Shows the settings menu for the user's role, with a button for signing out below it. The page
 * keeps no state: the entries are fixed tables and the menu receives one of them.
 */
import { signOut } from "@/actions/sign_out";
import { ofRole } from "@/controller/of_role";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { type SettingEntry, SettingMenu } from "./setting_menu";

/**
 * The two lists are alike in order but not in routes or wording, so an entry for both roles has to
 * be added twice, each with its own prefix.
 */
const entries: { jobSeeker: SettingEntry[]; recruiter: SettingEntry[] } = {
  jobSeeker: [
    { title: "账户与安全", route: "/jobhunter/me/setting/account_safe" },
    { title: "通知与提示", route: "/jobhunter/me/setting/notification_reminder" },
    { title: "隐私与保护", route: "/jobhunter/me/setting/privacy_protection" },
    { title: "打招呼语", route: "/jobhunter/me/setting/greeting" },
  ],
  recruiter: [
    { title: "账户与安全", route: "/job_management/me/setting/account_safe" },
    { title: "通知与提醒", route: "/job_management/me/setting/notification_reminder" },
    { title: "隐私与保护", route: "/job_management/me/setting/privacy_protection" },
    { title: "消息回复语", route: "/job_management/me/setting/greeting" },
  ],
};

/**
 * The role is looked up while rendering, not when the module loads.
 */
export const NavMeSettingPage = () => (
  <Page title="设置" footer={<VelmoraLongButton title="退出登录" onPressed={() => signOut({ asks: true })} />}>
    <SettingMenu entries={ofRole(entries)} />
  </Page>
);

export const NavMeSettingBinding = binding(NavMeSettingPage);

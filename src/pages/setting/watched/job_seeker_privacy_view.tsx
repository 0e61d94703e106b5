/*
 * Lists the pages on which a job seeker settles privacy, as large buttons made from a table. A tap
 * opens the route of its entry; the page itself loads and stores nothing, so it needs neither a
 * logic nor an observer.
 */
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { Arrow } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";

/**
 * A further page needs only another entry here. The route is also the React key, so no two entries
 * may share one; "as const" keeps each route as its exact text in the type, not just a string.
 */
const ENTRIES = [
  {
    icon: "assets/images/privacy_company.png",
    title: "屏蔽公司",
    subtitle: "屏蔽公司后，你和这些公司，都不会相互推荐，你的查看行为也不会告知对方",
    route: "/jobhunter/me/setting/shild_company/shield_company",
  },
  {
    icon: "assets/images/privacy_boss.png",
    title: "Boss查看权限",
    subtitle: "你可以管理简历的被查看范围，如对BOSS隐藏简历，在个人主页隐藏简历，对BOSS隐藏求职偏好等",
    route: "/jobhunter/me/setting/boss_watch_auth",
  },
] as const;

export const PrivacyProtectionPage = () => (
  <Page title="隐私保护" isGrey className="px-16 pt-12">
    <h2 className="text-14 text-ink-soft">简历相关</h2>
    {ENTRIES.map(({ icon, title, subtitle, route }) => (
      <button
        key={route}
        type="button"
        className="mt-12 flex w-full items-center gap-12 rounded-12 bg-white p-16 text-left presses-row"
        onClick={() => navigator.open(route)}
      >
        <VelmoraImage source={icon} width={44} height={44} />
        <span className="min-w-0 flex-1">
          <span className="block text-16 font-bold">{title}</span>
          <span className="mt-4 block text-12 leading-18 text-ink-faint">{subtitle}</span>
        </span>
        <Arrow />
      </button>
    ))}
  </Page>
);

export const JobSeekerPrivacyBinding = binding(PrivacyProtectionPage);

/*
 * Draws the shell of both roles around four tabs, chosen by the role that `HomeLogic` read when it
 * was made. `navIndex` decides the hidden heading, the page and the highlighted icon; a tap or
 * swipe writes it back through the setter, and a `HomeTabEvent` changes it in the logic. The first
 * tab's page is imported directly, while the others load through `lazyTab`. Once `isSettled` turns
 * true, the tabs are prepared and the snapshot begins to follow the page.
 */
import { observer } from "mobx-react-lite";
import { type ComponentType, useEffect, useRef } from "react";
import { S } from "@/common/l10n";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { RecruitmentListPage } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_view";
import { NavTalentPage } from "@/pages/job_management/nav_talent/nav_talent_view";
import { homeSnapshot } from "@/platform/device/home_snapshot";
import { Badge } from "@/widgets/badge";
import { Drawing } from "@/widgets/drawing";
import { lazyTab } from "@/widgets/loaded_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { HomeLogic } from "./home_logic";

interface Tab {
  label: string;
  icon: string;
  /**
   * `prepare` is optional, so a page that is imported directly can do without it.
   */
  page: ComponentType & { prepare?(): void };
}

// What a user does not see at once has a script of its own.
const mapPage = lazyTab(() =>
  import("@/pages/job_hunter/home/map/recruitment_map_view").then((tab) => tab.RecruitmentMapPage),
);
const conversations = lazyTab(() =>
  import("@/pages/conversation/conversation_view").then((tab) => tab.ConversationPage),
);
const recruiterConversations = lazyTab(() =>
  import("@/pages/job_management/message/nav_message_view").then((tab) => tab.NavMessagePage),
);
const talentSearch = lazyTab(() =>
  import("@/pages/job_management/nav_search/nav_search_view").then((tab) => tab.NavSearchPage),
);
const recruiterMe = lazyTab(() => import("@/pages/job_management/nav_me/nav_me_view").then((tab) => tab.NavMePage));
const jobSeekerMe = lazyTab(() => import("@/pages/job_hunter/me/me_view").then((tab) => tab.MePage));

/**
 * Shared by both roles, so comparing with this one label finds the tab that carries the unread
 * number.
 */
const message = { label: S.current.tab_message, icon: "assets/images/tab_message" };
const me = { label: S.current.tab_me, icon: "assets/images/tab_me" };

/**
 * The order counts: `navIndex` is a position in this list and starts at 0, so the page that is
 * imported directly has to come first.
 */
const jobhunterTabs: Tab[] = [
  { label: S.current.tab_home, icon: "assets/images/tab_home", page: RecruitmentListPage },
  { label: S.current.tab_map, icon: "assets/images/tab_map", page: mapPage },
  { ...message, page: conversations },
  { ...me, page: jobSeekerMe },
];
const recruiterTabs: Tab[] = [
  { label: "人才", icon: "assets/image_recruit/tab_talent", page: NavTalentPage },
  { label: "搜索", icon: "assets/image_recruit/tab_search", page: talentSearch },
  { ...message, page: recruiterConversations },
  { ...me, page: recruiterMe },
];

export const HomePage = observer(() => {
  const logic = useLogic(HomeLogic);
  // Both lists are made once for the module, so the effect that depends on `tabs` does not run
  // again at each render.
  const tabs = logic.isRecruiter ? recruiterTabs : jobhunterTabs;
  const { isSettled } = logic;
  const page = useRef<HTMLDivElement>(null);
  useEffect(() => homeSnapshot.end(page.current!), []);
  useEffect(() => {
    // Until the logic reports the first screen as settled, the other tabs' scripts are not asked
    // for from here and leave the first rows their bandwidth.
    if (!isSettled) return;
    // Inside the loop `page` is a tab's component; in the line after it, the name means the ref
    // again.
    for (const { page } of tabs) page.prepare?.();
    // What `follow` returns is handed to React as the effect's cleanup.
    return homeSnapshot.follow(page.current!);
  }, [isSettled, tabs]);
  return (
    <div ref={page} className="flex h-full flex-col bg-white">
      <h1 className="sr-only">{tabs[logic.navIndex]?.label}</h1>
      <Tabs index={logic.navIndex} onChanged={setter(logic, "navIndex")}>
        <TabPages>
          {tabs.map(({ label, page: TabPage }) => (
            <TabPage key={label} />
          ))}
        </TabPages>
        <TabRow
          titles={tabs.map((tab, index) => (
            <TabTitle
              key={tab.label}
              tab={tab}
              isSelected={index === logic.navIndex}
              unread={tab.label === message.label ? logic.unreadCount : 0}
            />
          ))}
          look="icons"
          fontSize={11}
          isStretched
          className="border-t border-line bg-white pb-[env(safe-area-inset-bottom,0px)]"
        />
      </Tabs>
    </div>
  );
});

/**
 * The selected look is a drawing of its own: "assets/images/tab_home" becomes
 * "assets/images/tab_home_sel.svg". Both files have to exist for a tab.
 */
const TabTitle = ({ tab, isSelected, unread }: { tab: Tab; isSelected: boolean; unread: number }) => (
  <span className="flex h-52 flex-col items-center justify-center gap-2">
    <Badge count={unread}>
      <Drawing source={`${tab.icon}${isSelected ? "_sel" : ""}.svg`} className="size-24" />
    </Badge>
    {tab.label}
  </span>
);

export const HomeBinding = binding(HomePage, HomeLogic);

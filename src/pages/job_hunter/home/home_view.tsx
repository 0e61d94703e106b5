/*
 * Draws the home page as the chosen tab's page above a bar of tabs. HomeLogic steers both:
 * isRecruiter picks one of two tab lists, and navIndex is the position in that list. A tap on a
 * tab only writes navIndex, and everything else is drawn from it. Pages that have been shown stay
 * mounted behind the visible one.
 */
import { observer } from "mobx-react-lite";
import { Activity, type ComponentType, useState } from "react";
import { asset } from "@/assets";
import { useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { NotYetPage } from "@/pages/not_yet/not_yet_view";
import { HomeLogic } from "./home_logic";
import { RecruitmentMapPage } from "./map/recruitment_map_view";
import { RecruitmentListPage } from "./recruitment_list/recruitment_list_view";

interface Tab {
  label: string;
  icon: string;
  page: ComponentType;
}

/**
 * Both lists hold this same object, so the unread badge can be tied to it by identity (tab ===
 * message). It also has the same label and position in both, so its page survives a change of
 * role.
 */
const message: Tab = { label: S.current.tab_message, icon: "assets/images/tab_message", page: NotYetPage };
const me: Tab = { label: S.current.tab_me, icon: "assets/images/tab_me", page: NotYetPage };

const jobhunterTabs: Tab[] = [
  { label: S.current.tab_home, icon: "assets/images/tab_home", page: RecruitmentListPage },
  { label: S.current.tab_map, icon: "assets/images/tab_map", page: RecruitmentMapPage },
  message,
  me,
];
const recruiterTabs: Tab[] = [
  { label: "人才", icon: "assets/image_recruit/tab_talent", page: NotYetPage },
  { label: "搜索", icon: "assets/image_recruit/tab_search", page: NotYetPage },
  message,
  me,
];

export const HomePage = observer(() => {
  const logic = useLogic(HomeLogic);
  const tabs = logic.isRecruiter ? recruiterTabs : jobhunterTabs;
  const [shown, setShown] = useState<ReadonlySet<number>>(new Set([0]));
  // Setting state during render makes React render again before it goes on to the children, and
  // the check ends the loop once the index is in the set. The set is copied because React ignores
  // a state that is the same object. With navIndex 2 at first, {0} becomes {0, 2}, so tab 0 is
  // mounted too, but hidden.
  if (!shown.has(logic.navIndex)) setShown(new Set(shown).add(logic.navIndex));

  return (
    <div className="flex h-full flex-col bg-white">
      <div className="relative min-h-0 flex-1">
        {/* A tab is made when it is first shown, and then keeps its state. */}
        {tabs.map(({ label, page: TabPage }, index) =>
          shown.has(index) ? (
            <Activity key={label} mode={index === logic.navIndex ? "visible" : "hidden"}>
              <div className="absolute inset-0">
                <TabPage />
              </div>
            </Activity>
          ) : null,
        )}
      </div>
      <div role="tablist" className="flex shrink-0 border-t border-line bg-white pb-[env(safe-area-inset-bottom,0px)]">
        {tabs.map((tab, index) => (
          <TabButton
            key={tab.label}
            tab={tab}
            isSelected={index === logic.navIndex}
            badge={tab === message ? logic.unreadCount : 0}
            onTap={() => {
              logic.navIndex = index;
            }}
          />
        ))}
      </div>
    </div>
  );
});

interface TabButtonProps {
  tab: Tab;
  isSelected: boolean;
  badge: number;
  onTap: () => void;
}

/**
 * The icon file is put together from the tab's path: a selected "assets/images/tab_home" becomes
 * "assets/images/tab_home_sel.svg". A badge of 0 draws nothing.
 */
const TabButton = ({ tab, isSelected, badge, onTap }: TabButtonProps) => (
  <button
    type="button"
    role="tab"
    aria-selected={isSelected}
    className={`flex h-52 flex-1 flex-col items-center justify-center gap-2 text-11 ${isSelected ? "text-brand" : "text-[#B9B9B9]"}`}
    onClick={onTap}
  >
    <span className="relative">
      <img src={asset(`${tab.icon}${isSelected ? "_sel" : ""}.svg`)} alt="" className="size-24" />
      {badge > 0 && (
        <span className="absolute -top-4 left-14 min-w-16 rounded-full border border-white bg-brand-gradient px-4 text-center text-10 leading-14 font-bold text-white tabular-nums">
          {badge}
        </span>
      )}
    </span>
    {tab.label}
  </button>
);

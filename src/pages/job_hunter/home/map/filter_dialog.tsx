/*
 * Draws the filter bar over the map and its three panels, all from one FilterDialogLogic. A bar
 * button toggles its panel, and as the logic holds a single openPanel, no two are open together. A
 * distance or an expectation takes effect at once and closes the panel, while the ticks of the
 * third panel wait for 确定. While a panel is open, an invisible button covers the map, so a tap
 * beside the panel closes it.
 */
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { isChosen } from "@/widgets/filter/filter_choices";
import { SingleGroup } from "@/widgets/filter/single_group";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { postOf } from "../../job_expect/expectation_texts";
import { type FilterDialogLogic, type FilterPanel, MORE_FILTERS } from "./filter_dialog_logic";

/** In a low window, as in a split screen, a panel ends above the map's foot: 82 are the bar and what lies around it. */
const HEIGHT = "[--panel:min(280*var(--spacing),100cqh-82*var(--spacing))] [container-type:size]";

/** The bar over the map, and the three panels that drop out of it. */
export const FilterDialog = observer(({ logic }: { logic: FilterDialogLogic }) => (
  <div
    className={`pointer-events-none absolute inset-0 pt-[max(env(safe-area-inset-top,0px),calc(28*var(--spacing)))] ${HEIGHT}`}
  >
    {logic.openPanel && (
      <button
        type="button"
        aria-label="关闭筛选"
        tabIndex={-1}
        className="pointer-events-auto absolute inset-0"
        onClick={logic.hideAllDialog}
      />
    )}
    <div className="pointer-events-auto relative m-15 rounded-8 bg-white shadow-md">
      <div className="flex gap-10 px-10 py-8">
        <PanelButton logic={logic} panel="distance" label={logic.distance?.name || "位置距离"} />
        <PanelButton
          logic={logic}
          panel="expectation"
          label={logic.expectation ? postOf(logic.expectation) : "期望职位"}
        />
        <PanelButton logic={logic} panel="more" label={logic.moreTitle} />
      </div>
      <Panel isOpen={logic.openPanel === "distance"}>
        <DistancePanel logic={logic} />
      </Panel>
      <Panel isOpen={logic.openPanel === "expectation"}>
        <ExpectationPanel logic={logic} />
      </Panel>
      <Panel isOpen={logic.openPanel === "more"}>
        <MorePanel logic={logic} />
      </Panel>
    </div>
  </div>
));

/**
 * The before element stretches the tap area by 8 above and below, as much as the bar's own
 * padding: a button 36 high can be hit over 52.
 */
const PanelButton = observer(
  ({ logic, panel, label }: { logic: FilterDialogLogic; panel: FilterPanel; label: string }) => {
    const isOpen = logic.openPanel === panel;
    return (
      <button
        type="button"
        aria-expanded={isOpen}
        className={`relative flex h-36 min-w-0 flex-1 items-center justify-center rounded-5 px-8 text-12 before:absolute before:-inset-y-8 before:inset-x-0 ${isOpen ? "bg-brand/10 text-brand" : "bg-ground"}`}
        onClick={() => logic.toggle(panel)}
      >
        <span className="truncate">{label}</span>
        <ChevronDown
          className={`size-20 shrink-0 transition-transform duration-100 ${isOpen ? "rotate-180" : "text-ink-faint"}`}
        />
      </button>
    );
  },
);

/**
 * A closed panel stays mounted at height 0, and inert keeps its buttons from being focused or
 * tapped. The inner box has the full panel height throughout, so the content is uncovered as the
 * outer height grows instead of being squeezed.
 */
const Panel = ({ isOpen, children }: { isOpen: boolean; children: ReactNode }) => (
  <div
    inert={!isOpen}
    className={`overflow-hidden rounded-b-8 transition-[height,opacity] duration-100 ease-linear ${isOpen ? "h-(--panel)" : "h-0 opacity-0"}`}
  >
    <div className="flex h-(--panel) border-t-[0.4px] border-line">{children}</div>
  </div>
);

/**
 * Choosing an item that has a code also makes the logic call wanted() on AMapService before the
 * change is reported; an item without a code skips that.
 */
const DistancePanel = observer(({ logic }: { logic: FilterDialogLogic }) => (
  <>
    <p className="flex-1 py-15 text-center text-13 text-brand">距离</p>
    <div className="flex-2 bg-ground scrolls-y">
      {itemsOf(DictionaryEnum.distance).map((item) => (
        <Choice
          key={item.code}
          text={item.name}
          isChosen={isChosen(item, logic.distance)}
          onTap={() => logic.chooseDistance(item)}
        />
      ))}
    </div>
  </>
));

/**
 * Pressing this panel's button while the list is empty makes toggle() ask for it, and 暂无数据 stands
 * here until there are entries. The chosen one is matched by id and not by object, so it stays
 * marked after the list has been loaded again.
 */
const ExpectationPanel = observer(({ logic }: { logic: FilterDialogLogic }) => (
  <div className="flex-1 scrolls-y">
    {find(ResumeController).jobExpectationList.length === 0 && (
      <p className="py-15 text-center text-13 text-ink-faint">暂无数据</p>
    )}
    {find(ResumeController).jobExpectationList.map((expectation) => (
      <Choice
        key={expectation.id}
        text={postOf(expectation)}
        isChosen={expectation.id === logic.expectation?.id}
        onTap={() => logic.chooseExpectation(expectation)}
      />
    ))}
  </div>
));

/**
 * A tap on the chosen row calls onTap again; it does not take the choice back.
 */
const Choice = ({ text, isChosen, onTap }: { text: string | null; isChosen: boolean; onTap: () => void }) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`block w-full truncate px-15 py-15 text-center text-13 presses-row ${isChosen ? "text-brand" : ""}`}
    onClick={onTap}
  >
    {text}
  </button>
);

/**
 * Shows the draft in logic.ticked, not what is confirmed. A tick or 重置 changes the draft alone,
 * and the panel stays open; 确定 makes it count, closes the panel and reports the change. Closing
 * the panel in another way keeps the draft, so the ticks are still there at the next opening while
 * the bar's title and the posts follow the confirmed ones.
 */
const MorePanel = observer(({ logic }: { logic: FilterDialogLogic }) => (
  <div className="flex flex-1 flex-col">
    <div className="min-h-0 flex-1 px-10 pt-15 scrolls-y">
      {MORE_FILTERS.map((group) => (
        <SingleGroup
          key={group}
          group={group}
          chosen={logic.ticked[group]}
          onChoose={(item) => logic.selectMoreItem(group, item)}
        />
      ))}
    </div>
    <div className="flex gap-9 px-10 py-15">
      <VelmoraLongButton
        title="重置"
        className="w-90"
        height={35}
        fontSize={12}
        {...quietLook}
        onPressed={logic.filterReset}
      />
      <VelmoraLongButton title="确定" className="flex-1" height={35} fontSize={12} onPressed={logic.confirmMore} />
    </div>
  </div>
));

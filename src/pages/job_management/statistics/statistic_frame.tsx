/*
 * Lays out the pages of figures: filters on a red ground, and below them a panel that scrolls,
 * refreshes and waits. `StatisticFrame` fills the panel with boards, while a page with another
 * look can use `FiguresPanel` alone. The panel gives its `children` function the loaded value, or
 * `none` wrapped in `Blank` while there is nothing to show yet.
 */
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import type { Loaded } from "@/core/loaded";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraRefresh } from "@/widgets/velmora_refresh";
import { type FigureGroup, groupsOf } from "./figures";
import { StatisticBoardWidget } from "./statistic_board";

interface FrameProps {
  actions?: ReactNode;
  /** Two of them, side by side. */
  filters: ReactNode;
  /** Stands over the boards. */
  header?: ReactNode;
  /**
   * Passed on unread: the panel is the observer, so the frame need not be one.
   */
  groups: Loaded<FigureGroup[]>;
}

/** A page of boards below what they are sifted by. */
export const StatisticFrame = ({ actions, filters, header, groups }: FrameProps) => (
  <SystemStateBar color={SystemColor.white}>
    <Page
      title="数据中心"
      background="linear-gradient(#F32F2F, #FF7979) top / 100% 180px no-repeat, var(--color-ground)"
      appBar={{ titleColor: "white", backColor: "white", bgColor: "transparent", actions }}
      scrolls={false}
    >
      <div className="flex gap-12 px-16 pt-8 pb-16">{filters}</div>
      <FiguresPanel header={header} of={groups} none={groupsOf()}>
        {(groups) => (
          <div className="grid gap-12">
            {groups.map((group) => (
              <StatisticBoardWidget key={group.title} group={group} />
            ))}
          </div>
        )}
      </FiguresPanel>
    </Page>
  </SystemStateBar>
);

/** What the figures on a red ground are sifted by. */
export const FilterBox = ({ text, onTap }: { text: string; onTap: () => void }) => (
  <button
    type="button"
    className="flex min-h-36 min-w-0 flex-1 items-center justify-center gap-4 rounded-8 border-[0.5px] border-white/40 bg-white/20 px-10 text-14 text-white"
    onClick={() => onTap()}
  >
    <span className="line-clamp-2 leading-[1.2]">{text}</span>
    <ChevronDown className="size-14 shrink-0" />
  </button>
);

interface PanelProps<T> {
  /**
   * Without it the content gets a top padding in its place.
   */
  header?: ReactNode;
  /**
   * Its `load` is handed to the refresh as a bare function, so it has to work without its object.
   */
  of: Loaded<T>;
  /** Drawn without its figures until there are some. */
  none: NonNullable<T>;
  /**
   * Draws the loaded figures and `none` alike, so it must cope with both. Each number needs the
   * `data-figure` mark, or `Blank` leaves the placeholder's number readable.
   */
  children: (figures: NonNullable<T>) => ReactNode;
}

/** Fills what its page leaves; pulled down it asks anew. */
export const FiguresPanel = observer(<T,>({ header, of, none, children }: PanelProps<T>) => (
  <div className="flex min-h-0 flex-1 flex-col rounded-t-16 bg-ground">
    {header && <div className="flex min-h-48 items-center justify-between gap-12 px-16 pt-4">{header}</div>}
    <VelmoraRefresh onRefresh={of.load}>
      <div className={`px-16 pb-16 ${header ? "" : "pt-16"}`}>
        <LoadedView of={of} isLive waiting={<Blank>{children(none)}</Blank>}>
          {children}
        </LoadedView>
      </div>
    </VelmoraRefresh>
  </div>
));

/**
 * Hides the numbers of a placeholder behind blocks of the ground's colour and leaves its titles
 * legible. `inert` keeps taps and focus away, so a board cannot open its sheet before it has
 * figures.
 */
const Blank = ({ children }: { children: ReactNode }) => (
  <div
    inert
    className="**:data-figure:min-w-24 **:data-figure:animate-late **:data-figure:rounded-4 **:data-figure:bg-ground **:data-figure:text-transparent"
  >
    {children}
  </div>
);

/*
 * Keeps a scrolling strip of feeds and the chosen expectation in step, in both directions. A
 * layout effect scrolls the strip when the index or the feeds change, and onScroll writes the
 * index when the user swipes. The goal ref keeps the two from answering each other while the strip
 * moves by itself.
 */
import { observer } from "mobx-react-lite";
import { useLayoutEffect, useRef } from "react";
import { useLogic } from "@/core/navigator_view";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { RecruitmentListWidget } from "./recruitment_list_widget";

/** The feeds side by side. The browser swipes and snaps them; the chosen expectation follows, and leads when tapped. */
export const FeedPager = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  const { feeds, currentJobExpIndex: index } = logic;
  const strip = useRef<HTMLDivElement>(null);
  const placed = useRef<unknown>(null);
  /** Where the strip glides by itself: what it passes on the way is not chosen. */
  const goal = useRef<number | null>(null);

  useLayoutEffect(() => {
    const { scrollLeft, clientWidth } = strip.current!;
    // The same feeds with another index mean a tap, which glides; new feeds, or the first run,
    // jump at once.
    const isTapped = placed.current === feeds;
    placed.current = feeds;
    // After a swipe the strip is already there: 720 scrolled at a width of 360 is feed 2.
    if (Math.round(scrollLeft / clientWidth) === index) return;
    goal.current = index;
    strip.current!.scrollTo({ left: index * clientWidth, behavior: isTapped ? "smooth" : "instant" });
  }, [feeds, index]);

  const onScroll = () => {
    const { scrollLeft, clientWidth } = strip.current!;
    if (clientWidth === 0) return; // hidden
    const at = scrollLeft / clientWidth;
    // At 1.3 both feeds 1 and 2 are partly in sight, so both are shown. Past either end there is
    // no feed, hence the question marks.
    feeds[Math.floor(at)]?.show();
    feeds[Math.ceil(at)]?.show();
    if (goal.current === null) logic.currentJobExpIndex = Math.round(at);
    else if (Math.abs(at - goal.current) < 0.01) goal.current = null;
  };
  return (
    <div
      ref={strip}
      className="no-scrollbar flex min-h-0 flex-1 snap-x snap-mandatory overflow-x-auto overflow-y-hidden overscroll-x-none"
      onScroll={onScroll}
      onPointerDown={() => {
        // A finger on the strip ends the glide, and from then on scrolling chooses again.
        goal.current = null;
      }}
    >
      {feeds.map((feed) => (
        <div
          key={feed.expectation.id}
          role="tabpanel"
          className="relative flex w-full shrink-0 snap-start snap-always flex-col"
        >
          {feed.posts.state !== "idle" && <RecruitmentListWidget feed={feed} />}
        </div>
      ))}
    </div>
  );
});

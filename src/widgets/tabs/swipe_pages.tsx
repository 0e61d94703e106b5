import {
  Children,
  createContext,
  type ReactElement,
  type ReactNode,
  useCallback,
  useLayoutEffect,
  useRef,
  useState,
} from "react";

/** Whether the view is on the visible tab. Tabs stay mounted. */
export const InSight = createContext(true);

/** In milliseconds without a scroll event. */
const RESTING = 150;

interface SwipePagesProps {
  index: number;
  onChanged: (index: number) => void;
  /** One page each, with a key. Mounted when first seen, and then kept. */
  children: ReactNode;
}

/** Pages to swipe through (carousel), by CSS scroll snapping. */
export function SwipePages({ index, onChanged, children }: SwipePagesProps) {
  const pages = Children.toArray(children) as ReactElement[];
  const order = pages.map(({ key }) => key).join();
  const strip = useRef<HTMLDivElement>(null);
  const placed = useRef("");
  /** The page that it scrolls to by itself: those on the way are not reported. */
  const goal = useRef<number | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** The last reported index, which may be ahead of the `index` prop. */
  const told = useRef(index);
  const [seen, setSeen] = useState<ReadonlySet<unknown>>(new Set());

  const see = (...places: number[]) => {
    const fresh = places.map((at) => pages[at]?.key).filter((key) => key && !seen.has(key));
    if (fresh.length > 0) setSeen(new Set([...seen, ...fresh]));
  };
  see(index);

  /** Checks, once it rests, that it has arrived: a fling may have carried it elsewhere. */
  const arrive = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      if (goal.current === null || !strip.current) return;
      const left = goal.current * strip.current.clientWidth;
      if (Math.abs(strip.current.scrollLeft - left) < 1) goal.current = null;
      else strip.current.scrollTo({ left, behavior: "smooth" });
    }, RESTING);
  }, []);

  useLayoutEffect(() => {
    told.current = index;
    const { scrollLeft, clientWidth } = strip.current!;
    // Animated only to the next page: further ones would show all those between.
    const isNear = placed.current === order && Math.abs(scrollLeft / clientWidth - index) < 1.5;
    placed.current = order;
    if (Math.round(scrollLeft / clientWidth) === index) return;
    goal.current = index;
    stopMomentum(strip.current!, isNear);
    strip.current!.scrollTo({ left: index * clientWidth, behavior: isNear ? "smooth" : "instant" });
    arrive();
  }, [order, index, arrive]);

  const follow = () => {
    const { scrollLeft = 0, clientWidth = 0 } = strip.current ?? {};
    if (clientWidth === 0) return; // hidden
    const at = scrollLeft / clientWidth;
    see(Math.floor(at), Math.ceil(at));
    if (goal.current !== null) return arrive();
    if (Math.round(at) === told.current) return;
    told.current = Math.round(at);
    onChanged(told.current);
  };
  return (
    <div
      ref={strip}
      className="flex min-h-0 flex-1 snap-x snap-mandatory scrolls-x overflow-y-hidden"
      onScroll={follow}
      onPointerDown={() => {
        goal.current = null;
      }}
    >
      {/* By their keys, which stay: an element that is moved in the document loses its scrolled place. */}
      {pages.toSorted(byKey).map((page) => {
        const at = pages.indexOf(page);
        return (
          <div
            key={page.key}
            inert={at !== index}
            className="relative flex w-full shrink-0 snap-start snap-always flex-col"
            // Only the neighbours can be swiped to.
            style={{ order: at, contentVisibility: Math.abs(at - index) > 1 ? "hidden" : "visible" }}
          >
            <InSight value={at === index}>{seen.has(page.key) && page}</InSight>
          </div>
        );
      })}
    </div>
  );
}

/** Stops momentum scrolling, by forbidding any scrolling for a moment; and the snapping to the old page, before a jump. */
function stopMomentum({ style }: HTMLElement, glides: boolean) {
  Object.assign(style, { overflowX: "hidden", scrollSnapType: glides ? "" : "none" });
  const allow = () => void Object.assign(style, { overflowX: "", scrollSnapType: "" });
  requestAnimationFrame(() => requestAnimationFrame(allow));
}

const byKey = (a: ReactElement, b: ReactElement) => String(a.key).localeCompare(String(b.key));

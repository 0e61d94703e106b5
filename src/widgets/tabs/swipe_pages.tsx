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

/** False in pages beside the chosen one, which stay ready to be swiped to. */
export const InSight = createContext(true);

/** A strip that has not moved for so many milliseconds rests. */
const RESTING = 150;

interface SwipePagesProps {
  index: number;
  onChanged: (index: number) => void;
  /** A page each, known by its key. It is made when it is first seen, be it only its edge, and then stays. */
  children: ReactNode;
}

/** Pages side by side. The browser swipes and snaps them; the index follows, and leads when it is changed elsewhere. */
export function SwipePages({ index, onChanged, children }: SwipePagesProps) {
  const pages = Children.toArray(children) as ReactElement[];
  const order = pages.map(({ key }) => key).join();
  const strip = useRef<HTMLDivElement>(null);
  const placed = useRef("");
  /** Where the strip glides by itself: what it passes on the way is not chosen. */
  const goal = useRef<number | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** The index as last told: a busy phone scrolls on before it is drawn with that. */
  const told = useRef(index);
  const [seen, setSeen] = useState<ReadonlySet<unknown>>(new Set());

  const see = (...places: number[]) => {
    const fresh = places.map((at) => pages[at]?.key).filter((key) => key && !seen.has(key));
    if (fresh.length > 0) setSeen(new Set([...seen, ...fresh]));
  };
  see(index);

  /** It has arrived once it rests there: a throw that the phone tells of late may still take it elsewhere. */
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
    // Only a neighbour glides in: who goes further does not want to see what lies between.
    const isNear = placed.current === order && Math.abs(scrollLeft / clientWidth - index) < 1.5;
    placed.current = order;
    if (Math.round(scrollLeft / clientWidth) === index) return;
    goal.current = index;
    stopThrow(strip.current!, isNear);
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
            // Only the neighbours can come to sight; the others cost nothing meanwhile.
            style={{ order: at, contentVisibility: Math.abs(at - index) > 1 ? "hidden" : "visible" }}
          >
            <InSight value={at === index}>{seen.has(page.key) && page}</InSight>
          </div>
        );
      })}
    </div>
  );
}

/**
 * What a finger has just thrown runs on to its own end, unless it can't be scrolled for a moment. Nor may the browser snap to
 * where a page has stood, when it comes to its new place at once.
 */
function stopThrow({ style }: HTMLElement, glides: boolean) {
  Object.assign(style, { overflowX: "hidden", scrollSnapType: glides ? "" : "none" });
  const allow = () => void Object.assign(style, { overflowX: "", scrollSnapType: "" });
  requestAnimationFrame(() => requestAnimationFrame(allow));
}

const byKey = (a: ReactElement, b: ReactElement) => String(a.key).localeCompare(String(b.key));

import { Check } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, type RefObject, useContext, useEffect, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import {
  type CustomContainerComponentProps,
  type CustomItemComponentProps,
  Virtualizer,
  type VirtualizerHandle,
} from "virtua";
import type { PagedList } from "@/core/paged_list";
import { Spinner } from "@/core/spinner";
import { EmptyList, FailedLine, FailedList } from "./no_data_widget";
import { InSight } from "./tabs/swipe_pages";
import { RefreshSign, VelmoraRefresh } from "./velmora_refresh";
import { VelmoraToast } from "./velmora_toast";

interface PagedListViewProps<T> {
  list: PagedList<T>;
  /** Stands above the rows and scrolls with them, in every state. Parts of it may be `sticky`. */
  header?: ReactNode;
  emptyWidget?: ReactNode;
  /** Loads the first page when the list comes to sight and nobody has asked for it yet. */
  refreshOnStart?: boolean;
  /** Its newest rows are asked for anew whenever it comes to sight again, by its owner where that one keeps more in mind. */
  isLive?: boolean | ((pages: number) => Promise<unknown>);
  /** False when a pull downwards is meant for what the list stands in. */
  canRefresh?: boolean;
  /** What a row needs at least on the narrowest phone, in pixels: so no more of them are drawn at first than can be seen. */
  rowHeight?: number;
  className?: string;
  /** Draws one row, and again when something changes that the drawing has read. */
  children: (row: T, index: number) => ReactNode;
}

/** How far beyond what is in sight there are rows for a finger that flings: drawn once the first ones stand. */
const RESERVE = 600;
const SPARE_TIME = 200;

/**
 * The one view of a `PagedList`: pulled down it refreshes, near its end it loads more. It fills what its column leaves. Rows
 * that come or go above what is in sight do not move it.
 */
export const PagedListView = observer(
  <T,>({
    list,
    header,
    emptyWidget = <EmptyList />,
    refreshOnStart = true,
    isLive = false,
    canRefresh = true,
    rowHeight,
    className,
    children,
  }: PagedListViewProps<T>) => {
    const scroller = useRef<HTMLDivElement>(null);
    const rowsTop = useRef<HTMLDivElement>(null);
    const startMargin = useTopOf(rowsTop);
    const virtualizer = useRef<VirtualizerHandle>(null);
    useSteadyPlace(list, scroller, virtualizer);
    const [hasScrolled, setScrolled] = useState(false);

    const hasRows = list.rows.length > 0;
    const [reserve, setReserve] = useState(0);
    useEffect(() => {
      if (!hasRows) return;
      const timer = setTimeout(() => setReserve(RESERVE), SPARE_TIME);
      return () => clearTimeout(timer);
    }, [hasRows]);

    const isAskedFor = refreshOnStart && list.state === "idle"; // also after it has been cleared
    useEffect(() => {
      if (isAskedFor) void list.refresh();
    }, [list, isAskedFor]);

    const loadAhead = () => {
      if (!scroller.current) return; // hidden while it still moved
      const { scrollHeight, scrollTop, clientHeight } = scroller.current;
      if (list.more === "idle" && scrollHeight - scrollTop < 2.5 * clientHeight) void list.loadMore();
    };
    // A page that does not fill the screen, as is known once it stands, calls for the next one; one without new rows does not.
    useEffect(() => {
      const timer = setTimeout(loadAhead, SPARE_TIME);
      return () => clearTimeout(timer);
    }, [list.rows[0], list.rows.length]);

    const refresh = async () => {
      await list.refresh();
      if (list.state === "ready" && list.message) VelmoraToast.show(list.message);
    };
    return (
      <VelmoraRefresh
        scroller={scroller}
        onRefresh={canRefresh ? refresh : undefined}
        onScroll={() => {
          setScrolled(true);
          loadAhead();
        }}
        className={className}
      >
        {isLive && <Renewal list={list} renew={isLive === true ? list.refreshSilently : isLive} />}
        {header}
        {hasRows && list.notFound && (
          <p className="truncate px-16 pt-14 text-12 text-ink-faint" role="status">
            没有找到“{list.notFound}”，以下是其他结果
          </p>
        )}
        <div ref={rowsTop} />
        {hasRows && (
          <Virtualizer
            ref={virtualizer}
            data={list.rows}
            scrollRef={scroller}
            startMargin={startMargin}
            bufferSize={reserve}
            itemSize={rowHeight}
            as={Rows}
            item={Place}
          >
            {(row, index) => <Row key={keyOf(list, row, index)} row={row} index={index} draw={children} />}
          </Virtualizer>
        )}
        {list.state === "loading" && <FirstPage />}
        {list.state === "empty" && emptyWidget}
        {list.state === "failed" && <FailedList message={list.message} onRetry={list.refresh} />}
        {list.state === "ready" && <NextPage list={list} isEndShown={hasScrolled} />}
      </VelmoraRefresh>
    );
  },
);

/** Stands alone, so that a change of tabs draws no list anew. */
function Renewal<T>({ list, renew }: { list: PagedList<T>; renew: (pages: number) => Promise<unknown> }) {
  const isInSight = useContext(InSight);
  useEffect(() => {
    if (isInSight && list.state !== "idle" && !list.isRefreshing) void renew(1);
  }, [list, renew, isInSight]);
  return null;
}

/**
 * The library keeps the pointer off while the list moves, and hides a row until it is measured. Both are inherited: the
 * browser would compute the style of all that is in them again.
 */
const Rows = ({ style, ...props }: CustomContainerComponentProps) => (
  <div {...props} style={{ ...style, pointerEvents: undefined }} />
);
const Place = ({ style, index: _, ...props }: CustomItemComponentProps) => (
  <div {...props} style={{ ...style, visibility: undefined, opacity: style.visibility && 0 }} />
);

interface RowProps<T> {
  row: T;
  index: number;
  draw: (row: T, index: number) => ReactNode;
}

const Row = observer(<T,>({ row, index, draw }: RowProps<T>) => draw(row, index));

/** A row keeps its own state when rows above it come or go. */
function keyOf<T>(list: PagedList<T>, row: T, index: number): string | number {
  const key = list.keyOf(row);
  return typeof key === "object" ? index : String(key);
}

/** Keeps the first row in sight where it is that still has its neighbour. */
function useSteadyPlace<T>(
  { rows, keyOf }: PagedList<T>,
  scroller: RefObject<HTMLElement | null>,
  virtualizer: RefObject<VirtualizerHandle | null>,
) {
  const before = useRef(rows);
  useLayoutEffect(() => {
    const old = before.current;
    before.current = rows;
    const { scrollTop, clientHeight } = scroller.current!;
    const lines = virtualizer.current;
    if (old === rows || !lines || scrollTop === 0) return;
    const places = new Map(rows.map((row, index) => [keyOf(row), index]));
    const placeOf = (index: number) => (index < old.length ? places.get(keyOf(old[index]!)) : undefined);
    const last = lines.findItemIndex(scrollTop + clientHeight);
    for (let index = lines.findItemIndex(scrollTop); index < last; index++) {
      const place = placeOf(index);
      if (place === undefined || placeOf(index + 1) !== place + 1) continue;
      scroller.current!.scrollTop += lines.getItemOffset(place) - lines.getItemOffset(index);
      // The browser tells of it with the next picture, which would lack the rows that stand there now.
      queueMicrotask(() => flushSync(() => scroller.current?.dispatchEvent(new Event("scroll"))));
      return;
    }
  }, [rows, keyOf, scroller, virtualizer]);
}

/** How far an element stands below the top of what scrolls: as much as its elder siblings need. */
function useTopOf(mark: RefObject<HTMLElement | null>): number {
  const [top, setTop] = useState(0);
  useLayoutEffect(() => {
    const element = mark.current!;
    const measure = () => setTop(element.offsetTop);
    const observer = new ResizeObserver(measure);
    for (const sibling of element.parentElement!.children) {
      if (sibling === element) break;
      observer.observe(sibling);
    }
    measure();
    return () => observer.disconnect();
  });
  return top;
}

const FirstPage = () => (
  <div className="flex h-60 animate-late items-end justify-center" role="status" aria-label="加载中">
    <RefreshSign />
  </div>
);

type More = Pick<PagedList<unknown>, "more" | "message" | "loadMore">;

/**
 * Below the rows: the next page is on its way, has failed, or there is none. The browser would keep it in its place as rows come
 * above it, and carry the reader on past them.
 */
const NextPage = observer(({ list, isEndShown }: { list: More; isEndShown: boolean }) => {
  if (list.more === "end" && !isEndShown) return null;
  return (
    <div className="flex h-60 items-center justify-center [overflow-anchor:none]" role="status">
      {list.more === "failed" ? (
        <FailedLine message={list.message} onRetry={list.loadMore} />
      ) : (
        list.more !== "idle" && (
          <span
            className="flex size-32 animate-late items-center justify-center rounded-full bg-brand text-white"
            role="img"
            aria-label={list.more === "end" ? "没有更多了" : "加载中"}
          >
            {list.more === "end" ? <Check className="size-20" /> : <Spinner className="size-20" />}
          </span>
        )
      )}
    </div>
  );
});

import { Check } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, type RefObject, useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type CustomContainerComponentProps,
  type CustomItemComponentProps,
  Virtualizer,
  type VirtualizerHandle,
} from "virtua";
import { followFinger } from "@/core/gestures";
import type { PagedList } from "@/core/paged_list";
import { Spinner } from "@/core/spinner";
import { LeftOut, NoneLeft, NotFound } from "./filter/left_out";
import { EmptyList, FailedLine, FailedList } from "./no_data_widget";
import { useOffsetTop, useScrollAnchor } from "./scroll_anchor";
import { InSight } from "./tabs/swipe_pages";
import { RefreshSign, VelmoraRefresh } from "./velmora_refresh";
import { VelmoraToast } from "./velmora_toast";

interface PagedListViewProps<T> {
  list: PagedList<T>;
  /** Scrolls with the rows; parts of it may be `sticky`. */
  header?: ReactNode;
  emptyWidget?: ReactNode;
  /** For a list whose filter may leave out what was asked for: takes the filter back. */
  onClearFilter?: () => void;
  /** Loads the first page when the list is first shown. */
  refreshOnStart?: boolean;
  /** Reloads the first page whenever the list is shown again (revalidate on focus), or calls this in its place. */
  isLive?: boolean | ((pages: number) => Promise<unknown>);
  /** The user asks for the list anew: by a pull, or by a tap after a failure. */
  onAsked?: () => void;
  /** The rows would come in another order by now. They do so at the top, and under no finger: elsewhere somebody reads on. */
  isOutdated?: boolean;
  /** False turns pull-to-refresh off. */
  canRefresh?: boolean;
  /** The least height of a row, in pixels: then the first render has no more rows than fit on the screen. */
  rowHeight?: number;
  className?: string;
  /** Renders one row; an observer by itself. */
  children: (row: T, index: number) => ReactNode;
}

/** In pixels: rows beyond the visible ones, for a quick scroll. Rendered a moment after the first ones. */
const OVERSCAN = 600;
const SPARE_TIME = 200;

/** Shows a `PagedList`: infinite scroll in a virtual list (only visible rows are rendered), with pull-to-refresh. */
export const PagedListView = observer(
  <T,>({
    list,
    header,
    emptyWidget = <EmptyList />,
    onClearFilter,
    refreshOnStart = true,
    isLive = false,
    onAsked,
    isOutdated,
    canRefresh = true,
    rowHeight,
    className,
    children,
  }: PagedListViewProps<T>) => {
    const scroller = useRef<HTMLDivElement>(null);
    const rowsTop = useRef<HTMLDivElement>(null);
    const startMargin = useOffsetTop(rowsTop);
    const virtualizer = useRef<VirtualizerHandle>(null);
    useScrollAnchor(list, scroller, virtualizer);
    const [hasScrolled, setScrolled] = useState(false);

    const hasRows = list.rows.length > 0;
    const [overscan, setOverscan] = useState(0);
    useEffect(() => {
      if (!hasRows) return;
      const timer = setTimeout(() => setOverscan(OVERSCAN), SPARE_TIME);
      return () => clearTimeout(timer);
    }, [hasRows]);

    const isAskedFor = refreshOnStart && list.state === "idle"; // also after `clear`
    useEffect(() => {
      if (isAskedFor) void list.refresh();
    }, [list, isAskedFor]);

    const loadAhead = () => {
      if (!scroller.current) return; // hidden meanwhile
      const { scrollHeight, scrollTop, clientHeight } = scroller.current;
      if (list.more === "idle" && scrollHeight - scrollTop < 2.5 * clientHeight) void list.loadMore();
    };
    // The first page may not fill the screen.
    useEffect(() => {
      const timer = setTimeout(loadAhead, SPARE_TIME);
      return () => clearTimeout(timer);
    }, [list.rows[0], list.rows.length]);

    const refresh = async () => {
      onAsked?.();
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
        {isOutdated !== undefined && <NewOrder list={list} isWanted={isOutdated} scroller={scroller} />}
        {header}
        {hasRows && onClearFilter && list.leftOut && <LeftOut name={list.leftOut} onClear={onClearFilter} />}
        {hasRows && list.notFound !== null && <NotFound name={list.notFound} />}
        <div ref={rowsTop} />
        {hasRows && (
          <Virtualizer
            ref={virtualizer}
            data={list.rows}
            scrollRef={scroller}
            startMargin={startMargin}
            bufferSize={overscan}
            itemSize={rowHeight}
            as={Rows}
            item={Place}
          >
            {(row, index) => <Row key={keyOf(list, row, index)} row={row} index={index} draw={children} />}
          </Virtualizer>
        )}
        {list.state === "loading" && <FirstPage />}
        {list.state === "empty" &&
          (onClearFilter && list.leftOut !== null ? <NoneLeft onClear={onClearFilter} /> : emptyWidget)}
        {list.state === "failed" && <FailedList message={list.message} onRetry={list.refresh} onAsked={onAsked} />}
        {list.state === "ready" && <NextPage list={list} isEndShown={hasScrolled} />}
      </VelmoraRefresh>
    );
  },
);

/** A component of its own, so that a change of tabs doesn't render the whole list. */
function Renewal<T>({ list, renew }: { list: PagedList<T>; renew: (pages: number) => Promise<unknown> }) {
  const isInSight = useContext(InSight);
  useEffect(() => {
    if (isInSight && list.state !== "idle" && !list.isRefreshing) void renew(1);
  }, [list, renew, isInSight]);
  return null;
}

interface NewOrderProps<T> {
  list: PagedList<T>;
  isWanted: boolean;
  scroller: RefObject<HTMLDivElement | null>;
}

const NewOrder = observer(<T,>({ list, isWanted, scroller }: NewOrderProps<T>) => {
  const isTouched = useRef(false);
  const { isRefreshing } = list;
  const renew = useEffectEvent(() => {
    if (isWanted && !isRefreshing && !isTouched.current && scroller.current?.scrollTop === 0) void list.refresh();
  });
  useEffect(() => {
    if (isWanted && !isRefreshing) renew();
  }, [isWanted, isRefreshing]);
  useEffect(() => {
    const ending = new AbortController();
    const hold = (event: TouchEvent) => {
      isTouched.current = true;
      const end = () => {
        isTouched.current = false;
        renew();
      };
      followFinger(event, { end });
    };
    const options = { passive: true, signal: ending.signal };
    scroller.current!.addEventListener("touchstart", hold, options);
    scroller.current!.addEventListener("scroll", () => renew(), options);
    return () => ending.abort();
  }, [scroller]);
  return null;
});

/**
 * Without the library's `pointer-events` and `visibility`: both are inherited, so each change would restyle all rows. And a list
 * that another page covers while it moves would take no taps afterwards.
 */
export const Rows = ({ style, ...props }: CustomContainerComponentProps) => (
  <div
    {...props}
    className="print:h-auto! print:contain-none! *:print:static! *:print:break-inside-avoid"
    style={{ ...style, pointerEvents: undefined }}
  />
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

/** React's key. */
function keyOf<T>(list: PagedList<T>, row: T, index: number): string | number {
  const key = list.keyOf(row);
  return typeof key === "object" ? index : String(key);
}

const FirstPage = () => (
  <div className="flex h-60 animate-late items-end justify-center" role="status" aria-label="加载中">
    <RefreshSign />
  </div>
);

type More = Pick<PagedList<unknown>, "more" | "message" | "loadMore">;

/** Below the rows: loading, failed, or the end. It must not be the browser's scroll anchor, or new rows would be skipped. */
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

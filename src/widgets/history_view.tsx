import { ArrowDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { Virtualizer } from "virtua";
import type { PagedList } from "@/core/paged_list";
import { Spinner } from "@/core/spinner";
import { FailedLine, FailedList } from "./no_data_widget";
import { Rows } from "./paged_list_view";
import { unitPixels } from "./unit";

export interface HistoryViewProps<T> {
  /** With `newestLast`. */
  list: PagedList<T>;
  /** The user's own messages: the view scrolls down to them. */
  isOwn?: (row: T) => boolean;
  /** The number of unread rows, shown on a button that scrolls down to them. */
  unread?: number;
  /** Called when the newest row comes into view, or leaves it. */
  onEnd?: (isAtEnd: boolean) => void;
  className?: string;
  children: (row: T, index: number) => ReactNode;
}

/** The height of the loading sign above the rows. */
const HEAD = 40;
/** Within this distance of the end, the view follows new rows. */
const NEAR = 40;
/** In milliseconds: by then a new row has been rendered. */
const DRAWN_AFTER = 100;

/**
 * A chat history: a virtual list with the newest row at the bottom, and infinite scroll upwards. At the end it follows new rows;
 * further up it keeps its place. When the keyboard opens, the rows move up with it.
 */
export const HistoryView = observer(
  <T,>({ list, isOwn = () => false, unread = 0, onEnd, className = "", children }: HistoryViewProps<T>) => {
    const { rows, state } = list;
    const scroller = useRef<HTMLDivElement>(null);
    const news = useRef<HTMLParagraphElement>(null);
    const place = useRef({ isAtEnd: true, isPulled: false, top: 0, height: 0, content: 0 }).current;
    const [isAtEnd, setAtEnd] = useState(true);
    // Rows sent before the history has been loaded stand at the bottom, where they will be afterwards.
    const [isLow] = useState(rows.length > 0 && (state === "idle" || list.isRefreshing));
    const before = useRef(rows);
    const hasMoreAbove =
      before.current.length > 0 && rows[0] !== before.current[0] && rows.at(-1) === before.current.at(-1);

    const loadAhead = useEffectEvent(() => {
      const { scrollTop, clientHeight } = scroller.current ?? { scrollTop: 0, clientHeight: 0 };
      if (scrollTop < 1.5 * clientHeight && list.more === "idle") void list.loadMore();
    });
    const toEnd = () => {
      scroller.current!.scrollTop = scroller.current!.scrollHeight;
    };
    /** Called before the rows are shown in their new height. */
    const resized = () => {
      place.content = scroller.current!.scrollHeight;
      if (place.isAtEnd) toEnd();
      requestAnimationFrame(loadAhead); // by then all new rows have been measured
    };

    const stand = useEffectEvent((isThere: boolean) => {
      place.isAtEnd = isThere;
      if (isThere === isAtEnd) return;
      setAtEnd(isThere);
      onEnd?.(isThere);
    });

    /** Reads new rows to screen readers. */
    const tell = useEffectEvent((count: number) => {
      const drawn = [...(scroller.current?.firstElementChild?.lastElementChild?.children ?? [])] as HTMLElement[];
      // biome-ignore lint/performance/useDomNodeTextContent: it keeps the lines apart
      const words = drawn.slice(-count).map(({ innerText }) => innerText);
      if (news.current) news.current.textContent = place.isAtEnd ? words.join("\n") : `${unread}条新消息`;
    });

    useEffect(() => {
      if (state === "idle" && !isLow) void list.refresh();
    }, [list, state, isLow]);

    useLayoutEffect(() => {
      const [old, last] = [before.current.at(-1), rows.at(-1)];
      const isNew = last !== undefined && (old === undefined || list.keyOf(last) !== list.keyOf(old));
      if (isNew && isOwn(last)) stand(true);
      else if (isNew && old !== undefined) {
        const seen = rows.findLastIndex((row) => list.keyOf(row) === list.keyOf(old));
        setTimeout(() => tell(rows.length - 1 - seen), DRAWN_AFTER);
      }
      before.current = rows;
      if (place.isAtEnd) place.isPulled = false;
      resized();
    }, [rows, list, isOwn, place]);

    useLayoutEffect(() => {
      const frame = scroller.current!;
      const observer = new ResizeObserver(() => {
        const lost = place.height - frame.clientHeight;
        place.height = frame.clientHeight;
        if (!place.isAtEnd && lost !== 0) {
          // Near the end the browser has already scrolled by itself.
          const isMoved = frame.scrollTop + frame.clientHeight > frame.scrollHeight - 1;
          frame.scrollTop = (isMoved ? place.top : frame.scrollTop) + lost;
        }
        resized();
      });
      observer.observe(frame);
      return () => observer.disconnect();
    }, [place]);

    const pull = () => {
      place.isPulled = true;
    };
    const follow = () => {
      const { scrollTop, scrollHeight, clientHeight } = scroller.current!;
      if (clientHeight === place.height) place.top = scrollTop;
      // Not when a new row's height has moved the end away.
      const isMeasured = scrollHeight === place.content || place.isPulled;
      if (clientHeight === place.height && isMeasured)
        stand(scrollHeight - scrollTop - clientHeight < NEAR * unitPixels());
      loadAhead();
    };

    const read = () => {
      place.isPulled = false;
      toEnd();
      stand(true);
    };

    return (
      <div className="relative flex min-h-0 flex-1 flex-col">
        <div
          ref={scroller}
          className={`min-h-0 flex-1 scrolls-y ${className}`}
          onScroll={follow}
          onTouchMove={pull}
          onWheel={pull}
        >
          <div className={isLow ? "flex min-h-full flex-col justify-end" : ""}>
            {rows.length > 0 && <Head list={list} />}
            {rows.length > 0 && (
              <Virtualizer
                data={rows}
                scrollRef={scroller}
                startMargin={HEAD * unitPixels()}
                shift={hasMoreAbove}
                bufferSize={800}
                onResize={resized}
                as={Rows}
              >
                {(row, index) => <Row key={String(list.keyOf(row))} row={row} index={index} draw={children} />}
              </Virtualizer>
            )}
            {state === "failed" && <FailedList message={list.message} onRetry={list.refresh} />}
          </div>
        </div>
        <p ref={news} role="status" className="sr-only" />
        {!isAtEnd && unread > 0 && (
          <button
            type="button"
            className="absolute right-14 bottom-14 flex h-34 items-center gap-4 rounded-full bg-white pr-14 pl-10 text-13 text-brand shadow-[0_2px_8px_rgb(0_0_0/0.12)]"
            onClick={read}
          >
            <ArrowDown className="size-16" strokeWidth={1.8} />
            {unread}条新消息
          </button>
        )}
      </div>
    );
  },
);

const Row = observer(
  <T,>({ row, index, draw }: { row: T; index: number; draw: (row: T, index: number) => ReactNode }) => draw(row, index),
);

/** Above the rows; always of the same height, so that nothing jumps. */
const Head = observer(({ list }: { list: Pick<PagedList<unknown>, "more" | "message" | "loadMore"> }) => (
  <div className="flex items-center justify-center" style={{ height: HEAD * unitPixels() }} role="status">
    {list.more === "loading" && (
      <span className="animate-late">
        <Spinner className="size-20 text-ink-faint" />
      </span>
    )}
    {list.more === "failed" && <FailedLine message={list.message} onRetry={list.loadMore} />}
  </div>
));

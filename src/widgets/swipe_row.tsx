import { type ReactNode, useEffect, useRef, useState } from "react";
import { isUnseen } from "./taps/tap";
import { VelmoraDialog } from "./velmora_dialog";
import { VelmoraImage } from "./velmora_image";

export interface SwipeAction {
  title: string;
  /** A bundled image, shown in place of the title. */
  icon?: string;
  /** The background; by default red, or white under an icon. */
  color?: string;
  /**
   * For what is done for good: asked before. Only of a keyboard or a screen reader, which meet the button right behind the row; who
   * has swiped it open has looked for it.
   */
  question?: string;
  onTap: () => void;
}

interface SwipeRowProps {
  /** One to three. */
  actions: readonly SwipeAction[];
  className?: string;
  children: ReactNode;
}

/** Swipe actions: a row that is swiped to the left shows its buttons, until the next tap. By CSS scroll snapping. */
export function SwipeRow({ actions, className = "", children }: SwipeRowProps) {
  const row = useRef<HTMLDivElement>(null);
  const buttons = useRef<HTMLDivElement>(null);
  const [isOpen, setOpen] = useState(false);

  useEffect(() => {
    if (!isOpen) return;
    const endTap = closeWithNextTap(row.current!, buttons.current!);
    const endMoves = stayWhenMoved(row.current!, () => setOpen(false));
    return () => {
      endTap();
      endMoves();
    };
  }, [isOpen]);

  return (
    <div
      ref={row}
      className="no-scrollbar flex snap-x snap-mandatory overflow-x-auto overflow-y-hidden"
      onScroll={({ currentTarget }) => setOpen(currentTarget.scrollLeft > 1)}
    >
      <div className={`w-full shrink-0 snap-start ${isOpen ? "pointer-events-none" : ""} ${className}`}>{children}</div>
      <div
        ref={buttons}
        role="group"
        className="flex shrink-0 snap-end [clip-path:inset(0_0_0_1px)]" // else a sliver can be seen
        onFocus={() => glide(row.current!, true)}
        onBlur={({ currentTarget, relatedTarget }) => {
          if (!currentTarget.contains(relatedTarget)) glide(row.current!, false);
        }}
      >
        {actions.map(({ title, icon, color = icon ? "white" : "var(--color-brand)", question, onTap }) => (
          <button
            key={title}
            type="button"
            aria-label={title}
            className="flex w-80 items-center justify-center text-14 font-medium text-white"
            style={{ background: color }}
            onClick={async ({ currentTarget, nativeEvent }) => {
              const isSure =
                !question || !isUnseen(nativeEvent) || (await VelmoraDialog.showNormalAlert({ content: question }));
              if (!isSure) return;
              currentTarget.blur(); // it is hidden again
              if (row.current) glide(row.current, false);
              onTap();
            }}
          >
            {icon ? <VelmoraImage source={icon} width={24} height={24} /> : title}
          </button>
        ))}
      </div>
    </div>
  );
}

/** Rows that are closing. */
const closing = new WeakSet<Element>();

function glide(row: Element, isOpen: boolean) {
  if (!isOpen) closing.add(row);
  row.scrollTo({ left: isOpen ? row.scrollWidth : 0, behavior: "smooth" });
}

const listOf = (row: Element) => row.parentElement!.closest(".overflow-y-auto, .scrolls-y") ?? row;

/** The browser resets the scroll position of an element that is moved in the document: scrolls it there again. */
function stayWhenMoved(row: Element, onClosed: () => void): () => void {
  closing.delete(row);
  const moves = new MutationObserver((changes) => {
    if (!changes.some(({ removedNodes }) => [...removedNodes].some((gone) => gone.contains(row)))) return;
    if (closing.has(row)) onClosed();
    else row.scrollLeft = row.scrollWidth;
  });
  moves.observe(listOf(row), { childList: true, subtree: true });
  return () => moves.disconnect();
}

/** Closes the row with the next tap, which does nothing else in the list, or when anything is scrolled. */
function closeWithNextTap(row: Element, buttons: Element): () => void {
  const list = listOf(row);
  const ending = new AbortController();
  const options = { capture: true, signal: ending.signal };
  const press = ({ target }: Event) => {
    if (buttons.contains(target as Node)) return;
    if (!row.contains(target as Node)) glide(row, false);
    takeTap((tapped) => {
      glide(row, false);
      return list.contains(tapped);
    });
  };
  const scroll = ({ target }: Event) => {
    if (target !== row && !row.contains(document.activeElement)) glide(row, false);
  };
  addEventListener("pointerdown", press, options);
  addEventListener("scroll", scroll, options);
  return () => ending.abort();
}

/** Gets the next click before all others; true stops it. */
function takeTap(take: (target: Element) => boolean) {
  const ending = new AbortController();
  const options = { capture: true, signal: ending.signal };
  const click = (event: Event) => {
    ending.abort();
    if (!take(event.target as Element)) return;
    event.stopPropagation();
    event.preventDefault();
  };
  addEventListener("click", click, options);
  addEventListener("pointerdown", () => ending.abort(), options);
}

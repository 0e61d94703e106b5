import { type ReactNode, useCallback, useEffect, useRef } from "react";
import { useBackHandler } from "@/core/navigator_hooks";

/** What stands in sight of the closed panel. */
const CLOSED = "calc(126 * var(--spacing) + env(safe-area-inset-bottom, 0px))";

interface PullUpPanelProps {
  /** Names it for a screen reader. */
  label: string;
  /** Opens it without a finger. */
  isCalled?: boolean;
  onClosed?: () => void;
  /** 126 high with the handle: all that stands in sight while the panel is closed. */
  header: ReactNode;
  children: ReactNode;
}

/**
 * A panel that the browser itself scrolls up over the page: it rests closed or open, and a list in it that is at its top
 * hands the finger on to the panel. The back key closes it first.
 */
export function PullUpPanel({ label, isCalled = false, onClosed, header, children }: PullUpPanelProps) {
  const frame = useRef<HTMLDivElement>(null);
  const isOpen = useRef(false);

  useEffect(() => {
    if (isCalled) frame.current!.scrollTo({ top: frame.current!.scrollHeight, behavior: "smooth" });
  }, [isCalled]);

  useBackHandler(
    useCallback(() => {
      if (!isOpen.current) return false;
      frame.current!.scrollTo({ top: 0, behavior: "smooth" });
      return true;
    }, []),
  );

  const follow = () => {
    const { scrollTop, clientHeight } = frame.current!;
    if (scrollTop > clientHeight / 4) isOpen.current = true;
    else if (scrollTop < 1 && clientHeight > 0 && isOpen.current) {
      isOpen.current = false;
      onClosed?.();
    }
  };
  return (
    <div
      ref={frame}
      className="pointer-events-none absolute inset-0 z-20 snap-y snap-mandatory scrolls-y pb-0 print:static"
      onScroll={follow}
    >
      <div className="snap-start print:hidden" style={{ height: `calc(100% - ${CLOSED})` }} />
      <section
        className="pointer-events-auto flex snap-end flex-col overflow-hidden rounded-t-20 bg-white print:block print:h-auto! print:overflow-visible"
        style={{ height: "calc(60 * var(--seen) + 126 * var(--spacing))" }}
        aria-label={label}
      >
        <header className="h-126 shrink-0 print:h-auto">
          <div className="mx-auto mt-8 h-4 w-36 rounded-4 bg-[#E3E3E3]" />
          {header}
        </header>
        {children}
      </section>
    </div>
  );
}

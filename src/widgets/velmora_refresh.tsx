/*
 * Lets the user pull a list down to reload it. `Pull` reads touches on the scroller and moves the
 * content and sign by writing their styles directly, so following the finger needs no React
 * render. A touch first has to prove itself a downward pull at the top of the list; its release
 * then either starts the refresh or glides the content back. `VelmoraRefresh` draws the elements,
 * keeps one `Pull` and attaches it once they exist, and only when there is something to refresh.
 */
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { asset } from "@/assets";
import { followFinger, type Place } from "@/core/gestures";
import { taskFeedback } from "@/core/task";
import { unitPixels } from "./unit";

/** A pull beyond this refreshes. */
const TRIGGER = 60;
const GLIDE = "300ms cubic-bezier(0.2, 0.8, 0.3, 1)";

interface Parts {
  scroller: HTMLElement;
  /** What moves with the finger. */
  content: HTMLElement;
  sign: HTMLElement;
}

/** The pull-to-refresh gesture. */
class Pull {
  private parts!: Parts;
  /**
   * In design units, not pixels. It holds the target of the last `place`, so during a glide it is
   * ahead of what is on screen.
   */
  private offset = 0;
  private isRefreshing = false;
  private last: Place = { x: 0, y: 0, time: 0 };
  /**
   * Undecided until the first move. "sideways" lasts until the next touch, "list" may still become
   * "pull", and "pull" holds until the finger is gone.
   */
  private direction: "open" | "sideways" | "list" | "pull" = "open";
  private letGo = () => {};

  attach(parts: Parts, onRefresh: () => Promise<unknown>): () => void {
    this.parts = parts;
    this.hideSign(); // a hidden list ends its animations
    const ending = new AbortController();
    // Passive listeners can't prevent scrolling, so only the touchmove one gives that up. The
    // shared signal lets one abort remove all three.
    const listen = (type: string, listener: (event: TouchEvent) => void, passive = true) =>
      parts.scroller.addEventListener(type, listener as EventListener, { passive, signal: ending.signal });
    listen("touchstart", (event) => {
      this.letGo(); // not while zoomed
      if (event.touches.length > 1 || visualViewport!.scale > 1) return;
      const { clientX: x, clientY: y } = event.touches[0]!;
      this.last = { x, y, time: 0 };
      this.direction = "open";
      // A touch that ends without being lifted passes null, so the content glides back and nothing
      // is refreshed.
      this.letGo = followFinger(event, { move: this.move, end: (lifted) => this.end(lifted ? onRefresh : null) });
    });
    // Keeps the browser from scrolling.
    listen("touchmove", (event) => this.direction === "pull" && event.cancelable && event.preventDefault(), false);
    listen("transitionend", this.hideSign);
    return () => ending.abort();
  }

  private end(onRefresh: (() => Promise<unknown>) | null) {
    if (this.direction !== "pull") return;
    // Reset before `refresh` starts: there, "pull" has to mean that a new pull began while it was
    // waiting.
    this.direction = "open";
    if (onRefresh && this.offset >= TRIGGER && !this.isRefreshing) void this.refresh(onRefresh);
    else this.place(this.isRefreshing ? TRIGGER : 0, GLIDE);
  }

  private async refresh(onRefresh: () => Promise<unknown>) {
    this.isRefreshing = true;
    this.place(TRIGGER, GLIDE);
    try {
      await onRefresh();
    } catch (error) {
      // A failure is reported and swallowed here, so the steps below still run and the content
      // doesn't stay down.
      taskFeedback.failed(error);
    }
    this.isRefreshing = false;
    this.showSign(false);
    // A finger is holding the content; `end` will place it.
    if (this.direction === "pull") return;
    // Unless the user has scrolled on meanwhile.
    const { scroller } = this.parts;
    // Dropping the shift moves the content up, and scrolling back by as much cancels that, so the
    // rows in view stay put. With 1 px units, a scrollTop of 200 becomes 140.
    if (scroller.scrollTop >= TRIGGER * unitPixels()) {
      scroller.scrollTop -= TRIGGER * unitPixels();
      this.place(0);
    } else this.place(0, GLIDE);
  }

  private readonly move = (place: Place) => {
    const [right, down] = [place.x - this.last.x, place.y - this.last.y];
    if (this.direction === "open") this.direction = Math.abs(right) > Math.abs(down) ? "sideways" : "list";
    if (this.direction === "sideways") return;
    // Updated even while the list scrolls, so a pull that begins midway counts only the latest
    // step and doesn't jump by the whole distance.
    this.last = place;
    const { scroller } = this.parts;
    if (this.direction === "list") {
      if (scroller.scrollTop > 0 || down <= 0) return;
      this.direction = "pull";
      if (!this.isRefreshing) this.showSign(true);
      // Starts from where the content is seen, which may be halfway through a glide. `m42` is the
      // vertical shift in pixels, 0 without a transform.
      this.offset = new DOMMatrix(getComputedStyle(this.parts.content).transform).m42 / unitPixels();
    }
    // The further it is pulled, the less it follows. In a scroller 600 units high, at offset 60,
    // stretch is 0.1, so 10 units of finger give 10 * 0.875 * 0.81, about 7.
    const stretch = this.offset / (scroller.clientHeight / unitPixels());
    const next = this.offset + (down / unitPixels()) * 0.875 * (1 - stretch) ** 2;
    // Pushed back up beyond the start: scrolls the list.
    if (next < 0) scroller.scrollTop -= next * unitPixels();
    this.place(Math.max(0, next));
  };

  /** Hidden when not needed, as the animation costs time. */
  private showSign(isSeen: boolean) {
    this.parts.sign.style.visibility = isSeen ? "visible" : "hidden";
  }

  /**
   * Runs at the end of any transition inside the scroller, hence the check that the content is
   * really at rest.
   */
  private readonly hideSign = () => {
    if (this.offset === 0 && !this.isRefreshing) this.showSign(false);
  };

  private place(offset: number, glide = "none") {
    const { content, sign } = this.parts;
    this.offset = offset;
    const shift = (element: HTMLElement, by: number) => {
      element.style.transition = glide === "none" ? glide : `transform ${glide}`;
      element.style.transform = by === 0 ? "" : `translateY(${by * unitPixels()}px)`;
    };
    shift(content, offset);
    // The sign already moves with the content. Past 48 it is raised by half the excess: at 60 by
    // 6, so it has come down 54.
    shift(sign, -Math.max(offset - 48, 0) / 2);
  }
}

/** The animated loading sign of lists. */
export const RefreshSign = () => <img src={asset("assets/images/gif_loading_header.gif")} alt="" className="size-50" />;

interface RefreshProps {
  /** Without it there is no pull-to-refresh. */
  onRefresh?: () => Promise<unknown>;
  scroller?: RefObject<HTMLDivElement | null>;
  onScroll?: () => void;
  className?: string;
  children: ReactNode;
}

/** A scroll area with pull-to-refresh, which fills its column. */
export function VelmoraRefresh({ onRefresh, scroller, onScroll, className = "", children }: RefreshProps) {
  const own = useRef<HTMLDivElement>(null);
  const area = scroller ?? own;
  const content = useRef<HTMLDivElement>(null);
  const sign = useRef<HTMLDivElement>(null);
  const [pull] = useState(() => new Pull());
  // Calls the latest `onRefresh`, so a new callback on each render doesn't attach the gesture
  // again.
  const refresh = useEffectEvent(async () => onRefresh?.());
  const canRefresh = !!onRefresh;

  useEffect(() => {
    if (!canRefresh) return;
    const parts = { scroller: area.current!, content: content.current!, sign: sign.current! };
    return pull.attach(parts, () => refresh());
  }, [area, pull, canRefresh]);

  return (
    <div
      ref={area}
      className={`no-scrollbar relative min-h-0 flex-1 overflow-y-auto ${canRefresh ? "overscroll-y-none" : ""} ${className}`}
      onScroll={onScroll}
    >
      <div ref={content} className="relative min-h-full pb-(--foot)">
        <div ref={sign} className="pointer-events-none invisible absolute inset-x-0 bottom-full flex justify-center">
          {canRefresh && <RefreshSign />}
        </div>
        {children}
      </div>
    </div>
  );
}

import { followFinger, type Place } from "@/core/gestures";
import { unitPixels } from "@/widgets/unit";

/** A row is lifted by its handle at once, anywhere else by a press that rests for so long. */
const LONG_PRESS = 350;
/** Whoever moves further before means to scroll. */
const REST = 8;
/** So near to its edge the list scrolls under the finger. */
const EDGE = 70;

interface Listener {
  /** The row is up, and so many places from its own. */
  moved: (by: number) => void;
  /** It has been put down there, or has slipped from the finger. */
  dropped: (by: number | null) => void;
}

/** A press on a row. */
interface Press extends Pick<PointerEvent, "pointerId" | "clientX" | "clientY" | "target"> {
  currentTarget: HTMLElement;
}

/** One press on a row of a list whose rows are all of one height, from the finger's coming to its going. */
export class RowDrag {
  isLifted = false;
  private by = 0;
  private y: number;
  private frame = 0;
  private readonly row: HTMLElement;
  private readonly scroller: Element;
  private readonly startScroll: number;
  private readonly timer: ReturnType<typeof setTimeout> | undefined;
  private readonly letGo: () => void;

  constructor(
    private readonly start: Press,
    private readonly on: Listener,
  ) {
    this.y = start.clientY;
    this.row = start.currentTarget;
    this.scroller = this.row.closest("main")!;
    this.startScroll = this.scroller.scrollTop;
    if ((start.target as Element).closest("[data-handle]")) this.lift();
    else this.timer = setTimeout(this.lift, LONG_PRESS);
    this.letGo = followFinger(start, { move: this.move, end: (lifted) => this.end(lifted !== null) });
  }

  private readonly lift = () => {
    this.isLifted = true;
    this.on.moved(0);
    this.scroll();
  };

  private readonly move = ({ x, y }: Place) => {
    this.y = y;
    if (this.isLifted) this.follow();
    else if (Math.hypot(x - this.start.clientX, y - this.start.clientY) > REST) this.letGo();
  };

  private end(isMeant: boolean) {
    clearTimeout(this.timer);
    cancelAnimationFrame(this.frame);
    if (this.isLifted) this.on.dropped(isMeant ? this.by : null);
    this.isLifted = false;
  }

  private follow() {
    const rows = [...this.row.parentElement!.children];
    const height = this.row.offsetHeight;
    const above = rows.indexOf(this.row);
    const below = rows.length - 1 - above;
    const moved = this.y - this.start.clientY + this.scroller.scrollTop - this.startScroll;
    const offset = Math.min(below * height, Math.max(-above * height, moved));
    this.row.style.transform = `translateY(${offset}px)`;
    const by = Math.round(offset / height);
    if (by === this.by) return;
    this.by = by;
    this.on.moved(by);
  }

  private readonly scroll = () => {
    const { top, bottom } = this.scroller.getBoundingClientRect();
    const edge = EDGE * unitPixels();
    const beyond = Math.min(0, this.y - top - edge) + Math.max(0, this.y - bottom + edge);
    if (beyond !== 0) {
      this.scroller.scrollTop += Math.round(beyond / 6);
      this.follow();
    }
    this.frame = requestAnimationFrame(this.scroll);
  };
}

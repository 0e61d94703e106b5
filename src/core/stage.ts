import { makeAutoObservable, observableRef, observe } from "mobx";
import { keepFocus } from "./focus";
import type { Layer } from "./layer";
import type { Navigator } from "./navigator";

/** The places of a page: filling the screen, out of sight, and half way aside below the page that covers it. */
const HERE = "none";
const AWAY = "translateX(100%)";
/** Whole pixels: the browser draws the page here, and would keep it blurred where it comes to rest. */
const ASIDE = -90;
const aside = (share = 1) => `translateX(${ASIDE * share}px)`;

/** A tap so soon after something has come to the top is the second half of the one that brought it there. */
export const DOUBLE_TAP = 500;

/** What the frame around a layer is given. */
export interface FrameProps {
  layer: Layer;
  stage: Stage;
}

/** What is to be seen of the stack: its layers, and those that are still on their way out. */
export class Stage {
  shown: readonly Layer[] = [];
  /** Pages that have arrived and fill the screen: what lies below them is hidden. */
  private resting: readonly Layer[] = [];
  /** What has just been opened. */
  private fresh: Layer | null = null;
  private top: Layer | undefined;
  /** The phone itself has slid this one away. */
  private gone: Layer | undefined;
  private since = Number.NEGATIVE_INFINITY;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly frames = new Map<Layer, HTMLElement>();
  /** What had the focus of a page when another one came over it. */
  private readonly leftAt = new WeakMap<Layer, ReturnType<typeof keepFocus>>();

  constructor(readonly navigator: Navigator) {
    makeAutoObservable<this, "resting" | "fresh" | "top" | "gone" | "since" | "timer" | "frames" | "leftAt">(this, {
      shown: observableRef,
      resting: observableRef,
      fresh: observableRef,
      top: false,
      gone: false,
      since: false,
      timer: false,
      frames: false,
      leftAt: false,
      navigator: false,
    });
    this.shown = navigator.layers;
  }

  follow() {
    this.take();
    return observe(this.navigator, "layers", () => this.take());
  }

  isHidden(layer: Layer): boolean {
    return this.resting.some((above) => above.id > layer.id);
  }

  /**
   * How high the shield lies that keeps fingers off: below the topmost layer, and above all while one is still leaving.
   * Nothing is said to the layers below, which the browser would style anew before the one on top can move.
   */
  get shield(): number {
    const last = this.shown.at(-1);
    return last ? last.id + Number(last !== this.navigator.top) : 0;
  }

  /** On a layer that has just been opened a finger finds only what scrolls. */
  touch(layer: Layer): string {
    return !layer.isKnown && (this.fresh === layer || !this.frames.has(layer)) ? "takes-no-taps" : "";
  }

  /** By the time at which the finger came down: on a busy machine it is told of much later. */
  isDoubleTap({ timeStamp }: { timeStamp: number }): boolean {
    return timeStamp - this.since < DOUBLE_TAP;
  }

  /** A closed page goes by itself, unless another one is coming over it. */
  isLeaving(layer: Layer): boolean {
    return !layer.isOpen && !this.navigator.layers.some((above) => above.kind === "page" && above.id > layer.id);
  }

  /** Called when a layer is first drawn; returns what forgets it. */
  hold(layer: Layer, frame: HTMLElement) {
    this.frames.set(layer, frame);
    if (this.navigator.top === layer) this.arrive(layer);
    return () => void this.frames.delete(layer);
  }

  enter(layer: Layer) {
    const frame = this.frames.get(layer)!;
    const below = this.below(layer);
    if (below) this.leftAt.set(below, keepFocus());
    if (!below || this.isHidden(layer)) {
      this.rest(layer);
    } else if (this.navigator.layers[0] === layer) {
      frame.animate({ opacity: [0, 1] }, timing(220)).onfinish = () => this.rest(layer);
    } else {
      frame.style.transform = AWAY;
      this.settle(layer);
    }
  }

  /** The phone's own back key or gesture. */
  goBack({ hasUAVisualTransition }: PopStateEvent): boolean {
    const { top } = this.navigator;
    const hasDone = this.navigator.back();
    if (hasUAVisualTransition && !top?.isOpen) this.gone = top;
    return hasDone;
  }

  leave(layer: Layer) {
    this.lift(layer);
    const below = this.below(layer);
    if (layer === this.gone && below) {
      place(this.frames.get(below)!, HERE);
      this.rest(below);
      return this.drop(layer);
    }
    if (below) slide(this.frames.get(below)!, HERE, () => this.rest(below));
    slide(this.frames.get(layer)!, AWAY, () => this.drop(layer));
  }

  /** Holds a page under the finger: 0 is its place, 1 out of sight. */
  drag(layer: Layer, share: number) {
    this.lift(layer);
    place(this.frames.get(layer)!, `translateX(${100 * share}%)`);
    const below = this.below(layer);
    if (below) place(this.frames.get(below)!, aside(1 - share));
  }

  /** Slides a page to its place, over the one below. */
  settle(layer: Layer) {
    slide(this.frames.get(layer)!, HERE, () => this.rest(layer));
    const below = this.below(layer);
    if (below) slide(this.frames.get(below)!, aside());
  }

  drop(layer: Layer) {
    this.shown = this.shown.filter((other) => other !== layer);
    this.resting = this.resting.filter((other) => other !== layer);
  }

  /** The time counts from when it can be seen: a busy machine draws it late. */
  private arrive(layer: Layer) {
    this.fresh = layer;
    this.since = Number.POSITIVE_INFINITY;
    clearTimeout(this.timer);
    const count = () => {
      if (this.fresh !== layer) return;
      this.since = performance.now();
      clearTimeout(this.timer);
      this.timer = setTimeout(() => {
        this.fresh = null;
      }, DOUBLE_TAP);
    };
    requestAnimationFrame(() => requestAnimationFrame(count));
  }

  private rest(layer: Layer) {
    this.resting = [...this.resting, layer];
    this.take();
    if (this.navigator.page === layer) this.focus(layer);
  }

  /**
   * For keys and screen readers: a page that has arrived has the focus, and its title's name. One that is back has the focus
   * where it was, in a sheet over it perhaps.
   */
  private focus(page: Layer) {
    const title = this.frames.get(page)?.querySelector("h1");
    if (title) title.id = page.titleId;
    const frame = this.frames.get(this.navigator.top!);
    if (!frame || frame.contains(document.activeElement)) return;
    const before = this.leftAt.get(page);
    if (before?.element && frame.contains(before.element)) before.giveBack();
    else frame.focus({ preventScroll: true });
  }

  private lift(layer: Layer) {
    if (this.resting.includes(layer)) this.resting = this.resting.filter((other) => other !== layer);
  }

  /** The page that comes to sight when this one moves. */
  private below(layer: Layer): Layer | undefined {
    return this.shown.findLast(
      (other) => other.kind === "page" && other.id < layer.id && this.frames.has(other) && !this.isLeaving(other),
    );
  }

  /** A closed layer stays to be seen leaving, if it was to be seen at all. */
  private take() {
    const open = this.navigator.layers;
    const { top } = this.navigator;
    // What comes to sight again is known, and the next tap on it is meant: the shield alone keeps a double tap off.
    if (top && top !== this.top && this.frames.has(top)) this.since = performance.now();
    this.top = top;
    const leaving = this.shown.filter(
      (layer) => !open.includes(layer) && this.frames.has(layer) && !this.isHidden(layer),
    );
    this.shown = [...open, ...leaving].sort((a, b) => a.id - b.id);
    this.resting = this.resting.filter((layer) => this.shown.includes(layer));
  }
}

/** A movement begins one frame on: a first picture at its very start would show nothing new, and cost a slow phone 50 ms. */
const FRAME = 16;

export const timing = (duration: number) => ({
  delay: -FRAME,
  duration: matchMedia("(prefers-reduced-motion: reduce)").matches ? 1 : duration,
  easing: "cubic-bezier(0.32, 0.72, 0, 1)",
});

/** What moves right now: only the browser knows where it is. */
const moving = new WeakMap<HTMLElement, Animation>();

function place(frame: HTMLElement, where: string) {
  moving.get(frame)?.cancel();
  moving.delete(frame);
  frame.style.transform = where;
}

/** Moves a frame from wherever it is. Only its transform changes, which costs the browser no layout. */
function slide(frame: HTMLElement, to: string, onArrived?: () => void) {
  const from = moving.has(frame) ? getComputedStyle(frame).transform : frame.style.transform || HERE;
  place(frame, to);
  const animation = frame.animate({ transform: [from, to] }, timing(320));
  moving.set(frame, animation);
  animation.onfinish = () => {
    moving.delete(frame);
    onArrived?.();
  };
}

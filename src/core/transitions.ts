import { makeAutoObservable, observableRef, observe } from "mobx";
import { keepFocus } from "./focus";
import type { Layer } from "./layer";
import type { Navigator } from "./navigator";
import { place, slide, timing } from "./slide";
import { TapGuard } from "./tap_guard";

const IN_PLACE = "none";
const OFF_SCREEN = "translateX(100%)";
/** A page moves this far aside below the one that covers it (parallax). Whole pixels: anything else stays blurred. */
const ASIDE = -90;
const aside = (share = 1) => `translateX(${ASIDE * share}px)`;

/** What the frame around a layer is given. */
export interface FrameProps {
  layer: Layer;
  transitions: Transitions;
}

/** Page transitions: which layers are drawn, how pages slide in and out, and where the keyboard focus goes. */
export class Transitions {
  /** The open layers, and closed ones until they have slid away. */
  drawn: readonly Layer[] = [];
  readonly taps = new TapGuard();
  /** Pages that have arrived and fill the screen: what lies below them is hidden. */
  private covering: readonly Layer[] = [];
  /** The phone's own back gesture has already slid this one away. */
  #swipedAway: Layer | undefined;
  readonly #frames = new Map<Layer, HTMLElement>();
  /** What had the focus of a page when another one opened over it. */
  readonly #focused = new WeakMap<Layer, ReturnType<typeof keepFocus>>();

  constructor(readonly navigator: Navigator) {
    makeAutoObservable<this, "covering">(this, {
      drawn: observableRef,
      covering: observableRef,
      taps: false,
      navigator: false,
    });
    this.drawn = navigator.layers;
  }

  /** Follows the stack; returns what ends that. */
  follow() {
    this.update();
    return observe(this.navigator, "layers", () => this.update());
  }

  isHidden(layer: Layer): boolean {
    return this.covering.some((above) => above.id > layer.id);
  }

  /**
   * The z-index of the shield that keeps taps off what is not on top; it covers everything while a layer is leaving. Setting
   * `inert` on the layers below would cost a style pass before the top one can move.
   */
  get shield(): number {
    const last = this.drawn.at(-1);
    return last ? last.id + Number(last !== this.navigator.top) : 0;
  }

  /** A layer that has just been opened can be scrolled, but not tapped. */
  tapClass(layer: Layer): string {
    return !layer.isKnown && (this.taps.fresh === layer || !this.#frames.has(layer)) ? "takes-no-taps" : "";
  }

  /** A closed page slides away, unless another one is coming over it. */
  isLeaving(layer: Layer): boolean {
    return !layer.isOpen && !this.navigator.layers.some((above) => above.kind === "page" && above.id > layer.id);
  }

  /** For a layer that is first drawn; returns what forgets its element. */
  addFrame(layer: Layer, frame: HTMLElement) {
    this.#frames.set(layer, frame);
    if (this.navigator.top === layer) this.taps.opened(layer);
    return () => void this.#frames.delete(layer);
  }

  enter(layer: Layer) {
    const frame = this.#frames.get(layer)!;
    const below = this.pageBelow(layer);
    if (below) this.#focused.set(below, keepFocus());
    if (!below || this.isHidden(layer)) {
      this.arrive(layer);
    } else if (this.navigator.layers[0] === layer) {
      frame.animate({ opacity: [0, 1] }, timing(220)).onfinish = () => this.arrive(layer);
    } else {
      frame.style.transform = OFF_SCREEN;
      this.slideIn(layer);
    }
  }

  /** The browser's or phone's own back button or gesture. */
  goBack({ hasUAVisualTransition }: PopStateEvent): boolean {
    const { top } = this.navigator;
    const hasDone = this.navigator.back();
    if (hasUAVisualTransition && !top?.isOpen) this.#swipedAway = top;
    return hasDone;
  }

  leave(layer: Layer) {
    this.uncover(layer);
    const below = this.pageBelow(layer);
    if (layer === this.#swipedAway && below) {
      place(this.#frames.get(below)!, IN_PLACE);
      this.arrive(below);
      return this.remove(layer);
    }
    if (below) slide(this.#frames.get(below)!, IN_PLACE, () => this.arrive(below));
    slide(this.#frames.get(layer)!, OFF_SCREEN, () => this.remove(layer));
  }

  /** Holds a page under the finger: 0 is its place, 1 off the screen. */
  drag(layer: Layer, share: number) {
    this.uncover(layer);
    place(this.#frames.get(layer)!, `translateX(${100 * share}%)`);
    const below = this.pageBelow(layer);
    if (below) place(this.#frames.get(below)!, aside(1 - share));
  }

  slideIn(layer: Layer) {
    slide(this.#frames.get(layer)!, IN_PLACE, () => this.arrive(layer));
    const below = this.pageBelow(layer);
    if (below) slide(this.#frames.get(below)!, aside());
  }

  /** A closed layer has left the screen. */
  remove(layer: Layer) {
    this.drawn = this.drawn.filter((other) => other !== layer);
    this.uncover(layer);
  }

  private arrive(layer: Layer) {
    this.covering = [...this.covering, layer];
    this.update();
    if (this.navigator.page === layer) this.focus(layer);
  }

  /** For keyboards and screen readers: a new page takes the focus; one that is back gives it to what had it before. */
  private focus(page: Layer) {
    const title = this.#frames.get(page)?.querySelector("h1");
    if (title) title.id = page.titleId;
    const frame = this.#frames.get(this.navigator.top!); // perhaps a sheet over the page
    if (!frame || frame.contains(document.activeElement)) return;
    const before = this.#focused.get(page);
    if (before?.element && frame.contains(before.element)) before.giveBack();
    else frame.focus({ preventScroll: true });
  }

  /** The page begins to move: what lies below it can be seen. */
  private uncover(layer: Layer) {
    if (this.covering.includes(layer)) this.covering = this.covering.filter((other) => other !== layer);
  }

  private pageBelow(layer: Layer): Layer | undefined {
    return this.drawn.findLast(
      (other) => other.kind === "page" && other.id < layer.id && this.#frames.has(other) && !this.isLeaving(other),
    );
  }

  /** Takes over the stack. A closed layer stays until it has slid away, if it could be seen at all. */
  private update() {
    const open = this.navigator.layers;
    const leaving = this.drawn.filter(
      (layer) => !open.includes(layer) && this.#frames.has(layer) && !this.isHidden(layer),
    );
    this.drawn = [...open, ...leaving].sort((a, b) => a.id - b.id);
    this.covering = this.covering.filter((layer) => this.drawn.includes(layer));
  }
}

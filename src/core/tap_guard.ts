import { makeAutoObservable, observableRef } from "mobx";
import type { Layer } from "./layer";

/** In milliseconds and pixels: two taps that are no further apart can be a double tap. */
export const DOUBLE_TAP = 500;
const SAME_PLACE = 24;

/** In milliseconds: so long after a tap the user still waits for what it opens. */
const AWAITED = 1000;
/** In milliseconds: by then that has been noticed, and stands where it is going to be tapped. */
const NOTICED = 150;

/** The last tap on a button, where the second half of a double tap would fall. */
export const lastTap = { time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };

/** By when the finger came down: a busy phone reports it much later. */
export const isDoubleTap = ({ timeStamp, x, y }: MouseEvent) =>
  timeStamp - lastTap.time < DOUBLE_TAP && Math.hypot(x - lastTap.x, y - lastTap.y) < SAME_PLACE;

/** Keeps taps off what has just opened: they were meant for what lay there before. */
export class TapGuard {
  /** Has just been opened, and takes no taps yet. */
  fresh: Layer | null = null;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable(this, { fresh: observableRef });
  }

  /**
   * The time counts from the frame in which the layer can be seen, which is late on a busy phone. One that comes by itself takes
   * no taps for as long as a double tap may last.
   */
  opened(layer: Layer) {
    this.fresh = layer;
    clearTimeout(this.#timer);
    const start = () => {
      if (this.fresh !== layer) return;
      const isAwaited = performance.now() - lastTap.time < AWAITED;
      clearTimeout(this.#timer);
      this.#timer = setTimeout(
        () => {
          this.fresh = null;
        },
        isAwaited ? NOTICED : DOUBLE_TAP,
      );
    };
    requestAnimationFrame(() => requestAnimationFrame(start));
  }
}

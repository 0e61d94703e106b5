import { makeAutoObservable, observableRef } from "mobx";
import type { Layer } from "./layer";

/** In milliseconds: a tap so soon after something has opened is the second half of a double tap. */
export const DOUBLE_TAP = 500;

/** Keeps the second half of a double tap off what the first half has opened. */
export class TapGuard {
  /** Has just been opened, and takes no taps yet. */
  fresh: Layer | null = null;
  #since = Number.NEGATIVE_INFINITY;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable(this, { fresh: observableRef });
  }

  /** The time counts from the frame in which the layer can be seen, which is late on a busy phone. */
  opened(layer: Layer) {
    this.fresh = layer;
    this.#since = Number.POSITIVE_INFINITY;
    clearTimeout(this.#timer);
    const start = () => {
      if (this.fresh !== layer) return;
      this.#since = performance.now();
      clearTimeout(this.#timer);
      this.#timer = setTimeout(() => {
        this.fresh = null;
      }, DOUBLE_TAP);
    };
    requestAnimationFrame(() => requestAnimationFrame(start));
  }

  /** The user knows a layer that is back on top: it takes taps at once, but for the rest of a double tap. */
  uncovered() {
    this.#since = performance.now();
  }

  /** By when the finger came down: a busy phone reports it much later. */
  isDoubleTap({ timeStamp }: { timeStamp: number }): boolean {
    return timeStamp - this.#since < DOUBLE_TAP;
  }
}

import { followFinger } from "@/core/gestures";

/**
 * One drag does two things: the browser scrolls the strip, and `onPass` is told which place of it is under the finger. Where
 * the strip goes no further, the finger goes on alone, and the tabs around stay; a strip that was thrown passes below the
 * place where the finger left it. A finger that goes up or down scrolls the page and passes nothing.
 */
export function passPoints(strip: HTMLElement, onPass: (left: number) => void): () => void {
  const ending = new AbortController();
  let start = { x: 0, y: 0 };
  /** Open until the finger moves. */
  let isSideways: boolean | null = null;
  /** Where the finger has left a strip that may still be running. */
  let lifted: number | null = null;
  let letGo = () => {};

  const listen = (type: string, listener: (event: TouchEvent) => void, passive = true) =>
    strip.addEventListener(type, listener as EventListener, { passive, signal: ending.signal });

  const pass = (x: number) => {
    const { left, right } = strip.getBoundingClientRect();
    onPass(Math.max(left, Math.min(x, right - 1)) - left + strip.scrollLeft);
  };

  listen("touchstart", (event) => {
    letGo();
    lifted = null;
    if (event.touches.length > 1) return;
    start = { x: event.touches[0]!.clientX, y: event.touches[0]!.clientY };
    letGo = followFinger(event, {
      move: ({ x, y }) => {
        isSideways ??= Math.abs(x - start.x) > Math.abs(y - start.y);
        if (isSideways) pass(x);
      },
      end: (place) => {
        if (isSideways && place) lifted = place.x;
        isSideways = null;
      },
    });
  });
  const stay = (event: TouchEvent) => {
    const { scrollLeft, clientWidth, scrollWidth } = strip;
    const isToTheRight = event.touches[0]!.clientX > start.x;
    const isAtEnd = isToTheRight ? scrollLeft <= 0 : scrollLeft + clientWidth >= scrollWidth - 1;
    if (isSideways && isAtEnd && event.cancelable) event.preventDefault();
  };
  listen("touchmove", stay, false);
  listen("scroll", () => {
    if (lifted !== null) pass(lifted);
  });
  return () => ending.abort();
}

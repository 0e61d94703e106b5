/**
 * One drag does two things: the browser scrolls the strip, and `onPass` is told which place of it is under the finger. Where
 * the strip goes no further, the finger goes on alone, and the tabs around stay; a strip that was thrown passes below the
 * place where the finger left it. A finger that goes up or down scrolls the page and passes nothing.
 */
export function followFinger(strip: HTMLElement, onPass: (left: number) => void): () => void {
  const ending = new AbortController();
  let start = { x: 0, y: 0 };
  let direction: "open" | "sideways" | "page" = "open";
  /** Where the finger has left a strip that may still be running. */
  let lifted: number | null = null;

  const listen = (type: string, listener: (event: TouchEvent) => void, passive = true) =>
    strip.addEventListener(type, listener as EventListener, { passive, signal: ending.signal });

  const pass = (x: number) => {
    const { left, right } = strip.getBoundingClientRect();
    onPass(Math.max(left, Math.min(x, right - 1)) - left + strip.scrollLeft);
  };

  listen("touchstart", ({ touches }) => {
    start = { x: touches[0]!.clientX, y: touches[0]!.clientY };
    direction = touches.length > 1 ? "page" : "open";
    lifted = null;
  });
  const move = (event: TouchEvent) => {
    const { clientX: x, clientY: y } = event.touches[0]!;
    if (direction === "open") direction = Math.abs(x - start.x) > Math.abs(y - start.y) ? "sideways" : "page";
    if (direction === "page") return;
    const { scrollLeft, clientWidth, scrollWidth } = strip;
    const isAtEnd = x > start.x ? scrollLeft <= 0 : scrollLeft + clientWidth >= scrollWidth - 1;
    if (isAtEnd && event.cancelable) event.preventDefault();
    pass(x);
  };
  listen("touchmove", move, false);
  listen("touchend", ({ changedTouches }) => {
    if (direction === "sideways") lifted = changedTouches[0]!.clientX;
  });
  listen("scroll", () => {
    if (lifted !== null) pass(lifted);
  });
  return () => ending.abort();
}

/**
 * One drag does two things: the browser scrolls the strip along with the finger, and `onPass` is told over which place of it
 * the finger is. Where the strip goes no further, the finger goes on alone; the tabs around it stay. A finger that goes up or
 * down scrolls the page and passes nothing.
 */
export function followFinger(strip: HTMLElement, onPass: (left: number) => void): () => void {
  const ending = new AbortController();
  let start = { x: 0, y: 0 };
  let direction: "open" | "sideways" | "page" = "open";

  const press = ({ touches }: TouchEvent) => {
    start = { x: touches[0]!.clientX, y: touches[0]!.clientY };
    direction = touches.length > 1 ? "page" : "open";
  };
  const move = (event: TouchEvent) => {
    const { clientX: x, clientY: y } = event.touches[0]!;
    if (direction === "open") direction = Math.abs(x - start.x) > Math.abs(y - start.y) ? "sideways" : "page";
    if (direction === "page") return;
    const { scrollLeft, clientWidth, scrollWidth } = strip;
    const isAtEnd = x > start.x ? scrollLeft <= 0 : scrollLeft + clientWidth >= scrollWidth - 1;
    if (isAtEnd && event.cancelable) event.preventDefault();
    onPass(x - strip.getBoundingClientRect().left + scrollLeft);
  };

  strip.addEventListener("touchstart", press, { passive: true, signal: ending.signal });
  strip.addEventListener("touchmove", move, { passive: false, signal: ending.signal });
  return () => ending.abort();
}

/** Animations start one frame in: the first frame would show nothing new, and costs a slow phone 50 ms. */
const FRAME = 16;

export const timing = (duration: number) => ({
  delay: -FRAME,
  duration: matchMedia("(prefers-reduced-motion: reduce)").matches ? 1 : duration,
  easing: "cubic-bezier(0.32, 0.72, 0, 1)",
});

const running = new WeakMap<HTMLElement, Animation>();

/** Puts an element somewhere at once, and stops its animation. */
export function place(element: HTMLElement, transform: string) {
  running.get(element)?.cancel();
  running.delete(element);
  element.style.transform = transform;
}

/** Animates an element from wherever it is right now. Only `transform` changes, which needs no layout. */
export function slide(element: HTMLElement, to: string, onArrived?: () => void) {
  const from = running.has(element) ? getComputedStyle(element).transform : element.style.transform || "none";
  place(element, to);
  const animation = element.animate({ transform: [from, to] }, timing(320));
  running.set(element, animation);
  animation.onfinish = () => {
    running.delete(element);
    onArrived?.();
  };
}

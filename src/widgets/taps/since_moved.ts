/**
 * Call it on each scroll event. The result tells for how many milliseconds the list has rested; negative while it may still move,
 * as scroll events come at most once a frame.
 */
export function sinceMoved(): () => number {
  let rest = Number.POSITIVE_INFINITY;
  const nextFrame = () => {
    rest = performance.now();
  };
  requestAnimationFrame(() => requestAnimationFrame(nextFrame));
  return () => performance.now() - rest;
}

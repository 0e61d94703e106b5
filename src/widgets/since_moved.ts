/**
 * Called with each scroll event: for how many milliseconds the list has rested since, less than none while it may still move.
 * A busy phone tells of a move only once a frame, however long that takes.
 */
export function sinceMoved(): () => number {
  let rest = Number.POSITIVE_INFINITY;
  const nextFrame = () => {
    rest = performance.now();
  };
  requestAnimationFrame(() => requestAnimationFrame(nextFrame));
  return () => performance.now() - rest;
}

/** In pixels of the window, and milliseconds. */
export interface Place {
  x: number;
  y: number;
  time: number;
}

interface Gesture {
  move?: (place: Place) => void;
  /** Called once: with the place where the finger was lifted, or null when the gesture was cancelled. */
  end?: (lifted: Place | null) => void;
}

/** A `pointerdown`; or a `touchstart` where the element can scroll, since browsers then end the pointer events. */
type Press = Pick<PointerEvent, "pointerId" | "target" | "currentTarget"> | TouchEvent;

const running = new Set<() => void>();

/** For a new page under the fingers. */
export function cancelGestures() {
  for (const cancel of [...running]) cancel();
}

/**
 * For drags and swipes (as pointer capture): follows a finger until it is lifted. The gesture is cancelled when the phone takes
 * over (a call), another layer opens, or the element or the app is hidden. Returns what cancels it.
 */
export function followFinger(press: Press, { move, end }: Gesture): () => void {
  const ending = new AbortController();
  const finish = (lifted: Place | null) => {
    if (!running.delete(cancel)) return;
    ending.abort();
    sight.disconnect();
    end?.(lifted);
  };
  const cancel = () => finish(null);
  running.add(cancel);
  document.addEventListener("visibilitychange", cancel, ending);
  const element = press.currentTarget as Element;
  const sight = new ResizeObserver(() => element.getClientRects().length === 0 && cancel());
  sight.observe(element);

  const isTouch = "changedTouches" in press;
  const id = isTouch ? press.changedTouches[0]!.identifier : press.pointerId;
  const fingerIn = (event: PointerEvent | TouchEvent) =>
    "changedTouches" in event
      ? [...event.changedTouches].find(({ identifier }) => identifier === id)
      : event.pointerId === id && event;
  const touched = press.target as Element;
  const listen = (type: string, hear: (place: Place) => void) => {
    const tell = (event: Event) => {
      const finger = fingerIn(event as PointerEvent | TouchEvent);
      if (finger) hear({ x: finger.clientX, y: finger.clientY, time: event.timeStamp });
    };
    const options = { capture: true, passive: true, signal: ending.signal };
    addEventListener(type, tell, options);
    // Once the touched element has left the document, its touch events no longer bubble to the window.
    touched.addEventListener(type, (event) => touched.isConnected || tell(event), options);
  };
  if (move) listen(isTouch ? "touchmove" : "pointermove", move);
  listen(isTouch ? "touchend" : "pointerup", finish);
  listen(isTouch ? "touchcancel" : "pointercancel", cancel);
  return cancel;
}

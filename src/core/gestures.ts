/** Where a finger is, in pixels of the window, and when it came there. */
export interface Place {
  x: number;
  y: number;
  time: number;
}

interface Gesture {
  move?: (place: Place) => void;
  /** Called once. Only who lifts the finger means what it has done: there is no place when anything else has ended it. */
  end?: (lifted: Place | null) => void;
}

/** A finger has come down on the element that listens. Where the browser scrolls with it, only its touches tell of it. */
type Press = Pick<PointerEvent, "pointerId" | "target" | "currentTarget"> | TouchEvent;

const underWay = new Set<() => void>();

/** Something else has come to lie under the fingers: whatever they were doing is over. */
export function cancelGestures() {
  for (const cancel of [...underWay]) cancel();
}

/**
 * Follows a finger, wherever it goes, until it is lifted or the phone takes it away, another layer comes to the top, or the
 * element or the whole app goes out of sight. Returns what ends it too.
 */
export function followFinger(press: Press, { move, end }: Gesture): () => void {
  const ending = new AbortController();
  const finish = (lifted: Place | null) => {
    if (!underWay.delete(cancel)) return;
    ending.abort();
    sight.disconnect();
    end?.(lifted);
  };
  const cancel = () => finish(null);
  underWay.add(cancel);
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
    // What was touched goes on hearing of it when it has left the document, and then nobody else does.
    touched.addEventListener(type, (event) => touched.isConnected || tell(event), options);
  };
  if (move) listen(isTouch ? "touchmove" : "pointermove", move);
  listen(isTouch ? "touchend" : "pointerup", finish);
  listen(isTouch ? "touchcancel" : "pointercancel", cancel);
  return cancel;
}

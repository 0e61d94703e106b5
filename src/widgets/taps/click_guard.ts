import { navigator } from "@/core/navigator";
import { DOUBLE_TAP, isDoubleTap, lastTap } from "@/core/tap_guard";
import { clickOn, hasMoved, listen, TAPPABLE } from "./tap";

/**
 * Keeps clicks off the wrong button.
 * - The second half of a double tap does nothing: the first half may have opened something there. An element with `data-repeats`
 *   takes it all the same.
 * - When the page moves under the finger, the click goes to the button that was pressed, not to the one that lies there now.
 */
export function guardClicks() {
  let isSecond = false;
  let pressed: { x: number; y: number; button: Element; page: Element | null; place: DOMRect } | undefined;
  /** Another button lies under the finger by now. */
  let isOther = false;
  let frame = 0;
  /** When the tapped button goes or is covered, the time for the second tap starts again. (New layers have a `TapGuard`.) */
  const watch = (tapped: Element) => {
    const { top } = navigator;
    let under = tapped;
    const look = () => {
      if (navigator.top !== top) return;
      const found = buttonAt(lastTap);
      if (found !== under && found !== tapped) lastTap.time = performance.now();
      under = found;
      if (performance.now() - lastTap.time < DOUBLE_TAP) frame = requestAnimationFrame(look);
    };
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(look);
  };
  listen("pointerdown", (event) => {
    const { x, y } = event;
    isSecond = isDoubleTap(event);
    const button = buttonAt({ x, y });
    pressed = { x, y, button, page: pageOf(button), place: button.getBoundingClientRect() };
  });
  // After a touch, `mousedown` comes when the finger has been lifted.
  listen("mousedown", (event) => {
    const button = pressed && buttonAt(pressed);
    isOther = !!button && button !== pressed!.button && pageOf(button) === pressed!.page;
    // The tap falls through a layer that takes none yet, and would blur a field there.
    if (document.querySelector(".takes-no-taps")) event.preventDefault();
  });
  for (const type of ["mousedown", "click", "dblclick"]) {
    listen(type, (event) => {
      if (event.detail === 0) return; // from a key or a screen reader
      if (isSecond || isOther) {
        event.preventDefault();
        event.stopImmediatePropagation();
        if (isSecond || type !== "click") return;
        isOther = false;
        if (hasMoved(pressed!.button, pressed!.place)) clickOn(pressed!.button, pressed!); // else it has been covered
      } else if (type === "click" && countsAsTap(event.target as Element)) {
        Object.assign(lastTap, { time: event.timeStamp, x: event.x, y: event.y });
        watch(buttonAt(lastTap));
      }
    });
  }
}

function buttonAt({ x, y }: { x: number; y: number }) {
  const found = document.elementFromPoint(x, y) ?? document.body;
  return found.closest(TAPPABLE) ?? found;
}

const pageOf = (element: Element) => element.closest("[data-page]");

/** On a button or switch, or beside an open panel, dialog or sheet. */
const countsAsTap = (target: Element) =>
  target.closest(TAPPABLE)
    ? !target.closest("[data-repeats]")
    : target.matches("[aria-hidden=true], [role=presentation]");

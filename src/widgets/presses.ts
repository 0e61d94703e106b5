import { DOUBLE_TAP } from "@/core/stage";
import { sinceMoved } from "./since_moved";

const BUTTONS = "button, [role=button], [role=tab], [role=radio], [role=checkbox], [role=menuitem]";
const SLEEPING = ":disabled, [aria-disabled=true], [data-disabled]";

/** By then a finger that scrolls is on its way, and what it passes does not flash. */
const CERTAIN = 80;
/** So long even the shortest tap is seen. */
const SEEN = 120;
/** Further than a tap trembles, in pixels. */
const MOVED = 10;

/** Two taps that are no further apart, in pixels, are meant for one place. */
const SAME_PLACE = 24;

function follow<E extends MouseEvent>(type: string, listener: (event: E) => void) {
  addEventListener(type, (event) => listener(event as E), { capture: true });
}

/**
 * Marks the button under the finger with `data-down`; index.css has the looks. The browser's own `:active` comes too
 * late for that: after a touch, on many phones.
 */
export function showPresses() {
  let pressed: Element | null = null;
  let start = { x: 0, y: 0 };
  let timer = 0;
  const show = () => pressed?.setAttribute("data-down", "");
  const end = () => {
    clearTimeout(timer);
    pressed?.removeAttribute("data-down");
    pressed = null;
  };

  follow<PointerEvent>("pointerdown", ({ target, pointerType, x, y }) => {
    end();
    const button = (target as Element).closest(BUTTONS);
    if (!button || button.matches(SLEEPING)) return;
    pressed = button;
    start = { x, y };
    timer = window.setTimeout(show, pointerType === "mouse" ? 0 : CERTAIN);
  });
  follow("pointermove", ({ x, y }) => {
    if (pressed && Math.hypot(x - start.x, y - start.y) > MOVED) end();
  });
  follow("pointerup", () => {
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      show();
      timer = window.setTimeout(end, SEEN);
    });
  });
  follow("pointercancel", end);
}

/**
 * The second half of a double tap does nothing: it is not meant for what the first has brought under the finger. Where
 * quick taps on one button are counted, `data-repeats` says so.
 */
export function skipSecondTaps() {
  const first = { time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };
  let isSecond = false;
  follow("pointerdown", ({ timeStamp, x, y }) => {
    isSecond = timeStamp - first.time < DOUBLE_TAP && Math.hypot(x - first.x, y - first.y) < SAME_PLACE;
  });
  // A tap on what has just come falls through it, and would take the focus from a field there.
  follow("mousedown", (event) => {
    if (document.querySelector(".takes-no-taps")) event.preventDefault();
  });
  for (const type of ["mousedown", "click", "dblclick"]) {
    follow(type, (event) => {
      if (event.detail === 0) return; // from a key or a screen reader
      if (isSecond) {
        event.preventDefault();
        event.stopImmediatePropagation();
      } else if (type === "click" && isTaken(event.target as Element)) {
        Object.assign(first, { time: event.timeStamp, x: event.x, y: event.y });
      }
    });
  }
}

/** By a button or switch, or by the shade beside an open panel. */
const isTaken = (target: Element) =>
  target.closest(`${BUTTONS}, [role=switch]`) ? !target.closest("[data-repeats]") : target.ariaHidden === "true";

/** A list that has rested for so many milliseconds no longer moves. */
const MOVING = 120;

/**
 * The browser takes a tap while a flung list moves only as the wish to stop it, wherever it falls. Beside the list it is
 * meant for the button under the finger.
 */
export function tapBesideFlungLists() {
  /** All that the last touch fell on; a row may be gone by now, its list is not. */
  let touched: EventTarget[] = [];
  let flung = { list: null as EventTarget | null, restsFor: () => MOVING };
  let tap: PointerEvent | null = null;
  let isDone = false;

  follow("scroll", ({ target }) => {
    if (touched.includes(target!)) flung = { list: target, restsFor: sinceMoved() };
  });
  follow<PointerEvent>("pointerdown", (event) => {
    touched = event.composedPath();
    const isBeside = flung.restsFor() < MOVING && !touched.includes(flung.list!);
    tap = isBeside && event.pointerType === "touch" && (event.target as Element).closest(BUTTONS) ? event : null;
    isDone = false;
  });
  follow("pointermove", ({ x, y }) => {
    if (tap && Math.hypot(x - tap.x, y - tap.y) > MOVED) tap = null;
  });
  follow("pointercancel", () => {
    tap = null;
  });
  follow("pointerup", ({ target, x, y }) => {
    if (!tap) return;
    tap = null;
    target!.dispatchEvent(
      new MouseEvent("click", { bubbles: true, cancelable: true, detail: 1, clientX: x, clientY: y }),
    );
    isDone = true;
  });
  follow("click", (event) => {
    if (!isDone || !event.isTrusted) return; // the browser's own may come all the same
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}

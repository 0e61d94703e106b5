import { followFinger, type Place } from "@/core/gestures";
import { navigator } from "@/core/navigator";
import { DOUBLE_TAP } from "@/core/tap_guard";
import { sinceMoved } from "./since_moved";

const BUTTONS = "button, [role=button], [role=tab], [role=radio], [role=checkbox], [role=menuitem]";
/** A switch shows a press by itself. */
const TAPPED = `${BUTTONS}, [role=switch]`;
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
  let timer = 0;
  const show = () => pressed?.setAttribute("data-down", "");
  const end = () => {
    clearTimeout(timer);
    pressed?.removeAttribute("data-down");
    pressed = null;
  };

  follow<PointerEvent>("pointerdown", (event) => {
    end();
    const button = (event.target as Element).closest(BUTTONS);
    if (!button || button.matches(SLEEPING)) return;
    pressed = button;
    timer = window.setTimeout(show, event.pointerType === "mouse" ? 0 : CERTAIN);
    followTap(event, button, (tapped) => {
      if (pressed !== button) return;
      if (!tapped) return end();
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        show();
        timer = window.setTimeout(end, SEEN);
      });
    });
  });
}

/** Tells how a press ends: where the finger was lifted, or null when it was no tap. */
function followTap({ pointerId, target, x, y }: PointerEvent, button: Element, end: (tapped: Place | null) => void) {
  const letGo = followFinger(
    { pointerId, target, currentTarget: button },
    { move: (place) => Math.hypot(place.x - x, place.y - y) > MOVED && letGo(), end },
  );
}

/**
 * A tap means what the finger came down on, wherever that is when it is lifted. The second half of a double tap does nothing: it
 * is not meant for what the first has brought under the finger. Where quick taps on one button are counted, `data-repeats`
 * says so.
 */
export function tapWhatIsMeant() {
  const first = { time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };
  let isSecond = false;
  /** What the finger came down on. */
  let pressed: { x: number; y: number; button: Element; page: Element | null; place: DOMRect } | undefined;
  /** Something else lies there by now. */
  let isOther = false;
  let picture = 0;
  /** What is tapped may go, or a panel come over it: who taps on has not seen that yet. Layers keep taps off by themselves. */
  const watch = (tapped: Element) => {
    const { top } = navigator;
    let under = tapped;
    const look = () => {
      if (navigator.top !== top) return;
      const found = buttonAt(first);
      if (found !== under && found !== tapped) first.time = performance.now();
      under = found;
      if (performance.now() - first.time < DOUBLE_TAP) picture = requestAnimationFrame(look);
    };
    cancelAnimationFrame(picture);
    picture = requestAnimationFrame(look);
  };
  follow("pointerdown", ({ timeStamp, x, y }) => {
    isSecond = timeStamp - first.time < DOUBLE_TAP && Math.hypot(x - first.x, y - first.y) < SAME_PLACE;
    const button = buttonAt({ x, y });
    pressed = { x, y, button, page: pageOf(button), place: button.getBoundingClientRect() };
  });
  follow("mousedown", (event) => {
    // After a touch this comes once the finger has been lifted.
    const button = pressed && buttonAt(pressed);
    isOther = !!button && button !== pressed!.button && pageOf(button) === pressed!.page;
    // A tap on what has just come falls through it, and would take the focus from a field there.
    if (document.querySelector(".takes-no-taps")) event.preventDefault();
  });
  for (const type of ["mousedown", "click", "dblclick"]) {
    follow(type, (event) => {
      if (event.detail === 0) return; // from a key or a screen reader
      if (isSecond || isOther) {
        event.preventDefault();
        event.stopImmediatePropagation();
        if (isSecond || type !== "click") return;
        isOther = false;
        if (hasMoved(pressed!.button, pressed!.place)) tapOn(pressed!.button, pressed!); // else something has come over it
      } else if (type === "click" && isTaken(event.target as Element)) {
        Object.assign(first, { time: event.timeStamp, x: event.x, y: event.y });
        watch(buttonAt(first));
      }
    });
  }
}

function buttonAt({ x, y }: { x: number; y: number }) {
  const found = document.elementFromPoint(x, y) ?? document.body;
  return found.closest(TAPPED) ?? found;
}

const pageOf = (element: Element) => element.closest("[data-page]");

const tapOn = (target: Element, { x, y }: { x: number; y: number }) =>
  target.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true, detail: 1, clientX: x, clientY: y }));

/** By a button or switch, or by the shade beside an open panel. */
const isTaken = (target: Element) =>
  target.closest(TAPPED) ? !target.closest("[data-repeats]") : target.ariaHidden === "true";

/** Who taps so soon after something has come or moved has not seen it yet. */
const MOMENT = 400;

/** What comes or moves by itself takes no taps for a moment: the finger is on its way to what lay there before. */
export function calmWhatMoves() {
  const buttons = () => [...document.querySelectorAll<HTMLElement>(TAPPED)];
  /** Where they lay when all last rested; null while the user moves things. */
  let places: Map<Element, DOMRect> | null = null;
  let { top } = navigator;
  let timer = 0;
  const learnSoon = () => {
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      timer = 0;
      top = navigator.top;
      places = new Map(buttons().map((button) => [button, button.getBoundingClientRect()]));
    }, MOMENT);
  };
  const calm = () => {
    if (!places || navigator.top !== top) return; // layers keep taps off by themselves
    const moved = buttons().filter((button) => hasMoved(button, places!.get(button)));
    for (const button of moved) {
      button.dataset.moved = "";
      setTimeout(() => button.removeAttribute("data-moved"), MOMENT);
    }
  };
  new MutationObserver(() => {
    if (timer) return;
    learnSoon();
    requestAnimationFrame(calm);
  }).observe(document.body, { subtree: true, childList: true, attributeFilter: ["class", "style"] });
  for (const type of ["pointerdown", "touchmove", "click", "scroll"]) {
    follow(type, () => {
      if (type === "scroll" && places && timer) return; // what has come moves the list
      places = null;
      learnSoon();
    });
  }
}

const hasMoved = (element: Element, before: DOMRect | undefined) => {
  const { x, y } = element.getBoundingClientRect();
  return !before || Math.hypot(x - before.x, y - before.y) > MOVED;
};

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
  let isDone = false;

  follow("scroll", ({ target }) => {
    if (touched.includes(target!)) flung = { list: target, restsFor: sinceMoved() };
  });
  follow<PointerEvent>("pointerdown", (event) => {
    touched = event.composedPath();
    isDone = false;
    const target = event.target as Element;
    const button = target.closest(BUTTONS);
    const isBeside = flung.restsFor() < MOVING && !touched.includes(flung.list!);
    if (!button || !isBeside || event.pointerType !== "touch") return;
    followTap(event, button, (tapped) => {
      if (!tapped) return;
      tapOn(target, tapped);
      isDone = true;
    });
  });
  follow("click", (event) => {
    if (!isDone || !event.isTrusted) return; // the browser's own may come all the same
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}

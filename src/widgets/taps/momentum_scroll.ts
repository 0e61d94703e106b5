import { sinceMoved } from "./since_moved";
import { BUTTONS, clickOn, followTap, listen } from "./tap";

/** In milliseconds: a list that has rested for longer has stopped. */
const MOVING = 120;

/**
 * Momentum scrolling: while a flung list still moves, browsers take any tap as the wish to stop it. This clicks a button beside the
 * list all the same.
 */
export function tapBesideFlungLists() {
  /** All elements under the last touch: a row may be gone by now, but its list is not. */
  let touched: EventTarget[] = [];
  let flung = { list: null as EventTarget | null, restsFor: () => MOVING };
  let isDone = false;

  listen("scroll", ({ target }) => {
    if (touched.includes(target!)) flung = { list: target, restsFor: sinceMoved() };
  });
  listen<PointerEvent>("pointerdown", (event) => {
    touched = event.composedPath();
    isDone = false;
    const target = event.target as Element;
    const button = target.closest(BUTTONS);
    const isBeside = flung.restsFor() < MOVING && !touched.includes(flung.list!);
    if (!button || !isBeside || event.pointerType !== "touch") return;
    followTap(event, button, (tap) => {
      if (!tap) return;
      clickOn(target, tap);
      isDone = true;
    });
  });
  listen("click", (event) => {
    if (!isDone || !event.isTrusted) return; // some browsers send their own click after all
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}

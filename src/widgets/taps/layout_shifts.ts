import { navigator } from "@/core/navigator";
import { followTranslation } from "@/core/translated_texts";
import { hasMoved, listen, TAPPABLE } from "./tap";

/** In milliseconds. */
const MOMENT = 400;

/** Layout shifts: a button that appears or moves by itself takes no taps for a moment, as they were meant for what lay there. */
export function guardLayoutShifts() {
  const buttons = () => [...document.querySelectorAll<HTMLElement>(TAPPABLE)];
  /** Where the buttons lay before; null while the user scrolls or taps, since what moves then is no surprise. */
  let places: Map<Element, DOMRect> | null = null;
  let { top } = navigator;
  let timer = 0;
  const measureSoon = () => {
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      timer = 0;
      top = navigator.top;
      places = new Map(buttons().map((button) => [button, button.getBoundingClientRect()]));
    }, MOMENT);
  };
  const guard = () => {
    if (!places || navigator.top !== top) return; // new layers have a `TapGuard`
    const moved = buttons().filter((button) => hasMoved(button, places!.get(button)));
    for (const button of moved) {
      button.dataset.moved = "";
      setTimeout(() => button.removeAttribute("data-moved"), MOMENT);
    }
  };
  new MutationObserver((changes) => {
    followTranslation(changes); // here, as a second observer of the whole page would cost everybody something
    if (timer) return;
    measureSoon();
    requestAnimationFrame(guard);
  }).observe(document.body, { subtree: true, childList: true, attributeFilter: ["class", "style"] });
  for (const type of ["pointerdown", "touchmove", "click", "scroll"]) {
    listen(type, () => {
      if (type === "scroll" && places && timer) return; // caused by the layout shift itself
      places = null;
      measureSoon();
    });
  }
}

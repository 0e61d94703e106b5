import { followFinger, type Place } from "@/core/gestures";
import { listen, MOVED } from "./tap";

/** The pages of tabs are left to their tabs. */
const PAGES = "[role=tabpanel] > *";
const STRIP = `.scrolls-x:not(${PAGES})`;
const STRIP_OR_ROW = `:is(.scrolls-x, .snap-x):not(${PAGES})`;

/** In milliseconds: so long a strip may still be on its way to where the wheel has sent it. */
const GLIDING = 400;
/** In milliseconds: a mouse that has rested for longer throws nothing. */
const RESTING = 100;
/** In milliseconds: what is thrown runs on for as long as this would take at the mouse's speed. */
const THROWN = 150;

/** What a finger moves to the side follows a mouse too: strips its wheel, and strips and rows its pressed button. */
export function followMouse() {
  turnStrips();
  drawStrips();
}

/** A strip that comes under a resting mouse while a page is scrolled doesn't hold it up: the wheel is the page's until the mouse moves. */
function turnStrips() {
  let mouse = { x: 0, y: 0 };
  let scrolled = { page: null as Node | null, ...mouse };
  let turned = { strip: null as Element | null, left: 0, time: 0 };

  listen("scroll", ({ target }) => {
    scrolled = { page: target as Node, ...mouse };
  });
  const turn = (event: WheelEvent) => {
    const { x, y, deltaX, deltaY, timeStamp: time } = event;
    mouse = { x, y };
    const strip = (event.target as Element).closest(STRIP);
    if (!strip || event.ctrlKey || event.shiftKey || Math.abs(deltaX) >= Math.abs(deltaY)) return;
    const isPassing = scrolled.page !== strip && scrolled.page?.contains(strip);
    if (isPassing && Math.hypot(x - scrolled.x, y - scrolled.y) < MOVED) return;

    const isGliding = strip === turned.strip && time - turned.time < GLIDING;
    const goal = isGliding ? turned.left : strip.scrollLeft;
    const from = deltaY > 0 ? Math.max(goal, strip.scrollLeft) : Math.min(goal, strip.scrollLeft);
    const left = Math.max(0, Math.min(from + deltaY, strip.scrollWidth - strip.clientWidth));
    if (Math.abs(left - from) < 1) return; // at its end
    event.preventDefault();
    turned = { strip, left, time };
    strip.scrollBy({ left: left - strip.scrollLeft, behavior: "smooth" });
  };
  addEventListener("wheel", turn, { capture: true, passive: false });
}

function drawStrips() {
  let isDrawn = false;
  listen<PointerEvent>("pointerdown", ({ pointerType, pointerId, button, target, x, y }) => {
    isDrawn = false;
    const strip = (target as Element).closest<HTMLElement>(STRIP_OR_ROW);
    if (pointerType !== "mouse" || button !== 0 || !strip || strip.scrollWidth <= strip.clientWidth) return;
    if ((target as Element).matches("input")) return; // selects what is written
    const left = strip.scrollLeft;
    let last = { x, time: 0 };
    let speed = 0;
    const move = (place: Place) => {
      const [right, down] = [place.x - x, place.y - y];
      if (!isDrawn && Math.hypot(right, down) <= MOVED) return;
      if (!isDrawn && Math.abs(down) > Math.abs(right)) return cancel();
      isDrawn = true;
      speed = (place.x - last.x) / Math.max(1, place.time - last.time);
      last = place;
      strip.style.scrollSnapType = "none";
      strip.scrollLeft = left - right;
    };
    const end = (lifted: Place | null) => {
      if (!isDrawn) return;
      const isThrown = lifted && lifted.time - last.time < RESTING;
      const most = strip.clientWidth / 2;
      letGo(strip, isThrown ? Math.max(-most, Math.min(-speed * THROWN, most)) : 0);
    };
    const cancel = followFinger({ pointerId, target, currentTarget: strip }, { move, end });
  });
  listen("click", (event) => {
    if (!isDrawn || event.detail === 0) return;
    isDrawn = false;
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}

/** It runs on by so much, or to the place nearest to that where it snaps. */
function letGo(strip: HTMLElement, by: number) {
  const goal = strip.scrollLeft + by;
  const far = (left: number) => Math.abs(left - goal);
  const items = [...strip.children] as HTMLElement[];
  const end = strip.scrollWidth - strip.clientWidth;
  const stops = items.map(({ offsetLeft }) => Math.min(offsetLeft - items[0]!.offsetLeft, end));
  const left = strip.matches(".snap-x") ? stops.toSorted((a, b) => far(a) - far(b))[0] : goal;
  strip.scrollTo({ left, behavior: "smooth" });
  // Only once it runs: else the browser jumps there.
  requestAnimationFrame(() => requestAnimationFrame(() => strip.style.removeProperty("scroll-snap-type")));
}

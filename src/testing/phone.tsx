import "@/assets/addresses";
import "@/index.css";
import { configure } from "mobx";
import { createElement, type ReactNode, useEffect } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, vi } from "vitest";
import { cdp } from "vitest/browser";
import type { Binding } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { NavigatorView } from "@/core/navigator_view";

configure({ enforceActions: "never" });

let root: Root | undefined;
let isTouched = false;
afterEach(async () => {
  vi.useRealTimers();
  if (isTouched) await touch("touchCancel", []); // whatever failed, the next test begins with no finger on the screen
  root?.unmount();
  for (const layer of navigator.layers) layer.close();
});

/** Draws something on the phone's screen, as the only thing there. */
export function draw(view: ReactNode) {
  document.body.innerHTML = `<div id="phone"></div>`;
  root = createRoot(document.getElementById("phone")!);
  root.render(view);
}

/** Shows the app's own stack: an empty page, and above it the one that is given, once it stands. */
export async function openPage(page?: Binding, args?: object) {
  void navigator.openPage(binding(() => null));
  let isDrawn = !page;
  const view = () => {
    useEffect(() => {
      isDrawn = true;
    }, []);
    return page && createElement(page.view);
  };
  if (page) void navigator.openPage({ ...page, view }, args);
  draw(<NavigatorView navigator={navigator} />);
  while (!isDrawn) await frame();
  await still();
}

/** Lets everything arrive that is loaded or moves to a place; what turns without end goes on. */
export async function still() {
  while (!document.getElementById("phone")!.hasChildNodes()) await frame();
  while (navigator.top?.kind === "sheet" && !navigator.top.content) await frame();
  for (let quiet = 0; quiet < 3; quiet++) {
    await frame();
    for (const running of document.getAnimations()) {
      const isEndless = running.effect?.getComputedTiming().endTime === Number.POSITIVE_INFINITY;
      if (isEndless || running.playState === "finished") continue;
      running.finish();
      quiet = 0;
    }
  }
}

export const frame = () => new Promise(requestAnimationFrame);

/** Lets the screen be drawn until there is what is looked for, while the test's own clock stands still. */
export async function drawn(look: () => unknown) {
  while (!look()) {
    await frame();
    vi.advanceTimersByTime(0);
  }
}

export type Point = [x: number, y: number];

/** All fingers that lie on the screen, at a time in milliseconds. */
export function touch(
  type: "touchStart" | "touchMove" | "touchEnd" | "touchCancel",
  points: Point[],
  time = Date.now(),
) {
  isTouched = points.length > 0;
  const touchPoints = points.map((point, id) => ({ ...inWindow(point), id }));
  return cdp().send("Input.dispatchTouchEvent", { type, timestamp: time / 1000, touchPoints } as never);
}

/** The browser counts in the outer page, which shows the phone smaller. */
function inWindow([x, y]: Point) {
  const shown = window.frameElement!.getBoundingClientRect();
  return { x: shown.x + (x * shown.width) / innerWidth, y: shown.y + (y * shown.height) / innerHeight };
}

/** A real mouse; `more` are the event's other values. */
export const mouse = (type: "mouseMoved" | "mousePressed" | "mouseReleased" | "mouseWheel", at: Point, more?: object) =>
  cdp().send("Input.dispatchMouseEvent", { type, ...inWindow(at), ...more } as never);

const STEPS = 8;

/** Milliseconds from the first place to the last, and before the fingers let go. */
interface Pace {
  takes: number;
  rests?: number;
}

/**
 * Real touches: fingers come down one after the other, go together from one place to another, a step a frame, and let
 * go. Where speed matters, a pace makes it the same on a slow machine.
 */
export async function fingers(from: Point[], to: Point[], pace?: Pace) {
  while (document.querySelector(".takes-no-taps")) await frame(); // nobody is as quick as a test
  const start = Date.now();
  const at = (step: number) => (pace ? start + (pace.takes * step) / STEPS : Date.now());
  for (let count = 1; count <= from.length; count++) await touch("touchStart", from.slice(0, count), at(0));
  for (let step = 1; step <= STEPS; step++) {
    const between = (a: number, b: number) => a + ((b - a) * step) / STEPS;
    const now = from.map(([x, y], finger): Point => [between(x, to[finger]![0]), between(y, to[finger]![1])]);
    await touch("touchMove", now, at(step));
    await frame();
  }
  await touch("touchEnd", [], at(STEPS) + (pace?.rests ?? 0));
}

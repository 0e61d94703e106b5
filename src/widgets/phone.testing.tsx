import "@/index.css";
import { configure } from "mobx";
import type { ReactNode } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach } from "vitest";
import { cdp } from "vitest/browser";
import { type Binding, binding } from "@/core/layer";
import { Navigator } from "@/core/navigator";
import { NavigatorView } from "@/core/navigator_view";

configure({ enforceActions: "never" });

let root: Root | undefined;
afterEach(() => root?.unmount());

/** Draws something on the phone's screen, as the only thing there. */
export function draw(view: ReactNode) {
  document.body.innerHTML = `<div id="phone"></div>`;
  root = createRoot(document.getElementById("phone")!);
  root.render(view);
}

/** Opens a page above another one. */
export function openPage(page: Binding, args?: object): Navigator {
  const navigator = new Navigator();
  void navigator.openPage(binding(() => null));
  void navigator.openPage(page, args);
  draw(<NavigatorView navigator={navigator} />);
  return navigator;
}

export type Point = [x: number, y: number];

/** Real touches: fingers go from one place to another together, a step a frame. */
export async function fingers(from: Point[], to: Point[]) {
  // The browser counts in the outer page, which shows the phone smaller.
  const scale = window.frameElement!.getBoundingClientRect().width / innerWidth;
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", points: Point[]) =>
    cdp().send("Input.dispatchTouchEvent", {
      type,
      touchPoints: points.map(([x, y], id) => ({ x: x * scale, y: y * scale, id })),
    });
  for (let count = 1; count <= from.length; count++) await touch("touchStart", from.slice(0, count));
  for (let step = 1; step <= 8; step++) {
    const between = (a: number, b: number) => a + ((b - a) * step) / 8;
    const now = from.map(([x, y], i): Point => [between(x, to[i]![0]), between(y, to[i]![1])]);
    await touch("touchMove", now);
    await new Promise(requestAnimationFrame);
  }
  await touch("touchEnd", []);
}

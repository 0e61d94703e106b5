import { type MouseEvent as Click, type PointerEvent as Press, useEffect, useRef } from "react";
import { followFinger } from "@/core/gestures";
import type { FrameProps } from "@/core/transitions";

/** The strip at the left edge from which a swipe goes back. */
export function SwipeBack({ layer, transitions }: FrameProps) {
  const strip = useRef<HTMLDivElement>(null);
  const cancel = useRef(() => {});
  /** A second finger makes it a pinch, which is the page's. While a finger lies on the page, the strip takes none. */
  useEffect(() => {
    const { style, parentElement: page } = strip.current!;
    const press = (event: PointerEvent) => {
      if (!event.isPrimary) return cancel.current();
      if (event.target === strip.current) return;
      style.pointerEvents = "none";
      followFinger(event, {
        end: () => {
          style.pointerEvents = "";
        },
      });
    };
    page!.addEventListener("pointerdown", press, true);
    return () => page!.removeEventListener("pointerdown", press, true);
  }, []);

  const startSwipe = (press: Press) => {
    if (!press.isPrimary || press.pointerType === "mouse") return; // a mouse marks text, and has the back arrow
    const width = press.currentTarget.parentElement!.clientWidth;
    let [x, time, speed] = [press.clientX, 0, 0];
    cancel.current = followFinger(press, {
      move: (place) => {
        if (place.x === x) return;
        speed = (place.x - x) / Math.max(1, place.time - time);
        ({ x, time } = place);
        transitions.drag(layer, Math.max(0, x - press.clientX) / width);
      },
      end: (lifted) => {
        if (time === 0) return;
        const isFling = lifted && lifted.time - time < 100 && Math.abs(speed) > 0.4;
        const goesBack = isFling ? speed > 0 : x - press.clientX > width * 0.4;
        if (goesBack && lifted) transitions.navigator.back();
        if (layer.isOpen) transitions.slideIn(layer);
      },
    });
  };
  return (
    <div
      ref={strip}
      className="absolute inset-y-0 left-0 z-50 w-12 touch-none"
      onPointerDown={startSwipe}
      onClick={clickBelow}
      aria-hidden="true"
    />
  );
}

/** A mere tap on the strip is for what lies below it. Without a click listener the browser would pick a button nearby. */
function clickBelow({ currentTarget: strip, clientX, clientY }: Click) {
  const target = document.elementsFromPoint(clientX, clientY).find((element) => element !== strip);
  target?.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1, clientX, clientY }));
}

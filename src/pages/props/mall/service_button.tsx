/*
 * Draws a floating button that a finger can drag about and that opens the help center on a tap. A
 * press notes where finger and button start, moves beyond the threshold set a new clamped place,
 * and the click that follows a drag is ignored.
 */
import { type PointerEvent, useRef, useState } from "react";
import { asset } from "@/assets";
import { followFinger } from "@/core/gestures";
import { AppNavigator } from "@/routes/app_navigator";
import { unit } from "@/widgets/unit";

/** Further than a tap trembles, in pixels. */
const MOVED = 6;
/**
 * Percentages follow the axis they are used on, so one function serves both left and top; a place
 * of -20 becomes 0px.
 */
const within = (place: number) => `clamp(0px, ${place}px, calc(100% - ${unit(54)}))`;

/** Hovers over the page; whoever wants to see what lies below moves it away. */
export function ServiceButton() {
  const isDragged = useRef(false);
  const [place, setPlace] = useState<{ left: string; top: string }>();

  const grab = (event: PointerEvent<HTMLElement>) => {
    const { clientX, clientY } = event;
    // currentTarget is set only while the event is being handled, so the start is read before any
    // move.
    const { offsetLeft, offsetTop } = event.currentTarget;
    isDragged.current = false;
    followFinger(event, {
      move: ({ x, y }) => {
        // Once true it stays true: 3 across and 4 down is 5, still a tap, but after 6 a return to
        // the start remains a drag.
        isDragged.current ||= Math.hypot(x - clientX, y - clientY) >= MOVED;
        if (isDragged.current)
          setPlace({ left: within(offsetLeft + x - clientX), top: within(offsetTop + y - clientY) });
      },
    });
  };
  return (
    <button
      type="button"
      aria-label="我的客服"
      className="absolute top-[calc(100%-180*var(--spacing))] left-[calc(100%-60*var(--spacing))] z-20 size-54 touch-pinch-zoom rounded-full shadow-[0_4px_12px_rgb(244_47_47/0.25)]"
      style={place}
      onPointerDown={grab}
      // Keys and screen readers tap without a finger.
      onClick={({ detail }) => (detail === 0 || !isDragged.current) && AppNavigator.toHelpCenter()}
    >
      <img src={asset("assets/image_recruit/icon_service.png")} alt="" draggable={false} className="size-full" />
    </button>
  );
}

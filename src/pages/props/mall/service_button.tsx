import { type PointerEvent, useRef, useState } from "react";
import { asset } from "@/assets";
import { AppNavigator } from "@/routes/app_navigator";
import { unit } from "@/widgets/unit";

/** Further than a tap trembles, in pixels. */
const MOVED = 6;
const within = (place: number) => `clamp(0px, ${place}px, calc(100% - ${unit(54)}))`;

/** Hovers over the page; whoever wants to see what lies below moves it away. */
export function ServiceButton() {
  const press = useRef({ x: 0, y: 0, left: 0, top: 0, isDrag: false });
  const [place, setPlace] = useState<{ left: string; top: string }>();

  const grab = ({ clientX: x, clientY: y, currentTarget }: PointerEvent<HTMLElement>) => {
    press.current = { x, y, left: currentTarget.offsetLeft, top: currentTarget.offsetTop, isDrag: false };
  };
  const move = ({ clientX, clientY, currentTarget, pointerId, buttons }: PointerEvent) => {
    const { x, y, left, top, isDrag } = press.current;
    if (buttons === 0 || (!isDrag && Math.hypot(clientX - x, clientY - y) < MOVED)) return;
    if (!isDrag) currentTarget.setPointerCapture(pointerId);
    press.current.isDrag = true;
    setPlace({ left: within(left + clientX - x), top: within(top + clientY - y) });
  };
  return (
    <button
      type="button"
      aria-label="我的客服"
      className="absolute top-[calc(100%-180*var(--spacing))] left-[calc(100%-60*var(--spacing))] z-20 size-54 touch-none rounded-full shadow-[0_4px_12px_rgb(244_47_47/0.25)]"
      style={place}
      onPointerDown={grab}
      onPointerMove={move}
      // Keys and screen readers tap without a finger.
      onClick={({ detail }) => (detail === 0 || !press.current.isDrag) && AppNavigator.toHelpCenter()}
    >
      <img src={asset("assets/image_recruit/icon_service.png")} alt="" draggable={false} className="size-full" />
    </button>
  );
}

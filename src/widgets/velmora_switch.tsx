/*
 * Shows a switch whose state belongs to its owner. A tap goes through the switch's own click
 * handling, while a drag is followed here and decided on release; both end in `onChanged`. The
 * thumb's place and its pressed width reach the styles as CSS variables.
 */
import { Switch } from "@base-ui/react/switch";
import { type CSSProperties, type PointerEvent, useRef, useState } from "react";
import { followFinger } from "@/core/gestures";
import { unitPixels } from "./unit";

interface SwitchProps {
  value: boolean;
  /** Asks for the new value; the switch moves when its owner gives it. */
  onChanged: (value: boolean) => void;
  "aria-label"?: string;
}

/** From one end of the track to the other. */
const TRAVEL = 20;

/** On or off, by a tap or by dragging the thumb over. */
export function VelmoraSwitch({ value, onChanged, ...label }: SwitchProps) {
  // A ref, because the click that follows the release must still read it, and changing it needs no
  // render.
  const hasDragged = useRef(false);
  const [isPressed, setPressed] = useState(false);
  // From 0 to 1 during a drag. Null lets the thumb rest at `value` and turns its transitions on.
  const [dragged, setDragged] = useState<number | null>(null);
  const place = dragged ?? Number(value);

  const press = (event: PointerEvent) => {
    let start = event.clientX;
    let to = Number(value);
    hasDragged.current = false;
    setPressed(true);
    followFinger(event, {
      move: ({ x }) => {
        const shift = (x - start) / unitPixels();
        // Less than 4 units still counts as a tap. With 1 px units and a press at 100, x = 105
        // starts the drag; from off, x = 116 then gives 11 / 20 = 0.55, enough to turn on.
        if (!hasDragged.current) {
          if (Math.abs(shift) < 4) return;
          hasDragged.current = true;
          start = x; // measured from where the drag was recognised
          return;
        }
        to = Math.min(1, Math.max(0, Number(value) + shift / TRAVEL));
        setDragged(to);
      },
      end: (lifted) => {
        setPressed(false);
        setDragged(null);
        // After a tap `to` still equals the value, so nothing is asked here and the click does it.
        // A drag brought back to its own half asks for nothing either.
        if (lifted && to >= 0.5 !== value) onChanged(!value);
      },
    });
  };

  return (
    <Switch.Root
      {...label}
      checked={value}
      onCheckedChange={(isOn) => onChanged(isOn)}
      className="group flex h-39 w-59 shrink-0 cursor-pointer touch-pan-y items-center justify-center outline-none"
      style={{ "--place": place, "--pressed": Number(isPressed) } as CSSProperties}
      onPointerDown={press}
      onClickCapture={(event) => {
        // The click after a drag would ask for a change a second time, so it is stopped before the
        // switch sees it.
        if (!hasDragged.current || event.detail === 0) return; // keys and screen readers tap without a finger
        event.preventDefault();
        event.stopPropagation();
      }}
    >
      <span
        className={`relative h-21 w-41 overflow-hidden rounded-full bg-[color-mix(in_srgb,#F42F2F_calc(var(--place)*100%),rgb(120_120_128/0.16))] outline-[#F46C6C]/80 group-focus-visible:outline-[calc(3.5*var(--spacing))] ${dragged === null ? "transition-colors duration-200" : ""}`}
      >
        <Switch.Thumb
          className={`absolute top-[calc(4.5*var(--spacing))] left-[calc((4.5+var(--place)*(20-7*var(--pressed)))*var(--spacing))] h-12 w-[calc((12+7*var(--pressed))*var(--spacing))] rounded-full bg-white shadow-[0_3px_8px_rgb(0_0_0/0.15),0_3px_1px_rgb(0_0_0/0.06),0_0_0_0.5px_rgb(0_0_0/0.04)] ${dragged === null ? "transition-[left,width] duration-200 ease-[ease]" : ""}`}
        />
      </span>
    </Switch.Root>
  );
}

import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { unit, unitPixels } from "../unit";
import { Spin } from "./spin";
import { steps } from "./steps";
import "./wheel.css";

interface WheelProps {
  /** What a screen reader calls it. */
  label: string;
  items: readonly string[];
  /** The owner's choice; when the owner changes it, the wheel glides there. */
  index: number;
  /** Every row that comes to the centre line, also while the wheel still turns. */
  onChange: (index: number) => void;
  onRest?: () => void;
  /** Lengths of the drawing. */
  rowSize?: number;
  size?: number;
  /** Lies flat and moves sideways. */
  isRuler?: boolean;
  className?: string;
  children?: (item: string, isChosen: boolean) => ReactNode;
}

const KEYS: Record<string, number> = {
  ArrowUp: -1,
  ArrowLeft: -1,
  ArrowDown: 1,
  ArrowRight: 1,
  PageUp: -5,
  PageDown: 5,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/** A finger that has moved less is tapping, in pixels. */
const TAP = 4;

/** Rows that turn under the thumb; only those in sight are drawn. */
export function Wheel({
  label,
  items,
  index,
  onChange,
  onRest,
  rowSize = 50,
  size = 250,
  isRuler = false,
  className = "text-18",
  children = (item) => item,
}: WheelProps) {
  const id = useId();
  const box = useRef<HTMLDivElement>(null);
  const [spin] = useState(() => new Spin(index));
  const [start] = useState(index);
  const [centre, setCentre] = useState(index);
  /** The choice that the owner knows of. */
  const known = useRef(index);
  const finger = useRef({ isDown: false, isTapping: false, place: 0 }).current;

  useLayoutEffect(() => {
    spin.last = items.length - 1;
    spin.onRest = onRest;
    spin.onMove = () => {
      box.current?.style.setProperty("--at", String(spin.shown));
      setCentre(spin.row);
      if (!spin.isByHand || spin.row === known.current || items.length === 0) return;
      known.current = spin.row;
      onChange(spin.row);
    };
    if (index === known.current) return;
    known.current = index;
    spin.go(index);
  });
  useEffect(() => () => spin.stop(), [spin]);

  const placeOf = (event: PointerEvent) => (isRuler ? event.clientX : event.clientY);

  const press = (event: PointerEvent) => {
    if (!event.isPrimary || event.button !== 0) return;
    finger.isDown = true;
    finger.isTapping = !spin.hold();
    finger.place = placeOf(event);
  };

  const move = (event: PointerEvent) => {
    if (!finger.isDown) return;
    const way = finger.place - placeOf(event);
    const isCaptured = event.currentTarget.hasPointerCapture(event.pointerId);
    if (!isCaptured && Math.abs(way) < TAP) return;
    finger.place -= way;
    finger.isTapping = false;
    // The row that the finger came down on may leave the wheel meanwhile.
    if (isCaptured) spin.drag(way / (rowSize * unitPixels()), event.timeStamp);
    else event.currentTarget.setPointerCapture(event.pointerId);
  };

  const release = (event: PointerEvent) => {
    if (!finger.isDown) return;
    finger.isDown = false;
    spin.release(event.timeStamp);
  };

  const choose = (row: number) => {
    const within = Math.max(0, Math.min(row, items.length - 1));
    if (within !== index) onChange(within);
  };

  const tap = (event: MouseEvent) => {
    const row = (event.target as Element).closest("[role=option]");
    // A click without a finger comes from a screen reader.
    if (row && (finger.isTapping || event.detail === 0)) choose(Number(row.ariaPosInSet) - 1);
  };

  const pressKey = (event: KeyboardEvent) => {
    const rows = KEYS[event.key];
    if (!rows) return;
    event.preventDefault();
    choose(index + rows);
  };

  const reach = isRuler ? 8 : 5;
  const radius = 0.6 * size;
  return (
    <div
      ref={box}
      role="listbox"
      tabIndex={0}
      aria-label={label}
      aria-orientation={isRuler ? "horizontal" : "vertical"}
      aria-activedescendant={`${id}${index}`}
      data-base-ui-swipe-ignore=""
      className={`relative min-w-0 flex-1 touch-none overflow-hidden outline-none ${className}`}
      style={
        {
          "--at": start,
          "--length": unit(rowSize),
          "--radius": unit(radius),
          "--angle": `${-rowSize / radius}rad`,
        } as CSSProperties
      }
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
      onPointerLeave={release}
      onClick={tap}
      onWheel={(event) => spin.roll((event.deltaY || event.deltaX) / rowSize)}
      onKeyDown={pressKey}
    >
      {steps(Math.max(0, centre - reach), Math.min(items.length - 1, centre + reach)).map((row) => (
        // biome-ignore lint/a11y/useFocusableInteractive: the wheel keeps the focus and names its row
        <div
          key={row}
          id={`${id}${row}`}
          role="option"
          aria-selected={row === index}
          aria-posinset={row + 1}
          aria-setsize={items.length}
          className="wheel-row"
          style={{ "--row": row } as CSSProperties}
        >
          {children(items[row]!, row === index)}
        </div>
      ))}
    </div>
  );
}

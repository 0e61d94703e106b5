import {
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
import { followFinger } from "@/core/gestures";
import { unitPixels } from "../unit";
import { Spin } from "./spin";
import { steps } from "./steps";

interface WheelProps {
  /** For screen readers. */
  label: string;
  items: readonly string[];
  /** Controlled: the wheel turns there when it changes. */
  index: number;
  /** Called for every row that passes the centre, also while the wheel turns. */
  onChange: (index: number) => void;
  onRest?: () => void;
  /** Lengths of the drawing, along the way it turns. */
  rowSize?: number;
  size?: number;
  /** Flat and horizontal. */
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

const placeOf = (row: Element) => Number(row.ariaPosInSet) - 1;

/** In pixels: a finger that moves further is no tap. */
const TAP = 4;
/** In pixels: the browser's first move event comes late, by about so much. Ignored, or the wheel would jump. */
const SLACK = 12;

/** The 3D transform of a row, `away` rows from the centre of a drum. */
function onDrum(away: number, radius: number): string {
  const angle = away / radius;
  const depth = 8 / (9 - Math.cos(angle));
  return `translateY(${radius * Math.sin(angle) * depth * 100}%) scale(${depth}, ${depth * Math.cos(angle)})`;
}

/** The opacity: only the centre row is dark. */
const lightOf = (gap: number, isRuler: boolean) => Math.max(1 - gap / 2, isRuler ? 0.5 : Math.max(0, (4 - gap) / 6));

/** A wheel picker, as on an iPhone; only visible rows are rendered. */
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
  children = (item) => <span className="truncate">{item}</span>,
}: WheelProps) {
  const id = useId();
  const box = useRef<HTMLDivElement>(null);
  const [spin] = useState(() => new Spin(index));
  const [centre, setCentre] = useState(index);
  /** The last reported index. */
  const known = useRef(index);
  const isHeld = useRef(false);
  const isTapped = useRef(false);

  const draw = () => {
    for (const row of (box.current?.children ?? []) as Iterable<HTMLElement>) {
      const away = placeOf(row) - spin.shown;
      row.style.transform = isRuler ? `translateX(${away * 100}%)` : onDrum(away, (0.6 * size) / rowSize);
      row.style.opacity = String(lightOf(Math.abs(away), isRuler));
    }
  };

  useLayoutEffect(() => {
    spin.last = items.length - 1;
    draw();
    spin.onRest = onRest;
    spin.onMove = () => {
      draw();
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

  const press = (event: PointerEvent) => {
    if (isHeld.current || event.button !== 0) return;
    isHeld.current = true;
    // A touch that stops the wheel is no tap.
    isTapped.current = !spin.hold(event.timeStamp);
    let place = isRuler ? event.clientX : event.clientY;
    let isTurning = false;
    followFinger(event, {
      move: ({ x, y, time }) => {
        const at = isRuler ? x : y;
        let way = place - at;
        if (!isTurning) {
          if (Math.abs(way) < TAP) return;
          isTurning = true;
          isTapped.current = false;
          way -= Math.sign(way) * Math.min(Math.abs(way), SLACK);
        }
        place = at;
        spin.drag(way / (rowSize * unitPixels()), time);
      },
      end: (lifted) => {
        isHeld.current = false;
        spin.release(lifted?.time ?? performance.now());
      },
    });
  };

  const choose = (row: number) => {
    const within = Math.max(0, Math.min(row, items.length - 1));
    if (within !== index) onChange(within);
  };

  const tap = (event: MouseEvent) => {
    const row = (event.target as Element).closest("[role=option]");
    // `detail` is 0 for a click by a screen reader.
    if (row && (isTapped.current || event.detail === 0)) choose(placeOf(row));
  };

  const pressKey = (event: KeyboardEvent) => {
    const rows = KEYS[event.key];
    if (!rows) return;
    event.preventDefault();
    choose(index + rows);
  };

  const reach = isRuler ? 8 : 5;
  // Percentages: a `calc` would be computed for every row in every frame.
  const edge = `${50 * (1 - rowSize / size)}%`;
  return (
    <div
      ref={box}
      role="listbox"
      tabIndex={0}
      aria-label={label}
      aria-orientation={isRuler ? "horizontal" : "vertical"}
      aria-activedescendant={`${id}${index}`}
      data-base-ui-swipe-ignore=""
      className={`relative min-w-0 flex-1 touch-pinch-zoom overflow-clip outline-none focus-visible:*:aria-selected:text-brand ${className}`}
      onPointerDown={press}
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
          aria-label={items[row]}
          aria-selected={row === index}
          aria-posinset={row + 1}
          aria-setsize={items.length}
          className="absolute flex items-center justify-center whitespace-nowrap will-change-[transform,opacity]"
          style={{ inset: isRuler ? `0 ${edge}` : `${edge} 0` }}
        >
          {children(items[row]!, row === index)}
        </div>
      ))}
    </div>
  );
}

import { Minus, Plus } from "lucide-react";
import { type ReactNode, useRef, useState } from "react";
import { followFinger } from "@/core/gestures";
import { digits, TextInput } from "./velmora_text_field";

interface QuantityProps {
  /** What is counted, for a screen reader. */
  label: string;
  value: number;
  /** Always within the range, also while a number is being typed. */
  onChanged: (value: number) => void;
  least?: number;
  most?: number;
}

/** A number between minus and plus. It can be typed as well; an empty field stands for the least. */
export function Quantity({ label, value, onChanged, least = 1, most = 99_999 }: QuantityProps) {
  /** As it stands in the field until that is left. */
  const [typed, setTyped] = useState<string | null>(null);
  const change = (to: number) => onChanged(Math.min(most, Math.max(least, to)));
  const step = (by: number) => {
    setTyped(null);
    change(value + by);
  };
  return (
    <div role="group" aria-label={label} data-repeats="" className="inline-flex h-28 shrink-0 gap-2 text-ink-soft">
      <Step label="减少" isEnd={value <= least} onStep={() => step(-1)}>
        <Minus className="size-14" />
      </Step>
      <TextInput
        aria-label={label}
        inputMode="numeric"
        enterKeyHint="done"
        autoComplete="off"
        className="w-44 bg-ground text-center text-14 tabular-nums"
        placeholder={String(least)}
        maxLength={String(most).length}
        filter={digits}
        value={typed ?? String(value)}
        onChange={(text) => {
          setTyped(text);
          change(Number(text));
        }}
        onFocus={({ target }) => target.select()}
        onBlur={() => setTyped(null)}
      />
      <Step label="增加" isEnd={value >= most} onStep={() => step(1)}>
        <Plus className="size-14" />
      </Step>
    </div>
  );
}

interface StepProps {
  label: string;
  isEnd: boolean;
  onStep: () => void;
  children: ReactNode;
}

/** Milliseconds until a long press begins to count, and between two steps of it. */
const LONG = 400;
const PACE = 80;

function Step({ label, isEnd, onStep, children }: StepProps) {
  const timer = useRef(0);
  const hasCounted = useRef(false);
  const step = useRef(onStep);
  step.current = onStep;

  const count = () => {
    hasCounted.current = true;
    step.current();
    timer.current = window.setTimeout(count, PACE);
  };
  return (
    <button
      type="button"
      aria-label={label}
      aria-disabled={isEnd}
      className="relative flex w-30 items-center justify-center bg-ground before:absolute before:-inset-y-8 before:inset-x-0 first:rounded-l-[calc(4*var(--spacing))] last:rounded-r-[calc(4*var(--spacing))] aria-disabled:text-[#C8C8C8]"
      onPointerDown={(event) => {
        hasCounted.current = false;
        timer.current = window.setTimeout(count, LONG);
        followFinger(event, { end: () => clearTimeout(timer.current) });
      }}
      onClick={() => hasCounted.current || onStep()}
    >
      {children}
    </button>
  );
}

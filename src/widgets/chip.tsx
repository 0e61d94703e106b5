import type { ReactNode } from "react";

interface ChipProps {
  text: ReactNode;
  isChosen: boolean;
  onTap: () => void;
  /** Another size: as wide as its text otherwise. */
  className?: string;
}

/** One of several things that can be chosen. */
export const Chip = ({ text, isChosen, onTap, className = "h-32 max-w-full truncate px-12 text-12" }: ChipProps) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`rounded-4 border border-ground bg-ground aria-pressed:border-brand aria-pressed:bg-brand/10 aria-pressed:text-brand ${className}`}
    onClick={() => onTap()}
  >
    {text}
  </button>
);

import type { ReactNode } from "react";

interface BarIconProps {
  title: string;
  /** For what is on or off. */
  isPressed?: boolean;
  onTap: () => void;
  children: ReactNode;
}

/** An icon over its name, beside the button of a page's bottom bar. */
export const BarIcon = ({ title, isPressed, onTap, children }: BarIconProps) => (
  <button
    type="button"
    aria-pressed={isPressed}
    className="relative flex shrink-0 flex-col items-center gap-2 text-11 text-ink-soft before:absolute before:-inset-x-14 before:-inset-y-10"
    onClick={() => onTap()}
  >
    <span className="flex h-21 items-center">{children}</span>
    {title}
  </button>
);

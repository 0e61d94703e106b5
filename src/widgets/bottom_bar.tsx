import type { ReactNode } from "react";
import { ChoiceMark } from "./velmora_choice";
import { VelmoraLongButton } from "./velmora_long_button";

/** A page's footer that holds more than buttons. */
export const BottomBar = ({ className = "", children }: { className?: string; children: ReactNode }) => (
  <div
    className={`relative flex items-center bg-white print:hidden px-24 py-10 shadow-[0_-2px_10px_rgb(0_0_0/0.05)] ${className}`}
  >
    {children}
  </div>
);

interface BarIconProps {
  title: string;
  /** For what is on or off. */
  isPressed?: boolean;
  onTap: () => void;
  children: ReactNode;
}

/** An icon over its name, beside the bar's button. */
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

interface ChooseAllBarProps {
  isAll: boolean;
  onAll: () => void;
  /** What is chosen, in figures. */
  children?: ReactNode;
  button: string;
  onPressed: () => void;
}

/** Below rows of which several can be chosen: all of them at once, and the button that takes what is chosen. */
export const ChooseAllBar = ({ isAll, onAll, children, button, onPressed }: ChooseAllBarProps) => (
  <BottomBar className="gap-16">
    <button
      type="button"
      role="checkbox"
      aria-checked={isAll}
      className="flex min-h-44 shrink-0 items-center gap-8 text-left"
      onClick={() => onAll()}
    >
      <ChoiceMark isChosen={isAll} size={18} />
      全选
      {children}
    </button>
    <VelmoraLongButton title={button} className="ml-auto max-w-160 flex-1" onPressed={onPressed} />
  </BottomBar>
);

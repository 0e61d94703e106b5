import { ChevronRight } from "lucide-react";
import type { AriaAttributes, ReactNode } from "react";
import { unit } from "./unit";

interface RowProps extends Pick<AriaAttributes, "aria-label" | "aria-pressed"> {
  /** Makes the whole row one button; without it the row may hold buttons of its own. */
  onTap?: () => void;
  /** What the page leaves free beside it; there too the row shows that it is pressed. */
  margin?: number;
  line?: string;
  className?: string;
  children: ReactNode;
}

/** A row of a page or list, from one side to the other, with a line below it. */
export function Row({
  onTap,
  margin = 24,
  line = "border-b-[0.5px] border-line",
  className = "min-h-56 py-8",
  children,
  ...aria
}: RowProps) {
  const Tag = onTap ? "button" : "div";
  return (
    <Tag
      {...aria}
      {...(onTap && { type: "button", onClick: () => onTap() })}
      className={`flex w-full items-center text-left ${onTap ? "presses-row" : ""} ${line} ${className}`}
      style={{ "--reach": unit(margin) } as object}
    >
      {children}
    </Tag>
  );
}

/** At the end of what leads on. 12 wide and high, less the room that the icon brings along. */
export const Arrow = ({ className = "text-ink-faint" }: { className?: string }) => (
  <ChevronRight className={`-m-4 size-20 shrink-0 print:hidden ${className}`} strokeWidth={1.6} />
);

import { ChevronRight } from "lucide-react";
import type { ReactNode } from "react";

interface ChooseListItemProps {
  title: string;
  subtitle?: ReactNode;
  /** A red star in the margin says that it has to be chosen. */
  isMissing?: boolean;
  onTap?: () => void;
  /** Stands at the right, in place of the arrow of a row that can be tapped. */
  children?: ReactNode;
}

/** What is asked for, small, over what was chosen. */
export function ChooseListItem({ title, subtitle, isMissing = false, onTap, children }: ChooseListItemProps) {
  const Row = onTap ? "button" : "div";
  return (
    <Row
      {...(onTap && { type: "button", onClick: onTap })}
      className={`flex h-68 w-full items-center gap-12 border-b border-ground text-left ${onTap ? "active:opacity-60" : ""}`}
    >
      <span className="min-w-0 flex-1">
        <span className="relative block text-13 text-ink-faint">
          {isMissing && <span className="absolute -left-10 text-brand">* </span>}
          {title}
        </span>
        {subtitle !== undefined && <span className="mt-5 block truncate text-16 leading-22">{subtitle}</span>}
      </span>
      {children ?? (onTap && <ChevronRight className="-mr-4 size-16 shrink-0 text-ink-faint" />)}
    </Row>
  );
}

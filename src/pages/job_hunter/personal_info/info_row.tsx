import { ChevronRight } from "lucide-react";
import type { ReactNode } from "react";

interface InfoRowProps {
  label: string;
  /** A red star says that it has to be filled in. */
  isMissing?: boolean;
  /** Makes the whole row one button with an arrow. */
  onTap?: () => void;
  note?: string;
  children: ReactNode;
}

export function InfoRow({ label, isMissing = false, onTap, note, children }: InfoRowProps) {
  const Row = onTap ? "button" : "div";
  return (
    <div className="mx-24 border-b border-line">
      <Row
        {...(onTap && { type: "button", onClick: onTap })}
        className={`flex min-h-60 w-full items-center gap-10 text-left text-14 ${onTap ? "active:opacity-60" : ""}`}
      >
        <span className="relative mr-auto shrink-0 text-ink-soft">
          {/* In the margin: the label does not move when the star goes. */}
          {isMissing && <span className="absolute -left-10 text-brand">* </span>}
          {label}
        </span>
        {children}
        {onTap && <ChevronRight className="-mr-4 size-16 shrink-0 text-ink-faint" />}
      </Row>
      {note && <p className="-mt-8 pb-12 text-12 text-ink-faint">{note}</p>}
    </div>
  );
}

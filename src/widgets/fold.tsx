import type { ReactNode } from "react";

interface FoldProps {
  isOpen: boolean;
  isSideways?: boolean;
  children: ReactNode;
}

/** Slides open and closed, so that nothing beside it jumps under the thumb; what would lie below the screen comes to sight. */
export const Fold = ({ isOpen, isSideways = false, children }: FoldProps) => (
  <div
    className={`grid transition-[grid-template,opacity] duration-200 ease-out ${isOpen ? "" : "opacity-0"}`}
    style={{ [isSideways ? "gridTemplateColumns" : "gridTemplateRows"]: isOpen ? "1fr" : "0fr" }}
    inert={!isOpen}
    onTransitionEnd={({ target, currentTarget, propertyName }) => {
      if (isOpen && target === currentTarget && propertyName === "grid-template-rows")
        currentTarget.scrollIntoView({ block: "nearest", behavior: "smooth" });
    }}
  >
    <div className="min-h-0 min-w-0 overflow-hidden">{children}</div>
  </div>
);

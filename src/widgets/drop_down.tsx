import { type ReactNode, useCallback, useState } from "react";
import { useBackHandler } from "@/core/navigator_hooks";

interface DropDownProps {
  isOpen: boolean;
  /** After a tap beside the panel, or the back key. The button that opened it closes it by itself. */
  onClose: () => void;
  panel: ReactNode;
  /** What the panel comes to lie over. */
  children: ReactNode;
}

/** Fills what a row leaves below it. Its panel drops out of the row, which stays bright while the rest is darkened. */
export function DropDown({ isOpen, onClose, panel, children }: DropDownProps) {
  const [isThere, setThere] = useState(isOpen);
  if (isOpen && !isThere) setThere(true);
  useBackHandler(
    useCallback(() => {
      if (isOpen) onClose();
      return isOpen;
    }, [isOpen, onClose]),
  );
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div className="contents" inert={isOpen}>
        {children}
      </div>
      {isThere && (
        <div className="absolute inset-0 z-20 overflow-hidden" inert={!isOpen}>
          <div
            className={`absolute inset-0 bg-black/30 transition-opacity duration-200 starting:opacity-0 ${isOpen ? "" : "opacity-0"}`}
            onClick={onClose}
            aria-hidden="true"
          />
          <div
            className={`relative max-h-[calc(100%-44*var(--spacing))] [--foot:0px] scrolls-y bg-white transition-transform duration-200 ease-out starting:-translate-y-full ${isOpen ? "" : "-translate-y-full"}`}
            onTransitionEnd={({ target, currentTarget }) => target === currentTarget && setThere(isOpen)}
          >
            {panel}
          </div>
        </div>
      )}
    </div>
  );
}

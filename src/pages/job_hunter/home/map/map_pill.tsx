/*
 * Draws a rounded button that takes taps even inside a parent that lets them through, with an
 * unseen ::before box that widens its tap area past the white.
 */
import type { ReactNode } from "react";

/** The small white buttons that float over the map. */
export const MapPill = ({
  className = "",
  onTap,
  children,
}: {
  className?: string;
  onTap: () => void;
  children: ReactNode;
}) => (
  <button
    type="button"
    className={`pointer-events-auto relative flex h-30 min-w-100 items-center justify-center gap-5 rounded-full bg-white px-10 text-12 font-medium shadow-md before:absolute before:-inset-7 ${className}`}
    onClick={onTap}
  >
    {children}
  </button>
);

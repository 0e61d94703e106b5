import type { ReactNode } from "react";

interface BadgeProps {
  count?: number;
  /** Above it the badge says "99+", for example. */
  most?: number;
  /** A mere dot. */
  isDot?: boolean;
  /** What the badge sits on, at its upper right corner; without it the badge stands in the line. */
  children?: ReactNode;
}

/** How much is unread; nothing when nothing is. */
export function Badge({ count = 0, most = Number.POSITIVE_INFINITY, isDot = false, children }: BadgeProps) {
  const corner = children ? "absolute bottom-full left-full" : "inline-block align-middle";
  const mark = isDot ? (
    <span
      className={`size-6 rounded-full bg-brand ${corner} ${children ? "-mb-8 -ml-8" : ""}`}
      role="img"
      aria-label="有新内容"
    />
  ) : (
    count > 0 && (
      <span
        className={`min-w-16 rounded-full border border-white bg-brand-gradient px-4 text-center text-10 leading-14 font-bold whitespace-nowrap text-white tabular-nums ${corner} ${children ? "-mb-12 -ml-10" : ""}`}
      >
        {count > most ? `${most}+` : count}
      </span>
    )
  );
  if (!children) return mark;
  return (
    <span className="relative inline-block">
      {children}
      {mark}
    </span>
  );
}

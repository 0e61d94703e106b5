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
  const mark = isDot ? (
    <span className="mr-auto inline-block size-6 rounded-full bg-brand align-middle" role="img" aria-label="有新内容" />
  ) : (
    count > 0 && (
      <span className="mr-auto inline-block min-w-16 rounded-full border border-white bg-brand-gradient px-4 text-center align-middle text-10 leading-14 font-bold whitespace-nowrap text-white tabular-nums">
        {count > most ? `${most}+` : count}
      </span>
    )
  );
  if (!children) return mark;
  return (
    <span className="relative inline-block">
      {children}
      {/* A long number grows back over what it sits on, and not over what stands beside that. */}
      <span
        className={`absolute bottom-full left-full flex w-22 flex-row-reverse ${isDot ? "-mb-8 -ml-8" : "-mb-12 -ml-10"}`}
      >
        {mark}
      </span>
    </span>
  );
}

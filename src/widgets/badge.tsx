import type { ReactNode } from "react";
import { unit } from "./unit";

interface BadgeProps {
  count?: number;
  /** Above it the badge says "99+", for example. */
  most?: number;
  /** A mere dot. */
  isDot?: boolean;
  /** So far a long number may reach beyond what it sits on; the rest of it covers that. */
  room?: number;
  /** What the badge sits on, at its upper right corner; without it the badge stands in the line. */
  children?: ReactNode;
}

/** How much is unread; nothing when nothing is. */
export function Badge({ count = 0, most = Number.POSITIVE_INFINITY, isDot = false, room = 28, children }: BadgeProps) {
  const mark = isDot ? (
    <span
      className="inline-block size-6 shrink-0 rounded-full bg-brand align-middle"
      role="img"
      aria-label="有新内容"
    />
  ) : (
    count > 0 && (
      <span
        data-late
        role="img"
        aria-label={`${count}条未读`}
        className="inline-block min-w-16 shrink-0 rounded-full border border-white bg-brand-gradient px-4 text-center align-middle text-10 leading-14 font-bold whitespace-nowrap text-white tabular-nums"
      >
        {count > most ? `${most}+` : count}
      </span>
    )
  );
  if (!children) return mark;
  return (
    <span className="relative inline-block">
      {children}
      <span
        className={`absolute bottom-full left-full flex flex-row-reverse ${isDot ? "-mb-8 -ml-8" : "-mb-12 -ml-10"}`}
        style={{ maxWidth: unit(10 + room) }}
      >
        {mark}
      </span>
    </span>
  );
}

import type { ReactNode } from "react";

export interface PropCardProps {
  /** Large, at the left: how many there are, say. */
  figure: ReactNode;
  unit?: string;
  title: ReactNode;
  line: string;
  /** What it is good for, or until when. */
  tag?: string;
  /** Used up or expired. */
  isOver?: boolean;
  /** Makes the whole card one button. */
  onTap?: () => void;
  /** Stands at the right end. */
  children?: ReactNode;
}

/** Refreshes or cards that somebody has, drawn as a coupon. */
export function PropCard({ figure, unit, title, line, tag, isOver = false, onTap, children }: PropCardProps) {
  const Tag = onTap ? "button" : "div";
  return (
    <Tag
      {...(onTap && { type: "button", onClick: () => onTap() })}
      className={`relative flex min-h-92 w-full items-center overflow-hidden rounded-8 border border-white bg-linear-to-r from-[#FFEBE6] to-white to-45% py-14 pr-12 text-left ${onTap ? "presses-row" : ""}`}
    >
      <span className={`flex w-full items-center ${isOver ? "opacity-40" : ""}`}>
        <span className="flex w-84 shrink-0 flex-col items-center self-stretch border-r border-dashed border-brand/25 px-6 text-center text-brand">
          <span className="my-auto">
            <span className="block text-28 leading-32 font-medium break-all">{figure}</span>
            {unit && <span className="block text-12">{unit}</span>}
          </span>
        </span>
        <span className="min-w-0 flex-1 px-12">
          <span className="block truncate text-17 font-medium">{title}</span>
          <span className="mt-4 block text-12 text-ink-faint">{line}</span>
          {tag && (
            <span className="mt-6 inline-block max-w-full rounded-2 bg-[#FEEAEA] px-6 py-2 text-10 text-brand">
              {tag}
            </span>
          )}
        </span>
        {children}
      </span>
    </Tag>
  );
}

/** In place of a title: the post that an exposure card works for. */
export const ShownPost = ({ title }: { title?: string | null }) => (
  <span className="flex items-baseline gap-6">
    <span className="truncate">{title}</span>
    <span className="shrink-0 text-12 font-normal text-ink-faint">使用职位</span>
  </span>
);

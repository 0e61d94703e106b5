import type { ReactNode } from "react";
import { VelmoraImage } from "../velmora_image";

interface CardProps {
  /** How it stands: a few short lines before the rest. */
  standing?: ReactNode;
  avatar: string | null;
  avatarSize?: number;
  title: string;
  /** Small, under the title. */
  lines: readonly string[];
  /** It is still to come: all of it is red. */
  isAwaited?: boolean;
  /** What can be done about it. */
  children?: ReactNode;
}

/** An interview in a list. */
export const InterviewCard = ({
  standing,
  avatar,
  avatarSize = 44,
  title,
  lines,
  isAwaited = false,
  children,
}: CardProps) => (
  <article className={`rounded-8 border bg-white p-12 ${isAwaited ? "border-brand text-brand" : "border-white"}`}>
    <div className="flex items-center">
      {standing && (
        <div
          className={`mr-12 flex w-56 shrink-0 flex-col items-center gap-4 self-stretch border-r pr-12 text-12 font-medium justify-center ${isAwaited ? "border-brand/18" : "border-ground text-ink-soft"}`}
        >
          {standing}
        </div>
      )}
      {VelmoraImage.userAvatar(avatar, { width: avatarSize, height: avatarSize })}
      <div className="ml-10 min-w-0 flex-1">
        <h3 className="truncate font-medium">{title}</h3>
        {lines.map((line) => (
          <p key={line} className={`mt-4 truncate text-12 ${isAwaited ? "" : "text-ink-faint"}`}>
            {line}
          </p>
        ))}
      </div>
    </div>
    {children}
  </article>
);

/** The time of day over how it stands. */
export const TimeAndState = ({ time, state }: { time: string; state: string }) => (
  <>
    <time className="text-14">{time}</time>
    {state}
  </>
);

/*
 * Draws a column of steps joined by a line that is coloured as far as progress has come, and,
 * apart from that, a dashed line. Both colour by position: the steps compare their index with the
 * current one, the dashes repeat a gradient.
 */
import type { ReactNode } from "react";
import { unit } from "./unit";

export interface StepLine {
  /** Takes the place of the dot. */
  icon?: ReactNode;
  title: ReactNode;
  content: ReactNode;
}

const REACHED = "var(--color-brand)";
const AHEAD = "rgb(151 151 151 / 0.15)";

/** Steps from top to bottom, red up to the current one. */
export const StepWidget = ({ steps, currentIndex }: { steps: readonly StepLine[]; currentIndex: number }) => (
  <ol>
    {steps.map(({ icon, title, content }, index) => {
      // The piece below one step and the piece above the next always match, as `currentIndex >
      // index` is the same as `currentIndex >= index + 1`. With three steps and `currentIndex` 1,
      // the line is red from step 0 to 1 and grey from 1 to 2; the outer ends are transparent but
      // still take up space, which keeps the dots aligned.
      const above = index === 0 ? "transparent" : currentIndex >= index ? REACHED : AHEAD;
      const below = index === steps.length - 1 ? "transparent" : currentIndex > index ? REACHED : AHEAD;
      return (
        <li key={index} aria-current={index === currentIndex ? "step" : undefined}>
          <div className="flex items-center gap-10">
            <div className="flex w-15 shrink-0 flex-col items-center self-stretch">
              <span className="min-h-6 w-1 flex-1" style={{ background: above }} />
              {icon ?? (
                <span
                  className="size-10 shrink-0 rounded-full"
                  style={{ background: currentIndex >= index ? REACHED : "#D8D8D8" }}
                />
              )}
              <span className="min-h-6 w-1 flex-1" style={{ background: below }} />
            </div>
            <div className="min-w-0 flex-1">{title}</div>
          </div>
          <div className="relative pb-20 pl-23">
            <span className="absolute inset-y-0 left-7 w-1" style={{ background: below }} />
            {content}
          </div>
        </li>
      );
    })}
  </ol>
);

/**
 * The pattern repeats after `dashHeight + dashSpace`: with 4 and 2, colour fills 0 to 4 and the
 * gap 4 to 6.
 */
interface DashedLineProps {
  color: string;
  dashHeight: number;
  dashSpace: number;
}

/** A vertical line of dashes, as high as its row. */
export const DashedLine = ({ color, dashHeight, dashSpace }: DashedLineProps) => (
  <span
    className="w-1 shrink-0 self-stretch"
    style={{
      background: `repeating-linear-gradient(${color} 0 ${unit(dashHeight)}, transparent 0 ${unit(dashHeight + dashSpace)})`,
    }}
  />
);

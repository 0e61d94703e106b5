import type { ReactNode } from "react";

interface ChartCardProps {
  title: string;
  /** What the chosen point stands for. */
  chosen?: string;
  children: ReactNode;
}

export const ChartCard = ({ title, chosen, children }: ChartCardProps) => (
  <section className="flex h-351 shrink-0 flex-col rounded-12 bg-[#FCFCFC] py-20 pl-20">
    <h2 className="text-18 font-medium">{title}</h2>
    {chosen !== undefined && <p className="mt-4 min-h-18 text-13 font-medium text-ink-soft">{chosen}</p>}
    <div className="min-h-0 flex-1">{children}</div>
  </section>
);

/** Where a line stands in its card. */
export const lineMeasures = (width: number) => ({ side: 45, top: 41.5, step: 33, labelAt: 222, width });

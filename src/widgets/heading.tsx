import type { ReactNode } from "react";

/** The title of a page whose app bar has none, and what there is to know about it. */
export const Heading = ({ title, note }: { title: string; note?: string }) => (
  <>
    <h1 className="pt-10 text-24 font-semibold">{title}</h1>
    {note && <p className="pt-6 text-13 text-ink-faint">{note}</p>}
  </>
);

/** The title of a part of a page. */
export const PartHeading = ({ children }: { children: ReactNode }) => (
  <h3 className="text-16 font-semibold">{children}</h3>
);

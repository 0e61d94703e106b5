import type { ComponentProps, ReactNode } from "react";
import { Chip } from "../chip";

interface GroupProps {
  title: string;
  note?: string;
  link?: ReactNode;
  children: ReactNode;
}

/** A title over the tiles of what can be chosen. */
export const FilterGroup = ({ title, note, link, children }: GroupProps) => (
  <section className="pb-20">
    <h3 className="flex items-center text-16 font-bold">
      {title}
      {note && <span className="text-12 font-normal text-ink-faint">{note}</span>}
      {link && <span className="ml-auto flex font-normal">{link}</span>}
    </h3>
    <div className="mt-12 flex flex-wrap gap-x-9 gap-y-14">{children}</div>
  </section>
);

/** A chip as wide as the others of its group. */
export const FilterTile = (chip: Omit<ComponentProps<typeof Chip>, "className">) => (
  <Chip {...chip} className="h-32 w-102 truncate px-4 text-11" />
);

import { Children, type ComponentProps, type ReactNode } from "react";
import { Spinner } from "@/core/spinner";
import { Chip } from "../chip";

interface GroupProps {
  title: string;
  note?: string;
  link?: ReactNode;
  children: ReactNode;
}

/** A title over the tiles of what can be chosen; without any, their dictionary is still on its way. */
export const FilterGroup = ({ title, note, link, children }: GroupProps) => (
  <section className="pb-20">
    <h3 className="flex items-center text-16 font-bold">
      {title}
      {note && <span className="text-12 font-normal text-ink-faint">{note}</span>}
      {link && <span className="ml-auto flex font-normal">{link}</span>}
    </h3>
    <div className="mt-12 flex flex-wrap gap-x-9 gap-y-14">
      {Children.count(children) > 0 ? (
        children
      ) : (
        <span role="status" aria-label="加载中" className="flex h-32 items-center">
          <Spinner className="size-18 text-ink-faint" />
        </span>
      )}
    </div>
  </section>
);

/** A chip as wide as the others of its group. */
export const FilterTile = (chip: Omit<ComponentProps<typeof Chip>, "className">) => (
  <Chip {...chip} className="h-32 w-102 truncate px-4 text-11" />
);

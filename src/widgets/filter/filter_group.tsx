import type { ReactNode } from "react";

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

export const FilterTile = ({
  text,
  isChosen,
  onTap,
}: {
  text: string | null;
  isChosen: boolean;
  onTap: () => void;
}) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`h-32 w-102 truncate rounded-4 border px-4 text-11 ${isChosen ? "border-brand bg-brand/10 text-brand" : "border-ground bg-ground"}`}
    onClick={() => onTap()}
  >
    {text}
  </button>
);

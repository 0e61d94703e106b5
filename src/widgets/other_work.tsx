import { observer } from "mobx-react-lite";

interface OtherWorkProps {
  list: { rows: readonly { otherWork: boolean | null }[]; notFound: string | null; leftOut?: string | null };
  /** The row above which it stands. */
  at: number;
  children: string;
}

/**
 * A list for one kind of work goes on with what comes near to it, where its order by distance or date begins anew: the line between the
 * two. Where there is nothing of that kind, the list says so in its first line.
 */
export const OtherWork = observer(({ list, at, children }: OtherWorkProps) => {
  const first = list.rows.findIndex(({ otherWork }) => otherWork);
  if (at !== first || (at === 0 && (list.notFound || list.leftOut))) return null;
  return (
    <p className="flex items-center gap-12 px-16 pt-20 pb-6 text-12 text-ink-faint before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
      {children}
    </p>
  );
});

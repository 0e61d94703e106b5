import { RowSheet } from "./row_sheet";

/** A post of the recruiter's, as far as its row shows it. */
export interface Position {
  id: number | null;
  postName: string | null;
  lowestMoney: number | null;
  maximumMoney: number | null;
}

export const PositionFilter = ({ positions, currentId }: { positions: Position[]; currentId: number | null }) => (
  <RowSheet title="职位筛选" rows={positions} isCurrent={({ id }) => id === currentId} text={PositionText} />
);

const PositionText = ({ postName, lowestMoney, maximumMoney }: Position) => (
  <span className="flex gap-8">
    <span className="truncate">{postName}</span>
    {!!lowestMoney && (
      <span className="shrink-0">{maximumMoney ? `${lowestMoney}-${maximumMoney}K` : `${lowestMoney}K`}</span>
    )}
  </span>
);

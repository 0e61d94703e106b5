import { VelmoraUtils } from "@/texts/velmora_utils";
import { RowSheet } from "./row_sheet";

/** A post of the recruiter's, as far as its row shows it. */
export interface Position {
  id: number | null;
  postName: string | null;
  lowestMoney: number | null;
  maximumMoney: number | null;
  /** 1 for a part-time post, which is paid in yuan for each unit. */
  type?: number | null;
  settlementUnit?: number | null;
}

export const PositionFilter = ({ positions, currentId }: { positions: Position[]; currentId: number | null }) => (
  <RowSheet title="职位筛选" rows={positions} isCurrent={({ id }) => id === currentId} text={PositionText} />
);

const PositionText = ({ postName, lowestMoney, maximumMoney, type, settlementUnit }: Position) => (
  <span className="flex gap-8">
    <span className="truncate">{postName}</span>
    {!!lowestMoney && (
      <span className="shrink-0">
        {VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, null, {
          type: type ?? 0,
          settlementUnit,
        })}
      </span>
    )}
  </span>
);

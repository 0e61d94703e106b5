/*
 * Asks in a sheet which of two orders a talent list takes, and hands the choice back as a flag.
 */
import { chooseRow } from "@/widgets/sheets/row_sheet";

const orders = [
  { name: "综合排序", isActiveFirst: false },
  { name: "活跃优先", isActiveFirst: true },
];

export const TalentSortBottomSheet = {
  /** Whether active talents come first; null when nothing was chosen. */
  async show(current: boolean): Promise<boolean | null> {
    const order = await chooseRow({
      title: "排序",
      rows: orders,
      isCurrent: ({ isActiveFirst }) => isActiveFirst === current,
      text: ({ name }) => name,
      showCancelIcon: true,
    });
    // With ?? a chosen false stays false, and only a missing choice becomes null.
    return order?.isActiveFirst ?? null;
  },
};

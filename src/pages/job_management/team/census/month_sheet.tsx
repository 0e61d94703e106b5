/*
 * Lets the user pick one of the twelve months in a sheet and hands the number back to whoever
 * opened it. The choice is kept inside the sheet until the button is pressed, and closing the
 * layer then delivers it.
 */
import { useState } from "react";
import { S } from "@/common/l10n";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Chip } from "@/widgets/chip";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";

/**
 * The index runs from 0 to 11, so one is added to get 1 to 12.
 */
const MONTHS = Array.from({ length: 12 }, (_, at) => at + 1);

const MonthSheet = ({ current }: { current: number }) => {
  const layer = useLayer();
  // Starts with the month in use, so confirming without a tap returns that same month.
  const [chosen, choose] = useState(current);
  return (
    <TitledSheet
      title="选择月份"
      footer={<VelmoraLongButton title={S.current.confirm} onPressed={() => layer.close(chosen)} />}
    >
      <div className="grid grid-cols-4 gap-10 pb-12">
        {MONTHS.map((month) => (
          <Chip
            key={month}
            text={DateTimeUtils.getMonthName(month)}
            isChosen={month === chosen}
            onTap={() => choose(month)}
            className="h-40 text-14"
          />
        ))}
      </div>
    </TitledSheet>
  );
};

export const MonthPickerBottomSheet = {
  show: (current: number) => navigator.openSheet<number>(<MonthSheet current={current} />),
};

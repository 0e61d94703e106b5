/*
 * Lets the user pick a job-search status from the dictionary's rows in a sheet. A tap closes the
 * layer with the row's code, which settles the promise that show returned.
 */
import { observer } from "mobx-react-lite";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import type { DefaultModel } from "@/model/default_model";
import { RowSheet } from "./row_sheet";

export const JobWantedDialog = {
  /** Picks a job-search status; hands back its code, also when it is the current one. */
  show: (currentStatus: number): Promise<number | null> =>
    navigator.openSheet(<JobStatusSheet currentStatus={currentStatus} />),
};

const JobStatusSheet = observer(({ currentStatus }: { currentStatus: number }) => {
  const layer = useLayer();
  // Without onChoose, RowSheet would close with the whole row instead of its code. A row with a
  // null code answers 0.
  return (
    <RowSheet
      title="求职状态"
      note="求职状态会影响你被推荐的频率，以及Boss的决策"
      showCancelIcon
      rows={itemsOf(DictionaryEnum.currentJobStatus)}
      isCurrent={({ code }) => code === currentStatus}
      text={StatusText}
      onChoose={({ code }) => layer.close(code ?? 0)}
    />
  );
});

/**
 * RowSheet calls this as a plain function for each row, so it must not use hooks. The strict
 * comparisons keep the badge off a row whose code is null.
 */
const StatusText = ({ code, name }: DefaultModel) => (
  <span className="flex items-center gap-12 text-14">
    {name}
    {(code === 0 || code === 1) && (
      <span className="rounded-2 bg-brand/20 px-7 py-4 text-11 leading-none text-brand">优先推荐</span>
    )}
  </span>
);

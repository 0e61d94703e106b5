/*
 * Holds the filter of the record list and starts the list again when the user picks another. The
 * list's fetcher reads the filter whenever it asks for a page, so the two can't drift apart.
 */
import { makeAutoObservable } from "mobx";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { PropApi } from "@/net/apis/prop_api";
import { recordsPageOf } from "@/net/list_reply";
import { propTypes } from "@/shared/prop_kind";
import { chooseRow } from "@/widgets/sheets/row_sheet";
import { cardKinds, cards } from "../../cards";

/**
 * The row for all kinds stands outside the sort, so it stays first and its null is never
 * subtracted.
 */
const FILTERS = [
  { title: "全部", propType: null },
  ...cardKinds
    .map((kind) => ({ title: cards[kind].shortTitle, propType: propTypes[kind] }))
    .sort((a, b) => a.propType - b.propType),
];

/** Which cards were handed out to whom. */
export class PropRecordLogic {
  filter = FILTERS[0]!;
  readonly records = new PagedList(
    (page) => recordsPageOf(PropApi.propAssignRecord(page, this.filter.propType)),
    ({ id }) => id,
  );

  constructor() {
    makeAutoObservable(this, { records: false }, { autoBind: true });
  }

  readonly showPropType = new Task(async (ask) => {
    const filter = await ask(
      chooseRow({
        title: "道具类型",
        rows: FILTERS,
        // Compared by title, since MobX wraps the stored filter and it is no longer the same
        // object as the row.
        isCurrent: (row) => row.title === this.filter.title,
        text: ({ title }) => title,
      }),
    );
    if (!filter) return;
    // Set before the restart, because the fetcher reads it for the first page.
    this.filter = filter;
    void this.records.restart();
  });
}

import { Loaded } from "@/core/loaded";
import { PagedList } from "@/core/paged_list";
import type { ChartModel } from "@/model/props/effect_models";
import { type ApiResponse, granted } from "@/net/api_response";
import { type RecordsPage, recordsPageOf } from "@/net/list_reply";

type AskChart = (id: number) => Promise<ApiResponse<ChartModel>>;
type AskPage<T> = (id: number, page: number) => Promise<ApiResponse<RecordsPage<T>>>;

const mapped = <A, B>(table: Record<string, A>, change: (one: A) => B): Record<string, B> =>
  Object.fromEntries(Object.entries(table).map(([title, one]) => [title, change(one)]));

/** What a prop has brought: how many people on each day, and who or what they are. Each has its title. */
export class Effects<T extends object> {
  readonly charts: Record<string, Loaded<ChartModel>>;
  readonly lists: Record<string, PagedList<T>>;

  constructor(
    id: () => number,
    charts: Record<string, AskChart>,
    lists: Record<string, AskPage<T>>,
    keyOf: (row: T) => unknown,
  ) {
    this.charts = mapped(charts, (ask) => new Loaded(() => granted(ask(id()))));
    this.lists = mapped(
      lists,
      (ask) =>
        new PagedList((page) => {
          if (page === 1) this.renewCharts(); // they stand above the list, and are pulled down with it
          return recordsPageOf(ask(id(), page));
        }, keyOf),
    );
  }

  private renewCharts() {
    for (const chart of Object.values(this.charts)) if (chart.state === "ready") void chart.load();
  }

  /** Asks anew for all that somebody has looked at. */
  renew() {
    for (const list of Object.values(this.lists)) void list.refreshSilently();
  }
}

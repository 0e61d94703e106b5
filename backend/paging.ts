import type { Input } from "./input.ts";
import type { Store, Values } from "./store/store.ts";

/** Pagination: which page is asked for, and the envelopes in which lists travel. */
export interface Page {
  pageNum: number;
  pageSize: number;
  /** 1 to get the row before the page too: if the app doesn't know it, rows were deleted and the list has shifted. */
  overlap?: number;
}

/** The offset. */
const before = ({ pageNum, pageSize, overlap = 0 }: Page) => Math.max(0, (pageNum - 1) * pageSize - overlap);

/** One page of an array that is filtered and sorted. */
export function pageOf<T>(rows: readonly T[], page: Page): T[] {
  return rows.slice(before(page), page.pageNum * page.pageSize);
}

/** Offset and limit for SQL. */
export const rowsOf = (page: Page) => ({ from: before(page), size: page.pageNum * page.pageSize - before(page) });

/** One page by SQL, whose rows hold the total. Behind the last page there is no row, so the first one is asked for it. */
export function selectPage<T extends { total: number }>(store: Store, sql: string, values: Values, page: Page) {
  const rows = store.select<T>(sql, { ...values, ...rowsOf(page) });
  const [first] = rows.length > 0 || before(page) === 0 ? rows : store.select<T>(sql, { ...values, from: 0, size: 1 });
  return { rows, total: first?.total ?? 0 };
}

/** Some lists have another name for the page's size. */
export const readPage = <S extends "pageSize" | "sizeNum" = "pageSize">(
  input: Input<"pageNum" | "overlap" | NoInfer<S>>,
  size = "pageSize" as S,
): Page => ({
  pageNum: Math.max(1, input.int("pageNum", 1)),
  pageSize: Math.min(100, Math.max(1, input.int(size, 10))),
  overlap: Math.min(1, Math.max(0, input.int("overlap", 0))),
});

/** The usual envelope. */
export const listPage = <T, R>(rows: readonly T[], page: Page, render: (row: T) => R) =>
  pageWith(pageOf(rows, page).map(render), rows.length, page);

/** The same for a page that is ready. */
export function pageWith<R>(list: R[], total: number, page: Page) {
  const { pageNum, pageSize } = page;
  const pages = Math.ceil(total / pageSize);
  const first = Math.max(1, Math.min(pageNum - 4, pages - 7));
  const links = Array.from({ length: Math.min(8, pages) }, (_, nth) => first + nth);
  return {
    total,
    list,
    pageNum,
    pageSize,
    size: list.length,
    startRow: list.length === 0 ? 0 : before(page) + 1,
    endRow: list.length === 0 ? 0 : before(page) + list.length,
    pages,
    prePage: pageNum - 1,
    nextPage: pageNum < pages ? pageNum + 1 : 0,
    isFirstPage: pageNum === 1,
    isLastPage: pageNum >= pages,
    hasPreviousPage: pageNum > 1,
    hasNextPage: pageNum < pages,
    navigatePages: 8,
    navigatepageNums: links,
    navigateFirstPage: links[0] ?? 0,
    navigateLastPage: links.at(-1) ?? 0,
  };
}

/** The envelope of a company's own lists. */
export function recordsPage<T, R>(rows: readonly T[], page: Page, render: (row: T) => R) {
  const { pageNum, pageSize } = page;
  return {
    records: pageOf(rows, page).map(render),
    total: rows.length,
    size: pageSize,
    current: pageNum,
    orders: [],
    optimizeCountSql: true,
    searchCount: true,
    maxLimit: null,
    countId: null,
    pages: Math.ceil(rows.length / pageSize),
  };
}

/** A third one: the rows stand beside the code instead of under "data". */
export const table = <T>(rows: readonly T[], total = rows.length) => ({ total, rows, code: 200, msg: "查询成功" });

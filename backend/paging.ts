import type { Input } from "./input.ts";

export interface Page {
  pageNum: number;
  pageSize: number;
}

/** The asked-for page of a list that is already filtered and sorted. */
export function pageOf<T>(rows: readonly T[], { pageNum, pageSize }: Page): T[] {
  return rows.slice((pageNum - 1) * pageSize, pageNum * pageSize);
}

export const readPage = (input: Input): Page => ({
  pageNum: Math.max(1, input.int("pageNum", 1)),
  pageSize: Math.min(100, Math.max(1, input.int("pageSize", input.int("sizeNum", 10)))),
});

/** The page that most lists travel in. */
export function listPage<T, R>(rows: readonly T[], { pageNum, pageSize }: Page, render: (row: T) => R) {
  const list = pageOf(rows, { pageNum, pageSize }).map(render);
  const total = rows.length;
  const pages = Math.ceil(total / pageSize);
  const first = Math.max(1, Math.min(pageNum - 4, pages - 7));
  const links = Array.from({ length: Math.min(8, pages) }, (_, nth) => first + nth);
  return {
    total,
    list,
    pageNum,
    pageSize,
    size: list.length,
    startRow: list.length === 0 ? 0 : (pageNum - 1) * pageSize + 1,
    endRow: list.length === 0 ? 0 : (pageNum - 1) * pageSize + list.length,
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

/** The page in which a company's own lists travel. */
export function recordsPage<T, R>(rows: readonly T[], { pageNum, pageSize }: Page, render: (row: T) => R) {
  return {
    records: pageOf(rows, { pageNum, pageSize }).map(render),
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

/** A table's reply: the rows stand beside the code instead of under "data". */
export const table = (rows: readonly unknown[], total = rows.length) => ({ total, rows, code: 200, msg: "查询成功" });

import type { Clock } from "../clock.ts";
import { type Page, pageOf } from "../kit.ts";

/** A row with the moment since when its reader wants to see no more of it. */
export interface Hideable {
  hiddenAt: number | null;
}

/**
 * People wave rows away while they read on. What went since the first page keeps its place before the next one:
 * else that page would begin too late and skip as many rows.
 */
export class PageTurner {
  private readonly begun = new Map<string, number>();

  constructor(private readonly clock: Clock) {}

  /** The rows to take the page from; `list` tells whose list it is, and which. */
  shown<T extends Hideable>(rows: readonly T[], { pageNum, pageSize }: Page, list: unknown): T[] {
    const key = JSON.stringify(list);
    const since = (pageNum > 1 && this.begun.get(key)) || this.clock.now();
    this.begun.set(key, since);
    const before = (pageNum - 1) * pageSize;
    return rows
      .filter(({ hiddenAt }) => hiddenAt === null || hiddenAt >= since)
      .filter(({ hiddenAt }, place) => hiddenAt === null || place < before);
  }
}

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

import { anyText, bool, int, list, optional, record } from "@/core/record";
import { listOf, type RecordType } from "./fields";

/*
 * The server pages its lists in four shapes. Each function gives the fields of one, around the record that is listed.
 */

interface Item {
  toJson(): unknown;
}

export const listPage = <T extends Item>(item: RecordType<T>) => ({
  total: int,
  list: listOf(item),
  pageNum: int, // from 1
  pageSize: int,
  size: int,
  startRow: int,
  endRow: int,
  pages: int,
  prePage: int,
  nextPage: int,
  isFirstPage: bool,
  isLastPage: bool,
  hasPreviousPage: bool,
  hasNextPage: bool,
  navigatePages: int,
  navigatepageNums: optional(list(int)),
  navigateFirstPage: int,
  navigateLastPage: int,
});

export class PageOrder extends record({ asc: bool, column: anyText }) {}

export const recordsPage = <T extends Item>(item: RecordType<T>) => ({
  countId: anyText,
  current: int, // from 1
  maxLimit: int,
  optimizeCountSql: bool,
  orders: listOf(() => PageOrder),
  pages: int,
  records: listOf(item),
  searchCount: bool,
  size: int,
  total: int,
});

/** Searches, notices and a company's posts travel in this one. */
export const foundPage = <T extends Item>(item: RecordType<T>) => ({
  records: listOf(item),
  total: int,
  size: int,
  current: int,
  optimizeCountSql: bool,
  searchCount: bool,
  maxLimit: anyText,
  countId: anyText,
  pages: int,
});

/** This one is a whole reply, code and message included. */
export const rowsPage = <T extends Item>(item: RecordType<T>) => ({
  total: int,
  rows: listOf(item),
  code: int,
  msg: anyText,
});

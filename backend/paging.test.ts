import { expect, test } from "vitest";
import { pageInOrder, pageOf } from "./paging.ts";
import { Random } from "./random.ts";
import { atOnce } from "./steps.ts";

test("a page of a list without order is that of the sorted one", () => {
  const random = new Random();
  const rows = Array.from({ length: 500 }, () => random.int(0, 300));
  const order = (a: number, b: number) => a - b;
  for (const among of [rows, rows.toSorted(order), rows.toSorted(order).reverse(), []])
    for (const pageNum of [1, 2, 30, 50, 51, Number.MAX_SAFE_INTEGER]) {
      const page = { pageNum, pageSize: 10 };
      expect(atOnce(pageInOrder(among, page, order)), `${pageNum}`).toEqual(pageOf(among.toSorted(order), page));
    }
});

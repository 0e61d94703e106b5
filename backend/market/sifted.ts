import type { Page } from "../paging.ts";
import type { Answers } from "../search/answers.ts";
import type { Values } from "../store/store.ts";

interface Row {
  id: number;
  /** 1 behind all that have to do with the very kind of work that the list is for. */
  isOther: number;
}

interface Found<R> {
  rows: R[];
  /** How many there are in all. */
  total: number;
}

export interface Sifted<R> {
  /** A page by other wishes than those of the request; `among` only of some. */
  select: (others: Values, page: Page, among?: Float64Array) => Found<R> | Promise<Found<R>>;
  /** What the request wishes. */
  wishes: Values;
  /** The same wishes without a filter. What stands above the list is none: a place, a tab, what is typed. */
  anything: Values;
  /** The pay that was typed, "" for none, and the wishes for any other. */
  pay: string;
  anyPay: Values;
  /** The name of the kind of work that the list is for. */
  kind: string;
  /** What the words say that were typed. */
  typed: Answers;
}

const FIRST: Page = { pageNum: 1, pageSize: 1 };

/**
 * A page of a list, and what it lacks: `notFound` was asked for and isn't there, `leftOut` is there but not by the filter; that is "" where
 * the filter leaves nothing. Only a list that lacks something is looked through again without its filter.
 */
export async function sift<R extends Row>(page: Page, list: Sifted<R>) {
  const { select, wishes, pay, anyPay, kind, typed } = list;
  const anything = pay ? list.anything : { ...list.anything, ...anyPay };
  const isSifted = Object.keys(anything).some((name) => wishes[name] !== anything[name]);
  const work = isSifted || pay ? typed.work : undefined;
  const own = work?.own();
  const hasOwn = async (others: Values) => (await select(others, FIRST, own)).rows[0]?.isOther === 0;
  const lacksOwn = async ({ rows }: Found<R>, others: Values) =>
    own ? !rows.some(({ id }) => own.includes(id)) && !(await hasOwn(others)) : rows[0]?.isOther === 1;

  let found = await select({}, page);
  const isOtherPay =
    pay !== "" && (found.total === 0 || (!!own && (await lacksOwn(found, {})) && (await hasOwn(anyPay))));
  const others = isOtherPay ? anyPay : {};
  if (isOtherPay) found = await select(others, page);
  const tell = (notFound: string | null, leftOut: string | null = null) => ({ ...found, notFound, leftOut });
  if (page.pageNum > 1) return tell(null);

  const isLacking = await lacksOwn(found, others);
  if (isSifted) {
    if (found.total === 0 && (await select({ ...anything, ...anyPay }, FIRST)).total > 0) return tell(null, "");
    if (isLacking && (await hasOwn({ ...anything, ...others }))) return tell(null, work?.said ?? kind);
    if (isOtherPay && (await hasOwn(anything))) return tell(null, pay);
  }
  return tell(typed.notFound ?? (isOtherPay ? pay : isLacking && !work ? kind : null));
}

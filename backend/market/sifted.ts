import type { Page } from "../paging.ts";
import type { Answers } from "../search/answers.ts";
import type { Values } from "../store/store.ts";

/** A row of such a list. */
export interface Sifted {
  id: number;
  /**
   * 0 for the very kind of work that the list is for, or who bears the name that was typed; 1 for that work in another form, such as
   * part-time, and 2 for all others.
   */
  isOther: number;
}

interface Found<R> {
  rows: R[];
  /** How many there are in all. */
  total: number;
}

export interface Sieve<R> {
  /** A page by other wishes than those of the request; `among` only of some. */
  select: (others: Values, page: Page, among?: Float64Array) => Found<R> | Promise<Found<R>>;
  /** The same of any work, for where nobody has the one that is asked for. */
  selectAny: (others: Values, page: Page) => Found<R> | Promise<Found<R>>;
  /** What the request wishes. */
  wishes: Values;
  /** The filter of a request without one. What stands above the list is none: a place, a tab, what is typed. */
  anything: Values;
  /** The pay that was typed, "" for none. */
  pay: string;
  /** The pay that was typed where the filter asks for another. */
  overruled: { pay: string; lowest: number; highest: number } | null;
  /** The name of the kind of work that the list is for. */
  kind: string;
  /** What the words say that were typed. */
  typed: Answers;
}

export const ANY_PAY: Values = { lowest: 0, highest: Number.POSITIVE_INFINITY };

/** Whether these wishes leave out what those without a filter don't. */
export const isSiftedBy = (wishes: Values, noFilter: Values) =>
  Object.keys(noFilter).some((name) => wishes[name] !== noFilter[name]);

const FIRST: Page = { pageNum: 1, pageSize: 1 };

/** How well a list answers: with nothing, with what is only like the kind of work that is asked for, with that in another form, or itself. */
enum Fit {
  none,
  alike,
  inOtherForm,
  own,
}

/**
 * A page of a list, and what it lacks: `notFound` was asked for and isn't there, `leftOut` is there but not by the filter; that is "" where
 * the filter leaves nothing. Only a list that lacks something is looked through again without its filter.
 */
export async function sift<R extends Sifted>(page: Page, list: Sieve<R>) {
  const { select, selectAny, wishes, pay, overruled, kind, typed } = list;
  const meant = typed.meant ?? kind;
  const noFilter = pay ? list.anything : { ...list.anything, ...ANY_PAY }; // pay that is typed is none
  const isSifted = isSiftedBy(wishes, noFilter);
  const own = typed.meant && (isSifted || pay) ? typed.own?.() : undefined;

  const look = async (others: Values, on: Page) => {
    const found = await select(others, on);
    const { rows } = found;
    const [first] = rows;
    if (!first) return { found, fit: Fit.none, isOtherPay: false };
    const hasOwn = own && (rows.some(({ id }) => own.includes(id)) || (await select(others, FIRST, own)).total > 0);
    const fit: Fit = own ? (hasOwn ? Fit.own : Fit.alike) : Fit.own - first.isOther;
    return { found, fit, isOtherPay: false };
  };
  /** For the pay that was typed, or for any where that answers better. */
  const answer = async (others: Values, on = FIRST) => {
    const asked = await look(others, on);
    if (!pay || asked.fit === Fit.own) return asked;
    const other = await look({ ...others, ...ANY_PAY }, on);
    return other.fit > asked.fit ? { ...other, isOtherPay: true } : asked;
  };

  /** Where nobody has the work that is asked for, the list goes on with all other; a word that names none is looked for alone. */
  const work = typed.hits ? typed.meant : kind;
  const anyWork = (others: Values) => selectAny(pay ? { ...others, ...ANY_PAY } : others, page);

  if (page.pageNum > 1) {
    const others = pay && (await answer({})).isOtherPay ? ANY_PAY : {};
    const found = await select(others, page);
    return { ...(found.total > 0 || !work ? found : await anyWork({})), notFound: null, leftOut: null };
  }
  const { found, fit, isOtherPay } = await answer({}, page);
  const leavesOut = (leftOut: string) => ({ ...found, notFound: null, leftOut });
  if (isSifted && (fit < Fit.own || isOtherPay)) {
    const all = await answer(noFilter);
    if (all.fit > fit) return leavesOut(fit === Fit.none ? "" : meant);
    if (isOtherPay && !all.isOtherPay) return leavesOut(pay);
  }
  if (fit === Fit.none && work) {
    const others = await anyWork({});
    if (others.total > 0) return { ...others, notFound: work, leftOut: null };
    if (isSifted && (await anyWork(noFilter)).total > 0) return leavesOut("");
  }
  if (overruled && fit > Fit.none) {
    const { pay, lowest, highest } = overruled;
    const paidSo = await look({ ...list.anything, lowest, highest }, FIRST);
    if (paidSo.fit >= fit) return leavesOut(pay);
  }
  const lacking = isOtherPay ? pay : fit === Fit.alike && (typed.named || !own) ? meant : null;
  return { ...found, notFound: typed.notFound ?? lacking, leftOut: null };
}

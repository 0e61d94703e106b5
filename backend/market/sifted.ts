import type { Page } from "../paging.ts";
import type { Answers } from "../search/answers.ts";
import type { Values } from "../store/store.ts";

interface Row {
  id: number;
  /** 1 behind all that have to do with the very kind of work that the list is for, or bear the name that was typed. */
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
  /** The pay that was typed where the filter asks for another. */
  overruled: { pay: string; lowest: number; highest: number } | null;
  /** The name of the kind of work that the list is for. */
  kind: string;
  /** What the words say that were typed. */
  typed: Answers;
}

const FIRST: Page = { pageNum: 1, pageSize: 1 };

/** How well a list answers: with nothing, with what is only like the kind of work that is asked for, or with that itself. */
enum Fit {
  none,
  alike,
  own,
}

/**
 * A page of a list, and what it lacks: `notFound` was asked for and isn't there, `leftOut` is there but not by the filter; that is "" where
 * the filter leaves nothing. Only a list that lacks something is looked through again without its filter.
 */
export async function sift<R extends Row>(page: Page, list: Sifted<R>) {
  const { select, wishes, pay, anyPay, overruled, kind, typed } = list;
  const meant = typed.meant ?? kind;
  const noFilter = pay ? list.anything : { ...list.anything, ...anyPay }; // pay that is typed is none
  const isSifted = Object.keys(noFilter).some((name) => wishes[name] !== noFilter[name]);
  const own = typed.meant && (isSifted || pay) ? typed.own?.() : undefined;

  const look = async (others: Values, first: Page) => {
    const found = await select(others, first);
    const { rows } = found;
    let isOwn = rows[0]?.isOther === 0;
    if (own) isOwn = rows.some(({ id }) => own.includes(id)) || (await select(others, FIRST, own)).total > 0;
    return { found, fit: rows.length === 0 ? Fit.none : isOwn ? Fit.own : Fit.alike, isOtherPay: false };
  };
  /** For the pay that was typed, or for any where that answers better. */
  const answer = async (others: Values, first = FIRST) => {
    const asked = await look(others, first);
    if (!pay || asked.fit === Fit.own) return asked;
    const other = await look({ ...others, ...anyPay }, first);
    return other.fit > asked.fit ? { ...other, isOtherPay: true } : asked;
  };

  if (page.pageNum > 1) {
    const others = pay && (await answer({})).isOtherPay ? anyPay : {};
    return { ...(await select(others, page)), notFound: null, leftOut: null };
  }
  const { found, fit, isOtherPay } = await answer({}, page);
  const leavesOut = (leftOut: string) => ({ ...found, notFound: null, leftOut });
  if (isSifted && (fit < Fit.own || isOtherPay)) {
    const all = await answer(noFilter);
    if (all.fit > fit) return leavesOut(fit === Fit.none ? "" : meant);
    if (isOtherPay && !all.isOtherPay) return leavesOut(pay);
  }
  if (overruled && fit > Fit.none) {
    const { pay, lowest, highest } = overruled;
    const paidSo = await look({ ...list.anything, lowest, highest }, FIRST);
    if (paidSo.fit >= fit) return leavesOut(pay);
  }
  const lacking = isOtherPay ? pay : fit === Fit.alike && (typed.named || !own) ? meant : null;
  return { ...found, notFound: typed.notFound ?? lacking, leftOut: null };
}

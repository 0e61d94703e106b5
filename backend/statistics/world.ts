import type { Store } from "../store/store.ts";

/** What is counted, as the app names it; `DailyCounts` tells what each of them means. */
export const FIGURES = [
  "lookFromMe",
  "lookToMe",
  "dzhFromMe",
  "dzhToMe",
  "gtFromMe",
  "getResume",
  "exchangePhone",
  "exchangeWechat",
  "interviewInvitation",
  "interviewAgree",
] as const;

export type Figure = (typeof FIGURES)[number];

/** The counts of one recruiter's day. */
export interface Day {
  /** 0 for the whole company. */
  recruiterId: number;
  /** The company's day, such as "1001/2026-12-26". */
  of: string;
  /** Each talent by "post/talent", with the time when it last happened; the post is 0 where none is known. */
  people: Partial<Record<Figure, Record<string, number>>>;
  /** When it first happened, for those with whom it happened again. */
  firsts?: Partial<Record<Figure, Record<string, number>>>;
  /** Anonymous counts of deleted accounts, and the company's totals: by post, and under 0 for all. */
  gone: Partial<Record<Figure, Record<number, number>>>;
}

export const statisticTables = (store: Store) => ({
  /** By the date, the company and the recruiter. */
  days: store.table<Day>("statisticDays", ["of"]),
});

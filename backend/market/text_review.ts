import { NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { say } from "../../src/shared/sentence.ts";
import { countedAs } from "../rate_limits.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import type { Market } from "./market.ts";
import type { Company, LastWords, Post, TextReview } from "./world.ts";

/*
 * What a company and its recruiters tell in their own words goes the way of its posts: others read it at once and it is reviewed after,
 * or before where something of its author's was refused. Its record holds what others read.
 */

/** So many that have passed can be refused one after the other. */
const MOST_PASSED = 5;

export type Told<T extends object> = T & { review?: TextReview<T> };

/** Those of the company's introduction and its work addresses. */
export const reviewsIn = ({ review, addresses }: DeepReadonly<Company>) =>
  [review, ...addresses.map((one) => one.review)].filter((one) => one !== undefined);

/** The last words wait, and others read those before. */
export const hasUnseen = ({ review }: { review?: LastWords<object> }) => review?.isShown === false;

/** The last words of its authors, as they read and change them. */
export const withLastWords = <T extends { review?: LastWords<object> }>(one: T): T =>
  hasUnseen(one) ? { ...one, ...one.review?.other } : one;

function swap<T extends object>(one: T, review: LastWords<T>): void {
  const shown = Object.fromEntries(Object.keys(review.other).map((key) => [key, one[key as keyof T]])) as T;
  Object.assign(one, review.other);
  Object.assign(review, { other: shown, isShown: !review.isShown });
}

function passedWith<T extends object>({ status, other, by, at, passed = [] }: TextReview<T>) {
  return status === ReviewStatus.passed ? [...passed, { before: other, by, at }].slice(-MOST_PASSED) : passed;
}

/** What others read in place of the last words, if a review has passed it. */
export const standing = <T extends object>({ isShown, passed = [] }: TextReview<T>) =>
  isShown ? undefined : passed.at(-1);

/** Refuses that after all: others read what had passed before. */
export function takeBack<T extends object>(one: T, review: TextReview<T>): void {
  Object.assign(one, standing(review)?.before);
  review.passed = review.passed?.slice(0, -1);
}

/** Changes the words. */
export function rewrite<T extends object>(
  market: Market,
  company: DeepReadonly<Company> | undefined,
  one: Told<T>,
  text: T,
  by: number,
): void {
  const now = withLastWords(one);
  if (Object.entries(text).every(([key, value]) => now[key as keyof T] === value)) return; // the answer may have got lost
  const reviews = [one.review, ...(company ? reviewsIn(company) : [])];
  if (one.review?.status === ReviewStatus.waits) {
    // Nobody needs to do that more often than thirty times a day.
    market.backend.limits.records.take(`texts ${countedAs(market.account(by)!)}`, 10);
  }
  const mustWait = market.isWatched(by) || reviews.some((review) => review?.by === by && !review.isShown);
  if (one.review?.isShown && one.review.status === ReviewStatus.waits) swap(one, one.review); // nobody has passed these
  const passed = one.review && passedWith(one.review);
  one.review = { other: text, isShown: false, status: ReviewStatus.waits, reason: null, by, at: market.now, passed };
  if (!mustWait) {
    swap(one, one.review);
    return;
  }
  const content = say`您近期有内容未通过审核，本次修改将在审核通过后展示，届时将通知您。`;
  notify(market.backend, by, { type: NoticeType.system, title: say`内容正在审核`, content });
}

/** Changes an open post of which something has passed: it goes on with that while newer words wait. */
export function amend(post: Post, words: Partial<Post>, mustWait: boolean): void {
  post.writtenBy ??= post.belonger;
  if (post.review?.isShown) swap(post, post.review); // nobody has passed these
  post.review = { other: words, isShown: false };
  if (!mustWait) swap(post, post.review);
}

/** Its last words have passed, and replace all before them. */
export const settle = (post: Post) =>
  Object.assign(post, withLastWords(post), { awaitsReview: false, review: undefined, refusedEdit: undefined });

/** Refuses the words that the operator saw. What their author has written since waits, unseen by others. */
export function turnDown<T extends object>(one: T, review: TextReview<T>, reason: string, seenAt: number): void {
  if (review.at === seenAt) decide(one, review, ReviewStatus.refused, reason);
  else decide(one, review, ReviewStatus.waits, null);
}

/** Decides, also once more: others read these words, or those before. */
export function decide<T extends object>(one: T, review: TextReview<T>, status: ReviewStatus, reason: string | null) {
  if (review.isShown !== (status === ReviewStatus.passed)) swap(one, review);
  Object.assign(review, { status, reason });
}

import type { Random } from "../../random.ts";
import { GIVEN, SURNAMES } from "./texts.ts";

/** What every maker of sample data draws on. */
export interface Sampler {
  random: Random;
  /** The next free id. */
  id(): number;
  /** The moment that many days before the world began, at some time of a working day. */
  daysAgo(days: number): number;
  now: number;
  /** The day of it, as the app reads it. */
  today: string;
}

export const personName = (random: Random, sex: 0 | 1) => random.pick(SURNAMES) + random.pick(GIVEN[sex]);

export const two = (number: number) => String(number).padStart(2, "0");

/** Months are counted through, so that periods are plain sums. */
export const monthsTo = (date: string) => Number(date.slice(0, 4)) * 12 + Number(date.slice(5, 7)) - 1;
export const month = (count: number) => `${Math.floor(count / 12)}-${two((count % 12) + 1)}`;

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

export const DAY = 86_400_000;

export const personName = (random: Random, sex: 0 | 1) => random.pick(SURNAMES) + random.pick(GIVEN[sex]);

import { Category } from "../../src/shared/codes.ts";
import { bandOf, dictionaries } from "../reference/dictionaries.ts";
import { monthlyPay } from "./market.ts";
import type { Post } from "./world.ts";

const MONTHS = 12;

/** The month of a moment, counted on from the year 0. */
function monthOf(ms: number): number {
  const at = new Date(ms);
  return MONTHS * at.getFullYear() + at.getMonth();
}

/** How many posts were published in each of the last twelve months, the current one last. */
export function postsByMonth(
  published: readonly number[],
  now: number,
): { year: number; month: number; count: number }[] {
  const counts = new Map<number, number>();
  for (const at of published) {
    const month = monthOf(at);
    counts.set(month, (counts.get(month) ?? 0) + 1);
  }
  return Array.from({ length: MONTHS }, (_, nth) => {
    const month = monthOf(now) - MONTHS + 1 + nth;
    return { year: Math.floor(month / MONTHS), month: (month % MONTHS) + 1, count: counts.get(month) ?? 0 };
  });
}

interface Group {
  name: string;
  amount: number;
  num: number;
}

/** Shares in per cent with two decimals; rounding never makes them add up to anything but 100. */
function inPerCent(groups: readonly Group[]) {
  const shown = groups.filter(({ amount }) => amount > 0);
  const total = shown.reduce((sum, { amount }) => sum + amount, 0);
  let given = 0;
  let amounts = 0;
  return shown.map(({ name, amount, num }) => {
    amounts += amount;
    const upTo = Math.round((amounts / total) * 10000);
    const share = (upTo - given) / 100;
    given = upTo;
    return { name, value: `${share}%`, num };
  });
}

const items = (category: number) => dictionaries.get(category) ?? [];

const middleOf = (post: Post): number | null => {
  const pay = monthlyPay(post);
  return pay && (pay.from + pay.to) / 2;
};

/** How the pay offered spreads over the salary bands. */
export function payByBand(posts: readonly Post[]) {
  const pays = posts.map(middleOf).filter((pay) => pay !== null);
  return inPerCent(
    items(Category.salary)
      .filter(({ code }) => code !== 0)
      .map(({ name }) => {
        const { from, to } = bandOf(name);
        const count = pays.filter((pay) => pay >= from && pay < to).length;
        return { name, amount: count, num: count };
      }),
  );
}

export type Requirement = "experience" | "background";

const groupsOf = (posts: readonly Post[], by: Requirement) =>
  items(by === "experience" ? Category.experience : Category.education).map(({ code, name }) => ({
    name,
    held: posts.filter((post) => post[by] === code),
  }));

/** How many posts ask for each level of experience or education. */
export const postsByRequirement = (posts: readonly Post[], by: Requirement) =>
  inPerCent(groupsOf(posts, by).map(({ name, held }) => ({ name, amount: held.length, num: held.length })));

/** Average pay for each level, in thousands. */
export const payByRequirement = (posts: readonly Post[], by: Requirement) =>
  groupsOf(posts, by).flatMap(({ name, held }) => {
    const pays = held.map(middleOf).filter((pay) => pay !== null);
    const average = pays.reduce((sum, pay) => sum + pay, 0) / pays.length;
    return pays.length > 0 ? { name, value: Math.round(average * 10) / 10, num: pays.length } : [];
  });

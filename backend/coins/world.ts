import type { Store } from "../store/store.ts";
import type { World } from "../world.ts";

/** Whose 岚豆: a person's own, or a company's. */
export type Purse = `user/${number}` | `company/${number}`;

/** 岚豆 that came into a purse, or went out of it when the amount is below 0. */
export interface Movement {
  id: number;
  purse: Purse;
  amount: number;
  cause: "deposit" | "envelope";
  at: number;
}

export const coinTables = (store: Store) => ({
  movements: store.table<Movement>("movements", ["purse"]),
});

/** What companies have put in: enough, next to nothing, something. */
const COMPANIES = [1000, 5, 300];

export function seedCoins({ market, coins }: World, now: number): void {
  const purses: [Purse, amount: number][] = [
    ...market.resumes.look().map(({ userId }): [Purse, number] => [`user/${userId}`, 20]),
    ...market.companies
      .look()
      .map(({ id }, nth): [Purse, number] => [`company/${id}`, COMPANIES[nth % COMPANIES.length]!]),
  ];
  for (const [nth, [purse, amount]] of purses.entries())
    coins.movements.set(nth + 1, { id: nth + 1, purse, amount, cause: "deposit", at: now });
}

/*
 * Keeps a table of totals beside the daily records, and adds it up for a period. One function
 * turns a day's record into rows, which the writer given to the store saves; reading then needs
 * the table alone. Both sides rely on 0 standing for the whole company or for all posts.
 */
import type { Backend } from "../kit.ts";
import type { Store } from "../store/store.ts";
import type { World } from "../world.ts";
import type { Period, Scope } from "./daily_counts.ts";
import { type Day, FIGURES, type Figure } from "./world.ts";

/** How many talents each figure has on a day, by post and under 0 for all: a chart of a year adds them up, and reads none of the people. */
const COUNTS = `
  CREATE TABLE day_counts (
    company INT, recruiter INT, post INT, date TEXT, figure TEXT, count INT, PRIMARY KEY (company, recruiter, post, date, figure)
  ) WITHOUT ROWID;
`;

/**
 * Without "WHERE true", SQLite would take ON CONFLICT for the condition of a join. Equal counts
 * are left unwritten.
 */
const COUNTED = `
  INSERT INTO day_counts SELECT :company, :recruiter, value ->> 1, :date, value ->> 0, value ->> 2 FROM json_each(:counts) WHERE true
  ON CONFLICT DO UPDATE SET count = excluded.count WHERE count <> excluded.count`;

/**
 * Starts from the anonymous counts and adds the people. With 1 gone under 0, and the keys 7/5 and
 * 8/5, posts 7 and 8 get 1 each, but 0 gets 2: talent 5 counts once.
 */
function countsIn({ people, gone }: Readonly<Day>, figure: Figure): [figure: Figure, post: number, count: number][] {
  const counts = new Map<string, number>(Object.entries(gone[figure] ?? {}));
  const add = (post: string) => counts.set(post, (counts.get(post) ?? 0) + 1);
  const talents = new Set<string>();
  for (const who of Object.keys(people[figure] ?? {})) {
    const [post = "", talent = ""] = who.split("/");
    if (post !== "0") add(post);
    if (!talents.has(talent)) add("0");
    talents.add(talent);
  }
  return [...counts].map(([post, count]) => [figure, Number(post), count]);
}

/** Follows the records of all days from now on. */
export function keepDayCounts({ statistics: { days } }: World, store: Store): void {
  const write = (key: string) => {
    const [date = "", company = "", recruiter = ""] = key.split("/");
    const values = { company: Number(company), recruiter: Number(recruiter), date };
    const one = days.peek(key);
    if (one)
      store.run(COUNTED, { ...values, counts: JSON.stringify(FIGURES.flatMap((figure) => countsIn(one, figure))) });
    else
      store.run("DELETE FROM day_counts WHERE company = :company AND recruiter = :recruiter AND date = :date", values);
  };
  store.lists.keep("statistics", [{ schema: COUNTS, written: "1", source: [days, write] }]);
}

export function countsOf({ store, world }: Pick<Backend, "store" | "world">, scope: Scope, period: Period) {
  const { companyId, recruiterId, positionId } = scope;
  const sql = `SELECT figure, sum(count) AS count FROM day_counts
    WHERE company = :companyId AND recruiter = :whose AND post = :positionId AND date BETWEEN :from AND :to GROUP BY figure`;
  // The company's own record has no counts by post, so a post is looked up under its recruiter.
  const whose = recruiterId || (world.market.posts.peek(positionId)?.belonger ?? 0); // each post has one recruiter
  const found = store.select<{ figure: Figure; count: number }>(sql, { companyId, whose, positionId, ...period });
  // Figures without rows stay 0, as what was found is laid over these.
  const none = FIGURES.map((figure) => [figure, 0] as const);
  return Object.fromEntries([...none, ...found.map(({ figure, count }) => [figure, count] as const)]) as Record<
    Figure,
    number
  >;
}

import { asSeen } from "../../src/shared/as_seen.ts";
import { coreOf, endsIn, isElse, isOwn, namesIn } from "../search/typed.ts";
import type { Store } from "../store/store.ts";

/** As many letters as a brand has: 清和 of 清和超市. */
const BRAND = 2;

/**
 * The companies whose name stands in what is typed, or begins with what stands there, by that name, the longest first. It counts where a
 * word begins and ends, and not against anything else that is looked for: 河保 is not meant in 三河保安.
 */
export function employersIn(store: Store, typed: string): { name: string; ids: readonly number[] }[] {
  const text = asSeen(typed);
  const rows = store.select<{ id: number; name: string; short: string }>(
    `SELECT id, name, short FROM company_names
    WHERE (length(short) >= ${BRAND} AND instr(:text, substr(short, 1, ${BRAND})))
      OR (length(name) >= ${BRAND} AND instr(:text, substr(name, 1, ${BRAND})))`,
    { text },
  );
  const called = new Map<string, Set<number>>();
  const wholes = new Set(rows.flatMap(({ name, short }) => [name, short]));
  for (const { id, name, short } of rows)
    for (const one of [name, short])
      for (let size = one.length; size >= BRAND; size--) {
        const said = one.slice(0, size);
        if (text.includes(said)) called.set(said, (called.get(said) ?? new Set()).add(id));
      }
  const isEnd = endsIn(text);
  const names = [...called.keys()].filter((one) => (wholes.has(one) || isEnd(one)) && isOwn(one));
  const core = coreOf(text);
  const alone = namesIn(text, new Set(names.filter((one) => !isElse(one))));
  const meant = names.filter((one) => one === core || alone.has(one));
  return names
    .filter((one) => meant.some((name) => name.startsWith(one))) // also by a shorter one: 小满 of 小满印刷
    .sort((a, b) => b.length - a.length)
    .map((name) => ({ name, ids: [...called.get(name)!] }));
}

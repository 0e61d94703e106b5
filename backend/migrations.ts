import type { Store } from "./store/store.ts";

/**
 * What changes stored data from one version to the next. An older folder goes through the steps that it lacks when it is opened,
 * each once, in a transaction of its own, before anything else reads it.
 *
 * A step is a frozen text: SQL, or plain JSON made of the stored records. It imports nothing, because whatever it called would
 * change later, and with it what becomes of old data. Once released it stays as it is; what it did wrong a further step mends.
 *
 *     // People's names ended in blanks.
 *     (data) => data.run("UPDATE accounts SET body = json_set(body, '$.nickName', rtrim(body ->> '$.nickName'))"),
 *
 * New tables, indexes and fields that may be missing need no step.
 */
export const STEPS: readonly Step[] = [];
export type Step = (data: Pick<Store, "select" | "run">) => void;

/** The version before the first step. Those below it were never released: `set_aside.ts` puts their data out of the way. */
export const FIRST_VERSION = 23;

/** The version is a fact in the data; new data has none. */
export function versionOf(data: Pick<Store, "select">): number | undefined {
  if (data.select("SELECT 1 FROM sqlite_master WHERE name = 'facts'").length === 0) return;
  const [fact] = data.select<{ body: string }>("SELECT body FROM facts WHERE key = 'version'");
  return fact && Number(fact.body);
}

/** An older program doesn't know what later steps have changed, and would spoil it. */
export class NewerData extends Error {
  readonly code = "NEWER_DATA";
}

export function bringUpToDate(store: Store, steps = STEPS): void {
  const newest = FIRST_VERSION + steps.length;
  const note = (version: number) =>
    store.run("INSERT OR REPLACE INTO facts VALUES ('version', :version)", { version: String(version) });
  const known = versionOf(store);
  if (known === undefined) {
    store.run("CREATE TABLE IF NOT EXISTS facts (key TEXT PRIMARY KEY, body TEXT NOT NULL)");
    note(newest);
  } else if (known > newest) throw new NewerData(`they have version ${known}, and this server knows ${newest}`);
  else
    for (let version = known; version < newest; version++)
      store.migrate(() => {
        steps[version - FIRST_VERSION]!(store);
        note(version + 1);
      });
}

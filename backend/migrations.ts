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
export const STEPS: readonly Step[] = [separateEnvelopes, removeMadeUpEntries, promiseNothing, tellNobody];
export type Step = (data: Pick<Store, "select" | "run">) => void;

/**
 * Colleagues who had invited somebody for the same hour shared one red envelope: where its job seeker signed in, it was `gathered` from
 * the other interview, until a verdict said that they hadn't come (`isBack`). From now on each interview keeps its own, and whoever
 * had signed in to one has signed in to both.
 */
function separateEnvelopes(data: Pick<Store, "select" | "run">): void {
  const sql = `SELECT body FROM interviews WHERE coalesce(body ->> '$.gathered', body ->> '$.givenTo') IS NOT NULL
    ORDER BY body ->> '$.signedInAt' DESC`; // the last to change places are the first to change back
  const records = data.select<{ body: string }>(sql).map(({ body }) => JSON.parse(body));
  const sharing = new Map(records.map((one) => [one.id, one]));
  for (const here of records) {
    const home = sharing.get(here.gathered?.from);
    if (home?.givenTo !== here.id) continue; // that was another promise
    const isFound = here.absence === "found" || home.absence === "found";
    if (here.gathered.isBack !== isFound) continue; // it may have been paid before the verdict, and stays
    if (home.absence === "found")
      home.packet -= here.packet; // what is left to pay if that verdict is taken back
    else {
      // A complaint about the only sign-in decides about the red envelope, so that has to lie there.
      const isDisputed = home.signedInAt === null && (here.absence === "claimed" || here.absence === "found");
      if (isFound !== isDisputed) continue; // it does, or each has its own
      const ids = { here: String(here.id), home: String(home.id) };
      const swapped = "json_set(body, '$.of', :here + :home - (body ->> '$.of'))";
      data.run(`UPDATE movements SET body = ${swapped} WHERE body ->> '$.of' IN (:here + 0, :home + 0)`, ids);
      [here.packet, home.packet] = [home.packet, here.packet];
      if (isDisputed) continue;
      data.run("UPDATE payouts SET key = :home, body = json_set(body, '$.id', :home + 0) WHERE key = :here", ids);
    }
    home.signedInAt ??= here.signedInAt;
    home.confirmedAt ??= here.confirmedAt;
  }
  for (const one of records)
    data.run("UPDATE interviews SET body = :body WHERE key = :id", { id: String(one.id), body: JSON.stringify(one) });
  data.run("UPDATE interviews SET body = json_remove(body, '$.covered', '$.gathered', '$.givenTo')");
}

/**
 * Each approved company had an entry of the public register that was made up, with the name that its founder's face was checked for.
 * Only where the people are samples too (their first company is 1001) it stays. That its licence was approved is known by the founder's
 * bank transfer, which was noted as received in the same moment; where nobody is left, the approval may have been taken back.
 */
function removeMadeUpEntries(data: Pick<Store, "select" | "run">): void {
  if (data.select("SELECT 1 FROM companies WHERE key = '1001'").length > 0) return;
  data.run("UPDATE companies SET body = json_remove(body, '$.registration')");
  data.run(`UPDATE companies SET body = json_set(body, '$.licenceCheckedAt', passed.at)
    FROM (SELECT body ->> '$.company' AS name, max(body ->> '$.at') AS at FROM remittances
      WHERE body ->> '$.hasCome' GROUP BY body ->> '$.company') AS passed
    WHERE body ->> '$.name' = passed.name AND key IN (SELECT body ->> '$.recruiter.corporationId' FROM accounts)`);
}

/**
 * Exposure cards had promised how many would see a post, and a stranger stood there as the friend who had helped somebody to a refresh:
 * where people are real it is the operator, by the id 0.
 */
function promiseNothing(data: Pick<Store, "select" | "run">): void {
  if (data.select("SELECT 1 FROM companies WHERE key = '1001'").length > 0) return;
  for (const table of ["bundles", "uses", "handings"])
    data.run(`UPDATE ${table} SET body = json_replace(body, '$.holds.exposure', 0)`);
  data.run(`UPDATE assistances SET body = json_set(body, '$.helperIds', json('[0]'))
    WHERE body ->> '$.helperIds' <> '[]'`);
}

/** Where both sides of an interview had cancelled their accounts, the notice about it went to everybody. */
function tellNobody(data: Pick<Store, "select" | "run">): void {
  const stray = "FROM notices WHERE body ->> '$.userId' = 0 AND body ->> '$.title' = '对方已注销账号'";
  if (data.select("SELECT 1 FROM sqlite_master WHERE name = 'dueNotices'").length > 0)
    data.run(`DELETE FROM dueNotices WHERE body ->> '$.notice.about' IN (SELECT 'notice-' || key ${stray})`);
  data.run(`DELETE ${stray}`);
}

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

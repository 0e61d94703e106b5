import { createHash } from "node:crypto";
import { isDeepStrictEqual } from "node:util";
import type Database from "libsql";
import { extend, tablesIn } from "./extend.ts";
import type { Store } from "./store.ts";
import type { Key, Table } from "./table.ts";

/** A table of records, and what updates the lists after one of them has changed. */
// biome-ignore lint/suspicious/noExplicitAny: records of every kind
type Source = readonly [table: Table<any>, write: (key: string) => void];

/** SQL tables with columns, derived from records for search, filters and sorting (a "read model"). */
export interface List {
  /**
   * The SQL that makes its tables. New columns and indexes are added to those that stand, and have their default until all rows are
   * replaced. After any other change, be it of a comment, tables are made anew, for which phones wait.
   */
  schema: string;
  /** Changes when the same record is to have other rows. The old ones serve until all are replaced. */
  written: string;
  /** The records that it shows. */
  source: Source;
  /** Others on which its rows depend. */
  also?: readonly Source[];
  /** Only records with this text have rows: no others are read to write them all. */
  holding?: string;
  /** Whether old rows never serve, as they would show who hides: phones wait until all are written. */
  isExact?: boolean;
}

/** A row with all of its columns. */
export type Row = Record<string, string | number | null>;

/** How many records are read at once. */
const PORTION = 50;
/** So many rows go into a new table at once: one by one they take three times as long. */
const MANY = 10_000;
/** For so many milliseconds phones may wait while rows are replaced. */
const TURN = 10;

/** Records whose rows are to be written too, as another one has changed: a server that was stopped goes on with them. */
const OUTDATED = "CREATE TABLE IF NOT EXISTS outdated (name TEXT, key TEXT, PRIMARY KEY (name, key)) WITHOUT ROWID";

const INDEX = /CREATE INDEX [^;]+;/g;

/** Tells the operator of a large town; elsewhere it takes a moment. */
const tellOf = (lists: readonly List[]): typeof console.log =>
  lists.some(({ source: [table] }) => table.readAfter(MANY, 1).length > 0) ? console.log : () => {};
const seconds = (since: number) => Math.ceil((performance.now() - since) / 1000);

const markOf = (...texts: string[]): string => createHash("sha1").update(texts.join("\n")).digest("base64url");
const writtenAs = ({ schema, written }: List): string => markOf(schema, written);
const madeAs = (list: List): string => (list.isExact ? writtenAs(list) : markOf(list.schema));

/** Keeps lists up to date, in the transaction that changes a record. */
export class Lists {
  private readonly all: List[] = [];
  private readonly stale: (() => Promise<void>)[] = [];
  /** The rows for tables that are being made. */
  private coming: Map<string, Row[]> | undefined;
  /** Whether a commit has left outdated rows. */
  isBehind = false;

  constructor(
    private readonly store: Store,
    private readonly db: Database.Database,
  ) {}

  /** Declares lists. Those that aren't there yet, or in another way, are made now. */
  keep(name: string, lists: readonly List[]): void {
    const { store } = this;
    store.run("CREATE TABLE IF NOT EXISTS list_versions (name TEXT PRIMARY KEY, version TEXT)");
    store.run(OUTDATED);
    const [noted] = store.select<{ version: string }>("SELECT version FROM list_versions WHERE name = :name", { name });
    const known = new Set(noted?.version.split(" "));
    const changed = lists.filter((one) => !known.has(madeAs(one)));
    const stale = lists.filter((one) => !changed.includes(one) && !known.has(writtenAs(one)));
    const versionOf = (written: readonly List[]) => [...lists.map(madeAs), ...written.map(writtenAs)].join(" ");
    const note = (version: string) =>
      store.run("INSERT OR REPLACE INTO list_versions VALUES (:name, :version)", { name, version });

    this.all.push(...lists);
    if (noted?.version === versionOf(lists)) return;
    store.atomically(() => {
      const unmade = changed.filter(({ schema, isExact }) => !noted || isExact || !extend(this.db, schema));
      if (unmade.length > 0) this.make(name, unmade);
      stale.push(...changed.filter((one) => !unmade.includes(one)));
      note(versionOf(lists.filter((one) => !stale.includes(one)))); // whatever version starts next replaces their rows
    });
    if (stale.length > 0) this.stale.push(() => this.replaceAll(name, stale, () => note(versionOf(lists))));
  }

  /** Writes what a server that was killed has left, and replaces the rows of another version. Others go on meanwhile, with the old ones. */
  async refresh(): Promise<void> {
    if (this.store.select("SELECT 1 FROM outdated LIMIT 1").length > 0) await this.catchUp();
    for (const replace of this.stale.splice(0)) await replace();
  }

  private make(name: string, lists: readonly List[]): void {
    const begun = performance.now();
    const tell = tellOf(lists);
    tell(`The lists of ${name} are laid out anew. Phones wait for that, a minute or two.`);
    const schema = lists.map((one) => one.schema).join("");
    const drop = tablesIn(schema).map(([, kind, table]) => `DROP ${kind} IF EXISTS ${table};`);
    this.db.exec(drop.reverse().join("") + schema.replace(INDEX, ""));
    this.coming = new Map(tablesIn(schema).map(([, , table = ""]) => [table, []]));
    for (const _ of this.write(lists));
    for (const [table, rows] of this.coming) this.insert(table, rows);
    this.coming = undefined;
    this.db.exec((schema.match(INDEX) ?? []).join("")); // later than the rows, as that takes less
    for (const _ of this.count(lists));
    tell(`The lists of ${name} are laid out. That took ${seconds(begun)} s.`);
  }

  private async replaceAll(name: string, lists: readonly List[], note: () => void): Promise<void> {
    const begun = performance.now();
    const tell = tellOf(lists);
    tell(`The lists of ${name} are written anew. Phones don't wait: they go on with the old ones.`);
    const steps = this.renew(lists);
    let isDone = false;
    const turn = () => {
      for (const end = performance.now() + TURN; !isDone && performance.now() < end; )
        isDone = steps.next().done === true;
      if (isDone) note();
      return !isDone;
    };
    await this.inTurns("stale", turn);
    if (isDone) tell(`The lists of ${name} are written anew. That took ${seconds(begun)} s.`);
  }

  /** Takes steps while there is more to do. Others have their turns in between. */
  private async inTurns(what: string, step: () => boolean): Promise<void> {
    const { db, store } = this;
    await store.transaction(async () => {
      while (db.open && !store.isGone() && store.atomically(step)) await store.yieldLock();
      return true;
    }, what);
  }

  private *renew(lists: readonly List[]) {
    yield* this.write(lists);
    yield* this.count(lists);
  }

  /** Writes the rows of all records, a step for each. */
  private *write(lists: readonly List[]) {
    for (const table of new Set(lists.map(({ source }) => source[0]))) {
      const its = lists.filter(({ source }) => source[0] === table);
      for (let place: number | undefined = 0; place !== undefined; ) {
        const some = table.readAfter(place, PORTION, its.length === 1 ? its[0]!.holding : undefined);
        const keys = some.map(([, key]) => key);
        for (const { source, also = [] } of its)
          for (const [other, write] of also) if (write === source[1]) other.bring(keys); // it reads those of the same key
        for (const key of keys) {
          for (const { source } of its) source[1](key);
          yield;
        }
        if (this.coming) this.store.commit(); // empties the cache
        place = some.at(-1)?.[0];
      }
    }
  }

  /** Has the database count what its tables hold: it plans queries by that. */
  private *count(lists: readonly List[]) {
    for (const [, , table] of lists.flatMap(({ schema }) => tablesIn(schema))) {
      this.db.exec(`ANALYZE ${table}`);
      yield;
    }
  }

  /** Replaces the rows of a record in a table, where `column` has its id. Returns whether they were others. */
  replace(table: string, column: string, id: number | string, rows: readonly Row[]): boolean {
    if (!this.coming?.has(table)) {
      const stored = this.store.select(`SELECT * FROM ${table} WHERE ${column} = :id ORDER BY rowid`, { id });
      if (isDeepStrictEqual(stored, rows)) return false;
      if (stored.length > 0) this.store.run(`DELETE FROM ${table} WHERE ${column} = :id`, { id });
    }
    this.add(table, rows);
    return true;
  }

  /** The same for a full-text table, which keeps no texts to compare: a mark of them is kept beside it. */
  replaceTexts(table: string, id: number, texts: Record<string, string> | undefined): void {
    const marks = texts ? [{ id, mark: markOf(...Object.values(texts)) }] : [];
    if (!this.replace(`${table}_marks`, "id", id, marks)) return;
    if (!this.coming?.has(table)) this.store.run(`DELETE FROM ${table} WHERE rowid = :id`, { id });
    if (texts) this.add(table, [{ rowid: id, ...texts }]);
  }

  private add(table: string, rows: readonly Row[]): void {
    const all = this.coming?.get(table);
    if (!all) this.insert(table, rows);
    else if (all.push(...rows) >= MANY) this.insert(table, all.splice(0));
  }

  private insert(table: string, rows: readonly Row[]): void {
    if (!rows[0]) return;
    const columns = Object.keys(rows[0]);
    const values = columns.map((one) => `value ->> '${one}'`);
    const sql = `INSERT INTO ${table} (${columns}) SELECT ${values} FROM json_each(:rows)`;
    this.store.run(sql, { rows: JSON.stringify(rows) });
  }

  /** Updates the rows of all that the current commit changes. */
  follow(): void {
    if (this.all.length === 0) this.db.exec("DROP TABLE IF EXISTS list_versions"); // they aren't there to follow
    for (const { source, also = [] } of this.all)
      for (const [table, write] of [source, ...also]) for (const key of table.justWritten()) write(key);
    if (this.isBehind) this.isBehind = this.writeOutdated();
  }

  /**
   * Has the rows of these records written too, as they show what has just changed. There may be hundreds: whoever has changed it waits for
   * them, and others have their turns.
   */
  outdate({ name }: Table<unknown>, keys: readonly Key[]): void {
    const sql = "INSERT OR IGNORE INTO outdated SELECT :name, value FROM json_each(:keys)";
    this.store.run(sql, { name, keys: JSON.stringify(keys) });
    this.isBehind = true;
  }

  /** Writes the outdated rows that a commit has left. */
  async catchUp(): Promise<void> {
    this.isBehind = false; // so that nobody else waits for it
    await this.inTurns("outdated", () => this.writeOutdated());
  }

  /** Writes some. Returns whether there are more. */
  private writeOutdated(): boolean {
    const { store } = this;
    for (const end = performance.now() + TURN; !store.isLasting || performance.now() < end; ) {
      const [next] = store.select<{ name: string; key: string }>("SELECT * FROM outdated LIMIT 1");
      if (!next) return false;
      for (const { source } of this.all) if (source[0].name === next.name) source[1](next.key);
      store.run("DELETE FROM outdated WHERE name = :name AND key = :key", next);
    }
    return true;
  }
}

import { statSync } from "node:fs";
import { setImmediate } from "node:timers/promises";
import Database from "libsql";
import { examine, forgetHealth, healthOf, noteHealth } from "./health.ts";
import { type Key, Table, type ValueAt } from "./table.ts";
import { Waiting } from "./waiting.ts";

/** Work that takes longer gives way to others in between, in milliseconds. */
const LONGEST = 10;
/** Of very many records so many are read at once. */
const PORTION = 500;

/** In bytes. To read so much at a start keeps nobody waiting. */
const SMALL = 32 * 1024 * 1024;
/** Reads all of a file while the work goes on. Resolves once it is known to be sound: a damaged one ends the program. */
export type Examination = (file: string) => Promise<void>;

/** Of those who knock at the same time the server lets in one at each look: so many between any two pieces of work. */
const LOOKS = 20;

/** Writing into it would damage more. */
const DAMAGED = "the file is damaged";

type Statement = ReturnType<Database.Database["prepare"]>;

/** What a statement is asked with, by the names in it; lists go along as JSON. */
export type Values = Record<string, string | number | null>;

/** A table of records, and what puts into the lists what has become of one of them. */
// biome-ignore lint/suspicious/noExplicitAny: records of every kind
export type Source = readonly [table: Table<any>, write: (key: string) => void];

interface Lists {
  name: string;
  schema: string;
  version: string;
  sources: readonly Source[];
  also?: readonly Source[];
}

/** What has just been read is kept at hand, in kB: lists read the same again and again. */
const CACHE = 64_000;

/** So many records are put into new lists at once. */
const LAID_AT_ONCE = 2_000;

/** The data of a back end: tables in one file. What a request changes in them is stored as a whole, or not at all. */
export class Store {
  private readonly db: Database.Database;
  private readonly statements = new Map<string, Statement>();
  // biome-ignore lint/suspicious/noExplicitAny: the tables hold records of every kind
  private readonly tables = new Map<string, Table<any>>();
  /** What the world outside is told once all is stored. */
  private news: (() => void)[] = [];
  /** By the name of the lists into which they are written. */
  private readonly sources = new Map<string, readonly Source[]>();
  private readonly waiting = new Waiting();
  /** Who has brought what is being done. */
  asker: number | string = "";
  private isAtWork = false;
  private isInTurn = false;
  /** When that has begun, and what lets the next piece begin. */
  private begun = 0;
  private letNext = () => {};
  /** Whether nothing is wrong with the file, as far as anybody knows. */
  private isSound = false;

  /**
   * What is stored outlives a power cut, unless it is only there to try something out. A file that was closed as it should be is
   * used as it is; any other is read first, or beside the work where it is large.
   */
  constructor(
    private readonly file: string,
    private readonly isLasting = true,
    examineBeside?: Examination,
  ) {
    const health = isLasting ? healthOf(file) : "sound";
    if (health === "damaged") throw new Error(DAMAGED);
    this.db = new Database(file);
    this.db.exec(`
      PRAGMA journal_mode = ${isLasting ? "WAL" : "MEMORY"};
      PRAGMA synchronous = ${isLasting ? "FULL" : "OFF"};
      PRAGMA secure_delete = ON;
      PRAGMA cache_size = -${CACHE};
    `);
    if (!isLasting) return;
    forgetHealth(file);
    if (health !== "sound" && examineBeside && statSync(file).size > SMALL) {
      void examineBeside(file).then(() => {
        this.isSound = true;
        this.wipe(); // while somebody read it, what was written lay beside it
      });
      return;
    }
    if (health !== "sound" && examine(this.db) === "damaged") {
      noteHealth(file, "damaged");
      throw new Error(DAMAGED);
    }
    this.isSound = true;
  }

  /** Declares the table of that name, with an index of each of these values in its records. */
  table<T>(name: string, indexes: readonly string[] = []): Table<T> {
    if (this.tables.has(name)) throw new Error(`two areas have a table named ${name}`);
    const table = new Table<T>((sql) => this.prepare(sql), name, indexes);
    this.tables.set(name, table);
    return table;
  }

  /**
   * Declares lists: tables in columns, with what is asked of very many records. What becomes of a record is written there in the
   * transaction that stores it; `also` are records on which others' rows depend. Where `version` is another one than before, these lists
   * are made anew. Returns how long that took.
   */
  keepLists({ name, schema, version, sources, also = [] }: Lists): number {
    const begun = performance.now();
    this.db.exec("CREATE TABLE IF NOT EXISTS list_versions (name TEXT PRIMARY KEY, version TEXT)");
    const [known] = this.select<{ version: string }>("SELECT version FROM list_versions WHERE name = :name", { name });
    const isKnown = known?.version === version;
    if (!isKnown) {
      this.run("DELETE FROM list_versions WHERE name = :name", { name }); // should the server end in between, it begins anew
      if (known || sources.some(([table]) => table.readBefore(Number.MAX_SAFE_INTEGER, 1).length > 0))
        console.log(`The lists of ${name} are laid out anew: in a large town that takes a minute or two.`);
      const made = [...schema.matchAll(/CREATE (?:VIRTUAL )?(TABLE|VIEW) (\w+)/g)].reverse();
      this.db.exec(made.map(([, kind, one]) => `DROP ${kind} IF EXISTS ${one};`).join("") + schema);
      for (const [table, write] of sources) this.layAll(table, write);
      this.db.exec("ANALYZE");
      this.run("INSERT INTO list_versions VALUES (:name, :version)", { name, version });
    }
    this.sources.set(name, [...sources, ...also]);
    return isKnown ? 0 : performance.now() - begun;
  }

  private layAll(table: Table<unknown>, write: (key: string) => void): void {
    for (let place = Number.MAX_SAFE_INTEGER; place > 0; ) {
      const some = table.readBefore(place, LAID_AT_ONCE);
      place = some.length < LAID_AT_ONCE ? 0 : some.at(-1)![0];
      this.db.exec("BEGIN");
      for (const [, key] of some) write(key);
      this.db.exec("COMMIT");
      this.commit(); // nothing that was read is kept at hand
    }
  }

  /** What a list asks, of the lists as they are stored. */
  select<T>(sql: string, values: Values = {}): T[] {
    return this.prepare(sql).all(values) as T[];
  }

  run(sql: string, values: Values = {}): void {
    this.prepare(sql).run(values);
  }

  /**
   * Work that changes something, one after the other. It says whether its changes stay; what it throws takes them back. Whoever
   * brings much of it waits for it alone: all who have brought some take turns.
   */
  async turn(work: () => boolean | Promise<boolean>, who: number | string = ""): Promise<void> {
    await this.queue(who);
    try {
      await this.take(work);
    } finally {
      this.letNext();
    }
  }

  /**
   * For work that grows with the years: between two of its steps others have their turns. What it has changed so far is stored,
   * and stays whatever becomes of the rest; records are to be fetched anew.
   */
  async giveWay(): Promise<void> {
    if (this.isInTurn && this.isLasting && performance.now() - this.begun >= LONGEST) await this.leave();
  }

  /** Others have their turns, at least until something has come. */
  private async leave(wait = async () => {}): Promise<void> {
    const who = this.asker;
    this.isInTurn = false;
    this.commit();
    const has = wait();
    this.letNext();
    await has;
    await this.queue(who, "unshift"); // before what they have brought since
    this.isInTurn = true;
  }

  /** The records with this value, to be changed one after the other, however many there are. */
  async *each<T, Way extends string>(
    table: Table<T>,
    path: Way,
    value: ValueAt<T, Way> & Key,
  ): AsyncGenerator<[key: string, record: T]> {
    let last = 0;
    do {
      this.commit();
      const some = table.next(path, value, last, PORTION);
      table.bring(some.map(([, key]) => key));
      last = some.at(-1)?.[0] ?? 0;
      for (const [, key] of some) {
        const record = table.get(key);
        if (record !== undefined) yield [key, record];
        await this.giveWay();
      }
    } while (last > 0);
  }

  /** Deletes them. */
  async clear<T, Way extends string>(table: Table<T>, path: Way, value: ValueAt<T, Way> & Key): Promise<void> {
    for await (const [key] of this.each(table, path, value)) table.delete(key);
  }

  /** Something could not be read: the next start looks at the whole file. */
  doubt(): void {
    this.isSound = false;
  }

  /** Resolves once it is their turn. */
  private queue(who: number | string, add: "push" | "unshift" = "push"): Promise<void> {
    const isNext = this.waiting.join(who, add);
    if (!this.isAtWork) void this.workOff();
    return isNext;
  }

  private async workOff(): Promise<void> {
    this.isAtWork = true;
    for (let next = this.waiting.next(); next; next = this.waiting.next()) {
      const { who, begin } = next;
      this.asker = who;
      this.begun = performance.now();
      await new Promise<void>((letNext) => {
        this.letNext = letNext;
        begin();
      });
      await this.listen();
    }
    this.isAtWork = false;
  }

  /** Whoever has just asked is heard before the next piece of work. */
  private async listen(): Promise<void> {
    if (!this.isLasting) return;
    let looks = 0;
    do await setImmediate();
    while (this.waiting.size > 0 && ++looks < LOOKS);
  }

  private async take(work: () => boolean | Promise<boolean>): Promise<void> {
    this.commit(); // what was changed by nobody's request, such as the clock
    let isDone = false;
    try {
      this.isInTurn = true;
      isDone = await work();
    } finally {
      this.isInTurn = false;
      if (isDone) this.commit();
      else this.undo();
    }
  }

  /** Runs once everything that has changed so far is stored. */
  after(tell: () => void): void {
    this.news.push(tell);
  }

  /** Stores what has changed so far, whatever becomes of the rest of the turn. */
  commit(): void {
    if (this.hasChanged()) this.write();
    for (const table of this.tables.values()) table.settle(!this.isInTurn);
    for (const tell of this.news.splice(0)) tell();
  }

  hasChanged(): boolean {
    return [...this.tables.values()].some((table) => table.hasChanged());
  }

  /** Leaves no trace in any file of what has been deleted. */
  wipe(): void {
    this.after(() => this.db.exec("PRAGMA wal_checkpoint(TRUNCATE)"));
  }

  /** A development server closes it with its site, and once more with its process. */
  close(): void {
    if (!this.db.open || (this.isLasting && healthOf(this.file) === "damaged")) return;
    try {
      this.commit();
      this.db.exec("PRAGMA wal_checkpoint(TRUNCATE)"); // all lies in the one file
    } finally {
      this.db.close();
    }
    if (this.isLasting && this.isSound) noteHealth(this.file, "sound");
  }

  private write(): void {
    try {
      this.db.exec("BEGIN IMMEDIATE");
      for (const table of this.tables.values()) table.write();
      // What a new version changes before it has declared its lists isn't in them.
      if (this.sources.size === 0) this.db.exec("DROP TABLE IF EXISTS list_versions");
      for (const [table, write] of [...this.sources.values()].flat()) for (const key of table.justWritten()) write(key);
      this.db.exec("COMMIT");
    } catch (error) {
      if (this.db.open && this.db.inTransaction) this.db.exec("ROLLBACK"); // asked of a closed one, it ends the process
      this.undo();
      throw error;
    }
  }

  private undo(): void {
    for (const table of this.tables.values()) table.undo();
    this.news = [];
  }

  private prepare(sql: string): Statement {
    const known = this.statements.get(sql) ?? this.db.prepare(sql);
    this.statements.set(sql, known);
    return known;
  }
}

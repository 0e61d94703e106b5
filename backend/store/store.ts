import { chmodSync, statSync } from "node:fs";
import { setImmediate } from "node:timers/promises";
import Database from "libsql";
import { FairQueue } from "./fair_queue.ts";
import {
  examine,
  forgetHealth,
  type Health,
  healthOf,
  isDamage,
  isNewCopy,
  noteHealth,
  openForGood,
} from "./health.ts";
import { Lists } from "./lists.ts";
import { type Key, Table, type ValueAt } from "./table.ts";

/** A transaction that has run for so many milliseconds yields to others at its next `yieldLock`. */
const TURN = 10;
/** The batch size of `each`. */
const PORTION = 500;

/** In bytes: the integrity check of a file of this size delays the start by no more than a moment. */
const SMALL = 32 * 1024 * 1024;
/** An integrity check that runs beside the server. Resolves if the file is sound; any other ends the program. */
export type Examination = (file: string) => Promise<void>;

/** Between two transactions the event loop runs up to so many times, as it accepts one new connection each time. */
const MOST_ACCEPTED = 20;

const DAMAGED = "the file is damaged";

type Statement = ReturnType<Database.Database["prepare"]>;

/** The named parameters of a statement; an array goes along as JSON. */
export type Values = Record<string, string | number | null>;

/** SQLite's page cache, in kB. */
const CACHE = 64_000;
/** In bytes: a write-ahead log that grew while a backup was reading is cut back to this. */
const LONGEST_LOG = 32 * 1024 * 1024;

/**
 * The database: tables of records in one SQLite file. There is one lock: transactions run one after the other, each request in one, and
 * `FairQueue` decides who is next. What a transaction changes is saved at its commit, or dropped by a rollback.
 */
export class Store {
  private readonly db: Database.Database;
  private readonly statements = new Map<string, Statement>();
  // biome-ignore lint/suspicious/noExplicitAny: the tables hold records of every kind
  private readonly tables = new Map<string, Table<any>>();
  /** Run after the next commit. */
  private callbacks: (() => void)[] = [];
  readonly lists: Lists;
  private readonly queue = new FairQueue();
  /** For whom the current transaction runs. */
  runningFor: number | string = "";
  private isRunning = false;
  private isInTransaction = false;
  /** When it began, and what releases the lock. */
  private startedAt = 0;
  private release = () => {};
  /** For how many milliseconds new requests were last let in, and transactions have run since. */
  private heardFor = 0;
  private busyFor = 0;
  /** Whether the file has passed its integrity check. */
  private isSound = false;
  private readonly inode: number | undefined;
  private readonly descriptor: number | undefined;

  /**
   * `isLasting` makes commits survive a power cut; tests do without. A file that wasn't closed properly has its integrity checked
   * first, or beside the server where it is large.
   */
  constructor(
    private readonly file: string,
    readonly isLasting = true,
    examineBeside?: Examination,
  ) {
    let health = isLasting ? healthOf(file) : "sound";
    if (health === "damaged") throw new Error(DAMAGED);
    this.db = new Database(file);
    this.lists = new Lists(this, this.db);
    // A restored copy may be readable for all. SQLite gives the files beside it the same rights.
    if (isLasting) chmodSync(file, 0o600);
    try {
      this.db.exec(`
        PRAGMA journal_mode = ${isLasting ? "WAL" : "MEMORY"};
        PRAGMA synchronous = ${isLasting ? "FULL" : "OFF"};
        PRAGMA secure_delete = ON;
        PRAGMA cache_size = -${CACHE};
        PRAGMA journal_size_limit = ${LONGEST_LOG};
      `);
    } catch (error) {
      if (isDamage(error)) this.giveUp();
      throw error;
    }
    if (!isLasting) return;
    this.inode = this.inodeNow();
    this.descriptor = openForGood(file);
    forgetHealth(file);
    if (!health && examineBeside && statSync(file).size > SMALL) {
      void examineBeside(file).then(() => {
        this.isSound = true;
        this.truncateWal(); // it couldn't be emptied while the check read the file
      });
      return;
    }
    health ??= examine(this.db);
    if (health === "misindexed") health = this.reindex();
    if (health === "damaged") this.giveUp();
    this.isSound = true;
  }

  /** Fails if the records are damaged too, as by one that is there twice. */
  private reindex(): Health {
    console.log("Some indexes of the data were broken. They are made anew: in a large town that takes some minutes.");
    try {
      this.migrate(() => this.db.exec("REINDEX"));
      return "sound";
    } catch (error) {
      if (isDamage(error)) return "damaged";
      throw error;
    }
  }

  /** The next start won't open the file either, until another one lies there. */
  private giveUp(): never {
    noteHealth(this.file, "damaged");
    throw new Error(DAMAGED);
  }

  /** Declares a table, with an index for each of these paths in its records. */
  table<T>(name: string, indexes: readonly string[] = []): Table<T> {
    if (this.tables.has(name)) throw new Error(`two areas have a table named ${name}`);
    const table = new Table<T>((sql) => this.prepare(sql), name, indexes);
    this.tables.set(name, table);
    return table;
  }

  /** Queries the lists. They don't show yet what this transaction has changed. */
  select<T>(sql: string, values: Values = {}): T[] {
    return this.prepare(sql).all(values) as T[];
  }

  run(sql: string, values: Values = {}): void {
    this.prepare(sql).run(values);
  }

  /**
   * Runs `work` once it has the lock. It returns whether to commit; an error rolls back. `who` is for fairness: a client with many
   * requests delays only their own. Whoever has `gone` before their turn loses it.
   */
  async transaction(
    work: () => boolean | Promise<boolean>,
    who: number | string = "",
    gone?: AbortSignal,
  ): Promise<void> {
    await this.acquire(who, "push", gone);
    try {
      await this.runTransaction(work);
    } finally {
      this.release();
    }
    if (this.lists.isBehind) await this.lists.catchUp();
  }

  /**
   * For long transactions: commits what has changed so far, lets others run, and takes the lock again. No rollback undoes what was
   * committed, and records have to be fetched anew. `meanwhile` waits for something outside, such as the disk.
   */
  async yieldLock(meanwhile?: () => Promise<unknown>): Promise<void> {
    const isDue = meanwhile || !this.isLasting || performance.now() - this.startedAt >= TURN;
    if (!this.isInTransaction || !isDue) return void (await meanwhile?.());
    const who = this.runningFor;
    this.isInTransaction = false;
    this.commit(); // in tests each time, so that a record that is kept over it fails
    if (this.isLasting) this.release();
    try {
      await meanwhile?.();
    } finally {
      if (this.isLasting) await this.acquire(who, "unshift"); // ahead of this client's other requests
      this.isInTransaction = true;
    }
  }

  /** All records with this value, read in batches, to be changed one by one. Yields the lock in between. */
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
        await this.yieldLock();
      }
    } while (last > 0);
  }

  /** Deletes all records with this value, in batches. */
  async clear<T, Way extends string>(table: Table<T>, path: Way, value: ValueAt<T, Way> & Key): Promise<void> {
    for await (const [key] of this.each(table, path, value)) table.delete(key);
  }

  /** Resolves with the lock taken. */
  private acquire(who: number | string, add: "push" | "unshift" = "push", gone?: AbortSignal): Promise<void> {
    const isNext = this.queue.join(who, add, gone);
    if (!this.isRunning) void this.runQueue();
    return isNext;
  }

  private async runQueue(): Promise<void> {
    this.isRunning = true;
    for (let next = this.queue.next(); next; next = this.queue.next()) {
      const { who, begin } = next;
      this.runningFor = who;
      this.startedAt = performance.now();
      await new Promise<void>((letNext) => {
        this.release = letNext;
        begin();
      });
      await this.acceptRequests();
    }
    this.isRunning = false;
  }

  /**
   * Lets new requests join the queue, so that it stays fair. A request needs several turns of the event loop for that, in which thousands
   * may connect: so the two take as long as each other, by turns.
   */
  private async acceptRequests(): Promise<void> {
    const begun = performance.now();
    this.busyFor += begun - this.startedAt;
    if (!this.isLasting || this.busyFor < this.heardFor) return;
    let accepted = 0;
    do await setImmediate();
    while (this.queue.size > 0 && ++accepted < MOST_ACCEPTED && performance.now() - begun < this.busyFor);
    this.heardFor = performance.now() - begun;
    this.busyFor = 0;
  }

  private async runTransaction(work: () => boolean | Promise<boolean>): Promise<void> {
    this.commit(); // what was changed outside of any transaction, such as the clock
    let isDone = false;
    try {
      this.isInTransaction = true;
      isDone = await work();
    } finally {
      this.isInTransaction = false;
      if (isDone) this.commit();
      else this.rollback();
    }
  }

  /** Runs after the commit, and not at all after a rollback: for push messages and files. */
  afterCommit(tell: () => void): void {
    this.callbacks.push(tell);
  }

  /** Saves what has changed so far; the transaction goes on. */
  commit(): void {
    if (this.hasChanged()) this.save();
    for (const table of this.tables.values()) table.committed(!this.isInTransaction);
    for (const tell of this.callbacks.splice(0)) tell();
  }

  hasChanged(): boolean {
    return [...this.tables.values()].some((table) => table.hasChanged());
  }

  /** Empties the write-ahead log after the next commit, so that no file keeps a trace of deleted data. */
  truncateWal(): void {
    this.afterCommit(() => this.db.exec("PRAGMA wal_checkpoint(TRUNCATE)"));
  }

  private inodeNow = () => statSync(this.file, { throwIfNoEntry: false })?.ino;

  private isMoved = () => this.inodeNow() !== this.inode;
  private isOverwritten = () => this.descriptor !== undefined && isNewCopy(this.descriptor);

  /** Whether somebody has deleted the file, or put a saved copy in its place. */
  isGone = (): boolean => this.isLasting && (this.isMoved() || this.isOverwritten());

  get isOpen(): boolean {
    return this.db.open;
  }

  /** May be called twice: a development server closes it with its site and with its process. */
  close(): void {
    const isMoved = this.isLasting && this.isMoved();
    // What was found bad beside the work stays as it was found, and a copy that was written over the file stays as it was saved.
    const isLeft = this.isLasting && !isMoved && (healthOf(this.file) !== undefined || this.isOverwritten());
    if (!this.db.open || isLeft) return;
    try {
      this.commit();
      // So that a copy of the one file has everything; a check that runs beside the server has just been ended.
      this.db.exec("PRAGMA busy_timeout = 2000; PRAGMA wal_checkpoint(TRUNCATE)");
    } finally {
      this.db.close();
    }
    if (this.isLasting && this.isSound && !isMoved) noteHealth(this.file, "sound");
  }

  /** Runs a migration: SQL that changes stored records, before any table is open. Rebuilds the lists afterwards. */
  migrate(step: () => void): void {
    this.atomically(() => {
      step();
      this.db.exec("DROP TABLE IF EXISTS list_versions");
    });
  }

  private save(): void {
    try {
      this.atomically(() => {
        for (const table of this.tables.values()) table.write();
        this.lists.follow();
      });
    } catch (error) {
      this.rollback();
      throw error;
    }
  }

  /** One SQL transaction: all or nothing, with all commits in it. */
  atomically<T>(work: () => T): T {
    const hasBegun = () => this.db.open && this.db.inTransaction; // asking a closed database would end the process
    if (hasBegun()) return work();
    try {
      this.db.exec("BEGIN IMMEDIATE");
      const result = work();
      this.db.exec("COMMIT");
      return result;
    } catch (error) {
      if (hasBegun()) this.db.exec("ROLLBACK");
      throw error;
    }
  }

  private rollback(): void {
    for (const table of this.tables.values()) table.rollback();
    this.callbacks = [];
  }

  private prepare(sql: string): Statement {
    const known = this.statements.get(sql) ?? this.db.prepare(sql);
    this.statements.set(sql, known);
    return known;
  }
}

import {
  existsSync,
  openSync,
  readFileSync,
  readSync,
  renameSync,
  rmSync,
  statfsSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { dirname } from "node:path";
import type Database from "libsql";
import type { Store } from "./store.ts";

/** "misindexed": the records are sound, and some index leaves out or repeats some of them. */
export type Health = "sound" | "misindexed" | "damaged";

const noteOn = (file: string) => `${file}-health`;
const logOf = (file: string) => `${file}-wal`;
const hasLog = (file: string) => Boolean(statSync(logOf(file), { throwIfNoEntry: false })?.size);

/** Changes when somebody else has written into the file, or put a copy in its place. */
function markOf(file: string): string {
  const { size, mtimeMs } = statSync(file, { throwIfNoEntry: false }) ?? {};
  return `${size} ${mtimeMs}`;
}

/** What a note beside the database says: the result of the last integrity check, and of which files. */
function noteOf(file: string): string[] {
  return existsSync(noteOn(file)) ? readFileSync(noteOn(file), "utf8").split("\n") : [];
}

/**
 * Whoever opens the database's file past SQLite must never close it: Linux would drop all locks that this process holds on the file, and
 * the next backup delete the write-ahead log under the server.
 */
export const openForGood = (file: string): number => openSync(file, "r");

/** The result of the last integrity check; undefined if the file has changed since. */
export function healthOf(file: string): Health | undefined {
  const [health, mark] = noteOf(file);
  return mark === markOf(file) ? (health as Health) : undefined;
}

export function noteHealth(file: string, health: Health): void {
  const note = [health, markOf(file), markOf(logOf(file))].join("\n");
  if (existsSync(file)) writeFileSync(noteOn(file), note, { mode: 0o600 });
}

/** Whether a file made by "VACUUM INTO" was never opened since: only then it gets a write-ahead log, and says so in this byte. */
export function isNewCopy(descriptor: number): boolean {
  const version = Buffer.alloc(1);
  readSync(descriptor, version, 0, 1, 18);
  return version[0] === 1;
}

/** SQLite would replay the write-ahead log of a killed server, or of damaged data, into the copy that has taken their place. */
export function setAsideOldLog(file: string): void {
  const [health, mark, logsMark] = noteOf(file);
  const isDamagedOnes = health === "damaged" && mark !== markOf(file) && logsMark === markOf(logOf(file));
  if (!hasLog(file) || !existsSync(file) || !(isDamagedOnes || isNewCopy(openForGood(file)))) return;
  const aside = `${file}-old-wal`;
  renameSync(logOf(file), aside);
  console.log(
    `${file} is another one now. The former one's last changes lie in ${aside}: delete that once nobody needs it.`,
  );
}

/** To be called before writing: after a crash the file is checked again. */
export const forgetHealth = (file: string) => rmSync(noteOn(file), { force: true });

/**
 * Whether a check or a repair has failed because of what the file holds: records that are no JSON any more (ERROR), or that are there
 * twice (CONSTRAINT). A full disk fails in other ways, and harms nothing.
 */
export const isDamage = (error: unknown): boolean =>
  /^SQLITE_(CORRUPT|NOTADB|ERROR|CONSTRAINT|IOERR_(SHORT_)?READ)/.test((error as { code?: string }).code ?? "");

/** How many bytes are free on the disk of the database. */
export function roomFor(store: Pick<Store, "select">): number {
  const [{ file } = { file: "" }] = store.select<{ file: string }>("SELECT file FROM pragma_database_list");
  const { bavail, bsize } = statfsSync(dirname(file));
  return bavail * bsize;
}

/** What the check says of an index, or of a full-text table, which is one of the lists. */
const OF_INDEX = / (from|in) index |inverted index/;

/** Checks the integrity of the whole file: 5 to 20 seconds for a gigabyte. */
export function examine(db: Database.Database): Health {
  try {
    const found = (db.prepare("PRAGMA integrity_check").raw().all() as [string][]).flat();
    if (found[0] === "ok") return "sound";
    return found.every((line) => OF_INDEX.test(line)) ? "misindexed" : "damaged";
  } catch (error) {
    if (isDamage(error)) return "damaged";
    throw error;
  }
}

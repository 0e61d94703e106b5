import { existsSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from "node:fs";
import type Database from "libsql";

/** "misindexed": the records are sound, and some index leaves out or repeats some of them. */
type Health = "sound" | "misindexed" | "damaged";

const noteOn = (file: string) => `${file}-health`;

/** Changes when somebody else has written into the file, or put a copy in its place. */
function markOf(file: string): string {
  const { size, mtimeMs } = statSync(file);
  return `${size} ${mtimeMs}`;
}

/** The result of the last integrity check, from a note beside the database; undefined if the file has changed since. */
export function healthOf(file: string): Health | undefined {
  if (!existsSync(file) || !existsSync(noteOn(file))) return;
  const [health, ...mark] = readFileSync(noteOn(file), "utf8").split(" ");
  return mark.join(" ") === markOf(file) ? (health as Health) : undefined;
}

export function noteHealth(file: string, health: Health): void {
  // Sets the write-ahead log aside: SQLite would replay it into the backup that takes the damaged file's place.
  if (health === "damaged" && existsSync(`${file}-wal`)) renameSync(`${file}-wal`, `${file}-damaged-wal`);
  if (existsSync(file)) writeFileSync(noteOn(file), `${health} ${markOf(file)}`, { mode: 0o600 });
}

/** To be called before writing: after a crash the file is checked again. */
export const forgetHealth = (file: string) => rmSync(noteOn(file), { force: true });

/** A full disk fails in other ways, and harms nothing. */
export const isDamage = (error: unknown): boolean =>
  /^SQLITE_(CORRUPT|NOTADB|IOERR_(SHORT_)?READ)/.test((error as { code?: string }).code ?? "");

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

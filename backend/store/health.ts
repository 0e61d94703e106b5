import { existsSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from "node:fs";
import type Database from "libsql";

type Health = "sound" | "damaged";

const noteOn = (file: string) => `${file}-health`;

/** Another one for a copy, and for whatever somebody else has written into. */
function markOf(file: string): string {
  const { size, mtimeMs } = statSync(file);
  return `${size} ${mtimeMs}`;
}

/** What is known of a file as it is now: whoever closes it, or finds it damaged, leaves a note beside it. */
export function healthOf(file: string): Health | undefined {
  if (!existsSync(file) || !existsSync(noteOn(file))) return;
  const [health, ...mark] = readFileSync(noteOn(file), "utf8").split(" ");
  return mark.join(" ") === markOf(file) ? (health as Health) : undefined;
}

export function noteHealth(file: string, health: Health): void {
  // What was written last lies beside a damaged file, and would go into the copy that takes its place.
  if (health === "damaged" && existsSync(`${file}-wal`)) renameSync(`${file}-wal`, `${file}-damaged-wal`);
  if (existsSync(file)) writeFileSync(noteOn(file), `${health} ${markOf(file)}`, { mode: 0o600 });
}

/** It is going to be written into. */
export const forgetHealth = (file: string) => rmSync(noteOn(file), { force: true });

/** Reads all of a file: a gigabyte takes from two seconds to twenty, as the disk is. */
export function examine(db: Database.Database): Health {
  try {
    const [found] = db.prepare("PRAGMA quick_check(1)").raw().get() as [string];
    return found === "ok" ? "sound" : "damaged";
  } catch (error) {
    if (/^SQLITE_(CORRUPT|NOTADB|IOERR)/.test((error as { code?: string }).code ?? "")) return "damaged";
    throw error;
  }
}

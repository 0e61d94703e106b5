import { createHash } from "node:crypto";
import { once } from "node:events";
import { rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import Database from "libsql";

/** The socket of the process that uses a folder. Its name has the user's id, as another user couldn't delete it. */
function doorOf(folder: string): string {
  const name = `data-${createHash("sha256").update(`${process.getuid?.()}${folder}`).digest("hex").slice(0, 16)}`;
  return join(process.platform === "win32" ? "\\\\.\\pipe" : tmpdir(), name);
}

const locks: Database.Database[] = [];

/** Takes the lock, if it is free. The system releases it when the process ends, however that happens. */
function lock(folder: string): boolean {
  const file = new Database(join(folder, "lock"));
  try {
    file.exec("PRAGMA journal_mode = MEMORY; BEGIN IMMEDIATE");
    locks.push(file);
    return true;
  } catch (error) {
    return (error as { code?: string }).code !== "SQLITE_BUSY"; // a folder that can't be written to says so by itself
  }
}

const ME = `process ${process.pid}`;
const PATIENCE = 2000;

/**
 * Locks a folder for this process, or returns who uses it. The process answers on a socket: a lock file with a process id could
 * outlive a killed process, and name another one.
 */
export async function lockFolder(folder: string): Promise<string | null> {
  const door = doorOf(folder);
  const asked = text(connect({ path: door, signal: AbortSignal.timeout(PATIENCE) }));
  const owner = await asked.catch(({ name }) => (name === "AbortError" ? "a process that does not answer" : null));
  if (owner) return owner === ME ? null : owner;
  // Taken, though nobody has answered: by another user, or by a process that is just starting.
  if (!lock(folder)) return "another process";
  rmSync(door, { force: true }); // left by a killed process
  const keeper = createServer((asker) => asker.end(ME)).listen(door);
  await once(keeper, "listening");
  keeper.unref();
  return null;
}

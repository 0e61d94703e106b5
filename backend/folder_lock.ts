import { createHash } from "node:crypto";
import { once } from "node:events";
import { rmSync } from "node:fs";
import { connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import Database from "libsql";

/** Where the process that uses a folder can be asked who it is. What one user's has left behind another could not remove. */
function doorOf(folder: string): string {
  const name = `data-${createHash("sha256").update(`${process.getuid?.()}${folder}`).digest("hex").slice(0, 16)}`;
  return join(process.platform === "win32" ? "\\\\.\\pipe" : tmpdir(), name);
}

const locks: Database.Database[] = [];

/** Whether the folder's lock is ours now. The system opens it when the process ends, however that ends. */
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
 * Keeps a folder for this process until it ends, or says who else has it. An open socket stands for a process, and no file:
 * that of a killed one would stand for whoever gets its number.
 */
export async function lockFolder(folder: string): Promise<string | null> {
  const door = doorOf(folder);
  const asked = text(connect({ path: door, signal: AbortSignal.timeout(PATIENCE) }));
  const owner = await asked.catch(({ name }) => (name === "AbortError" ? "a process that does not answer" : null));
  if (owner) return owner === ME ? null : owner;
  // Another user, or who has started at the same moment or has another folder for temporary files, is not behind the door.
  if (!lock(folder)) return "another process";
  rmSync(door, { force: true }); // what a killed process leaves
  const keeper = createServer((asker) => asker.end(ME)).listen(door);
  await once(keeper, "listening");
  keeper.unref();
  return null;
}

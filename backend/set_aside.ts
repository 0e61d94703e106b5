import { existsSync, mkdirSync, readdirSync, renameSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import Database from "libsql";
import { stamp } from "./clock.ts";
import { FIRST_VERSION, versionOf } from "./migrations.ts";

/** Opens the file read-only: it may be damaged. */
function versionIn(file: string): number | undefined {
  if (!existsSync(file)) return;
  const db = new Database(`${pathToFileURL(file)}?mode=ro`);
  try {
    return versionOf({ select: <T>(sql: string) => db.prepare(sql).all() as T[] });
  } catch {
    return; // the error shows when the store opens it
  } finally {
    db.close();
  }
}

/**
 * Archives data from before the first release in a folder within the data folder, and new data begins. The lock, the desk's key and
 * the certificate stay. If the server stops in the middle, "being-set-aside" is still there and the next start goes on.
 */
export function setAsideOldData(folder: string): void {
  const underWay = join(folder, "being-set-aside");
  const version = versionIn(join(folder, "data.sqlite"));
  const isOld =
    version === undefined
      ? existsSync(underWay) || existsSync(join(folder, "world.json")) // the oldest had all in that one
      : version < FIRST_VERSION;
  if (!isOld) return;

  mkdirSync(underWay, { recursive: true, mode: 0o700 });
  // The uploads first: they may be a disk of their own, which can't be moved. What SQLite has beside its file follows that file.
  const files = readdirSync(folder).filter((name) => name.startsWith("data.sqlite"));
  for (const name of ["uploads", "ledgers", "world.json", ...files.sort()])
    if (existsSync(join(folder, name))) renameSync(join(folder, name), join(underWay, name));
  const aside = join(folder, `set-aside-${stamp(Date.now()).replace(/\D/g, "-")}`);
  renameSync(underWay, aside);
  console.log(`The data in ${folder} was from before the first release. It lies in ${aside} now, and new data begins.`);
}

import { closeSync, createReadStream, existsSync, mkdirSync, openSync } from "node:fs";
import { rename, rm, stat, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { Readable } from "node:stream";
import { type BackendOptions, createBackend } from "./app.ts";
import type { FileStore } from "./storage/routes.ts";
import { Store } from "./store/store.ts";
import { bringUpToDate } from "./versions.ts";

/** Encoded, a name is one plain file name: no folders, nowhere to climb to. */
const pathIn = (folder: string, name: string) => join(folder, encodeURIComponent(name));

const diskFiles = (folder: string): FileStore => ({
  sizeOf: (key) =>
    stat(pathIn(folder, key)).then(
      ({ size }) => size,
      () => undefined,
    ),
  read: (key, start, end) => Readable.toWeb(createReadStream(pathIn(folder, key), { start, end })) as ReadableStream,
  async write(key, bytes) {
    const part = `${pathIn(folder, key)}.${crypto.randomUUID()}.part`;
    await writeFile(part, bytes, { mode: 0o600, flush: true });
    await rename(part, pathIn(folder, key));
  },
  remove: (key) => rm(pathIn(folder, key), { force: true }),
});

/** The back end with its data in a folder: its tables in one file, and the files that people have stored. */
export function openBackend(folder: string, options: Pick<BackendOptions, "sample" | "standIns"> = {}) {
  const uploads = join(folder, "uploads");
  mkdirSync(uploads, { recursive: true, mode: 0o700 });
  const file = join(folder, "data.sqlite");
  closeSync(openSync(file, "a", 0o600)); // it holds logins: what SQLite puts beside it is closed to others too
  const store = new Store(file);
  bringUpToDate(store, folder);
  const backend = createBackend({ store, files: diskFiles(uploads), ...options });
  return {
    backend,
    /** Whether somebody has deleted the data, to begin anew. */
    isGone: () => !existsSync(file),
    close: () => store.close(),
  };
}

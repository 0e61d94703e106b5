import { chmodSync, closeSync, createReadStream, existsSync, mkdirSync, openSync, rmSync } from "node:fs";
import { rename, rm, stat, statfs, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { Readable } from "node:stream";
import { type BackendOptions, createBackend } from "./app.ts";
import { Payouts } from "./coins/payouts.ts";
import { refuse, report } from "./kit.ts";
import { bringUpToDate, versionOf } from "./migrations.ts";
import { setAsideOldData } from "./set_aside.ts";
import type { FileStore } from "./storage/routes.ts";
import { type Examination, Store } from "./store/store.ts";

/** Encoded, a name is one plain file name: no folders, nowhere to climb to. */
const pathIn = (folder: string, name: string) => join(folder, encodeURIComponent(name));

/** The folder of what people have stored. */
export const UPLOADS = "uploads";

/** Where files lie until all of them is here. */
const ARRIVING = "arriving";

/** Frees the room that a killed process has left to half of a file. */
export const dropHalves = (folder: string) => rmSync(join(folder, UPLOADS, ARRIVING), { recursive: true, force: true });

/** Room that uploads leave to what people say and sign in by, in bytes. */
const RESERVE = 200 * 1024 * 1024;

function diskFiles(folder: string): FileStore {
  const arriving = join(folder, ARRIVING);
  let coming = 0;
  const hasRoom = async (reserve: number) => {
    const { bavail, bsize } = await statfs(folder);
    return bavail * bsize - coming >= reserve;
  };
  mkdirSync(arriving, { recursive: true, mode: 0o700 });
  return {
    sizeOf: (key) =>
      stat(pathIn(folder, key)).then(
        ({ size }) => size,
        () => undefined,
      ),
    sourceOf: (key) => pathIn(folder, key),
    read: (key, start, end) => Readable.toWeb(createReadStream(pathIn(folder, key), { start, end })) as ReadableStream,
    async receive(bytes, size = 0, kept = 0) {
      const part = join(arriving, crypto.randomUUID());
      const drop = () => rm(part, { force: true });
      coming += size;
      try {
        if (size > 0 && !(await hasRoom(Math.max(RESERVE, kept)))) {
          report(folder, "An upload was refused: make room on the disk");
          refuse("服务器空间不足，暂时无法上传");
        }
        await writeFile(part, bytes, { mode: 0o600, flush: true });
      } catch (error) {
        await drop(); // a full disk would stay full
        throw error;
      } finally {
        coming -= size;
      }
      return { size: (await stat(part)).size, source: part, keepAs: (key) => rename(part, pathIn(folder, key)), drop };
    },
    remove: (key) => rm(pathIn(folder, key), { force: true }),
  };
}

export interface DiskOptions extends Pick<BackendOptions, "sample" | "standIns"> {
  /** Without it a large file that nobody has closed is read before the work begins. */
  examineBeside?: Examination;
}

/** The back end with its data in a folder: its tables in one file, and the files that people have stored. */
export function openBackend(folder: string, { examineBeside, ...options }: DiskOptions = {}) {
  const file = join(folder, "data.sqlite");
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  if (existsSync(file)) chmodSync(file, 0o600); // a saved copy was open to all
  setAsideOldData(folder);
  closeSync(openSync(file, "a", 0o600)); // it holds logins: what SQLite puts beside it is closed to others too
  const store = new Store(file, true, examineBeside);
  // Beginning anew would hide that people's data has been lost.
  if (versionOf(store) === undefined && existsSync(join(folder, UPLOADS)))
    throw new Error("there are uploads, but nothing in data.sqlite");
  bringUpToDate(store);
  const backend = createBackend({ store, files: diskFiles(join(folder, UPLOADS)), ...options });
  /** Whether somebody has deleted the data, to begin anew. */
  const isGone = () => !existsSync(file);
  let isOpen = true;
  void new Payouts(backend).keepSending(() => !isOpen || isGone());
  return {
    backend,
    isGone,
    close() {
      isOpen = false;
      store.close();
    },
  };
}

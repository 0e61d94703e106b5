import { createReadStream, existsSync, mkdirSync, renameSync, rmSync, statSync, writeFileSync } from "node:fs";
import { rm, stat, statfs, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { Readable } from "node:stream";
import { type BackendOptions, createBackend } from "./app.ts";
import { Payouts } from "./coins/payouts.ts";
import { refuse, report } from "./kit.ts";
import { bringUpToDate, versionOf } from "./migrations.ts";
import { expectSameStreets } from "./reference/street_numbers.ts";
import { setAsideOldData } from "./set_aside.ts";
import type { FileStore } from "./storage/routes.ts";
import { setAsideOldLog } from "./store/health.ts";
import { type Examination, Store } from "./store/store.ts";
import { openWorld } from "./world.ts";

/** Encodes the key into one file name, so that no "../" leaves the folder (path traversal). */
const pathIn = (folder: string, name: string) => join(folder, encodeURIComponent(name));

/** The folder of uploaded files. */
export const UPLOADS = "uploads";

/** Uploads that are still arriving. */
export const ARRIVING = "arriving";

/** Deletes the unfinished uploads of a process that was killed. */
export const dropHalves = (folder: string) => rmSync(join(folder, UPLOADS, ARRIVING), { recursive: true, force: true });

/** Bytes of disk space that uploads leave to the database. */
export const RESERVE = 200 * 1024 * 1024;

/** Written anew after each backup. */
export const LAST_BACKUP = "last_backup";

/** Uploads as files in a folder. */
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
        await drop(); // or a full disk would stay full
        throw error;
      } finally {
        coming -= size;
      }
      return {
        size: (await stat(part)).size,
        source: part,
        keepAs: (key) => renameSync(part, pathIn(folder, key)),
        drop,
      };
    },
    put: (key, bytes) => writeFileSync(pathIn(folder, key), bytes, { mode: 0o600 }),
    remove: (key) => rm(pathIn(folder, key), { force: true }),
  };
}

export interface DiskOptions extends Pick<BackendOptions, "sample" | "standIns" | "texter"> {
  /** Without it the integrity check of a large file delays the start. */
  examineBeside?: Examination;
  /** Whether others rely on the data: then they have to be backed up. */
  isServer?: boolean;
}

/**
 * A back end with its data in a folder: the database in one file, and the uploads.
 *
 * Nothing but SQLite may open the database's file in this process, not even to read it: see `openForGood`.
 */
export function openBackend(folder: string, { examineBeside, isServer, ...options }: DiskOptions = {}) {
  const file = join(folder, "data.sqlite");
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  setAsideOldLog(file);
  setAsideOldData(folder);
  const store = new Store(file, true, examineBeside);
  // An empty database beside uploads means that data was lost: don't hide it.
  if (versionOf(store) === undefined && existsSync(join(folder, UPLOADS)))
    throw new Error("there are uploads, but nothing in data.sqlite");
  bringUpToDate(store);
  const world = openWorld(store);
  expectSameStreets(world);
  const files = diskFiles(join(folder, UPLOADS));
  const lastBackup = () =>
    statSync(join(folder, LAST_BACKUP), { throwIfNoEntry: false })?.mtimeMs ?? (isServer ? 0 : undefined);
  const begin = () => createBackend({ store, world, files, lastBackup, ...options });
  const isBegun = store.select("SELECT 1 FROM facts WHERE key = 'lastId'").length > 0;
  // A first start that is interrupted leaves no half of the sample people: the next one begins anew.
  const backend = isBegun ? begin() : store.atomically(begin);
  let isOpen = true;
  void new Payouts(backend).keepSending(() => !isOpen || store.isGone());
  return {
    backend,
    isGone: store.isGone,
    close() {
      isOpen = false;
      store.close();
    },
  };
}

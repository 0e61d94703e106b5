import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { readFile, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { setImmediate } from "node:timers/promises";
import { createBackend } from "./app.ts";
import { Changes, follow } from "./changes.ts";
import type { LedgerFiles } from "./ledger.ts";
import type { FileStore } from "./storage/routes.ts";
import { WORLD_VERSION, type World } from "./world.ts";

const OWNER_ONLY = { mode: 0o600 };

/** All of the new text or all of the old one, whenever the process ends. */
function writeWhole(file: string, text: string): void {
  writeFileSync(`${file}.part`, text, OWNER_ONLY);
  renameSync(`${file}.part`, file);
}

function readJson(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** The first line is a whole world, each further one what a save has changed: all of it or, when it was cut off, nothing. */
function readWorld(file: string): World | undefined {
  const [whole = "", ...saves] = existsSync(file) ? readFileSync(file, "utf8").split("\n") : [];
  const world = readJson(whole);
  if (world?.version !== WORLD_VERSION) return undefined;
  for (const changes of saves) follow(world, readJson(changes) ?? []);
  return world;
}

/** What belongs to a world that cannot be used gets another name, and is never overwritten. */
function setAside(paths: string[]): void {
  for (const path of paths.filter(existsSync)) {
    const aside = `${path}.${Date.now()}.old`;
    renameSync(path, aside);
    console.warn(`The saved data does not fit this version. It was set aside as ${aside}; starting afresh.`);
  }
}

// Encoded, a name is one plain file name: no folders, nowhere to climb to.
const pathIn = (folder: string, name: string) => join(folder, encodeURIComponent(name));

const diskLedgers = (folder: string): LedgerFiles => ({
  read: (name) => (existsSync(pathIn(folder, name)) ? readFileSync(pathIn(folder, name), "utf8") : ""),
  append: (name, text) => appendFileSync(pathIn(folder, name), text, OWNER_ONLY),
  replace: (name, text) =>
    text === "" ? rmSync(pathIn(folder, name), { force: true }) : writeWhole(pathIn(folder, name), text),
});

const diskFiles = (folder: string): FileStore => ({
  read: (key) =>
    readFile(pathIn(folder, key)).then(
      (bytes) => new Uint8Array(bytes),
      () => null,
    ),
  async write(key, bytes) {
    const part = `${pathIn(folder, key)}.${crypto.randomUUID()}.part`;
    await writeFile(part, bytes, OWNER_ONLY);
    await rename(part, pathIn(folder, key));
  },
  remove: (key) => rm(pathIn(folder, key), { force: true }),
});

/** The back end with its data in a folder: the world in one file, and a file for each ledger. */
export function openBackend(folder: string) {
  const file = join(folder, "world.json");
  const ledgers = join(folder, "ledgers");
  const uploads = join(folder, "uploads");
  const saved = readWorld(file);
  if (!saved) setAside([file, ledgers]);
  for (const path of [ledgers, uploads]) mkdirSync(path, { recursive: true });

  let saving: Promise<void> | undefined;
  const backend = createBackend({
    saved,
    // Nobody is answered during a save: whoever is ready by then shares it.
    changed() {
      saving ??= setImmediate().then(() => save());
      return saving;
    },
    ledgerFiles: diskLedgers(ledgers),
    files: diskFiles(uploads),
  });

  const changes = new Changes(backend.world);
  /** So much may still be added to the file before it is written anew; nothing while it lacks something. */
  let room = 0;
  let [isBegun, isDeleted] = [false, false];
  /** Whether somebody has deleted the data to start anew: then it is never written again. */
  const isGone = () => {
    isDeleted ||= isBegun && !existsSync(file);
    return isDeleted;
  };
  const save = () => {
    saving = undefined;
    const news = changes.take();
    if ((news.length === 0 && room > 0) || isGone()) return;
    const line = `\n${JSON.stringify(news)}`;
    const hasGone = news.some((change) => change.length === 1); // and is to leave no trace
    try {
      if (line.length < room && !hasGone) {
        appendFileSync(file, line, OWNER_ONLY);
        room -= line.length;
      } else {
        const text = JSON.stringify(backend.world);
        writeWhole(file, text);
        room = text.length;
        isBegun = true;
      }
    } catch (error) {
      room = 0;
      console.error("The data could not be saved; the next change tries again.", error);
    }
  };
  save(); // the ledgers are of use only beside their world
  return { backend, save, isGone };
}

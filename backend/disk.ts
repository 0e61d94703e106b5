import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { readFile, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { setImmediate } from "node:timers/promises";
import { createBackend } from "./app.ts";
import type { LedgerFiles } from "./ledger.ts";
import type { FileStore } from "./storage/routes.ts";
import { WORLD_VERSION, type World } from "./world.ts";

const OWNER_ONLY = { mode: 0o600 };

/** All of the new text or all of the old one, whenever the process ends. */
function writeWhole(file: string, text: string): void {
  writeFileSync(`${file}.part`, text, OWNER_ONLY);
  renameSync(`${file}.part`, file);
}

function readWorld(file: string): World | undefined {
  try {
    const world = JSON.parse(readFileSync(file, "utf8"));
    if (world?.version === WORLD_VERSION) return world;
  } catch {
    // Missing or no JSON.
  }
  return undefined;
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
    // A save takes some 20 ms, during which nobody is answered: whoever is ready by then shares it.
    changed() {
      saving ??= setImmediate().then(() => save());
      return saving;
    },
    ledgerFiles: diskLedgers(ledgers),
    files: diskFiles(uploads),
  });

  let written = "";
  let isDeleted = false;
  /** Whether somebody has deleted the data to start anew: then it is never written again. */
  const isGone = () => {
    isDeleted ||= written !== "" && !existsSync(file);
    return isDeleted;
  };
  const save = () => {
    saving = undefined;
    const text = JSON.stringify(backend.world);
    if (text === written || isGone()) return;
    try {
      writeWhole(file, text);
      written = text;
    } catch (error) {
      console.error("The data could not be saved; the next change tries again.", error);
    }
  };
  save(); // the ledgers are of use only beside their world
  return { backend, save, isGone };
}

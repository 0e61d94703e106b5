import fs, { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { join } from "node:path";
import Database from "libsql";
import { afterEach, expect, test, vi } from "vitest";
import { createBackend } from "./app.ts";
import { openBackend } from "./disk.ts";
import type { Company } from "./market/world.ts";
import { bringUpToDate, FIRST_VERSION, STEPS, type Step, versionOf } from "./migrations.ts";
import { Store } from "./store/store.ts";
import { newFolder } from "./testing.ts";

const NEWEST = FIRST_VERSION + STEPS.length;
const fileIn = (folder: string) => join(folder, "data.sqlite");

afterEach(() => {
  vi.restoreAllMocks();
  syncBuiltinESMExports();
});

test("an older folder goes through each step once, lists and all, and a step that fails leaves everything as it was", () => {
  const folder = newFolder();
  const company = { id: 7, name: "弘远", abbreviation: "", addresses: [] } as unknown as Company;
  const { backend, close } = openBackend(folder, { sample: false });
  backend.world.market.companies.set(company.id, company);
  close();
  const found = () => {
    const store = new Store(fileIn(folder));
    const { facts, market } = createBackend({ store, sample: false }).world;
    const [listed] = store.select<{ text: string }>("SELECT text FROM company_names");
    const name = market.companies.peek(company.id)!.name;
    const version = facts.get("version");
    store.close();
    return [name, listed!.text.trim(), version];
  };
  const rename: Step = (data) =>
    data.run("UPDATE companies SET body = json_set(body, '$.name', body ->> '$.name' || '科技')");
  const fail: Step = (data) => {
    rename(data);
    data.run("CREATE TABLE half (key TEXT)");
    throw new Error("half done");
  };
  const open = (...steps: Step[]) => {
    const store = new Store(fileIn(folder));
    try {
      bringUpToDate(store, [...STEPS, ...steps]);
      return store.select("SELECT 1 FROM sqlite_master WHERE name = 'half'").length;
    } finally {
      store.close();
    }
  };
  expect(() => open(fail)).toThrow("half done");
  expect([open(), ...found()]).toEqual([0, "弘远", "弘远", NEWEST]);
  for (const _ of ["once", "again"]) open(rename);
  expect(found()).toEqual(["弘远科技", "弘远科技", NEWEST + 1]);
  expect(() => open(rename, fail)).toThrow("half done");
  open(rename, rename);
  expect(found()).toEqual(["弘远科技科技", "弘远科技科技", NEWEST + 2]);
  expect(() => openBackend(folder)).toThrow(`version ${NEWEST + 2}, and this server knows ${NEWEST}`);
});

test("new data has the newest version, and goes through no step", () => {
  const store = new Store(fileIn(newFolder()));
  const step = vi.fn<Step>();
  for (const _ of ["new", "again"]) bringUpToDate(store, [step]);
  expect([versionOf(store), step.mock.calls]).toEqual([FIRST_VERSION + 1, []]);
});

/** A folder as a killed server of a version before the first release has left it. */
function oldFolder(): string {
  const [live, folder] = [newFolder(), newFolder()];
  openBackend(live, { sample: false }).close();
  const db = new Database(fileIn(live));
  db.exec(`UPDATE facts SET body = '${FIRST_VERSION - 1}' WHERE key = 'version'`);
  cpSync(live, folder, { recursive: true }); // the change lies beside the file
  db.close();
  for (const name of ["desk_key", "lock", "uploads/a.png"]) writeFileSync(join(folder, name), name);
  return folder;
}

test("data from before the first release is set aside, wherever the server is killed meanwhile, and new data begins", () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const old = oldFolder();
  const { renameSync } = fs;
  let isWhole = false;
  for (let moves = 0; !isWhole; moves++) {
    const folder = newFolder();
    cpSync(old, folder, { recursive: true });
    let left = moves;
    vi.spyOn(fs, "renameSync").mockImplementation((from, to) => {
      if (left-- === 0) throw new Error("killed");
      renameSync(from, to);
    });
    syncBuiltinESMExports();
    try {
      openBackend(folder, { sample: false }).close();
      isWhole = true;
      expect(moves).toBeGreaterThan(3);
    } catch (error) {
      expect(String(error)).toContain("killed");
    }
    vi.mocked(fs.renameSync).mockRestore();
    syncBuiltinESMExports();

    for (const _ of ["goes on", "stays"]) {
      const { backend, close } = openBackend(folder, { sample: false });
      expect(backend.world.facts.get("version")).toBe(FIRST_VERSION);
      close();
    }
    const [aside = "", ...others] = readdirSync(folder).filter((name) => name.includes("aside"));
    expect([aside, others]).toEqual([expect.stringMatching(/^set-aside-\d{4}(-\d\d){5}$/), []]);
    expect(log.mock.lastCall![0]).toContain(join(folder, aside));
    expect(readFileSync(join(folder, aside, "uploads", "a.png"), "utf8")).toBe("uploads/a.png");
    expect(["desk_key", "lock", "uploads/a.png"].map((name) => existsSync(join(folder, name)))).toEqual([
      true,
      true,
      false,
    ]);
    const store = new Store(fileIn(join(folder, aside)));
    expect(versionOf(store)).toBe(FIRST_VERSION - 1);
    store.close();
  }
});

test("the very first versions had no data.sqlite: their folders are set aside too", () => {
  vi.spyOn(console, "log").mockImplementation(() => {});
  const folder = newFolder();
  writeFileSync(join(folder, "world.json"), "{}");
  mkdirSync(join(folder, "uploads"));
  openBackend(folder, { sample: false }).close();
  const aside = readdirSync(folder).find((name) => name.startsWith("set-aside"))!;
  expect(readdirSync(join(folder, aside)).sort()).toEqual(["uploads", "world.json"]);
});

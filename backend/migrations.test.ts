/*
 * Checks how stored data is brought from one version to the next, and how data older than the
 * first release is put out of the way. The usual path is to open a new folder, write records in
 * their older shape through the backend's own tables, set the `version` fact back, close, and read
 * what a second opening has made of them. Closing comes first because the steps run while a folder
 * is being opened. The last tests work on the files themselves, and cut the opening short at one
 * rename after another.
 */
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

/**
 * With four steps after version 23 this is 27, the version that a folder has once `openBackend` is
 * through with it.
 */
const NEWEST = FIRST_VERSION + STEPS.length;
const fileIn = (folder: string) => join(folder, "data.sqlite");

// Named imports of `node:fs` keep pointing at a spy until they are synchronised again, so
// restoring the mocks alone would let a replaced `renameSync` reach the next test.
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
  // Goes through `createBackend`, as `openBackend` would refuse the versions above `NEWEST` that
  // this test produces. The name is read twice, from the record and from the list `company_names`,
  // because a step changes the record by bare SQL and the list has to follow.
  const found = () => {
    const store = new Store(fileIn(folder));
    const { facts, market } = createBackend({ store, sample: false }).world;
    const [listed] = store.select<{ text: string }>("SELECT text FROM company_names");
    const name = market.companies.peek(company.id)!.name;
    const version = facts.get("version");
    store.close();
    return [name, listed!.text.trim(), version];
  };
  // Adds to the name instead of setting it, so that a second run would show as a doubled ending.
  const rename: Step = (data) =>
    data.run("UPDATE companies SET body = json_set(body, '$.name', body ->> '$.name' || '科技')");
  // Changes a row and creates a table before it throws: both have to be undone, the schema as well
  // as the data.
  const fail: Step = (data) => {
    rename(data);
    data.run("CREATE TABLE half (key TEXT)");
    throw new Error("half done");
  };
  // The extra steps come after the real ones, so a folder at `NEWEST` lacks just these. Returns
  // how many tables are called `half`, which is 0 if the failed step was rolled back.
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
  // The folder is at `NEWEST + 1`, so `rename` is skipped as done and `fail` runs in second place.
  // The next line puts another `rename` in that place, which succeeds and adds the ending a second
  // time.
  expect(() => open(rename, fail)).toThrow("half done");
  open(rename, rename);
  expect(found()).toEqual(["弘远科技科技", "弘远科技科技", NEWEST + 2]);
  expect(() => openBackend(folder)).toThrow(`version ${NEWEST + 2}, and this server knows ${NEWEST}`);
});

test("new data has the newest version, and goes through no step", () => {
  const store = new Store(fileIn(newFolder()));
  const step = vi.fn<Step>();
  // The first call finds no version and notes 24 at once, one step being known; the second finds
  // 24 and has nothing to do.
  for (const _ of ["new", "again"]) bringUpToDate(store, [step]);
  expect([versionOf(store), step.mock.calls]).toEqual([FIRST_VERSION + 1, []]);
});

test("recruiters who shared a red envelope have their own again, with what was earned, and nothing is paid twice", () => {
  // A had promised 20 yuan and B 5, for the same hour, and their job seeker signed in at B's: the 20 lay there, until a verdict.
  const [claimed, found] = [{ absence: "claimed" }, { absence: "found" }];
  // What is laid over A's and B's interview, then how both read afterwards. In the first, B's
  // interview holds A's 20 and the payout; the step swaps packets and movements, moves the payout
  // to A and copies the sign-in, which leaves 20 with A and 0 with B. In the fifth each already
  // has its own, but the verdict fell on the only sign-in, so the 20 goes to B's interview while
  // the 5 that was paid stays as it is.
  const stories: [atA: object, atB: object, then: string[]][] = [
    [{}, { confirmedAt: 9 }, ["20 of A, came, confirmed, earns 20", "0 of B, came, confirmed"]],
    [claimed, {}, ["20 of A, came, earns 20", "0 of B, came"]],
    [{}, claimed, ["0 of B", "20 of A, came, earns 20"]],
    [{ signedInAt: 8 }, claimed, ["20 of A, came, earns 20", "0 of B, came"]],
    [{}, found, ["5 of B", "20 of A, came, earns 5"]], // 20 if the verdict is taken back
    [found, {}, ["15 of A, came", "5 of B, came, earns 5"]],
    [{ givenTo: undefined }, {}, ["0 of B", "20 of A, came, earns 20"]], // A has invited them anew
  ];
  const folder = newFolder();
  const older = openBackend(folder, { sample: false });
  const { coins, facts, interviews } = older.backend.world;
  for (const [nth, [atA, atB]] of stories.entries()) {
    const [a, b] = [10 * nth + 1, 10 * nth + 2];
    // Compares by identity, so a story has to use the constant `found` itself; an equal literal
    // would be set up as if there had been no verdict.
    const isBack = atA === found || atB === found;
    const both = { covered: 0, signedInAt: null, confirmedAt: null };
    const gathered = { from: a, isBack };
    interviews.interviews.set(a, { id: a, ...both, packet: isBack ? 20 : 0, givenTo: b, ...atA } as never);
    interviews.interviews.set(b, { id: b, ...both, packet: isBack ? 5 : 20, signedInAt: 7, gathered, ...atB } as never);
    // The movements name the interview where the money lies: crosswise while the envelope is
    // shared, each at its own after a verdict.
    coins.movements.set(a, { id: a, userId: 1, amount: -20, of: isBack ? a : b } as never);
    coins.movements.set(b, { id: b, userId: 2, amount: -5, of: isBack ? b : a } as never);
    coins.payouts.set(b, { id: b, amount: isBack ? 5 : 20 } as never);
  }
  facts.set("version", FIRST_VERSION);
  older.close();

  const { backend, close } = openBackend(folder, { sample: false });
  const { world } = backend;
  const shown = (id: number) => {
    const { packet, signedInAt, confirmedAt, ...others } = world.interviews.interviews.peek(id)!;
    expect(Object.keys(others).filter((name) => /covered|gathered|givenTo/.test(name))).toEqual([]);
    const payers = world.coins.movements.where("of", id).map(({ userId }) => " AB"[userId]);
    const payout = world.coins.payouts.peek(id);
    // The payout is looked up by its key, and its `id` is compared as well, since the step has to
    // change both together.
    const facts = [signedInAt && "came", confirmedAt && "confirmed", payout?.id === id && `earns ${payout.amount}`];
    return [`${packet} of ${payers}`, ...facts.filter(Boolean)].join(", ");
  };
  const ends = stories.map((_, nth) => [shown(10 * nth + 1), shown(10 * nth + 2)]);
  expect(ends).toEqual(stories.map(([, , then]) => then));
  close();
});

test.each([
  ["sample", 1001, [{ registration: {} }, { registration: {} }, { registration: {} }]],
  ["real", 100_001, [{ licenceCheckedAt: 7 }, {}, {}]],
])("where people are %s, companies keep what is true of them there", (_, first, kept) => {
  const folder = newFolder();
  const older = openBackend(folder, { sample: false });
  const { account, facts, market, onboarding } = older.backend.world;
  // The first has a transfer that came and an account, the second lost its account, and the
  // third's transfer hasn't come. So among real people the first alone gets `licenceCheckedAt`,
  // taken from the transfer's `at` of 7. From 1001 on, the step returns before it changes
  // anything.
  for (const [nth, name] of ["在营", "撤销", "未审"].entries()) {
    const id = first + nth;
    market.companies.set(id, { id, name, abbreviation: "", addresses: [], registration: {} } as never);
    onboarding.remittances.set(id, { id, company: name, at: 7, hasCome: name !== "未审" } as never);
    if (name !== "撤销") account.accounts.set(id, { id, phone: "", recruiter: { corporationId: String(id) } } as never);
  }
  facts.set("version", FIRST_VERSION + 1);
  older.close();

  const { backend, close } = openBackend(folder, { sample: false });
  const known = backend.world.market.companies.look().map(({ id, name, abbreviation, addresses, ...more }) => more);
  expect(known).toEqual(kept);
  close();
});

test("what was told to everybody of people who are gone is taken back, and the operator's notices stay", () => {
  const folder = newFolder();
  const older = openBackend(folder, { sample: false });
  const { facts, push, support } = older.backend.world;
  // The second alone has both the title and the user 0. The first shares just the user with it,
  // the third just the title, and both have to stay, along with their entries in `push.due`.
  const notices = [
    { id: 1, userId: 0, title: "停机维护" },
    { id: 2, userId: 0, title: "对方已注销账号" },
    { id: 3, userId: 9, title: "对方已注销账号" },
  ];
  for (const one of notices) {
    support.notices.set(one.id, { ...one, at: 0 } as never);
    push.due.set(`${one.userId}/notice-${one.id}`, {
      notice: { about: `notice-${one.id}` },
      next: Date.now(),
    } as never);
  }
  // Three steps count as done, so the fourth runs alone.
  facts.set("version", FIRST_VERSION + 3);
  older.close();

  const { backend, close } = openBackend(folder, { sample: false });
  expect(backend.world.support.notices.look().map(({ id }) => id)).toEqual([1, 3]);
  expect(backend.world.push.due.look().map(({ notice }) => notice.about)).toEqual(["notice-1", "notice-3"]);
  close();
});

/** A folder as a killed server of a version before the first release has left it. */
function oldFolder(): string {
  const [live, folder] = [newFolder(), newFolder()];
  openBackend(live, { sample: false }).close();
  // Kept open during the copy, because closing the last connection would write the change into the
  // main file, and the copy would no longer look like what a killed server leaves.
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
  // `moves` is how many renames succeed before the next one throws. It grows until an opening gets
  // through, so the server is killed once at each rename, and at the end `moves` is their number.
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

    // The first opening finishes what was interrupted, and the second must not set the new data
    // aside in its turn; hence a single folder is expected below.
    for (const _ of ["goes on", "stays"]) {
      const { backend, close } = openBackend(folder, { sample: false });
      expect(backend.world.facts.get("version")).toBe(NEWEST);
      close();
    }
    const [aside = "", ...others] = readdirSync(folder).filter((name) => name.includes("aside"));
    expect([aside, others]).toEqual([expect.stringMatching(/^set-aside-\d{4}(-\d\d){5}$/), []]);
    // The folder is new in each round, so a message from an earlier round can't satisfy this.
    expect(log.mock.lastCall![0]).toContain(join(folder, aside));
    expect(readFileSync(join(folder, aside, "uploads", "a.png"), "utf8")).toBe("uploads/a.png");
    expect(["desk_key", "lock", "uploads/a.png"].map((name) => existsSync(join(folder, name)))).toEqual([
      true,
      true,
      false,
    ]);
    // Version 22 can be read here only if the files beside `data.sqlite` were moved along with it,
    // as the change still lay there.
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

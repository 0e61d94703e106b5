import { join } from "node:path";
import Database from "libsql";
import { expect, test } from "vitest";
import { Random } from "../random.ts";
import { newFolder } from "../testing.ts";
import { newestOnly } from "./newest.ts";
import { Store } from "./store.ts";
import { Table } from "./table.ts";

interface Note {
  owner: { id: number };
  lines: string[];
}

const newFile = () => join(newFolder(), "data.sqlite");
const openNotes = (file: string) => {
  const store = new Store(file);
  return { store, notes: store.table<Note>("notes", ["owner.id"]) };
};

test("whatever is done with records, in turns that stay and turns that are taken back, they are what a plain map would be", async () => {
  const random = new Random(5);
  const file = newFile();
  let { store, notes } = openNotes(file);
  let stored = new Map<string, Note>();
  for (let turn = 0; turn < 400; turn++) {
    const now = new Map<string, Note | null>(structuredClone(stored));
    const held = () => [...now].filter((entry): entry is [string, Note] => entry[1] !== null);
    const isKept = random.chance(0.7);
    await store.transaction(() => {
      for (let step = random.int(0, 6); step > 0; step--) {
        const key = String(random.int(1, 12));
        const owner = random.int(1, 4);
        if (random.chance(0.3)) notes.bring([key, String(random.int(1, 14))]);
        const known = notes.get(key);
        expect(known).toEqual(now.get(key) ?? undefined);
        if (random.chance(0.3)) {
          notes.delete(key);
          if (stored.has(key))
            now.set(key, null); // made anew within the turn, it keeps its place
          else now.delete(key);
        } else if (known) {
          for (const note of [known, now.get(key)!]) {
            note.owner.id = owner;
            note.lines.push(`${turn}`);
          }
        } else {
          notes.set(key, { owner: { id: owner }, lines: [] });
          now.set(key, { owner: { id: owner }, lines: [] });
        }
        const owned = held().filter(([, note]) => note.owner.id === owner);
        expect(new Map(notes.entriesWhere("owner.id", owner))).toEqual(new Map(owned));
        if (random.chance(0.1)) {
          store.commit(); // stays, whatever becomes of the turn
          stored = new Map(structuredClone(held()));
          for (const [gone, note] of now) if (!note) now.delete(gone);
        }
        if (random.chance(0.2)) expect(notes.entries()).toEqual(held());
      }
      return isKept;
    });
    if (isKept) stored = new Map(held());
    if (random.chance(0.1)) ({ store, notes } = openNotes(file)); // killed, and started again
    expect(notes.entries()).toEqual([...stored]);
  }
});

test("the newest records are those made last, whatever a turn has looked at or deleted", async () => {
  const { store, notes } = openNotes(newFile());
  const write = (name: string) => notes.set(name, { owner: { id: 1 }, lines: [name] });
  const newest = () => notes.peekNewest("owner.id", 1, 2).flatMap(({ lines }) => lines);
  const ofAll = () => notes.newest(2).flatMap(({ lines }) => lines);
  [..."abcd"].forEach(write);
  await store.transaction(() => {
    notes.get("a");
    expect(newest()).toEqual(["c", "d"]);
    notes.delete("d");
    expect(newest()).toEqual(["b", "c"]);
    write("e");
    expect(newest()).toEqual(["c", "e"]);
    expect(ofAll()).toEqual(["e", "c"]);
    return true;
  });
  expect(newest()).toEqual(["c", "e"]);
  expect(ofAll()).toEqual(["e", "c"]);
});

test("turns come one after the other, and one that fails leaves the next alone", async () => {
  const { store, notes } = openNotes(newFile());
  const heard: string[] = [];
  const write = (key: string, error?: Error) =>
    store.transaction(async () => {
      expect(notes.look()).toHaveLength(heard.length);
      notes.set(key, { owner: { id: 1 }, lines: [] });
      store.afterCommit(() => heard.push(key));
      await new Promise((resolve) => setTimeout(resolve));
      if (error) throw error;
      return true;
    });
  const turns = [write("a"), write("b", new Error("no")), write("c")];
  expect((await Promise.allSettled(turns)).map(({ status }) => status)).toEqual(["fulfilled", "rejected", "fulfilled"]);
  expect(heard).toEqual(["a", "c"]);
});

test("whoever brings much work waits for it alone", async () => {
  const { store } = openNotes(newFile());
  const done: string[] = [];
  const bring = (who: string) => store.transaction(() => done.push(who) > 0, who);
  await Promise.all([..."aaaabbc"].map(bring));
  expect(done.join("")).toBe("aabcaba");
});

test("long work gives way to others, and what it has done by then stays", async () => {
  const { store, notes } = openNotes(newFile());
  const write = (key: string) => notes.set(key, { owner: { id: 1 }, lines: [] });
  const long = store.transaction(async () => {
    write("begun");
    while (!notes.has("short")) await store.yieldLock();
    expect(notes.has("next")).toBe(false);
    write("ended");
    throw new Error("no");
  }, "a");
  const next = store.transaction(() => !!write("next"), "a");
  await store.transaction(() => !!write("short"), "b");
  await expect(long).rejects.toThrow("no");
  await next;
  expect(notes.entries().map(([key]) => key)).toEqual(["begun", "short", "next"]);
});

test("a request that comes after the database was closed fails alone, and ends no development server", () => {
  const { store, notes } = openNotes(newFile());
  notes.set("1", { owner: { id: 1 }, lines: [] });
  store.close();
  notes.get("1")!.lines.push("late");
  expect(() => store.commit()).toThrow("not open");
});

test("of each owner's records only the newest stay", () => {
  const { store, notes } = openNotes(newFile());
  const keep = newestOnly(notes, "owner.id", 3);
  for (let key = 1; key <= 8; key++) {
    notes.set(key, { owner: { id: key % 4 === 0 ? 2 : 1 }, lines: [] });
    keep(key % 4 === 0 ? 2 : 1);
    store.commit();
  }
  expect(notes.entries().map(([key]) => Number(key))).toEqual([4, 5, 6, 7, 8]);
});

test("an index that a new version no longer declares goes, as every write would have to follow it", () => {
  const file = newFile();
  openNotes(file).store.close();
  const store = new Store(file);
  store.table<Note>("notes", ["owner.id+lines"]);
  const indexes = store.select("SELECT name FROM sqlite_master WHERE type = 'index' AND sql IS NOT NULL");
  expect(indexes).toEqual([{ name: "notes.owner.id+lines" }]);
});

test("records are found by their index, though there were next to none when SQLite last counted them", () => {
  const db = new Database(":memory:");
  const asked: string[] = [];
  const prepare = (sql: string) => {
    asked.push(sql);
    return db.prepare(sql);
  };
  const notes = new Table<{ by: string; at: number }>(prepare, "notes", ["by", "by+at", "at"]);
  db.exec(`INSERT INTO notes VALUES ('1', '{"by":"a","at":1}'); ANALYZE`);
  asked.length = 0;

  expect(notes.peekWhere("by", "a")).toHaveLength(1);
  expect(notes.peekWhere("at", 0, 2)).toHaveLength(1);
  expect(notes.peekNewest("by", "a")).toHaveLength(1);
  expect(notes.peekLatest("by", "a", "at")).toHaveLength(1);
  expect(notes.pickWhere(["at"], "by", "a")).toHaveLength(1);
  expect(notes.next("by", "a", 0, 10)).toHaveLength(1);
  expect(notes.count("by", "a")).toBe(1);
  expect(notes.expired("at", 2)).toHaveLength(1);
  const plans = asked.flatMap((sql) => db.prepare(`EXPLAIN QUERY PLAN ${sql}`).raw().all() as [0, 0, 0, string][]);
  const steps = plans.map(([, , , step]) => step);
  expect(steps.filter((step) => step.startsWith("SEARCH notes USING"))).toHaveLength(asked.length);
});

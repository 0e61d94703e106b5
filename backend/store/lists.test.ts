/*
 * Puts a store's derived rows through restarts with other versions, schemas and interruptions, and
 * checks what can be read before, during and after they are rewritten. Each test works on one
 * SQLite file that outlives several stores: one store is closed before the next opens the file, so
 * what a later start knows comes from the file alone. Declaring the lists makes tables at once or
 * leaves old rows in service, and a refresh then replaces those in short turns. The text of a row
 * names the version or head that wrote it, which shows how far the replacing has come.
 */
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { newFolder } from "../testing.ts";
import type { Row } from "./lists.ts";
import { Store } from "./store.ts";

/**
 * Enough rows that rewriting them takes more than one turn of 10 ms, which the tests that look at
 * a half-replaced table depend on. It is below the 10,000 at which rows for a new table are
 * inserted early.
 */
const COUNT = 5_000;

/** A version of the program, with the rows as it writes them. */
function start(
  file: string,
  version: string,
  columns = "id INTEGER PRIMARY KEY, line TEXT",
  more = "",
  isExact = false,
) {
  const store = new Store(file);
  const notes = store.table<string>("notes");
  const heads = store.table<string>("heads");
  const write = (key: string) => {
    // A deleted note gives no rows, so replacing then just removes the old one.
    const [id, note] = [Number(key), notes.peek(key)];
    const size: Row = columns.includes("size") ? { size: note?.length ?? 0 } : {};
    store.lists.replace("lines", "id", id, note ? [{ id, line: `${heads.peek(1) ?? version}: ${note}`, ...size }] : []);
  };
  const schema = `CREATE TABLE lines (${columns});${more}`;
  // Every row shows head 1, so a change of it marks the keys 0 to 5,000 as outdated. Key 0 has no
  // note and adds no row.
  const also = [[heads, () => store.lists.outdate(notes, [...Array(COUNT + 1).keys()])]] as const;
  // Left to the caller, so that a test can change records or make writing fail before any list is
  // kept.
  const declare = () =>
    store.lists.keep("notes", [{ schema, written: version, source: [notes, write], also, isExact }]);
  // One group means that all rows were written alike, two that the replacing is under way.
  const lines = () => store.select("SELECT line, count(*) AS count FROM lines GROUP BY line ORDER BY line");
  return { store, notes, heads, declare, lines };
}

function begun(): string {
  const file = join(newFolder(), "data.sqlite");
  const { store, notes, declare } = start(file, "1");
  declare();
  for (let key = 1; key <= COUNT; key++) notes.set(key, "old");
  store.close();
  return file;
}

test("an older version's rows serve until all are replaced, whoever writes, stops the server or goes back meanwhile", async () => {
  const file = begun();
  const { store, notes, declare, lines } = start(file, "2");
  declare();
  expect(lines()).toEqual([{ line: "1: old", count: COUNT }]);
  const replaced = store.lists.refresh();
  await store.transaction(() => {
    expect(lines()).toHaveLength(2); // some are replaced
    notes.delete(1);
    notes.set(COUNT, "new");
    return true;
  });
  expect(lines()).toContainEqual({ line: "2: new", count: 1 });
  // Closes in the middle of the refresh, which stops at its next turn and leaves rows of both
  // versions.
  store.close();
  await replaced;

  // While rows are stale, the noted version names just the table's shape. Going back to "1"
  // therefore replaces the mixture too, instead of taking it for its own rows. Of 5,000 notes one
  // was deleted and one changed, which leaves 4,998 old ones.
  for (const version of ["1", "2"]) {
    const next = start(file, version);
    next.declare();
    await next.store.lists.refresh();
    expect(next.lines()).toEqual([
      { line: `${version}: new`, count: 1 },
      { line: `${version}: old`, count: COUNT - 2 },
    ]);
    next.store.close();
  }
});

test("whoever changes what thousands of rows show waits for them, others don't, and the next start goes on with them", async () => {
  const file = begun();
  for (const head of ["waits", "is stopped"]) {
    const { store, heads, declare, lines } = start(file, "1");
    declare();
    const changed = store.transaction(() => !!heads.set(1, head));
    // Ends once some rows show the new head and others don't. If the change kept its turn until
    // all were written, there would be one group before and after, and this would go on forever.
    while (lines().length === 1) await store.transaction(() => true, "others");
    if (head === "is stopped") store.close();
    else await changed;
    if (head === "waits") expect(lines()).toEqual([{ line: "waits: old", count: COUNT }]);
    store.close();
    // The change may fail when the store is closed under it; that must not fail the test.
    await changed.catch(() => {});
  }
  const { store, declare, lines } = start(file, "1");
  declare();
  // The keys still to be written are in the file's outdated table, and refreshing begins with
  // those.
  await store.lists.refresh();
  expect(lines()).toEqual([{ line: "is stopped: old", count: COUNT }]);
});

test("new columns are added to the rows that serve, and filled while they do", async () => {
  const file = begun();
  const columns = "id INTEGER PRIMARY KEY, line TEXT, size INT DEFAULT -1";
  const more =
    "CREATE INDEX lines_by_size ON lines (size); CREATE VIEW sizes AS SELECT size, count(*) AS count FROM lines GROUP BY 1;";
  for (const before of [undefined, "1"]) {
    if (before) {
      const older = start(file, before); // which knows nothing of the column
      older.declare();
      // Right after declaring, without a refresh: a table with a column too many is made anew, so
      // the next round extends one without sizes again.
      expect(older.lines()).toEqual([{ line: "1: old", count: COUNT }]);
      older.store.close();
    }
    const { store, declare, lines } = start(file, "2", columns, more);
    const sizes = () => store.select("SELECT * FROM sizes");
    declare();
    // The default of -1 marks rows not yet filled; "old" gives 3 afterwards.
    expect([lines(), sizes()]).toEqual([[{ line: "1: old", count: COUNT }], [{ size: -1, count: COUNT }]]);
    await store.lists.refresh();
    expect([lines(), sizes()]).toEqual([[{ line: "2: old", count: COUNT }], [{ size: 3, count: COUNT }]]);
    store.close();
  }
});

test("a list that writes into another's table leaves no row twice when that one is extended", async () => {
  const file = join(newFolder(), "data.sqlite");
  for (const index of ["", "CREATE INDEX uses_by_note ON uses (note);"]) {
    const store = new Store(file);
    const notes = store.table<string>("notes");
    const write = (note: string) => store.lists.replace("uses", "note", note, [{ note }]);
    const schema = `CREATE TABLE uses (note TEXT);${index}`;
    store.lists.keep("uses", [
      { schema, written: "", source: [store.table("none"), () => {}] },
      { schema: `-- ${schema.replace(/CREATE/g, "")}`, written: "", source: [notes, write] },
    ]);
    // The second round adds no record: its single row must come through the extension neither lost
    // nor doubled.
    if (!index) notes.set("1", "one");
    store.commit();
    expect(store.select("SELECT note FROM uses")).toHaveLength(1);
    store.close();
  }
});

test("tables that have changed are there with all rows before anybody is served, or stay as they were", () => {
  const file = begun();
  const columns = "line TEXT, id INTEGER PRIMARY KEY";
  const failing = start(file, "2", columns);
  // Fails after the old table has been dropped, so version "1" below finds its rows only if the
  // whole transaction is undone.
  vi.spyOn(failing.store.lists, "replace").mockImplementation(() => {
    throw new Error("the disk is full");
  });
  expect(failing.declare).toThrow("the disk is full");
  failing.store.close();

  const wider = `${columns}, size INT`;
  // "2" moves a column, "3" changes just what is written, and "4" adds a column. The last two
  // would let old rows serve if they weren't exact. None of them refreshes, so declaring alone
  // must write all rows.
  for (const [version, shape, isExact] of [["1"], ["2", columns], ["3", columns, true], ["4", wider, true]] as const) {
    const { store, declare, lines } = start(file, version, shape, "", isExact);
    declare();
    expect(lines()).toEqual([{ line: `${version}: old`, count: COUNT }]);
    store.close();
  }
});

test("lists know what was changed in the records while nobody kept them", () => {
  const file = begun();
  const { store, notes } = start(file, "1");
  // A commit without any declared list drops the noted versions. Otherwise the next start, with
  // the same version "1", would find nothing to do and go on showing "old".
  notes.set(1, "new");
  store.close();
  const { declare, lines } = start(file, "1");
  declare();
  expect(lines()).toContainEqual({ line: "1: new", count: 1 });
});

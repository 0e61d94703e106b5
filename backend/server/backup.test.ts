import { execFileSync } from "node:child_process";
import { join } from "node:path";
import Database from "libsql";
import { expect, test } from "vitest";
import { Store } from "../store/store.ts";
import { newFolder } from "../testing.ts";
import { holdStill } from "./backup.ts";

test("while a server goes on writing, the database's file has all that was saved before, and nothing else", async () => {
  const folder = newFolder();
  const file = join(folder, "data.sqlite");
  const store = new Store(file);
  const notes = store.table<string>("notes");
  /** More than SQLite leaves in the log by itself. */
  const write = (name: string) => {
    for (let nth = 0; nth < 30; nth++) {
      notes.set(`${name} ${nth}`, "x".repeat(200_000));
      store.commit();
    }
  };
  write("before");
  const { release } = await holdStill(file);
  const copyNow = (name: string) => {
    const copy = join(folder, name);
    execFileSync("cp", [file, copy]); // in this process that would drop the locks
    const db = new Database(copy);
    const read = (sql: string) => db.prepare(sql).raw().get();
    return [...(read("PRAGMA integrity_check") as []), ...(read("SELECT count(*) FROM notes") as [])];
  };
  write("meanwhile");
  expect(copyNow("copy")).toEqual(["ok", 30]);
  release();
  write("after");
  expect(copyNow("later")).not.toEqual(["ok", 30]);
  store.close();
});

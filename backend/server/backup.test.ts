import { execFileSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import Database from "libsql";
import { afterEach, expect, test, vi } from "vitest";
import { LAST_BACKUP } from "../disk.ts";
import { Store } from "../store/store.ts";
import { newFolder } from "../testing.ts";
import { backUp, holdStill } from "./backup.ts";

afterEach(() => vi.unstubAllEnvs());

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

/** In place of restic: notes its command, and ends with the next code that was given for that. */
const RESTIC = `#!/bin/sh
cd "$(dirname "$0")"
command=$4
echo "$command" >> commands
code=$(head -n 1 "$command" 2>/dev/null)
tail -n +2 "$command" > rest 2>/dev/null && mv rest "$command"
exit "\${code:-0}"
`;

test.each([
  ["all goes well", {}, 0],
  ["uploads are deleted meanwhile", { backup: "3\n3\n" }, 0],
  ["something can't be read at all", { backup: "3\n".repeat(9) }, 3],
  ["the copy fails", { backup: "1\n" }, 1],
  ["an old copy is damaged", { check: "1\n" }, 1],
])("a backup counts only once it is whole: %s", async (_, codes, code) => {
  const [folder, program] = [newFolder(), newFolder()];
  new Store(join(folder, "data.sqlite")).close();
  writeFileSync(join(program, "setpriv"), RESTIC, { mode: 0o755 });
  for (const [command, text] of Object.entries(codes)) writeFileSync(join(program, command), text);
  vi.stubEnv("PATH", `${program}:${process.env.PATH}`);
  expect(await backUp(folder)).toBe(code);
  expect(existsSync(join(folder, LAST_BACKUP))).toBe(code === 0);
  // What a failed one has begun is deleted, too.
  expect(readFileSync(join(program, "commands"), "utf8")).toMatch(/^unlock\n(backup\n){1,5}forget\nprune\ncheck\n$/);
});

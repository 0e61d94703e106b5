/*
 * Checks the folder-backed back end by what is left on the disk. A test typically brings a folder
 * into some state, then locks, copies or damages it, and opens it again with `openBackend` to see
 * what a new start finds. Opening or copying a folder whose store is still open stands for a
 * killed process, so a missing `close()` is often the point of a test. Console spies are restored
 * by hand at the end, after the last step that logs. Two of the tests need no folder and look only
 * at which answers are kept.
 */
import { execFileSync } from "node:child_process";
import fs, { cpSync, readdirSync, readFileSync, rmSync, truncateSync, writeFileSync } from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { join } from "node:path";
import Database from "libsql";
import { expect, test, vi } from "vitest";
import { DAY, day, HOUR, MINUTE } from "./clock.ts";
import { openBackend } from "./disk.ts";
import type { Backend } from "./kit.ts";
import { forgetHealth, noteHealth } from "./store/health.ts";
import { accountOf, newFolder, sampleFolder, tryOut } from "./testing.ts";

const PHONE = "13800000001";

test("what has been answered stays, whenever the process is killed, and what can't be stored is no success", async () => {
  const folder = sampleFolder();
  const { call, clock, fetch, signIn, store } = tryOut(openBackend(folder).backend);
  const token = await signIn(PHONE, 1);
  const rename = (nickName: string) => call("POST", "/user/userJobDetails/updateNick", { nickName }, token);
  expect(await rename("林晓")).toMatchObject({ code: 200 });

  clock.advance(HOUR);
  // Writes out what is pending before the lock is taken, so that the failure below belongs to the
  // rename alone.
  store.commit();
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  // SQLite allows one writer at a time, even among connections of one process, so the store can't
  // write while this one holds its transaction.
  const other = new Database(join(folder, "data.sqlite"));
  other.exec("BEGIN IMMEDIATE"); // as a full disk would, it keeps others from writing
  // Built by hand, since `call` returns the parsed envelope and the headers are needed here.
  const late = new Request("http://localhost/vl-api/user/userJobDetails/updateNick", {
    method: "POST",
    headers: { Velmora: token },
    body: JSON.stringify({ nickName: "林小" }),
  });
  const answer = await fetch(late);
  // Read as text, because the length has to be counted in bytes: a Chinese character is one in
  // `text.length` but three in UTF-8.
  const text = await answer.text();
  expect(JSON.parse(text)).toMatchObject({ code: 500, msg: "服务器开小差了，请稍后再试" });
  // The one that stood ready was shorter.
  expect([null, String(Buffer.byteLength(text))]).toContain(answer.headers.get("Content-Length"));
  // The running process must forget the rename too, not only the file: memory and disk both still
  // say 林晓.
  expect((await call("GET", "/user/info", undefined, token)).data.info.nickName).toBe("林晓");
  other.exec("ROLLBACK");
  expect(failed).toHaveBeenCalled();
  failed.mockRestore();

  // The first store is still open, so this start sees what a killed process would have left.
  expect(accountOf(openBackend(folder).backend, PHONE).nickName).toBe("林晓");
});

test("another program that opens and closes the database beside the server, as a backup does, takes nothing away", () => {
  const folder = newFolder();
  openBackend(folder, { sample: false }).close();
  const { backend } = openBackend(folder, { sample: false }); // the second start: the file was there before
  // Leaves a number that tells afterwards which commit a copy of the folder contains.
  const work = (lastId: number) => {
    backend.world.facts.set("lastId", lastId);
    backend.store.commit();
  };
  const lastIdIn = (copy: string) => openBackend(copy, { sample: false }).backend.world.facts.get("lastId");
  work(9_000_000_001);
  const saved = newFolder();
  // Runs in a process of its own, as file locks tell processes apart. The last connection to leave
  // a database in WAL mode writes the log back and deletes it. If the child took itself for the
  // last, the server would go on writing into a log that no longer has a name in the folder, and
  // the second commit would be lost.
  const save = `const db = new (require("libsql"))("data.sqlite"); db.exec("VACUUM INTO '${saved}/data.sqlite'"); db.close()`;
  // The child works in the data folder, where `require` finds no packages, so NODE_PATH leads it
  // to those of this project.
  execFileSync(process.execPath, ["-e", save], {
    cwd: folder,
    env: { NODE_PATH: join(process.cwd(), "node_modules") },
  });
  work(9_000_000_002);
  const killed = newFolder();
  cpSync(folder, killed, { recursive: true });
  // The backup was taken between the two commits and has to end at ...001; the copied folder must
  // also have ...002, which was committed after the child had closed the database.
  expect([saved, killed].map(lastIdIn)).toEqual([9_000_000_001, 9_000_000_002]);
});

test("data that has been damaged or lost is no reason to begin anew", () => {
  // In order: no file, an empty file, zeros in the middle, an overwritten header, and broken JSON
  // in pages that SQLite itself finds in order. The last swaps one character for another, so no
  // offset moves, and latin1 maps each byte to one character and back, which keeps the binary
  // parts intact.
  const harms: ((file: string) => void)[] = [
    (file) => rmSync(file),
    (file) => truncateSync(file),
    (file) => {
      // `fill` throws if its end lies beyond the buffer, so the sample database has to have at
      // least 128 KiB.
      const whole = readFileSync(file);
      writeFileSync(file, whole.fill(0, whole.length >> 1, (whole.length >> 1) + 65_536));
    },
    (file) => writeFileSync(file, readFileSync(file).fill(7, 0, 4_096)),
    (file) => writeFileSync(file, readFileSync(file, "latin1").replaceAll('"nickName":', '"nickName";'), "latin1"),
  ];
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const saved = sampleFolder();
  openBackend(saved).close();
  const killed = newFolder();
  cpSync(saved, killed, { recursive: true });
  const { backend } = openBackend(killed);
  backend.nextId();
  backend.store.commit(); // lies beside the file
  for (const harm of harms) {
    const folder = newFolder();
    cpSync(killed, folder, { recursive: true });
    harm(join(folder, "data.sqlite"));
    // Started twice, because a refused start must not leave an empty database or anything else
    // behind that lets the next one succeed. "nothing in" is the message of `openBackend` for an
    // empty database beside an uploads folder.
    for (let starts = 0; starts < 2; starts++) expect(() => openBackend(folder)).toThrow(/nothing in|damaged/);
    // Puts back only the database, as somebody restoring a backup might; the log of the later
    // state still lies beside it.
    cpSync(join(saved, "data.sqlite"), join(folder, "data.sqlite"));
    // If the saved file ends at 100, say, and ids count up by one, the killed process had given
    // out 101. The restored folder has to give out 101 again; 102 would mean that the old log had
    // been applied to the backup.
    expect(openBackend(folder).backend.nextId()).toBe(backend.world.facts.get("lastId")); // as saved, and none of the rest
  }
  // Nobody has found out yet that these were damaged.
  rmSync(join(killed, "data.sqlite"));
  // VACUUM INTO refuses a target that already has content, hence the removal before it. The new
  // file isn't the one that the log in `killed` was written for, so the log has to be set aside
  // here as well.
  new Database(join(saved, "data.sqlite")).exec(`VACUUM INTO '${killed}/data.sqlite'`);
  expect(openBackend(killed).backend.nextId()).toBe(backend.world.facts.get("lastId"));
  expect(log).toHaveBeenCalledWith(expect.stringContaining("data.sqlite-old-wal"));
  log.mockRestore();
});

test("an index that lacks a record is made anew", () => {
  const folder = sampleFolder();
  openBackend(folder).close();
  // Taking the index's row out of the schema and changing `schema_version` makes SQLite read the
  // schema again and insert without updating the index. The row is then put back with its old root
  // page, so the index exists but lacks the new account.
  const db = new Database(join(folder, "data.sqlite"));
  // Somebody new comes while the index is out of sight.
  db.exec(`
    PRAGMA writable_schema = ON;
    CREATE TEMP TABLE away AS SELECT * FROM sqlite_master WHERE name = 'accounts.phone';
    DELETE FROM sqlite_master WHERE name = 'accounts.phone';
    PRAGMA schema_version = 100000;
  `);
  db.exec(`
    INSERT INTO accounts SELECT '1', json_set(body, '$.id', 1, '$.phone', '${PHONE}') FROM accounts LIMIT 1;
    INSERT INTO sqlite_master SELECT * FROM away;
    PRAGMA schema_version = 100001;
  `);
  db.close();
  forgetHealth(join(folder, "data.sqlite")); // as if the server had been killed
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  // The index on the phone number doesn't know account 1, so a lookup that relied on it unrepaired
  // would find nobody.
  expect(accountOf(openBackend(folder).backend, PHONE)?.id).toBe(1);
  expect(log).toHaveBeenCalledWith(expect.stringContaining("indexes"));
  log.mockRestore();
});

test("a first start that is interrupted leaves nothing, and the next one makes the whole sample", () => {
  const folder = newFolder();
  // disk.ts imports `writeFileSync` by name. A spy on the default export reaches such imports only
  // after `syncBuiltinESMExports`, which therefore has to be called again once the spy is gone.
  const write = vi.spyOn(fs, "writeFileSync").mockImplementation(() => {
    throw new Error("no space left");
  });
  syncBuiltinESMExports();
  expect(() => openBackend(folder)).toThrow("no space left");
  write.mockRestore();
  syncBuiltinESMExports();
  const countsIn = ({ world }: Backend) =>
    [world.account.accounts, world.chat.chats, world.interviews.interviews, world.coins.orders].map(
      (table) => table.look().length,
    );
  // The failed start ran inside `store.atomically`, so it left no `lastId`, by which `openBackend`
  // would take the folder for begun and skip the rest of the sample.
  expect(countsIn(openBackend(folder).backend)).toEqual(countsIn(openBackend(sampleFolder()).backend));
});

test("a large file that nobody has closed is read beside the work, and once it is found damaged nobody opens it any more", async () => {
  const folder = newFolder();
  const file = join(folder, "data.sqlite");
  openBackend(folder, { sample: false }).close();
  const db = new Database(file);
  // Forty million bytes of ballast make the file large enough for its check to be handed to
  // `examineBeside`.
  db.exec("CREATE TABLE ballast AS SELECT zeroblob(40000000)");
  db.close();
  // The promise never settles, like a check that is still running when the process ends.
  const examineBeside = vi.fn<(file: string) => Promise<void>>(() => new Promise(() => {}));
  const open = (where = folder) => openBackend(where, { examineBeside });
  open().close(); // before the end of it is known
  examineBeside.mockResolvedValue();
  const { close } = open();
  // Lets the settled promise's continuation run, so that the result is known before the store
  // closes.
  await Promise.resolve();
  close();
  // The check that never ended counts for nothing, so the second start had to ask again; the
  // finished one spares the third start below.
  expect(examineBeside).toHaveBeenCalledTimes(2);

  open().close();
  expect(examineBeside).toHaveBeenCalledTimes(2);
  const copy = newFolder();
  cpSync(folder, copy, { recursive: true });
  // A copy is examined anew, although everything in the folder was copied along: the result holds
  // for the one file only.
  open(copy);
  expect(examineBeside).toHaveBeenCalledTimes(3);

  const { backend, close: closeDamaged } = open();
  backend.clock.advance(MINUTE);
  // Damage that is found while the store is open. Closing must then leave the file as it is, byte
  // for byte, and the next start must refuse it.
  noteHealth(file, "damaged");
  const before = readFileSync(file);
  closeDamaged();
  expect(readFileSync(file).equals(before)).toBe(true);
  expect(() => open()).toThrow(/damaged/);
});

test("what nobody can see any more goes while others come", async () => {
  const { clock, phoneOf, world } = tryOut();
  const { account, market, statistics } = world;
  await phoneOf("13903160101", 1);
  const old = [account.sessions, market.visits, statistics.days].map((table) => table.entries().length);
  // Without old entries in each of the tables, the checks below would prove nothing.
  expect(Math.min(...old)).toBeGreaterThan(0);
  clock.advance(7 * 365 * DAY);
  const { call } = await phoneOf("13903160102", 1);
  // With 120 entries in the largest table, `slice` cuts 2.4 down to 2 posts, so a handful of
  // requests has to be enough to clear out all the old sessions and visits.
  const posts = market.posts.look().slice(0, Math.max(...old) / 50);
  for (const { id } of posts) await call("POST", "/post/publishPost/getPublishPost", { postId: id });
  expect([account.sessions.look().length, market.visits.look().length]).toEqual([1, posts.length]);
  const dates = statistics.days.entries().map(([date]) => date);
  const added = dates.filter((date) => date > day(clock.now() - DAY)).length;
  // Each new day has to take at least two old ones with it: of 30 old days, at most 28 may be left
  // after one was added.
  expect(dates.length - added).toBeLessThanOrEqual(old[2]! - 2 * added);
});

test("an upload that breaks off leaves nothing, neither on the disk nor in the tables", async () => {
  const folder = newFolder();
  const { call, fetch, files, limits, signIn, world } = tryOut(openBackend(folder, { sample: false }).backend);
  const { securityToken } = (await call("GET", "/aliyun/upload/credential", undefined, await signIn(PHONE, 1))).data;
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  // Sends pieces until the unfinished file has appeared in the folder and breaks off only then; an
  // earlier error would leave nothing to clean up and prove nothing.
  const body = new ReadableStream({
    pull(pieces) {
      if (readdirSync(join(folder, "uploads", "arriving")).length === 0) pieces.enqueue(new Uint8Array(1000));
      else pieces.error(new Error("aborted"));
    },
  });
  const headers = { "x-oss-security-token": securityToken, "content-length": "5000" };
  // Node accepts a stream as the body of a request only with `duplex: "half"`.
  const request = { method: "PUT", headers, body, duplex: "half" };
  await fetch(new Request("http://localhost/storage/im/1/a.png", request));
  expect(failed).toHaveBeenCalledOnce();
  // Nobody has more kept than is left for all.
  await expect(files.receive(new Uint8Array(1), 1, Number.MAX_SAFE_INTEGER)).rejects.toThrow("服务器空间不足");
  // The refusal above is reported as well, so the calls are counted before it and the spy stays
  // until after it.
  failed.mockRestore();
  expect(readdirSync(join(folder, "uploads", "arriving"))).toEqual([]);
  expect(world.storage.objects.has("im/1/a.png")).toBe(false);
  // There is nothing to expect here, as the call itself has to go through: the 5000 announced
  // bytes of the broken upload must not count against the day's amount.
  limits.bytes.take(PHONE, 1_000 * 1024 * 1024); // all that somebody has in a day
});

test("a request that comes again with its key is done once, also after a restart", async () => {
  const folder = sampleFolder();
  const { signIn } = tryOut(openBackend(folder).backend);
  const [token, another] = [await signIn("13803160001", 2), await signIn("13803160002", 2)];
  // Opens the folder anew for each request, so every repetition comes after a restart. `held`
  // counts the sender's phrases and shows whether the request was carried out again.
  const add = async (key: string, content: string, by = token) => {
    const { backend } = openBackend(folder);
    const { account, chat } = backend.world;
    const request = {
      method: "POST",
      headers: { Velmora: by, "Idempotency-Key": key },
      body: JSON.stringify({ content }),
    };
    const reply = await backend.fetch(new Request("http://localhost/vl-api/chat/usualMsg/add", request));
    return {
      ...(await reply.json()),
      held: chat.phrases.get(account.sessions.peek(by)!.accountId)?.length ?? 0,
    };
  };
  const first = await add("a/1", "您好");
  expect(first).toMatchObject({ code: 200 });
  // Somebody else's have answers of their own.
  for (const _ of ["new", "again"]) expect(await add("a/1", "您好", another)).toEqual({ ...first, held: 1 });
  expect(await add("a/1", "您好")).toEqual(first);
  // The same content with the same key before the slash, but another number after it: nothing is
  // added, and the answer is marked as an earlier one.
  expect(await add("a/2", "您好")).toEqual({ ...first, isEarlier: true });
  expect((await add("a", "再见")).held).toBe(first.held + 1); // something else
  // Under a key of its own the same content is a new request. If `first.held` was 3, the line
  // before made it 4 and this one makes it 5.
  expect((await add("b", "您好")).held).toBe(first.held + 2);
  expect((await add("c", "")).code).toBe(500);
});

test("what somebody reads of others is not kept as an answer", async () => {
  const { phoneOf, world } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  const { data } = await call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 100 });
  await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: data.list[0].userId, positionId: 0 });
  await call("POST", "/chat/usualMsg/add", { content: "您好" });
  expect(world.answers.look().some(({ text }) => text.includes(data.list[0].nickName))).toBe(false);
  // Something was kept, so the name is not missing merely because no answers are stored at all.
  expect(world.answers.look().length).toBeGreaterThan(0);
});

test("whoever searches with ever new keys fills no disk with what was found", async () => {
  const backend = tryOut();
  const { token, call } = await backend.phoneOf("13903160001", 1);
  const { id } = accountOf(backend, "13903160001");
  // Three messages of 4,000 characters each make 12,000, which puts the search result above the
  // 10,000 checked below.
  for (const { recruiterId } of backend.world.chat.chats.where("jobSeekerId", id).slice(0, 3)) {
    const to = [backend.world.account.accounts.get(recruiterId)!.hxUname];
    await call("POST", "/message/messageChatDetail", { type: "txt", to, body: { msg: "薪资".repeat(2_000) } });
  }
  const headers = { Velmora: token, "Idempotency-Key": "a" };
  const address = `http://localhost/vl-api/message/messageChatDetail/search/${id}?searchContent=薪资`;
  const found = await (await backend.fetch(new Request(address, { headers }))).text();
  expect(found.length).toBeGreaterThan(10_000);
  expect(backend.world.answers.look().some(({ text }) => text === found)).toBe(false);
});

test("a cancelled account leaves no trace in the folder", async () => {
  const folder = sampleFolder();
  const { call, clock, codeOn, im, signIn, store, world } = tryOut(openBackend(folder).backend);
  const token = await signIn(PHONE, 1);
  const { hxUname, userId } = (await call("GET", "/user/info", undefined, token)).data.info;
  const [post] = world.market.posts.look();
  await call("POST", "/post/publishPost/getPublishPost", { postId: post!.id }, token);
  im.push(hxUname, { message: { text: "早上好" } });
  im.push("a friend", { message: { from: hxUname, text: "晚安" } });
  store.commit();
  // Searches the raw bytes of every file, the database's log included, so text that was deleted
  // but still lies in a free page counts as a trace.
  const traces = (folder: string) => {
    const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile());
    const saved = files.map(({ parentPath, name }) => readFileSync(join(parentPath, name), "utf8")).join();
    return [PHONE, token, "早上好", "晚安"].filter((trace) => saved.includes(trace));
  };
  // All four are found at first, which proves that the search works before its empty result means
  // anything.
  expect(traces(folder)).toHaveLength(4);
  clock.advance(MINUTE);
  await call("GET", `/sms/logoff?phone=${PHONE}`, undefined, token);
  // So many notices that their removal isn't finished when the request is answered; the copy taken
  // right afterwards still contains some.
  for (let id = 0; id < 5_000; id++)
    world.support.notices.set(id, { id, userId, type: 2, title: "早上好", content: "", at: 0 });
  await call("GET", `/user/set/logoff/?code=${codeOn(PHONE)}`, undefined, token);
  const killed = newFolder();
  cpSync(folder, killed, { recursive: true });
  expect(traces(killed)).toContain("早上好");
  // Both the running process and one that starts from the half-cleared copy have to bring the
  // removal to its end.
  for (const one of [world, openBackend(killed).backend.world])
    await vi.waitFor(() => expect(one.account.leaving.look()).toEqual([]), 50_000);
  expect([traces(folder), traces(killed)]).toEqual([[], []]);
});

import {
  cpSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  truncateSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import Database from "libsql";
import { expect, test, vi } from "vitest";
import type { Account } from "./account/world.ts";
import { DAY, day, HOUR, MINUTE } from "./clock.ts";
import { balanceOf } from "./coins/coins.ts";
import type { Movement } from "./coins/world.ts";
import { openBackend } from "./disk.ts";
import type { Interview } from "./interviews/world.ts";
import type { Company } from "./market/world.ts";
import { AtWork } from "./props/at_work.ts";
import type { Use } from "./props/world.ts";
import { noteHealth } from "./store/health.ts";
import { Store } from "./store/store.ts";
import type { Table } from "./store/table.ts";
import { noticesOf } from "./support/notices.ts";
import type { LogEntry } from "./team/world.ts";
import { accountOf, tryOut } from "./testing.ts";
import { openWorld } from "./world.ts";

const newFolder = () => mkdtempSync(join(tmpdir(), "backend-"));
const PHONE = "13800000001";

test("what has been answered stays, whenever the process is killed, and what can't be stored is no success", async () => {
  const folder = newFolder();
  const { call, clock, fetch, signIn, store } = tryOut(openBackend(folder).backend);
  const token = await signIn(PHONE, 1);
  const rename = (nickName: string) => call("POST", "/user/userJobDetails/updateNick", { nickName }, token);
  expect(await rename("林晓")).toMatchObject({ code: 200 });

  clock.advance(HOUR);
  store.commit();
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  const other = new Database(join(folder, "data.sqlite"));
  other.exec("BEGIN IMMEDIATE"); // as a full disk would, it keeps others from writing
  const late = new Request("http://localhost/vl-api/user/userJobDetails/updateNick", {
    method: "POST",
    headers: { Velmora: token },
    body: JSON.stringify({ nickName: "林小" }),
  });
  const answer = await fetch(late);
  const text = await answer.text();
  expect(JSON.parse(text)).toMatchObject({ code: 500, msg: "服务器开小差了，请稍后再试" });
  // The one that stood ready was shorter.
  expect([null, String(Buffer.byteLength(text))]).toContain(answer.headers.get("Content-Length"));
  expect((await call("GET", "/user/info", undefined, token)).data.info.nickName).toBe("林晓");
  other.exec("ROLLBACK");
  expect(failed).toHaveBeenCalled();
  failed.mockRestore();

  expect(accountOf(openBackend(folder).backend, PHONE).nickName).toBe("林晓");
});

test("data that has been damaged or lost is no reason to begin anew", () => {
  const harms: ((file: string) => void)[] = [
    (file) => rmSync(file),
    (file) => truncateSync(file),
    (file) => {
      const whole = readFileSync(file);
      writeFileSync(file, whole.fill(0, whole.length >> 1, (whole.length >> 1) + 65_536));
    },
  ];
  const saved = newFolder();
  openBackend(saved).close();
  for (const harm of harms) {
    const folder = newFolder();
    cpSync(saved, folder, { recursive: true });
    harm(join(folder, "data.sqlite"));
    for (let starts = 0; starts < 2; starts++) expect(() => openBackend(folder)).toThrow(/nothing in|damaged/);
  }
});

test("a large file that nobody has closed is read beside the work, and once it is found damaged nobody opens it any more", async () => {
  const folder = newFolder();
  const file = join(folder, "data.sqlite");
  openBackend(folder, { sample: false }).close();
  const db = new Database(file);
  db.exec("CREATE TABLE ballast AS SELECT zeroblob(40000000)");
  db.close();
  const examineBeside = vi.fn<(file: string) => Promise<void>>(() => new Promise(() => {}));
  const open = (where = folder) => openBackend(where, { examineBeside });
  open().close(); // before the end of it is known
  examineBeside.mockResolvedValue();
  const { close } = open();
  await Promise.resolve();
  close();
  expect(examineBeside).toHaveBeenCalledTimes(2);

  open().close();
  expect(examineBeside).toHaveBeenCalledTimes(2);
  const copy = newFolder();
  cpSync(folder, copy, { recursive: true });
  open(copy);
  expect(examineBeside).toHaveBeenCalledTimes(3);

  const { backend, close: closeDamaged } = open();
  backend.clock.advance(MINUTE);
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
  expect(Math.min(...old)).toBeGreaterThan(0);
  clock.advance(7 * 365 * DAY);
  const { call } = await phoneOf("13903160102", 1);
  const posts = market.posts.look().slice(0, Math.max(...old) / 50);
  for (const { id } of posts) await call("POST", "/post/publishPost/getPublishPost", { postId: id });
  expect([account.sessions.look().length, market.visits.look().length]).toEqual([1, posts.length]);
  const dates = statistics.days.entries().map(([date]) => date);
  const added = dates.filter((date) => date > day(clock.now() - DAY)).length;
  expect(dates.length - added).toBeLessThanOrEqual(old[2]! - 2 * added);
});

test("an upload that breaks off leaves nothing, neither on the disk nor in the tables", async () => {
  const folder = newFolder();
  const { call, fetch, files, limits, signIn, world } = tryOut(openBackend(folder, { sample: false }).backend);
  const { securityToken } = (await call("GET", "/aliyun/upload/credential", undefined, await signIn(PHONE, 1))).data;
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  const body = new ReadableStream({
    pull(pieces) {
      if (readdirSync(join(folder, "uploads", "arriving")).length === 0) pieces.enqueue(new Uint8Array(1000));
      else pieces.error(new Error("aborted"));
    },
  });
  const headers = { "x-oss-security-token": securityToken, "content-length": "5000" };
  const request = { method: "PUT", headers, body, duplex: "half" };
  await fetch(new Request("http://localhost/storage/im/1/a.png", request));
  expect(failed).toHaveBeenCalledOnce();
  // Nobody has more kept than is left for all.
  await expect(files.receive(new Uint8Array(1), 1, Number.MAX_SAFE_INTEGER)).rejects.toThrow("服务器空间不足");
  failed.mockRestore();
  expect(readdirSync(join(folder, "uploads", "arriving"))).toEqual([]);
  expect(world.storage.objects.has("im/1/a.png")).toBe(false);
  limits.bytes.take(PHONE, 1_000 * 1024 * 1024); // all that somebody has in a day
});

test("a request that comes again with its key is done once, also after a restart", async () => {
  const folder = newFolder();
  const { signIn } = tryOut(openBackend(folder).backend);
  const [token, another] = [await signIn("13803160001", 2), await signIn("13803160002", 2)];
  const add = async (key: string, content: string, by = token) => {
    const { backend } = openBackend(folder);
    const request = {
      method: "POST",
      headers: { Velmora: by, "Idempotency-Key": key },
      body: JSON.stringify({ content }),
    };
    const reply = await backend.fetch(new Request("http://localhost/vl-api/chat/usualMsg/add", request));
    return {
      ...(await reply.json()),
      held: backend.world.chat.phrases.get(accountOf(backend, "13803160001").id)!.length,
    };
  };
  const first = await add("a/1", "您好");
  expect(first).toMatchObject({ code: 200 });
  // Somebody else's have answers of their own.
  for (const _ of ["new", "again"]) expect(await add("a/1", "您好", another)).toEqual(first);
  expect(await add("a/1", "您好")).toEqual(first);
  expect(await add("a/2", "您好")).toEqual({ ...first, isEarlier: true });
  expect((await add("a", "再见")).held).toBe(first.held + 1); // something else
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
  expect(world.answers.look().length).toBeGreaterThan(0);
});

test("whoever searches with ever new keys fills no disk with what was found", async () => {
  const backend = tryOut();
  const { token, call } = await backend.phoneOf("13903160001", 1);
  const { id } = accountOf(backend, "13903160001");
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
  const folder = newFolder();
  const { call, clock, codeOn, im, signIn, store, world } = tryOut(openBackend(folder).backend);
  const token = await signIn(PHONE, 1);
  const { hxUname, userId } = (await call("GET", "/user/info", undefined, token)).data.info;
  const [post] = world.market.posts.look();
  await call("POST", "/post/publishPost/getPublishPost", { postId: post!.id }, token);
  im.push(hxUname, { text: "早上好" });
  im.push("a friend", { from: hxUname, text: "晚安" });
  store.commit();
  const traces = (folder: string) => {
    const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile());
    const saved = files.map(({ parentPath, name }) => readFileSync(join(parentPath, name), "utf8")).join();
    return [PHONE, token, "早上好", "晚安"].filter((trace) => saved.includes(trace));
  };
  expect(traces(folder)).toHaveLength(4);
  clock.advance(MINUTE);
  await call("GET", `/sms/logoff?phone=${PHONE}`, undefined, token);
  for (let id = 0; id < 5_000; id++)
    world.support.notices.set(id, { id, userId, type: 2, title: "早上好", content: "", at: 0 });
  await call("GET", `/user/set/logoff/?code=${codeOn(PHONE)}`, undefined, token);
  const killed = newFolder();
  cpSync(folder, killed, { recursive: true });
  expect(traces(killed)).toContain("早上好");
  for (const one of [world, openBackend(killed).backend.world])
    await vi.waitFor(() => expect(one.account.leaving.look()).toEqual([]), 50_000);
  expect([traces(folder), traces(killed)]).toEqual([[], []]);
});

test("a world that an earlier version kept in files is carried over, and its files go", () => {
  const folder = newFolder();
  const account = { id: 5, phone: PHONE, status: 1, nickName: "林晓" };
  const asked = { id: "100001-0", event: "exchange_phone_initiator", by: 1 };
  const chat = { id: 100_001, jobSeekerId: 5, recruiterId: 6, count: 1, events: {}, waiting: [asked] };
  const world = {
    version: 3,
    clock: { ahead: MINUTE },
    lastId: 100_001,
    account: { accounts: { 5: account }, sessions: {} },
    support: {
      notices: [
        { id: 1, userId: null, title: "新", at: 9 },
        { id: 2, userId: 5, title: "旧", at: 8 },
      ],
    },
    chat: { chats: { 100001: chat }, pairs: { "5/6": chat.id } },
    props: { reached: { "6/5": 7 }, coins: { 5: 20, 6: 30 } },
  };
  const saves = [
    [[["account", "accounts", "5"], { ...account, nickName: "林小" }], [["props", "coins", "5"]]],
    '[[["half',
  ];
  writeFileSync(
    join(folder, "world.json"),
    [world, ...saves].map((line) => (typeof line === "string" ? line : JSON.stringify(line))).join("\n"),
  );
  mkdirSync(join(folder, "ledgers"));
  const message = { id: "100001-0", by: 1, time: 3, body: {} };
  writeFileSync(join(folder, "ledgers", "messages"), `\n${JSON.stringify([message.id, message])}\n["100001-1",{"ha`);
  writeFileSync(join(folder, "ledgers", "visits"), '\n["5/post/9",8]\n["5/post/8",8]\n["5/post/8"]');

  for (let starts = 0; starts < 2; starts++) {
    const { backend } = openBackend(folder, { standIns: true });
    const { chat: chats, coins, facts, market, props } = backend.world;
    expect(accountOf(backend, PHONE)).toEqual({ ...account, nickName: "林小" });
    expect(noticesOf(backend, 5).map(({ title, userId }) => [title, userId])).toEqual([
      ["新", 0],
      ["旧", 5],
    ]);
    expect([chats.chats.get(chat.id), chats.pairs.get("5/6"), chats.messages.look()]).toEqual([
      { ...chat, lastAt: message.time, waitsFor: chat.recruiterId },
      chat.id,
      [message],
    ]);
    expect(market.visits.entries()).toEqual([["5/post/9", { userId: 5, what: "post/9", at: 8 }]]);
    expect([props.reached.get("6/5")?.talentId, facts.get("ahead")]).toEqual([5, MINUTE]);
    expect(coins.movements.look()).toMatchObject([{ userId: 6, amount: 30 }]);
    expect(readdirSync(folder).filter((name) => !name.startsWith("data.sqlite"))).toEqual(["uploads"]);
    // Killed before the old files had gone, it drops them the next time.
    writeFileSync(join(folder, "world.json"), "{}");
    facts.set("version", 1);
    backend.store.commit();
  }
});

test("cards and red envelopes of an earlier version are carried over, none lost and none twice", () => {
  const folder = newFolder();
  openBackend(folder, { sample: false }).close();
  const store = new Store(join(folder, "data.sqlite"));
  const world = openWorld(store);
  const ahead = 10 * DAY;
  const now = Date.now() + ahead;
  for (const [key, value] of Object.entries({ version: 6, ahead, lastId: 100 })) world.facts.set(key, value);
  for (const [id, role] of [
    [1, "1"],
    [2, "2"],
  ] as const)
    world.account.accounts.set(id, { id, recruiter: { corporationId: "7", role } } as Account);
  world.props.reached.set("2/5", { recruiterId: 2, talentId: 5, at: now });
  const paid = { id: 3, purse: "company/7", amount: 100, cause: "deposit", at: now } as const;
  world.coins.movements.set(3, paid as unknown as Movement);
  const card = { companyId: 7, days: 30, times: 10 };
  const cards = store.table<object>("chatCards");
  cards.set(10, { ...card, id: 10, left: 10, activatedAt: null });
  cards.set(11, { ...card, id: 11, left: 5, activatedAt: now - DAY });
  const refreshes = store.table<object>("refreshes");
  refreshes.set(12, { id: 12, userId: 5, num: 3, boughtAt: 0, activatedAt: now - 1.5 * DAY });
  const interview = { companyId: 7, packet: 20, invitedAt: now - DAY, from: now + DAY, answer: null, signedInAt: null };
  for (const [id, cancelled, signedInAt] of [
    [13, null, null],
    [14, { at: now, reason: "" }, null],
    [15, null, now],
  ] as const)
    world.interviews.interviews.set(id, { ...interview, id, jobSeekerId: 5, cancelled, signedInAt } as Interview);
  store.table<number>("earnings").set(6, 30);
  store.close();

  for (let starts = 0; starts < 2; starts++) {
    const { backend, close } = openBackend(folder);
    const { bundles, uses, reached } = backend.world.props;
    expect(balanceOf(backend, 1)).toBe(60);
    expect(backend.world.coins.payouts.look().map(({ userId, amount }) => [userId, amount])).toEqual([
      [5, 20],
      [6, 30],
    ]);
    expect(bundles.look().filter(({ num }) => num > 0)).toMatchObject([
      { owner: "company/7", kind: "CHAT", num: 1, holds: { times: 10 } },
      { owner: "user/5", kind: "REFRESH", num: 1 },
    ]);
    expect(uses.look().map(({ owner, left, holds }) => [owner, left, holds.times])).toEqual([
      ["company/7", 3, 3],
      ["user/2", 2, 3],
      ["user/5", 0, 0],
      ["user/5", 0, 0],
    ]);
    expect(uses.get(reached.get("2/5")!.useId!)!.userId).toBe(2);
    expect([...new AtWork(backend).refreshed().keys()]).toEqual([5]);
    close();
  }
});

test("to how many a card of an earlier version has shown its post stays known", () => {
  const folder = newFolder();
  openBackend(folder, { sample: false }).close();
  const store = new Store(join(folder, "data.sqlite"));
  const { facts, props } = openWorld(store);
  facts.set("version", 17);
  props.uses.set(9, { id: 9, kind: "EXPOSURE" } as Use);
  const noon = new Date(2026, 0, 1, 12).getTime();
  for (const [seenBy, days] of [
    [5, 0],
    [5, 1],
    [6, 1],
  ] as const) {
    const at = noon + days * DAY;
    props.exposed.set(`9/${seenBy}/${day(at)}`, { useId: 9, seenBy, at });
  }
  store.close();
  const { uses, exposed } = openBackend(folder).backend.world.props;
  expect(uses.get(9)!.shownTo).toEqual({ people: 2, days: { "2026-01-01": 1, "2026-01-02": 2 } });
  expect(exposed.entries().map(([key, { at }]) => [key, at])).toEqual([
    ["9/5", noon + DAY],
    ["9/6", noon + DAY],
  ]);
});

test("what companies had paid for becomes their administrator's, or else that of whoever has paid", () => {
  const folder = newFolder();
  openBackend(folder, { sample: false }).close();
  const store = new Store(join(folder, "data.sqlite"));
  const world = openWorld(store);
  world.facts.set("version", 8);
  world.account.accounts.set(1, { id: 1, recruiter: { corporationId: "7", role: "1" } } as Account);
  world.team.log.set(1, { id: 1, companyId: 9, event: 4, userId: 5 } as LogEntry);
  const tables = world.coins as unknown as Record<string, Table<object>>;
  let id = 10;
  const add = (name: string, record: object) => tables[name]!.set(++id, { id, ...record }) && id;
  const move = (purse: string, amount: number, of?: number) => add("movements", { purse, amount, of, at: 0 });
  const pay = (owner: string, userId: number, amount: number) => {
    const order = add("orders", { owner, userId });
    move(owner, amount, order);
    return add("invoices", { owner, orderIds: [order] });
  };
  const invoices = [pay("company/7", 2, 100), pay("user/2", 2, 6), pay("company/8", 3, 30), pay("company/8", 4, 18)];
  for (const [purse, amount] of [
    ["company/7", -20],
    ["company/8", -35],
    ["company/9", 12],
  ] as const)
    move(purse, amount);
  store.close();

  const { backend } = openBackend(folder);
  const { coins } = backend.world;
  expect([1, 2, 3, 4, 5].map((userId) => balanceOf(backend, userId))).toEqual([80, 6, 0, 13, 12]);
  expect(coins.orders.look().map(({ userId }) => userId)).toEqual([1, 2, 3, 4]);
  expect(invoices.map((id) => coins.invoices.get(id)!.userId)).toEqual([1, 2, 3, 4]);
});

test("a work address that named its maker stays theirs", () => {
  const folder = newFolder();
  openBackend(folder, { sample: false }).close();
  const store = new Store(join(folder, "data.sqlite"));
  const { account, facts, market } = openWorld(store);
  facts.set("version", 9);
  const nickName = "林晓";
  for (const [id, corporationId] of [
    [1, "8"],
    [2, "7"],
  ] as const)
    account.accounts.set(id, { id, nickName, recruiter: { corporationId } } as Account);
  const addresses = [{ createBy: nickName }, { createBy: "弘远科技" }, { maker: 3 }];
  market.companies.set(7, { id: 7, name: "", abbreviation: "", addresses } as unknown as Company);
  store.close();

  const { backend } = openBackend(folder);
  expect(backend.world.market.companies.get(7)!.addresses).toEqual([{ maker: 2 }, {}, { maker: 3 }]);
});

test("of what people had replaced before that was noted, only what is shown stays", async () => {
  const folder = newFolder();
  openBackend(folder).close();
  const store = new Store(join(folder, "data.sqlite"));
  const { account, facts, storage } = openWorld(store);
  facts.set("version", 19);
  const someone = account.accounts.where("phone", "13903160001")[0]!;
  const [old, now, sent] = [`head/${someone.id}/1/a.png`, `head/${someone.id}/1/b.png`, "im/7/a.png"];
  for (const key of [old, now, sent]) storage.objects.set(key, { owner: someone.id });
  someone.jobSeeker!.avatar = `/storage/${now}`;
  store.close();

  const { call, clock, signIn, world } = tryOut(openBackend(folder, { standIns: true }).backend);
  clock.advance(2 * DAY);
  await call("GET", "/aliyun/upload/credential", undefined, await signIn(PHONE, 1));
  expect([old, now, sent].map((key) => world.storage.objects.get(key))).toEqual([
    undefined,
    { owner: someone.id },
    { owner: someone.id },
  ]);
});

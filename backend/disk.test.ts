import { appendFileSync, mkdtempSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { accountOfPhone, signIn } from "./account/accounts.ts";
import { createBackend } from "./app.ts";
import { openBackend } from "./disk.ts";
import { noViews } from "./market/world.ts";
import { tryOut } from "./testing.ts";

const newFolder = () => mkdtempSync(join(tmpdir(), "backend-"));

test("a saved world gets what it lacks: a new area with its sample people, and a new field of an area", () => {
  const folder = newFolder();
  const file = join(folder, "world.json");
  const { backend } = openBackend(folder);
  const { id } = accountOfPhone(backend, "13800000001");
  const { market, support, ...older } = backend.world;
  writeFileSync(file, JSON.stringify({ ...older, support: {} }));

  const { world } = openBackend(folder).backend;
  expect(world.account.accounts[id]?.phone).toBe("13800000001");
  expect(Object.keys(world.market.posts)).toHaveLength(Object.keys(market.posts).length);
  expect(Object.keys(world.support)).toEqual(Object.keys(support));
});

test("what has been answered is saved, whenever the process is killed", async () => {
  const folder = newFolder();
  const phone = "13800000001";
  const request = { method: "POST", body: JSON.stringify({ dignity: 1, phone }) };
  await openBackend(folder).backend.fetch(new Request("http://localhost/vl-api/login/phone", request));
  expect(openBackend(folder).backend.world.account.texts).toMatchObject([{ phone }]);
});

test("a save adds what has changed; one that was cut off changes nothing", () => {
  const folder = newFolder();
  const file = join(folder, "world.json");
  const { backend, save } = openBackend(folder);
  const { world } = backend;
  const { size } = statSync(file);
  const [first, second] = Object.values(world.market.posts);
  const [resume] = Object.values(world.market.resumes);
  first!.looks += 1;
  second!.workTimes = [{ startTime: "09:00", endTime: "18:00" }];
  resume!.works.pop();
  world.account.greetings.pop();
  save();
  const mark = { at: 1 };
  world.market.views[1] = { ...noViews(), shielded: { 7: mark } };
  save();
  world.market.views[1].shielded = { 8: mark };
  save();
  expect(statSync(file).size - size).toBeLessThan(10_000);
  appendFileSync(file, '\n[[["market","posts"');
  const { lastId, ...saved } = openBackend(folder).backend.world;
  expect(saved).toEqual({ ...world, lastId: undefined });

  delete world.market.views[1];
  save();
  expect(readFileSync(file, "utf8")).toBe(JSON.stringify(world));
});

test("a cancelled account leaves no trace in the folder", async () => {
  const folder = newFolder();
  const phone = "13800000001";
  const { call, clock, codeOn, im, signIn, world } = tryOut(openBackend(folder).backend);
  const token = await signIn(phone, 1);
  const { userId, hxUname } = (await call("GET", "/user/info", undefined, token)).data.info;
  const [postId] = Object.keys(world.market.posts);
  await call("POST", "/post/publishPost/getPublishPost", { postId }, token);
  im.push(hxUname, { text: "早上好" });
  im.push("a friend", { from: hxUname, text: "晚安" });
  const traces = () => {
    const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile());
    const saved = files.map(({ parentPath, name }) => readFileSync(join(parentPath, name), "utf8")).join();
    return [phone, `${userId}/post/`, "早上好", "晚安"].filter((trace) => saved.includes(trace));
  };
  expect(traces()).toHaveLength(4);
  clock.advance(60_000);
  await call("GET", `/sms/logoff?phone=${phone}`, undefined, token);
  await call("GET", `/user/set/logoff/?code=${codeOn(phone)}`, undefined, token);
  expect(traces()).toEqual([]);
});

test("a ledger loses nothing to a killed process but the line that it was writing", () => {
  const folder = newFolder();
  const ledger = () => openBackend(folder).backend.ledger<{ text: string }>("notes");
  const notes = ledger();
  for (const key of ["a", "b", "c"]) notes.set(key, { text: `${key}\n早` });
  notes.set("a", { text: "read" });
  notes.delete("b");
  appendFileSync(join(folder, "ledgers", "notes"), '\n["d",{"text":"ha');
  const kept: [string, { text: string }][] = [
    ["a", { text: "read" }],
    ["c", { text: "c\n早" }],
  ];
  const again = ledger();
  expect([...again]).toEqual(kept);
  // Much is changed, little is held: the file is written anew now and then.
  for (let nth = 0; nth < 2000; nth++) again.set("e", { text: String(nth) });
  expect(readFileSync(join(folder, "ledgers", "notes"), "utf8").split("\n").length).toBeLessThan(1100);
  expect([...ledger()]).toEqual([...kept, ["e", { text: "1999" }]]);
});

test("reading has nothing saved, whatever else does", async () => {
  const changed = vi.fn();
  const backend = createBackend({ changed });
  const { id } = accountOfPhone(backend, "13800000001");
  const token = signIn(backend, backend.world.account.accounts[id]!, 1);
  const saves = async (method: string, path: string, body?: object) => {
    changed.mockClear();
    const request = { method, headers: { Velmora: token }, body: JSON.stringify(body) };
    await backend.fetch(new Request(`http://localhost/vl-api${path}`, request));
    return changed.mock.calls.length > 0;
  };
  expect(await saves("GET", "/user/info")).toBe(true); // the first use of a login
  const [postId] = Object.keys(backend.world.market.posts);
  expect(await saves("GET", "/user/info")).toBe(false);
  expect(await saves("POST", "/post/publishPost/getListByHome", { pageNum: 1, latest: true })).toBe(false);
  expect(await saves("POST", "/post/publishPost/getPublishPost", { postId })).toBe(false);
  expect(await saves("PUT", "/user/set/changeWxNo", { wxNo: "linxiaolan" })).toBe(true);
  expect(await saves("GET", "/sms/bind?phone=13800000002")).toBe(true);
});

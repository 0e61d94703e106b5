/*
 * Tries the `idempotent` middleware in small Hono apps whose routes change an account of a test
 * back end. One test reads from the log which mistakes in a handler are reported, the other sends
 * the same POST twice and compares the answers with the stored record.
 */
import { Hono } from "hono";
import { expect, test, vi } from "vitest";
import { idempotent } from "./idempotency.ts";
import { ok, reply, report } from "./kit.ts";
import { newBackend } from "./testing.ts";

test("whoever writes into a record that was only looked at, or by a GET without a key, is told what to do", async () => {
  const backend = newBackend();
  const { accounts } = backend.world.account;
  const { id } = accounts.look()[0]!;
  const api = new Hono().use(idempotent(backend));
  api.get("/looked", () => ok(Object.assign(accounts.peek(id)!, { nickName: "李雷" })));
  api.get("/fetched", () => ok(Object.assign(accounts.get(id)!, { nickName: "李雷" })));
  // Passes what the middleware throws to `report`, whose output the spy below collects.
  api.onError((error, c) => {
    report(c, error);
    return reply({ code: 500 }, 500);
  });
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const logged = async (path: string, headers = {}) => {
    log.mockClear();
    await api.request(path, { headers });
    return log.mock.calls.flat().join(" ");
  };
  expect(await logged("/looked")).toContain("fetch it by get()");
  expect(await logged("/fetched")).toContain("name it in CHANGING_GETS");
  // With a key the same GET may change something, so nothing is logged.
  expect(await logged("/fetched", { "Idempotency-Key": "1" })).toBe("");
  log.mockRestore();
});

test("a POST whose answer was lost changes something once, whatever it is called", async () => {
  const backend = newBackend();
  const { accounts } = backend.world.account;
  const { id } = accounts.look()[0]!;
  const api = new Hono().use(idempotent(backend));
  // Every run would store another random name, so a second run can't go unnoticed.
  api.post("/prize/getPrize", () => ok(Object.assign(accounts.get(id)!, { nickName: crypto.randomUUID() }).nickName));
  const asked = { method: "POST", headers: { "Idempotency-Key": "1" } };
  const answers = [await api.request("/prize/getPrize", asked), await api.request("/prize/getPrize", asked)];
  const [first, second] = await Promise.all(answers.map((answer) => answer.text()));
  // Equal answers alone could hide a second run; the stored name must still be the one from the
  // first answer.
  expect([second, accounts.peek(id)!.nickName]).toEqual([first, JSON.parse(first!).data]);
});

/*
 * Tests how `operate` turns a server's reply into an `ApiResponse`: the source finds the value,
 * the rules judge the code, and a guard says what a missing value means. No request leaves the
 * process, since each test puts its own function in `transport.fetch` and then calls an operation,
 * mostly by `ask`. Expected results are built from `EMPTY` and `REFUSED`, so a row names only what
 * differs. The last test goes through the enterprise calls, which give a plain result with a map
 * instead.
 */
import { beforeEach, expect, test } from "vitest";
import { bool, int, record, text } from "@/core/record";
import { transport } from "@/platform/network/transport";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { granted, NotGranted } from "./api_response";
import { enterpriseApiGet, enterpriseApiPost, enterpriseApiPut } from "./apis/enterprise_api";
import { httpEvents } from "./http_utils";
import { codeOptional, emptyMap, get, map, nothing, orZero, raw, read, readList, toastFailure } from "./operation";

class Job extends record({ id: int, name: text }) {}

const job = { id: 1, name: "厨师" };
const theJob = Job.fromJson(job);
const ask = (source?: Parameters<typeof get>[2], rules?: Parameters<typeof get>[3]) =>
  get("/x", undefined, source, rules);
/**
 * A text goes out as it is, anything else as JSON. The `Response` is made inside the function
 * because its body can be read only once, and some tests ask twice after one `reply`. The function
 * stays in place until it is replaced, so a test sets its own before it asks.
 */
const reply = (body: unknown) => {
  transport.fetch = async () => new Response(typeof body === "string" ? body : JSON.stringify(body));
};

// Both are shared by the whole module. `operate` hands a refusal's message to `httpEvents.refused`
// under `toastFailure`, so the toast's text shows whether that happened in this test.
beforeEach(() => {
  VelmoraToast.text = "";
  httpEvents.refused = VelmoraToast.failed;
});

const FAILS = "an error for the caller";
const EMPTY = {
  isSuccess: true,
  isLost: false,
  isEarlier: false,
  refusalData: null,
  isTold: false,
  code: 200,
  responseData: null,
  msg: null,
};
const REFUSED = { ...EMPTY, isSuccess: false, msg: "没有" };
const gives = (responseData: unknown) => ({ ...EMPTY, responseData });

// Each row is a name, a source, the body beside code 200, and the outcome. A guard looks only at
// the end of the path: with "data.data" and null data, the step into null throws before "if
// present" is considered. "if not empty" lets `{}` through as null, but null itself goes on to the
// reader and fails. "no more" takes both and stays a success, with a message. In a list, items
// that can't be read are dropped, so `[job, 3, null, { id: "x" }]` leaves one job.
test.each<[string, Parameters<typeof get>[2], object, object | typeof FAILS]>([
  ["a record", read(Job), { data: job }, gives(theJob)],
  ["a record without data", read(Job), {}, FAILS],
  ["a record out of a list", read(Job), { data: [job] }, FAILS],
  ["a record, if present", read(Job, { guard: "if present" }), { data: null }, EMPTY],
  ["a record or an empty one", read(Job, { guard: "or default" }), { data: null }, gives(new Job())],
  ["a required record", read(Job, { guard: "required" }), { data: null, msg: "没有" }, REFUSED],
  ["a record, if not empty", read(Job, { guard: "if not empty" }), { data: {} }, EMPTY],
  ["a record, if not empty, that is null", read(Job, { guard: "if not empty" }), { data: null }, FAILS],
  ["no more records", read(Job, { guard: "no more" }), { data: {} }, { ...EMPTY, msg: "没有更多数据" }],
  ["the whole reply", read(Job, { from: "body" }), job, gives(theJob)],
  ["a value inside data", read(bool, { from: "data.data" }), { data: { data: true } }, gives(true)],
  ["a value inside missing data", read(bool, { from: "data.data", guard: "if present" }), { data: null }, FAILS],
  ["a list", readList(Job), { data: [job] }, gives([theJob])],
  ["an empty list", readList(Job), { data: [] }, gives([])],
  ["a list without what can't be read", readList(Job), { data: [job, 3, null, { id: "x" }] }, gives([theJob])],
  ["a list that is none", readList(Job), { data: {} }, FAILS],
  ["a list or an empty one", readList(Job, { from: "data.list", guard: "or default" }), { data: {} }, gives([])],
  ["rows, if not empty", readList(Job, { from: "rows", guard: "if not empty" }), { rows: [] }, EMPTY],
  ["whatever comes", raw, { data: [1] }, gives([1])],
  ["a map", map, { data: { base: 3 } }, gives({ base: 3 })],
  ["a map out of a text", map, { data: "3" }, FAILS],
  ["an empty map", emptyMap, { data: 5 }, gives({})],
  ["nothing", nothing, { data: 5 }, EMPTY],
])("reads %s", async (_, source, body, expected) => {
  reply({ code: 200, ...body });
  // `FAILS` is compared by identity, as a marker that the promise has to reject; the others are
  // spread into plain fields for the comparison.
  if (expected === FAILS) await expect(ask(source)).rejects.toThrow();
  else expect({ ...(await ask(source)) }).toEqual(expected);
});

test("a refusal carries the server's code and message, or shows the message at once", async () => {
  reply({ code: 500, msg: "职位已关闭", data: job });
  expect({ ...(await ask(read(Job))) }).toEqual({ ...REFUSED, code: 500, msg: "职位已关闭", refusalData: job });
  expect(VelmoraToast.text).toBe("");

  // With `toastFailure` the message goes to the toast and `msg` keeps its null, so a caller that
  // shows `msg` doesn't show it a second time.
  expect((await ask(read(Job), toastFailure)).msg).toBeNull();
  expect(VelmoraToast.text).toBe("职位已关闭");
});

test("the server's message is read as text", async () => {
  reply({ code: 500, msg: 5 });
  expect((await ask()).msg).toBe("5");
});

// Without the rule, `codes` is `[200]`: 0 is a valid code but not among them, so the reply is a
// refusal and not an error.
test("0 is a success only where the operation says so", async () => {
  reply({ code: 0 });
  expect((await ask(undefined, orZero)).isSuccess).toBe(true);
  expect((await ask()).isSuccess).toBe(false);
});

test("a reply may leave its code out only where the operation says so", async () => {
  reply({ list: [job] });
  expect({ ...(await ask(readList(Job, { from: "list" }), codeOptional)) }).toEqual(gives([theJob]));
  // The check for a whole number comes after the `try` around the request, so its `TypeError`
  // reaches the caller instead of becoming a lost reply.
  await expect(ask()).rejects.toThrow();
});

// `operate` returns before it reads a code, so the response keeps the 200 it began with. Callers
// have to go by `isSuccess` and `isLost`, not by the code.
test("a request that does not get through is lost, with a message and code 200", async () => {
  // The message comes from the way the request failed: HTML with status 502 counts as no
  // connection, while HTML with status 200, or JSON without a code at status 500, gives the more
  // general one.
  const failures: [string, () => Promise<Response>][] = [
    ["请求超时，请稍后再试", () => Promise.reject(new DOMException("", "TimeoutError"))],
    ["网络连接失败，请检查网络", () => Promise.reject(new TypeError("fetch failed"))],
    ["网络连接失败，请检查网络", async () => new Response("<html>", { status: 502 })],
    ["请求失败，请检查网络连接", async () => new Response("<html>")],
    ["请求失败，请检查网络连接", async () => Response.json({ error: "Internal Server Error" }, { status: 500 })],
  ];
  for (const [msg, fetch] of failures) {
    transport.fetch = fetch;
    expect({ ...(await ask(read(Job))) }).toEqual({ ...REFUSED, isLost: true, msg });
  }
});

// These arrive with status 200, unlike the 500 above, so a missing or wrong code is an error here
// and not a lost reply. The text "200" is not converted.
test.each([
  ["no object", []],
  ["a code that is a text", { code: "200" }],
  ["no code", { data: job }],
])("a reply with %s reaches the caller as an error", async (_, body) => {
  reply(body);
  await expect(ask()).rejects.toThrow();
});

test("what is granted is the data alone; anything else is an error with the reason", async () => {
  reply({ code: 200, data: job });
  expect(await granted(ask(read(Job)))).toEqual(theJob);
  reply({ code: 500, msg: "职位已关闭" });
  // The expected error is built from a second request, which gets the same refusal in a fresh
  // `Response`.
  await expect(granted(ask(read(Job)))).rejects.toEqual(new NotGranted(await ask(read(Job))));
  await expect(granted(ask(read(Job)))).rejects.toThrow("职位已关闭");
});

test("a call to any path brings its data as a map; what went wrong is a result, too", async () => {
  const sent: string[] = [];
  // This `ask` hides the one at the top of the file: it is the enterprise call under test, GET
  // unless another is given.
  const call = async (body: unknown, ask = enterpriseApiGet) => {
    transport.fetch = async (request) => {
      sent.push(`${request.method} ${new URL(request.url).search} ${await request.text()}`);
      return Response.json(body);
    };
    return { ...(await ask("/x", { step: "1" })) };
  };
  const done = { isSuccess: true, code: 200, msg: "" };
  // Data that is no object is put under a `data` key, an object comes as it is, and null becomes
  // an empty map.
  expect(await call({ code: 200, data: [job] })).toEqual({ ...done, data: { data: [job] } });
  expect(await call({ code: 200, data: "a" }, enterpriseApiPost)).toEqual({ ...done, data: { data: "a" } });
  expect(await call({ code: 200, data: null }, enterpriseApiPut)).toEqual({ ...done, data: {} });
  expect(await call({ code: 200, data: job })).toEqual({ ...done, data: job });
  // The method, query and body are joined by spaces: GET has `step` in the query and no body, POST
  // and PUT the other way round. The fourth call is another GET, so it is cut off.
  expect(sent.slice(0, 3)).toEqual(["GET ?step=1 ", 'POST  {"step":"1"}', 'PUT  {"step":"1"}']);

  const refused = { isSuccess: false, data: {}, msg: "资料不全" };
  expect(await call({ code: 500, msg: "资料不全" })).toEqual({ ...refused, code: 500 });
  // A code that is no number becomes 0 and a refusal, and the data sent with it is dropped. Only a
  // bare number as data, below, still rejects.
  expect(await call({ code: "200", msg: "资料不全", data: job })).toEqual({ ...refused, code: 0 });
  await expect(call({ code: 200, data: 5 })).rejects.toThrow();
  transport.fetch = () => Promise.reject(new TypeError("offline"));
  // Unlike `ApiResponse`, a request that got lost has code 0 here.
  expect(await enterpriseApiGet("/x", {})).toMatchObject({ isSuccess: false, code: 0, data: {} });
});

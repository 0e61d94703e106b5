import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { StorageManager } from "@/common/storage";
import { Latest } from "@/core/latest";
import { UserInfo } from "@/model/user_info";
import { transport } from "@/platform/network/transport";
import { granted } from "./api_response";
import { ChatApi } from "./apis/chat_api";
import { ResumeApi } from "./apis/resume_api";
import { SMSApi } from "./apis/sms_api";
import { UserApi } from "./apis/user_api";
import { OnceAdded, once, onceEach } from "./idempotency";
import { get, post } from "./operation";

/** The keys of what has gone out. */
let keys: (string | null)[];
let answers: (() => Response)[];

const done = () => Response.json({ code: 200 });
const refused = () => Response.json({ code: 500, msg: "稍后再试" });
const unreadable = () => Response.json({});
const lost = () => {
  throw new TypeError("offline");
};

beforeEach(() => {
  vi.useFakeTimers();
  keys = [];
  transport.pauses = [500];
  transport.fetch = async (request) => {
    keys.push(request.headers.get("Idempotency-Key")?.split("/")[0] ?? null);
    return (answers.shift() ?? done)();
  };
});
afterEach(() => {
  vi.useRealTimers();
});

/** A tap, and what it brings about. */
async function tap(ask: () => Promise<unknown>) {
  const end = ask().catch(() => {});
  await vi.advanceTimersByTimeAsync(1000);
  await end;
}

/** "aab" for two requests with one key, and a third with another. */
const pattern = () => keys.map((key) => "abcdef"[[...new Set(keys)].indexOf(key)]).join("");

test.each([
  ["each wish has its own", [done, done], "ab"],
  ["a lost answer is asked for again, by the next tap too", [lost, lost, lost, done, done], "aaaab"],
  ["so is one that nobody can read", [unreadable, done, done], "aab"],
  ["a refusal tells nothing of an earlier try", [lost, lost, refused, done, done], "aaaab"],
])("the key of what must not happen twice: %s", async (_, given, expected) => {
  answers = given;
  const add = once(() => post("/opinion/add"));
  while (answers.length > 0) await tap(add);
  expect(pattern()).toBe(expected);
});

test.each([
  ["a request behind an await", () => Promise.resolve().then(() => post("/opinion/add"))],
  ["a GET that the server would not do once", () => get("/opinion/get")],
])("what has no key throws: %s", async (_, ask) => {
  await expect(async () => once(ask)()).rejects.toThrow("No request has taken its key");
});

test("each user's wishes outlive the app, whatever else is done meanwhile", async () => {
  /** After another start of the app. */
  const buy = (userId: number, what: string) => {
    StorageManager.saveUserInfo(new UserInfo({ userId }));
    return tap(() => onceEach("a test's", (id: string) => post("/prop/order/directBuy", { id }), 3_600_000)(what));
  };
  answers = [() => new Promise<never>(() => {}) as unknown as Response, lost, lost];
  void buy(1, "cards"); // the app ends before there is an answer
  await vi.advanceTimersByTimeAsync(1);
  await buy(1, "cards");
  await buy(1, "refreshes");
  await buy(2, "cards");
  await buy(1, "cards");
  await buy(1, "cards"); // another wish
  expect(pattern()).toBe("aaabcad");
});

test("a wish lasts from its last try on, and a late answer does not end the next one", async () => {
  const buy = onceEach("another test's", () => post("/prop/order/directBuy"), 3_600_000);
  answers = [refused, lost, lost];
  await tap(buy);
  vi.advanceTimersByTime(3_000_000);
  await tap(buy);
  vi.advanceTimersByTime(3_000_000);
  await tap(buy);
  expect(pattern()).toBe("aaaa");

  let arrive = () => {};
  const late = new Promise<Response>((resolve) => {
    arrive = () => resolve(done());
  });
  answers = [() => late as unknown as Response, done, lost, lost];
  const first = buy();
  await vi.advanceTimersByTimeAsync(1);
  await tap(buy); // back on the page
  await tap(buy); // one more, of which nobody hears
  arrive();
  await first;
  await tap(buy);
  expect(pattern()).toBe("aaaabbccc");
});

test("one tap adds a record though the first answer about the others got lost", async () => {
  const list = () => Response.json({ code: 200, data: [] });
  answers = [lost, list, done];
  const adding = new OnceAdded(async () => {
    await granted(ChatApi.getChatUsualMsg());
    return [];
  });
  const added = vi.fn(() => ChatApi.addChatUsualMsg("您好"));
  await tap(() => adding.run(added, async () => null));
  expect(added).toHaveBeenCalledOnce();
});

test("a code whose answer got lost is asked for anew once the server would send another", async () => {
  answers = [lost, lost, lost, lost];
  for (let nth = 0; nth < 2; nth++) await tap(() => SMSApi.bindPhone("13800138000"));
  vi.advanceTimersByTime(60_000);
  await tap(() => SMSApi.bindPhone("13800138000"));
  expect(pattern()).toBe("aaaab");
});

test("whatever changes something has a key, also where it is a GET", async () => {
  answers = [];
  await Promise.allSettled([SMSApi.changeAd(), UserApi.logoff("1"), UserApi.switchIdentity()]);
  await Promise.allSettled([ResumeApi.removeJobExp(1), ChatApi.deleteResume(1), ChatApi.getInterviewAlert(1)]);
  await UserApi.updateJobDetails({});
  expect(new Set(keys.filter(Boolean)).size).toBe(7);
  await UserApi.getBossWatchAuth();
  expect(keys.at(-1)).toBeNull();
});

test("on a dead line only what was typed last is looked for again", async () => {
  answers = Array.from({ length: 9 }, () => lost);
  const latest = new Latest();
  const searches = [..."Java"].map((_, at) => latest.of(() => get("/search", { text: "Java".slice(0, at + 1) })));
  await vi.advanceTimersByTimeAsync(1000);
  expect(await Promise.all(searches)).toMatchObject([undefined, undefined, undefined, { isLost: true }]);
  expect(keys).toHaveLength(4 + 1);
});

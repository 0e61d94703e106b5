import { beforeEach, expect, test, vi } from "vitest";
import { AccountStatus } from "../account/world.ts";
import { createBackend } from "../app.ts";
import { HOUR, MINUTE } from "../clock.ts";
import { notify } from "../support/notices.ts";
import { accountOf, newBackend, tryOut } from "../testing.ts";
import { isPushService } from "./push_services.ts";
import { subscriber } from "./testing.ts";

const SERVICE = "https://fcm.googleapis.com/fcm/send/";
const [SEEKER, RECRUITER] = ["13903160001", "13803160001"];

/** What push services have been sent, by the last part of its address, and what they answer. */
let sent: { to: string; notice: object }[];
let status: number;
const browsers = new Map<string, ReturnType<typeof subscriber>>();
beforeEach(() => {
  sent = [];
  status = 201;
  vi.stubGlobal("fetch", async (address: string, { body }: { body: Uint8Array }) => {
    const to = address.slice(SERVICE.length);
    sent.push({ to, notice: browsers.get(to)!.open(body) });
    return new Response(null, { status });
  });
});

async function twoPhones(backend = tryOut()) {
  const phone = async (number: string, dignity: 1 | 2, name: string) => {
    const own = await backend.phoneOf(number, dignity);
    const browser = subscriber();
    browsers.set(name, browser);
    const { p256dh, auth } = browser.keys;
    const reply = await own.call("PUT", "/user/phone/notices", { endpoint: SERVICE + name, p256dh, auth });
    expect(reply.code).toBe(200);
    return { ...own, account: accountOf(backend, number) };
  };
  const seeker = await phone(SEEKER, 1, "seeker");
  const recruiter = await phone(RECRUITER, 2, "recruiter");
  const say = async (from: typeof seeker, msg: string) => {
    const to = [(from === seeker ? recruiter : seeker).account.hxUname];
    const reply = await from.call("POST", "/message/messageChatDetail", { type: "txt", body: { msg }, to, ext: {} });
    expect(reply.msg).toBe("操作成功");
    return reply.data;
  };
  return { ...backend, seeker, recruiter, say };
}

/** As long as phones may take to show the news by themselves. */
const later = () => new Promise((done) => setTimeout(done, 1_800));

test("a closed phone hears who has written, and how it begins; several words are one notice, and numbers stay in the chat", async () => {
  const { seeker, recruiter, say, world } = await twoPhones();
  const company = world.market.companies.get(recruiter.account.recruiter!.corporationId!)!.abbreviation;
  const { chatSessionId } = await say(seeker, "您好");
  await say(recruiter, "您好！");
  await say(recruiter, "明天10点来码头路1088号，到了打13803160001，验证码123456，月薪8000-10000 13薪");
  await later();
  const about = `chat-${chatSessionId}`;
  expect(sent).toHaveLength(2);
  expect(sent).toContainEqual({
    to: "seeker",
    notice: {
      about,
      id: expect.any(String),
      title: `${recruiter.account.recruiter!.outName}（${company}）`,
      body: "明天10点来码头路1088号，到了打***，验证码***，月薪8000-10000 13薪",
      unread: expect.any(Number),
    },
  });
  expect(sent).toContainEqual({
    to: "recruiter",
    notice: { about, id: expect.any(String), title: seeker.account.nickName, body: "您好", unread: expect.any(Number) },
  });
});

type Phones = Awaited<ReturnType<typeof twoPhones>>;
test.each<[string, (phones: Phones) => unknown]>([
  [
    "has read it",
    ({ seeker, recruiter }) =>
      seeker.call("PUT", `/message/messageChatDetail/${seeker.account.hxUname}/${recruiter.account.hxUname}`),
  ],
  ["has signed out", ({ seeker }) => seeker.call("POST", "/login/logout", { token: seeker.token })],
  [
    "is banned",
    ({ seeker: { account }, world }) =>
      Object.assign(world.account.accounts.get(account.id)!, { status: AccountStatus.banned }),
  ],
  [
    "has switched it off",
    ({ seeker: { account }, world }) =>
      Object.assign(world.account.accounts.get(account.id)!.jobSeeker!.notifications, { chatNotify: 0 }),
  ],
  [
    "is signed in as a recruiter",
    ({ seeker, world }) => Object.assign(world.account.sessions.get(seeker.token)!, { dignity: 2 }),
  ],
])("nobody hears of a message who %s", async (who, change) => {
  const phones = await twoPhones();
  await phones.say(phones.seeker, "您好");
  await later();
  sent = [];
  if (who === "has switched it off") await change(phones);
  await phones.say(phones.recruiter, "明天来面试");
  await change(phones);
  phones.store.commit();
  await later();
  expect(sent).toEqual([]);
});

test("an app that runs is told by its own connection, and nothing is pushed to that phone", async () => {
  const { seeker, recruiter, say, im } = await twoPhones();
  await say(seeker, "您好");
  await later();
  sent = [];
  const offered: object[] = [];
  const line = im.connect((text) => {
    for (const one of JSON.parse(text).news ?? []) {
      if (!one.notice) continue;
      offered.push(one);
      line.receive(JSON.stringify({ type: "taken", n: one.n }));
    }
  });
  const { hxUname: name, hxPass: password } = seeker.account;
  line.receive(JSON.stringify({ type: "login", name, password, token: seeker.token }));
  await say(recruiter, "明天来面试");
  await later();
  expect(offered).toMatchObject([{ dignity: 1, notice: { body: "明天来面试" } }]);
  expect(sent).toEqual([]);
});

test("a service that fails is asked again while it is news, a phone that is gone never again, and a new start sends nothing twice", async () => {
  const first = newBackend();
  const { seeker, recruiter, say, clock, world, store } = await twoPhones(tryOut(first));
  status = 503;
  await say(seeker, "您好");
  await later();
  expect(sent).toHaveLength(1);
  status = 201;
  clock.advance(HOUR);
  createBackend({ store, world, standIns: true }); // the server, started anew
  await vi.waitFor(() => expect(sent).toHaveLength(2), 5_000);
  await later();
  expect(sent).toHaveLength(2);

  status = 410;
  await say(recruiter, "您好！");
  await later();
  await say(recruiter, "在吗？");
  await later();
  expect(sent).toHaveLength(3);
  expect(world.push.subscriptions.look()).toHaveLength(1);
});

test("on a full disk a notice waits for a minute, and what was read meanwhile leaves nothing behind", async () => {
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  try {
    const { seeker, recruiter, say, phones, store } = await twoPhones();
    const { offers } = phones as unknown as { offers: Map<string, object> };
    await say(seeker, "您好");
    vi.spyOn(store, "atomically").mockImplementationOnce(() => {
      throw new Error("database or disk is full");
    });
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect([failed.mock.calls.length, sent, offers.size]).toEqual([1, [], 1]);
    await vi.advanceTimersByTimeAsync(2_000);
    expect([failed.mock.calls.length, sent.length, offers.size]).toEqual([1, 1, 0]);

    await say(recruiter, "您好！");
    await seeker.call("PUT", `/message/messageChatDetail/${seeker.account.hxUname}/${recruiter.account.hxUname}`);
    await vi.advanceTimersByTimeAsync(2_000);
    expect([sent.length, offers.size]).toEqual([1, 0]);
  } finally {
    vi.useRealTimers();
    vi.restoreAllMocks();
  }
});

test("notices of the system reach their reader, and everybody", async () => {
  const back = await twoPhones();
  notify(back, back.seeker.account.id, { type: 2, title: "职位审核通过" as never, content: "您的职位已发布" as never });
  back.store.commit();
  await later();
  expect(sent.map(({ to }) => to)).toEqual(["seeker"]);
  notify(back, 0, { type: 2, title: "停机维护" as never, content: "今晚22点" as never, isWritten: true });
  back.store.commit();
  await later();
  expect(sent.map(({ to }) => to).sort()).toEqual(["recruiter", "seeker", "seeker"]);
});

test.each([
  ["https://fcm.googleapis.com/fcm/send/x", true],
  ["https://updates.push.services.mozilla.com/wpush/v2/x", true],
  ["https://web.push.apple.com/x", true],
  ["https://wns2-par02p.notify.windows.com/w/?token=x", true],
  ["http://fcm.googleapis.com/x", false],
  ["https://fcm.googleapis.com:8080/x", false],
  ["https://fcm.googleapis.com.example.com/x", false],
  ["https://user@fcm.googleapis.com/x", false],
  ["http://localhost:5173/desk", false],
  ["http://169.254.169.254/x", false],
  ["fcm.googleapis.com", false],
])("notices may be sent to %s: %s", (address, may) => expect(isPushService(address, { hasStandIns: false })).toBe(may));

/*
 * Checks that `SocketClient` brings each message once and in order through breaks, a logout and a
 * network without sockets. `connect` replaces `imSocket.open` with a line to a back end in the
 * same process; the last test replaces it once more with one that closes at once, which leaves
 * polling through `imSocket.newsSince`. Time is fake, so the minutes that pings, timeouts and
 * retries need pass at once.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { HttpUtils } from "@/net/http_utils";
import { transport } from "@/platform/network/transport";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { eventually } from "@/testing/eventually";
import { accountOfPhone, openSession } from "../../../backend/account/accounts.ts";
import { Random } from "../../../backend/random.ts";
import { newBackend } from "../../../backend/testing.ts";
import { ConversationsUpdated, MessagesRead, MessagesReceived, Reconnected } from "./im_events";
import { imSocket, SocketClient } from "./socket_client";

const PHONE = "13800138000";
const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A back end whose lines break as often as `breaks` says, with or without a word to either side. */
function connect() {
  const backend = newBackend();
  const { id, hxUname: name, hxPass: password } = accountOfPhone(backend, PHONE);
  // The client reads this token from storage whenever it signs in, so it has to be there before
  // the first login.
  protectedStorage.set("tokenKey", openSession(backend, id, 1));
  const chance = new Random();
  const air = { breaks: 0 };
  imSocket.open = ({ opened, heard, closed }) => {
    let isUp = true;
    /** What is said as the line breaks may still arrive; the answer to it does not. */
    const carry = (deliver: () => void) => {
      if (!isUp) return;
      isUp = !chance.chance(air.breaks);
      if (isUp || chance.chance(0.5)) deliver();
      // Without `closed` the client has to find out by itself: 60 seconds without a message, 10
      // for the unanswered ping, then half a second before the first retry, 70.5 in all. A wait of
      // two minutes covers that.
      if (isUp || chance.chance(0.5)) return;
      line.close();
      closed();
    };
    const line = backend.im.connect((text) => carry(() => heard(text)), closed);
    // Inside `open` this would be too early: the client compares with the socket that `open` has
    // yet to return.
    queueMicrotask(opened);
    return { send: (text) => carry(() => line.receive(text)), close: line.close };
  };
  /** A run of the app under that name, and the ids of the messages that its chats have heard of. */
  const start = async () => {
    const client = new SocketClient();
    const heard: string[] = [];
    client.events.on(MessagesReceived, ({ messages }) => void heard.push(...messages.map((one) => one.id)));
    expect(await client.login(name, password)).toBe(true);
    return { client, heard };
  };
  const push = (id: string) => {
    backend.im.push(name, { message: { id } });
    backend.store.commit();
  };
  return { backend, name, password, air, start, push };
}

test("over a line that keeps breaking, everybody who is logged in hears every message once and in order", async () => {
  const { name, password, air, start, push } = connect();
  // A first login has no number of last news to send, and is expected to bring what was pushed
  // just before it, but not what is two minutes old.
  push("old");
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  push("early"); // while the app starts
  const runs = [await start(), await start()];
  const sent = ["early"];
  air.breaks = 0.2;
  for (let nth = 0; nth < 300; nth++) {
    sent.push(String(nth));
    push(String(nth));
    await vi.advanceTimersByTimeAsync(nth % 10 === 0 ? 20_000 : 50);
  }
  air.breaks = 0;
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  expect(runs.map(({ heard }) => heard)).toEqual([sent, sent]);

  const [{ client, heard }] = runs as [(typeof runs)[0]];
  await client.logout();
  push("late");
  expect(heard.at(-1)).not.toBe("late");
  // The number of the last news outlives the logout as long as the name stays the same, so this
  // login asks for what came after it and gets "late" alone.
  await client.login(name, password);
  await vi.advanceTimersByTimeAsync(0);
  expect(heard).toEqual([...sent, "late"]);
});

test("a line that dies without a word is noticed, and everybody who listens is told that it is back", async () => {
  const { backend, name, air, start, push } = connect();
  const { client, heard } = await start();
  const read: string[] = [];
  client.events.on(MessagesRead, ({ ids }) => void read.push(...ids));
  const told = vi.fn();
  const alsoTold = vi.fn();
  client.events.on(Reconnected, told);
  const end = client.events.on(Reconnected, alsoTold);
  const about: boolean[] = [];
  client.events.on(ConversationsUpdated, (news) => void about.push(news.isAbout("somebody")));
  air.breaks = 1;
  push("1");
  air.breaks = 0;
  push("2");
  backend.im.push(name, { read: ["mine"] });
  backend.store.commit();
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  // The one `true` comes from the update about everybody that follows `Reconnected`: it names
  // nobody, yet `isAbout` agrees to any name.
  expect([heard, read, about]).toEqual([["1", "2"], ["mine"], [true]]);
  expect([told, alsoTold].map((listener) => listener.mock.calls.length)).toEqual([1, 1]);

  end();
  air.breaks = 1;
  push("3");
  air.breaks = 0;
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  expect([told, alsoTold].map((listener) => listener.mock.calls.length)).toEqual([2, 1]);
});

test("where a network lets no line through, what comes is asked for, and none of it comes twice once there is one", async () => {
  const { backend, name, password, push } = connect();
  transport.fetch = backend.fetch;
  imSocket.newsSince = (heard) => HttpUtils.get("/im/news", { heard });
  const { open } = imSocket;
  imSocket.open = ({ closed }) => {
    // An attempt that closes ends the login with false but keeps the user, so the client goes on
    // trying and polling.
    queueMicrotask(closed);
    return { send() {}, close() {} };
  };
  const client = new SocketClient();
  const heard: string[] = [];
  client.events.on(MessagesReceived, ({ messages }) => void heard.push(...messages.map(({ id }) => id)));
  expect(await client.login(name, password)).toBe(false);
  push("now and then");
  await eventually(() => expect(heard).toEqual(["now and then"]));
  push("at once");
  await client.poll();
  expect(heard).toEqual(["now and then", "at once"]);
  // The next retry signs in with the number that the last poll brought, so the two messages
  // already polled don't come again.
  imSocket.open = open;
  push("on the line");
  await eventually(() => expect(heard).toEqual(["now and then", "at once", "on the line"]));
});

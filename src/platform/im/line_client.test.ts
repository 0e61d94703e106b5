/*
 * Runs `LineClient` against a back end in the same process, over a line that breaks by chance or
 * on demand. `connect` puts that line into `imLine.open`, so it has to run before a client logs
 * in. The tests then set `air.breaks`, push messages, move the fake clock on and compare what the
 * phones have heard.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { accountOfPhone } from "../../../backend/account/accounts.ts";
import { createBackend } from "../../../backend/app.ts";
import { Random } from "../../../backend/random.ts";
import { type ImMessage, LineRestored, MessagesRead, MessagesReceived } from "./im_events";
import { imLine, LineClient } from "./line_client";

const PHONE = "13800138000";
const MINUTE = 60_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A back end whose lines break as often as `breaks` says, with or without a word to either side. */
function connect() {
  const backend = createBackend();
  const { hxUname: name, hxPass: password } = accountOfPhone(backend, PHONE);
  const chance = new Random();
  const air = { breaks: 0 };
  imLine.open = ({ opened, heard, closed }) => {
    let isUp = true;
    /** What is said as the line breaks may still arrive; the answer to it does not. */
    const carry = (deliver: () => void) => {
      if (!isUp) return;
      isUp = !chance.chance(air.breaks);
      if (isUp || chance.chance(0.5)) deliver();
      // Once a line breaks, both draws are made at even odds, so delivered or lost and told or
      // silent give four cases of a quarter each. In the silent ones neither side hears of the
      // end.
      if (isUp || chance.chance(0.5)) return;
      line.close();
      closed();
    };
    const line = backend.im.connect((text) => carry(() => heard(text)), closed);
    // Put off to a microtask, so that `open` has returned the line before the client is told that
    // it is up.
    queueMicrotask(opened);
    return { send: (text) => carry(() => line.receive(text)), close: () => {} };
  };
  /** A phone of that name, and the ids of the messages that its chats have heard of. */
  const phone = async (id: string) => {
    const client = new LineClient(() => id);
    const heard: string[] = [];
    client.events.on(MessagesReceived, ({ messages }) => void heard.push(...messages.map((one) => one.id)));
    expect(await client.login(name, password)).toBe(true);
    return { client, heard };
  };
  const push = (id: string) => backend.im.push(name, { id } as ImMessage);
  return { backend, name, password, air, phone, push };
}

test("over a line that keeps breaking, each phone hears every message once and in order", async () => {
  const { backend, name, air, phone, push } = connect();
  push("early");
  const phones = [await phone("a"), await phone("b")];
  const sent = ["early"];
  air.breaks = 0.2;
  for (let nth = 0; nth < 300; nth++) {
    sent.push(String(nth));
    push(String(nth));
    // Thirty of the 300 pauses take 20 seconds and the others 50 milliseconds: some ten minutes in
    // all, in which messages come both in bursts and after a long silence.
    await vi.advanceTimersByTimeAsync(nth % 10 === 0 ? 20_000 : 50);
  }
  air.breaks = 0;
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  expect(phones[0]?.heard).toEqual(sent);
  expect(phones[1]?.heard).toEqual(sent.slice(1)); // it came after the first had heard that one
  expect(backend.ledger(`im-${name}`).size).toBe(0);
});

test("a line that dies without a word is noticed, and everybody who listens is told that it is back", async () => {
  const { backend, name, air, phone, push } = connect();
  const { client, heard } = await phone("a");
  const read: string[] = [];
  client.events.on(MessagesRead, ({ ids }) => void read.push(...ids));
  const told = vi.fn();
  const alsoTold = vi.fn();
  client.events.on(LineRestored, told);
  const end = client.events.on(LineRestored, alsoTold);
  // At 1 the next thing carried breaks the line for certain; whether it arrives is still left to
  // chance. Back at 0, the next line holds.
  air.breaks = 1;
  push("1");
  air.breaks = 0;
  push("2");
  backend.im.pushRead(name, ["mine"]);
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([heard, read]).toEqual([["1", "2"], ["mine"]]);
  expect([told, alsoTold].map((listener) => listener.mock.calls.length)).toEqual([1, 1]);

  end();
  air.breaks = 1;
  push("3");
  air.breaks = 0;
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([told, alsoTold].map((listener) => listener.mock.calls.length)).toEqual([2, 1]);
});

/*
 * Plays voice calls between the signed-in user and others, with a test backend carrying the
 * messages. The voice channel and the ring are replaced by two collections, so a test can count
 * open microphones and sounding rings and can fire the channel's events itself. The other side,
 * and a second phone of the user, are played by saying call messages to the backend directly. Most
 * tests then compare three things: whether the call page is open, what still runs, and which
 * records the chat keeps. The helpers read shared variables that are set anew before each test.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { navigator } from "@/core/navigator";
import { permissions } from "@/platform/permissions/permissions";
import type { ChannelEvents } from "@/platform/rtc/voice_channel";
import { ChatCallType } from "@/routes/page_modes";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import {
  answerOnce,
  goOnline,
  holdAnswer,
  missAnswer,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { cancelAccount } from "../../../../backend/account/cancel_account.ts";
import type { Speaker } from "../../../../backend/chat/chats.ts";
import { Chats } from "../../../../backend/chat/chats.ts";
import type { Said } from "../../../../backend/chat/world.ts";
import { accountOf } from "../../../../backend/testing.ts";
import { ChatCallController } from "./chat_call_controller";

/** The microphones that are on: each channel that nobody has left. */
const channels = vi.hoisted(() => new Map<object, { isFirst: boolean; events: ChannelEvents }>());
// Mocks are lifted above the imports, so the collections they use have to be made with vi.hoisted.
vi.mock("@/platform/rtc/voice_channel", () => ({
  // The events are kept so that a test can report joined, lost, left or failed in place of a real
  // line. Leaving removes the channel, and an empty map means that the microphone is off.
  async joinVoiceChannel(_: string, isFirst: boolean, events: ChannelEvents) {
    const channel = { setMicrophone() {}, setSpeaker() {}, leave: () => void channels.delete(channel) };
    channels.set(channel, { isFirst, events });
    return channel;
  },
}));
const ringing = vi.hoisted(() => new Set<object>());
vi.mock("@/platform/audio/ring", () => ({
  ring() {
    const sound = {};
    ringing.add(sound);
    // Stops its own sound alone, so a ring that was started twice and stopped once still shows in
    // the size.
    return () => void ringing.delete(sound);
  },
}));

let backend: TestBackend;
let chats: Chats;
let me: Speaker;
let recruiter: Speaker;
let stranger: Speaker;
let chat: number;

/**
 * Unless told otherwise, the user speaks to the recruiter and everybody else speaks to the user.
 * The message counts for the others once the store has committed it.
 */
const tell = (by: Speaker, said: Said, to = by === me ? recruiter : me) => {
  const { chat } = chats.say(by, to.account, said);
  backend.store.commit();
  return chat.id;
};
const greet = (by: Speaker, to?: Speaker) => tell(by, { type: "txt", body: { msg: "您好" } }, to);
const say = (by: Speaker, customEvent: string, customExts = {}) =>
  tell(by, { type: "custom", body: { customEvent, customExts } });
/**
 * The channel is the recruiter's chat whoever calls, and the sender is named as the contact.
 */
const invite = (by = recruiter) =>
  say(by, Event.sendCallInitiator, { channelId: chat, contactId: by.account.id, name: "郑云", avatar: "" });
const isOpen = () => navigator.layers.some(({ name }) => name === "/jobhunter/chat/chat_call_view");
const stored = () => chats.data.chats.get(chat)!;
/** How the calls of the chat ended, as both can read it. */
const records = () =>
  Array.from({ length: stored().count }, (_, nth) => chats.message(stored(), nth)!)
    .map(({ body }) => String(body.customEvent))
    .filter((event) => event.startsWith("send_call"));

/**
 * Opens the page as the caller and waits until the backend knows of the call; a reply said earlier
 * would have nothing to answer.
 */
async function call() {
  const arg = {
    callType: ChatCallType.call,
    name: "郑云",
    avatar: null,
    channelId: chat,
    targetHxId: recruiter.account.hxUname,
    targetUserId: recruiter.account.id,
    publishPostId: null,
  };
  void navigator.open("/jobhunter/chat/chat_call_view", { arg });
  const controller = await reach(ChatCallController);
  await eventually(() => expect(stored().call).toBeTruthy());
  return controller;
}

beforeEach(async () => {
  void navigator.reset("/login");
  backend = startApp();
  chats = new Chats(backend);
  channels.clear();
  ringing.clear();
  // Granted by default; the test of a phone without a microphone overrides it.
  vi.spyOn(permissions, "request").mockResolvedValue("granted");
  await signIn(backend, "13900000001");
  await goOnline();
  me = { account: accountOf(backend, "13900000001"), dignity: 1 };
  recruiter = { account: accountOf(backend, "13803160002"), dignity: 2 };
  stranger = { account: accountOf(backend, "13803160003"), dignity: 2 };
  // The chat has to exist first, as its id is the channel of the calls.
  chat = greet(recruiter);
  greet(me); // nobody is called by whom they have not answered
});

describe("a call", () => {
  test.each<[string, (controller: ChatCallController) => unknown, string]>([
    ["refused by the other one", () => say(recruiter, Event.sendCallRefuse), Event.sendCallRefuse],
    ["given up", (controller) => controller.resumeOhterCallAudio(), Event.sendCallCancel],
    ["left by going back", (controller) => controller.onBack(), Event.sendCallCancel],
  ])("%s ends once, with one record and the microphone off", async (_, end, record) => {
    const controller = await call();
    expect(channels.size).toBe(1);
    // Someone else calls and gives up in the middle of this call. Neither may close its page or
    // add to its records.
    greet(stranger);
    greet(me, stranger);
    invite(stranger);
    say(stranger, Event.sendCallCancel);
    await settled();
    expect(isOpen()).toBe(true);
    end(controller);
    // Hanging up a second time must change nothing.
    controller.resumeOhterCallAudio();
    await eventually(() => expect(records()).toEqual([record]));
    // Waits once more, so that a second record arriving late would be seen.
    await settled();
    expect([isOpen(), channels.size, records()]).toEqual([false, 0, [record]]);
  });

  test("that both end at the same moment leaves one record", async () => {
    const controller = await call();
    say(recruiter, Event.sendCallAccept);
    // The channel reports the connection, which turns the accepted call into a running one.
    for (const { events } of channels.values()) events.joined();
    expect(controller.callType).toBe(ChatCallType.calling);
    // Both ends are said before either side can hear of the other's.
    controller.resumeOhterCallAudio();
    say(recruiter, Event.sendCallOver);
    await settled();
    await eventually(() => expect([isOpen(), channels.size, records()]).toEqual([false, 0, [Event.sendCallOver]]));
  });

  test("says so while its line is gone", async () => {
    const controller = await call();
    const [channel] = channels.values();
    // The same channel comes back after the loss, so the status returns without a new call.
    const texts = (["joined", "lost", "joined"] as const).map((event) => {
      channel!.events[event]();
      return controller.callStatusText;
    });
    expect(texts).toEqual(["通话中", "连接中断，正在恢复...", "通话中"]);
    controller.resumeOhterCallAudio();
  });

  test("goes on when the invitation's answer is lost, and one hung up without a connection ends once that is back", async () => {
    missAnswer("/message/messageChatDetail");
    const controller = await call();
    // Gives the page time to react wrongly to the lost answer.
    await new Promise((resolve) => setTimeout(resolve, 600));
    expect(isOpen()).toBe(true);

    // The message that ends the call fails once. The page closes at once all the same, and the
    // record follows when the sending is tried again.
    answerOnce("/message/messageChatDetail", () => Promise.reject(new TypeError("offline")));
    controller.resumeOhterCallAudio();
    await settled();
    expect([isOpen(), records()]).toEqual([false, []]);
    await eventually(() => expect(records()).toEqual([Event.sendCallCancel]));
  });

  test("is as long as the two have heard each other, also when its end is told much later", async () => {
    const controller = await call();
    say(recruiter, Event.sendCallAccept);
    const [channel] = channels.values();
    await eventually(() => expect([ringing.size, controller.callStatusText]).toEqual([0, "正在接通..."]));
    // Moves the moment kept by the backend 100 seconds back. The length must come from the time
    // the two could hear each other, so this wait may not show up in it.
    stored().call!.since! -= 100_000; // it took them that long
    channel!.events.joined();
    await eventually(() => expect(controller.seconds).toBeGreaterThan(0));
    channel!.events.lost();
    answerOnce("/message/messageChatDetail", () => Promise.reject(new TypeError("offline")));
    controller.resumeOhterCallAudio();
    await eventually(() => expect(records()).toEqual([Event.sendCallOver]));
    // The backend keeps the seconds the phone has counted, though the end reached it on a later
    // try.
    expect(chats.message(stored(), stored().count - 1)!.body.customExts).toMatchObject({
      voiceTime: controller.seconds,
    });
  });

  // How a row brings its call to an end, either through the channel's events or through the
  // controller.
  type End = (events: ChannelEvents, controller: ChatCallController) => unknown;
  // Each row gives the record that must remain and whether a dialog tells the user about it.
  // Failed goes with a dialog, over goes without. A failure that comes after the line was joined
  // counts as over.
  test.each<[string, Event, string | undefined, End]>([
    ["finds no way to the other one", Event.sendCallFailed, "dialog", ({ failed }) => failed()],
    [
      "hears so from there",
      Event.sendCallFailed,
      "dialog",
      ({ left }) => [left(), say(recruiter, Event.sendCallFailed)],
    ],
    ["is hung up before", Event.sendCallOver, undefined, (_, { resumeOhterCallAudio }) => resumeOhterCallAudio()],
    [
      "is given up after a while",
      Event.sendCallFailed,
      "dialog",
      (_, { resumeOhterCallAudio }) => {
        // The clock is 6 seconds ahead for the hanging up alone. The same action without that wait
        // leaves over instead of failed, as the row above shows.
        const clock = vi.spyOn(Date, "now").mockReturnValue(Date.now() + 6000);
        resumeOhterCallAudio();
        clock.mockRestore();
      },
    ],
    ["is hung up there before", Event.sendCallOver, undefined, () => say(recruiter, Event.sendCallOver)],
    ["had found it", Event.sendCallOver, undefined, ({ joined, failed }) => [joined(), failed()]],
  ])("that was taken says that the two were never connected only if it %s", async (_, record, told, end) => {
    // Each row starts from a call that was taken but has no connection yet.
    const controller = await call();
    say(recruiter, Event.sendCallAccept);
    await eventually(() => expect(controller.isTaken).toBe(true));
    const [channel] = channels.values();
    end(channel!.events, controller);
    await eventually(() => expect(records()).toEqual([record]));
    await settled();
    expect([isOpen(), navigator.layers.find(({ kind }) => kind === "dialog")?.kind]).toEqual([false, told]);
  });

  test("goes on and keeps its record while another phone of the two calls and gives up", async () => {
    const controller = await call();
    say(recruiter, Event.sendCallAccept);
    for (const { events } of channels.values()) events.joined();
    // Another callId marks these messages as belonging to a different call between the same two.
    const another = { callId: "another" };
    say(recruiter, Event.sendCallInitiator, another);
    say(recruiter, Event.sendCallUnaccept, another);
    await settled();
    expect(isOpen()).toBe(true);
    controller.resumeOhterCallAudio();
    // The other call leaves its own record first; the running one goes on and adds its own when it
    // is hung up.
    await eventually(() => expect(records()).toEqual([Event.sendCallUnaccept, Event.sendCallOver]));
    expect(stored()).toMatchObject({ call: null, earlierCall: null });
  });

  test("is given way to the other's when both call: exactly one of the two is the first in the channel", async () => {
    await call();
    invite();
    // The names decide, so both phones come to the same result without asking each other. If the
    // other's name is the greater one, this phone gives way and joins as the second.
    const givesWay = recruiter.account.hxUname > me.account.hxUname;
    // One channel must be left: whoever gives way has to leave the first before joining again.
    await eventually(() => expect([...channels.values()].map(({ isFirst }) => isFirst)).toEqual([!givesWay]));
    expect(isOpen()).toBe(true);
  });
});

test("whoever is called sees it on any page, unless it is over by then, and takes it", async () => {
  invite();
  // The first invitation is over before the page is awaited, so it must not leave one behind.
  say(recruiter, Event.sendCallCancel);
  await settled();
  invite();
  const controller = await reach(ChatCallController);
  // The call lies on top of the page that was open, which makes two.
  expect([controller.callType, navigator.layers.filter(({ kind }) => kind === "page")]).toMatchObject([
    ChatCallType.accept,
    { length: 2 },
  ]);
  // Holding the answer back makes the moment between taking the call and its confirmation visible.
  // The ring has to stop in that moment already.
  const answer = holdAnswer("/message/messageChatDetail");
  const accepted = controller.acceptOtherCallAudio();
  expect([ringing.size, controller.callStatusText]).toEqual([0, "正在接通..."]);
  answer();
  await accepted;
  await settled();
  // The one who was called joins as the second.
  expect([isOpen(), [...channels.values()].map(({ isFirst }) => isFirst)]).toEqual([true, [false]]);
});

test("a call ends with the account of the one who calls", async () => {
  invite();
  await eventually(() => expect(ringing.size).toBe(1));
  // No message ends the call here; the caller's account disappears, and page and ring have to go
  // with it.
  await cancelAccount(backend, accountOf(backend, "13803160002"));
  await eventually(() => expect([isOpen(), ringing.size]).toEqual([false, 0]));
});

test("a phone without a microphone rings for those that have one, and refuses a call only once it is taken there", async () => {
  // Replaces the permission granted before each test.
  vi.spyOn(permissions, "request").mockResolvedValue("refused");
  invite();
  const controller = await reach(ChatCallController);
  await eventually(() => expect(ringing.size).toBe(1));
  // The missing microphone isn't a refusal yet, as another phone of the user may take the call.
  expect([isOpen(), records()]).toEqual([true, []]);
  // Taking it here is what brings the refusal, and no channel is left open.
  await controller.acceptOtherCallAudio();
  await eventually(() => expect([isOpen(), channels.size, records()]).toEqual([false, 0, [Event.sendCallRefuse]]));
});

test("a call that is taken on a dead line and hung up at once no longer rings for the one who calls", async () => {
  invite();
  const controller = await reach(ChatCallController);
  // The failure is held back until the user has hung up, so it arrives when the page is already
  // done with the call.
  const lose = holdAnswer("/message/messageChatDetail", () => new Response(null, { status: 502 }));
  void controller.acceptOtherCallAudio();
  await settled();
  controller.resumeOhterCallAudio();
  lose();
  // The caller must not be left ringing: the backend holds no call any more, and the record is a
  // refusal.
  await eventually(() => expect([stored().call, records()]).toEqual([null, [Event.sendCallRefuse]]));
});

test.each<[string, () => void]>([
  ["their call is taken there", () => say(me, Event.sendCallAccept)],
  ["they have called each other", () => say(me, Event.sendCallInitiator)],
  ["the other one takes the call that was made there", () => say(recruiter, Event.sendCallAccept)],
])("a second phone stops ringing when %s, be its page there yet or not", async (_, happen) => {
  // Calls in both directions are set up, so that each of the three rows has something to answer.
  // What the user says here stands for the other phone.
  invite(me);
  invite();
  // In the first round it happens at once, possibly before this phone has opened its page.
  happen();
  await settled();
  await eventually(() => expect(isOpen()).toBe(false));
  // The second round waits until the page is there and rings.
  invite(me);
  invite();
  await reach(ChatCallController);
  await eventually(() => expect(ringing.size).toBe(1));
  happen();
  await eventually(() => expect([isOpen(), ringing.size]).toEqual([false, 0]));
});

test("a call to the role in which one is not signed in does not ring here", async () => {
  me.account = accountOf(backend, "13900000001");
  // Gives the user a recruiter's role beside the one signed in with, so that the account can be
  // called in either.
  me.account.recruiter = recruiter.account.recruiter;
  const seeker: Speaker = { account: accountOf(backend, "13903160001"), dignity: 1 };
  greet(seeker);
  // The user answers as a recruiter, since a call needs an answered chat. The invitation then
  // belongs to that role, while this phone is signed in as a job seeker.
  greet({ ...me, dignity: 2 }, seeker);
  invite(seeker);
  await settled();
  expect(isOpen()).toBe(false);
});

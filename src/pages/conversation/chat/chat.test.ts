/*
 * Runs ChatSendController against a test backend and compares what the chat shows with what the
 * server keeps. Before each test a backend is started, the shared drafts are emptied and a job
 * seeker signs in; begin or open then opens the chat with one recruiter, who writes through hear
 * from another phone. Timing and failures are made by holding, losing or replacing the answer to a
 * path. What waits to go out is stored under chatOutboxKey, and several tests take that text and
 * put it back to play an app that ended midway.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { addressTo } from "@/actions/address_to";
import { signOut } from "@/actions/sign_out";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { drafts, type OnItsWay } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { text } from "@/core/record";
import { ChatArgModel } from "@/model/chat_arg_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { MessageApi } from "@/net/apis/message_api";
import { httpEvents } from "@/net/http_utils";
import { EditWechatLogic } from "@/pages/job_hunter/personal_info/field_editors";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { Reconnected } from "@/platform/im/im_events";
import { transport } from "@/platform/network/transport";
import { preferences } from "@/platform/storage/preferences";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { outNames } from "@/shared/out_names";
import {
  anotherPhone,
  answerOnce,
  choose,
  goOnline,
  holdAnswer,
  loseAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { openSession } from "../../../../backend/account/accounts.ts";
import { cancelAccount } from "../../../../backend/account/cancel_account.ts";
import type { Account } from "../../../../backend/account/world.ts";
import { Chats } from "../../../../backend/chat/chats.ts";
import { Members } from "../../../../backend/team/members.ts";
import { accountOf } from "../../../../backend/testing.ts";
import { ChatSendController } from "./chat_send_controller";

/**
 * Cards, greetings, texts and answers to requests all go through this path, so a held or lost
 * answer hits whichever of them is sent next.
 */
const SEND = "/message/messageChatDetail";
let backend: TestBackend;
let recruiter: Account;
let own: { id: number; hxUname: string };

/** What the recruiter does on their own phone. */
const recruits = (method: string, path: string, body: object) =>
  anotherPhone(backend, recruiter.id, 2)(method, path, body);

/** What the recruiter says to the job seeker. */
const hear = (type: string, body: object) => {
  // The promise returned here ends with the server's answer to the recruiter. The message may
  // reach the open chat later, which is why tests look for it with eventually.
  const ext = { targetUserIds: String(own.id) };
  return recruits("POST", SEND, { type, body, from: recruiter.hxUname, to: [own.hxUname], ext });
};

/**
 * Returns while the first requests are still on their way, so a test can type, fail or leave
 * before the chat is ready.
 */
function begin() {
  // Needs a post of this recruiter in the backend's data; the card and the greeting are made from
  // it.
  const post = backend.world.market.posts.where("belonger", recruiter.id)[0]!;
  const arg = new ChatArgModel({
    targetUserId: recruiter.id,
    targetHxId: recruiter.hxUname,
    targetName: "罗海燕",
    publishPostId: post.id,
  });
  return openLogic(ChatSendController, { arg });
}

/**
 * Goes on only once the chat is ready. For a first chat the card and the greeting are in the list
 * by then.
 */
async function open() {
  const chat = begin();
  await eventually(() => expect(chat.opening.state).toBe("ready"));
  return chat;
}

/**
 * The card is no "txt" and drops out, but the greeting counts. That is why tests use slice(1) to
 * get at what was typed.
 */
const texts = (chat: ChatSendController) =>
  chat.history.list.rows.filter(({ msgType }) => msgType === "txt").map(({ text }) => text);
/** As the server has them. */
const kept = async ({ history }: ChatSendController) =>
  (await granted(ChatApi.getMessageChatDetailHistory(String(history.sessionId), 1))).records
    ?.filter(({ msgType }) => msgType === "txt")
    .map(({ text }) => text);

beforeEach(async () => {
  backend = startApp();
  // drafts outlives a single test, so what one test left unsent would otherwise go out in the
  // next.
  drafts.clear();
  const { userInfo } = await signIn(backend, "13900000001");
  own = { id: Number(userInfo?.userId), hxUname: userInfo?.hxUname ?? "" };
  recruiter = accountOf(backend, "13803160002");
  await goOnline();
});

test("a first chat begins with what it is about and a greeting; what both say after that stands there once", async () => {
  const chat = await open();
  expect(chat.history.list.rows.map(({ msgType, customEvent }) => customEvent ?? msgType)).toEqual([
    Event.greetJobInfo,
    "txt",
  ]);
  expect(texts(chat)[0]).toMatch(/^您好/);
  // All three are started before the first has its answer, and still have to arrive in the order
  // of the calls.
  await Promise.all(["一", "二", "三"].map(chat.sendTextMessage));
  await hear("txt", { msg: "四" });
  await eventually(() => expect(texts(chat).slice(1)).toEqual(["一", "二", "三", "四"]));
  await settled();
  // Comparing with the server's own list catches a wrong order as well as a message that stands
  // there twice.
  expect(texts(chat)).toEqual(await kept(chat));
  expect(chat.history.list.rows.some((message) => chat.history.isSending(message))).toBe(false);
});

test("once the server's data was restored, what that lacks goes, and what is said next under the same ids is there", async () => {
  const chat = await open();
  const { chats, messages } = backend.world.chat;
  await chat.sendTextMessage("一");
  // A deep copy, since the live chat goes on changing with the messages that follow.
  const saved = structuredClone(chats.get(chat.history.sessionId!)!);
  await chat.sendTextMessage("二");
  await hear("txt", { msg: "三" });
  await eventually(() => expect(texts(chat).slice(1)).toEqual(["一", "二", "三"]));
  // Messages are stored under the chat's id and a number that counts from 0. If the copy counts 3
  // and the chat has 5 by now, numbers 3 and 4 are the ones to delete.
  for (let nth = saved.count; nth < chats.get(saved.id)!.count; nth++) messages.delete(`${saved.id}-${nth}`);
  // With the old count back, the next message gets a number that this phone already knows for
  // another text.
  chats.set(saved.id, saved);
  backend.store.commit();

  // Nothing has told the phone of the loss; the reconnect is what makes it compare its list with
  // the server's.
  imClient.events.fire(new Reconnected());
  await eventually(() => expect(texts(chat).slice(1)).toEqual(["一"]));
  await hear("txt", { msg: "四" });
  await chat.sendTextMessage("五");
  await eventually(() => expect(texts(chat).slice(1)).toEqual(["一", "四", "五"]));
});

describe("what is typed while a first chat opens", () => {
  // The one right order, for the list on the phone and for the server: card, greeting, then what
  // was typed.
  const whole = [Event.greetJobInfo, expect.stringMatching(/^您好/), "一", "二"];
  const said = ({ history }: ChatSendController) =>
    history.list.rows.map(({ customEvent, text }) => customEvent ?? text);
  /** Without anybody having opened the chat. */
  const keptOnly = async () => {
    // The pair is keyed by job seeker first, then recruiter. Reading it from the backend works
    // without a controller that knows the session's id.
    const id = backend.world.chat.pairs.get(`${own.id}/${recruiter.id}`);
    const { records } = await granted(ChatApi.getMessageChatDetailHistory(String(id), 1));
    return records?.map(({ customEvent, text }) => customEvent ?? text);
  };

  test("is shown at once, and comes after its card and greeting", async () => {
    // As long as this answer is held, the chat doesn't know whether it is a first one and can't
    // send its card.
    const release = holdAnswer("isFirstChat");
    const chat = begin();
    await settled();
    const sent = ["一", "二"].map(chat.sendTextMessage);
    expect(said(chat)).toEqual(["一", "二"]);
    // The check before this one makes sure that the list isn't empty; every would pass on an empty
    // list.
    expect(chat.history.list.rows.every((message) => chat.history.isSending(message))).toBe(true);
    release();
    await Promise.all(sent);
    expect([said(chat), await keptOnly()]).toEqual([whole, whole]);
  });

  test("goes out with them also when the page is left while the line is gone, and is there when it is opened again", async () => {
    const { fetch } = transport;
    // Each request fails before it reaches the server, so nothing of this chat can exist there
    // until fetch is put back.
    transport.fetch = () => Promise.reject(new TypeError("offline"));
    const left = begin();
    await settled();
    const sent = [left.sendTextMessage("一")];
    // Leaving only after this failure makes sure that the page has met the dead line, not merely
    // been closed early.
    await eventually(() => expect(left.post.state).toBe("failed"));
    left.page.close();
    const again = begin();
    await settled();
    // The text was typed into the other controller, so the new one can only have it from what both
    // share.
    expect(said(again)).toEqual(["一"]);
    sent.push(again.sendTextMessage("二"));
    transport.fetch = fetch;
    // The first promise came from the controller of the closed page and has to settle all the
    // same: sending doesn't end with the page.
    await Promise.all(sent);
    expect([said(again), await keptOnly()]).toEqual([whole, whole]);
  });

  // Two moments for the end: before the server has heard of the chat, and after it has the card
  // but the phone doesn't know.
  test.each(["isFirstChat", SEND])(
    "goes out with them also when the app ends before %s has its answer",
    async (part) => {
      let isAsked = false;
      answerOnce(part, async (pass) => {
        if (part === SEND) await pass(); // the card has arrived, and nobody knows
        isAsked = true;
        // A promise that never settles stands for an answer the ended app doesn't live to see.
        // This is also why the texts below are sent without waiting for them.
        return new Promise(() => {});
      });
      const chat = begin();
      await settled();
      for (const one of ["一", "二"]) void chat.sendTextMessage(one);
      await eventually(() => expect(isAsked).toBe(true));
      // Taken before drafts is cleared and written back after, so that the memory of the earlier
      // run is gone while its stored messages remain, as for a new start.
      const stored = preferences.get("chatOutboxKey", text)!;
      drafts.clear();
      preferences.set("chatOutboxKey", stored);
      find(ProfileController).token = openSession(backend, own.id, 1); // nothing of the earlier run goes on
      await goOnline();
      // An empty outbox is the sign that all has been delivered; only then does the server's list
      // say anything about doubles.
      await eventually(() => expect(preferences.get("chatOutboxKey", text)).toBeNull());
      expect(await keptOnly()).toEqual(whole);
    },
  );
});

test("a first chat has its greeting also when the answer to its card was lost", async () => {
  // The first message of a new chat is its card, so it is the card's answer that gets lost.
  loseAnswer(SEND);
  const chat = begin();
  await eventually(() => expect(chat.opening.state).toBe("ready"));
  expect(chat.history.list.rows.map(({ msgType }) => msgType)).toEqual(["custom", "txt"]);
  // A greeting sent twice would show up here as a difference, or above as a third row.
  expect(await kept(chat)).toEqual(texts(chat));
});

test("a first chat that is left before its card has arrived, and opened again, begins once", async () => {
  // Uses left before its declaration, which works because the request is only made after begin has
  // returned.
  answerOnce(SEND, () => {
    left.page.close();
    // pass is not called, so the server never gets this card and the second opening has to send
    // it.
    throw new TypeError("offline");
  });
  const left = begin();
  await eventually(() => expect(left.page.isOpen).toBe(false));
  const chat = await open();
  // One greeting on the phone, and the same single one on the server.
  expect([texts(chat), await kept(chat)]).toEqual([[expect.stringMatching(/^您好/)], texts(chat)]);
});

test("nobody is greeted with gaps where the post's answer was lost", async () => {
  const { fetch } = transport;
  transport.fetch = async (request) => {
    // Only the details of the post are lost; other requests get through, so the chat could be
    // begun if it didn't wait for them.
    if (request.url.includes("/getPublishPost")) throw new TypeError("offline");
    return fetch(request);
  };
  const chat = begin();
  await eventually(() => expect(chat.opening.state).toBe("failed"));
  // No chat may exist on the server yet, or its greeting would have to do without the post's name.
  expect(backend.world.chat.pairs.has(`${own.id}/${recruiter.id}`)).toBe(false);
  transport.fetch = fetch;
  await chat.opening.load();
  expect(texts(chat)[0]).toContain(chat.postInfoModel.postName);
});

describe("what is sent", () => {
  test("is shown at once, and stays where it stands when its copy comes before the answer", async () => {
    const chat = await open();
    const release = holdAnswer(SEND);
    const sent = chat.sendTextMessage("在吗");
    // Checked without waiting for anything, so the row has to be there as soon as the call
    // returns.
    expect(texts(chat).at(-1)).toBe("在吗");
    // The key is taken while the message is still on its way. It must stay the same once the
    // server's copy takes its place, or the row would be built anew.
    const key = chat.history.keyOf(chat.history.list.rows.at(-1)!);
    // Gives the copy time to come in while the answer is still held back.
    await settled();
    release();
    await sent;
    await settled();
    expect(texts(chat).filter((text) => text === "在吗")).toHaveLength(1);
    expect(chat.history.keyOf(chat.history.list.rows.at(-1)!)).toBe(key);
  });

  test("stands in the same order for both, also when they write at the same moment", async () => {
    const chat = await open();
    let arrive = () => {};
    // The request is stopped before it reaches the server. The recruiter's text gets there first
    // although it was written second, so the phone has to move its own row.
    answerOnce(SEND, async (pass) => {
      await new Promise<void>((resolve) => {
        arrive = resolve;
      });
      return pass();
    });
    const sent = chat.sendTextMessage("我的");
    await hear("txt", { msg: "您看呢" });
    // arrive does nothing until the request has come in; waiting for hear before gives it the
    // time.
    arrive();
    await sent;
    await settled();
    expect(texts(chat)).toEqual(await kept(chat));
  });

  test("goes back to the input when the server refuses it, before what was typed since", async () => {
    const chat = await open();
    // The text has two characters, so the loop runs twice and sets up one refusal for each
    // message.
    for (const _ of "两次") answerOnce(SEND, () => Response.json({ code: 500, msg: "对方已拒收" }));
    const sent = ["在吗，", "方便聊聊吗"].map(chat.sendTextMessage);
    drafts.set(recruiter.id, "？");
    await Promise.all(sent);
    // Both refused texts come back in the order they were sent, with the later draft behind them:
    // "在吗，" + "方便聊聊吗" + "？".
    expect([drafts.get(recruiter.id), VelmoraToast.text, texts(chat).includes("在吗，")]).toEqual([
      "在吗，方便聊聊吗？",
      "对方已拒收",
      false,
    ]);
  });

  test("is not sent again when only its answer was lost", async () => {
    const chat = await open();
    loseAnswer(SEND);
    await Promise.all([chat.sendTextMessage("一"), chat.sendTextMessage("二")]);
    // The first did arrive, so sending it again blindly would give "一" twice.
    expect(texts(chat).slice(1)).toEqual(["一", "二"]);
    expect((await kept(chat))?.slice(1)).toEqual(["一", "二"]);
  });

  test("is found among all that was said meanwhile", async () => {
    const chat = await open();
    // The message gets through, then 25 others follow before its answer is lost. Its copy is no
    // longer among the last few when the phone looks for it.
    answerOnce(SEND, async (pass) => {
      await pass();
      for (let nth = 0; nth < 25; nth++) await hear("txt", { msg: String(nth) });
      throw new TypeError("offline");
    });
    await chat.sendTextMessage("一");
    // Brings the list up to the newest message before counting, so that a second copy couldn't
    // hide beyond its end.
    await chat.history.list.loadNewer();
    expect(texts(chat).filter((text) => text === "一")).toHaveLength(1);
  });

  test("goes out again when it has not arrived, before what was said after it", async () => {
    const chat = await open();
    // Rejected without pass, so this time the message has not arrived and must be sent again. "二"
    // has to wait for that.
    answerOnce(SEND, () => Promise.reject(new TypeError("offline")));
    await Promise.all(["一", "二"].map(chat.sendTextMessage));
    // A dead line is not a refusal: nothing goes back to the input.
    expect([drafts.get(recruiter.id), texts(chat).slice(1)]).toEqual(["", ["一", "二"]]);
    expect((await kept(chat))?.slice(1)).toEqual(["一", "二"]);
  });

  test("never goes out in the name of whoever signs in next", async () => {
    const chat = await open();
    const token = StorageManager.getToken() ?? "";
    const release = holdAnswer(SEND);
    const sent = ["一", "二"].map(chat.sendTextMessage);
    await settled();
    // The login changes while "一" is held and "二" still waits behind it.
    StorageManager.saveToken("another");
    release();
    // "一" had left under the old token and counts as sent; "二" had not, and is held back.
    expect(await Promise.all(sent)).toEqual([true, false]);
    // The owner's token has to be back before the server is asked, since kept reads in the name of
    // whoever is signed in.
    StorageManager.saveToken(token);
    expect((await kept(chat))?.slice(1)).toEqual(["一"]);
    expect(preferences.get("chatOutboxKey", text)).toContain("二"); // it waits for who has said it
  });

  test("goes out once when the chat is opened again, should the app end before anybody knows whether it has arrived", async () => {
    const chat = await open();
    // The held message ends with a refusal, so the server doesn't have it; the one behind it gets
    // a normal answer.
    const release = holdAnswer(SEND, () => Response.json({ code: 500, msg: "" }));
    const sent = ["一", "二"].map(chat.sendTextMessage);
    // Stored while both are still waiting, which is all that a new start would know.
    const stored = preferences.get("chatOutboxKey", text)!;
    release(); // the first has not arrived, the second has
    await Promise.all(sent);
    chat.page.close();
    drafts.clear();
    preferences.set("chatOutboxKey", stored);

    const again = await open();
    await eventually(() => expect(preferences.get("chatOutboxKey", text)).toBeNull());
    await settled();
    // "二" arrived in the earlier run and is not sent again. "一" arrives only now, so it stands
    // behind it on both sides.
    expect([(await kept(again))?.slice(1), texts(again).slice(1)]).toEqual([
      ["二", "一"],
      ["二", "一"],
    ]);
  });

  test("goes out with the next start of the app, also when its chat stays closed, and is gone with the login", async () => {
    const chat = await open();
    const release = holdAnswer(SEND, () => Response.json({ code: 500, msg: "" }));
    const sent = chat.sendTextMessage("一");
    // Has to be read before release, as the refusal takes the message out of the outbox.
    const stored = preferences.get("chatOutboxKey", text)!;
    release();
    await sent;
    drafts.clear();
    preferences.set("chatOutboxKey", stored);
    // No chat is opened here; going online alone has to send what is stored.
    await goOnline();
    await eventually(async () => expect((await kept(chat))?.slice(1)).toEqual(["一"]));
    await eventually(() =>
      expect([preferences.get("chatOutboxKey", text), texts(chat).slice(1)]).toEqual([null, ["一"]]),
    );

    drafts.set(recruiter.id, "身份证号是");
    // This answer is never let go, so "二" is sure to be in the outbox still when signing out is
    // tried.
    holdAnswer(SEND);
    void chat.sendTextMessage("二");
    expect([preferences.get("chatDraftsKey", text), preferences.get("chatOutboxKey", text)]).not.toContain(null);
    await choose(signOut, false); // who is told that it would be lost may stay
    expect(find(ProfileController).isLogin).toBe(true);
    await choose(signOut, true);
    // Neither the draft nor the waiting message may be left behind for the next person on this
    // device.
    expect([preferences.get("chatDraftsKey", text), preferences.get("chatOutboxKey", text)]).toEqual([null, null]);
  });
});

describe("what has waited for more than a day", () => {
  /** The app ends with these on their way, and starts again two days later. Those in `arrived` have lost nothing but their answers. */
  async function leave(said: string[], arrived: string[] = []) {
    const chat = await open();
    // Covers the first message only; the loop below sets up a refusal for each of the others.
    const release = holdAnswer(SEND, () => Response.json({ code: 500, msg: "" }));
    const sent = said.map(chat.sendTextMessage);
    const stored = preferences.get("chatOutboxKey", text)!;
    for (const _ of said.slice(1)) answerOnce(SEND, () => Response.json({ code: 500, msg: "" }));
    release();
    await Promise.all(sent);
    // Sent as new messages, so the server has these texts while the stored entries, put back
    // later, still count as unanswered.
    for (const one of arrived) await chat.sendTextMessage(one);
    await backend.store.clear(backend.world.answers, "accountId", own.id); // the server has forgotten their keys
    chat.page.close();
    drafts.clear();
    // The time may stand in plain JSON or in JSON kept as text inside it, where the quotes are
    // escaped, so both forms are matched. Each is set back by 2 × 86,400,000 milliseconds, two
    // days.
    const earlier = stored.replace(/(\\"at\\":|"at":)(\d+)/g, (_, name, at) => name + (Number(at) - 2 * 86_400_000));
    // If the pattern no longer matched how the outbox is stored, the messages would stay fresh and
    // the tests below would prove nothing.
    expect(earlier).not.toBe(stored);
    preferences.set("chatOutboxKey", earlier);
  }

  test("never goes out by itself: one text is back in the input, the others wait in the chat for their owner", async () => {
    await leave(["明天下午三点", "带上健康证", "在吗"]);
    await goOnline();
    await settled();
    const chat = await open();
    await eventually(() => expect(drafts.failed(recruiter.id)).toHaveLength(2));
    // A function, because each decision below takes a row out of the list and the positions have
    // to be read anew.
    const unsent = () => chat.history.list.rows.filter((row) => chat.history.hasFailed(row));
    expect([drafts.get(recruiter.id), unsent().map(({ text }) => text)]).toEqual([
      "明天下午三点",
      ["带上健康证", "在吗"],
    ]);
    expect(await kept(chat)).toHaveLength(1); // the greeting

    // The later one goes first. "带上健康证" thus keeps position 0 for the step after this.
    await choose(() => chat.onItsWay.decide(unsent()[1]!), "again");
    await choose(() => chat.onItsWay.decide(unsent()[0]!), "delete");
    expect([(await kept(chat))?.slice(1), unsent(), drafts.failed(recruiter.id)]).toEqual([["在吗"], [], []]);
  });

  /** Left by an app that ended two days ago. */
  function leaveLong(...parts: Partial<OnItsWay>[]) {
    const at = Date.now() - 2 * 86_400_000;
    const address = addressTo({ userId: recruiter.id, hxId: recruiter.hxUname }, {});
    // The keys follow the order of the arguments: own-0, own-1 and so on. The part is spread last,
    // so a test can replace the defaults, and nothing here reaches the server.
    for (const [nth, part] of parts.entries()) drafts.send(recruiter.id, { key: `own-${nth}`, at, address, ...part });
    const stored = preferences.get("chatOutboxKey", text)!;
    drafts.clear();
    preferences.set("chatOutboxKey", stored);
  }

  test("stays in the chat if it is a picture or the greeting", async () => {
    const before = await open();
    const said = await kept(before);
    before.page.close();
    const msgTimestamp = Date.now() - 2 * 86_400_000;
    leaveLong({ text: "您好，我很合适", isFirst: true }, { file: { msgType: "img", msgTimestamp } });
    const chat = await open();
    await eventually(() => expect(drafts.failed(recruiter.id)).toHaveLength(2));
    const unsent = chat.history.list.rows.filter((row) => chat.history.hasFailed(row));
    // Sorted because only which two are left matters here, not their order.
    expect(unsent.map(({ text, msgType }) => text ?? msgType).sort()).toEqual(["img", "您好，我很合适"]);
    // The server has got nothing new, and neither of the two was put into the input.
    expect([await kept(chat), drafts.get(recruiter.id)]).toEqual([said, ""]);
  });

  test("begins no chat; whoever opens that greets anew", async () => {
    leaveLong({ card: {}, isFirst: true }, { text: "您好，很久以前", isFirst: true }, { text: "明天下午三点" });
    await goOnline();
    // That nothing happens can't be waited for with eventually, so the app gets a fixed time in
    // which it could go wrong.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(backend.world.chat.pairs.has(`${own.id}/${recruiter.id}`)).toBe(false);
    const chat = await open();
    // Of the three old entries only the typed text survives, in the input; the card and the
    // greeting are dropped.
    await eventually(() => expect([drafts.get(recruiter.id), drafts.isWaiting]).toEqual(["明天下午三点", false]));
    // The old greeting also starts with "您好，", so the pattern excludes one that goes on with "很久".
    expect([texts(chat), await kept(chat)]).toEqual([[expect.stringMatching(/^您好，(?!很久)/)], texts(chat)]);
  });

  test("is over where only its answer got lost, however long ago", async () => {
    // Two equal texts were left and the server has one of them. That settles one entry only; the
    // other has to come back to the input.
    await leave(["一", "一"], ["一"]);
    const chat = await open();
    await eventually(() => expect([drafts.get(recruiter.id), drafts.isWaiting]).toEqual(["一", false]));
    expect([texts(chat).slice(1), (await kept(chat))?.slice(1)]).toEqual([["一"], ["一"]]);
  });
});

test("what waits when the login expires goes out with the next login of who has said it, and what they were typing is there", async () => {
  const chat = await open();
  const lose = holdAnswer(SEND, () => Promise.reject(new TypeError("offline")));
  const sent = chat.sendTextMessage("一");
  drafts.set(recruiter.id, "二");
  // The login ends while "一" is under way, and its answer is lost right after.
  httpEvents.loginExpired();
  lose();
  await sent;
  const profile = find(ProfileController);
  // The draft is out of sight while nobody is signed in, but not deleted, as the end of the test
  // shows.
  expect([profile.isLogin, drafts.get(recruiter.id)]).toEqual([false, ""]);

  profile.token = openSession(backend, own.id, 1);
  await profile.getUserInfo();
  await goOnline();
  await eventually(async () => expect((await kept(chat))?.slice(1)).toEqual(["一"]));
  expect(drafts.get(recruiter.id)).toBe("二");
});

test("what somebody has left is never said by who signs in next", async () => {
  const chat = await open();
  const sent = ["一", "二"].map(chat.sendTextMessage);
  // Read before the sends have their answers, so it still lists both as waiting.
  const stored = preferences.get("chatOutboxKey", text)!;
  await Promise.all(sent);
  // Both texts have arrived by now, but the outbox claims otherwise. The next start has to deal
  // with them once more.
  preferences.set("chatOutboxKey", stored);
  let isOnItsWay = false;
  // The sign that the earlier user's message is in flight. Signing out before that would test
  // nothing.
  const arrive = holdAnswer(SEND, (pass) => {
    isOnItsWay = true;
    return pass();
  });
  await goOnline();
  await eventually(() => expect(isOnItsWay).toBe(true));
  find(ProfileController).loginOut();
  const next = await signIn(backend, "13900000002");
  arrive();
  // Time for a wrong sender to show itself: were the rest sent with the new login, a chat of that
  // user with the recruiter would appear.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(backend.world.chat.pairs.has(`${next.userInfo?.userId}/${recruiter.id}`)).toBe(false);
});

test("two windows keep their drafts side by side", async () => {
  await open();
  drafts.set(recruiter.id, "周六可以面试吗");
  // The test doesn't know how the keys are made, so it takes the one that exists.
  const [[mine]] = Object.entries(StorageManager.getDrafts()) as [[string, string]];
  // The added 0 gives a key that differs from the chat's own, as another chat's would.
  StorageManager.saveDrafts({ [mine]: "周六可以面试吗", [`${mine}0`]: "明天到岗" }); // by the other window
  drafts.set(recruiter.id, "周日呢");
  // Saving changes the one entry in what is stored now. Writing back what this window remembered
  // would lose the other one.
  expect(StorageManager.getDrafts()).toEqual({ [mine]: "周日呢", [`${mine}0`]: "明天到岗" });
  // An empty draft takes its entry out instead of leaving an empty one behind.
  drafts.set(recruiter.id, "");
  expect(StorageManager.getDrafts()).toEqual({ [`${mine}0`]: "明天到岗" });
});

test("who signs in over somebody else's login finds nothing of what they have typed", async () => {
  const mine = () => preferences.get("chatDraftsKey", text);
  await open();
  drafts.set(recruiter.id, "身份证号是");
  // Loading the same user's details again must not be taken for a change of user.
  await find(ProfileController).getUserInfo();
  expect(mine()).toContain("身份证号是");
  // Signs in without signing out first, so the clearing can't rely on loginOut having run.
  await signIn(backend, "13903160002");
  expect(mine()).toBeNull();
});

test("what the other side says is there at once and in the server's order, whatever still waits to go out", async () => {
  const chat = await open();
  const release = holdAnswer(SEND, () => Promise.reject(new TypeError("offline")));
  const sent = ["一", "二"].map(chat.sendTextMessage);
  for (const msg of ["三", "四"]) await hear("txt", { msg });
  // What still waits stands behind all that the server already has, even though it was written
  // earlier.
  await eventually(() => expect(texts(chat).slice(1)).toEqual(["三", "四", "一", "二"]));
  release();
  await Promise.all(sent);
  await settled();
  // "一" fails once and goes out again, "二" follows, and the order shown while waiting turns out to
  // be the server's.
  expect([texts(chat).slice(1), texts(chat)]).toEqual([["三", "四", "一", "二"], await kept(chat)]);
});

test("a burst is read in one go and one's own words never, but only once the newest message is in sight", async () => {
  const chat = await open();
  const { fetch } = transport;
  let reads = 0;
  // Marks of having read are counted by their method, PUT. The texts said here go out by POST and
  // don't count.
  transport.fetch = (request) => {
    if (request.method === "PUT") reads++;
    return fetch(request);
  };
  // Long enough for a burst to be gathered and reported. A fixed time is needed, as a read that
  // must not happen can't be waited for.
  const pause = () => new Promise((resolve) => setTimeout(resolve, 600));
  // Looks at the count on the job seeker's side, which the recruiter's messages raise.
  const isUnread = () => backend.world.chat.chats.get(chat.history.sessionId!)!.sides[1].unread > 0;
  await chat.sendTextMessage("在吗");
  await pause();
  expect(reads).toBe(0);
  for (const msg of ["在", "您说"]) await hear("txt", { msg });
  await pause();
  // Two messages, but one request, and nothing is left unread on either side.
  expect([reads, isUnread(), chat.reading.unread]).toEqual([1, false, []]);

  // As if scrolled up: the newest message is out of sight, so what comes now stays unread until
  // the list follows again.
  chat.reading.follows(false);
  await hear("txt", { msg: "还在吗" });
  await pause();
  expect([reads, isUnread(), chat.reading.unread.map(({ text }) => text)]).toEqual([1, true, ["还在吗"]]);
  chat.reading.follows(true);
  await eventually(() => expect([reads, isUnread()]).toEqual([2, false]));
});

test("what comes to a computer that nobody sits at is read when they are back", async () => {
  // Only watches the calls and lets them through, to get hold of the listeners that the app
  // registers. It has to be in place before the chat opens.
  const back = vi.spyOn(device, "onWatched");
  const isWatched = vi.spyOn(device, "isWatched").mockReturnValue(false);
  const chat = await open();
  await hear("txt", { msg: "我到厂门口了，没人开门" });
  await new Promise((resolve) => setTimeout(resolve, 600));
  const isUnread = () => backend.world.chat.chats.get(chat.history.sessionId!)!.sides[1].unread > 0;
  expect(isUnread()).toBe(true);
  // Restored before the listeners run, so that they find the device watched when they ask.
  isWatched.mockRestore();
  // Calls by hand what the device would call when somebody is back.
  for (const [listener] of back.mock.calls) listener();
  await eventually(() => expect(isUnread()).toBe(false));
  back.mockRestore();
});

test("a request is answered once, and its answer stays after another opening", async () => {
  const chat = await open();
  await hear("custom", { customEvent: Event.exchangePhoneInitiator, customExts: { customMsgStatus: 0 } });
  const request = () => chat.history.list.rows.find(({ customEvent }) => customEvent === Event.exchangePhoneInitiator)!;
  await eventually(() => expect(request()).toBeDefined());
  // Sent as the number 0, but the model holds it as text.
  expect(request().customExtsModel.customMsgStatus).toBe("0");
  // Both answers start at the same moment, like a double tap; the events compared at the end allow
  // for just one agreement.
  await Promise.all([1, 2].map(() => chat.requests.answer(request(), true)));
  expect(request().customExtsModel.customMsgStatus).toBe("1");
  await eventually(() => expect(chat.sessionStatusModel.exchangePhoneStatus).toBe(2));
  await eventually(() => expect(VelmoraToast.said).toBe(`已交换电话：${recruiter.phone}`));
  chat.page.close();
  const again = await open();
  const events = again.history.list.rows.map(({ customEvent }) => customEvent).filter(Boolean);
  // The greeting has no customEvent and is filtered out, which leaves the card, the request and a
  // single answer.
  expect(events).toEqual([Event.greetJobInfo, Event.exchangePhoneInitiator, Event.exchangePhoneAgree]);
  expect(again.history.list.rows[2]?.customExtsModel.customMsgStatus).toBe("1");
});

test("who has no WeChat id to exchange is led to where they give one, and goes on from there", async () => {
  const chat = await open();
  const last = () => chat.history.list.rows.at(-1)?.customEvent;
  const ask = () => chat.requests.ask.run(Event.exchangeWechatInitiator, "wechat");
  let asked = ask();
  // Leaves the editor without giving an id, so the request ends with the toast and nothing is
  // sent.
  (await reach(EditWechatLogic)).page.close();
  await asked;
  // The last row is still the greeting, whose customEvent is null.
  expect([VelmoraToast.text, last()]).toEqual(["请先绑定微信", null]);

  asked = ask();
  const editor = await reach(EditWechatLogic);
  editor.text = "li_lei_2026";
  // Once an id is saved the same run goes on by itself; the request isn't asked for a second time.
  await editor.onTapDone.run();
  await asked;
  expect(last()).toBe(Event.exchangeWechatInitiator);
});

test("one answer closes all requests of its kind, also the other side's own and one that was on its way", async () => {
  const chat = await open();
  const request = (customEvent: Event) => ({ customEvent, customExts: { customMsgStatus: 0 } });
  const ask = request(Event.exchangePhoneInitiator);
  await hear("custom", ask);
  await hear("custom", ask);
  await chat.requests.ask.run(Event.exchangePhoneInitiator, "phone");
  await hear("custom", { customEvent: Event.exchangePhoneAgree, customExts: {} });
  // Comes after the agreement, yet counts as closed like the three before it.
  await hear("custom", ask);
  const waiting = (event: Event) => {
    const requests = chat.history.list.rows.filter(({ customEvent }) => customEvent === event);
    return requests.map(chat.requests.isWaiting);
  };
  await eventually(() => expect(waiting(ask.customEvent)).toEqual([false, false, false, false]));

  // Asked again before this phone knows that its answer has arrived.
  const other = request(Event.requestResumeInitiator);
  await hear("custom", other);
  await eventually(() => expect(waiting(other.customEvent)).toEqual([true]));
  const release = holdAnswer(SEND);
  const answered = chat.requests.answer(chat.history.list.rows.at(-1)!, false);
  // Waits until the server has taken the answer while the phone is still without its response.
  // Only then is the next request a new one to the server.
  await eventually(() =>
    expect(backend.world.chat.chats.get(chat.history.sessionId!)?.waiting).not.toContainEqual(
      expect.objectContaining({ event: other.customEvent }),
    ),
  );
  await hear("custom", other);
  release();
  await answered;
  await settled();
  // The late response closes just the request it belongs to. The one asked after it still needs an
  // answer.
  expect(waiting(other.customEvent)).toEqual([false, true]);
});

test("each resume that is offered is answered by itself, and hands over its own file", async () => {
  // Begins the chat and leaves it, so the offers below go into an existing chat.
  await (await open()).page.close();
  const files = ["a", "b", "c"].map((name, nth) => {
    const url = `/storage/resume/${own.id}/${name}.pdf`;
    return { id: nth + 1, fileName: `${name}.pdf`, url, size: "1", createTime: 0, updateTime: 0 };
  });
  backend.world.chat.resumeFiles.set(own.id, files);
  // Sent in the job seeker's name from another phone, as this device signs in as the recruiter
  // further down.
  const offer = (resumeFileId: number) => {
    const body = { customEvent: Event.sendResumeInitiator, customExts: { resumeFileId } };
    const to = { from: own.hxUname, to: [recruiter.hxUname], ext: { targetUserIds: String(recruiter.id) } };
    return anotherPhone(backend, own.id, 1)("POST", SEND, { type: "custom", body, ...to });
  };
  await offer(1);
  await offer(2);

  await signIn(backend, recruiter.phone, RoleType.Recruitment);
  await goOnline();
  const arg = new ChatArgModel({ targetUserId: own.id, targetHxId: own.hxUname });
  const chat = openLogic(ChatSendController, { arg });
  await eventually(() => expect(chat.opening.state).toBe("ready"));
  // The first two offers are loaded with the history, while this one comes in with the chat
  // already open.
  await offer(3);
  const offers = () => chat.history.list.rows.filter(({ customEvent }) => customEvent === Event.sendResumeInitiator);
  await eventually(() => expect(offers().map(chat.requests.isWaiting)).toEqual([true, true, true]));
  // Hits the first answer to go out. It has arrived nevertheless and must not be given twice.
  loseAnswer(SEND);
  const answers = [chat.requests.answer(offers()[0]!, true), chat.requests.answer(offers()[2]!, false)];
  // Checked before either answer is back: both offers close at once, and the one between them
  // stays open.
  expect(offers().map(chat.requests.isWaiting)).toEqual([false, true, false]);
  await Promise.all(answers);
  // Loads the list from the server again, so the marks below are what was kept there and not what
  // this phone remembers.
  await chat.history.list.restart();
  expect(offers().map(chat.requests.isWaiting)).toEqual([false, true, false]);
  await chat.requests.answer(offers()[1]!, true);
  const received = chat.history.list.rows.filter(({ customEvent }) => customEvent === Event.sendResumeAgree);
  expect(received.map(({ customExtsModel }) => customExtsModel.resumeFileName)).toEqual(["a.pdf", "b.pdf"]);
  // The refused third offer hands over no file; the two accepted ones give their own, in the order
  // of the answers.
  expect(backend.world.chat.chats.get(chat.history.sessionId!)?.resumes).toEqual([files[0]!.url, files[1]!.url]);
});

describe("what is said to a work address", () => {
  let chat: ChatSendController;
  const card = () => chat.history.list.rows.find(({ customEvent }) => customEvent === Event.cardWorkAddress)!;
  beforeEach(async () => {
    // Runs after the outer beforeEach, which has set up the backend and the login that open needs.
    chat = await open();
    const { mapDetails: address } = backend.world.market.companies.get(recruiter.recruiter!.corporationId!)!
      .addresses[0]!;
    const customExts = { address, latitude: "39.98", longitude: "117.07", customMsgStatus: 0 };
    await hear("custom", { customEvent: Event.cardWorkAddress, customExts });
    await eventually(() => expect(card()).toBeDefined());
  });

  test("is no failure once it has arrived, whatever becomes of the card's mark", async () => {
    loseAnswer("updateCustomMsgStatus");
    // Empties the toast, so that anything said below can only come from this answer.
    VelmoraToast.show("");
    await chat.requests.answer(card(), true);
    // Agreeing is said as an ordinary text; losing the answer to the card's mark afterwards must
    // not be shown as a failure.
    expect([texts(chat).at(-1), VelmoraToast.text]).toEqual(["工作地点我可以接受。", ""]);
  });

  test("is said once, also when the chat is left and opened again while it is on its way", async () => {
    const release = holdAnswer(SEND);
    const answered = chat.requests.answer(card(), true);
    chat.page.close();
    chat = await open();
    // The new controller has to know of the answer under way, or the card could be answered a
    // second time.
    expect(chat.requests.isWaiting(card())).toBe(false);
    release();
    await answered;
    expect(chat.requests.isWaiting(card())).toBe(false);
  });
});

test("what the same two say in each other's roles belongs to another chat", async () => {
  const chat = await open();
  const [me, account] = [own.id, recruiter.id].map((id) => backend.world.account.accounts.get(id)!) as [
    Account,
    Account,
  ];
  // Each gets the other's role in addition to their own, so the same two can also talk the other
  // way round.
  me.recruiter = account.recruiter;
  account.jobSeeker = me.jobSeeker;
  new Chats(backend).say({ account, dignity: 1 }, me, { type: "txt", body: { msg: "您在招人吗" } });
  backend.store.commit();
  await settled();
  // The two accounts are the same as in the open chat, so telling chats apart by them alone would
  // let this text in.
  expect(texts(chat)).not.toContain("您在招人吗");
});

test("a recruiter who changes what they are called and their post goes by them at once", async () => {
  const chat = await open();
  const [, outName] = outNames(recruiter);
  await recruits("PUT", "/company/colleague/updetails", { outName });
  // The title joins name and company with a dash; only the part before it is compared.
  await eventually(() => expect(chat.title.split("-")[0]).toBe(outName));
  await recruits("PUT", "/user/set/changePost", { first: false, outPost: "招聘总监" });
  await eventually(() => expect(chat.argModel.targetJob).toBe("招聘总监"));
});

test("a recruiter who goes on to another company while the chat is open goes by that, and by the one before", async () => {
  const chat = await open();
  const { corporationId, outName } = recruiter.recruiter!;
  const { companies } = backend.world.market;
  const first = companies.peek(corporationId!)!;
  const next = companies.look().find(({ id }) => id !== first.id)!;
  const members = new Members(backend);
  const move = (step: (account: Account) => void) => {
    // The account is looked up anew for each step, not taken from the start of the test.
    step(accountOf(backend, recruiter.phone));
    backend.store.commit();
  };
  move((account) => members.join(account, next, null));
  await eventually(() => expect(chat.title).toBe(`${outName}-${next.abbreviation}`));
  // Both are by their short names: the new company, and the one they were with when the chat
  // began.
  expect(chat.sessionStatusModel).toMatchObject({ company: next.abbreviation, formerCompany: first.abbreviation });

  // Between two companies they can't be answered.
  move((account) => members.leave(account, account));
  // Asks for the state at once, so the next check needs no waiting. Coming back is left to reach
  // the chat by itself.
  await chat.status.load();
  expect(chat.whyOver).toBe("对方已不再负责招聘");
  move((account) => members.join(account, next, null));
  await eventually(() => expect(chat.whyOver).toBeNull());
});

test("a job seeker who changes their name or picture goes by them at once", async () => {
  await signIn(backend, recruiter.phone, RoleType.Recruitment);
  await goOnline();
  const { id, hxUname } = accountOf(backend, "13903160011");
  const arg = new ChatArgModel({ targetUserId: id, targetHxId: hxUname, targetName: "旧名" });
  const chat = openLogic(ChatSendController, { arg });
  // Waits for the resume too, so that the new name and picture can't simply come with the first
  // load.
  await eventually(() => expect([chat.opening.state, chat.resume.state]).toEqual(["ready", "ready"]));
  const ask = anotherPhone(backend, id, 1);
  await ask("POST", "/user/userJobDetails/updateNick", { nickName: "新名" });
  const avatar = "/storage/resource/wechat/baseimages/avatar2.png";
  await ask("POST", "/user/userJobDetails/update", { avatar });
  await eventually(() => expect(chat.argModel).toMatchObject({ targetName: "新名", targetAvatar: avatar }));
});

test("a chat that is deleted on another phone, or goes with the other side's account, is closed; what follows has its time", async () => {
  const deleted = await open();
  const chat = { channel: recruiter.hxUname, type: "chat", delete_roam: true };
  await anotherPhone(backend, own.id, 1)("DELETE", `/message/messageChatSession/${own.hxUname}`, chat);
  await eventually(() => expect([deleted.page.isOpen, VelmoraToast.text]).toEqual([false, "该会话已删除"]));

  const left = await open();
  await left.sendTextMessage("在吗");
  const { msgTimestamp } = left.history.list.rows[0]!;
  // A chat that never was deleted has no time above its first row; the one begun after a deletion
  // shows that row's own time.
  expect([deleted, left].map(({ history }) => history.timeAbove(0))).toEqual([null, msgTimestamp]);
  drafts.set(recruiter.id, "周六可以面试吗");
  await cancelAccount(backend, accountOf(backend, recruiter.phone));
  backend.store.commit();
  // Longer than the message for a plain deletion, because a draft was there and the user has to
  // learn that it wasn't sent.
  const told = "对方账号已不存在，会话已删除，您输入的内容未发送";
  await eventually(() => expect([left.page.isOpen, VelmoraToast.text]).toEqual([false, told]));
});

test("what has not gone out when its chat is deleted stays unsaid, and is there to be sent anew", async () => {
  const chat = await open();
  // The first attempt fails without arriving, so the message is still waiting when the chat is
  // deleted.
  answerOnce(SEND, () => Promise.reject(new TypeError("offline")));
  const sent = chat.sendTextMessage("一");
  await settled();
  await granted(MessageApi.messageDel(recruiter.hxUname));
  // Trying again must end here: a further attempt would begin the deleted chat anew.
  expect(await sent).toBe(false);
  // The chat opened after the deletion has no text at all, not even a greeting, and the unsent
  // words are back in the input.
  expect([await kept(await open()), drafts.get(recruiter.id)]).toEqual([[], "一"]);
});

test("a chat that can't be opened can be tried again", async () => {
  const { fetch } = transport;
  transport.fetch = (request) =>
    request.url.includes("isFirstChat") ? Promise.reject(new TypeError()) : fetch(request);
  const chat = begin();
  await eventually(() => expect(chat.opening.state).toBe("failed"));
  transport.fetch = fetch;
  // The same controller tries again, so a failed opening must leave nothing behind that blocks the
  // next one.
  await chat.opening.load();
  expect(chat.opening.state).toBe("ready");
});

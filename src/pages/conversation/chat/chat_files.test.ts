/*
 * Drives the real chat page against a test backend to check what becomes of pictures, recordings
 * and a resume between being chosen and being taken by the server. Before each test a fresh app is
 * started, signed in, and a chat opened; `chat` then holds the controller of that page, and `open`
 * replaces it. The tests hold, refuse or lose single answers, where "/im/" is the upload of a file
 * and "/message/messageChatDetail" the message posted after it. They then compare the rows on
 * screen with the server's own history.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { signOut } from "@/actions/sign_out";
import { drafts } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import { text } from "@/core/record";
import { ChatArgModel } from "@/model/chat_arg_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { ResumeUploadController } from "@/pages/job_hunter/resume/files/resume_upload_controller";
import { imClient } from "@/platform/im/im_client";
import { Reconnected } from "@/platform/im/im_events";
import { transport } from "@/platform/network/transport";
import { keptFiles } from "@/platform/storage/kept_files";
import { preferences } from "@/platform/storage/preferences";
import { AppNavigator } from "@/routes/app_navigator";
import {
  anotherPhone,
  answerOnce,
  choose,
  goOnline,
  holdAnswer,
  loseAnswer,
  reach,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { openSession } from "../../../../backend/account/accounts.ts";
import { ChatSendController } from "./chat_send_controller";

// Vitest hoists this above the imports, so the resume upload gets this file instead of a picker.
vi.mock("@/platform/media/media", () => ({
  pickFile: async () => new File(["resume"], "简历.pdf", { type: "application/pdf" }),
}));

let backend: TestBackend;
let chat: ChatSendController;

async function open() {
  const post = backend.world.market.posts.look()[0]!;
  const { id: targetUserId, hxUname: targetHxId } = backend.world.account.accounts.get(post.belonger)!;
  AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId, targetHxId, publishPostId: post.id }));
  chat = await reach(ChatSendController);
  await eventually(() => expect(chat.opening.state).toBe("ready"));
}

beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
  void navigator.reset("/jobhunter/home");
  await open();
});

const picture = new File(["picture"], "me.jpg", { type: "image/jpeg" });
const voice = { file: new File(["voice"], "voice.wav", { type: "audio/wav" }), seconds: 3 };
/**
 * What is still being sent sorts behind everything else, so during a transfer the last row is that
 * message.
 */
const shown = () => chat.history.list.rows.at(-1)!;
/**
 * Reads page 1 under the current session id, so the chat must have begun, and comparisons hold
 * while it fits on one page.
 */
const kept = async () => {
  const { records } = await granted(ChatApi.getMessageChatDetailHistory(String(chat.history.sessionId), 1));
  return records?.map(({ msgType }) => msgType) ?? [];
};

test("a picture is seen at once, and holds up nothing that is said meanwhile", async () => {
  const arrive = holdAnswer("/im/");
  const sent = chat.sendImageMessage(picture);
  await eventually(() => expect(shown()).toMatchObject({ msgType: "img", width: 300, height: 400 }));
  // Until the server answers, `msgId` is the phone's own key. `settle` then swaps in the server's
  // id, and `keyOf` leads back from it to this key.
  const { msgId, url } = shown();
  expect(chat.history.transferOf(shown())).not.toBeNull();
  // Would hang if texts waited for uploads: the upload is held until `arrive` is called below.
  await chat.sendTextMessage("这是我的作品");

  arrive();
  await sent;
  const row = chat.history.list.rows.find((message) => message.url === url)!; // still the phone's own file
  expect(chat.history.isSending(row)).toBe(false);
  expect(chat.history.keyOf(row)).toBe(msgId);
  expect((await kept()).slice(-2)).toEqual(["txt", "img"]);
});

test("a picture on its way is still there when the chat is left and opened again", async () => {
  const arrive = holdAnswer("/im/");
  const sent = chat.sendImageMessage(picture);
  await eventually(() => expect(shown().msgType).toBe("img"));
  // The held upload keeps the outbox in `busy`, so its history and transfer outlive the page.
  chat.page.close();
  await open();
  expect(chat.history.transferOf(shown())).not.toBeNull();
  arrive();
  await sent;
  expect(chat.history.isSending(shown())).toBe(false);
  expect(chat.history.list.rows.map(({ msgType }) => msgType)).toEqual(await kept());
});

test("a picture that was called off is gone", async () => {
  const before = await kept();
  const rows = chat.history.list.rows.length;

  const arrive = holdAnswer("/im/");
  const calledOff = chat.sendImageMessage(picture);
  await eventually(() => expect(chat.history.list.rows).toHaveLength(rows + 1));
  // Cancelled before the upload may finish: `uploaded` then returns null, and `sendFile` takes the
  // row away without posting or reporting an error.
  chat.history.transferOf(shown())!.cancel();
  arrive();
  await calledOff;
  expect(VelmoraToast.text).toBe("");
  expect(chat.history.list.rows).toHaveLength(rows);
  expect(await kept()).toEqual(before);
});

/** The mark of a message that could not be sent asks what becomes of it. */
const decide = (choice: "again" | "delete" | null, message = shown()) =>
  choose(() => chat.onItsWay.decide(message), choice);

test("a recording that failed stays, and is sent again as its mark is tapped, but never twice", async () => {
  const before = await kept();
  const recordings = () => chat.history.list.rows.filter(({ msgType }) => msgType === "audio");
  // Looks the row up on each call, because a change replaces the row's model.
  const again = () => decide("again", recordings()[0]);

  answerOnce("/im/", () => Response.json({ msg: "存储空间不足" }, { status: 507 }));
  await chat.sendAudioMessage(voice);
  expect(VelmoraToast.text).toBe("存储空间不足");

  // This time the upload succeeds and the post is refused. The draft now has the file's url, so
  // the next try posts without uploading again.
  answerOnce("/message/messageChatDetail", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await again();
  expect(chat.history.hasFailed(recordings()[0]!)).toBe(true);

  // The message goes out under the same key when it is repeated, so the server's history must gain
  // one "audio", not two.
  loseAnswer("/message/messageChatDetail");
  await again();
  // The second argument of `map` is `this` for `hasFailed`. Comparing the whole array also proves
  // that there is just one recording.
  expect(recordings().map(chat.history.hasFailed, chat.history)).toEqual([false]);
  expect(await kept()).toEqual([...before, "audio"]);
});

test("a recording that can't be sent stays where it was said when the chat is opened again, until the login ends", async () => {
  await chat.sendTextMessage("听一下");
  answerOnce("/im/", () => Response.json({ msg: "存储空间不足" }, { status: 507 }));
  await chat.sendAudioMessage(voice);
  await chat.sendTextMessage("听到了吗");
  // A recording has no text and is named by its kind.
  const said = () => chat.history.list.rows.slice(-3).map(({ msgType, text }) => text ?? msgType);
  expect(said()).toEqual(["听一下", "audio", "听到了吗"]);
  chat.page.close();
  await open();
  expect(said()).toEqual(["听一下", "audio", "听到了吗"]);
  const recording = () => chat.history.list.rows.at(-2)!;
  // The url is made anew from the kept bytes, which are read only after the row is shown.
  await eventually(() => expect(recording().url).toMatch(/^blob:/));
  expect(chat.history.hasFailed(recording())).toBe(true);

  // `sendNewFile` stored the bytes under this same key, so it tells whether signing out removed
  // them.
  const { key } = drafts.failed(chat.argModel.targetUserId)[0]!;
  await choose(signOut, true);
  expect(await keptFiles.get(key)).toBeNull();
});

test("a picture that is refused each time stays until its mark is told to delete it, and then nothing warns of it", async () => {
  const before = await kept();
  const { targetUserId, targetHxId } = chat.argModel;
  const block = `/message/messageChatBlock/${targetHxId}/${find(ProfileController).userInfo!.hxUname}/block`;
  await anotherPhone(backend, targetUserId!, 2)("PUT", block);
  await chat.sendImageMessage(picture);
  expect(VelmoraToast.text).toBe("对方已将您屏蔽，消息无法送达");
  chat.page.close();
  await open();
  // Null closes the question without a choice. Neither that nor another refusal may lose the
  // picture.
  for (const choice of [null, "again"] as const) {
    await decide(choice);
    expect([chat.history.hasFailed(shown()), drafts.isWaiting]).toEqual([true, true]);
  }
  await decide("delete");
  expect([shown().msgType, drafts.isWaiting]).toEqual([before.at(-1), false]);
  // Opening again shows that no draft is left from which `showFailed` could bring the row back.
  chat.page.close();
  await open();
  expect(chat.history.list.rows.map(({ msgType }) => msgType)).toEqual(before);
});

// `send` is a function because `chat` is not set yet when this table is built.
test.each([
  { what: "a picture", send: () => chat.sendImageMessage(picture), says: "图片未发出，请重新选择" },
  { what: "a recording", send: () => chat.sendAudioMessage(voice), says: "语音未发出，请重新录制" },
])("$what that the phone could not keep stands as not sent at the next start", async ({ send, says }) => {
  const before = await kept();
  answerOnce("/im/", () => Response.json({ msg: "存储空间不足" }, { status: 507 }));
  await send();
  chat.page.close();
  const stored = preferences.get("chatOutboxKey", text)!;
  preferences.set("chatOutboxKey", stored.replace(',"hasFailed":true', "")); // as if it had been on its way
  // With the failed mark and the bytes both gone, the next opening tries to send the file, finds
  // nothing to upload, and fails with the words for its kind.
  await keptFiles.keepOnly(() => false);

  await open();
  await eventually(() => expect([chat.history.hasFailed(shown()), VelmoraToast.text]).toEqual([true, says]));
  // Emptied so that the same words below can only come from the second try.
  VelmoraToast.show("");
  await decide("again");
  expect([chat.history.hasFailed(shown()), VelmoraToast.text]).toEqual([true, says]);
  await decide("delete");
  expect(chat.history.list.rows.map(({ msgType }) => msgType)).toEqual(before);
});

test("a picture waits for the line, and goes out once, also when the app ends before anybody knows whether it has arrived", async () => {
  const { fetch } = transport;
  let isDown = true;
  let hasArrived = false;
  // Plays three stages: uploads fail while the line is down, then the first posted message reaches
  // the server but its answer never comes, and later requests pass untouched.
  transport.fetch = async (request) => {
    if (isDown && request.method === "PUT") throw new TypeError("offline");
    const answer = await fetch(request);
    if (hasArrived || !request.url.endsWith("/message/messageChatDetail")) return answer;
    hasArrived = true;
    return new Promise(() => {});
  };
  void chat.sendImageMessage(picture);
  await eventually(() => expect(shown().msgType).toBe("img"));
  // Far shorter than the 2,000 ms between tries, so the picture is still waiting, and silently.
  await pause(100);
  expect([chat.history.isSending(shown()), VelmoraToast.text]).toEqual([true, ""]);

  isDown = false;
  // Ends the wait between tries early.
  imClient.events.fire(new Reconnected());
  await eventually(() => expect(hasArrived).toBe(true));
  const before = await kept();
  // Another window may not know yet where the storage has it.
  const stored = preferences.get("chatOutboxKey", text)!.replace(/,"url":"[^"]*"/, "");
  // The entry is read before the drafts are cleared and written back after, as a new run would
  // find it. Its key stays the same, which lets the server recognise the repeated message.
  drafts.clear();
  preferences.set("chatOutboxKey", stored);
  keptFiles.put(/own-[\d-]+/.exec(stored)![0], picture);
  const profile = find(ProfileController);
  // An outbox sends only while the token it was made with is current, so a new one stops the first
  // run.
  profile.token = openSession(backend, profile.userInfo!.userId!, 1); // nothing of the earlier run goes on
  await goOnline();
  await eventually(() => expect(preferences.get("chatOutboxKey", text)).toBeNull());
  expect([before!.at(-1), await kept()]).toEqual(["img", before]);
});

test("a picture that has arrived is there once, also when the phone learns of it after months", async () => {
  let stored = "";
  answerOnce("/message/messageChatDetail", async (pass) => {
    // Copied before the request goes on, while the draft still exists and already has its url.
    stored = preferences.get("chatOutboxKey", text)!;
    return pass();
  });
  await chat.sendImageMessage(picture);
  const before = await kept();
  chat.page.close();
  // Without its stored answers the server can't recognise the key, so the phone has to find the
  // message in the history.
  await backend.store.clear(backend.world.answers, "accountId", find(ProfileController).userInfo!.userId!);
  // Moves the moment it was said back by 90 × 86,400,000 = 7,776,000,000 ms, far beyond the day
  // after which nothing is sent by itself.
  const months = (_: string, at: string) => `"at":${Number(at) - 90 * 86_400_000}`;
  preferences.set("chatOutboxKey", stored.replace(/"at":(\d+)/, months));
  await open();
  await eventually(() => expect(drafts.isWaiting).toBe(false));
  expect([await kept(), chat.history.list.rows.map(({ msgType }) => msgType)]).toEqual([before, before]);
});

test("who has no resume as a file uploads one on the way, and it is sent", async () => {
  // `expect.fail` throws while no sheet is on top, which makes `eventually` look again.
  const sheet = () => eventually(() => (navigator.top?.kind === "sheet" ? navigator.top : expect.fail("no sheet")));
  const sent = chat.sendSendResumeInitiator();
  (await sheet()).close("upload");
  await (await reach(ResumeUploadController)).uploadFile.run();
  const [file] = await granted(ChatApi.getResumeFileList());
  (await sheet()).close(file);
  await sent;
  // Status "0" marks a request that is not answered yet.
  expect(shown().customExtsModel).toMatchObject({ resumeFileUrl: file!.url, customMsgStatus: "0" });
});

/*
 * Drives the chat's controllers against a backend that is started anew for each test. Each begins
 * as a recruiter at home; open() then goes through that user's single chats and leaves the first
 * fitting one in `chat`, which the helpers shown() and last() read. Tests act through the
 * controllers' tasks and look at the rows, the toast's text and whether a page is still open. Some
 * hold, replace or lose an answer to reach states that a quick backend would pass by.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { MapSearchModel } from "@/model/map_search_model_list";
import { ChatApi } from "@/net/apis/chat_api";
import { MessageApi } from "@/net/apis/message_api";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import {
  answerOnce,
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
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatController } from "./chat_controller";
import { ChatNearRecordController } from "./near_record/chat_near_record_controller";
import { ChatAddUsualMsgController } from "./phrases/chat_add_usualmsg_controller";
import { ChatManageUsualMsgController } from "./phrases/chat_manage_usualmsg_controller";
import { ChatSendLocationController } from "./send_location/chat_send_location_controller";

let backend: TestBackend;
let chat: ChatController;

/** The first of a sample recruiter's chats in which this is known. */
async function open(isWanted: (state: Record<string, unknown>) => boolean = () => true) {
  const { responseData } = await MessageApi.getMessageList(1);
  for (const row of responseData?.sessionList?.records ?? []) {
    if (row.chatType !== "singleChat") continue;
    const { targetUserId, targetUsername: targetHxId, positionId: publishPostId, resumeId } = row;
    AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId, targetHxId, publishPostId, resumeId }));
    chat = await reach(ChatController);
    // The status is loaded apart from the page; judged any earlier, a chat that fits could be
    // passed over.
    await eventually(() => expect(chat.send.status.state).toBe("ready"));
    if (isWanted({ ...chat.send.sessionStatusModel })) return;
    chat.page.close();
  }
  throw new Error("There is no such chat");
}

beforeEach(async () => {
  // The toast's text outlives a test, so one left over could satisfy the next test's check.
  VelmoraToast.text = "";
  backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
  void navigator.reset("/jobhunter/home");
});

/**
 * Functions, because `chat` is assigned anew by open() and again inside some tests.
 */
const shown = () => chat.send.history.list.rows;
const last = () => shown().at(-1)?.customEvent;

test("an emoji is deleted as a whole, and so is any other character", async () => {
  await open();
  // "你好[微笑]" ends in "]" and its last "[" is at 2, so slice(0, 2) leaves "你好". "a]" has no "[":
  // the index is -1, and slice(0, -1) drops just the last character. The family is several code
  // points, yet one segment.
  for (const [text, rest] of [
    ["你好[微笑]", "你好"],
    ["好[星期一]", "好"],
    ["a]", "a"],
    ["好👨‍👩‍👧", "好"],
    ["", ""],
  ]) {
    chat.inputText = text!;
    chat.deleteCustomEmoji();
    expect(chat.inputText).toBe(rest);
  }
});

describe("numbers are exchanged", () => {
  test("once the user has confirmed it", async () => {
    await open(({ exchangeWechatStatus }) => exchangeWechatStatus === 0);
    // Null stands for a question that is dismissed, true for one that is confirmed; the first run
    // must therefore add no row.
    const ask = vi.spyOn(VelmoraDialog, "showNormalAlert").mockResolvedValueOnce(null).mockResolvedValueOnce(true);
    const before = shown().length;
    await chat.exchange.run("wechat");
    expect(shown()).toHaveLength(before);
    await chat.exchange.run("wechat");
    expect([last(), ask.mock.calls.length]).toEqual([Event.exchangeWechatInitiator, 2]);
  });

  test("also when they are asked for while a first chat opens", async () => {
    await signIn(backend, "13900000001");
    const post = backend.world.market.posts.look()[0]!;
    const { id: targetUserId, hxUname: targetHxId } = backend.world.account.accounts.get(post.belonger)!;
    // While this answer is held the chat has not opened, and the exchange waits for that before it
    // reads the status.
    const release = holdAnswer("isFirstChat");
    AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId, targetHxId, publishPostId: post.id }));
    chat = await reach(ChatController);
    vi.spyOn(VelmoraDialog, "showNormalAlert").mockResolvedValueOnce(true);
    // Not awaited here: it can end only after release().
    const asked = chat.exchange.run("phone");
    await settled();
    release();
    await asked;
    expect(last()).toBe(Event.exchangePhoneInitiator);
  });

  test("once; after that the card comes again, for the user alone", async () => {
    // At 2 the numbers are already exchanged, so the task shows the card again without asking.
    await open(({ exchangePhoneStatus }) => exchangePhoneStatus === 2);
    const kept = () => ChatApi.getMessageChatDetailHistory(String(chat.send.history.sessionId), 1);
    const before = await kept();
    const count = shown().length;
    for (let tap = 0; tap < 2; tap++) await chat.exchange.run("phone");
    // The card has to look like one from the other side, hence not the user's own.
    const isCardLast = () => last() === Event.exchangePhoneAgree && !chat.send.isMine(shown().at(-1)!);
    expect([isCardLast(), shown().length]).toEqual([true, count + 1]);
    // The history from the API is unchanged although the chat shows one row more.
    expect(await kept()).toEqual(before);

    const { argModel } = chat.send;
    chat.page.close();
    AppNavigator.toChatDetailPage(argModel);
    chat = await reach(ChatController);
    await eventually(() => expect(shown().length).toBe(count + 1));
    expect(isCardLast()).toBe(true);
  });
});

test("phrases are kept, changed and deleted, and the chat offers what is left", async () => {
  await open();
  const phrases = () => chat.phrases.rows.map(({ content }) => content);
  await eventually(() => expect(chat.phrases.state).toBe("ready"));
  const before = phrases();

  const editor = openLogic(ChatAddUsualMsgController, { msg: null });
  await editor.finishEidtUsualMsg.run();
  expect([VelmoraToast.text, editor.page.isOpen]).toEqual(["请输入常用语", true]);
  editor.text = "请问什么时候方便？";
  answerOnce("/usualMsg/add", () => Response.json({ code: 500, msg: "稍后再试" }));
  await editor.finishEidtUsualMsg.run();
  expect([VelmoraToast.text, editor.page.isOpen]).toEqual(["稍后再试", true]);
  // After the lost answer the same text is sent again; the list below must hold it once, not
  // twice.
  loseAnswer("/usualMsg/add");
  await editor.finishEidtUsualMsg.run();
  await editor.finishEidtUsualMsg.run();
  expect(editor.page.isOpen).toBe(false);
  await eventually(() => expect(phrases()).toEqual([...before, "请问什么时候方便？"]));

  const manager = openLogic(ChatManageUsualMsgController);
  const change = openLogic(ChatAddUsualMsgController, { msg: chat.phrases.rows.at(-1)!.toJson() });
  await settled();
  change.text += "谢谢";
  await change.finishEidtUsualMsg.run();
  await eventually(() => expect(phrases().at(-1)).toBe("请问什么时候方便？谢谢"));
  await manager.deleteChatUsualMsg.run(chat.phrases.rows.at(-1)!);
  expect(phrases()).toEqual(before);
});

test("a place of work is one of the company's, or one that is found; a new search begins with the company's", async () => {
  await open();
  const picker = openLogic(ChatSendLocationController);
  const { places, companyLocationList } = picker;
  await companyLocationList.refresh();
  picker.sendLocation();
  expect(VelmoraToast.text).toBe("请选择地址");

  // Focus on the search selects the company's first place; a search result then replaces it, and
  // the next focus drops that result again.
  places.onFocusChange(true);
  expect(picker.selectedLocation).toBe(companyLocationList.rows[0]);
  places.mapSearch("广场");
  await eventually(() => expect(places.results.state).toBe("ready"));
  const [found] = places.results.rows;
  places.pick(found!);
  // A found place carries its position as one string, longitude before latitude.
  expect(`${picker.selectedLocation?.lon},${picker.selectedLocation?.lat}`).toBe(found!.location);
  expect(picker.picked).toBe(picker.selectedLocation);
  places.onFocusChange(true);
  expect([picker.picked, picker.selectedLocation]).toEqual([null, companyLocationList.rows[0]]);

  picker.select(companyLocationList.rows[0]!.with({ lat: "" }));
  picker.sendLocation();
  expect([VelmoraToast.text, picker.page.isOpen]).toEqual(["请选择正确地址", true]);
});

test("of a street that is found the pin shows the door", async () => {
  await open();
  const picker = openLogic(ChatSendLocationController);
  const { places } = picker;
  const street = { id: "S1", name: "锦山镇", typecode: "190106" };
  const around = (location: string) =>
    answerOnce("/job/map/around", () => Response.json({ code: 200, data: [{ ...street, location, distance: "0" }] }));
  around("117.3,39.9");
  places.pick(new MapSearchModel({ ...street, location: "117.3,39.9" }));
  // The first lookup must be over before the next answer is set up, or it could take the answer
  // meant for the camera's move.
  await eventually(() => expect(places.nearby.isRefreshing).toBe(false));
  around("117.31,39.91");
  // The same street comes back at 117.31,39.91, and the selection has to move there from 39.9
  // while keeping its name.
  places.onCameraSettled({ latitude: 39.91, longitude: 117.31, zoom: 14 });
  await eventually(() => expect(picker.selectedLocation).toMatchObject({ mapDetails: "锦山镇", lat: "39.91" }));
  picker.sendLocation();
  expect(await picker.page.result).toBe(picker.picked);
});

test("the record of a chat holds its texts alone, the newest last", async () => {
  await open();
  const { history } = openLogic(ChatNearRecordController);
  await history.list.refresh();
  const { rows } = history.list;
  // An empty record would give an empty set and fail here, so at least one text is proven too.
  expect(new Set(rows.map(({ msgType }) => msgType))).toEqual(new Set(["txt"]));
  // The chat itself may end in a card, so its newest text is searched from the end.
  expect(rows.at(-1)!.text).toBe(shown().findLast(({ msgType }) => msgType === "txt")!.text);
});

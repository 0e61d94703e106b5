/*
 * Drives the chat's input in a real browser, from the keys and touches to the messages that come
 * out. Before each test the transport is replaced by one that keeps the text of sent messages in
 * said, and a chat page is opened; the tests then read the field on the page and the controllers
 * behind it, which find gives them. Text is inserted or composed through the browser's debugging
 * protocol, as an input method would do it. A lower viewport stands for the phone's keyboard.
 */
import { beforeAll, beforeEach, describe, expect, onTestFinished, test } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { drafts } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { takeFiles } from "@/core/given_files";
import { find, navigator, put } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { voiceRecorder } from "@/platform/audio/voice_recorder";
import { device } from "@/platform/device/device";
import { keyboard } from "@/platform/device/keyboard";
import { transport } from "@/platform/network/transport";
import { NO_PICTURE } from "@/shared/uploads";
import { eventually } from "@/testing/eventually";
import { frame, openPage, type Point, touch } from "@/testing/phone";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatController } from "../chat_controller";
import { ChatSendController } from "../chat_send_controller";
import { ChatViewBinding } from "../chat_view";
import { ChatKeyboardType } from "./panel_room";

let said: string[];

beforeEach(async () => {
  said = [];
  // One test below sets this to true, so it is put back before each page opens.
  device.hasMouse = false;
  drafts.clear();
  transport.fetch = async (request) => {
    // Requests to other addresses share one answer and leave said as it was.
    if (!request.url.endsWith("/messageChatDetail")) return Response.json({ code: 200, data: { isFirstChat: false } });
    const { body } = await request.json();
    said.push(body.msg);
    // said has just grown by one, so the ids run "1", "2" and on, without a double in a test.
    return Response.json({ code: 200, data: { hxMsgId: String(said.length) } });
  };
  put(new ProfileController());
  await openPage(ChatViewBinding, { arg: new ChatArgModel({ targetUserId: 7, publishPostId: 1 }) });
});

const line = () => page.getByLabelText("新消息");
const field = () => line().element() as HTMLInputElement;
/**
 * Emoji are spelt out here, while the field holds one character for each: 你好[微笑]！ is 7 characters
 * here and 4 there.
 */
const typed = () => find(ChatController).inputText;
const insert = (text: string) => cdp().send("Input.insertText", { text });
/**
 * The text stays underway, as before a word is chosen from an input method, with the cursor at its
 * end.
 */
const compose = (text: string) =>
  cdp().send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: text.length });

test("an emoji is one character of the line, whichever way it comes, and its name elsewhere", async () => {
  await line().click();
  await insert("你好[微笑]！");
  expect([[...field().value].length, typed()]).toEqual([4, "你好[微笑]！"]);
  // The cursor stands behind ！, so one step to the left brings it behind the emoji, and one
  // Backspace must take the whole name.
  await userEvent.keyboard("{ArrowLeft}{Backspace}");
  expect(typed()).toBe("你好！");
  // Here the brackets are there first and the name is typed between them. It still becomes one
  // character, and the cursor ends behind it: 你, 好 and the emoji make 3.
  await insert("[]");
  await userEvent.keyboard("{ArrowLeft}");
  await insert("点赞");
  expect([typed(), field().selectionStart]).toEqual(["你好[点赞]！", 3]);
});

test("a copied emoji is its name", async () => {
  await line().click();
  await insert("好[微笑][点赞]");
  // Counted in the field's characters: 好 lies from 0 to 1, the first emoji from 1 to 2.
  field().setSelectionRange(1, 2);
  await userEvent.keyboard("{Control>}x{/Control}");
  expect(typed()).toBe("好[点赞]");
  await userEvent.keyboard("{End}{Control>}vv{/Control}");
  // 好 and three emoji put the cursor at 4.
  expect([typed(), field().selectionStart]).toEqual(["好[点赞][微笑][微笑]", 4]);
});

test("what is still being composed is sent along, and the next message can be typed at once", async () => {
  await line().click();
  await compose("ni hao");
  await page.getByText("发送", { exact: true }).click();
  // Read without waiting for the server: the line is empty and has the focus as soon as the click
  // is done.
  expect([typed(), field().value, document.activeElement]).toEqual(["", "", field()]);
  await insert("第二句");
  await userEvent.keyboard("{Enter}");
  // Typed right after Enter, this must neither be lost nor go out with the message before it.
  await insert("第三句");
  await eventually(() => expect(said).toEqual(["ni hao", "第二句"]));
  expect([typed(), document.activeElement]).toEqual(["第三句", field()]);
});

test("the phrases, opened by a key, leave the focus where it was", async () => {
  (page.getByRole("button", { name: "常用语" }).element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter}");
  // While the phrases are open the button is called 键盘, so it is looked up by that name.
  expect(document.activeElement).toBe(page.getByRole("button", { name: "键盘" }).element());
  await userEvent.keyboard("{Enter}");
  expect(document.activeElement).toBe(field());
});

test("keyboard and panels take each other's place, and the line stands still", async () => {
  keyboard.follow();
  // A click by script is done when it returns, so that press can measure the line before the
  // window changes.
  const tap = (name: string) => (page.getByRole("button", { name, exact: true }).element() as HTMLElement).click();
  const bottom = () => Math.round(field().getBoundingClientRect().bottom);
  const atRest = bottom();
  await tap("表情");
  // No keyboard has been seen yet, so the panel has its own height.
  await eventually(() => expect(atRest - bottom()).toBe(216));

  field().focus(); // the keyboard is on its way
  // PanelRoom keeps the panel's place while the keyboard is awaited; otherwise the line would drop
  // and rise again.
  expect(atRest - bottom()).toBe(216);
  await page.viewport(375, 812 - 300);
  await eventually(() => expect(atRest - bottom()).toBe(300));

  // The line is measured after the tap, after the resize and a frame later. One single entry at
  // the end proves that it didn't jump on the way either. The panels now take the keyboard's
  // height: for 更多 the larger of 210 and 300 is 300.
  const places = new Set<number>();
  const press = async (name: string, screen: number) => {
    tap(name);
    places.add(bottom());
    await page.viewport(375, screen);
    places.add(bottom());
    await frame();
    places.add(bottom());
  };
  await press("更多", 812);
  await press("常用语", 812);
  await press("键盘", 812 - 300);
  await press("表情", 812);
  expect([...places]).toEqual([atRest - 300]);

  navigator.back();
  await eventually(() => expect(bottom()).toBe(atRest));
  // Going back has closed the panel, not the chat.
  expect(navigator.layers).toHaveLength(2);
});

test("in a window that is halved while somebody writes, a panel opens and ends where the window does", async () => {
  keyboard.follow();
  // The other tests count on a height of 812, so it is restored even if this one fails.
  onTestFinished(() => page.viewport(375, 812));
  await line().click();
  await page.viewport(375, 400);
  await page.getByRole("button", { name: "常用语" }).click();
  const bottom = (name: string) => page.getByRole("button", { name }).element().getBoundingClientRect().bottom;
  // The panel's lowest button must touch the window's edge, not lie below it.
  await eventually(() => expect(Math.round(bottom("管理"))).toBe(400));
  expect(field().getBoundingClientRect().top).toBeGreaterThan(bottom("换电话"));
});

test("at a computer Shift+Enter begins a new line, Enter sends, and the keyboard's button closes the phrases", async () => {
  device.hasMouse = true;
  // Opened anew, now that hasMouse is set. The chat from beforeEach may still be in the document,
  // which is why the lookups below take the last match.
  await openPage(ChatViewBinding, { arg: new ChatArgModel({ targetUserId: 8, publishPostId: 1 }) });
  const last = () => page.getByLabelText("新消息").last();
  const height = () => last().element().clientHeight;
  await last().click();
  const before = height();
  await insert("您好，");
  await userEvent.keyboard("{Shift>}{Enter}{/Shift}");
  await insert("明天有空吗？");
  // The new line has made the field higher, and nothing has been sent yet.
  expect([said, height() > before]).toEqual([[], true]);
  await userEvent.keyboard("{Enter}");
  await eventually(() => expect([said, height()]).toEqual([["您好，\n明天有空吗？"], before]));

  const button = (name: string) => page.getByRole("button", { name, exact: true }).last();
  await button("常用语").click();
  await button("键盘").click();
  await eventually(() => expect(button("常用语").query()).not.toBeNull());
});

describe("files from a computer", () => {
  beforeAll(takeFiles);

  // The width tells the test pictures apart, as each is made with its own.
  const rows = () => find(ChatSendController).history.list.rows.map(({ msgType, width }) => [msgType, width]);
  const picture = async (width: number) => {
    const canvas = new OffscreenCanvas(width, 10);
    // The canvas needs a context before it can become a blob; nothing has to be drawn.
    canvas.getContext("2d");
    return new File([await canvas.convertToBlob()], "shot.png", { type: "image/png" });
  };
  const holding = (files: File[], text?: string) => {
    const data = new DataTransfer();
    for (const file of files) data.items.add(file);
    if (text) data.setData("text/plain", text);
    return data;
  };
  /** Whether the browser is kept from what it does with it by itself. */
  const drop = (on: Element, dataTransfer: DataTransfer) =>
    ["dragover", "drop"].map(
      (type) => !on.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true })),
    );
  const paste = (clipboardData: DataTransfer) =>
    document.activeElement!.dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true }));
  const phone = () => document.getElementById("phone")!;
  // Looked up within the dialog, because the input has a 发送 of its own.
  const confirm = () => page.getByRole("dialog").getByRole("button", { name: "发送" }).last().click();

  test("pictures that are dropped on a chat or pasted there are sent, in their order; nothing else is", async () => {
    expect(drop(field(), holding([await picture(30), new File(["%PDF"], "cv.pdf"), await picture(20)]))).toEqual([
      true,
      true,
    ]);
    await confirm();
    // The widths show that the order was kept and that the PDF between the two was left out.
    await eventually(() =>
      expect(rows()).toEqual([
        ["img", 30],
        ["img", 20],
      ]),
    );
    expect(VelmoraToast.text).toBe(NO_PICTURE);
    // A clipboard that has text beside its picture counts as text, so of these two pastes only the
    // one of width 50 is sent.
    paste(holding([await picture(40)], "from Excel"));
    paste(holding([await picture(50)]));
    await confirm();
    await eventually(() => expect(rows().slice(2)).toEqual([["img", 50]]));
  });

  test("elsewhere nothing happens, and a text is dropped as the browser does it", async () => {
    const before = rows(); // on a slow machine the last test's pictures may still be on their way
    // Though nothing is sent, the browser must be stopped here too, or it would open the file in
    // place of the app.
    expect(drop(document.body, holding([await picture(30)]))).toEqual([true, true]);
    expect(drop(phone(), holding([], "https://example.com"))).toEqual([true, true]);
    // Text over the field is the one case left to the browser, which inserts it.
    expect(drop(field(), holding([], "您好"))).toEqual([false, false]);
    // With a dialog above the chat, a picture is no longer taken.
    void navigator.openDialog("");
    expect(drop(phone(), holding([await picture(30)]))).toEqual([true, true]);
    await frame();
    expect(rows()).toEqual(before);
  });
});

describe("hold to talk", () => {
  const chat = () => find(ChatSendController).history.list.rows.map(({ msgType, duration }) => [msgType, duration]);
  // Presses 30 pixels inside the button, waits until the recorder has passed the given seconds,
  // and only then slides to the point where the touch ends.
  const hold = async (seconds: number, to: Point, end: "touchEnd" | "touchCancel" = "touchEnd") => {
    const button = page.getByRole("button", { name: "按住说话" }).element().getBoundingClientRect();
    await touch("touchStart", [[button.x + 30, button.y + 30]]);
    await eventually(() => expect(voiceRecorder.seconds).toBeGreaterThan(seconds));
    await touch("touchMove", [to]);
    await touch(end, []);
  };

  // The voice button stands in the panel of ChatKeyboardType.add, so that is opened first. The
  // unfinished text is there to show that talking leaves it alone.
  beforeEach(async () => {
    find(ChatController).inputText = "还没写完";
    find(ChatController).toggle(ChatKeyboardType.add);
    await page.getByRole("button", { name: "语音", exact: true }).click();
  });

  test("letting go sends what was said, and leaves what was typed", async () => {
    const before = Date.now();
    await hold(2, [200, 700]);
    await eventually(() => expect(chat()).toEqual([["audio", expect.any(Number)]]));
    const [[, duration]] = chat() as [[string, number]];
    expect(duration).toBeGreaterThanOrEqual(2);
    expect(duration).toBeLessThan((Date.now() - before) / 1000); // a busy machine lets go late
    expect(typed()).toBe("还没写完");
  });

  test("a key begins with one press, held down or not, and sends with the next", async () => {
    const before = chat().length;
    (page.getByRole("button", { name: "按住说话" }).element() as HTMLElement).focus();
    // Enter goes down three times and then up once. Neither the repeats nor the release may end
    // the recording.
    await userEvent.keyboard("{Enter>3/}");
    await eventually(() => expect(voiceRecorder.seconds).toBeGreaterThan(2));
    await userEvent.keyboard("{Enter}");
    await eventually(() => expect(chat().length).toBeGreaterThan(before));
  });

  test("what a key has begun ends with its panel", async () => {
    (page.getByRole("button", { name: "按住说话" }).element() as HTMLElement).focus();
    await userEvent.keyboard("{Enter}");
    await eventually(() => expect(voiceRecorder.seconds).toBeGreaterThan(0));
    // No second press comes, so it is the closing of the panel that must stop the recorder.
    find(ChatController).hideAllKeyBoard();
    await eventually(() => expect(voiceRecorder.seconds).toBe(0));
  });

  // Each case differs in one thing from a hold that sends: its length, the point where it ends (60
  // from the left in place of 200), or the kind of ending. Only the short one is told to the user.
  test.each([
    ["too early", 0.3, [200, 700], "touchEnd", "录制时间太短"],
    ["at the left", 2, [60, 700], "touchEnd", ""],
    ["because the phone has taken over", 2, [200, 700], "touchCancel", ""],
  ] as const)("nothing is sent when it ends %s", async (_, seconds, to, end, word) => {
    // A word left from an earlier test would otherwise pass for this one's.
    VelmoraToast.text = "";
    await hold(seconds, [...to], end);
    await eventually(() => expect([voiceRecorder.seconds, VelmoraToast.text]).toEqual([0, word]));
    expect(chat()).toEqual([]);
  });
});

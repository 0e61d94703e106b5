/*
 * Tests the chat settings against the test backend: the three switches, changes made from another
 * phone, and deleting the chat. Each test signs in as a job seeker and opens the logic for the
 * first single chat of the message list, with the arguments the page would get. Results are
 * checked in the logic and also by asking the server again.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { MessageApi } from "@/net/apis/message_api";
import { answerOnce, goOnline, missAnswer, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatSetLogic } from "./chat_set_logic";

let backend: TestBackend;
let logic: ChatSetLogic;

/**
 * Asks the server anew on each call, so a deleted chat is really gone from its list.
 */
const chats = async () => (await MessageApi.getMessageList(1)).responseData?.sessionList?.records ?? [];

beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13903160001");
  // Home has to lie beneath the settings, as deleting the chat goes back to it.
  void navigator.reset("/jobhunter/home");
  const chat = (await chats()).find(({ chatType }) => chatType === "singleChat")!;
  const { id: chatSessionId, targetUserId, targetUsername: targetHxId } = chat;
  logic = openLogic(ChatSetLogic, { data: new ChatArgModel({ chatSessionId, targetUserId, targetHxId }) });
});

test("nothing is switched before it is known what is on", async () => {
  // With the first load failed, the options are unknown and the switch must do nothing; that all
  // three are off after the second load shows that nothing was sent.
  answerOnce("/optionStatus/", () => Promise.reject(new TypeError("offline")));
  await logic.options.load();
  await logic.setChatBlock.run();
  expect(logic.options.value).toBeNull();
  await logic.options.load();
  expect(logic.options.value).toMatchObject({ topStatus: false, blockStatus: false, inappropriateStatus: false });
});

test.each([
  ["topStatus", "setTopStatus", "/messageChatSession/"],
  ["blockStatus", "setChatBlock", "/messageChatBlock/"],
  ["inappropriateStatus", "setInappropriateStatus", "/doInappropriate"],
] as const)("%s goes on and off as the server has it", async (option, action, address) => {
  await logic.options.load();
  // On first, then off. Each time the logic's own value is checked, then the one loaded afresh,
  // which shows that both agree.
  for (const isOn of [true, false]) {
    missAnswer(address);
    await logic[action].run();
    expect(logic.options.value?.[option]).toBe(isOn);
    await logic.options.load();
    expect(logic.options.value?.[option]).toBe(isOn);
  }
  // A refused switch keeps its old value, here off after the loop, and the server's message
  // appears as a toast.
  answerOnce(address, () => Response.json({ code: 500, msg: "稍后再试" }));
  await logic[action].run();
  expect([logic.options.value?.[option], VelmoraToast.text]).toEqual([false, "稍后再试"]);
});

test("what another phone switches shows here", async () => {
  const { hxUname } = find(ProfileController).userInfo!;
  // The changes below are sent directly through MessageApi, so the logic can learn of them only by
  // events, and these need the connection.
  await goOnline();
  await logic.options.load();
  const { chatSessionId, targetHxId } = logic.model;
  await MessageApi.messageTop(chatSessionId!, 1);
  await eventually(() => expect(logic.options.value?.topStatus).toBe(true));
  await MessageApi.setChatBlock(hxUname!, targetHxId!, "block");
  await eventually(() => expect(logic.options.value?.blockStatus).toBe(true));
});

test("only who agrees deletes the chat, and is then back at home", async () => {
  // The first question is answered with no: the chat stays listed and the page open. The second is
  // answered with yes, and both go.
  const ask = vi.spyOn(VelmoraDialog, "showAlert").mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  const isListed = async () => (await chats()).some(({ id }) => id === logic.model.chatSessionId);
  await logic.messageDel.run();
  expect([await isListed(), logic.page.isOpen]).toEqual([true, true]);
  await logic.messageDel.run();
  expect(ask).toHaveBeenCalledTimes(2);
  expect(await isListed()).toBe(false);
  await eventually(() => expect(navigator.top?.name).toBe("/jobhunter/home"));
});

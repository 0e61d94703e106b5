import { expect, test, vi } from "vitest";
import { StorageManager } from "@/common/storage";
import { navigator } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { AppNavigator } from "@/routes/app_navigator";
import { reach, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { ChatSendController } from "./chat_send_controller";

vi.mock("@/core/pause", () => ({ pause: async () => {} }));

test("who has greeted somebody is offered notices back at home, not over what they type next", async () => {
  vi.stubGlobal("Notification", { permission: "default" });
  Object.assign(phoneNotices, { isPossible: true });
  const backend = startApp();
  await signIn(backend);
  void navigator.reset("/jobhunter/home");
  const { id: publishPostId, belonger: targetUserId } = backend.world.market.posts.look()[0]!;
  const { hxUname: targetHxId } = backend.world.account.accounts.get(targetUserId)!;
  AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId, targetHxId, publishPostId }));
  const chat = await reach(ChatSendController);
  await eventually(() => expect(chat.opening.state).toBe("ready"));
  await settled();
  expect(navigator.top).toBe(chat.page);
  expect(StorageManager.areNoticesDue()).toBe(true); // also for the next start
  navigator.back();
  await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
  expect(StorageManager.areNoticesDue()).toBe(false);
});

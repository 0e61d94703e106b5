/*
 * Checks when a job seeker who greets a recruiter is offered notices. Both tests start from
 * greet(), which opens a first chat and ends with the offer still due and the chat on top. What
 * follows going back then differs: at home a sheet appears and the offer is used up, while a
 * loading layer and a new token keep it due.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { AppNavigator } from "@/routes/app_navigator";
import { reach, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { ChatSendController } from "./chat_send_controller";

// The pause still gives way to other work but takes no noticeable time, so the tests need no fake
// clock.
vi.mock("@/core/pause", () => ({ pause: () => new Promise((done) => setTimeout(done)) }));

beforeEach(() => {
  // "default" means that the user has neither allowed nor refused notices, so there is still
  // something to ask.
  vi.stubGlobal("Notification", { permission: "default" });
  Object.assign(phoneNotices, { isPossible: true });
});

/** A job seeker who has just greeted a recruiter. */
async function greet() {
  const backend = startApp();
  await signIn(backend, "13803160002"); // who recruits, too
  void navigator.reset("/jobhunter/home");
  const me = find(ProfileController).userInfo!.userId;
  const post = backend.world.market.posts.look().find(({ belonger }) => belonger !== me)!;
  const { hxUname: targetHxId } = backend.world.account.accounts.get(post.belonger)!;
  AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId: post.belonger, targetHxId, publishPostId: post.id }));
  const chat = await reach(ChatSendController);
  await eventually(() => expect(chat.opening.state).toBe("ready"));
  await settled();
  expect(navigator.top).toBe(chat.page);
  expect(StorageManager.areNoticesDue()).toBe(true); // also for the next start
}

test("who has greeted somebody is offered notices back at home, not over what they type next", async () => {
  await greet();
  navigator.back();
  await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
  expect(StorageManager.areNoticesDue()).toBe(false);
});

test("nobody is offered them while their role changes, nor in the other one", async () => {
  await greet();
  // Shown on the bottom layer, this plays the role change; it is hidden only once the token is
  // another one, so the offer meets the new role.
  const hide = VelmoraLoading.show("", { page: navigator.layers[0] });
  navigator.back();
  await settled();
  find(ProfileController).token = "as a recruiter";
  await settled();
  hide();
  await settled();
  expect([navigator.top?.kind, StorageManager.areNoticesDue()]).toEqual(["page", true]);
});

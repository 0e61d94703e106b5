/*
 * Follows one draft and one picture through `drafts` and reads, at each stage, the title of the
 * question that a change of role and a sign-out would ask. The questions are answered with no, so
 * the same login and the same stored messages serve the next stage.
 */
import { expect, test, vi } from "vitest";
import { signOut } from "@/actions/sign_out";
import { find } from "@/core/navigator";
import { signIn, startApp } from "@/testing/app";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { drafts, type OnItsWay } from "./drafts";
import { ProfileController } from "./profile_controller";

const RECRUITER = 7;
const address = { from: "", to: [], targetUserIds: [`${RECRUITER}`], resumeId: null, publishPostId: null };
const picture: OnItsWay = { key: "own-1", address, file: { msgType: "img", msgTimestamp: 1 } };

test("before somebody signs out or changes their role, they read what becomes of what they have written", async () => {
  await signIn(startApp());
  drafts.clear();
  const profile = find(ProfileController);
  const ask = vi.spyOn(VelmoraDialog, "showNormalAlert").mockResolvedValue(false);
  const titleOf = async (deed: () => Promise<unknown>) => {
    // Without this, a deed that asks nothing would report the title of the question before it; now
    // it gives undefined.
    ask.mockClear();
    await deed();
    return ask.mock.lastCall?.[0].title;
  };
  const told = async () => [await titleOf(profile.switchIdentity), await titleOf(signOut)];

  drafts.set(RECRUITER, "周六可以");
  expect(await told()).toEqual(["", "草稿会丢失"]); // who comes back to this role finds it
  drafts.send(RECRUITER, picture);
  const waits = "未发出的消息，切回后再发送";
  expect(await told()).toEqual([waits, "未发出的消息和草稿会丢失"]);
  // A draft of white space alone counts as nothing typed, since `areBegun` trims it.
  drafts.set(RECRUITER, "\n");
  expect(await told()).toEqual([waits, "未发出的消息会丢失"]);
  drafts.end(picture, false); // it stays in its chat, and goes nowhere by itself
  expect(await told()).toEqual(["", "未发出的消息会丢失"]);
  drafts.end(picture, true);
  // Nothing is left to lose, so the sign-out goes through unasked. It has to come last, after the
  // change of role in `told`.
  expect(await told()).toEqual(["", undefined]);
  expect(profile.isLogin).toBe(false);
});

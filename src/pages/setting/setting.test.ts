/*
 * Tests the logic of the setting pages against a test backend, without drawing the views. Each
 * test signs in if it needs an account, opens a logic, runs its tasks and compares the logic's
 * state with what the backend saved or answers. Refusals are put in for a single request, so the
 * next try reaches the backend again.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { ChatApi } from "@/net/apis/chat_api";
import { MessageApi } from "@/net/apis/message_api";
import { PostApi } from "@/net/apis/post_api";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { permissions } from "@/platform/permissions/permissions";
import { answerOnce, holdAnswer, openLogic, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { consoleErrors } from "@/testing/console_errors";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { accountOf } from "../../../backend/testing.ts";
import { GreetingLogic } from "./greeting/greeting_logic";
import { NotificationLogic } from "./notifications/notification_logic";
import { PermissionSettingLogic } from "./permissions/permission_setting_logic";
import { BlockTalentLogic } from "./privacy/block_talent_logic";
import { PrivacyProtectionLogic } from "./privacy/privacy_protection_logic";

/**
 * Replaced before each test, so the helpers below read it when they are called and never keep an
 * account from an earlier one.
 */
let backend: TestBackend;

const SEEKER = "13903160001";
const RECRUITER = "13803160001";
const be = (role: RoleType) => signIn(backend, role === RoleType.Jobhunter ? SEEKER : RECRUITER, role);
const idOf = (phone: string) => accountOf(backend, phone).id;
/**
 * The refusal is in the body's code; the HTTP status stays 200. It is used up by one request.
 */
const refuseOnce = (address: string) => answerOnce(address, () => Response.json({ code: 500, msg: "稍后再试" }));

beforeEach(() => {
  backend = startApp();
});
afterEach(() => {
  vi.restoreAllMocks();
  // A task that leaves its loading sign up fails the test here.
  expect(VelmoraLoading.shown).toEqual([]);
  // Closes layer by layer until none is left, so the next test starts without open pages or
  // dialogs.
  while (navigator.top) navigator.top.close();
});

test.each([RoleType.Jobhunter, RoleType.Recruitment])("a first chat begins as it was chosen: %s", async (role) => {
  await be(role);
  // Asks the server what a first chat would open with, so the checks see what was saved and not
  // just what the page shows.
  const firstWords = async () => {
    const other = String(idOf(role === RoleType.Jobhunter ? RECRUITER : SEEKER));
    return (await ChatApi.isFirstChat(role === RoleType.Jobhunter ? "1" : "2", other, other)).responseData?.greetings;
  };
  const logic = openLogic(GreetingLogic);
  await logic.greetings.refresh();
  const [first, , third] = logic.greetings.rows;
  expect([logic.chosen, await firstWords()]).toEqual([first, first?.template]);

  // The refused save keeps the third greeting chosen on the page while the server still has the
  // first, so a plain second save is enough.
  logic.choose(third!);
  refuseOnce("/greeting/");
  await logic.save.run();
  expect([VelmoraToast.text, logic.chosen, await firstWords()]).toEqual(["稍后再试", third, first?.template]);
  await logic.save.run();
  expect([VelmoraToast.text, await firstWords()]).toEqual(["保存成功", third?.template]);
  // After a save the job seeker's page closes and the recruiter's stays open.
  expect(logic.page.isOpen).toBe(role === RoleType.Recruitment);

  // A newly opened page has to get the third greeting from the server. Turning greetings off and
  // saving then leaves no first words at all.
  const again = openLogic(GreetingLogic);
  await again.greetings.refresh();
  expect(again.text).toBe(third?.content);
  again.turn();
  await again.save.run();
  expect(await firstWords()).toBeNull();
});

test("without a greeting one is asked for, and nothing is sent", async () => {
  await be(RoleType.Recruitment);
  const logic = openLogic(GreetingLogic);
  // Must be in place before the refresh that uses it. Greetings are on, but with id 999 no
  // greeting is chosen, so the text falls back and the save asks for a choice.
  answerOnce("/greeting/", () => Response.json({ code: 200, data: { useGreetings: 1, greetingsId: 999 } }));
  await logic.greetings.refresh();
  await logic.save.run();
  expect([logic.text, VelmoraToast.text]).toEqual(["你好", "请选择打招呼语"]);
});

/** A phone that has notices. */
beforeEach(() => {
  // A top-level hook runs before each test in the file, also those above it.
  vi.spyOn(permissions, "onChanged").mockReturnValue(() => {});
  vi.stubGlobal("Notification", { permission: "default" });
  Object.assign(phoneNotices, { isPossible: true });
  // Vitest runs the returned function after the test. isPossible was assigned, not spied on, so
  // restoreAllMocks would not put it back.
  return () => void Object.assign(phoneNotices, { isPossible: false });
});

test("a recruiter's notifications move once the phone and the server have agreed", async () => {
  await be(RoleType.Recruitment);
  // A function, so that each check reads the account as it is then.
  const saved = () => accountOf(backend, RECRUITER).recruiter!.notifications;
  const status = vi.spyOn(permissions, "status").mockResolvedValue("refused for good");
  const explain = vi.spyOn(VelmoraDialog, "showPermissionNotification").mockReturnValue();
  const logic = openLogic(NotificationLogic);
  const [system, chat, , seen] = logic.kind.rows;

  // A reply without data has to end in the failed state, not in switches that are all off.
  answerOnce("/notificationAndReminder/", () => Response.json({ code: 200, data: null }));
  await logic.switches.load();
  expect(logic.switches.state).toBe("failed");
  expect(consoleErrors()).toEqual(["The reply holds no switches"]);
  const release = holdAnswer("/notificationAndReminder/");
  const loading = logic.switches.load();
  // Run while the answer is held back: the switches aren't known yet, so the tap must change
  // nothing, and chatNotify is still 1 afterwards.
  await logic.turn.run(chat!);
  release();
  await loading;
  // newMsgNotify shows 0 because the phone refuses notices, though the server has 1 saved, as the
  // next check shows.
  expect(logic.switches.value).toEqual({ newMsgNotify: 0, chatNotify: 1, recommendTalent: 1, seenMyTalent: 1 });

  await logic.turn.run(system!);
  expect([explain.mock.calls.length, saved().newMsgNotify]).toEqual([1, 1]);
  refuseOnce("/notificationAndReminder");
  // A refused change leaves both sides at 1.
  await logic.turn.run(chat!);
  expect([VelmoraToast.text, logic.switches.value?.chatNotify, saved().chatNotify]).toEqual(["稍后再试", 1, 1]);

  // With the phone's consent the system switch comes on, and seenMyTalent goes from 1 to 0; now
  // the page and the server hold the same.
  status.mockResolvedValue("granted");
  await logic.turn.run(system!);
  await logic.turn.run(seen!);
  expect(saved()).toEqual({ newMsgNotify: 1, chatNotify: 1, recommendTalent: 1, seenMyTalent: 0 });
  expect(logic.switches.value).toEqual(saved());
});

test("a job seeker is asked before a notification goes off, and sends that one alone", async () => {
  await be(RoleType.Jobhunter);
  const saved = () => accountOf(backend, SEEKER).jobSeeker!.notifications;
  const ask = vi.spyOn(VelmoraDialog, "showNormalAlert").mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  const logic = openLogic(NotificationLogic);
  await logic.switches.load();
  const [, chat] = logic.kind.rows;
  const after = [];
  // The first tap is answered no and leaves 1, the second yes and gives 0. The third turns it on
  // again without asking, hence two questions for three taps.
  for (let taps = 0; taps < 3; taps++) {
    await logic.turn.run(chat!);
    after.push(saved().chatNotify);
  }
  expect([after, ask.mock.calls.length]).toEqual([[1, 0, 1], 2]);
});

test("who hides is not seen, from that moment on", async () => {
  await be(RoleType.Recruitment);
  const logic = openLogic(PrivacyProtectionLogic);
  const [mine] = backend.world.market.posts.where("belonger", idOf(RECRUITER));
  // Looks at the recruiter's own post through the API, where online tells whether the recruiter is
  // seen.
  const isSeen = async () => (await PostApi.getPublishPost("", String(mine!.id))).responseData?.online;
  // Without the null check in turn this would send 1 and hide the recruiter, and the load below
  // would give true.
  await logic.turn.run(); // not known yet
  await logic.hidden.load();
  expect([logic.hidden.value, await isSeen()]).toEqual([false, true]);
  refuseOnce("/privacyProtectionBoss/");
  await logic.turn.run();
  expect([logic.hidden.value, VelmoraToast.text]).toEqual([false, "稍后再试"]);
  await logic.turn.run();
  expect([logic.hidden.value, await isSeen()]).toEqual([true, false]);
});

test("a talent who is let in again can write; one without a name at the message service is left alone", async () => {
  await be(RoleType.Recruitment);
  vi.spyOn(VelmoraDialog, "showAlert").mockResolvedValue(true);
  // Only watched, not replaced: the calls still reach the backend.
  const setBlock = vi.spyOn(MessageApi, "setChatBlock");
  const logic = openLogic(BlockTalentLogic);
  await logic.talents.refresh();
  const [talent] = logic.talents.rows;
  // The question is answered yes, yet without hxUserId no call goes out and the row stays.
  await logic.unBlock.run(talent!.with({ hxUserId: null }));
  expect([setBlock.mock.calls.length, logic.talents.rows.length]).toEqual([0, 1]);
  await logic.unBlock.run(talent!);
  expect([VelmoraToast.text, logic.talents.state]).toEqual(["解除拉黑成功", "empty"]);
  // The row was dropped locally; loading again shows that the server has let the talent in too.
  await logic.talents.refresh();
  expect(logic.talents.state).toBe("empty");
});

test("a permission is taken back only in the phone's settings; a refusal is explained", async () => {
  const answers: Record<string, "granted" | "refused"> = { location: "granted" };
  vi.spyOn(permissions, "status").mockImplementation(async (name) => answers[name] ?? "undecided");
  // Writes its answer into answers, so the load that follows a grant finds the camera granted.
  vi.spyOn(permissions, "request").mockImplementation(
    async (name) => (answers[name] = name === "camera" ? "granted" : "refused"),
  );
  vi.spyOn(permissions, "onChanged").mockReturnValue(() => {});
  const logic = openLogic(PermissionSettingLogic);
  await logic.granted.load();
  const [location, camera, , , microphone] = logic.items;
  // Three paths in turn: location is already granted and only gets the hint, camera is granted and
  // loaded again, microphone is refused and opens the dialog.
  for (const item of [location, camera, microphone]) await logic.turn.run(item!);
  await settled();
  expect([...logic.granted.value!]).toEqual(["location", "camera"]);
  expect(VelmoraToast.text).toBe(permissions.wayToSettings("location"));
  expect(navigator.top?.kind).toBe("dialog");
});

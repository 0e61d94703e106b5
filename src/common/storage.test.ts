/*
 * Runs the stored settings through a restart, unreadable contents, a change of login and a full
 * phone. A second ProfileController stands in for the restart: it shares no fields with the first,
 * so what it knows has come from the store. Each test begins with startApp.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { ProfileController } from "@/controller/profile_controller";
import { AreaInfoModel } from "@/model/area_model";
import { preferences } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { startApp } from "@/testing/app";
import { RoleType } from "./role_type";
import { StorageManager } from "./storage";

beforeEach(() => void startApp());

const KEYS = [
  "roleKey",
  "userSettingKey",
  "inviteJoinCompanyKey",
  "ResumeHideStatusKey",
  "myPageInfoKey",
  "HomeSelectAddressKey",
  "isFirstLoginKey",
  "userHistorySearchKey",
  "isShowNoticeViolation",
];

test("the app starts over whatever lies in its store, and takes what it can't read for nothing", () => {
  // Taken before the loop writes anything, so it is what the app falls back on without a stored
  // area.
  const areas = new ProfileController().homeSelectArea;
  // Some of these can't be parsed, others parse to the wrong shape, and the casts let in what the
  // types forbid. As text for the protected store, ["5"] becomes "5" and the object "[object
  // Object]".
  for (const rubbish of [["{"], ["5"], "{", "null", "[]", [null as never], { a: 1 } as never]) {
    for (const key of KEYS) preferences.set(key, rubbish);
    protectedStorage.set("userInfoKey", String(rubbish));
    const { homeSelectArea, roleType, userInfo, myPageInfo, userSettingStep, hideResume } = new ProfileController();
    expect(homeSelectArea).toEqual(areas);
    expect([roleType, userInfo, myPageInfo, userSettingStep, hideResume]).toEqual([
      RoleType.UnKnown,
      null,
      null,
      0,
      false,
    ]);
    expect([StorageManager.isFirstLogin(), StorageManager.isShowNoticeViolation()]).toEqual([true, false]);
  }
});

test("the chosen home area is there after a restart", () => {
  const chosen = [new AreaInfoModel({ id: 30854, name: "廊坊市" }), new AreaInfoModel({ id: 30890, name: "三河市" })];
  new ProfileController().homeSelectArea = chosen;
  expect(new ProfileController().homeSelectArea).toEqual(chosen);
});

test("whoever signs in next, or has left the company, begins without a look at the home before", () => {
  const profile = new ProfileController();
  // Object.assign runs the setters, as plain assignments would. The step must not be 0, which
  // would leave sightKey alone.
  for (const change of [{ token: "another" }, { userSettingStep: 1 }]) {
    protectedStorage.set("sightKey", "{}");
    Object.assign(profile, change);
    expect(protectedStorage.get("sightKey")).toBe(null);
  }
});

test("a phone without room keeps what it has, and what is new for the run", () => {
  const kept = new Map([["isFirstLoginKey", "false"]]);
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => kept.get(key) ?? null,
    removeItem: (key: string) => void kept.delete(key),
    // The role never reaches `kept`, so the getter below can only answer from what the run
    // remembers, while "false" still comes from the map.
    setItem() {
      throw new DOMException("No room", "QuotaExceededError");
    },
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  StorageManager.saveChooseRole(RoleType.Recruitment);
  expect([StorageManager.isFirstLogin(), StorageManager.getChooseRole()]).toEqual([false, RoleType.Recruitment]);
});

/*
 * Tests the personal info logic and the field editors against a test backend that is started
 * afresh for each test. The setup fixes the date, signs a new user in and keeps backend, profile
 * and page logic in shared variables. The tests then act through the logic and look at the open
 * page, the last toast and the profile.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ProfileController } from "@/controller/profile_controller";
import type { LogicClass } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { choose, reach, signInNew, startApp, type TestBackend } from "@/testing/app";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { FieldEditor } from "./field_editor_logic";
import { EditEmailLogic, EditNameLogic, EditWechatLogic } from "./field_editors";
import { PersonalInfoLogic } from "./personal_info_logic";

let backend: TestBackend;
let profile: ProfileController;
let info: PersonalInfoLogic;

/**
 * Only Date is faked: the day stands still at noon while timers and promises run as usual. The
 * sign-in has to come before getUserInfo, whose isToNextPage leads a user without details to the
 * page that reach waits for.
 */
async function startOn(day: string) {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(`${day}T12:00`) });
  backend = startApp();
  profile = await signInNew(backend);
  await profile.getUserInfo({ isToNextPage: true });
  info = await reach(PersonalInfoLogic);
}

beforeEach(() => startOn("2026-06-15"));
afterEach(() => {
  // Done before the check, so that a failure there does not leave the fake date in place.
  vi.useRealTimers();
  expect(VelmoraLoading.shown).toEqual([]);
});

test("a newcomer is told what is missing, one thing after the other, and then goes on", async () => {
  // Gives back the toast of the attempt, which names the first gap in the order of REQUIRED.
  const goOn = async () => {
    await info.jumpHome.run();
    return VelmoraToast.text;
  };
  expect(await goOn()).toBe("请上传头像");
  await choose(info.editAvatar, { avatar: EnvConfig.current.defaultAvatars[0] });

  expect(await goOn()).toBe("请填写姓名");
  // Not awaited, because the test goes on inside the page that this opens.
  void info.editUserName();
  const editor = await reach(EditNameLogic);
  editor.text = "王小明";
  await editor.onTapDone.run();

  expect(await goOn()).toBe("请选择性别");
  // 0 is an answer and not a gap: isMissing counts only null, undefined and the empty text.
  await info.updateUserSex(0);

  expect(await goOn()).toBe("请选择出生年月");
  await choose(info.showChooseBirthday, "1998年05月01日");

  expect(navigator.page?.name).toBe("/jobhunter/personal_info");
  await info.jumpHome.run();
  expect(navigator.page?.name).toBe("/jobhunter/job_expect");
  expect(profile.userInfo).toMatchObject({ nickName: "王小明", sex: 0, birthday: "1998-05-01" });
});

test("a refused save says why and changes nothing", async () => {
  // Handed over directly, past the avatar chooser. The profile is updated only after a successful
  // save, so the avatar stays null.
  await info.updateUserAvatar("javascript:alert()");
  expect(VelmoraToast.text).toBe("文件地址不正确");
  expect(profile.userInfo?.avatar).toBeNull();
});

// The limit is today as a number less 180000: 20260615 gives 20080615, so 16 June 2008 is refused.
// 20280229 gives 20100229, no real day, yet it still lies between 20100228 and 20100301.
test.each([
  ["2026-06-15", "2008年06月15日", ["2008年06月16日", "2008年07月01日"]],
  ["2028-02-29", "2010年02月28日", ["2010年03月01日"]], // 2010 had no 29 February
])("on %s who was born by %s is old enough", async (today, latest, later) => {
  // Replaces the app that beforeEach has started with one on the row's own day.
  await startOn(today);
  for (const birthday of later) {
    await choose(info.showChooseBirthday, birthday);
    expect([profile.userInfo?.birthday, VelmoraToast.text]).toEqual([null, "须年满18周岁"]);
  }
  await choose(info.showChooseBirthday, latest);
  expect(profile.userInfo?.birthday).toBe(latest.replace(/(\d+)年(\d+)月(\d+)日/, "$1-$2-$3"));
});

test("work began this month or earlier, or not yet", async () => {
  const startWorkDate = () => profile.userInfo?.startWorkDate;
  // Months are compared as texts: "2026-07" is greater than "2026-06" and is refused, while the
  // present month passes.
  await choose(info.showStartWorkTime, "2026年07月");
  expect([startWorkDate(), VelmoraToast.text]).toEqual([null, "参加工作时间不能大于当前时间"]);
  await choose(info.showStartWorkTime, "2026年06月");
  expect(startWorkDate()).toBe("2026-06");
  await info.updateStartWorkTime("");
  // Asked for again, so that the empty text is seen to survive a reload. It is an answer of its
  // own, unlike null, which means that nothing was said.
  await profile.getUserInfo();
  expect(startWorkDate()).toBe("");
});

/** Opens a field's editor, types and confirms. */
async function edit<T extends FieldEditor>(open: () => unknown, type: LogicClass<T>, text: string): Promise<T> {
  void open();
  const editor = await reach(type);
  editor.text = text;
  // Cleared so that an editor that says nothing leaves "" and not the toast of the case before.
  VelmoraToast.text = "";
  await editor.onTapDone.run();
  return editor;
}

test("a name, a WeChat id and an e-mail address are checked before they are sent", async () => {
  const name = [info.editUserName, EditNameLogic] as const;
  const wechat = [info.editWechat, EditWechatLogic] as const;
  const email = [info.editEmail, EditEmailLogic] as const;
  // An empty text fails canConfirm and returns without a toast, hence the "" expected for it;
  // blanks pass canConfirm and are refused by the trim.
  const cases = [
    [name, "  ", "输入的姓名不能为空"],
    [name, "十六个字的名字十六个字的名字太长", "输入的姓名不能超过15个字符"],
    [name, "十五个字的名字十五个字的名字长", "更新成功"],
    [wechat, "", ""],
    [wechat, " ", "输入的微信号不能为空"],
    [wechat, "wx_12", "请输入正确的微信号"],
    [wechat, "1wx_123", "请输入正确的微信号"],
    [wechat, "wx_-12", "更新成功"],
    [email, "lan@mail", "请输入正确的邮箱"],
    [email, "lan@mail..cn", "请输入正确的邮箱"],
    [email, "小兰@mail.cn", "请输入正确的邮箱"],
    [email, "lan.w+1@mail.com.cn", "更新成功"],
  ] as const;
  for (const [[open, type], text, answer] of cases) {
    const editor = await edit(open, type, text);
    // The text is compared with itself only so that a failure shows which case it was.
    expect([text, VelmoraToast.text]).toEqual([text, answer]);
    expect(editor.page.isOpen).toBe(answer !== "更新成功");
    editor.page.close();
  }
});

test("the month's changes are counted: a name can then not be confirmed, a WeChat id is refused", async () => {
  // The first text is free because nothing was there before; the other three use up the month's 3
  // changes.
  for (const text of ["first_1", "second_2", "third_3", "fourth_4"]) {
    await edit(info.editUserName, EditNameLogic, text);
    await edit(info.editWechat, EditWechatLogic, text);
  }
  const name = await edit(info.editUserName, EditNameLogic, "fifth_5");
  // With leave at 0 canConfirm is false and the task returns silently. The WeChat editor below is
  // not bound by its quota, so its request goes out and the refusal comes back as a toast.
  expect([name.quota?.value, name.canConfirm, VelmoraToast.text]).toEqual([{ base: 3, leave: 0 }, false, ""]);
  name.page.close();
  await edit(info.editWechat, EditWechatLogic, "fifth_5");
  expect(VelmoraToast.text).toBe("本月修改次数已用完");
  expect(profile.userInfo).toMatchObject({ nickName: "fourth_4", wechat: "fourth_4" });
});

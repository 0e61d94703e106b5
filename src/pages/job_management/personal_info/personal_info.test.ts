/*
 * Checks the recruiter's personal pages against a sample backend: avatar, displayed name and
 * displayed post. Each test starts a new app and signs in, and profile is the controller that the
 * pages read and update. Calling getUserInfo after a change fetches the profile again, which shows
 * what the server has kept and not only what the app has set.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import type { ProfileController } from "@/controller/profile_controller";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { answerOnce, choose, missAnswer, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { goToMorning } from "../../../../backend/testing";
import { EditOutNameLogic } from "./edit_out_name_logic";
import { EditOutPostLogic } from "./edit_out_post_logic";
import { RecruiterPersonalInfoLogic } from "./recruiter_personal_info_logic";

let backend: TestBackend;
let profile: ProfileController;
beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend, "13803160001", RoleType.Recruitment);
});

test("a first avatar is the recruiter's, not the job seeker's of the same person", async () => {
  profile.userInfo = profile.userInfo!.with({ avatar: null });
  const [avatar] = EnvConfig.current.defaultAvatars;
  await choose(openLogic(RecruiterPersonalInfoLogic).editAvatar.run, { avatar });
  await profile.getUserInfo();
  // The chosen avatar is a full address, but the profile fetched afterwards holds only its path.
  expect([profile.userInfo?.avatar, VelmoraToast.text]).toEqual([new URL(avatar!).pathname, "更新成功"]);
});

test("what was changed on another phone is there when the page opens", async () => {
  // Written straight into the backend's account, so the app's profile is out of date until the
  // page's onInit fetches it.
  backend.world.account.accounts.get(profile.userInfo!.userId!)!.recruiter!.outName = "谢女士";
  openLogic(RecruiterPersonalInfoLogic);
  await eventually(() => expect(profile.userInfo?.outName).toBe("谢女士"));
});

// Sex 0 gives 先生, 1 gives 女士, and null gives both. The short form takes the first character, which
// for "𠮷田" is a surrogate pair that must not be split. Without a real name the nickname serves,
// and with neither there are no names.
test.each([
  [{ realName: "欧阳", sex: 0 }, ["欧阳", "欧先生"]],
  [{ realName: "欧阳", sex: 1 }, ["欧阳", "欧女士"]],
  [{ realName: "𠮷田", sex: null }, ["𠮷田", "𠮷女士", "𠮷先生"]],
  [{ realName: null, nickName: "小林", sex: 0 }, ["小林", "小先生"]],
  [{ realName: "", nickName: null, sex: 0 }, []],
])("the names for %o", (person, names) => {
  profile.userInfo = profile.userInfo!.with(person);
  expect(openLogic(EditOutNameLogic).outNameList).toEqual(names);
});

test("the chosen name is shown to talents; a refusal says why, and the page stays", async () => {
  const logic = openLogic(EditOutNameLogic);
  logic.selectOutName(logic.outNameList[1]!);
  answerOnce("/updetails", () => Response.json({ code: 500, msg: "请稍后再试" }));
  await logic.onTapDone.run();
  // The refusal's own message is shown and the choice is kept, so the same logic can save again
  // below.
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["请稍后再试", true]);
  missAnswer("/updetails");
  await logic.onTapDone.run();
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["更新成功", false]);
  await profile.getUserInfo();
  expect(profile.userInfo?.outName).toBe(logic.outNameList[1]);
});

test("a post is checked, and changed as often as the month allows", async () => {
  goToMorning(backend);
  const save = async (outPost: string) => {
    // Each save opens a new logic, because a success closes the page. The quota is loaded before
    // saving, so the number returned is what was left beforehand: two refused texts leave it at 3,
    // three changes read 3, 2 and 1, and the fourth finds 0.
    const logic = openLogic(EditOutPostLogic, { outPost: null });
    await logic.quota.load();
    logic.outPost = outPost;
    await logic.onTapDone.run();
    return [VelmoraToast.text, logic.quota.value?.leave];
  };
  expect(await save("  ")).toEqual(["输入的职务不能为空", 3]);
  expect(await save("一二三四五六七八九十一二三四五六")).toEqual(["输入的职务不能超过15个字符", 3]);
  expect(await save("一二三四五六七八九十一二三四五")).toEqual(["更新成功", 3]);
  expect(await save("招聘经理")).toEqual(["更新成功", 2]);
  expect(await save("招聘总监")).toEqual(["更新成功", 1]);
  expect(await save("招聘主管")).toEqual(["本月修改次数已用完", 0]);
  // The refused fourth change must not reach the profile either.
  expect(profile.userInfo?.outPost).toBe("招聘总监");
});

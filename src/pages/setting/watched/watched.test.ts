/*
 * Tests hiding from both sides: the job seeker's switches, and the recruiter's screens that must
 * follow. The first test works on the logic and compares it with what the backend has stored; the
 * second changes settings from another phone while the recruiter's list and an open resume are
 * watched.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { NavTalentLogic } from "@/pages/job_management/nav_talent/nav_talent_logic";
import { PositionInfoLogic } from "@/pages/job_management/position_info/position_info_logic";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { anotherPhone, answerOnce, goOnline, openLogic, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { BossWatchAuthLogic } from "./boss_watch_auth_logic";

/**
 * Part of the request path, used both to replace answers and to send changes.
 */
const PRIVACY = "privacyProtectionBoss";

test("a switch moves once the server has agreed, and what is neither on nor off goes on", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  const stored = () => backend.world.account.accounts.get(userInfo!.userId!)!.jobSeeker!.privacy;
  // A copy, so that later changes to the stored settings don't alter what they are compared with.
  const before = { ...stored() };
  const odd = { ...before, hideActivityFromBoss: 2 };
  answerOnce(PRIVACY, () => Response.json({ code: 200, data: odd }));
  const { hidden, turn } = openLogic(BossWatchAuthLogic);
  // Without loaded values the task returns before any request, so the answer prepared above is
  // still there for the load.
  await turn.run("hideActivityFromBoss"); // nothing is known yet
  await hidden.load();
  // The server refuses once: its message is shown, and the value stays at 2 because it is set only
  // after a granted reply.
  answerOnce(PRIVACY, () => Response.json({ code: 500, msg: "稍后再试" }));
  await turn.run("hideActivityFromBoss");
  expect([VelmoraToast.text, hidden.value]).toEqual(["稍后再试", odd]);
  // 2 becomes 1, since only an exact 1 is turned to 0.
  await turn.run("hideActivityFromBoss");
  // Two turns, from 0 to 1 and back, so this setting ends as it began.
  await turn.run("hideResumeFromBoss");
  await turn.run("hideResumeFromBoss");
  expect([hidden.value!.hideActivityFromBoss, stored()]).toEqual([1, { ...before, hideActivityFromBoss: 1 }]);
  expect(stored().hideResumeFromBoss).toBe(0);
});

test("what a job seeker hides is gone from the recruiter's screens at once, and comes back", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13803160001", RoleType.Recruitment);
  await goOnline();
  const tab = openLogic(NavTalentLogic);
  await tab.posts.load();
  const { talents } = tab.current!;
  await talents.refresh();
  const [{ userId, resumeId }, second] = talents.rows as [(typeof talents.rows)[0], (typeof talents.rows)[0]];
  void RecruiterNavigator.toTalentPositionInfo(userId!, resumeId ?? 0, 0);
  const { resume } = await reach(PositionInfoLogic);
  await resume.load();
  expect(resume.value?.userId).toBe(userId);

  // The change comes from the job seeker's own phone, so the recruiter's app isn't told by any
  // call of its own.
  const send = (id: number, path: string, body: object) =>
    anotherPhone(backend, id, 1)("POST", path, { ...body, userId: id });
  const turn = (id: number, key: string, value: 0 | 1) =>
    send(id, `/user/jobSeekerPersonalSettings/${PRIVACY}/${id}`, { [key]: value });
  const shield = (shieldStatus: 0 | 1) =>
    send(userId!, "/system/shieldCorporation", { corporationIds: userInfo!.corporationId, shieldStatus });
  // Reads the rows at each call, so it can be repeated until the list has changed.
  const isListed = (id: number | null) => talents.rows.some((talent) => talent.userId === id);
  // Hiding by the setting and shielding the recruiter's company must look the same here, so both
  // go through the same steps.
  for (const hide of [(isOn: 0 | 1) => turn(userId!, "homepageHideResume", isOn), shield]) {
    await hide(1);
    await eventually(() =>
      expect([resume.value, resume.message, isListed(userId)]).toEqual([null, "该求职者不存在或已隐藏简历", false]),
    );
    // The second job seeker is still listed, which shows that the list wasn't simply emptied.
    expect(isListed(second.userId)).toBe(true);
    await hide(0);
    await eventually(() => expect([resume.value?.userId, isListed(userId)]).toEqual([userId, true]));
  }
  // This setting is checked in the list alone, as the open resume belongs to the first job seeker.
  await turn(second.userId!, "hideResumeFromBoss", 1);
  await eventually(() => expect(isListed(second.userId)).toBe(false));
});

/*
 * Tests the refresh of a resume against a backend started for each test: what holds it back, what
 * it costs and what the page shows afterwards. The setup signs in a job seeker, clears their uses
 * and picks an unused prop, whose id open() hands to the logic. The tests then run the logic's
 * tasks and compare its state with the backend's own tables.
 */
import { beforeEach, expect, test } from "vitest";
import { PropApi } from "@/net/apis/prop_api";
import { PropState } from "@/shared/prop_kind";
import { anotherPhone, answerOnce, choose, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { DAY } from "../../../../../backend/clock";
import { accountOf } from "../../../../../backend/testing";
import { PropUsedLogic } from "./prop_used_logic";

let backend: TestBackend;
let userId: number;
let propId: number;
const open = async () => {
  const logic = openLogic(PropUsedLogic, { propId });
  await logic.state.load();
  return logic;
};
/**
 * Asks the table at each call, so it sees what the steps before have changed.
 */
const uses = () => backend.world.props.uses.where("userId", userId);

beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13903160001");
  userId = accountOf(backend, "13903160001").id;
  // The counts of uses below start from none.
  for (const { id } of uses()) backend.world.props.uses.delete(id);
  propId = (await PropApi.getMyProps(PropState.unused)).responseData![0]!.id!;
});

test("a hidden resume is not refreshed; once it is shown, two taps spend one refresh, which the page then shows", async () => {
  const logic = await open();
  expect(logic.state.value).toEqual({ isUsing: false, isHidden: false, isUnused: true });
  const privacy = () => backend.world.account.accounts.get(userId)!.jobSeeker!.privacy;
  for (const way of ["homepageHideResume", "hideResumeFromBoss"] as const) {
    // Written straight into the backend, so the state loaded above still says that nothing is
    // hidden. The refresh has to ask for itself.
    privacy()[way] = 1; // on another phone
    expect((await PropApi.saveProp(propId, "REFRESH")).msg).toContain("您已隐藏简历");
    // Accepting the dialog runs show, which sets both ways back to 0. The refresh then ends
    // without using the prop, hence no uses.
    await choose(logic.refresh.run, true);
    expect([VelmoraToast.text, privacy()[way], uses().length]).toEqual(["取消成功", 0, 0]);
  }

  // Both calls start before either has finished, and yet one use may be left.
  await Promise.all([logic.refresh.run(), logic.refresh.run()]);
  await eventually(() => expect(logic.state.value).toMatchObject({ isUsing: true, isHidden: false }));
  expect(uses()).toHaveLength(1);

  const recruiter = anotherPhone(backend, accountOf(backend, "13803160001").id, 2);
  // This one look at the resume is what the charts and the first list count below: a 1 in ydata
  // and one row, with the list of contacts empty.
  await recruiter("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: userId, positionId: 0 });
  const { charts, lists } = logic.effects;
  await Promise.all([
    charts.查看我!.load(),
    charts.简历曝光度!.load(),
    lists.查看我!.refresh(),
    lists.与我联系!.refresh(),
  ]);
  for (const chart of [charts.查看我!, charts.简历曝光度!])
    expect(chart.value).toMatchObject({ ydata: [1], before: expect.any(Number) });
  expect([lists.查看我!.rows.length, lists.与我联系!.state]).toEqual([1, "empty"]);
});

test("a refusal is told, and a refresh that is used up is offered no more", async () => {
  const logic = await open();
  // The outer code is 200, and the refusal stands in the inner data. Its message has to reach the
  // toast.
  answerOnce("/prop/activate", () => Response.json({ code: 200, data: { code: 1, msg: "您有道具正在使用" } }));
  await logic.refresh.run();
  expect(VelmoraToast.text).toBe("您有道具正在使用");

  await logic.refresh.run();
  // From here on open() passes the id of the use. A day later it is neither running nor among the
  // unused props, so both flags are false.
  propId = uses()[0]!.id;
  backend.clock.advance(DAY);
  expect((await open()).state.value).toMatchObject({ isUsing: false, isUnused: false });
});

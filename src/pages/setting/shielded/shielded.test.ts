/*
 * Runs the logic of shielding against a test backend, without drawing pages. The tests cover
 * choosing, searching, adding and letting go, and what follows in the job feed and the work
 * experience. Several hold back or replace a single answer of the server, to look at the state in
 * between or after a failure. Before each test a new app is started and a job seeker signed in, so
 * nothing carries over.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { CorporationModel } from "@/model/corporation_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { RecruitmentListLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_logic";
import { ExperienceLogic } from "@/pages/job_hunter/resume/experience/experience_logic";
import {
  answerOnce,
  choose,
  holdAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { AddShieldCompanyLogic } from "./add_shield_company_logic";
import { CompanyChoice } from "./company_choice";
import { ShieldCompanyLogic } from "./shield_company_logic";
import { shieldCompanies } from "./shielding";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13903160001", RoleType.Jobhunter);
});

const names = ({ rows }: { rows: readonly CorporationModel[] }) => rows.map(({ corporationName }) => corporationName);
/**
 * A null id gives a company that can be shown but not chosen.
 */
const company = (corporationId: number | null, corporationName = `公司${corporationId}`) =>
  new CorporationModel({ corporationId, corporationName });

test("all means all that are shown, whatever else is chosen; without an id there is nothing to choose", () => {
  // The choice gets a function, not this array, so assigning another one below changes what is
  // shown.
  let shown = [company(1), company(2), company(null)];
  const choice = new CompanyChoice(() => shown);
  choice.select(1);
  expect(choice.selectAll).toBe(false);
  // 1 and 2 are chosen, and that is all: the company without an id doesn't count.
  choice.select(2);
  expect(choice.selectAll).toBe(true);
  // Chosen are 1 and 2, shown are 2 and 3. Comparing the numbers, two and two, would wrongly give
  // true.
  shown = [company(2), company(3)]; // as many as are chosen
  expect(choice.selectAll).toBe(false);
  // Only 3 is added, as 2 is chosen already; 1 stays although it isn't shown.
  choice.onTapSelectAll();
  expect(choice.selectedList).toEqual([1, 2, 3]);
  // Now all shown ones are chosen, so the same tap takes away 2 and 3 and leaves 1.
  choice.onTapSelectAll();
  expect(choice.selectedList).toEqual([1]);
  // With nothing shown, "all" is false rather than true for want of a counterexample, and a tap
  // changes nothing.
  shown = [];
  choice.onTapSelectAll();
  expect([choice.selectAll, choice.selectedList]).toEqual([false, [1]]);
});

test("a shielded company's posts are gone from the feed at once, and come back", async () => {
  const home = openLogic(RecruitmentListLogic);
  await eventually(() => expect(home.current?.posts.state).toBe("ready"));
  const feed = home.current!.posts;
  const companies = () => feed.rows.map(({ corporationId }) => corporationId);
  const [first] = companies();
  // While the feed's answer is held back, the post can't vanish through a new list from the
  // server, so the next check sees what the event alone does.
  const release = holdAnswer("/getListByHome");
  await shieldCompanies([first!], true);
  expect(companies()).not.toContain(first);
  release();
  // From here the server's own list is checked: it leaves the company out while shielded and
  // brings it back afterwards.
  await feed.refresh();
  expect(companies()).not.toContain(first);
  await shieldCompanies([first!], false);
  await feed.refresh();
  expect(companies()).toContain(first);
});

test("a company is found by the mail addresses of its recruiters", async () => {
  const { id } = backend.world.market.companies.look()[0]!;
  // The capital letter shows that case doesn't count; the keywords below add a leading blank and
  // an "@".
  backend.world.account.accounts.where("recruiter.corporationId", String(id))[0]!.email = "hr@Xilan.com";
  const add = openLogic(AddShieldCompanyLogic);
  for (const keyword of ["xilan.com", " @xilan"]) {
    add.search(keyword);
    await add.searchList.refresh();
    expect(add.searchList.rows.map(({ corporationId }) => corporationId)).toEqual([id]);
  }
  await shieldCompanies([id], true);
  const list = openLogic(ShieldCompanyLogic);
  list.search("xilan");
  // search returns no promise, so the test can only wait until the work that it started has
  // settled.
  await settled();
  await settled();
  expect(list.showList.rows).toHaveLength(1);
});

test("whoever doesn't find their employer is led to the work experience that hides from it", async () => {
  const add = openLogic(AddShieldCompanyLogic);
  const own = find(ResumeController);
  await own.getMyResumeNote();
  const [work] = own.resumeNoteModel!.workExperienceList!;
  // The task isn't awaited at once, because it goes on until the opened page closes: first the
  // page is reached, then closed, then the task is done. Awaiting it earlier would hang the test.
  // Without a chosen entry no question is answered.
  const opened = async (chosen: unknown) => {
    const done = chosen ? choose(add.hideByWork.run, chosen) : add.hideByWork.run();
    const { page, isNew, entry } = await reach(ExperienceLogic);
    page.close();
    await done;
    return [isNew, entry];
  };
  expect(await opened(work)).toEqual([false, work]);
  // With no work experience left there is nothing to choose from, so the next run leads straight
  // to a new entry, without a company name but already set to hide.
  for (const { id } of own.resumeNoteModel!.workExperienceList!) await ResumeApi.removeWorkExperience(id!);
  expect(await opened(null)).toEqual([true, expect.objectContaining({ corporationName: null, shieldCorporation: 1 })]);
});

test("companies stand only for the keyword that has found them", async () => {
  const add = openLogic(AddShieldCompanyLogic);
  const { searchList } = add;
  add.search("科技");
  await eventually(() => expect(searchList.state).toBe("ready"));
  // As long as the second answer is held back, the old companies stay, and foundBy still names the
  // old keyword with them.
  const release = holdAnswer("/company/simplelist");
  add.search("餐饮");
  expect([add.foundBy, names(searchList)[0]]).toEqual(["科技", expect.stringContaining("科技")]);
  release();
  await eventually(() =>
    expect([add.foundBy, names(searchList)[0]]).toEqual(["餐饮", expect.stringContaining("餐饮")]),
  );
  // Two failures are needed, because findAnew starts the list again after a failed refresh; a
  // single one would be made good by the second request.
  for (let time = 0; time < 2; time++)
    answerOnce("/company/simplelist", () => Response.json({ code: 500, msg: "系统繁忙" }));
  add.search("教育");
  await eventually(() => expect([searchList.state, searchList.rows]).toEqual(["failed", []]));
});

test("companies are found, shielded once, and let go one by one or together", async () => {
  const list = openLogic(ShieldCompanyLogic);
  await list.companies.refresh();
  expect(list.companies.state).toBe("empty");

  const add = openLogic(AddShieldCompanyLogic);
  // Nothing is chosen yet, so this ends in a message.
  await add.submit.run();
  expect(VelmoraToast.text).toBe("请选择需要屏蔽的公司");
  add.search("科技");
  await add.searchList.refresh();
  const [first, second, third] = add.searchList.rows;
  for (const { corporationId } of [first!, second!, third!]) add.choice.select(corporationId!);
  // The first attempt fails and leaves the page open with the choice intact, so the second needs
  // no new choosing.
  answerOnce("/shieldCorporation", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await choose(add.submit.run, true);
  expect([add.page.isOpen, VelmoraToast.text]).toEqual([true, "系统繁忙"]);
  await choose(add.submit.run, true);
  expect([add.page.isOpen, VelmoraToast.text]).toEqual([false, "屏蔽成功"]);

  // The add page returns the same three companies twice; there must still be three rows, not six.
  for (let time = 0; time < 2; time++) await choose(list.addShieldCompany, [first, second, third]);
  await list.companies.refreshSilently();
  // Both sides are sorted, as the order is not what is tested.
  expect(names(list.companies).toSorted()).toEqual(
    [first, second, third].map((one) => one!.corporationName).toSorted(),
  );

  // The company is let go from the found list, yet must leave the full one too: 3 less 1 makes the
  // 2 below, without a refresh.
  list.search(first!.corporationName!);
  await settled();
  await choose(() => list.removeOnlyOneShield(first!.corporationId!), true);
  list.search("");
  expect(list.companies.rows).toHaveLength(2);
  await list.removeSelectShield();
  expect(VelmoraToast.text).toBe("请选择需要解除屏蔽的公司");
  list.turnBatchManager();
  // A refusal keeps both companies; only the agreement after it removes them and ends batch mode.
  await choose(list.removeAllShield, false);
  expect(list.companies.rows).toHaveLength(2);
  await choose(list.removeAllShield, true);
  await list.companies.refresh();
  expect([list.companies.state, list.batchManager]).toEqual(["empty", false]);
});

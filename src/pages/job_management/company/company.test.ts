/*
 * Runs the company pages' logic against a test backend, without drawing any views. Each test
 * starts the app afresh and signs in a recruiter, then opens pages through the navigator or makes
 * a logic directly, runs its tasks, and checks the toast, the open page or what the server now
 * holds. Answers can be replaced once or held back to bring about refusals and slow loading.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { JMCompanyEditDetailModel } from "@/model/company_profile_model";
import { CompanyApi } from "@/net/apis/company_api";
import { wechat } from "@/platform/wechat/wechat";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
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
import { CompanyCodeLogic } from "./editors/company_code_logic";
import { JMEditCompanyIntroController } from "./editors/company_intro_logic";
import { JMEditCompanyWelfareController } from "./editors/company_welfare_logic";
import { JMEditCompanyWorkTimeController } from "./editors/company_work_time_logic";
import { JMCompanyDetailController } from "./home/jm_company_detail_controller";
import { JMEditCompanyDetailController } from "./overview/jm_edit_company_detail_controller";
import { profileItems } from "./overview/profile_items";

vi.mock("@/actions/share_picture", () => ({ drawSharePicture: async () => new Blob(["picture"]) }));
// Takes the spy on sharing off again, so that it does not reach into a later test.
afterEach(() => void vi.restoreAllMocks());

let backend: TestBackend;
let companyId: string;
beforeEach(async () => {
  backend = startApp();
  companyId = (await signIn(backend, "13803160001", RoleType.Recruitment)).userInfo!.corporationId!;
});

/**
 * A function, so that each call looks the company up anew in the backend of the running test.
 */
const company = () => backend.world.market.companies.get(companyId)!;

/** The overview's items by their titles, as the server tells them now. */
async function itemsOf({ details }: JMEditCompanyDetailController) {
  // Loads again on every call, so what is compared comes from the server and not from an earlier
  // state. Groups are flattened, so items inside and outside them are found alike by title.
  await details.load();
  const all = profileItems(details.value!).flatMap((entry) => ("items" in entry ? entry.items : [entry]));
  return Object.fromEntries(all.map((item) => [item.title, item]));
}

test("what an editor saves stands in the overview, and on the company's page once one is back there", async () => {
  void RecruiterNavigator.toCompanyDetailPage();
  const home = await reach(JMCompanyDetailController);
  // Answering the reminder with null counts as declining, and the company's page stays on top.
  await choose(home.edit.run, null);
  expect(navigator.page?.name).toBe("/job_management/companyDetailPage");
  // Not awaited yet: the task goes on until the overview is left, which happens at the end of this
  // test.
  const edited = home.edit.run();
  await settled();
  navigator.top?.close(true); // the reminder that it concerns all colleagues
  const overview = await reach(JMEditCompanyDetailController);

  for (const title of ["人员规模", "融资阶段"]) {
    (await itemsOf(overview))[title]!.edit!();
    const { options, choose, save } = await reach(CompanyCodeLogic);
    // The last option is taken because the first is what the logic falls back to with nothing
    // stored; choosing that one could pass without the tap having counted.
    choose(options.at(-1)!);
    await save.run();
    expect((await itemsOf(overview))[title]!.value).toBe(options.at(-1)!.name);
  }

  (await itemsOf(overview)).公司介绍!.edit!();
  const text = await reach(JMEditCompanyIntroController);
  // An empty text is turned down and the editor stays usable, so the same logic can save the next
  // one.
  text.introduction = "";
  await text.save.run();
  expect(VelmoraToast.text).toBe("请输入公司简介");
  text.introduction = "一家新公司";
  await text.save.run();
  expect(VelmoraToast.text).toBe("保存成功");

  navigator.back(); // by the arrow, not by "预览"
  await edited;
  await eventually(() => expect(home.company.value?.introduction).toBe("一家新公司"));
});

test("welfares keep the order in which they were tapped, for job seekers too", async () => {
  // The code 99 is in the page's argument but not among those chosen after loading, so "5,99,1"
  // becomes 5, 1 in the given order.
  void RecruiterNavigator.toEditCompanyWelfarePage("5,99,1");
  const logic = await reach(JMEditCompanyWelfareController);
  await logic.groups.load();
  const labels = () => logic.chosen.map(({ id }) => id);
  expect(labels()).toEqual([5, 1]);
  // From 5, 1 the first tap removes 5 and leaves 1, the second appends 17, and the third puts 5
  // back at the end: 1, 17, 5.
  for (const id of [5, 17, 5]) logic.toggle({ id });
  expect(labels()).toEqual([1, 17, 5]);
  await logic.save.run();
  expect(navigator.top?.name).not.toBe("/job_management/editCompanyWelfarePage");
  // Read back through the call for a company's public information, to show that the order survives
  // outside the editor too.
  const seen = await CompanyApi.getCompanyInfo(Number(companyId));
  expect(seen.responseData?.welfares?.map(({ id }) => id)).toEqual([1, 17, 5]);

  void RecruiterNavigator.toEditCompanyWelfarePage("");
  const none = await reach(JMEditCompanyWelfareController);
  // A reply without any groups must load as an empty list, and saving with nothing chosen asks for
  // a choice.
  answerOnce("groupdict", () => Response.json({ code: 200, data: {} }));
  await none.groups.load();
  expect(none.groups.value).toEqual([]);
  await none.save.run();
  expect(VelmoraToast.text).toBe("请选择福利");
});

test("working hours are saved beside the welfares, and a refusal keeps what was chosen", async () => {
  // Kept from before the saving, to check at the end that storing the hours leaves the welfares
  // alone.
  const { welfares } = company();
  void RecruiterNavigator.toEditCompanyWorkTimePage({ restCode: 0, overTimeCode: 2, start: "", end: "" });
  const logic = await reach(JMEditCompanyWorkTimeController);
  // Dismissing the time picker comes first, to show that it does no harm to the choice that
  // follows.
  await choose(logic.chooseTimes.run, null);
  await choose(logic.chooseTimes.run, { startTime: "08:30", endTime: "17:30" });
  // Replaces one answer only: the first save is refused with the page still open and 08:30 kept,
  // and the second reaches the backend and closes the page.
  answerOnce("/company/welfare", () => Response.json({ code: 500, msg: "请稍后再试" }));
  await logic.save.run();
  expect([VelmoraToast.text, logic.page.isOpen, logic.startTime]).toEqual(["请稍后再试", true, "08:30"]);
  await logic.save.run();
  expect(logic.page.isOpen).toBe(false);
  // Of the rest days the first option is meant until another is chosen.
  expect(company()).toMatchObject({ workStart: "08:30", workEnd: "17:30", breakStatus: 1, overtime: 2, welfares });
});

test("what is empty does not count as filled in", () => {
  // The empty hours must give an empty value and not a bare separator. The short name under
  // review, "云", does not count as the company's short name either, so its place stays empty.
  const items = profileItems(
    new JMCompanyEditDetailModel({
      name: "凌云",
      abbreviationApproved: "云",
      workStart: "",
      workEnd: "",
      imageCount: 4,
    }),
  );
  // Missing, null and empty values are made alike here, while the nesting of groups is kept for
  // the comparison.
  const shown = items.map((entry) =>
    "items" in entry ? entry.items.map(({ value }) => value || "") : entry.value || "",
  );
  expect(shown).toEqual([["", "", "凌云", "", "", ""], ["", ""], "", ["已添加4项", ""], ""]);
});

test("only an administrator comes to the editors, and the server holds to that", async () => {
  await signIn(backend, "13803160002", RoleType.Recruitment);
  const { edit } = openLogic(JMCompanyDetailController);
  await edit.run();
  expect(VelmoraToast.text).toBe("您不是管理员");
  // Calls the API past the page's own check, so the refusal here is the server's.
  expect(await CompanyApi.updateCompanyIntro("别人的公司")).toMatchObject({ isSuccess: false });
});

test("a company is shared once it is there", async () => {
  const shared = vi.spyOn(wechat, "shareMiniProgram").mockResolvedValue("shared");
  // Holds the company's data back, so that the first share runs while nothing is loaded and must
  // not reach WeChat.
  const release = holdAnswer("/company/view");
  const { share, company } = openLogic(JMCompanyDetailController);
  await settled();
  await share.run();
  expect(shared).not.toHaveBeenCalled();
  release();
  await eventually(() => expect(company.value).not.toBeNull());
  // With the company loaded the same task shares it, and the path and title carry its id and name.
  await share.run();
  expect(shared.mock.calls[0]?.[0]).toMatchObject({
    path: `/subpackPage/index/corporation_detail/index?corporationId=${companyId}`,
    title: company.value?.name,
  });
});

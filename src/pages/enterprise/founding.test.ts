import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { faceVerifier } from "@/platform/face/face_verifier";
import { standIns } from "@/platform/stand_in/stand_ins";
import { RecruiterStep } from "@/shared/recruiter_step";
import {
  answerOnce,
  holdAnswer,
  loseAnswer,
  reach,
  restart,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Step } from "../../../backend/account/steps";
import { DAY, HOUR } from "../../../backend/clock";
import { accountOf, deskEntries } from "../../../backend/testing";
import { BuildingCompanyLogic } from "./building_company/building_company_logic";
import { EnterpriseAuditLogic } from "./enterprise_audit/enterprise_audit_logic";
import { EnterpriseCertificationLogic } from "./enterprise_certification/enterprise_certification_logic";
import { EnterprisesPayLogic } from "./enterprises_pay/enterprises_pay_logic";
import { JoinCompanyLogic } from "./join_company/join_company_logic";
import { RealNameLogic } from "./real_name/real_name_logic";
import { UploadLicenseLogic } from "./upload_license/upload_license_logic";

/**
 * The account whose record the tests change through accountOf; a second user signs in with the
 * number that ends in 9.
 */
const PHONE = "13712345678";
const LICENSE = "/storage/drawn/scene/office-1.svg";

/**
 * Set anew before each test. The test without a bank account replaces it once more, and then has
 * to sign in again.
 */
let backend: TestBackend;
const profile = () => find(ProfileController);
const pageName = () => navigator.page?.name;
/**
 * Needs a signed-in user whose step is known, as the assertion lets a missing one through.
 */
const goToStep = () => profile().toNextPage(profile().userSettingStep!);
/**
 * The refusal is in the body: the HTTP status stays 200 while code is 500, and msg is the text the
 * toast is expected to show.
 */
const refuse = () => Response.json({ code: 500, msg: "系统繁忙" });

// The backend has to be there before anybody signs in to it. The reset is not awaited, so tests
// get hold of the page's logic through reach.
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, PHONE, RoleType.Recruitment);
  void navigator.reset("/enterprise/certification");
});
// No test may leave a loading sign showing. isThere is put back by hand because it is set with
// Object.assign, which restoreAllMocks does not undo.
afterEach(() => {
  expect(VelmoraLoading.shown).toEqual([]);
  vi.restoreAllMocks();
  Object.assign(faceVerifier, { isThere: true });
});

/**
 * The name decides the road: the default one founds a new company, while the name of a company in
 * the backend's market leads to joining it.
 */
async function certify(corporationName = "三河青禾文化有限公司") {
  const logic = await reach(EnterpriseCertificationLogic);
  logic.form.change({ corporationName, outPost: "人事经理" });
  await logic.submitCompany.run();
  return reach(RealNameLogic);
}
/**
 * Returns no logic, because the page that follows depends on the name: building_company for a new
 * company, join_company for one that exists.
 */
async function prove(corporationName?: string) {
  const logic = await certify(corporationName);
  logic.change({ realName: "方晓", idCard: "131082199001011234" });
  // Only the part before the comma counts: "1000,success" is read as "1000", the code for the
  // right face.
  standIns.face = async () => "1000,success";
  await logic.verify.run();
}
/**
 * Ends on the payment page, so it needs a backend with a bank account; without one the licence
 * comes straight after the details.
 */
async function found() {
  await prove();
  const logic = await reach(BuildingCompanyLogic);
  logic.form.change({ corporationAbbreviation: "青禾", trade: 101, scale: 2 });
  await logic.submitCompany.run();
  return reach(EnterprisesPayLogic);
}
async function handIn() {
  (await found()).next();
  const logic = await reach(UploadLicenseLogic);
  logic.form.change({ businessLicense: LICENSE });
  await logic.submit();
  return reach(EnterpriseAuditLogic);
}
/**
 * Presses a button on the first review at the backend's desk, so something must have been handed
 * in before. The tests then run getReviewResult to have the app ask for the outcome.
 */
function decide(label: string, cause = "") {
  deskEntries(backend, "reviews")[0]!.press(label, cause);
}

test("what is typed outlives the app until the server has it, and belongs to its user alone", async () => {
  const typed = (await reach(EnterpriseCertificationLogic)).form;
  // The picture's name carries the time of its upload in milliseconds. At 25 hours old it is gone
  // after the restart, while the typed name stays.
  typed.change({ corporationName: "三河青禾", avatar: `/storage/head/7/2/${Date.now() - 25 * HOUR}-a.png` });
  restart();
  goToStep();
  void navigator.reset("/enterprise/certification");
  const { values } = (await reach(EnterpriseCertificationLogic)).form;
  expect([values.corporationName, values.avatar]).toEqual(["三河青禾", ""]); // the storage has dropped what nobody used

  // Another user on the same phone must find an empty form, not the first one's draft.
  await signIn(backend, "13712345679", RoleType.Recruitment);
  void navigator.reset("/enterprise/certification");
  expect((await reach(EnterpriseCertificationLogic)).form.values.corporationName).toBe("");
});

test("a step is sent once, also when the user record does not come after it", async () => {
  const logic = await reach(EnterpriseCertificationLogic);
  expect(logic.canSubmit).toBe(false);
  logic.form.change({ corporationName: "三河青禾文化有限公司", outPost: "人事经理" });
  // While the answer is held, the second run starts with the first one still under way.
  const release = holdAnswer("/company/createflow");
  const runs = [logic.submitCompany.run(), logic.submitCompany.run()];
  // The server takes the step, but the app cannot read the user record that tells it so. It stays
  // on the page and shows the refusal's message.
  answerOnce("/user/info", refuse);
  release();
  await Promise.all(runs);
  expect([pageName(), VelmoraToast.text]).toEqual(["/enterprise/certification", "系统繁忙"]);

  // The second try may only catch up with the record; a new request to createflow would fail the
  // test.
  answerOnce("/company/createflow", () => expect.fail("It was sent again"));
  await logic.submitCompany.run();
  expect(pageName()).toBe("/enterprise/real_name");
});

test("who has gone on with another phone is led on by this one too", async () => {
  const logic = await reach(EnterpriseCertificationLogic);
  logic.form.change({ corporationName: "三河青禾文化有限公司", outPost: "人事经理" });
  // Stands for progress made on another phone: the step moves on at the backend while this app
  // still shows the first page.
  accountOf(backend, PHONE).recruiter!.step = Step.underReview;
  backend.store.commit();
  // Cleared so that the empty text expected below speaks for this submit and not for an earlier
  // toast.
  VelmoraToast.text = "";
  await logic.submitCompany.run();
  expect([pageName(), VelmoraToast.text]).toEqual(["/enterprise/enterprise_audit", ""]); // which says how things stand
});

test("a step that the server has said yes to, but not taken, is sent again", async () => {
  const logic = await reach(EnterpriseCertificationLogic);
  logic.form.change({ corporationName: "三河青禾有限公司", outPost: "人事经理" });
  // This answer takes the place of the backend's own, so the account stays at its old step despite
  // the 200. The first run must not count as done, and the second reaches the real backend.
  answerOnce("/company/createflow", () => Response.json({ code: 200 }));
  await logic.submitCompany.run();
  await logic.submitCompany.run();
  expect(pageName()).toBe("/enterprise/real_name");
});

test("a late answer leads on from its own page alone", async () => {
  const first = await reach(EnterpriseCertificationLogic);
  first.form.change({ corporationName: "三河青禾文化有限公司", outPost: "人事经理" });
  const release = holdAnswer("/company/createflow");
  const sent = first.submitCompany.run();
  // Lets the submit get under way before another page covers the one it came from.
  await settled();
  void navigator.open("/choose_role"); // as a call would
  release();
  await sent;
  // The answer has arrived, but the page that sent it is no longer on top, so nobody is moved.
  expect(pageName()).toBe("/choose_role");
  navigator.back();
  answerOnce("/company/createflow", () => expect.fail("It was sent again"));
  // The step was taken while the page was covered, so this run leads on without sending it.
  await first.submitCompany.run();
  const face = await reach(RealNameLogic);
  navigator.back(); // to the first step, as nothing lies below
  const again = await reach(EnterpriseCertificationLogic);
  expect([face.page.isOpen, again.form.values.outPost]).toEqual([false, "人事经理"]);
});

// Each row gives the verifier's behaviour and the toast it must lead to. "2006" is neither of the
// two known codes, so it asks for the right number. A null result and a rejection both end without
// a code and share one message.
test.each<[string, () => Promise<string | null>, string]>([
  ["the wrong face", async () => "2006,refused", "请输入正确的证件号"],
  ["no camera", async () => "1001,no camera", "请允许获取摄像头使用权限"],
  ["somebody who leaves", async () => null, "人脸验证未完成，请重试"],
  ["a service that breaks", () => Promise.reject(new Error("broken")), "人脸验证未完成，请重试"],
])("%s proves nothing, and can be tried again", async (_, face, told) => {
  const logic = await certify();
  logic.change({ realName: "方晓", idCard: "131082199001011234" });
  standIns.face = face;
  await logic.verify.run();
  expect([VelmoraToast.text, pageName()]).toEqual([told, "/enterprise/real_name"]);
  standIns.face = async () => "1000,success";
  // The face passes, but the answer to checkFace is lost. The logic keeps its certifyId in that
  // case, unlike after a plain refusal.
  loseAnswer("/user/face/checkFace");
  await logic.verify.run();
  // With the certifyId kept, the next run goes straight to checkFace; looking at the face again
  // would fail the test.
  standIns.face = () => expect.fail("The face was known");
  await logic.verify.run();
  expect(pageName()).toBe("/enterprise/building_company");
});

test("without a service nobody's face is looked at, and who goes on reads who reviews them instead", async () => {
  Object.assign(faceVerifier, { isThere: false });
  standIns.face = () => expect.fail("Somebody was asked whether they pass");
  const company = backend.world.market.companies.look()[0]!.name;
  // A new name gives mode 1 and the platform's review, the name of an existing company mode 2 and
  // its administrator's.
  for (const [name, reviewer, next] of [
    ["三河青禾文化有限公司", "平台人工审核", "/enterprise/building_company"],
    [company, "企业管理员审核", "/enterprise/join_company"],
  ] as const) {
    const logic = await certify(name);
    expect(logic.withoutCheck).toContain(reviewer);
    logic.change({ realName: "方晓", idCard: "131082199001011234" });
    await logic.verify.run();
    expect(pageName()).toBe(next);
    // The first user has gone past certification by now, so the second round needs an account that
    // has not.
    await signIn(backend, "13712345679", RoleType.Recruitment);
    void navigator.reset("/enterprise/certification");
  }
});

test("where nobody has to pay, the licence comes next, and the back key leads back from there", async () => {
  // Replaces the backend that beforeEach started, so signing in and opening the first page are
  // done again.
  backend = startApp({ bankAccount: null });
  await signIn(backend, PHONE, RoleType.Recruitment);
  void navigator.reset("/enterprise/certification");
  await prove();
  const details = { corporationAbbreviation: "青禾", trade: 101, scale: 2 };
  (await reach(BuildingCompanyLogic)).form.change(details);
  await find(BuildingCompanyLogic).submitCompany.run();
  await reach(UploadLicenseLogic);
  navigator.back();
  const again = await reach(BuildingCompanyLogic);
  // The details survive their own submit, so going back shows them filled in and they can be sent
  // once more.
  expect(again.form.values).toEqual(details);
  await again.submitCompany.run();
  expect(pageName()).toBe("/enterprise/upload_license");
});

test("an account that is corrected reaches the founder who is reading it", async () => {
  const correct = async (bankAccountNumber: string) => {
    // The correction travels as a push, so it waits until the user is online to receive it.
    await vi.waitFor(() => expect(backend.im.online.size).toBe(1), 10_000);
    Object.assign(backend.bankAccount!, { bankAccountNumber });
    // Taken before the change, to show below that a corrected number leaves the payment's state
    // and deadline as they were.
    const { hxUname, remitted, remittedEndTime } = profile().userInfo!;
    backend.im.pushChats(hxUname!, { changed: hxUname });
    backend.store.commit();
    await vi.waitFor(() => expect(profile().userInfo!.bankAccountNumber).toBe(bankAccountNumber), 10_000);
    expect(profile().userInfo).toMatchObject({ remitted, remittedEndTime });
  };
  const pay = await found();
  await correct("1300 0001");
  pay.next();
  await reach(UploadLicenseLogic);
  navigator.back(); // who reads it again isn't taken on to the licence
  await reach(EnterprisesPayLogic);
  await correct("1300 0002");
  // The step is already past payment here, yet refreshing the user record must not move a reader
  // off the page.
  expect(pageName()).toBe("/enterprise/enterprises_pay");
});

test("who was refused for a transfer that nobody asks for any more hands in what they have", async () => {
  const audit = await handIn();
  decide("打款有误");
  // With remitted at 0 the payment page drops out of mending, although the transfer was what the
  // review refused.
  accountOf(backend, PHONE).recruiter!.company.remitted = 0; // as if the account were gone
  backend.store.commit();
  await audit.getReviewResult.run();
  await (await reach(EnterpriseAuditLogic)).mend.run();
  const license = await reach(UploadLicenseLogic);
  // The licence is the first page of this mending, so there is none before it to go back to.
  expect(license.canGoBack).toBe(false);
  // No picture is chosen anew: only the transfer was refused, so the one from handIn still counts.
  await license.submit();
  expect(pageName()).toBe("/enterprise/enterprise_audit");
});

test("who comes back after the deadline is given another one", async () => {
  await found();
  // A deadline long past, set while the founder is away; the restart makes the app read it afresh.
  accountOf(backend, PHONE).recruiter!.company.remittedEndTime = "2020-01-01 23:59:59";
  backend.store.commit();
  restart();
  await profile().getUserInfo();
  void navigator.reset("/enterprise/building_company");
  goToStep();
  // The strings compare from the year on: "2020-01-01 23:59:59" sorts before "2021", and a date in
  // 2021 or later sorts after it.
  await vi.waitFor(() => expect(profile().userInfo!.remittedEndTime! > "2021").toBe(true), 10_000);
});

test("a refusal leads to the pages that mend it, until the company is there", async () => {
  const audit = await handIn();
  await audit.getReviewResult.run();
  expect([pageName(), VelmoraToast.text]).toEqual(["/enterprise/enterprise_audit", "正在审核中，请耐心等待"]);

  // Both parts are refused, so mending goes through payment first and then the licence; hasMore
  // says that a page follows.
  decide("两项都有误", "看不清");
  await audit.getReviewResult.run();
  await (await reach(EnterpriseAuditLogic)).mend.run();
  const pay = await reach(EnterprisesPayLogic);
  expect([pay.isMending, pay.hasMore]).toEqual([true, true]);
  // Waits out a run that may be pending, so that the toast below comes from the run made here.
  await vi.waitFor(() => expect(pay.createflowRetrieve.pending).toBe(false), 10_000);
  await pay.createflowRetrieve.run(true);
  expect(VelmoraToast.text).toBe("当前打款信息仍然有效");
  pay.next();
  const license = await reach(UploadLicenseLogic);
  expect(license.canGoBack).toBe(true);
  await license.submit(); // the picture that was refused is not sent again
  expect([pageName(), VelmoraToast.text]).toEqual(["/enterprise/upload_license", "请上传营业执照"]);
  license.form.change({ businessLicense: LICENSE });
  // The backend does the work but the app never hears of it, so the second submit has to find out
  // and go on to the audit.
  loseAnswer("/company/createflow/resubmit");
  await license.submit();
  await license.submit(); // what the server has done by now is not done again
  expect(pageName()).toBe("/enterprise/enterprise_audit");

  // Only the licence is refused this time, so mending starts there, with no way back to payment.
  decide("执照有误");
  await (await reach(EnterpriseAuditLogic)).getReviewResult.run();
  await (await reach(EnterpriseAuditLogic)).mend.run();
  const again = await reach(UploadLicenseLogic);
  expect(again.canGoBack).toBe(false);
  again.form.change({ businessLicense: LICENSE });
  await again.submit();

  decide("通过");
  await (await reach(EnterpriseAuditLogic)).getReviewResult.run();
  expect(pageName()).toBe("/enterprise/enterprise_audit_success");
  await (await reach(EnterpriseAuditLogic)).publish();
  expect([pageName(), profile().userInfo?.isAdministrator]).toEqual(["/job_management/publish_post", true]);
});

test("who was not let into a company need not say again what they said", async () => {
  await prove(backend.world.market.companies.look()[0]!.name);
  // outName has to be one of the names in outNameList, as JoinCompanyLogic falls back to the first
  // for a name it does not offer.
  const said = { email: "fang@example.com", outName: "方先生" };
  const join = await reach(JoinCompanyLogic);
  join.form.change(said);
  join.companyEnterflow();
  const audit = await reach(EnterpriseAuditLogic);
  accountOf(backend, PHONE).recruiter!.step = Step.rejected;
  backend.store.commit();
  await audit.getReviewResult.run();
  (await reach(EnterpriseAuditLogic)).applyAgain();
  // Submitted without typing anything: the first form still holds what was said before the
  // refusal.
  await (await reach(EnterpriseCertificationLogic)).submitCompany.run();
  expect((await reach(JoinCompanyLogic)).form.values).toEqual(said);
});

test("who waits a week for the administrator reads who decides now, and shows the licence", async () => {
  await prove(backend.world.market.companies.look()[0]!.name);
  const join = await reach(JoinCompanyLogic);
  // Only the email is given; outName already has its first choice from the form's start values.
  join.form.change({ email: "fang@example.com" });
  join.companyEnterflow();
  const audit = await reach(EnterpriseAuditLogic);
  expect(audit.waitingToJoin).toMatchObject({
    title: "等待企业管理员审核",
    text: expect.stringMatching(/企业管理员“.+”审核/),
  });
  // The week passes on the backend's clock, so the app learns of it only by asking again.
  backend.clock.advance(7 * DAY);
  await audit.getReviewResult.run();
  expect(audit.waitingToJoin.button).toBe("上传营业执照");
  audit.showLicense();
  const license = await reach(UploadLicenseLogic);
  license.form.change({ businessLicense: LICENSE });
  await license.submit();
  expect([pageName(), (await reach(EnterpriseAuditLogic)).waitingToJoin.title]).toEqual([
    "/enterprise/enterprise_audit",
    "等待平台审核",
  ]);
  // The licence has to arrive at the desk for joining requests, not just change the text on the
  // page.
  expect(deskEntries(backend, "joining")[0]!.files).toEqual([LICENSE]);
});

test("a company that was refused for its name is handed in again under another one", async () => {
  const audit = await handIn();
  decide("执照有误", "名称与执照不一致");
  await audit.getReviewResult.run();
  navigator.goBackTo("/enterprise/certification");
  const first = await reach(EnterpriseCertificationLogic);
  first.form.change({ corporationName: "三河青禾科技有限公司" });
  await first.submitCompany.run();
  const building = await reach(BuildingCompanyLogic);
  // The short name belonged to the old company name and is emptied, while trade and scale are
  // kept. The form cannot be sent until a new short name is there.
  expect([building.form.values, building.canSubmit]).toEqual([
    { corporationAbbreviation: "", trade: 101, scale: 2 },
    false,
  ]);
  building.form.change({ corporationAbbreviation: "青禾科技" });
  await building.submitCompany.run();
  await reach(EnterprisesPayLogic);
  navigator.back(); // a step, not out of the app
  await (await reach(BuildingCompanyLogic)).submitCompany.run();
  (await reach(EnterprisesPayLogic)).next();
  const license = await reach(UploadLicenseLogic);
  // The picture handed in under the refused name is not carried over to the new one.
  expect(license.form.values.businessLicense).toBe("");
  license.form.change({ businessLicense: LICENSE });
  await license.submit();
  decide("通过");
  await (await reach(EnterpriseAuditLogic)).getReviewResult.run();
  expect(profile().userInfo?.companyName).toBe("三河青禾科技有限公司");
});

test("the app knows each step by the server's number", () => {
  // Compares names and numbers alike, so a step renumbered or added on one side alone fails here.
  expect(RecruiterStep).toEqual(Step);
});

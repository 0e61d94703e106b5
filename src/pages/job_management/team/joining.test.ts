/*
 * Plays whole stories of how people come to a company, with the app's logic classes running
 * against a test backend. Some begin with an invitation that is accepted, refused or already gone,
 * one with a request to join that the administrator decides. Each test signs in as one person
 * after another and checks both sides: the page or message the user ends on, and the records the
 * backend holds.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { invitationIn, openInvitation } from "@/actions/open_invitation";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import { EnterpriseApi } from "@/net/apis/enterprise_api";
import { InviteJoinCompanyLogic } from "@/pages/enterprise/invite_join_company/invite_join_company_logic";
import { JoinCompanyLogic } from "@/pages/enterprise/join_company/join_company_logic";
import {
  answerOnce,
  choose,
  holdAnswer,
  loseAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { accountOf } from "../../../../backend/testing";
import { CompanyApproveColleagueLogic, Decision } from "./approve/approve_colleague_logic";
import { CompanyColleagueInviteLogic } from "./invite/company_colleague_invite_logic";

// The mock writes the text straight into a file, so no canvas is needed to draw a code. Vitest
// moves this call above the imports, which is why the logic class already gets the mock.
vi.mock("./invite/qr_picture", () => ({ qrPicture: async (text: string) => new File([text], "code.png") }));

const ADMINISTRATOR = "13803160001";
const STRANGER = "13712345678";
const SEEKER = "13903160001";

/**
 * Replaced before each test, so that no test sees the records another one has changed.
 */
let backend: TestBackend;
const profile = () => find(ProfileController);
const companyOf = (phone: string) => accountOf(backend, phone).recruiter?.corporationId;

beforeEach(() => {
  backend = startApp();
  vi.stubGlobal("location", { search: "" });
});

/**
 * Leaves the administrator signed in with a duty already chosen, so the phone number alone decides
 * whether the form is complete.
 */
async function inviting(phone: string) {
  await signIn(backend, ADMINISTRATOR, RoleType.Recruitment);
  const logic = openLogic(CompanyColleagueInviteLogic);
  logic.phone = phone;
  logic.duty = new DefaultModel({ id: 804, code: 4, name: "招聘专员" });
  return logic;
}

test("an invitation by text message goes out once, and its number joins with it", async () => {
  const logic = await inviting("");
  await logic.inviteBySms.run();
  expect(VelmoraToast.text).toBe("请输入手机号");
  logic.phone = STRANGER;
  // Declining the dialog ends the task before anything is sent.
  await choose(logic.inviteBySms.run, false);
  // The first confirmed try loses its answer, so the page has to stay open. The second try closes
  // it, and the single text counted below stands for both.
  loseAnswer("colleague/invite");
  await choose(logic.inviteBySms.run, true);
  expect(logic.page.isOpen).toBe(true);
  await choose(logic.inviteBySms.run, true);
  expect([logic.page.isOpen, VelmoraToast.text]).toEqual([false, "邀请成功!"]);
  expect(backend.world.account.texts.where("phone", STRANGER)).toHaveLength(1);

  await signIn(backend, STRANGER, RoleType.Recruitment);
  // The setting step kept in the profile decides the next page, which for this invited number is
  // the invitation.
  profile().toNextPage(profile().userSettingStep!);
  const invited = await reach(InviteJoinCompanyLogic);
  await invited.companyInfo.load();
  expect(invited.companyInfo.value).toMatchObject({ innerPost: "招聘专员", leaves: null });
  invited.form.change({ name: "李雷", avatar: "/storage/drawn/avatar/m1.svg", email: "li@example" });
  // The address has no dot after its at sign, so the form refuses it and nobody joins yet.
  await invited.joinCompany.run();
  expect(VelmoraToast.text).toBe("请输入正确的邮箱");
  invited.form.change({ email: "li＠example。com " }); // kept since an earlier version of the app
  // This time the full-width signs and the trailing space are accepted, and the account ends up
  // with the plain half-width spelling.
  await invited.joinCompany.run();
  expect(companyOf(STRANGER)).toBe(companyOf(ADMINISTRATOR));
  expect(accountOf(backend, STRANGER).email).toBe("li@example.com");
  expect(navigator.page?.name).toBe("/enterprise/real_name");
});

test("a scanned code opens the invitation for its number alone, and a job seeker who refuses goes on as one", async () => {
  const logic = await inviting(SEEKER);
  let code = "";
  answerOnce("checkInvite", async (pass) => {
    const reply = await pass();
    // A response body can be read only once. The test reads a clone and leaves the original for
    // the app.
    code = invitationIn((await reply.clone().json()).data)!;
    return reply;
  });
  // Saying no to saving ends the task. The code is known by then, as it was taken from the
  // server's reply before the dialog opened.
  await choose(logic.inviteByQrCode.run, false);
  await signIn(backend, "13903160002");
  // The promise is kept instead of awaited, so that the test can look at the dialog and close it
  // first.
  const refused = openInvitation(code);
  await settled();
  expect(navigator.top?.kind).toBe("dialog");
  navigator.top?.close();
  await refused;

  await signIn(backend, SEEKER);
  await openInvitation(code);
  const invited = await reach(InviteJoinCompanyLogic);
  await invited.refuseInviteCompany.run();
  expect([profile().roleType, navigator.page?.name]).toEqual([RoleType.Jobhunter, "/jobhunter/home"]);
});

test("an invitation that was answered on another phone keeps nobody on its page", async () => {
  await signIn(backend, "13803169000", RoleType.Recruitment);
  profile().toNextPage(profile().userSettingStep!);
  const logic = await reach(InviteJoinCompanyLogic);
  // The invitation disappears on the server while its page is still open, as if it had been
  // answered elsewhere. Refusing it must then still lead on to another page.
  backend.world.team.invitations.delete(profile().inviteJoinCompanyId!);
  backend.store.commit();
  await logic.refuseInviteCompany.run();
  await vi.waitFor(() => expect(navigator.page?.name).toBe("/enterprise/certification"), 10_000);
});

test("who asks to join is let in or not, never both", async () => {
  const { name } = backend.world.market.companies.get(companyOf(ADMINISTRATOR)!)!;
  await signIn(backend, STRANGER, RoleType.Recruitment);
  const { recruiter } = accountOf(backend, STRANGER);
  // The face check and the real name are written straight into the records, so the test need not
  // go through those steps.
  Object.assign(recruiter!.company, { faceAuth: "1", realName: "李雷" });
  backend.store.commit();
  const ours = { corporationName: name, outPost: "招聘经理" };
  await EnterpriseApi.nameCompany({ avatar: "", ...ours, flowId: null, mode: null });
  await profile().getUserInfo({ isToNextPage: true });
  const join = await reach(JoinCompanyLogic);
  // The choices are built from the real name: first the full name, then the surname 李 with each of
  // two forms of address.
  expect(join.outNameList).toEqual(["李雷", "李女士", "李先生"]);
  join.form.change({ email: "li@example.com", outName: "李先生" });
  join.companyEnterflow();
  await vi.waitFor(() => expect(navigator.page?.name).toBe("/enterprise/enterprise_audit"), 10_000);

  await signIn(backend, ADMINISTRATOR, RoleType.Recruitment);
  const { pending, done, decide, page } = openLogic(CompanyApproveColleagueLogic);
  // Both lists are loaded up front because the tab titles carry their counts.
  await Promise.all([pending.refresh(), done.refresh()]);
  await settled();
  // A function, so that each call reads the titles anew; the counts move once a decision is
  // through.
  const titles = () => page.use(CompanyApproveColleagueLogic).titles;
  expect(titles()).toEqual(["待审批(1)", "已审批(0)"]);
  // Holding back the answer keeps the acceptance under way while the rejection is asked for. Both
  // go through the same `decide` task, and the checks below expect the first to count: one request
  // done, with the status of an acceptance.
  const release = holdAnswer("doApprove");
  const request = pending.rows[0]!;
  const decisions = [decide.run(request, Decision.accept), decide.run(request, Decision.reject)];
  release();
  await Promise.all(decisions);
  await vi.waitFor(() => expect(titles()).toEqual(["待审批(0)", "已审批(1)"]), 10_000);
  expect([done.rows[0]?.status, pending.state]).toEqual([Decision.accept, "empty"]);
  expect(accountOf(backend, STRANGER).recruiter).toMatchObject({
    corporationId: companyOf(ADMINISTRATOR),
    outName: "李先生",
  });
});

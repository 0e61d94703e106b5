/*
 * Drives the administrator's team pages through their logic objects and compares what those hold
 * with what the backend has stored. Each test starts its own app through asAdministrator, opens
 * one or more logics, loads their lists and then acts. Sheets and dialogs are answered through
 * choose, with the value the user would have picked. Where a logic refreshes its lists without
 * waiting for them, the test calls settled before it looks at the rows. Lost, held or failing
 * answers are arranged before the call that is to meet them.
 */
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import {
  answerOnce,
  choose,
  holdAnswer,
  lastCode,
  loseAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
} from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { accountOf } from "../../../../backend/testing";
import { AddressFormLogic } from "../work_address/address_form/address_form_logic";
import { CompanyStatisticJoinLogic } from "./census/census_logic";
import { CompanyColleagueManageLogic } from "./colleagues/company_colleague_manage_logic";
import { CompanyRecruitManageLogic } from "./manage/company_recruit_manage_logic";
import { PostCorrelationLogic } from "./posts/post_correlation_logic";
import { DoTransferAdminLogic } from "./transfer/do_transfer_admin_logic";
import { TransferAdminLogic } from "./transfer/transfer_admin_logic";

const ADMINISTRATOR = "13803160001";
const COLLEAGUE = "13803160002";

/**
 * Signs in the administrator as a recruiter. The colleague returned here is the account as read at
 * the start, so the tests call accountOf again to see what a change has done.
 */
async function asAdministrator() {
  const backend = startApp();
  const { userInfo } = await signIn(backend, ADMINISTRATOR, RoleType.Recruitment);
  return { backend, me: userInfo!.userId!, colleague: accountOf(backend, COLLEAGUE) };
}

test("colleagues are sifted, get another duty, and move between the lists when they are shut out", async () => {
  const { backend, me, colleague } = await asAdministrator();
  const logic = openLogic(CompanyColleagueManageLogic);
  const { colleagues, banned, logs } = logic;
  const idsIn = ({ rows }: typeof colleagues) => rows.map(({ userId }) => userId);
  await Promise.all([colleagues.refresh(), banned.refresh(), logs.refresh()]);
  expect(idsIn(colleagues)).toHaveLength(3);
  expect(colleagues.rows.filter(logic.isOneself).map(({ userId }) => userId)).toEqual([me]);

  // Setting a name that is not empty loads nothing by itself, so the list is restarted by hand, as
  // submitting the search field does.
  logic.setName(colleague.nickName!);
  await colleagues.restart();
  expect(idsIn(colleagues)).toEqual([colleague.id]);
  // Takes whichever of the codes 1 and 2 the colleague does not have: 1 gives 2, anything else
  // gives 1. With the code they already have, switchDuty would send nothing.
  const duty = new DefaultModel({ id: 1, code: colleague.recruiter!.interiorPost === 1 ? 2 : 1, name: "职务" });
  await choose(() => logic.switchDuty.run(colleagues.rows[0]!), duty);
  expect(accountOf(backend, COLLEAGUE).recruiter!.interiorPost).toBe(duty.code);
  // Emptying the name lifts the first sieve, so the colleague is then found by the new duty alone.
  logic.setName("");
  await choose(logic.chooseDuty.run, duty);
  expect(idsIn(colleagues)).toContain(colleague.id);

  // The row is looked up anew on each call, because the lists are refreshed between the calls.
  const shutOut = () => logic.decide.run("block", colleagues.rows.find(({ userId }) => userId === colleague.id)!);
  // Declining the question must leave the account as it was; the same question is then accepted.
  await choose(shutOut, false);
  expect(accountOf(backend, COLLEAGUE).recruiter!.disabledAt).toBeNull();
  await choose(shutOut, true);
  // The task ends before the three lists have been refreshed, since done starts those refreshes
  // without waiting for them.
  await settled();
  expect([VelmoraToast.text, idsIn(banned), logs.rows[0]?.type]).toEqual(["修改成功!", [colleague.id], 3]);
  expect(idsIn(colleagues)).not.toContain(colleague.id);
  await choose(() => logic.decide.run("unblock", banned.rows[0]!), true);
  await settled();
  expect([banned.state, idsIn(colleagues)]).toEqual(["empty", expect.arrayContaining([colleague.id])]);

  // Even when the answer to the change is lost, the finally block in done refreshes the lists, so
  // the colleague is gone from the rows.
  loseAnswer("changePost");
  await choose(() => logic.decide.run("kit", colleagues.rows.find(({ userId }) => userId === colleague.id)!), true);
  await settled();
  expect(idsIn(colleagues)).not.toContain(colleague.id);
});

test("the role is handed over once, to somebody who is still there, and its old owner signs in anew", async () => {
  const { backend, me, colleague } = await asAdministrator();
  const logic = openLogic(TransferAdminLogic);
  await logic.colleagues.refresh();
  expect(logic.colleagues.rows.map(({ userId }) => userId)).not.toContain(me);
  // With nobody selected, going on shows a request to choose and leads nowhere.
  await logic.goOn.run();
  expect(VelmoraToast.text).toBe("请选择一位同事");
  logic.selected = logic.colleagues.rows.find(({ userId }) => userId === colleague.id)!;
  await logic.goOn.run();
  expect(navigator.page?.args).toEqual({ userId: colleague.id });
  // Returning null for a row takes it out of the list, and the selection must not outlive the row
  // it points to.
  logic.colleagues.update((row) => (row.userId === colleague.id ? null : row));
  expect(logic.selected).toBeNull();

  const last = openLogic(DoTransferAdminLogic, { userId: colleague.id });
  await last.confirm.run();
  expect(VelmoraToast.text).toBe("请输入验证码");
  backend.clock.advance(60_000);
  expect(await last.send()).toBe(true);
  last.code = lastCode(backend, ADMINISTRATOR);
  // The first confirmation reaches the backend but its answer is lost, so the administrator stays
  // signed in. The second one brings up a question, and accepting it ends in the sign-out.
  loseAnswer("changeAdmin");
  await last.confirm.run();
  expect(find(ProfileController).isLogin).toBe(true);
  await choose(last.confirm.run, true); // what the lost answer said
  expect(accountOf(backend, COLLEAGUE).recruiter!.role).toBe("1");
  expect([find(ProfileController).isLogin, navigator.page?.name]).toEqual([false, "/login"]);
});

test("figures that nobody knows are none, and a new month forgets the number of the old one", async () => {
  await asAdministrator();
  const { census } = openLogic(CompanyRecruitManageLogic);
  // Spoils just the next answer: the first load fails and leaves no value, and the second one gets
  // real figures.
  answerOnce("/company/census", () => Response.json({ code: 500, msg: "系统繁忙" }));
  await census.load();
  expect([census.state, census.value]).toEqual(["failed", null]);
  await census.load();
  expect(census.value?.nologin).toEqual(expect.any(Number));

  const joined = openLogic(CompanyStatisticJoinLogic);
  await joined.colleagues.refresh();
  expect(joined.count).toBe(joined.colleagues.rows.length);
  // Keeps the answer back until answer is called, so that the count can be looked at while the new
  // month is still loading.
  const answer = holdAnswer("/company/enterList", () => Response.json({ code: 500, msg: "系统繁忙" }));
  // Picks the following month and wraps at the end of the year: 5 gives 6, and 12 gives 12 % 12 +
  // 1 = 1. It always differs from the current month, which chooseMonth would otherwise ignore.
  const choosing = choose(joined.chooseMonth.run, (joined.month % 12) + 1);
  await settled();
  expect(joined.count).toBeNull();
  answer();
  await choosing;
  expect([joined.count, joined.colleagues.message]).toEqual([null, "系统繁忙"]);
});

test("the company's open posts come page by page, whoever has published them", async () => {
  const { backend, me, colleague } = await asAdministrator();
  // One of the administrator's own posts serves as the pattern for 45 posts of the colleague. Post
  // 1 has status 0 and must stay out of the list; 2 to 45 have status 1.
  const [first] = backend.world.market.posts.where("belonger", me);
  for (let id = 1; id <= 45; id++)
    backend.world.market.posts.set(id, {
      ...first!,
      id,
      title: "夜班店长",
      belonger: colleague.id,
      status: id === 1 ? 0 : 1,
    });
  const { posts, addresses } = openLogic(PostCorrelationLogic);
  await posts.refresh();
  // Asks for page after page until the list says it has ended, as the 44 expected posts must all
  // be among the rows.
  while (posts.more !== "end") await posts.loadMore();
  const ids = posts.rows.map(({ publishPostId }) => publishPostId);
  expect(ids).toEqual(expect.arrayContaining(Array.from({ length: 44 }, (_, at) => at + 2)));
  expect(ids).not.toContain(1);
  expect(posts.rows.find(({ publishPostId }) => publishPostId === 2)?.postName).toBe("夜班店长"); // not what kind of post
  await addresses.refresh();
  expect(addresses.rows[0]?.beDefault).toBe(1);
});

test("a wrong address can be corrected, whoever has added it", async () => {
  const { backend, me, colleague } = await asAdministrator();
  // A function rather than a value, so that the last check reads the company again after the form
  // has saved.
  const company = () => backend.world.market.companies.get(colleague.recruiter!.corporationId!)!;
  const [seat] = company().addresses;
  // Makes two addresses from one: id 1 by the administrator and id 2 by the colleague. They differ
  // in id and maker alone, so the final check shows which of them was changed.
  company().addresses = [me, colleague.id].map((maker, nth) => ({ ...seat!, id: nth + 1, maker, beDefault: 0 }));
  backend.store.commit();
  const { addresses, toAddress } = openLogic(PostCorrelationLogic);
  await addresses.refresh();
  // Opens the address that the colleague has added. Saving it must change the second entry and
  // leave the first with its old details.
  toAddress(addresses.rows.find(({ addrId }) => addrId === 2)!);
  const form = await reach(AddressFormLogic);
  form.setDoor("5层");
  await form.save.run();
  expect(company().addresses.map(({ details }) => details)).toEqual([seat!.details, "5层"]);
});

/*
 * Plays the onboarding of companies from end to end: newcomers send the app's requests, operators
 * press buttons at the desk, and the tests compare the user record, the desk, text messages and
 * notices. Most tests share one backend and its clock, so accounts, companies, remittances and
 * elapsed days carry over from one to the next. Each newcomer there needs a phone number of their
 * own, and a test that decides the first review relies on earlier tests having emptied the queue.
 * The tests about a missing or changed bank account start backends of their own.
 */
import { afterEach, expect, test, vi } from "vitest";
import { banAccount, unbanAccount } from "../account/ban.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import { createBackend } from "../app.ts";
import { DAY, MINUTE } from "../clock.ts";
import { noticesOf } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { accountOf, askOddly, deskEntries, newBackend, oddBodies, tryOut } from "../testing.ts";

/**
 * A file address that the server accepts as an upload; the first test shows that one from
 * elsewhere is turned down.
 */
const LICENCE = "/storage/drawn/scene/office-1.svg";
const backend = tryOut();
const { clock, world } = backend;

// The test of the bank account setting stubs an environment variable, which would otherwise stay
// set for the tests after it.
afterEach(() => vi.unstubAllEnvs());

const reviews = () => deskEntries(backend, "reviews");
/**
 * The list is read anew for each press and its first entry taken, so the company that is meant has
 * to stand first in the queue.
 */
const decide = (label: string, cause = "") => reviews()[0]!.press(label, cause);

/** A newcomer's phone, and what their user record says. */
async function newcomer(phone: string, town = backend) {
  const { call, token } = await town.phoneOf(phone, 2);
  const record = async () => (await call("GET", "/user/info")).data;
  const send = (step: string, said: object = {}) => call("POST", "/company/createflow", { step, ...said });
  // The first request opens a case and returns its id, the second confirms the case and moves the
  // step on. Everybody proven this way is called 方晓, so a search for that name finds several
  // founders.
  const prove = async () => {
    const { data } = await call("PUT", "/user/face/initFace", { name: "方晓", cardId: "131082199001011234" });
    return call("GET", `/user/face/checkFace?certifyId=${data}`);
  };
  return { call, token, record, send, prove };
}

test("a company is founded, refused twice, mended and passed, and its founder administers it", async () => {
  const { call, record, send, prove } = await newcomer("13712340001");
  expect(await record()).toMatchObject({ step: Step.begin });
  await send("1", { corporationName: "三河青禾文化有限公司", outPost: "店长", avatar: "" });
  expect(await record()).toMatchObject({ step: Step.proveToFound, info: { mode: 1, outPost: "店长" } });
  await prove();
  // Flow.prove keeps the first 3 and the last 4 characters with 11 stars between them, so the 18
  // characters keep their length and the full number is not in the record.
  expect(await record()).toMatchObject({ step: Step.found, info: { realName: "方晓", cardId: "131***********1234" } });

  // A trade of 0 counts as none chosen, and the step has to be sent again.
  expect(await send("3", { corporationAbbreviation: "青禾", trade: 0, scale: 2 })).toMatchObject({ msg: "请选择行业" });
  await send("3", { corporationAbbreviation: "青禾", trade: 101, scale: 2 });
  const { remitted, remittedEndTime } = (await record()).info;
  await send("4");
  await send("3", { corporationAbbreviation: "青禾文化", trade: 101, scale: 2 }); // gone back
  // assignRemittance returns early while the last day is still ahead. Otherwise going back a page
  // would change an amount that the founder may have paid already.
  expect((await record()).info).toMatchObject({ remitted, remittedEndTime });
  await send("4");
  expect(await send("5", { businessLicense: "http://elsewhere.com/x.png" })).toMatchObject({ code: 500 });
  await send("5", { businessLicense: LICENCE });
  expect(await send("1", { corporationName: "x", outPost: "y" })).toMatchObject({ code: 500 }); // under review

  // The two causes are split at the semicolon and go to the faults in order: the transfer is fault
  // 1, the licence fault 2.
  decide("两项都有误", "金额不符；看不清");
  const { info, step } = await record();
  expect(step).toBe(Step.refused);
  expect(info.approve.failCause).toEqual([
    { step: "1", cause: "金额不符" },
    { step: "2", cause: "看不清" },
  ]);
  // A transfer has 7 days, so after 8 the old last day has passed, and retrieving the application
  // sets a later one.
  clock.advance(8 * DAY); // the amount's time is over
  expect((await call("GET", "/company/createflow/retrieve")).data.remittedEndTime > remittedEndTime).toBe(true);
  expect(await call("POST", "/company/createflow/resubmit", {})).toMatchObject({ msg: "请重新上传营业执照" });
  await call("PUT", "/company/createflow/reupload", { businessLicense: LICENCE });
  await call("POST", "/company/createflow/resubmit", {});
  // Now the licence was not refused, so the next resubmit goes through without another upload. No
  // cause is typed, which leaves the usual text in place.
  decide("打款有误");
  await call("POST", "/company/createflow/resubmit", {});
  decide("通过");

  expect(await record()).toMatchObject({
    step: Step.passed,
    info: { role: "1", companyName: "三河青禾文化有限公司", abbreviation: "青禾文化", realName: "方晓" },
  });
  expect(world.account.texts.where("phone", "13712340001").at(-1)!.text).toContain("已通过");
  await call("GET", "/user/page/rm");
  expect(await record()).toMatchObject({ step: Step.firstPost });
  const { complaints } = world.support;
  const penalty = { reason: "", result: "", until: clock.now() + DAY, isClosed: false };
  // A copy of an existing complaint serves as a one-day penalty for the founder. It is deleted
  // again below, so that the ban does not reach into the requests that follow.
  complaints.set(1, { ...complaints.look()[0]!, id: 1, respondentId: accountOf(backend, "13712340001").id, penalty });
  expect(await record()).toMatchObject({ step: Step.home }); // nobody waits there for a ban to end
  complaints.delete(1);
  expect((await call("GET", "/company/view/")).data).toMatchObject({
    financeStage: null, // nobody has asked for it
    business: { legalPersonName: "方晓" },
  });
  const colleagues = await call("GET", "/company/colleague/colleagueListPc");
  expect(colleagues).toMatchObject({ rows: [{ interiorPostStr: "店长" }] });
});

test("a refusal by mistake is found and taken back, until the company is handed in anew", async () => {
  const { call, record, send, prove } = await newcomer("13712340031");
  await send("1", { corporationName: "三河青松文化有限公司", outPost: "店长", avatar: "" });
  await prove();
  await send("3", { corporationAbbreviation: "青松", trade: 101, scale: 2 });
  await send("4");
  await send("5", { businessLicense: LICENCE });
  // Refused and approved companies are missing from the plain list, so this test has to search for
  // them.
  const found = (sought: string) => deskEntries(backend, "reviews", sought);
  // The amount is noted before the refusal, because retrieving the application later assigns
  // another one. What has to go back is the sum that was asked for when they handed in.
  const { remitted } = (await record()).info;
  found("青松")[0]!.press("两项都有误");
  clock.advance(8 * DAY);
  await call("GET", "/company/createflow/retrieve"); // another amount, which nobody has paid
  expect(reviews().some(({ title }) => title.includes("青松"))).toBe(false);
  expect(found("13712340031")[0]!.text).toContain("未通过的原因：未收到您的对公打款；营业执照不清晰");
  found("青松")[0]!.press("通过");
  expect((await record()).step).toBe(Step.passed);
  const owed = (sought = "") =>
    deskEntries(backend, "remittances", sought).filter(({ title }) => title.includes("青松"));
  const [sum, whose] = [`¥${remitted.toFixed(2)}`, "“三河青松文化有限公司”"];
  // Approval has called remittances.receive, so the title does not carry 未核实到账.
  expect(owed().map(({ title }) => title)).toEqual([`${sum} · ${whose}`]);
  owed()[0]!.press("已退回");
  // An entry that is settled leaves the plain list but can still be searched for, with its outcome
  // in the title. That is what makes reopening it possible, and the founder is told of that in a
  // notice.
  expect([owed(), owed("青松")]).toMatchObject([[], [{ title: `${sum} · 已退回 · ${whose}` }]]);
  owed("13712340031")[0]!.press("未退回");
  expect(owed()).toMatchObject([{ title: `${sum} · ${whose}` }]);
  expect(noticesOf(backend, accountOf(backend, "13712340031").id)[0]).toMatchObject({ title: "认证款尚未退回" });

  const company = () => world.market.companies.look().find(({ name }) => name === "三河青松文化有限公司")!;
  // This text is a marker: when the same founder is approved again, flow.pass takes over the old
  // company's data because the application remembers in founded which company it was. The check
  // comes further down.
  Object.assign(world.market.companies.get(company().id)!, { introduction: "青松的介绍" });
  // Takes an approval back and checks that the founder is out of the company, which itself stays
  // with its licence marked as unchecked. The search is by person, so the right company is picked
  // by its title.
  const undo = async (label: string) => {
    await found("方晓")
      .find(({ title }) => title.includes("青松"))!
      .press(label); // nor was it good to pass them
    expect(await record()).toMatchObject({ step: Step.refused, info: { corporationId: null, mode: 1 } });
    expect(company().licenceCheckedAt).toBeFalsy();
  };
  await undo("两项都有误");
  // The transfer was among the faults, so flow.refuse has assigned a new amount at once.
  expect((await record()).info.remitted).toBeGreaterThan(0);
  await call("PUT", "/company/createflow/reupload", { businessLicense: LICENCE });
  await call("POST", "/company/createflow/resubmit", {}); // they have paid once more
  found("青松")[0]!.press("通过");
  // Each approval leaves a transfer of its own to be returned: the first from before the approval
  // was taken back, the second from the new payment.
  expect(owed()).toHaveLength(2);
  // Without fault 1 no new amount is assigned, and the old one is cleared because it goes back to
  // the payer.
  await undo("执照有误");
  expect((await record()).info).not.toHaveProperty("remitted"); // both go back
  found("青松")[0]!.press("通过");
  expect(company().introduction).toBe("青松的介绍");
  const members = new Members(backend);
  const numbers = ["13712340034", "13712340038"] as const;
  const [heir, colleague] = [await newcomer(numbers[0]), await newcomer(numbers[1])];
  // Both are put into the company directly, without a request that somebody would have to approve.
  for (const number of numbers) members.join(accountOf(backend, number), company(), null);
  const founder = accountOf(backend, "13712340031");
  // The ban takes the founder out of the company, and the first of the two who joined becomes the
  // one who answers for its licence. The approval can then be taken back through that account.
  banAccount(backend, founder);
  const [entry, ...others] = found("青松"); // whoever administers it answers for its licence
  expect(others).toEqual([]);
  const question = entry!.actions!.find(({ label }) => label === "执照有误")!.preview!("看不清");
  // The founder is out and the heir is the one being refused, so of the three people one colleague
  // is left to count.
  expect(question).toBe("看不清\n将撤销认证，关闭其职位，取消其面试。另有1名同事将退出该企业，并收到通知。");
  await entry!.press("执照有误");
  expect(members.of(company().id)).toEqual([]);
  // The two end differently: the heir holds the refused application and can mend it, while the
  // colleague starts from the beginning and learns why by text message.
  expect((await heir.record()).step).toBe(Step.refused);
  expect((await colleague.record()).step).toBe(Step.begin);
  expect(world.account.texts.where("phone", numbers[1]).at(-1)!.text).toContain("认证已撤销");
  unbanAccount(backend, world.account.accounts.get(founder.id)!);
  expect(members.of(company().id)).toEqual([]); // it stays closed
});

test("whoever is banned founds nothing and waits for nobody, and is back once that was a mistake", async () => {
  const [founder, applicant] = [await newcomer("13712340035"), await newcomer("13712340036")];
  // Gives the titles in both sections for this one company, so that what other tests left behind
  // does not matter.
  const shown = () =>
    ["reviews", "remittances"].map((section) => deskEntries(backend, section, "青柏").map(({ title }) => title));
  await founder.send("1", { corporationName: "三河青柏文化有限公司", outPost: "店长", avatar: "" });
  await founder.prove();
  await founder.send("3", { corporationAbbreviation: "青柏", trade: 101, scale: 2 });
  await founder.send("4");
  await founder.send("5", { businessLicense: LICENCE });
  const waiting = shown();
  expect(waiting).toMatchObject([[expect.stringContaining("青柏")], []]);
  // This company exists already and has members, so the applicant goes the way of joining and ends
  // up waiting for an answer.
  await applicant.send("1", { corporationName: "三河弘远科技有限公司", outPost: "文员", avatar: "" });
  await applicant.prove();
  await applicant.call("POST", "/company/enterflow", { email: "a@b.cn", outName: "方晓" });
  expect((await applicant.record()).step).toBe(Step.asked);

  const both = () => ["13712340035", "13712340036"].map((phone) => accountOf(backend, phone));
  for (const one of both()) banAccount(backend, one);
  // With the ban the application leaves the queue, and its transfer is due to go back. No approval
  // has confirmed the payment, hence the mark.
  expect(shown()).toMatchObject([[], [expect.stringContaining("未核实到账")]]);
  for (const one of both()) unbanAccount(backend, one);
  // Lifting the ban restores both lists exactly: the application waits again and the transfer is
  // no longer due.
  expect(shown()).toEqual(waiting);
  decide("通过");
  expect(both().map(({ recruiter }) => recruiter!.step)).toEqual([Step.passed, Step.rejected]); // who has asked can ask anew
});

// Two people hand in the same name before either is approved, so both are on the way to founding.
// The first approval creates the company, and the second finds it there with a member and turns
// into joining.
test("who names a company that is here already joins it, also when it was founded meanwhile", async () => {
  const [first, second] = [await newcomer("13712340002"), await newcomer("13712340003")];
  const name = "三河同名（燕郊）商贸有限公司";
  const handIn = async ({ send, prove }: typeof first, corporationName = name) => {
    await send("1", { corporationName, outPost: "总经理" });
    await prove();
    await send("3", { corporationAbbreviation: "同名", trade: 101, scale: 1 });
    await send("4");
    await send("5", { businessLicense: LICENCE });
  };
  await handIn(first);
  // The zero-width space makes this a different string, yet it looks the same. Names are compared
  // by asSeen, so it must not become a second company.
  await handIn(second, "三河同名（燕郊）\u200b商贸有限公司");
  decide("通过");
  decide("通过");
  const steps = [await first.record(), await second.record()];
  // Which of the two is approved first is left open, so the steps are compared in sorted order.
  expect(steps.map(({ step }) => step).sort()).toEqual([Step.passed, Step.join].sort());
  const late = steps.find(({ step }) => step === Step.join);
  expect(late.info).toMatchObject({ mode: 2, corporation: { name }, boss: [{ bossName: "方晓" }] });
  expect(world.account.texts.where("phone", late.info.phone).at(-1)!.text).toContain("申请加入");

  const founder = steps.find(({ step }) => step === Step.passed).info;
  const account = accountOf(backend, founder.phone);
  // With its founder gone the company has no members, so it cannot be joined, and the next
  // applicant founds it anew.
  new Members(backend).leave(account, account);
  const third = await newcomer("13712340007"); // nobody is left who could let them in
  await handIn(third, "三河同名(燕郊) 商贸有限公司");
  decide("通过");
  // The id is the same as before: flow.pass reuses the company of that name and does not create a
  // second one. Half-width brackets and a space make no difference to the match.
  expect((await third.record()).info).toMatchObject({ role: "1", corporationId: founder.corporationId });
});

// The first list holds placeholders and phrases that any shop without a name could enter; since
// equal names mean the same company, strangers would end up in one. The second list has real names
// that come close to these, or that use digits, Latin letters, Tibetan or Uyghur.
test("whose licence has no name is asked for their own and the shop's, in place of what strangers would share", async () => {
  const { send } = await newcomer("13712340041");
  const answerTo = async (corporationName: string) => (await send("1", { corporationName, outPost: "店主" })).code;
  const none = "****|＊ ＊ ＊|/|——|xxx|无|没有|（无字号）|暂无名称|无字号个体工商户|个体户(无字号)|个人经营".split("|");
  const names = "王芳（芳芳小吃）|个体工商户（王芳）|无名小吃|7·11|བོད་ཟས།|ئۇيغۇر تائاملىرى|Xx咖啡".split("|");
  // The name is compared along with the code, so that a failure shows which name it was.
  for (const name of none) expect([name, await answerTo(name)]).toEqual([name, 500]);
  for (const name of names) expect([name, await answerTo(name)]).toEqual([name, 200]);
});

test("what was remitted stays at the desk until it has gone back, whatever became of its company", async () => {
  const { remittances } = world.onboarding;
  // Later checks compare the whole list, so transfers left by earlier tests have to go first.
  for (const { id } of remittances.look()) remittances.delete(id);
  const entries = () => deskEntries(backend, "remittances");
  // The amounts are drawn at random between 0.01 and 9.99, so one digit before the point is enough
  // for the pattern. The digits 47 and 3, for example, make 10 * 47 + 1 + 3 = 474 cents, or 4.74.
  const due = () => entries().map(({ title }) => title.replace(/¥\d\.\d\d/, "¥"));
  const found = async (phone: string, corporationName: string) => {
    const one = await newcomer(phone);
    await one.send("1", { corporationName, outPost: "总经理" });
    await one.prove();
    await one.send("3", { corporationAbbreviation: "款", trade: 101, scale: 1 });
    await one.send("4");
    return one;
  };
  const handIn = ({ send }: Awaited<ReturnType<typeof found>>) => send("5", { businessLicense: LICENCE });

  const passed = await found("13712340011", "三河退款甲有限公司");
  await handIn(passed);
  const { remitted } = (await passed.record()).info;
  // While the application is under review its transfer is not due to go back; approval makes it
  // so.
  expect(due()).toEqual([]);
  decide("通过");
  expect(entries()[0]).toMatchObject({
    title: `¥${remitted.toFixed(2)} · “三河退款甲有限公司”`,
    text: expect.stringContaining("“方晓”（13712340011）"),
  });
  entries()[0]!.press("未收到"); // somebody had looked at the licence alone
  expect(due()).toEqual([]);
  // Marked as not received, the entry is off the plain list, and the search brings it up to be
  // reopened. It then stands in the list again further down.
  deskEntries(backend, "remittances", "甲")[0]!.press("已收到");

  const elsewhere = await found("13712340012", "三河退款乙有限公司");
  // Beginning with another company gives up the first application after its transfer was
  // announced, so that sum is owed although nobody has confirmed it.
  await elsewhere.send("1", { corporationName: "三河退款甲有限公司", outPost: "店长" });
  await found("13712340013", "三河退款丙有限公司");
  await cancelAccount(backend, accountOf(backend, "13712340013"));
  const refused = await found("13712340014", "三河退款丁有限公司");
  await handIn(refused);
  // A refusal of the licence alone leaves the application open and its transfer in use, which is
  // why this company is missing from the first list below and appears once its time is over.
  decide("执照有误");
  const unsure = ["乙", "丙"].map((name) => `¥ · 未核实到账 · “三河退款${name}有限公司”`);
  expect(due()).toEqual(["¥ · “三河退款甲有限公司”", ...unsure]);
  clock.advance(8 * DAY); // the one that was refused has given up
  expect(due()).toEqual(["¥ · “三河退款甲有限公司”", ...unsure, "¥ · 未核实到账 · “三河退款丁有限公司”"]);

  // The list is read anew for each press, so the positions shift. After 甲 is settled it reads 乙,
  // 丙, 丁; position 1 is then 丙, whose account is cancelled, and position 0 after that is 乙.
  const press = (nth: number, label: string) => entries()[nth]!.press(label);
  press(0, "已退回");
  press(1, "已退回"); // nobody reads of it
  press(0, "未收到");
  expect(due()).toEqual(["¥ · 未核实到账 · “三河退款丁有限公司”"]);
  const [notice] = noticesOf(backend, accountOf(backend, "13712340011").id);
  expect(notice).toMatchObject({ title: "认证款已退回", content: expect.stringContaining(remitted.toFixed(2)) });
});

test("who has paid in time and comes back late keeps the amount, unless it was refused or has gone back", async () => {
  // Drawn amounts end at 9.99, so finding 10.01 again proves that it was kept and not drawn anew.
  const SUM = 10.01; // nobody is given that by chance
  const { call, record, send, prove } = await newcomer("13712340042");
  // Sets the amount directly in the record, outside of any request, and therefore commits the
  // store itself.
  const give = () => {
    accountOf(backend, "13712340042").recruiter!.company.remitted = SUM;
    backend.store.commit();
  };
  const owed = () => deskEntries(backend, "remittances").filter(({ title }) => title.includes("青竹"));
  // Nine days outlast the seven that a transfer has, so each call lets the last day pass before
  // the application is retrieved. There has to be a new last day in any case; the result tells
  // whether the amount stayed the same.
  const keepsIt = async () => {
    clock.advance(9 * DAY);
    const { remitted, remittedEndTime } = (await call("GET", "/company/createflow/retrieve")).data;
    expect(Date.parse(remittedEndTime)).toBeGreaterThan(clock.now());
    return remitted === SUM;
  };
  await send("1", { corporationName: "三河青竹文化有限公司", outPost: "店长", avatar: "" });
  await prove();
  await send("3", { corporationAbbreviation: "青竹", trade: 101, scale: 2 });
  give();
  expect(await keepsIt()).toBe(true);
  await send("4"); // says that they have paid
  // Retrieving has prolonged the transfer that was announced, so it is not due to go back. The
  // order matters, as owed() is read after keepsIt() has finished.
  expect([await keepsIt(), owed()]).toEqual([true, []]);
  // This time nobody comes back to retrieve the application, so the transfer counts as over and
  // turns up at the desk.
  clock.advance(9 * DAY);
  owed()[0]!.press("已退回");
  expect(await keepsIt()).toBe(false);

  give();
  await send("4");
  await send("5", { businessLicense: LICENCE });
  reviews().at(-1)!.press("打款有误");
  // The operator has said that this payment did not arrive, so the founder gets another amount to
  // pay.
  expect(await keepsIt()).toBe(false);
  owed()[0]!.press("未收到");
  give();
  // The earlier transfer is closed as missing and does not stand in the way: an amount that has
  // not been announced yet is kept too.
  expect(await keepsIt()).toBe(true); // paid anew since, and not yet said so
  await call("POST", "/company/createflow/resubmit", {});
  reviews().at(-1)!.press("通过");
  expect((await record()).step).toBe(Step.passed);
  // One entry alone is left, for the payment that the approval confirmed; the two earlier ones
  // were settled above.
  expect(owed().map(({ title }) => title)).toEqual([`¥${SUM} · “三河青竹文化有限公司”`]);
});

test.each([
  ["a sample town", "", true, false, "汐岚职选（示例）网络科技有限公司"],
  ["a developer's own machine", "", false, true, "汐岚职选（示例）网络科技有限公司"],
  ["a real town", "", false, false, undefined],
  ["a real town with an account", "昆山青禾有限公司 | 3205 0001 | 建设银行", false, false, "昆山青禾有限公司"],
])("the account into which companies pay in %s", async (_, setting, hasSamples, hasStandIns, name) => {
  vi.stubEnv("VITE_BANK_ACCOUNT", setting);
  // The module is already loaded through the imports above. Clearing the module cache makes the
  // dynamic import evaluate it again, with the stubbed setting in place.
  vi.resetModules();
  const { bankAccountIn } = await import("./remittances.ts");
  // bankAccountIn gets a world with just the one lookup that it needs here, which is why the type
  // has to be forced.
  const world = { market: { companies: { has: () => hasSamples } } };
  expect(bankAccountIn(world as never, hasStandIns)?.bankAccountName).toBe(name);
});

// Without an account, the step after the company's details is the licence. An app that still sends
// step 4 must not disturb that, and both the desk and the user record have to leave out the
// transfer altogether.
test("where there is no account the licence alone is checked, and nothing speaks of a transfer", async () => {
  const town = tryOut(newBackend({ standIns: false, bankAccount: null }));
  const { record, send, prove } = await newcomer("13712340001", town);
  await send("1", { corporationName: "三河青禾文化有限公司", outPost: "店长", avatar: "" });
  await prove();
  await send("3", { corporationAbbreviation: "青禾", trade: 101, scale: 2 });
  expect((await record()).step).toBe(Step.licence);
  await send("4"); // an older app, gone back to the page of the transfer
  await send("5", { businessLicense: LICENCE });
  const [review] = deskEntries(town, "reviews");
  expect(review!.actions!.map(({ label }) => label)).toEqual(["通过", "执照有误"]);
  expect(review!.text).toContain("未经人脸验证");
  review!.press("通过");
  expect((await record()).step).toBe(Step.passed);
  // addOnboardingDesk returns before adding this section, since there is no account and nobody
  // here was ever asked to pay.
  expect(town.desk.map(({ id }) => id)).not.toContain("remittances");
  expect(JSON.stringify([review, await record()])).not.toMatch(/款|bank|remitted/i);
});

// The same store and world are served by several backends in turn, each with a different account,
// while one founder is halfway through.
test("whoever has begun goes on when the account is corrected, dropped or named anew", async () => {
  const first = newBackend();
  const { store, world } = first;
  const { token, send, prove } = await newcomer("13712340001", tryOut(first));
  /** The server, started anew with another account. */
  const later = (bankAccount: typeof first.bankAccount) => {
    // The token comes from the first backend and still works, because the store and the world are
    // handed on.
    const { call, desk } = tryOut(createBackend({ store, world, standIns: true, bankAccount }));
    const record = async () => (await call("GET", "/user/info", undefined, token)).data;
    return {
      record,
      desk,
      say: (step: string, said = {}) => call("POST", "/company/createflow", { step, ...said }, token),
    };
  };
  await send("1", { corporationName: "三河青禾文化有限公司", outPost: "店长", avatar: "" });
  await prove();
  await send("3", { corporationAbbreviation: "青禾", trade: 101, scale: 2 });
  const before = await later(first.bankAccount).record();
  const account = { bankAccountName: "三河青山有限公司", bankAccountNumber: "1300 0001", openingBank: "建设银行" };
  // Correcting the account changes its three details in the record and nothing else: the amount,
  // the last day and the step stay as they were.
  expect(await later(account).record()).toEqual({ ...before, info: { ...before.info, ...account } });

  const without = later(null);
  // The founder had got as far as the transfer. With no account to pay into, the record leads
  // straight on to the licence.
  expect(await without.record()).toMatchObject({ step: Step.licence });
  expect((await without.record()).info).not.toHaveProperty("remitted");
  await without.say("5", { businessLicense: LICENCE });
  const facts = (desk: typeof first.desk) => deskEntries({ desk, store }, "reviews")[0]!.text;
  // Whether the desk speaks of a transfer depends on the account in force when it is read: the
  // same application shows the amount again once there is an account.
  expect([without, later(account)].map(({ desk }) => facts(desk).includes("应收打款"))).toEqual([false, true]);
});

test("a face case is its owner's, and for a while only", async () => {
  const [mine, other] = [await newcomer("13712340004"), await newcomer("13712340005")];
  for (const { send } of [mine, other]) await send("1", { corporationName: "三河甲有限公司", outPost: "总经理" });
  const name = "阿卜杜热合曼·阿卜杜热依木";
  const begin = async (cardId: string) =>
    mine.call("PUT", "/user/face/initFace", { name, cardId, mode: 1, flowId: 1, metaInfo: "" });
  // The characters for the month read 13, so this number cannot hold a date of birth.
  expect(await begin("131082199013011234")).toMatchObject({ msg: "请输入正确的证件号" });
  const { data } = await begin("131082 19900101 123ｘ");
  // Spaces are dropped and the full-width ｘ becomes a plain X before the case is stored, so a
  // number typed that way is accepted.
  expect(world.onboarding.cases.peek(data)).toMatchObject({ name, cardId: "13108219900101123X" });
  // Knowing the id of a case is not enough; it has to belong to the account that asks.
  expect(await other.call("GET", `/user/face/checkFace?certifyId=${data}`)).toMatchObject({ code: 500 });
  clock.advance(31 * MINUTE);
  expect(await mine.call("GET", `/user/face/checkFace?certifyId=${data}`)).toMatchObject({ code: 500 });
});

// Sends odd values for each field to each route. The four steps get rounds of their own, because
// the step decides which fields are looked at; one more round goes without a chosen step.
test("no malformed request breaks an operation", async () => {
  const { token, send } = await newcomer("13712340006");
  await send("1", { corporationName: "三河乙有限公司", outPost: "总经理" });
  const routes = [
    ["POST", "/company/createflow"],
    ["GET", "/company/createflow/retrieve"],
    ["PUT", "/company/createflow/reupload"],
    ["POST", "/company/createflow/resubmit"],
    ["PUT", "/user/face/initFace"],
    ["GET", "/user/face/checkFace"],
    ["GET", "/user/page/rm"],
  ].map(([method = "", path = ""]) => ({ method, path }));
  const keys =
    "step corporationName outPost avatar corporationAbbreviation trade scale businessLicense name cardId certifyId";
  const bodies = [..."1345"].flatMap((step) => oddBodies(keys, { step }));
  await askOddly(backend, routes, [...bodies, ...oddBodies(keys)], [token, ""]);
});

test("the desk reads whom it has closed out of a company that is founded anew", async () => {
  const { send, prove } = await newcomer("13712340009");
  const closed = accountOf(backend, "13803160001");
  const company = world.market.companies.peek(Number(closed.recruiter!.corporationId))!;
  // Everybody but the one to be banned leaves first. The warning appears just for a company
  // without members, since one with members would be joined.
  for (const { id, phone } of new Members(backend).of(company.id))
    if (id !== closed.id) new Members(backend).leave(accountOf(backend, phone), accountOf(backend, phone));
  const complaint = world.support.complaints.get(world.support.complaints.look()[0]!.id)!;
  const penalty = { reason: "收取培训费", result: "永久封禁", until: 0, isClosed: true };
  // warningAbout looks for complaints with status 1 whose penalty is marked as closed, and quotes
  // the reason from there. The ban that follows takes the last member out.
  Object.assign(complaint, { respondentId: closed.id, status: 1, penalty });
  banAccount(backend, closed);
  await send("1", { corporationName: company.name, outPost: "店长", avatar: "" });
  await prove();
  await send("3", { corporationAbbreviation: "新店", trade: 101, scale: 2 });
  await send("4");
  await send("5", { businessLicense: LICENCE });
  // The newest application stands last in the queue. Its text has to name the banned person and
  // give the reason for the ban.
  expect(reviews().at(-1)!.text).toMatch(/13803160001.*因“收取培训费”被永久封禁/);
});

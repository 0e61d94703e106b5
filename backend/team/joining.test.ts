/*
 * Runs invitations and requests to join through the HTTP routes, then compares the replies,
 * notices, texts and stored records. Each test makes its own backend, and asAdministrator adds a
 * signed-in administrator with helpers for inviting. What is mostly watched is the step and info
 * of /user/info, which tell where the app takes a person next. Within a test the state carries
 * over from one call to the next and clock.advance lets days pass, so the order of the lines
 * matters. Where a state can't easily be reached by requests, a test writes it straight into the
 * world.
 */
import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { industryName } from "../reference/industries.ts";
import { accountOf, askOddly, deskEntries, oddBodies, tryOut } from "../testing.ts";
import { invitingRoutes } from "./inviting.ts";
import { joiningRoutes } from "./joining.ts";
import { Members } from "./members.ts";
import type { Invitation } from "./world.ts";

/**
 * Already runs a company in the data a fresh backend starts with; asAdministrator looks that
 * company up by this number.
 */
const ADMINISTRATOR = "13803160001";
/**
 * Has no company at first, so an invitation shows nothing to leave, and after a refusal the
 * account is back at Step.begin.
 */
const STRANGER = "13800138000";
const SEEKER = "13903160001";
const AVATAR = "/storage/drawn/avatar/m1.svg";

async function asAdministrator() {
  const backend = tryOut();
  const { call } = await backend.phoneOf(ADMINISTRATOR, 2);
  const company = backend.world.market.companies.get(accountOf(backend, ADMINISTRATOR).recruiter!.corporationId!)!;
  // Mode 1 gives the bare code and mode 2 a link that ends in it, so callers of mode 2 cut the
  // code out. Post 4 is the duty that the view later names 招聘专员.
  const check = async (phone: string, mode = 1) =>
    (await call("POST", "/company/colleague/checkInvite", { mode, phone, post: 4 })).data as string;
  // Makes the code and sends it. The expectation inside stops the test here if sending fails, not
  // later where the invitation would merely be absent.
  const invite = async (phone: string) =>
    call("POST", "/company/colleague/invite", { enc: await check(phone) }).then(({ code }) => expect(code).toBe(200));
  const notices = () =>
    backend.world.support.notices.where("userId", accountOf(backend, ADMINISTRATOR).id).map(({ title }) => title);
  // `call` is bound to the administrator's session and hides the backend's own, which stays
  // available as callAs for requests with another token or none.
  return { ...backend, callAs: backend.call, call, company, check, invite, notices };
}

/**
 * A form that passes every check. Tests spread it and change one field, so that a failure has one
 * cause.
 */
const answer = (inviteId: string) => ({ inviteId, name: "李雷", email: "li@example.com", avatar: AVATAR });

test("whoever signs in with the invited number finds the invitation, and answers it once", async () => {
  const backend = await asAdministrator();
  const { phoneOf, invite, company, notices } = backend;
  await invite(STRANGER);
  // Signed in as a recruiter too, so that only the phone number can be the reason for being
  // refused the view.
  const other = await phoneOf("13800138001", 2);
  const { call } = await phoneOf(STRANGER, 2);
  const { step, info } = (await call("GET", "/user/info")).data;
  // At step 17 info is the code of the invitation itself; at the later steps it is an object about
  // the company.
  expect(step).toBe(17);
  const view = `/company/colleague/invite/view/${info}`;
  expect((await call("GET", view)).data).toMatchObject({ innerPost: "招聘专员", cname: company.name, leaves: null });
  expect(await other.call("GET", view)).toMatchObject({ code: 500 });

  const join = () => call("PUT", "/company/colleague/invite/join", answer(info));
  expect(await join()).toMatchObject({ code: 200 });
  // The same request again: the first answer has forgotten the invitation, so the second finds
  // none.
  expect(await join()).toMatchObject({ msg: "邀请不存在或已失效" });
  // They are a member with role "2" at once, though step 14 still asks them to prove who they are.
  const record = { step: 14, info: { corporationId: String(company.id), role: "2", outName: "李雷" } };
  expect((await call("GET", "/user/info")).data).toMatchObject(record);
  expect(notices()).toContain("邀请已接受");
});

test("a QR code brings its number in, in whatever role, and tells anybody else why not", async () => {
  const { phoneOf, callAs, check } = await asAdministrator();
  const link = await check(SEEKER, 2);
  // Anchored at the end only, because what stands before the path depends on the request's Origin
  // header.
  const inviteId = /\?invite=(\w+)$/.exec(link)![1];
  const open = "/company/colleague/invite/open";
  // Both come as job seekers, so their different results can only come from their numbers.
  const [seeker, other] = [await phoneOf(SEEKER, 1), await phoneOf("13903160002", 1)];
  expect(await other.call("POST", open, { inviteId })).toMatchObject({ msg: "该邀请仅限手机号139****0001使用" });
  // Without a session the reply gives the masked number, to show which phone is meant, and no
  // token.
  expect(await callAs("POST", open, { inviteId })).toMatchObject({ data: { phone: "139****0001", token: null } });
  const { token } = (await seeker.call("POST", open, { inviteId })).data;
  // Uses the token from the reply and not the seeker's own: dignity 2 shows that the new session
  // is a recruiter's.
  expect((await callAs("GET", "/user/info", undefined, token)).data).toEqual({ dignity: 2, step: 17, info: inviteId });
});

test("who belongs to another company leaves it only by accepting, and its administrator not before handing over", async () => {
  const backend = await asAdministrator();
  const { clock, world, phoneOf, check, invite, company, notices } = backend;
  // Counts the interviews still to come that are neither cancelled nor declined. One without an
  // answer counts, since isYes is then undefined and not false.
  const awaited = ({ id }: { id: number }) =>
    world.interviews.interviews
      .peekWhere("recruiterId", id)
      .filter(({ cancelled, from, answer }) => !cancelled && answer?.isYes !== false && from > clock.now()).length;
  const people = world.account.accounts.look().filter(({ recruiter }) => recruiter?.corporationId);
  // At least one interview must lie ahead, or the checks on handing work over would pass with
  // nothing to hand over.
  const colleague = people.find(
    (one) => one.recruiter!.role === "2" && one.recruiter!.corporationId !== `${company.id}` && awaited(one) > 0,
  )!;
  const before = colleague.recruiter!.corporationId!;
  const boss = people.find(({ recruiter }) => recruiter!.role === "1" && recruiter!.corporationId === before)!;
  // Sending to another company's administrator succeeds, but the invitation doesn't come up: step
  // stays 0, as they can't leave before handing over.
  await invite(boss.phone);
  expect((await (await phoneOf(boss.phone, 2)).call("GET", "/user/info")).data).toMatchObject({ step: 0 });

  const { call } = await phoneOf(colleague.phone, 2);
  const found = async () => (await call("GET", "/user/info")).data;
  await invite(colleague.phone);
  const first = (await found()).info;
  const { name } = world.market.companies.get(before)!;
  const interviews = awaited(colleague);
  const toldBoss = () =>
    world.support.notices.where("userId", boss.id).filter(({ title }) => title === "请接手同事的招聘工作");
  expect((await call("GET", `/company/colleague/invite/view/${first}`)).data).toMatchObject({
    leaves: name,
    interviews,
  });
  // Refusing changes nothing about where they work: step 0 and the former company are still there.
  await call("PUT", "/company/colleague/invite/refuse", { inviteId: first });
  expect(await found()).toMatchObject({ step: 0, info: { corporationId: before } });
  expect(notices()).toContain("邀请被拒绝");

  // Has to be mode 2: after the refusal just given, checkInvite would turn down mode 1.
  const inviteId = (await check(colleague.phone, 2)).split("=")[1]!; // they have changed their mind
  // Makes them somebody already proven, whose stored name must win over the one typed in the form.
  Object.assign(accountOf(backend, colleague.phone).recruiter!.company, { realName: "韩梅", faceAuth: "1" });
  await call("POST", "/company/colleague/invite/open", { inviteId });
  const join = (changes = {}) =>
    call("PUT", "/company/colleague/invite/join", { ...answer(inviteId), ...changes }).then(({ code }) => code);
  // The array is filled from left to right, so the last two values are read after the failed join.
  // The missing picture gives 500, the interviews are still theirs and their administrator has
  // heard nothing.
  expect([await join({ avatar: "/storage/gone.png" }), awaited(colleague), toldBoss()]).toEqual([500, interviews, []]);
  // The same form with a good picture: now no interview is left with them, and the next line finds
  // the old administrator told to take over.
  expect([await join(), awaited(colleague)]).toEqual([200, 0]);
  expect(toldBoss()).toMatchObject([{ content: expect.stringContaining("已离开企业，请您或其他同事联系以下人才") }]);
  const info = { corporationId: String(company.id), outPost: "招聘专员", outName: "韩梅" }; // whatever they have typed
  expect(await found()).toMatchObject({ info });
});

// The two runs differ in whether the account is also a job seeker, which decides whether refusing
// hands back a job seeker's token or an empty object.
test.each([{ isSeeker: true }, { isSeeker: false }])(
  "whom a company has disabled comes in only to answer another one's invitation ($isSeeker)",
  async ({ isSeeker }) => {
    const backend = await asAdministrator();
    const { world, store, phoneOf, callAs, call, check, invite, company } = backend;
    const { phone, id } = world.account.accounts
      .look()
      .find(({ recruiter }) => recruiter?.role === "2" && recruiter.corporationId !== `${company.id}`)!;
    const before = Number(accountOf(backend, phone).recruiter!.corporationId);
    const members = new Members(backend);
    // An invitation from the very company that is about to disable them. It must not let them back
    // in, which the 401 replies below show.
    const own = { companyId: before, inviterId: members.administrator(before)!.id, phone, duty: 4, state: "pending" };
    world.team.invitations.set("own", own as Invitation); // from before they had joined
    // Opened before the disabling, so that both a session already running and a fresh sign-in are
    // seen to be shut out.
    const open = await phoneOf(phone, 2);
    members.disable(accountOf(backend, phone), world.account.accounts.get(own.inviterId)!);
    // members.disable is called directly and not through a route, so the test commits the change
    // itself.
    store.commit();
    const out = "您的账号已被企业禁用，请联系企业管理员";
    const enters = async () => (await phoneOf(phone, 2)).call("GET", "/user/info");
    expect([await open.call("GET", "/user/info"), await enters()]).toMatchObject([
      { code: 401, msg: out },
      { code: 401 },
    ]);

    const seeker = isSeeker ? await phoneOf(phone, 1) : null;
    // As a job seeker they can still sign in, but can't switch over to the disabled recruiter
    // side.
    if (seeker) expect(await seeker.call("GET", "/user/set/switchIdentity")).toMatchObject({ code: 500, msg: out });
    await invite(phone);
    const them = await phoneOf(phone, 2);
    const { info: first } = (await them.call("GET", "/user/info")).data;
    expect(await them.call("GET", `/company/colleague/invite/view/${first}`)).toMatchObject({ code: 200 });
    expect((await them.call("GET", "/user/info")).data).toMatchObject({ step: Step.invited, info: first }); // again
    // The invitation opens the way to its own routes only; the old company's colleagues stay out
    // of reach.
    expect(await them.call("GET", "/company/colleague/listSimple")).toMatchObject({ code: 401, msg: out });
    const refused = await them.call("PUT", "/company/colleague/invite/refuse", { inviteId: first });
    expect(refused).toMatchObject({ code: 200, data: isSeeker ? { token: expect.any(String) } : {} });
    expect(await them.call("GET", "/user/info")).toMatchObject({ code: 401, msg: out });
    if (!seeker) return;

    // A QR code again, since they have just refused this company and a text would be turned down.
    const inviteId = (await check(phone, 2)).split("=")[1]!;
    const { token } = (await seeker.call("POST", "/company/colleague/invite/open", { inviteId })).data;
    // The form they are about to fill in needs a picture, so the upload credential must be within
    // reach before they have joined.
    expect(await callAs("GET", "/aliyun/upload/credential", undefined, token)).toMatchObject({ code: 200 });
    const join = await callAs("PUT", "/company/colleague/invite/join", answer(inviteId), token);
    expect(join).toMatchObject({ code: 200 });
    expect((await callAs("GET", "/user/info", undefined, token)).data.info).toMatchObject({
      corporationId: `${company.id}`,
    });
    const colleagues = (await call("GET", "/company/colleague/listSimple")).data as { userId: number }[];
    expect(colleagues.some(({ userId }) => userId === id)).toBe(true);
    // Together with the list above this shows a complete move: the new company has them and the
    // old one doesn't.
    expect(members.of(before).some((one) => one.id === id)).toBe(false);
  },
);

test("invitations come by themselves once a day at most, all companies together, and by their links at any time", async () => {
  const backend = await asAdministrator();
  const { world, phoneOf, invite, company, clock } = backend;
  const colleague = world.account.accounts
    .look()
    .find(({ recruiter }) => recruiter?.role === "2" && recruiter.corporationId !== `${company.id}`)!;
  const { call } = await phoneOf(colleague.phone, 2);
  // Gives the code if the app would take them to an invitation now, and null otherwise. Asking
  // doesn't use the invitation up; looking at its page does.
  const shown = async () => {
    const { step, info } = (await call("GET", "/user/info")).data;
    return step === Step.invited ? (info as string) : null;
  };
  const look = (code: string | null) => call("GET", `/company/colleague/invite/view/${code}`);
  await invite(colleague.phone);
  const first = (await shown())!;
  expect(await shown()).toBe(first); // an answer got lost, or they had another page open
  expect(await look(first)).toMatchObject({ code: 200 });
  const companyId = world.market.companies.look().at(-1)!.id;
  // A copy for another company, left pending. It waits through the whole test and would come up
  // early if each company had a daily turn of its own.
  world.team.invitations.set("other", { ...world.team.invitations.get(first)!, companyId, state: "pending" });
  // That makes 23 hours, still within the day: the first has been seen and the second must wait.
  clock.advance(DAY - HOUR);
  expect(await shown()).toBeNull();

  // Opening the link brings it up again at once, whatever the daily limit says, until it is looked
  // at once more.
  await call("POST", "/company/colleague/invite/open", { inviteId: first });
  expect(await shown()).toBe(first);
  await look(first);
  expect(await shown()).toBeNull();
  // Only the email is wrong. Joining marks the invitation as opened before it reads the form, so
  // it comes up again although it had been seen.
  const join = await call("PUT", "/company/colleague/invite/join", { ...answer(first), email: "li" });
  expect([join.code, await shown()]).toEqual([500, first]); // still on its page, to mend it
  await look(first);
  await call("PUT", "/company/colleague/invite/refuse", { inviteId: first });
  expect(await shown()).toBeNull();
  // With the first one refused and another full day gone, the waiting one has its turn.
  clock.advance(DAY);
  expect(await shown()).toBe("other");
});

test("a refusal holds for a month, whatever the company or the one who has refused does meanwhile", async () => {
  const backend = await asAdministrator();
  const { world, phoneOf, callAs, call, check, invite, clock } = backend;
  const send = "/company/colleague/invite";
  const mine = await phoneOf(STRANGER, 2);
  await invite(STRANGER);
  const { info } = (await mine.call("GET", "/user/info")).data;
  expect(await mine.call("PUT", `${send}/refuse`, { inviteId: info })).toMatchObject({ code: 200 });
  // Two days, so that the limit of one a day can't be what keeps the invitation away below.
  clock.advance(2 * DAY);
  // Counts the stored invitation texts to this number; comparing before and after proves that a
  // try has sent nothing.
  const texts = () =>
    world.account.texts.where("phone", STRANGER).filter(({ text }) => text.includes("邀请您加入")).length;
  // Tries each way round a refusal: a text is turned down, a QR code can be made but not sent as a
  // text, and opening it without a session doesn't make it come up for the person.
  const triesInVain = async (them: typeof mine) => {
    const before = texts();
    // The date in the message depends on the clock, so the pattern checks its form and not its
    // value.
    const told = { msg: expect.stringMatching(/^对方已拒绝贵企业的邀请，\d+月\d+日 \d\d:\d\d后才能再次发送/) };
    const bySms = { mode: 1, phone: STRANGER, post: 4 };
    expect(await call("POST", "/company/colleague/checkInvite", bySms)).toMatchObject(told);
    const inviteId = (await check(STRANGER, 2)).split("=")[1]!;
    expect(await call("POST", send, { enc: inviteId })).toMatchObject(told);
    await callAs("POST", `${send}/open`, { inviteId }); // by whoever has made it, say
    expect([texts(), (await them.call("GET", "/user/info")).data.step]).toEqual([before, Step.begin]);
    return inviteId;
  };
  await triesInVain(mine);

  // With another number they are as anybody to the company, which doesn't learn whose it is.
  const { id } = accountOf(backend, STRANGER);
  // Written straight into the account and committed here. The id was taken beforehand, because
  // looking the account up by its old number would fail after the change.
  const changePhone = (phone: string) => {
    world.account.accounts.get(id)!.phone = phone;
    backend.store.commit();
  };
  changePhone("13800138009");
  await invite("13800138009");
  // The text to the new number went out as to anybody, yet nothing comes up: the refusal also goes
  // by the account.
  expect((await mine.call("GET", "/user/info")).data.step).toBe(Step.begin);
  changePhone(STRANGER);

  await cancelAccount(backend, accountOf(backend, STRANGER));
  const { refusals, invitedToday } = world.team;
  // Deleting the account clears what was kept under its id. The refusal still holds for the phone
  // number, as the new account made with it finds next.
  expect([refusals.peekWhere("userId", id), invitedToday.has(id)]).toEqual([[], false]);
  const again = await phoneOf(STRANGER, 2);
  const inviteId = await triesInVain(again);
  await again.call("POST", `${send}/open`, { inviteId });
  // The string has two characters, so this runs twice: the second round shows that looking hasn't
  // used the invitation up.
  for (const _ of "12") {
    expect((await again.call("GET", "/user/info")).data).toMatchObject({ step: Step.invited, info: inviteId });
    await again.call("GET", `${send}/view/${inviteId}`); // a newcomer has nowhere else to go
  }
  // With the two days from before this makes 30, and the refusal has run out.
  clock.advance(28 * DAY);
  await invite(STRANGER);
  // One and not two: the text from the start is gone by now, and the tries in vain have added
  // none.
  expect(texts()).toBe(1);
});

test("who asks to join gets one answer, from the administrator alone", async () => {
  const backend = await asAdministrator();
  const { world, phoneOf, call, company } = backend;
  // Takes a newcomer through the forms up to a request. joinId is that of the newest request, so
  // these calls must run one after another.
  const ask = async (phone: string) => {
    const applicant = await phoneOf(phone, 2);
    const step = { step: "1", corporationName: company.name, outPost: "招聘经理", avatar: AVATAR };
    await applicant.call("POST", "/company/createflow", step);
    accountOf(backend, phone).recruiter!.step = 10; // has shown their face
    backend.store.commit();
    const email = { email: "a@b.cn", outName: "王先生", step: "10" };
    expect(await applicant.call("POST", "/company/enterflow", email)).toMatchObject({ code: 200 });
    return { ...applicant, joinId: world.team.requests.look().at(-1)!.id };
  };
  // Status 1 accepts and 2 turns down. It acts as the administrator unless another caller is
  // given.
  const decide = (joinId: number, status: number, by = call) =>
    by("GET", `/company/colleague/doApprove?status=${status}&joinId=${joinId}`);
  const counts = async () => (await call("GET", "/company/colleague/approveCount")).data;

  const [liked, disliked, gone] = [await ask(STRANGER), await ask("13800138001"), await ask("13800138002")];
  expect(await counts()).toEqual({ pendCount: 3, alreadyCount: 0 });
  const colleague = await phoneOf("13803160002", 2);
  for (const [by, phone] of [
    [call, STRANGER],
    [colleague.call, null], // who doesn't decide about them needn't reach them
  ] as const) {
    const { rows } = (await by("GET", "/company/colleague/listApprove?status=1")) as unknown as { rows: object[] };
    expect(rows.at(-1)).toMatchObject({ name: "王先生", phone });
  }
  // An applicant can't approve themselves, and the failed try leaves the request open for the
  // administrator's decision on the next line.
  expect(await decide(liked.joinId, 1, liked.call)).toMatchObject({ code: 500 });
  expect(await decide(liked.joinId, 1)).toMatchObject({ code: 200 });
  // The first decision stands: the opposite one is refused and changes nothing.
  expect(await decide(liked.joinId, 2)).toMatchObject({ msg: "该申请已处理" });
  expect((await liked.call("GET", "/user/info")).data).toMatchObject({
    step: 12,
    info: { corporationId: String(company.id), interiorPost: 5 },
  });
  expect(await decide(disliked.joinId, 2)).toMatchObject({ code: 200 });
  expect((await disliked.call("GET", "/user/info")).data).toMatchObject({ step: 13, info: { corporationId: null } });

  const another = { step: "1", corporationName: "三河甲有限公司", outPost: "总经理", avatar: AVATAR };
  // Starting over with another company withdraws the request, so the administrator can no longer
  // accept it.
  expect(await gone.call("POST", "/company/createflow", another)).toMatchObject({ code: 200 }); // had named the wrong one
  expect(await decide(gone.joinId, 1)).toMatchObject({ msg: "对方已撤回申请" });
  // Three asked, one was accepted, one turned down and one withdrew: the withdrawn request counts
  // neither as pending nor as decided.
  expect(await counts()).toEqual({ pendCount: 0, alreadyCount: 2 });

  await ask("13800138002");
  expect(await counts()).toEqual({ pendCount: 1, alreadyCount: 2 });
});

test("whom no administrator answers for a week, the operator lets in by the licence, and can take that back", async () => {
  const backend = await asAdministrator();
  const { world, phoneOf, company, notices, clock } = backend;
  const members = new Members(backend);
  const { call } = await phoneOf(STRANGER, 2);
  const record = async () => (await call("GET", "/user/info")).data;
  const ask = async () => {
    await call("POST", "/company/createflow", { step: "1", corporationName: company.name, outPost: "店长" });
    accountOf(backend, STRANGER).recruiter!.step = Step.join;
    backend.store.commit();
    await call("POST", "/company/enterflow", { email: "a@b.cn", outName: "王先生" });
  };
  // Read anew at each use, because the actions on offer change with every decision and with the
  // licence.
  const entry = (sought = "") => deskEntries(backend, "joining", sought)[0]!;
  const labels = (sought = "") => entry(sought).actions!.map(({ label }) => label);
  const administrator = () => members.administrator(company.id)!;
  const before = accountOf(backend, ADMINISTRATOR);
  // foundedWith is put there to be followed: it must pass to a new administrator and come back
  // when that is undone.
  Object.assign(before.recruiter!, { foundedWith: { realName: "林岚" }, step: Step.firstPost });
  const { outName: name } = before.recruiter!;

  await ask();
  clock.advance(6 * DAY);
  // After six days the operator's list is empty and isLate is false; the seventh changes both.
  expect([deskEntries(backend, "joining"), (await record()).info.decider]).toEqual([[], { name, isLate: false }]);
  clock.advance(DAY);
  expect([labels(), (await record()).info.decider]).toEqual([["拒绝"], { name, isLate: true }]);
  expect(entry().text).toContain(`企业简称：“${company.abbreviation}”，${industryName(company.trade)}`);
  await call("PUT", "/company/createflow/reupload", { businessLicense: AVATAR });
  // Without a licence the operator could only refuse. The uploaded one adds the two ways of
  // letting them in.
  expect([labels(), entry().files]).toEqual([["设为管理员", "加入为成员", "拒绝"], [AVATAR]]);

  entry().press("拒绝");
  expect([(await record()).step, deskEntries(backend, "joining")]).toEqual([Step.rejected, []]);
  // A decided request has left the open list but is still found by its phone number, and can be
  // decided otherwise.
  expect(labels(STRANGER)).toEqual(["设为管理员", "加入为成员"]);
  entry(STRANGER).press("加入为成员");
  expect([(await record()).step, administrator().phone]).toEqual([Step.joined, ADMINISTRATOR]);
  await entry(STRANGER).press("拒绝");
  // Taking back an acceptance sends them to the beginning, not to Step.rejected, and leaves
  // nothing more to press.
  expect([(await record()).step, deskEntries(backend, "joining", STRANGER)[0]!.actions]).toEqual([Step.begin, []]);

  await ask();
  clock.advance(8 * DAY);
  await call("PUT", "/company/createflow/reupload", { businessLicense: AVATAR });
  entry().press("设为管理员");
  // The former administrator isn't removed but becomes a plain member with role "2", and
  // foundedWith has moved to the new one.
  expect(administrator()).toMatchObject({ phone: STRANGER, recruiter: { foundedWith: { realName: "林岚" } } });
  expect(accountOf(backend, ADMINISTRATOR).recruiter).toMatchObject({ role: "2", step: Step.home });
  expect(notices()).toContain("您不再担任企业管理员");

  // They were no colleague at all, and have sent away whoever could object.
  members.leave(accountOf(backend, ADMINISTRATOR), accountOf(backend, STRANGER));
  // Searched by the company's name; of the entries found, the first that still offers an action is
  // the one to undo.
  const last = deskEntries(backend, "joining", company.name).find(({ actions }) => actions!.length > 0)!;
  expect(last.actions![0]!.preview!("")).toContain(ADMINISTRATOR);
  await last.press("拒绝");
  const { step, appointed, foundedWith } = administrator().recruiter!;
  // Undoing it brings the former administrator back although they had been sent away, with
  // foundedWith returned and no trace of the appointment.
  expect([administrator().phone, step, appointed, foundedWith]).toEqual([
    ADMINISTRATOR,
    Step.home,
    undefined,
    { realName: "林岚" },
  ]);
  expect((await record()).info.corporationId).toBeNull();
  expect(world.account.texts.where("phone", STRANGER).at(-1)!.text).toContain("未通过");
});

test("nobody waits for a company whose last one has gone, or joins it", async () => {
  const backend = tryOut();
  const { world, phoneOf, codeOn, clock } = backend;
  const members = new Members(backend);
  // A company with exactly one member, so that this person's going leaves nobody behind.
  const alone = world.account.accounts
    .look()
    .find(({ recruiter }) => recruiter?.corporationId && members.of(Number(recruiter.corporationId)).length === 1)!;
  const { phone } = alone;
  const { name } = world.market.companies.get(alone.recruiter!.corporationId!)!;
  const [last, invited, applicant, late] = [
    await phoneOf(phone, 2),
    await phoneOf(STRANGER, 2),
    await phoneOf("13800138001", 2),
    await phoneOf("13800138002", 2),
  ];
  const { data: enc } = await last.call("POST", "/company/colleague/checkInvite", {
    mode: 1,
    phone: STRANGER,
    post: 4,
  });
  await last.call("POST", "/company/colleague/invite", { enc });
  const stepOf = async ({ call }: typeof last) => (await call("GET", "/user/info")).data.step;
  for (const [{ call }, number] of [
    [applicant, "13800138001"],
    [late, "13800138002"],
  ] as const) {
    // Marked as proven by hand, so that naming the company takes both straight to Step.join.
    accountOf(backend, number).recruiter!.company.faceAuth = "1";
    await call("POST", "/company/createflow", { step: "1", corporationName: name, outPost: "店长" });
  }
  const ask = ({ call }: typeof last) =>
    call("POST", "/company/enterflow", { email: "li@example.com", outName: "李雷" });
  await ask(applicant);
  // Three people at three stages: one invited, one whose request is waiting, and one who hasn't
  // sent theirs yet.
  expect([await stepOf(invited), await stepOf(applicant), await stepOf(late)]).toEqual([
    Step.invited,
    Step.asked,
    Step.join,
  ]);

  clock.advance(MINUTE);
  await last.call("GET", `/sms/logoff?phone=${phone}`);
  // Both wait for their turns: the second one's comes before all that was the other's is forgotten.
  const busy = backend.store.transaction(() => new Promise((done) => setTimeout(done, 50, true)));
  // Neither request is awaited here, so both start while the transaction above holds the store.
  // They then take their turns in this order, the deletion first.
  const gone = last.call("GET", `/user/set/logoff/?code=${codeOn(phone)}`);
  const joined = invited.call("PUT", "/company/colleague/invite/join", answer(enc));
  await busy;
  expect([await gone, await joined]).toMatchObject([{ code: 200 }, { msg: "邀请不存在或已失效" }]);
  await ask(late);
  // Nobody is left waiting: the invited one can begin anew, and both applicants are rejected, even
  // the one who asked only after the company had emptied.
  expect([await stepOf(invited), await stepOf(applicant), await stepOf(late)]).toEqual([
    Step.begin,
    Step.rejected,
    Step.rejected,
  ]);
  for (const { call } of [applicant, late]) expect((await call("GET", "/user/info")).data.info.boss).toEqual([]);
});

test("no malformed request breaks an operation", async () => {
  const backend = tryOut();
  // Three kinds of caller: nobody signed in, an administrator, and another number signed in as a
  // recruiter.
  const tokens = ["", await backend.signIn(ADMINISTRATOR, 2), await backend.signIn("13803169000", 2)];
  const bodies = [
    null,
    [],
    ...oddBodies("mode phone post enc inviteId avatar email name outName flowId step status joinId"),
  ];
  // The routes are taken from the builders themselves, so one added there later is tried as well.
  // A new field name has to be added to the list above by hand.
  await askOddly(backend, [...invitingRoutes(backend).routes, ...joiningRoutes(backend).routes], bodies, tokens);
});

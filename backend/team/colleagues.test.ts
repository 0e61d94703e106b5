/*
 * Sends requests as a company's administrator and checks how members are disabled, let back in,
 * given other duties, sent away and made administrator. Each test begins with `asAdministrator`,
 * which sets up a backend, signs the administrator in and hands back two other members along with
 * readers for the member list and the log. From there the tests compare replies with rows in
 * `world`, some of which they write directly to reach a state quickly. Steps within a test build
 * on each other, so their order is part of what is checked.
 */
import dayjs from "dayjs";
import { expect, test, vi } from "vitest";
import { outNames } from "../../src/shared/out_names.ts";
import { banAccount, unbanAccount } from "../account/ban.ts";
import { Step } from "../account/steps.ts";
import { DAY, MINUTE } from "../clock.ts";
import { accountOf, askOddly, deskEntries, imLogin, oddBodies, tryOut } from "../testing.ts";
import { colleagueRoutes } from "./colleagues.ts";

const ADMINISTRATOR = "13803160001";

/** The company with a team, its administrator and two of the others. */
async function asAdministrator() {
  const backend = tryOut();
  const me = accountOf(backend, ADMINISTRATOR);
  const people = backend.world.account.accounts.where("recruiter.corporationId", me.recruiter!.corporationId!);
  // The order of the table, with the administrator taken out. Later expectations such as `[me.id,
  // second.id]` rest on it, and on the company having exactly three members.
  const [first, second] = people.filter(({ id }) => id !== me.id);
  const { call, token } = await backend.phoneOf(ADMINISTRATOR, 2);
  const listed = async (query = "") => {
    const { rows } = (await call("GET", `/company/colleague/colleagueListPc?${query}`)) as unknown as {
      rows: { userId: number }[];
    };
    return rows.map(({ userId }) => userId);
  };
  const log = async () => {
    const { rows } = (await call("GET", "/company/colleague/handLog")) as unknown as {
      rows: { userId: number; type: number; relationName: string }[];
    };
    return rows;
  };
  // `call` has to come after the spread: it replaces the backend's own, which stays reachable as
  // `callAs` and takes a token, for requests by somebody else.
  return { ...backend, callAs: backend.call, call, token, me, first: first!, second: second!, listed, log };
}

/**
 * The body for routes that find a member by `relationId` instead of by account id.
 */
const placeOf = ({ recruiter }: { recruiter: { relationId: number | null } | null }) => ({
  relationId: recruiter!.relationId,
});

test("a colleague has one name in all of the company's lists, whatever talents call them", async () => {
  const { call, phoneOf, first } = await asAdministrator();
  // The colleague renames themselves for talents from their own phone; the company's lists must go
  // on showing `nickName`.
  await (await phoneOf(first.phone, 2)).call("PUT", "/company/colleague/updetails", { outName: outNames(first)[1] });
  const namesIn = async (path: string, key: string) => {
    // Some lists have their rows at the top of the reply, others under `data.records`.
    const reply = (await call("GET", path)) as { data?: { records: object[] }; rows?: object[] };
    return (reply.rows ?? reply.data!.records).map((row) => (row as Record<string, string>)[key]);
  };
  for (const [path, key] of [
    ["/company/colleague/colleagueListPc", "realName"],
    ["/company/propAllocationManager", "hrName"],
    ["/company/postManager?pageSize=100", "hrName"],
  ] as const)
    expect(await namesIn(path, key), path).toContain(first.nickName);
});

test("who has a colleague's post open sees it closed by their ban, and open again", async () => {
  const back = await asAdministrator();
  const { call, first, world, im } = back;
  const [post] = world.market.posts.where("belonger", first.id).filter(({ status }) => status === 1);
  const reader = accountOf(back, "13903160001");
  const what = `post/${post!.id}`;
  // Written straight into the table, as though the reader had opened the post; the key joins the
  // reader's id and `what`.
  world.market.visits.set(`${reader.id}/${what}`, { userId: reader.id, what, at: 0 });
  im.connect(() => {}).receive(imLogin(back, reader));
  const told = vi.spyOn(im, "pushChats");
  for (const path of ["disable", "unban"]) {
    // Without this, the call recorded for the ban would also satisfy the expectation for lifting
    // it.
    told.mockClear();
    await call("PUT", `/company/colleague/${path}`, placeOf(first));
    expect(told).toHaveBeenCalledWith(reader.hxUname, { changed: first.hxUname });
  }
});

test("a disabled colleague is out on every phone until the ban is lifted, and one who is sent away for good", async () => {
  const { call, callAs, phoneOf, signIn, first, second, me, listed, log, world } = await asAdministrator();
  // The same person holds two sessions, one signed in with 2 and one with 1. The ban must end the
  // first with a 401 and leave the second working.
  const { token } = await phoneOf(first.phone, 2);
  const seeker = await signIn(first.phone, 1);

  expect(await call("PUT", "/company/colleague/disable", placeOf(first))).toMatchObject({ code: 200 });
  expect(await callAs("GET", "/user/info", undefined, token)).toMatchObject({ code: 401 });
  expect(await callAs("GET", "/user/info", undefined, seeker)).toMatchObject({ code: 200 });
  expect([await listed("searchStatus=0"), await listed("searchStatus=1")]).toEqual([[me.id, second.id], [first.id]]);
  expect(await call("PUT", "/company/colleague/unban", placeOf(first))).toMatchObject({ code: 200 });
  expect(await listed("searchStatus=1")).toEqual([]);

  // Signed in before the removal, so that the same session can show what is left to them
  // afterwards.
  const other = await phoneOf(second.phone, 2);
  // Picks whichever of 1 and 2 the member doesn't have: 1 becomes 2, anything else becomes 1.
  // Sending the duty they already have would change nothing and leave no log entry to find below.
  const duty = { ...placeOf(second), interiorPost: second.recruiter!.interiorPost === 1 ? 2 : 1 };
  // 999 isn't a known duty. Its refusal leaves no trace in the log: below, the entry for the valid
  // change follows directly on the one for the lifted ban.
  expect(await call("PUT", "/company/colleague/changePost", { ...duty, interiorPost: 999 })).toMatchObject({
    code: 500,
  });
  expect(await call("PUT", "/company/colleague/changePost", duty)).toMatchObject({ code: 200 });
  expect(await listed(`post=${duty.interiorPost}`)).toContain(second.id);
  // The same route without `interiorPost` sends the member away.
  expect(await call("PUT", "/company/colleague/changePost", placeOf(second))).toMatchObject({ code: 200 });
  expect(await other.call("GET", "/company/colleague/listSimple")).toMatchObject({ msg: "您还没有加入公司" });
  expect(world.market.posts.where("belonger", second.id).filter(({ status }) => status === 1)).toEqual([]);
  expect(await listed()).toEqual([me.id, first.id]);
  // Newest first: 4 is the departure, 5 the change of duty and 3 the lifted ban.
  const news = (await log()).slice(0, 3).map(({ userId, type }) => [userId, type]);
  expect(news).toEqual([
    [second.id, 4],
    [second.id, 5],
    [first.id, 3],
  ]);
});

test("whoever was disabled by their company still is after the operator has banned them by mistake", async () => {
  const { call, first, listed, ...backend } = await asAdministrator();
  await call("PUT", "/company/colleague/disable", placeOf(first));
  // The operator's ban lies on top of the company's. Lifting it must leave `disabledAt` alone,
  // which is what `searchStatus=1` goes by.
  banAccount(backend, accountOf(backend, first.phone));
  unbanAccount(backend, accountOf(backend, first.phone));
  expect(await listed("searchStatus=1")).toEqual([first.id]);
});

test("a change of the company's page stands in its log, once for what is saved in one go", async () => {
  const { call, clock, desk, store, me, log, world } = await asAdministrator();
  const changes = async () => (await log()).filter(({ userId, type }) => userId === me.id && type === 1).length;
  const counts: number[] = [];
  // Three requests in a row leave one entry between them, so the count stays at 1 throughout.
  for (const scale of [1, 2, 999]) {
    await call("PUT", "/company/updateScale", { scale });
    counts.push(await changes());
  }
  // Enough time passes that the next change isn't taken for part of the same go.
  clock.advance(120_000);
  world.storage.objects.set("template/a.png", { owner: me.id });
  await call("POST", "/company/approve", { type: 3, newObject: "新简称", annex: "template/a.png" });
  counts.push(await changes());
  deskEntries({ desk, store }, "companies")[0]!.press("通过");
  // The request for approval leaves the count at 1; the entry that makes it 2 is written once the
  // desk has pressed the button.
  expect([...counts, await changes()]).toEqual([1, 1, 1, 1, 2]);
});

test("the administrator hands the role over with a code, and only then can go; their invitations are the next one's", async () => {
  const { call, clock, codeOn, phoneOf, first, second, me, world } = await asAdministrator();
  // Sent while the old administrator is in office, to see below that it passes to the next one.
  await call("POST", "/company/colleague/checkInvite", { mode: 1, phone: "13800138000", post: 4 });
  const leave = async () => {
    clock.advance(MINUTE);
    return call("GET", `/sms/logoff?phone=${ADMINISTRATOR}`);
  };
  // Both steps are refused while the role is held: asking for the code and cancelling with one.
  expect(await leave()).toMatchObject({ msg: "您是企业管理员，请先转让管理员身份" });
  expect(await call("GET", "/user/set/logoff/?code=1")).toMatchObject({ msg: "您是企业管理员，请先转让管理员身份" });

  const member = await phoneOf(first.phone, 2);
  // Set back on purpose, so that `Step.home` further down can come from nothing but the handover.
  accountOf({ world }, first.phone).recruiter!.step = Step.firstPost; // they have published nothing
  await call("PUT", "/company/colleague/disable", placeOf(second));
  // The first is the administrator themselves and the second has just been disabled; neither can
  // take over.
  for (const userId of [me.id, second.id, 1])
    expect(await call("PUT", "/company/set/checkAdmin", { userId })).toMatchObject({ code: 500 });
  expect(await call("PUT", "/company/set/checkAdmin", { userId: first.id })).toMatchObject({ code: 200 });
  await call("GET", "/sms/changeAd");
  const handOver = (smscode: string) => call("PUT", "/company/set/changeAdmin", { userId: first.id, smscode });
  // A wrong code must not use up the right one, which is accepted right after.
  expect(await handOver("no")).toMatchObject({ msg: "验证码错误" });
  expect(await handOver(codeOn(ADMINISTRATOR))).toMatchObject({ code: 200 });
  // Asked with the session from before the handover: the new role holds without signing in again.
  expect((await member.call("GET", "/user/info")).data).toMatchObject({ step: Step.home, info: { role: "1" } });
  expect(world.support.notices.where("userId", first.id).at(-1)).toMatchObject({ title: "您已成为企业管理员" });
  expect(await call("PUT", "/company/colleague/unban", placeOf(second))).toMatchObject({ msg: "仅企业管理员可以操作" });

  expect(await leave()).toMatchObject({ code: 200 });
  expect(await call("GET", `/user/set/logoff/?code=${codeOn(ADMINISTRATOR)}`)).toMatchObject({ code: 200 });
  expect(world.team.invitations.where("phone", "13800138000")).toMatchObject([{ inviterId: first.id }]);
  const { rows } = (await member.call("GET", "/company/colleague/handLog")) as unknown as { rows: object[] };
  expect(rows[0]).toMatchObject({ userId: me.id, type: 4, relationName: "已注销用户", handleByName: "已注销用户" });
  // The name must be gone from older entries too, including those where they acted on somebody
  // else.
  expect(JSON.stringify(rows)).not.toContain(me.nickName);
});

test("nobody but the administrator decides, and odd requests break nothing", async () => {
  const backend = await asAdministrator();
  const { signIn, call, callAs, me, first, second, token } = backend;
  // Without a duty in the body, `changePost` means sending away, which nobody can do to
  // themselves.
  for (const path of ["disable", "changePost"])
    expect(await call("PUT", `/company/colleague/${path}`, placeOf(me))).toMatchObject({ msg: "不能对自己进行该操作" });
  const member = await signIn(first.phone, 2);
  const { routes } = colleagueRoutes(backend);
  // Taken from the routes themselves, so a new PUT route is covered without a change here. The
  // body has both `relationId` and `userId`, whichever the route looks for.
  for (const { method, path } of routes.filter(({ method }) => method === "PUT"))
    expect(await callAs(method, path, { ...placeOf(second), userId: second.id }, member), path).toMatchObject({
      msg: "仅企业管理员可以操作",
    });
  const stranger = await signIn("13800000001", 2);
  // These are the fields that the routes read. A new one has to be added here, or odd values never
  // reach it.
  await askOddly({ call: callAs }, routes, oddBodies("relationId userId interiorPost smscode name post searchStatus"), [
    token,
    member,
    stranger,
  ]);
});

test("who sends a colleague away reads before what they leave behind, and after it whom others should see to", async () => {
  const { call, callAs, clock, signIn, me, world, store } = await asAdministrator();
  const colleague = world.account.accounts.where("phone", "13803160003")[0]!;
  const { interviews, offers } = world.interviews;
  // Each of the colleague's first six chats plays one part below, named after what becomes of it.
  const [invited, offered, hired, hiding, judged, asking] = world.chat.chats
    .where("recruiterId", colleague.id)
    .map(({ id: chatId, jobSeekerId }) => ({ chatId, jobSeekerId, person: world.account.accounts.get(jobSeekerId)! }));
  clock.advance(100 * DAY); // nobody waits any more
  const like = interviews.look()[0]!;
  const ahead = dayjs(clock.now()).add(1, "day").hour(14).minute(30).valueOf();
  const arrange = ({ chatId, jobSeekerId }: { chatId: number; jobSeekerId: number }, from: number, status?: 0 | 1) => {
    // One more than there are interviews; an offer shares the id of its interview.
    const id = interviews.look().length + 1;
    const open = { packet: 0, cancelled: null, signedInAt: null, confirmedAt: null, endedAt: null, result: null };
    const sides = {
      chatId,
      jobSeekerId,
      recruiterId: colleague.id,
      companyId: Number(colleague.recruiter!.corporationId),
    };
    const place = { ...like.place, name: "春熙路", address: "9号" };
    // Later spreads win: an existing interview lends its shape, and whatever matters to the test
    // is overwritten.
    interviews.set(id, { ...like, ...open, ...sides, place, id, from, answer: { at: 1, isYes: true } });
    // Compared with `undefined` because 0 is a real status: the offer still open, where 1 is the
    // accepted one.
    if (status !== undefined)
      offers.set(id, { id, chatId, interviewId: id, title: "夜班店长", at: clock.now(), status });
  };
  for (const one of [invited!, hiding!]) arrange(one, ahead);
  arrange(judged!, clock.now() - 2 * DAY);
  arrange(offered!, clock.now() - 2 * DAY, 0);
  arrange(hired!, clock.now() - 2 * DAY, 1);
  // Their interview is counted, but the notice must not name them: `interviews` is 2 below, while
  // a single cancelled interview is listed.
  hiding!.person.jobSeeker!.privacy.homepageHideResume = 1;
  store.commit();
  const said = { type: "txt", body: { msg: "请问还在招人吗？" }, to: [colleague.hxUname] };
  await callAs("POST", "/message/messageChatDetail", said, await signIn(asking!.person.phone, 1));

  const open = async () =>
    (await call("GET", `/company/colleague/openWork?relationId=${colleague.recruiter!.relationId}`)).data;
  const counts = { interviews: 2, offers: 1, hired: 1, results: 1, waiting: 1 };
  expect(await open()).toEqual({ ...counts, posts: expect.any(Number) });
  await call("PUT", "/company/colleague/disable", placeOf(colleague));
  // The set folds equal counts together, so a lone 0 means that nothing is left open.
  expect(new Set(Object.values(await open()))).toEqual(new Set([0]));
  const newest = async () => (await call("GET", `/system/systemMsg/${me.id}`)).data.records[0];
  // `words` goes into the pattern as it is, which lets `.+` stand for a title. The address is the
  // place's name and address joined: 春熙路 and 9号.
  const lineOf = ({ person }: { person: { nickName: string | null } }, words: string) =>
    expect.stringMatching(new RegExp(`^“${person.nickName}”：\\d+月\\d+日${words}，面试地址：“春熙路9号”$`));
  const { content } = await newest();
  expect(content.split("\n")).toEqual([
    expect.stringContaining(`“${colleague.nickName}”的账号已禁用`),
    lineOf(hired!, "的“夜班店长”录用邀约（已接受）"),
    lineOf(invited!, " 14:30的“.+”面试已取消"),
    lineOf(offered!, "的“夜班店长”录用邀约已取消"),
    lineOf(judged!, "的“.+”面试（等待结果）"),
    `“${asking!.person.nickName}”：正在等待答复`,
  ]);
  // The notice was sent before the name went, yet shows the change: names are filled in when it is
  // read, not when it is written.
  Object.assign(world.account.accounts.get(asking!.jobSeekerId)!, { nickName: null });
  store.commit();
  expect((await newest()).content).toContain("已注销用户：正在等待答复");
});

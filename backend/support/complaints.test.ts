/*
 * Each test files a complaint over the API, decides it at the operator's desk and reads what came
 * of it in the stores, the notices and later API answers. Nearly all begin with complainAbout,
 * which sets up a backend with one open complaint and returns helpers that look up the entry and
 * the post again at each call, so they show the state after the last step. An entry keeps the
 * complaint's id when it moves from "complaints" to "verdicts", which is how a test takes back the
 * decision it made. Bans and notices run out by advancing the backend's clock.
 */
import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { chatBetween } from "../chat/chats.ts";
import { DAY } from "../clock.ts";
import { balanceOf, moveCoins } from "../coins/coins.ts";
import { Orders } from "../coins/orders.ts";
import { Envelopes } from "../interviews/envelopes.ts";
import { Market } from "../market/market.ts";
import { realNameOf } from "../market/membership.ts";
import { Members } from "../team/members.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";
import { noticesOf } from "./notices.ts";

/**
 * The seeker signs in with 1, the two recruiters with 2. Both recruiters belong to one company, on
 * which the tests about colleagues and the administrator's role depend.
 */
const [SEEKER, ADMINISTRATOR, COLLEAGUE] = ["13903160001", "13803160001", "13803160002"];
/**
 * The reasonContent doubles as the mark by which entry() finds the complaint at the desk, so it
 * must not occur in an unrelated entry.
 */
const SCAM = { typeId: 1302, reasonIds: "1", reasonContent: "入职前要先交600元" };
/**
 * Must match the backend's own wording, since notices, refusals and the answer at sign-in are
 * searched for it.
 */
const REASON = "被举报“收取培训费”，经核实属实";

/** A job seeker complains about somebody's post. */
async function complainAbout(phone: string) {
  // The `call` taken here is the seeker's. The one that tests get from the result is the backend's
  // own, which carries no sign-in unless a token is passed.
  const backend = tryOut();
  const { call } = await backend.phoneOf(SEEKER, 1);
  const { id: respondent } = accountOf(backend, phone);
  // The person complained about must have at least one post with status 1, or there is nothing to
  // complain about.
  const post = backend.world.market.posts.where("belonger", respondent).find(({ status }) => status === 1)!;
  const file = `license/${accountOf(backend, SEEKER).id}/a.png`;
  // The picture is stored as the seeker's own before the complaint names it. Its path contains the
  // seeker's id as well.
  backend.world.storage.objects.set(file, { owner: accountOf(backend, SEEKER).id });
  const about = { respondent, positionId: post.id, ...SCAM, imgUrls: `[/storage/${file}]` };
  expect(await call("POST", "/system/complaintRecord", about)).toMatchObject({ code: 200 });
  // Reads the desk anew each time and takes the first open complaint with this text. Once that is
  // decided it finds the next one, or undefined if none is left, so a test that needs the id later
  // reads it before deciding.
  const entry = () => deskEntries(backend, "complaints").find(({ text }) => text.includes(SCAM.reasonContent))!;
  const uphold = (penalty: string) => {
    const { actions, press } = entry();
    // Pressing comes only after checking that the desk offers this penalty for the complaint, so a
    // choice that has disappeared fails here rather than further on.
    expect(actions!.flatMap(({ choices = [] }) => choices)).toContain(penalty);
    return press("属实", "", penalty);
  };
  // Passes no token: the notice board answers people who haven't signed in.
  const board = async () => (await backend.call("GET", "/system/violation/notice")).data;
  return { ...backend, post: () => backend.world.market.posts.get(post.id)!, file, entry, uphold, board };
}

test("a complaint stays when both have gone, and means whoever signs in anew with the number", async () => {
  const { entry, file, phoneOf, uphold, ...backend } = await complainAbout(COLLEAGUE);
  // Read before the accounts are cancelled, because the desk must still show this name afterwards.
  const { outName } = accountOf(backend, COLLEAGUE).recruiter!;
  for (const phone of [SEEKER, COLLEAGUE]) await cancelAccount(backend, accountOf(backend, phone));
  expect(entry().text).toContain(`已注销用户 举报 “${outName}”（${COLLEAGUE}，已注销）`);
  // The picture is evidence in an open complaint, so it has to outlast the account of whoever
  // uploaded it.
  expect(backend.world.storage.objects.has(file)).toBe(true);

  // This sign-in opens a new account under the old number. The verdict has to reach that one, as
  // the account complained about is gone.
  await phoneOf(COLLEAGUE, 2);
  await uphold("禁止发布职位7天");
  const told = backend.world.support.notices.where("userId", accountOf(backend, COLLEAGUE).id);
  expect(told).toMatchObject([{ content: expect.stringContaining(REASON) }]);
  // Cancelling once more after the verdict shows that the ban isn't shed with the account: the
  // next one under the same number is still barred.
  await cancelAccount(backend, accountOf(backend, COLLEAGUE));
  const { call } = await phoneOf(COLLEAGUE, 2);
  // The body is empty, so the message alone is compared: it holds the reason while the ban lasts
  // and something else afterwards.
  const publish = async () => (await call("POST", "/post/publishPost/save", {})).msg;
  expect(await publish()).toContain(REASON);
  // The ban ends once exactly seven days have passed, not a moment later.
  backend.clock.advance(7 * DAY);
  expect(await publish()).not.toContain(REASON);
});

test("a complaint tells a recruiter nobody's name whom they may not know, nor can it be made about them", async () => {
  const { phoneOf, ...backend } = tryOut();
  const { call } = await phoneOf(ADMINISTRATOR, 2);
  const { id: userId } = accountOf(backend, ADMINISTRATOR);
  // Picks a job seeker with whom this recruiter has no chat, as a chat could be a reason to know
  // the name.
  const isFree = ({ userId: id }: { userId: number }) => !chatBetween(backend, id, userId);
  const { userId: respondent } = backend.world.market.resumes.look().find(isFree)!;
  const account = () => backend.world.account.accounts.get(respondent)!;
  const complain = () =>
    call("POST", "/system/complaintRecord", { respondent, typeId: 3101, reasonIds: "1", reasonContent: "广告" });
  // Looks at the first record only. One complaint succeeds in this test, so both readings concern
  // the same record.
  const name = async () =>
    (await call("GET", `/system/complaintRecord/list/${userId}?pageNum=1`)).data.records[0].respondentName;
  expect([await complain(), await name()]).toMatchObject([{ code: 200 }, account().nickName]);
  // Hiding the resume works backwards too: a new complaint is refused as if the person didn't
  // exist, and the one already made now shows a general word in place of the nickname.
  account().jobSeeker!.privacy.homepageHideResume = 1;
  expect([await complain(), await name()]).toMatchObject([{ msg: "被举报的用户不存在" }, "求职者"]);
});

test("a post that deserves it is taken down, which the notice board tells for a day", async () => {
  const { board, clock, post, uphold } = await complainAbout(COLLEAGUE);
  // Kept because the board may already hold entries. The new one must come first and leave these
  // in their order.
  const before = await board();
  await uphold("下架职位");
  expect(post().status).toBe(2);
  // The board gives only the last four digits of the number: 13803160002 becomes 0002.
  expect(await board()).toEqual([{ phone: "0002", reason: "收取培训费", result: "下架职位" }, ...before]);
  clock.advance(DAY);
  expect(await board()).toEqual([]);
});

test("a post in a complaint is one that the accused published, and the desk reads what it said then", async () => {
  const { call, entry, post, ...backend } = await complainAbout(COLLEAGUE);
  const { title, duty, belonger } = post();
  const others = backend.world.market.posts.look().find((one) => one.belonger !== belonger)!;
  const complain = async (positionId: number) => {
    // The backend's `call` has no sign-in of its own, so the seeker's token is fetched and passed
    // along.
    const token = await backend.signIn(SEEKER, 1);
    return (await call("POST", "/system/complaintRecord", { respondent: belonger, positionId, ...SCAM }, token)).msg;
  };
  expect(await complain(others.id)).toBe("该职位不是对方发布的");
  // This changes the stored post itself, which is why title and duty were copied out above. From
  // here on, what the post says differs from what it said when the complaint was made.
  Object.assign(post(), { status: 0, title: "文员", duty: "办公室工作" });
  expect(await complain(post().id)).toBe("操作成功"); // closed since
  const { text } = entry();
  expect(text).toContain(`对方发布的“${title}”`);
  // The desk shows both versions, the reported one before the present one. The line break pins the
  // match to the end of a line.
  expect(text.indexOf(duty)).toBeLessThan(text.indexOf("文员\n"));
});

/** The administrator, who may change the posts of a colleague and where they say that one works. */
async function atHelm({ phoneOf, post }: Awaited<ReturnType<typeof complainAbout>>) {
  const { call } = await phoneOf(ADMINISTRATOR, 2);
  // The update expects the address under another name than the post has it, so it is taken out
  // here and passed as postAddressId.
  const { addressId: postAddressId, ...words } = post();
  const { rows } = (await call("GET", "/company/address/selfList")) as unknown as { rows: { addrId: number }[] };
  const address = rows.find(({ addrId }) => addrId === postAddressId);
  // The keys are also the names of the test cases, which pick the change by them. Nothing is sent
  // until one of the two is called.
  return {
    "a post": () => call("POST", "/post/publishPost/update", { ...words, postAddressId, postDuty: "先交押金" }),
    "its address": () => call("PUT", "/company/address/update", { ...address, details: "先交押金" }),
  };
}

test.for(["a post", "its address"] as const)(
  "whoever has changed %s is named to the operator where a colleague is reported for it",
  async (what) => {
    const backend = await complainAbout(COLLEAGUE);
    expect(await (await atHelm(backend))[what]()).toMatchObject({ code: 200 });
    const { id: positionId, belonger: respondent } = backend.post();
    // The first complaint was made before the change. With it gone, entry() can find only the one
    // filed below, after the administrator's words went in.
    backend.world.support.complaints.delete(backend.entry().id);
    const { call } = await backend.phoneOf(SEEKER, 1);
    await call("POST", "/system/complaintRecord", { respondent, positionId, ...SCAM });
    expect(backend.entry().text).toMatch(new RegExp(`部分内容由同事.+（${ADMINISTRATOR}）填写`));
  },
);

/** Another post of the same recruiter, as if it had been refused just now: what they or others change in theirs waits meanwhile. */
function refuseAnother({ post, world, clock }: Awaited<ReturnType<typeof complainAbout>>) {
  // The recruiter needs a second post for this. The stored object itself is changed and returned,
  // so a test can still find it by its id.
  const other = world.market.posts.where("belonger", post().belonger).find(({ id }) => id !== post().id)!;
  return Object.assign(other, { status: 2, refusedAt: clock.now() });
}

test.for(["shown", "unseen"])(
  "what somebody writes next waits where what they wrote into a colleague's post was refused while it was %s, or they are barred from publishing",
  async (state) => {
    const backend = await complainAbout(COLLEAGUE);
    const other = state === "unseen" && refuseAnother(backend);
    // The order is colleague first, administrator second, in every comparison below.
    const watched = () =>
      [COLLEAGUE, ADMINISTRATOR].map((phone) => new Market(backend).isWatched(accountOf(backend, phone).id));
    await (await atHelm(backend))["a post"]();
    // Put back to published, so that the colleague's own refused post doesn't count when the
    // question is whose words were refused.
    if (other) backend.world.market.posts.get(other.id)!.status = 1;
    deskEntries(backend, "posts", COLLEAGUE)
      .find(({ id }) => id === String(backend.post().id))!
      .press("驳回");
    // The refusal counts against the administrator, who wrote the words, and not against the
    // colleague, whose post it is.
    expect(watched()).toEqual([false, true]);
    // Cut loose from the post, the complaint leads to a ban on publishing alone, so what changes
    // next for the colleague comes from the ban.
    backend.world.support.complaints.get(backend.entry().id)!.positionId = null;
    await backend.uphold("禁止发布职位7天");
    expect(watched()).toEqual([true, true]);
    backend.clock.advance(7 * DAY);
    // For the colleague it ends with the ban after seven days, while the administrator is still
    // watched for the refused words.
    expect(watched()).toEqual([false, true]);
  },
);

test("a post that two complaints have taken down stays down while one of them stands", async () => {
  const { atDesk, entry, post, uphold, ...backend } = await complainAbout(COLLEAGUE);
  const { complaints } = backend.world.support;
  const first = complaints.peek(entry().id)!;
  // A second open complaint about the same post, alike in everything but its id.
  complaints.set(first.id + 1, { ...first, id: first.id + 1 });
  // Runs twice, once for each character. The second time, entry() finds the complaint that is
  // still open.
  for (const _ of "12") await uphold("下架职位");
  const takeBack = async (id: number) => (await atDesk(`?verdicts=${COLLEAGUE}`)).press(`verdicts/${id}/重新处理`);
  // The status expected after each is taken back: the post stays down (2) while the second verdict
  // stands, and returns (1) with the last.
  for (const [id, status] of [
    [first.id, 2],
    [first.id + 1, 1],
  ] as const) {
    const { page } = await atDesk(`?posts=${COLLEAGUE}`);
    expect(page).not.toContain(`value="posts/${post().id}/通过"`); // that would pass over the complaint
    // An empty answer from a press means that the desk had nothing to object to.
    expect(await takeBack(id)).toBe("");
    expect(post().status).toBe(status);
    const [told] = noticesOf(backend, post().belonger);
    // The notice says that a takedown is still in force exactly when the post is still down.
    expect(told!.content.includes("（下架职位）仍然有效")).toBe(status === 2);
  }
});

test.for([
  [true, "still waits for its review"],
  [false, "was refused"],
] as const)("a post that comes back after a complaint hasn't been changed into what %s", async ([awaitsReview]) => {
  const backend = await complainAbout(COLLEAGUE);
  const { atDesk, entry, phoneOf, post, uphold } = backend;
  const { id, title, duty, addressId: postAddressId } = post();
  // With another post refused just now, the update below isn't shown at once but waits for review,
  // which both cases need.
  refuseAnother(backend);
  const { call } = await phoneOf(COLLEAGUE, 2);
  await call("POST", "/post/publishPost/update", { id, title, postAddressId, postDuty: "加微信详谈" });
  if (!awaitsReview) await (await atDesk()).press(`posts/${id}/驳回`);
  // Must be read before the verdict, since entry() looks among open complaints only.
  const complaintId = entry().id;
  await uphold("下架职位");
  expect(post()).toMatchObject({ status: 2, duty, awaitsReview });
  await (await atDesk(`?verdicts=${COLLEAGUE}`)).press(`verdicts/${complaintId}/重新处理`);
  // The post returns with its old duty. The new words stay beside it under review, whether they
  // still wait or were refused, and awaitsReview is as it was before the complaint.
  expect(post()).toMatchObject({ status: 1, awaitsReview, duty, review: { other: { duty: "加微信详谈" } } });
});

test("who is closed out reads why, and leaves their company somebody to administer it", async () => {
  const { call, codeOn, phoneOf, post, uphold, ...backend } = await complainAbout(ADMINISTRATOR);
  // Signed in before the ban, so that the 401 further down shows an existing session ending.
  const recruiter = await phoneOf(ADMINISTRATOR, 2);
  const { id } = accountOf(backend, ADMINISTRATOR);
  const { movements, orders } = backend.world.coins;
  // Earlier movements and orders are cleared, so that the balance and the refunds below come from
  // this test alone.
  movements.deleteWhere("userId", id);
  orders.deleteWhere("userId", id);
  const bought = new Orders(backend).make({ account: accountOf(backend, ADMINISTRATOR), dignity: 2, token: "" }, 3, 2);
  new Orders(backend).pay(bought);
  const unpaid = new Orders(backend).make({ account: accountOf(backend, ADMINISTRATOR), dignity: 2, token: "" }, 3, 2);
  const spent = new Orders(backend).make({ account: accountOf(backend, ADMINISTRATOR), dignity: 2, token: "" }, 3, 2);
  new Orders(backend).pay(spent);
  moveCoins(backend, id, -30, "envelope"); // for an interview that has begun
  const interview = backend.world.interviews.interviews.where("recruiterId", id)[0]!;
  // This interview begins tomorrow, so its envelope can still come back when the ban falls, unlike
  // the 30 coins just spent on one that has begun.
  const from = backend.clock.now() + DAY;
  Object.assign(interview, { packet: 20, from, signedInAt: null, confirmedAt: null, answer: null, cancelled: null });
  new Envelopes(backend).follow(interview);
  // Two paid orders of 30 coins make 60. Less 30 for the interview that has begun and 20 for the
  // envelope just followed, 10 are left.
  expect(balanceOf(backend, id)).toBe(10);
  await uphold("永久封禁");
  const administrators = new Members(backend).of(post().companyId).filter(({ recruiter }) => recruiter!.role === "1");
  // The match also fixes the length: the company has exactly one administrator, whose account is
  // active, and the post is down.
  expect([post().status, administrators]).toMatchObject([2, [{ status: 1 }]]);
  const told = noticesOf(backend, administrators[0]!.id).slice(0, 2);
  expect(told.map(({ title }) => title)).toEqual(["同事账号已被封禁", "您已成为企业管理员"]);
  expect(await recruiter.call("GET", "/user/info")).toMatchObject({ code: 401 });
  const { text } = backend.world.account.texts.where("phone", ADMINISTRATOR).at(-1)!;
  expect(text).toBe(`【汐岚职选】${noticesOf(backend, id)[0]!.content}`);
  // Signs in with 1 instead of the recruiter's 2: the ban holds for the person in either role, and
  // the answer gives the reason.
  const { data } = await call("POST", "/login/phone", { dignity: 1, phone: ADMINISTRATOR });
  const answer = await call("POST", "/login/checkcode", { encryptedData: data.v, smscode: codeOn(ADMINISTRATOR) });
  expect(answer).toMatchObject({ code: 500, msg: expect.stringContaining(REASON) });
  expect(orders.peek(bought.id)).toMatchObject({ userId: id, isLate: true }); // the red envelope has come back, too
  // Paid only after the ban, this order is owed back as well. With the first one that makes two.
  new Orders(backend).pay(orders.get(unpaid.id)!);
  const owed = async () => (await backend.atDesk()).page.match(/待退款/g);
  expect(await owed()).toHaveLength(2);
  // Another 30 coins come back, enough to cover one more order, so a third refund is owed.
  moveCoins(backend, id, 30, "envelopeBack"); // nobody has come
  expect(await owed()).toHaveLength(3);
});

test("the latest decision stands first, however many complaints have come since", async () => {
  const { atDesk, clock, entry, world } = await complainAbout(COLLEAGUE);
  const { complaints } = world.support;
  const { id } = entry();
  const [seeker, colleague] = [SEEKER, COLLEAGUE].map((phone) => accountOf({ world }, phone));
  // An entry can be found by the number or the name of either side.
  const sides = [SEEKER, COLLEAGUE, seeker!.nickName!, colleague!.recruiter!.outName!];
  const isFoundBy = async (section: string, sought: string) =>
    (await atDesk(`?${new URLSearchParams({ [section]: sought })}`)).page.includes(`<article id="${section}/${id}"`);
  for (const sought of sides) expect(await isFoundBy("complaints", sought), sought).toBe(true);
  const first = complaints.peek(Number(id))!;
  // A thousand newer complaints with the same people and text, so the one decided below is by far
  // the oldest.
  for (let nth = 1; nth <= 1_000; nth++) complaints.set(first.id + nth, { ...first, id: first.id + nth });
  clock.advance(DAY);
  expect(await (await atDesk()).press(`complaints/${id}/属实`)).toBe("");
  const { page } = await atDesk();
  // The expression takes the first verdict on the page, which must be the one just decided
  // although its id is the lowest.
  expect(/<article id="verdicts\/(\d+)"/.exec(page)?.[1]).toBe(id);
  for (const sought of sides) {
    expect(await isFoundBy("verdicts", sought), sought).toBe(true);
    // The copies still match the search, but this very id must have left the open complaints.
    expect(await isFoundBy("complaints", sought), sought).toBe(false);
  }
  expect(complaints.peek(first.id)).toMatchObject({ status: 1, verdict: "经核实，举报属实，感谢您的反馈。" });
  // One copy is marked as not upheld by hand. The next open entry then counts one upheld complaint
  // against the accused and one failed complaint by the seeker.
  complaints.get(first.id + 1)!.status = 2;
  expect(entry().text).toContain("对方此前被举报属实：1次，举报人此前举报不成立：1次");
});

test("whom somebody closed out has cheated keeps the chat and the number, and a wrong verdict is taken back", async () => {
  const { atDesk, call, phoneOf, post, uphold, ...backend } = await complainAbout(ADMINISTRATOR);
  const swindler = accountOf(backend, ADMINISTRATOR);
  const victim = await phoneOf(SEEKER, 1);
  const { hxUname } = swindler;
  const say = (msg: string) =>
    victim.call("POST", "/message/messageChatDetail", { to: [hxUname], type: "txt", body: { msg }, ext: {} });
  const { chatSessionId } = (await say("押金已经交了")).data;
  // Marks the exchange of numbers as agreed in this chat, on which the victim's view of the phone
  // number after the ban rests.
  backend.world.chat.chats.get(chatSessionId)!.events.exchange_phone_agree = backend.clock.now();
  // Counted before the ban takes the posts down, to compare once it is taken back.
  const hasBefore = backend.world.market.posts
    .where("belonger", swindler.id)
    .filter(({ status }) => status === 1).length;
  await uphold("永久封禁");

  const history = await victim.call("POST", "/message/messageChatDetail/history", { chatSessionId, pageNum: 1 });
  expect(history.data.records).toContainEqual(expect.objectContaining({ text: "押金已经交了" }));
  expect((await victim.call("GET", `/message/getUserInfo/${swindler.id}`)).data.phone).toBe(ADMINISTRATOR);
  const { data: status } = await victim.call(
    "GET",
    `/message/messageChatSession/getChatSessionStatus?chatSessionId=${chatSessionId}`,
  );
  // The chat can still be read, but it is over: its status and the attempt to write both say that
  // the other side was banned.
  expect([status.whyOver, (await say("还钱")).msg]).toEqual([
    "对方账号因违规已被封禁",
    "对方账号因违规已被封禁，消息无法送达",
  ]);
  const told = noticesOf(backend, accountOf(backend, SEEKER).id).map(({ content }) => content);
  // The victim isn't told to get in touch directly with somebody who was closed out for cheating.
  expect(told.filter((content) => content.includes("请直接联系"))).toEqual([]);

  const { complaints } = backend.world.support;
  const { id } = complaints.peekWhere("respondentId", swindler.id).at(-1)!;
  expect(await (await atDesk(`?verdicts=${ADMINISTRATOR}`)).press(`verdicts/${id}/重新处理`)).toBe("");
  const back = await phoneOf(ADMINISTRATOR, 2);
  expect((await back.call("GET", "/user/info")).data.info).toMatchObject({
    role: "1",
    companyName: expect.any(String),
  });
  expect(backend.world.market.posts.where("belonger", swindler.id).filter(({ status }) => status === 1)).toHaveLength(
    hasBefore,
  );
  expect(noticesOf(backend, swindler.id)[0]).toMatchObject({ title: "处理已撤销" });
  // Taking the verdict back opens the complaint again (0) instead of deleting it, so it can be
  // decided anew.
  expect(complaints.peek(id)).toMatchObject({ status: 0 });
});

test("the question before a ban names who will administer, and the role comes back unless it was handed on", async () => {
  const { atDesk, entry, post, ...backend } = await complainAbout(ADMINISTRATOR);
  const { id } = entry();
  const members = new Members(backend);
  // Looked up at each call, because the role changes hands several times in this test.
  const chief = () => backend.world.account.accounts.get(members.administrator(post().companyId)!.id)!;
  const titles = (one: { id: number }) => noticesOf(backend, one.id).map(({ title }) => title);
  const ban = async (fields = {}, which = id) =>
    (await atDesk()).press(`complaints/${which}/属实`, { choice: "永久封禁", ...fields });
  const unban = async (which = id) => (await atDesk()).press(`verdicts/${which}/重新处理`);
  const first = chief();
  // With `asks` the desk only returns the question. The complaint stays open, so the same press
  // without it can then carry out the ban.
  const question = await ban({ asks: "1" });
  expect(await ban()).toBe("");
  const heir = chief();
  expect(question).toContain(`的管理员将由“${realNameOf(heir)}”（${heir.phone}）接任`);

  expect(await unban()).toBe("");
  expect(chief().id).toBe(first.id);
  expect(titles(first)).toContain("您已恢复为企业管理员");
  expect(titles(heir)[0]).toBe("同事账号已恢复");

  // Whoever had taken over was banned by mistake, too.
  const { complaints } = backend.world.support;
  const next = String(Number(id) + 1);
  // The copy concerns the heir as a person, hence no post: the one in the first complaint is the
  // administrator's.
  complaints.set(next, { ...complaints.peek(id)!, id: Number(next), respondentId: heir.id, positionId: null });
  for (const which of [id, next]) expect(await ban({}, which)).toBe("");
  // The first is restored while the heir is still banned and gets the role back. The heir's return
  // afterwards must not take it away again.
  for (const which of [id, next]) {
    expect(await unban(which)).toBe("");
    expect(chief().id).toBe(first.id);
  }

  expect(await ban()).toBe("");
  const other = members.of(post().companyId).find((one) => one.id !== heir.id)!;
  // The role was passed on deliberately during the ban, so lifting the ban leaves it with whoever
  // received it.
  members.handOver(chief(), backend.world.account.accounts.get(other.id)!);
  expect(await unban()).toBe("");
  expect(chief().id).toBe(other.id);
});

test("what is held against somebody follows them by their own numbers, and nobody else", async () => {
  const { codeOn, phoneOf, uphold, ...backend } = await complainAbout(COLLEAGUE);
  const [BORROWED, LENT] = ["13712340010", "13712340011"];
  // Signing in opens an account if the number has none, so each call also changes who holds the
  // number. The order of the calls below matters.
  const mayPublish = async (phone: string) =>
    !(await (await phoneOf(phone, 2)).call("POST", "/post/publishPost/save", {})).msg.includes(REASON);
  const cheat = await phoneOf(COLLEAGUE, 2);
  // One account moves from COLLEAGUE to BORROWED and then to LENT, where it stays. The two earlier
  // numbers are free for others.
  for (const phone of [BORROWED, LENT]) {
    await cheat.call("GET", `/sms/bind?phone=${phone}`);
    expect(await cheat.call("PUT", "/user/set/changePhone", { phone, smscode: codeOn(phone) })).toMatchObject({
      code: 200,
    });
  }
  // Somebody new now holds BORROWED, before anything is decided, and must remain untouched by the
  // account's past.
  expect(await mayPublish(BORROWED)).toBe(true);
  await cancelAccount(backend, accountOf(backend, LENT));
  await uphold("禁止发布职位30天");
  expect(await mayPublish(LENT)).toBe(false); // it may be them
  // This sign-in under the original number is what settles it: the ban is theirs, and LENT is free
  // from then on.
  expect(await mayPublish(COLLEAGUE)).toBe(false);
  expect(await mayPublish(LENT)).toBe(true); // so it was lent
});

test("whoever has somebody's old number does them no harm, nor do they shed what is held against them by another's", async () => {
  const { codeOn, phoneOf, uphold, entry, ...backend } = await complainAbout(COLLEAGUE);
  // Holds on to the account itself, since after the change of number a lookup by COLLEAGUE finds
  // somebody else.
  const rival = accountOf(backend, COLLEAGUE);
  const NEW = "13712340012";
  const { call } = await phoneOf(COLLEAGUE, 2);
  await call("GET", `/sms/bind?phone=${NEW}`);
  await call("PUT", "/user/set/changePhone", { phone: NEW, smscode: codeOn(NEW) });
  await phoneOf(COLLEAGUE, 2); // somebody else, who swindles
  const { complaints } = backend.world.support;
  // Turns the complaint against the newcomer who now has the number, so the verdict must strike
  // them and spare the former holder.
  complaints.get(entry().id)!.respondentId = accountOf(backend, COLLEAGUE).id;
  await uphold("永久封禁");
  expect([accountOf(backend, COLLEAGUE).status, rival.status]).toEqual([2, 1]);
});

test("where people are real and the operator has named no number, nobody is sent to the sample's", async () => {
  const { uphold, post, world, call } = await complainAbout("13803160005");
  const said = async () => {
    const { data: help } = await call("GET", "/system/customerServiceHelpType/info?typeId=1");
    const { servicePhone } = (await call("GET", "/platform/config/app/config")).data;
    // The answer is cut at its last full-width comma, leaving the closing words that say whom to
    // contact.
    return [help.phone, servicePhone, help.contents[0].answer.split("，").at(-1)];
  };
  expect(await said()).toEqual(["400-000-0000", "400-000-0000", "请联系客服400-000-0000。"]);
  // The accused must belong to another company, or deleting this one would upset the ban that
  // follows.
  expect(post().companyId).not.toBe(1001);
  world.market.companies.delete(1001); // the first of the sample
  expect(await said()).toEqual(["", "", "请联系客服人员。"]);
  // The text message about a ban has to do without the number too, not just the two help pages.
  await uphold("永久封禁");
  expect(world.account.texts.look().at(-1)?.text).toMatch(/如有疑问，请联系客服人员。$/);
});

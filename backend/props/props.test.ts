/*
 * Puts chat cards, exposure cards and resume refreshes to use and checks what is spent, what is
 * refused at no cost, and who owns the rest after people leave, are banned or hand over. Each test
 * builds its own backend with `tryOut`, so none sees another's changes. Requests made through
 * `call` and direct work with `give`, `Cards` and `Members` meet in the same `backend.world`: a
 * row changed by hand shows in the next answer. Days pass through `clock.advance`, and many
 * expected numbers are counted from the moment a card was put to use.
 */
import { expect, test } from "vitest";
import { banAccount, unbanAccount } from "../account/ban.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import type { Account } from "../account/world.ts";
import { chatBetween } from "../chat/chats.ts";
import { DAY, day } from "../clock.ts";
import { Orders } from "../coins/orders.ts";
import { cancelPending } from "../interviews/cancel_pending.ts";
import type { Post } from "../market/world.ts";
import { noticesOf } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { accountOf, deskEntries, goToMorning, tryOut } from "../testing.ts";
import { Cards } from "./cards.ts";
import { REFRESHING } from "./goods.ts";
import { give } from "./owners.ts";
import type { Use } from "./world.ts";

/**
 * The zero exposure matters to the tests that pick out exposure cards by a truthy `exposure`: a
 * card holding this is passed over there.
 */
const CHATTING = { days: 30, times: 10, exposure: 0 };

test("a chat card pays once for each talent, and ends", async () => {
  const backend = tryOut();
  const { account, chat, market, props } = backend.world;
  const { call } = await backend.phoneOf("13803160001", 2);
  const { id } = accountOf(backend, "13803160001");
  const card = () => props.uses.where("userId", id)[0]!;
  // Talents with any chat are left out, because `isReached` counts a chat as much as a payment:
  // `first` would then cost nothing and the card would stay at 1.
  const known = new Set(chat.chats.look().map(({ jobSeekerId }) => jobSeekerId));
  const [first, second] = market.resumes.look().filter(({ userId }) => !known.has(userId));
  const privacy = () => account.accounts.get(second!.userId)!.jobSeeker!.privacy;
  const check = async (id: number) => (await call("GET", `/prop/checkChatActive/${id}`)).data;
  const spend = (id: number) => call("POST", "/prop/use", { contacts: id, type: "CHAT" });

  // With one talent left a single payment drains the card, so the second `spend` on the same
  // talent can only succeed because that talent is already paid for.
  card().left = 1;
  expect(await check(first!.userId)).toBe(0);
  await spend(first!.userId);
  expect((await spend(first!.userId)).code).toBe(200); // is paid for
  // The card went from 1 to 0. The first talent still answers 0 because the payment is remembered.
  // The second answers 1: no card is serving any more, but an unused one could be activated.
  expect([card().left, await check(first!.userId), await check(second!.userId)]).toEqual([0, 0, 1]);
  expect((await spend(second!.userId)).msg).toBe("没有可用的搜索畅聊卡");

  const [bundle] = (await call("GET", "/prop/assignList")).data;
  await call("POST", "/prop/activate", { belongId: bundle.id, type: "CHAT" });
  // The route looks at the talent before it looks for a card, so hiding the resume gets the
  // payment refused although a fresh card is serving. The first talent, paid for earlier, still
  // answers 0.
  privacy().homepageHideResume = 1;
  expect([(await spend(second!.userId)).msg, await check(first!.userId)]).toEqual(["该求职者不存在或已隐藏简历", 0]);
  privacy().homepageHideResume = 0;
  await spend(second!.userId);
  const { data } = await call("GET", "/prop/myProps?status=1");
  // `toMatchObject` also compares the length of an array, so the drained card must be gone from
  // the running ones. The new card stands at 99, one less than 100: the refused attempt took
  // nothing from it.
  expect(data).toMatchObject([{ propType: 2, residueTimes: 99 }]);
  // Payments are listed per card: the first talent was paid for with the drained card and must not
  // turn up under this one.
  expect((await call("GET", `/prop/chat/getTalkPropData?id=${data[0].id}`)).data.records).toMatchObject([
    { userId: second!.userId },
  ]);
});

test("a chat names the card or refresh of one's own that has brought it; a chat card's costs another once it is deleted", async () => {
  const backend = tryOut();
  const { phoneOf, world, clock } = backend;
  const [recruiter, seeker] = [await phoneOf("13803160001", 2), await phoneOf("13903160021", 1)];
  const [one, other] = [accountOf(backend, "13803160001"), accountOf(backend, "13903160021")];
  // Without a post id the chat has `positionId` null, and then no exposure card can be credited
  // with it, whatever posts are being shown.
  const say = ({ call }: typeof seeker, to: string, publishPostId: number | null = null) => {
    const ext = { resumeId: null, publishPostId };
    return call("POST", "/message/messageChatDetail", { to: [to], type: "txt", body: { msg: "您好" }, ext });
  };
  // Reads just the first record of the caller's list, so the chat in question has to stand at the
  // top whenever this is asked.
  const tag = async ({ call }: typeof seeker) => {
    const { data } = await call("POST", "/message/messageChatSession", { pageNum: 1, pageSize: 20 });
    return data.sessionList.records[0].tagType;
  };
  const check = async () => (await recruiter.call("GET", `/prop/checkChatActive/${other.id}`)).data;
  const spend = () => recruiter.call("POST", "/prop/use", { contacts: other.id, type: "CHAT" });
  const card = () => world.props.uses.where("userId", one.id).find(({ kind }) => kind === "CHAT")!;
  const cards = new Cards(backend);
  // The refresh has to run before the recruiter writes: a card is credited only if the chat began
  // within its time, from `from` up to but not including `until`.
  cards.use(
    { account: other, dignity: 1, token: "" },
    give(backend, { owner: `user/${other.id}`, kind: "REFRESH", holds: REFRESHING }, 1).id,
    "REFRESH",
    null,
  );

  // A post that a card shows already would refuse the second card, so an open one without any is
  // looked for.
  const post = world.market.posts
    .where("belonger", one.id)
    .find((post) => cards.market.isOpen(post) && !cards.atWork.showing(post.id))!;
  const holds = { days: 7, times: 0, exposure: 1000 };
  const exposure = give(backend, { owner: `user/${one.id}`, kind: "EXPOSURE", holds }, 1);
  cards.use({ account: one, dignity: 2, token: "" }, exposure.id, "EXPOSURE", post.id); // from tomorrow on

  await spend();
  // Read after the first payment, so the later `left - 1` stands for exactly one more talent paid
  // for.
  const { left } = card();
  await say(recruiter, other.hxUname);
  // One chat carries two tags, since `broughtBy` tries only the kinds that belong to the caller's
  // side: the recruiter sees the card that paid, the seeker the refresh that was running.
  expect([await tag(recruiter), await tag(seeker)]).toEqual(["chat_card", "resume_refresh"]);
  // The day serves two ends. The payment is now clearly older than the deletion, which is what
  // `isReached` compares, and the exposure card has begun to show its post.
  clock.advance(DAY);
  await recruiter.call("DELETE", `/message/messageChatSession/${one.hxUname}`, { channel: other.hxUname });
  const isFirst = async () => {
    const path = `/message/messageChatSession/isFirstChat?jobSeekerId=${other.id}`;
    return (await recruiter.call("GET", path)).data.isFirstChat;
  };
  expect(await isFirst()).toBe(false); // nobody is greeted unless it is paid for
  await spend();
  // The new payment is later than the deletion, so the talent counts as reached again, and the
  // chat is treated as a first one until somebody writes.
  expect([card().left, await check(), await isFirst()]).toEqual([left - 1, 0, true]);
  await spend(); // is paid for
  await recruiter.call("POST", "/message/messageChatDetail", {
    to: [other.hxUname],
    type: "custom",
    body: { customEvent: "greet_job_info", customExts: {} },
    ext: { resumeId: null, publishPostId: post.id },
  });
  expect(chatBetween(backend, other.id, one.id)!.positionId).toBe(post.id); // and about another post
  // Still one payment less than before, not two: the repeated `spend` found the talent reached,
  // and the greeting itself cost nothing.
  expect([card().left, await isFirst()]).toEqual([left - 1, false]);

  const third = await phoneOf("13903160022", 1);
  await say(third, one.hxUname, post.id);
  // This chat was begun by the seeker, about a post shown at that moment, so the recruiter's
  // exposure card is credited. The seeker gets null, since a refresh is credited only with chats
  // that a recruiter begins.
  expect([await tag(recruiter), await tag(third)]).toEqual(["exposure_card", null]);
});

test("whom no company has any more keeps their chat cards for the next one", async () => {
  const backend = tryOut();
  const { call } = await backend.phoneOf("13803160002", 2);
  const recruiter = accountOf(backend, "13803160002");
  // Owned by the user and not by the company, so the bundle stays where it is when its owner
  // leaves.
  const { id } = give(backend, { owner: `user/${recruiter.id}`, kind: "CHAT", holds: CHATTING }, 1);
  new Members(backend).leave(recruiter, recruiter);
  const { data } = await call("POST", "/prop/activate", { belongId: id, type: "CHAT" });
  // The route answers a refusal inside the data with code 1. The untouched `num` shows that the
  // company is asked for before anything is taken from the bundle.
  expect([data, backend.world.props.bundles.get(id)!.num]).toEqual([{ code: 1, msg: "您还没有加入公司" }, 1]);
});

test("an exposure card that is refused is still there", async () => {
  const { phoneOf, world } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  const cards = async () => (await call("GET", "/prop/myProps?status=0")).data.find(isExposure);
  const isExposure = ({ propType }: { propType: number }) => propType === 3;
  const { id, num } = await cards();
  const [post] = (await call("GET", "/post/publishPost/getListByUserIdSort")).data;
  // Without `postId` the route hands null to `cards.use`, which is the case refused first below.
  const use = async (postId?: number) =>
    (await call("POST", "/prop/activate", { belongId: id, type: "EXPOSURE", postId })).data.msg;
  // The three attempts run one after another, and the order counts: the last is refused because
  // the second has just put a card on that post.
  expect([await use(), await use(post.id), await use(post.id)]).toEqual([
    "请选择曝光职位",
    "使用成功",
    "该职位正在使用曝光卡",
  ]);
  // Three attempts, one card gone and one use written: neither refusal has taken a card or left a
  // use behind.
  expect([(await cards()).num, world.props.uses.where("positionId", post.id).length]).toEqual([num - 1, 1]);
});

test("a post that a card shows stays as it is, but for a later last day; a card for one that ends sooner is cut", async () => {
  const { phoneOf, world, clock } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  // Chat cards and refreshes fall out here, as their `exposure` is 0.
  const exposing = async (status: number) =>
    (await call("GET", `/prop/myProps?status=${status}`)).data.filter(({ exposure }: { exposure: number }) => exposure);
  const [{ id: belongId, days, exposure }] = await exposing(0);
  // The post must not be shown by a card yet, or the first activation would be refused for that
  // reason and not for its last day.
  const { id: postId } = (await call("GET", "/post/publishPost/getListByUserIdSort")).data.find(
    ({ type, prop }: { type: number; prop: boolean }) => type === 1 && !prop,
  );
  const endIn = (days: number) => day(clock.now() + days * DAY);
  const use = async () => (await call("POST", "/prop/activate", { belongId, type: "EXPOSURE", postId })).data.msg;
  const edit = async (changes: object) => {
    const { publishPostParam } = (await call("POST", "/post/publishPost/getPublishPost", { postId })).data;
    const { code } = await call("POST", "/post/publishPost/update", { ...publishPostParam, ...changes });
    return [publishPostParam.prop, code];
  };

  // Showing begins the day after activation, so a post that ends today would leave the card no day
  // at all.
  world.market.posts.get(postId)!.endTime = endIn(0);
  expect(await use()).toBe("该职位今天截止招聘，请先延后截止招聘时间");
  world.market.posts.get(postId)!.endTime = endIn(2);
  expect(await use()).toBe("使用成功");
  // A cut card keeps its share rounded up. With 7 days and an exposure of 1000, using 2 days
  // leaves 5, and 1000 * 5 / 7 = 714.3 becomes 715.
  const part = (days: number, all: number) => Math.ceil((exposure * days) / all);
  // The days that did not fit come back as a bundle of their own at the end of the list, apart
  // from the whole cards.
  expect((await exposing(0)).at(-1)).toMatchObject({ num: 1, days: days - 2, exposure: part(days - 2, days) });
  // The post ends in two days, so it is shown tomorrow and the day after. The end is the midnight
  // that follows, which is why it reads as day 3.
  expect((await exposing(1))[0]).toMatchObject({ days: 2, expireTime: `${endIn(3)} 00:00:00` });

  // Refused are saving without a change, an earlier last day, and a later one together with
  // another title: a later last day has to be the only change.
  for (const changes of [{}, { endTime: endIn(1) }, { endTime: endIn(9), title: "别的" }])
    expect(await edit(changes)).toEqual([true, 500]);
  expect(await edit({ endTime: endIn(9) })).toEqual([true, 200]);
  // Midnight of the third day has been reached, so the card is over: `prop` turns false and the
  // title may change again.
  clock.advance(3 * DAY);
  expect(await edit({ title: "别的" })).toEqual([false, 200]);
});

test("who leaves a company as its last one takes along what was paid for there", async () => {
  const backend = tryOut();
  const members = new Members(backend);
  const administrator = accountOf(backend, "13803160001");
  const companyId = Number(administrator.recruiter!.corporationId);
  const { call } = await backend.phoneOf("13803160001", 2);
  // Coins, unused cards and invoices are read through the administrator's phone, so they can be
  // compared as the person sees them, whoever owns the rows underneath.
  const owned = async () => [
    (await call("GET", "/coins/account/getBalance")).data,
    (await call("GET", "/prop/myProps?status=0")).data,
    (await call("GET", "/payment/invoiceRecord/getInvoiceRecordList")).data.total,
  ];
  cancelPending(backend, { account: administrator, dignity: 2 }); // what was kept for red envelopes is back
  const [first, ...others] = members.of(companyId).map(({ phone }) => accountOf(backend, phone));
  for (const one of others) members.leave(one, one);
  // Taken when one member remains, so that the comparison covers the last departure alone and not
  // those before it.
  const before = await owned();
  const last = accountOf(backend, first!.phone);
  members.leave(last, last);
  expect(await owned()).toEqual(before);
  // The cards looked the same to the person before and after, so the bundles must have passed from
  // the company to the user and not been copied.
  expect(backend.world.props.bundles.where("owner", `company/${companyId}`)).toEqual([]); // for whoever founds it anew
});

test("what a banned administrator had bought waits for them, whoever has taken over and leaves as the last", () => {
  const backend = tryOut();
  const members = new Members(backend);
  const administrator = accountOf(backend, "13803160001");
  const company = `company/${Number(administrator.recruiter!.corporationId)}` as const;
  const { bundles } = backend.world.props;
  // Clears what the company had, so that the two bundles below are the whole stock whose owner is
  // followed.
  bundles.deleteWhere("owner", company);
  const before = give(backend, { owner: company, kind: "CHAT", holds: CHATTING }, 1);
  const others = members.of(Number(administrator.recruiter!.corporationId)).filter(({ id }) => id !== administrator.id);
  banAccount(backend, administrator);
  backend.clock.advance(DAY);
  // Differs from `before` only in its id and in `at`, which now lies a day after the ban. So the
  // time of purchase alone can decide who gets which.
  const later = bundles.set(9_000_001, { ...before, id: 9_000_001, at: backend.clock.now() });
  const isHeir = ({ phone }: (typeof others)[number]) => accountOf(backend, phone).recruiter!.role === "1";
  // The roles are read after the ban, when somebody has taken over, and before anyone leaves. The
  // list is built at once, so departures cannot change the order, and whoever took over goes last.
  const leaving = [...others.filter((one) => !isHeir(one)), ...others.filter(isHeir)];
  for (const { phone } of leaving) members.leave(accountOf(backend, phone), accountOf(backend, phone));
  const owners = [before, later].map(({ id }) => bundles.get(id)!.owner);
  // Bought before the ban, it goes to the banned administrator. Bought a day later, it goes to the
  // last one to leave.
  expect(owners).toEqual([`user/${administrator.id}`, `user/${leaving.at(-1)!.id}`]);
});

test("a resume stands before the others for a day, also before those refreshed earlier", async () => {
  const backend = tryOut();
  const { phoneOf, world, clock } = backend;
  const recruiter = await phoneOf("13803160001", 2);
  const find = async (wishes: object = {}) => {
    const { data } = await recruiter.call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 100, ...wishes });
    return data.list.map(({ userId }: { userId: number }) => userId) as number[];
  };
  // Whoever stands last by default can come first only through the refresh, which keeps the test
  // from passing by chance.
  const last = (await find()).at(-1)!;
  give(backend, { owner: `user/${last}`, kind: "REFRESH", holds: REFRESHING }, 2);
  const { call } = await phoneOf(world.account.accounts.get(last)!.phone, 1);
  const [{ id, num }] = (await call("GET", "/prop/myProps?status=0")).data;
  const refresh = async () => (await call("POST", "/prop/activate", { belongId: id, type: "REFRESH" })).data.code;
  // The second attempt on the same day is refused with code 1, and the next check shows that only
  // one refresh has gone.
  expect([await refresh(), await refresh()]).toEqual([0, 1]);
  expect((await call("GET", "/prop/myProps?status=0")).data).toMatchObject([{ id, num: num - 1 }]);
  // Both orders of the list are asked: on the day of the refresh the resume leads each of them, a
  // day later neither. The clock moves in both rounds, so two days have passed afterwards.
  for (const isFirst of [true, false]) {
    expect([(await find())[0], (await find({ latest: true }))[0]].map((id) => id === last)).toEqual([isFirst, isFirst]);
    clock.advance(DAY);
  }
  expect(await refresh()).toBe(0);
});

test("who becomes the company's administrator deals with its cards, and everybody keeps their own cards, 岚豆 and orders", async () => {
  const backend = tryOut();
  const [from, to] = [await backend.phoneOf("13803160001", 2), await backend.phoneOf("13803160002", 2)];
  const heir = accountOf(backend, "13803160002");
  // With no earlier uses, the only running card listed for the heir later is the one activated
  // here.
  backend.world.props.uses.deleteWhere("userId", heir.id);
  const { id } = backend.world.props.bundles.set(9_000_001, {
    id: 9_000_001,
    owner: `user/${heir.id}`,
    kind: "CHAT",
    holds: CHATTING,
    num: 1,
    at: 0,
  });
  const { data: number } = await to.call("POST", "/pay/createOrder", { productId: 7, payType: 2 });
  // Settles the order directly, without a payment from the phone. The paid order is what the
  // heir's invoice list counts at the end.
  new Orders(backend).pay(backend.world.coins.orders.where("number", number.data.orderId)[0]!);
  const balance = async ({ call }: typeof to) => (await call("GET", "/coins/account/getBalance")).data;
  // Read after the order is paid, so that any difference later could come only from the handover.
  const before = [await balance(from), await balance(to)];

  // Changing the administrator takes a code sent to the present one, so it has to be asked for
  // before it can be read.
  await from.call("GET", "/sms/changeAd");
  const smscode = backend.codeOn("13803160001");
  expect(await from.call("PUT", "/company/set/changeAdmin", { userId: heir.id, smscode })).toMatchObject({ code: 200 });

  const use = async ({ call }: typeof to) =>
    (await call("POST", "/prop/activate", { belongId: id, type: "CHAT" })).data.code;
  // The bundle is the heir's own, so the former administrator is refused with 1 while the heir
  // succeeds with 0.
  expect([await use(from), await use(to)]).toEqual([1, 0]);
  const [{ id: useId }] = (await to.call("GET", "/prop/myProps?status=1")).data;
  expect((await to.call("GET", `/prop/chat/effect/${useId}`)).data).toMatchObject({ chatNum: 0 });

  expect([await balance(from), await balance(to)]).toEqual(before);
  const invoiced = async ({ call }: typeof to) =>
    (await call("POST", "/payment/invoiceRecord/getInvoiceOrderList", { pageSize: 10 })).data.total;
  // The former administrator's total may be any number. The heir's must be 1, as the paid order
  // stays with whoever placed it.
  expect([await invoiced(from), await invoiced(to)]).toEqual([expect.any(Number), 1]);
});

/** How a recruiter is shut out, and let in again. */
const absences: Record<string, ((backend: ReturnType<typeof tryOut>, colleague: Account) => void)[]> = {
  leave: [(backend, colleague) => new Members(backend).leave(colleague, colleague)],
  disable: [
    (backend, colleague) => new Members(backend).disable(colleague, colleague),
    (backend, colleague) => new Members(backend).allowAgain(colleague),
  ],
  ban: [banAccount, unbanAccount],
};

// The way out comes with a way back where there is one. For `leave` the second function is
// undefined, and the test ends before the return.
test.each(Object.entries(absences))("who has paid for a card has it back after a %s", async (_, [shutOut, letIn]) => {
  const backend = tryOut();
  const { world, clock } = backend;
  const { call } = await backend.phoneOf("13803160001", 2);
  // Looked up at each use, so that `me()` speaks for the account as it stands after being shut out
  // or let in.
  const colleague = () => accountOf(backend, "13803160002");
  const { id: userId } = colleague();
  world.props.uses.deleteWhere("userId", userId);
  const own = give(backend, { owner: `user/${userId}`, kind: "CHAT", holds: CHATTING }, 2);
  const [{ id: belongId, num, times }] = (await call("GET", "/prop/assignList")).data;
  await call("POST", "/prop/appAssign", { belongId, users: [{ userId, num: 2 }] });

  const cards = new Cards(backend);
  const me = () => ({ account: colleague(), dignity: 2 as const, token: "" });
  const given = cards.unused(me()).find(({ id }) => id !== own.id)!;
  // One of two is activated from each bundle and one talent taken off it. That leaves one unused
  // and one partly used card of each origin, own and company's.
  for (const { id } of [own, given]) cards.use(me(), id, "CHAT", null).left -= 1;
  clock.advance(1);
  shutOut!(backend, colleague());

  const stock = (await call("GET", "/prop/assignList")).data;
  // Two cards were handed out and the unused one has come back: with 10 at first, 10 - 2 + 1 = 9.
  expect(stock[0]).toMatchObject({ id: belongId, num: num - 1 });
  // The company's card that was running comes back as a separate bundle, less the one talent used
  // and with 29 days left.
  expect(stock.at(-1)).toMatchObject({ num: 1, times: times - 1, validityDay: 29 });
  // Cards of one's own are not collected by the company: one is still unused, and the activated
  // one below is still there.
  expect(cards.unused(me())).toMatchObject([{ id: own.id, num: 1 }]);
  const [{ bundleId, until }] = cards.serving(me()) as [Use];
  expect(bundleId).toBe(own.id);
  if (!letIn) return;
  // Longer than the 30 days the card holds, so it would be over by now if its time had gone on
  // running.
  clock.advance(40 * DAY);
  letIn(backend, colleague());
  // The end has moved by the 40 days of absence. Rounding to whole days lets small differences
  // between the two readings pass.
  expect(Math.round((cards.serving(me())[0]!.until - until) / DAY)).toBe(40); // it has not run meanwhile
});

/** What closes a colleague's post. */
const closings: Record<string, (backend: ReturnType<typeof tryOut>, colleague: Account, post: Post) => unknown> = {
  // Leaving and disabling name no post: it closes along with the membership. Some of the ways
  // return a promise and others do not, so the test awaits whatever comes back.
  leave: (backend, colleague) => new Members(backend).leave(colleague, colleague),
  disable: (backend, colleague) => new Members(backend).disable(colleague, colleague),
  "cancelled account": (backend, colleague) => cancelAccount(backend, colleague),
  "tap on 关闭职位": async ({ phoneOf }, { phone }, { id: postId }) =>
    (await phoneOf(phone, 2)).call("POST", "/post/publishPost/over", { postId }),
  "refusal at the desk": (backend, _, { id }) =>
    deskEntries(backend, "posts")
      .find((one) => one.id === String(id))!
      .press("驳回"),
};

test.each(Object.keys(closings))("a company gets its card's days back after a %s", async (way) => {
  const backend = tryOut();
  goToMorning(backend);
  const { clock, phoneOf, world } = backend;
  const phones = [await phoneOf("13803160001", 2), await phoneOf("13803160002", 2)];
  const colleague = () => accountOf(backend, "13803160002");
  const { atWork, market } = new Cards(backend);
  const post = world.market.posts.where("belonger", colleague().id).find((one) => market.isOpen(one))!;
  // The refusal at the desk looks for the post's entry there, so the post has to be waiting for
  // review. It is set for every way alike.
  post.awaitsReview = true;
  const cards = async (status: number, { call } = phones[0]!) =>
    (await call("GET", `/prop/myProps?status=${status}`)).data.filter(({ exposure }: { exposure: number }) => exposure);
  const [{ id: belongId, days, exposure }] = await cards(0);
  // The administrator spends the company's card on a colleague's post, so the person who activates
  // it and the person whose post closes are different people.
  await phones[0]!.call("POST", "/prop/activate", { belongId, type: "EXPOSURE", postId: post.id });
  const { id } = atWork.showing(post.id)!;
  for (const phone of phones) expect(await cards(1, phone)).toMatchObject([{ id }]); // it shows a colleague's post

  clock.advance(3 * DAY);
  await closings[way]!(backend, colleague(), post);
  expect(await cards(1)).toEqual([]);
  const share = (days - 3) / days;
  // Three days count as used. A card of 7 days with an exposure of 1000 would come back with 4
  // days and 572, as 1000 * 4 / 7 = 571.4 is rounded up.
  expect((await cards(0)).at(-1)).toMatchObject({ num: 1, days: days - 3, exposure: Math.ceil(exposure * share) });
  // The notice is looked for with the administrator, who activated the card, and not with the
  // colleague whose post was closed.
  const notices = noticesOf(backend, accountOf(backend, "13803160001").id).map(({ title }) => title);
  expect(notices).toContain("曝光卡已停用");
});

test("refreshes wait a year for the first to be used, and the others another one from then on", async () => {
  const backend = tryOut();
  const { clock, phoneOf } = backend;
  const { id: userId } = accountOf(backend, "13903160021");
  const { id } = give(backend, { owner: `user/${userId}`, kind: "REFRESH", holds: REFRESHING }, 3);
  const use = async () => {
    const { call } = await phoneOf("13903160021", 1);
    return (await call("POST", "/prop/activate", { belongId: id, type: "REFRESH" })).data.code;
  };
  const count = async () => (await (await phoneOf("13903160021", 1)).call("GET", "/prop/wechat/count")).data;
  const { all, left } = await count();
  clock.advance(360 * DAY);
  expect(await use()).toBe(0);
  // Now 720 days after the purchase but only 360 after the first use, so the second still works:
  // the year began anew with the first.
  clock.advance(360 * DAY);
  expect(await use()).toBe(0);
  clock.advance(6 * DAY);
  // It is 366 days since the first use, and the second has not prolonged the time. `all` stays the
  // same because expired refreshes and used ones both still count, while `left` drops to 0.
  expect([await use(), await count()]).toMatchObject([1, { all, left: 0 }]); // whoever looks finds what has expired
  // At least the three given here. It is no exact number, as the account may own others already.
  expect(left).toBeGreaterThanOrEqual(3);
});

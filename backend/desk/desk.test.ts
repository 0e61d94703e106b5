/*
 * Tests the desk, the page at /desk where waiting orders, posts, licences, complaints and the like
 * are looked through and decided. Most tests build a backend with tryOut, prepare its world
 * directly or through a phone's calls, then open the page with atDesk and press buttons, or ask
 * deskEntries what a search finds. A button is named by section, entry id and label, joined by
 * slashes; press gives an empty text when it was carried out, else the message. What atDesk
 * returns stays tied to the page as it was drawn, so whether a test opens it before or after a
 * change is the point of many of them.
 */
import fs from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { ours } from "../../src/shared/sentence.ts";
import { Step } from "../account/steps.ts";
import { createBackend } from "../app.ts";
import { HOUR } from "../clock.ts";
import { Store } from "../store/store.ts";
import { accountOf, deskEntries, newBackend, sampleFolder, tryOut } from "../testing.ts";

/**
 * The answer to a press whose entry is no longer as the page showed it.
 */
const CHANGED = "这一项已有变化，请看过再操作";

test("one account can't fill the desk, which draws the newest, hides nobody else's and counts the rest", async () => {
  const { phoneOf, world, fetch } = tryOut();
  const wanted = { productId: 3, payType: 2 };
  // Ordered first, so that this account's order is older than the 300 that follow and would drop
  // out if the page simply drew the newest 50.
  await (await phoneOf("13903160002", 1)).call("POST", "/pay/createOrder", wanted);
  const another = world.coins.orders.look().at(-1)!.number;
  const { call } = await phoneOf("13903160001", 1);
  const order = () => call("POST", "/pay/createOrder", wanted);
  // Exactly 300 orders go through; the next one, below, is refused.
  for (let nth = 0; nth < 300; nth++) await order();
  expect(await order()).toMatchObject({ code: 500, msg: "操作过于频繁，请24小时后再试" });
  const page = await (await fetch(new Request("http://localhost/desk"))).text();
  expect(page.match(/订单号 /g)).toHaveLength(50);
  // Both have to be drawn: the busy account's newest order, and the single one of the other
  // account.
  for (const number of [world.coins.orders.look().at(-1)!.number, another]) expect(page).toContain(number);
  expect(page).toMatch(/另有\d+条/);
});

test("of thousands that wait no more is read than what is shown, and for a button only its own entry", async () => {
  const { atDesk, desk } = tryOut();
  const reads: string[] = [];
  const pressed: string[] = [];
  const entryOf = (id: string) => ({
    id,
    waits: true,
    // Logs its id, so the test sees which entries the desk has really read and not just listed.
    read() {
      reads.push(id);
      return { at: 0, title: ours(id), actions: [{ label: "好", run: () => pressed.push(id) }] };
    },
  });
  // Builds new entries at each call, so nothing can be kept on the entry objects between drawing
  // the page and pressing.
  const entries = () => Array.from({ length: 3_000 }, (_, nth) => entryOf(String(nth)));
  desk.push({ id: "many", title: "", empty: "", entries });
  const { page, press } = await atDesk();
  expect(page).toContain("另有2950条");
  // splice also empties the log, so the check after the press sees that press's reads alone. Of
  // 3,000 entries ids 0 to 49 are read, and the other 2,950 are just counted.
  expect(reads.splice(0)).toEqual(
    entries()
      .slice(0, 50)
      .map(({ id }) => id),
  );
  expect(await press("many/49/好")).toBe("");
  expect([reads, pressed]).toEqual([["49"], ["49"]]);
});

test("a button does what was read above it: neither once more, nor once that has changed", async () => {
  const { atDesk, phoneOf, world } = tryOut();
  const { call } = await phoneOf("13903160001", 1);
  await call("POST", "/pay/createOrder", { productId: 3, payType: 2 });
  const order = world.coins.orders.look().at(-1)!;
  const seen = await atDesk(`?orders=${order.number}`);
  // Both presses come from the same page: the first marks the order as paid, the second finds it
  // changed and does nothing.
  for (const msg of ["", CHANGED]) expect(await seen.press(`orders/${order.id}/已支付`)).toBe(msg);
  expect(world.coins.orders.get(order.id)).toMatchObject({ paidAt: expect.any(Number), refundedAt: null });

  const post = world.market.posts.look().find(({ status }) => status === 1)!;
  const change = (words: object) => Object.assign(world.market.posts.get(post.id)!, words);
  // Puts a published post up for review. The page is opened next and the duty changed after that,
  // so the approval would cover words that nobody at the desk has read.
  change({ awaitsReview: true });
  const { press } = await atDesk();
  change({ duty: "在家刷单，日赚千元" });
  expect(await press(`posts/${post.id}/通过`)).toBe(CHANGED);
  // A page opened after the change shows the new duty, so the same button works.
  expect(await (await atDesk()).press(`posts/${post.id}/通过`)).toBe("");

  const all = await atDesk();
  // The entry for notices has an empty id, hence the two slashes. Sending counts as a change of
  // the entry, so a double press reaches everyone just once.
  for (const msg of ["", CHANGED]) expect(await all.press("notices//发给所有人", { text: "今晚维护" })).toBe(msg);
  expect(world.support.notices.look().filter(({ content }) => content === "今晚维护")).toHaveLength(1);
});

test("a press that seems lost while it is still carried out does nothing when it is repeated", async () => {
  const store = new Store(join(sampleFolder(), "data.sqlite"));
  const { atDesk, desk } = tryOut(createBackend({ store, standIns: true }));
  // A placeholder until run starts and puts the promise's own resolver here.
  let finish = () => {};
  // Stays pending until finish is called. Waiting inside yieldLock is what lets the second press
  // be answered in the meantime.
  const run = vi.fn(() => store.yieldLock(() => new Promise<void>((done) => (finish = done))));
  const read = () => ({ at: 0, title: ours("很多人"), actions: [{ label: "封禁", run }] });
  desk.push({ id: "long", title: "", empty: "", entries: () => [{ id: "1", waits: true, read }] });
  const { press } = await atDesk();
  // Not awaited here, since it can't settle before finish is called below.
  const first = press("long/1/封禁");
  // Without this wait the second press might come before the action has begun, and the test would
  // prove nothing.
  await vi.waitFor(() => expect(run).toHaveBeenCalled());
  // A different answer from CHANGED: the entry is still being worked on, and run must not start
  // again.
  expect(await press("long/1/封禁")).toBe("这一项正在处理，请稍后再看");
  finish();
  expect([await first, run.mock.calls.length]).toEqual(["", 1]);
  store.close();
});

test("a licence that was exchanged meanwhile isn't refused for the old one's fault", async () => {
  const { atDesk, ...backend } = tryOut();
  const { id } = accountOf(backend, "13803160002");
  // Puts a licence up for review with an empty failCause. Between two calls nothing differs but
  // approveId, so that number alone has to tell the desk that the licence was exchanged.
  const handIn = (approveId: number) => {
    const { recruiter } = accountOf(backend, "13803160002");
    Object.assign(recruiter!, { step: Step.underReview, foundedWith: undefined });
    recruiter!.company.approve = { ...recruiter!.company.approve!, approveId, failCause: [] };
    backend.store.commit();
  };
  handIn(1);
  const { press } = await atDesk();
  handIn(2);
  // This page showed licence 1 while licence 2 now waits. The refusal is turned away, and works
  // from a page opened afterwards.
  expect(await press(`reviews/${id}/执照有误`)).toBe(CHANGED);
  expect(await (await atDesk()).press(`reviews/${id}/执照有误`)).toBe("");
});

test("a verdict takes hold of whoever changes a word each time that it is read", async () => {
  const { world, atDesk, phoneOf, clock } = tryOut();
  const { call } = await phoneOf("13803160001", 2);
  const [{ id: userId, recruiter } = {} as never] = world.account.accounts.peekWhere("phone", "13803160001");
  const company = () => world.market.companies.peek(recruiter!.corporationId!)!;
  // The introduction before any rewriting, to which the company has to return once the new words
  // are refused.
  const before = company().introduction;
  const [{ id: postId } = {} as never] = world.market.posts
    .peekWhere("belonger", userId)
    .filter((one) => one.status === 1);
  const { complaints } = world.support;
  const complaintId = 1;
  const about = { respondentId: userId, dignity: 1, interviewId: null, typeId: 401, status: 0, verdict: "" } as const;
  // Copies a sample complaint and clears its penalty, so that it is still open for a verdict.
  complaints.set(complaintId, { ...complaints.look()[0]!, ...about, id: complaintId, penalty: undefined });

  let nth = 0;
  // Changes the post, the introduction and the recruiter's name in one go, each time with a new
  // number in the words. nth is 1 at the first call and so picks the second character of the
  // string, which has enough for eight calls.
  const rewrite = async () => {
    clock.advance(500);
    const what = `在家刷单，日赚${++nth}千元`;
    const { data } = await call("POST", "/post/publishPost/getPublishPost", { postId });
    await call("POST", "/post/publishPost/update", { ...data.publishPostParam, id: postId, postDuty: what });
    await call("PUT", "/company/updateIntroduction", { introduction: what });
    await call("PUT", "/company/colleague/updetails", { outName: `王${"一二三四五六七八九"[nth]}` });
  };
  await rewrite();
  const desk = await atDesk();
  // Comes after the page was opened, so the desk has read the words of round 1 while those of
  // round 2 stand.
  await rewrite();
  expect(company().introduction).toBe(`在家刷单，日赚${nth}千元`);
  // Unlike an approval, a refusal goes through although the words have changed since the page was
  // drawn. Otherwise a swindler could escape by editing without end.
  for (const place of [`posts/${postId}/驳回`, `companies/${company().id}-introduction/驳回`])
    expect(await desk.press(place)).toBe("");
  // Once refused, newer words no longer show by themselves: the post keeps status 2 and waits for
  // review, and the company shows its old introduction.
  await rewrite();
  const waits = { status: 2, awaitsReview: true, duty: `在家刷单，日赚${nth}千元` };
  expect(world.market.posts.peek(postId)).toMatchObject(waits); // what came meanwhile: nobody else reads it
  expect(company().introduction).toBe(before);
  // Still pressed from the first page, after the name too has changed twice; the ban takes effect
  // all the same.
  expect(await desk.press(`complaints/${complaintId}/属实`, { choice: "永久封禁" })).toBe("");
  expect(world.account.accounts.peek(userId)!.status).toBe(2);
});

test("only what waits is counted, and comes first, however much else there is", async () => {
  const { world, nextId, atDesk } = tryOut();
  const { invoices } = world.coins;
  const issued = { ...invoices.look()[0]!, issued: { number: "1", code: "1" } };
  for (let nth = 0; nth < 120; nth++) {
    const id = nextId();
    // The one open invoice sits in the middle of 120, so neither the newest nor the oldest first
    // would bring it to the top by chance.
    invoices.set(id, { ...issued, id, ...(nth === 60 && { issued: null, header: "等待开票的公司" }) });
  }
  const { page } = await atDesk();
  expect(page).toContain("<h2>充值订单</h2>");
  // Keeps what the section draws before its first fold, where nothing but the waiting invoice may
  // stand.
  const [beforeOthers] = page.split('<section id="invoices">')[1]!.split("<details");
  expect(beforeOthers!.match(/<article/g)).toHaveLength(1);
  expect(beforeOthers).toContain("等待开票的公司");
  // The number in the heading is that of waiting entries, so it stays 1 even when the search finds
  // nothing.
  for (const { page } of [await atDesk(), await atDesk("?invoices=nobody")])
    expect(page).toContain("<h2>发票 <span>1</span></h2>");
});

test("only where nobody else is served does the desk move the clock", async () => {
  const now = Date.now();
  // Time stands still here, so any difference on a clock can come from the desk alone.
  const { fetch, store, world } = newBackend({ now: () => now });
  const advance = (served: typeof fetch) =>
    served(
      new Request("http://localhost/desk", { method: "POST", body: new URLSearchParams({ action: "clock//+30天" }) }),
    );
  // A redirect is the answer to a button that was carried out.
  expect((await advance(fetch)).status).toBe(303);
  // Shares store and world with the first backend but is created without standIns. Its clock
  // starts at the real time, so the first one's 30 days don't carry over.
  const others = createBackend({ store, world, now: () => now });
  expect(others.clock.now()).toBe(now);
  // The button doesn't exist here, and a press sent by hand gets the same answer as one for a
  // changed entry.
  expect(await (await advance(others.fetch)).json()).toMatchObject({ msg: expect.stringContaining("已有变化") });
  expect(others.clock.now()).toBe(now);
});

test("who writes or is owed money is found by number and name, also once they were answered", async () => {
  const { atDesk, phoneOf, world, nextId } = tryOut();
  const [phone, other] = ["13903160001", "13903160002"];
  const [{ id: userId, nickName } = {} as never] = world.account.accounts.peekWhere("phone", phone);
  for (const one of [phone, other])
    await (await phoneOf(one, 1)).call("POST", "/opinion/add", { type: 1, opinionText: `${one}的建议` });
  const id = nextId();
  // Belongs to the first account alone; the search for that account has to find it by number and
  // by name.
  world.coins.payouts.set(id, { id, userId, amount: 20, number: "P1", state: "failed", at: 0 });
  // The phone number goes first and its feedback gets an answer, so the search by name in the
  // second round has to find an entry that no longer waits.
  for (const sought of [phone, nickName!]) {
    const { page, press } = await atDesk(`?${new URLSearchParams({ feedback: sought, payouts: sought })}`);
    expect(page).toContain(`<article id="payouts/${id}"`);
    expect([page.includes(`${phone}的建议`), page.includes(`${other}的建议`)]).toEqual([true, false]);
    // Takes the button's name from the page, because the feedback's id was given out by the
    // backend.
    const [, place = ""] = /value="(feedback\/\d+\/回复)"/.exec(page)!;
    expect(await press(place, { text: `谢谢，“${sought}”` })).toBe("");
    // The second round's answer replaces the first, so a reply can be sent again.
    expect(world.support.opinions.peekWhere("userId", userId).at(-1)!.response).toBe(`谢谢，“${sought}”`);
  }
});

test("whoever calls about an old decision is found by name, among thousands that are newer", async () => {
  const { nextId, world, ...backend } = tryOut();
  const [{ id: belonger } = {} as never] = world.account.accounts.peekWhere("recruiter.outName", "钱浩然");
  const post = world.market.posts.where("belonger", belonger)[0]!;
  // Set before the copies are made; each copy gets status 1 again, so this is the refused one
  // among sixty newer posts of the same recruiter.
  post.status = 2;
  const { complaints } = world.support;
  const about = { ...complaints.look().find(({ status }) => status === 1)!, respondentId: belonger };
  const complaintId = nextId();
  // Answered at 1, while the thousand below run from 2 to 1,001: in order of time this one comes
  // last.
  complaints.set(complaintId, { ...about, id: complaintId, answeredAt: 1 });
  for (let nth = 0; nth < 60; nth++) {
    const id = nextId();
    world.market.posts.set(id, { ...post, id, status: 1 });
  }
  for (let nth = 0; nth < 1_000; nth++) {
    const id = nextId();
    complaints.set(id, { ...about, id, respondentId: about.userId, answeredAt: 2 + nth });
  }
  const found = (section: string) => deskEntries(backend, section, "钱浩然").map(({ id }) => id);
  // The refused post has to come first, ahead of the newer ones that were not refused.
  expect(found("posts")[0]).toBe(String(post.id));
  expect(found("verdicts")).toContain(String(complaintId));
});

test("a sign-in code is found by its number, however many others were sent meanwhile", async () => {
  const { codeOn, signIn, ...backend } = tryOut();
  const { texts } = backend.world.account;
  await signIn("13903160001", 1);
  // Nine later messages to another number; a search that looked through just the latest few would
  // miss the code sought.
  for (let nth = 0; nth < 9; nth++) texts.set(`later ${nth}`, { ...texts.look()[0]!, phone: "13903160002" });
  expect(deskEntries(backend, "texts", "13903160001").map(({ code }) => code)).toEqual([codeOn("13903160001")]);
});

test("what is sought is all that stands there, however its number was typed", async () => {
  const { atDesk, phoneOf, world } = tryOut();
  await (await phoneOf("13903160002", 1)).call("POST", "/pay/createOrder", { productId: 3, payType: 2 });
  // Collects the entry ids from the page itself, so the test covers what is drawn and not just
  // what the search returns.
  const idsIn = async (section: string, sought: string) => {
    const { page } = await atDesk(`?${new URLSearchParams({ [section]: sought })}`);
    return [...page.matchAll(new RegExp(`<article id="${section}/(\\d+)"`, "g"))].map(([, id]) => Number(id));
  };
  const { coins, market, account } = world;
  const { id: buyer } = account.accounts.peekWhere("phone", "13803160001")[0]!;
  const theirs = (one: { userId: number }) => one.userId === buyer;
  // A number as it may be pasted from a contact list: invisible direction marks around it, the
  // country code, spaces and a hyphen. What remains is 13803160001.
  const found = await idsIn("orders", "\u202d+86 138 0316-0001\u202c");
  // Needed because every is also true of an empty list.
  expect(found.length).toBeGreaterThan(0);
  expect(found.map((id) => coins.orders.peek(id)!).every(theirs)).toBe(true);

  const invoice = coins.invoices.look().find(({ issued }) => issued)!;
  // Leaves out the header's first character, so the match has to work inside a name as well.
  for (const sought of [invoice.header.slice(1), invoice.issued!.number])
    expect(await idsIn("invoices", sought)).toEqual([invoice.id]);

  const post = market.posts.look().find(({ status }) => status === 1)!;
  const { phone } = account.accounts.peek(post.belonger)!;
  for (const sought of [post.title, market.companies.peek(post.companyId)!.name, phone]) {
    expect(await idsIn("posts", sought)).toContain(post.id);
    const { press } = await atDesk(`?${new URLSearchParams({ posts: sought })}`);
    expect(await press(`posts/${post.id}/驳回`, { text: "联系方式不实。" })).toBe("");
    // The reason is stored without its closing full stop.
    expect(market.posts.peek(post.id)).toMatchObject({ status: 2, refusedFor: "联系方式不实" });
    const readBy = async (phone: string, dignity: 1 | 2) =>
      (await (await phoneOf(phone, dignity)).call("POST", "/post/publishPost/getPublishPost", { postId: post.id }))
        .data;
    expect((await readBy(phone, 2)).refusedFor).toBe("联系方式不实");
    // The reason is for the post's owner; a job seeker who reads the same post doesn't get the
    // field.
    expect(await readBy("13903160002", 1)).not.toHaveProperty("refusedFor");
    // Approval brings back the status that the post had before its refusal. It was 1 at first, so
    // the first round ends at 1; the post is then set to 0 and refused again, and the second round
    // ends at 0.
    for (const status of [1, 0] as const) {
      expect(await (await atDesk(`?${new URLSearchParams({ posts: sought })}`)).press(`posts/${post.id}/通过`)).toBe(
        "",
      );
      expect(market.posts.peek(post.id)!.status).toBe(status);
      market.posts.get(post.id)!.status = 0;
      if (status === 1)
        await (await atDesk(`?${new URLSearchParams({ posts: sought })}`)).press(`posts/${post.id}/驳回`);
    }
    // Back to published, so the next search term starts from the same state.
    market.posts.get(post.id)!.status = 1;
  }
});

test("a name is found however it is written, there or in the search", () => {
  const { nextId, world, ...backend } = tryOut();
  const recruiter = accountOf({ world }, "13803160001");
  const company = world.market.companies.get(recruiter.recruiter!.corporationId!)!;
  // Full-width letters and brackets, which the searches below write in half width, in lower case
  // or with other spaces.
  company.name = "三河青禾 ＫＴＶ（河北）";
  recruiter.recruiter!.company.realName = "Aygül·阿卜杜 热依木";
  const id = nextId();
  const sum = { amount: 1, until: "", at: 0, hasCome: true, sentAt: null };
  world.onboarding.remittances.set(id, { id, userId: null, company: company.name, ...sum });
  // Returns the names that found something, so a failing comparison shows which spelling was
  // missed.
  const found = (section: string, ...names: string[]) =>
    names.filter((sought) => deskEntries(backend, section, sought).length > 0);
  const ofCompany = ["三河青禾ktv(河北)", "三河青禾KTV（河北）", "ktv", "青禾 Ktv"];
  for (const section of ["posts", "remittances"]) expect(found(section, ...ofCompany)).toEqual(ofCompany);
  const ofPerson = ["aygül·阿卜杜热依木", "ＡＹＧÜＬ·阿卜杜 热依木"];
  // Part of a company's name is enough, as with ktv above, but part of a person's name finds no
  // orders.
  expect(found("orders", ...ofPerson, "阿卜杜热依木")).toEqual(ofPerson);
});

test("who calls themselves by somebody's number isn't found by it, and by a company's name not before the company", () => {
  const { world, ...backend } = tryOut();
  const [swindler, recruiter] = ["13903160001", "13803160002"] as const;
  const victim = accountOf({ world }, "13803160001");
  const [order] = world.coins.orders.peekNewest("userId", victim.id, 1);
  // Asks each section that can be searched and keeps the order of its entries, so a mere change of
  // rank fails the comparison too.
  const found = (sought: string) =>
    backend.desk.filter(({ seeks }) => seeks).map(({ id }) => deskEntries(backend, id, sought).map((one) => one.id));
  const call = (name: string) => {
    accountOf({ world }, swindler).nickName = name;
    // The rest pattern copies the account one level deep. Its recruiter is still the stored
    // object, so setting outName there changes the world.
    const { id, ...account } = accountOf({ world }, recruiter);
    world.market.posts.where("belonger", id)[0]!.title = account.recruiter!.outName = name;
  };
  for (const sought of [victim.phone, victim.phone.slice(-4), order!.number]) {
    const before = found(sought);
    call(sought);
    // Nothing may be added or moved, whether the swindlers take the whole number, its last four
    // digits or an order number as their name.
    expect(found(sought), sought).toEqual(before);
  }
  const { name } = world.market.companies.peek(victim.recruiter!.corporationId!)!;
  call(name);
  // Here the impostor may turn up as well, but the company's own invoice has to stand first.
  expect(deskEntries(backend, "invoices", name)[0]!.title).toContain(name);
});

test("the desk says what nobody else would notice: failed text messages, a full disk and no backup", async () => {
  // Each call builds a new backend, so no warning carries over from the one before. A phone number
  // makes it request a sign-in code, which sets the texter to work.
  const warnings = async (options: Parameters<typeof newBackend>[0], phone?: string) => {
    const { call, atDesk } = tryOut(newBackend(options));
    if (phone) await call("POST", "/login/phone", { dignity: 1, phone });
    const [top = ""] = (await atDesk()).page.split('class="columns"');
    // Leaves out a date at the end of a warning, with or without its year, so the words can be
    // compared whatever the time.
    return [...top.matchAll(/<b>(.*?)(?:(?:\d{4}-)?\d\d-\d\d \d\d:\d\d)?<\/b>/g)].map(([, words]) => words);
  };
  const backedUp = (hours: number) => ({ lastBackup: () => Date.now() - hours * HOUR });
  expect(await warnings({})).toEqual([]);
  expect(await warnings({ lastBackup: () => 0 })).toEqual(["尚未备份过数据"]);
  expect(await warnings(backedUp(47))).toEqual([]);
  // At 47 hours the desk is silent, at 49 it warns; a last backup at 0 above counts as none at
  // all.
  expect(await warnings(backedUp(49))).toEqual(["备份已中断：最近一次是"]);

  // Keeps the expected failure out of the test's output and counts that it was logged once.
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  const texter = () => Promise.reject(new Error("no credit"));
  expect(await warnings({ texter }, "13800000009")).toEqual(["短信发送失败：24小时内1条，最近一次是"]);
  expect(failed).toHaveBeenCalledOnce();
  failed.mockRestore();

  // 350 free blocks of 1 MiB make 350 MB, which is below the 400 MB of the warning.
  const disk = vi.spyOn(fs, "statfsSync").mockReturnValue({ bavail: 350, bsize: 1024 * 1024 } as fs.StatsFs);
  // Named imports of a built-in module don't follow a change to its default export until they are
  // synced. The second call, after the restore, gives them the real function back.
  syncBuiltinESMExports();
  expect(await warnings({})).toEqual(["磁盘将满：剩余空间不足400MB"]);
  disk.mockRestore();
  syncBuiltinESMExports();
});

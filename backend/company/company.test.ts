/*
 * Checks through the routes and the review desk how a company's profile, addresses, album and
 * executives, and its recruiters' names and duties, are changed, reviewed and shown. Each test
 * builds its own backend with `asAdministrator`, so nothing carries over between tests, but within
 * one every step builds on the state that the steps before have left. The usual path is to write
 * as the administrator, press a button on a desk entry and read again, often as a job seeker,
 * because writer and readers may see different versions. Desk entries are fetched anew for each
 * press, as a decision changes which entries and buttons there are.
 */
import { expect, test } from "vitest";
import { outNames } from "../../src/shared/out_names.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";
import { companyProfileRoutes } from "./profile.ts";

/**
 * Signs in as a recruiter, role 2; job seekers in these tests have role 1. In the result, `call`
 * acts as this person and replaces the backend's own, which stays reachable as `callAs` and takes
 * the person as its last argument. The phone must belong to a recruiter with a company, or the `!`
 * fails.
 */
async function asAdministrator(phone = "13803160001") {
  const backend = tryOut();
  const { call } = await backend.phoneOf(phone, 2);
  const { id: userId, recruiter } = accountOf(backend, phone);
  return { ...backend, call, callAs: backend.call, userId, corporationId: recruiter!.corporationId! };
}

test("every recruiter sees how the company presents itself and changes its addresses, the rest only the administrator", async () => {
  const backend = await asAdministrator();
  const { accounts } = backend.world.account;
  const people = accounts.where("recruiter.corporationId", backend.corporationId);
  // Somebody else of the same company, whoever it is: the test data must have at least one.
  const member = await backend.signIn(people.find(({ id }) => id !== backend.userId)!.phone, 2);
  const ask = (method: string, path: string, body?: object) => backend.callAs(method, path, body, member);
  // Taken from the router itself, so a new route that changes something is covered without an edit
  // here, and fails the test if it is open to every recruiter.
  const changes = companyProfileRoutes(backend).routes.filter(({ method }) => method !== "GET");
  // The empty body is enough because the role has to be checked before the input; otherwise
  // another message would come back. The path as second argument of `expect` names the failing
  // route.
  for (const { method, path } of changes)
    expect(await ask(method, path, {}), path).toMatchObject({ msg: "仅企业管理员可以操作" });
  expect(await ask("GET", "/company/editDetails")).toMatchObject({ code: 200 });
  const address = { details: "1号楼", mapDetails: "创业大厦", lat: 39.98, lon: 117.07 };
  expect(await ask("POST", "/company/address/add", address)).toMatchObject({ code: 200 });
});

test("a work address is changed by its maker and the administrator, also once its maker has left", async () => {
  const backend = await asAdministrator();
  const colleague = await backend.phoneOf("13803160002", 2);
  const place = { details: "1号楼", mapDetails: "创业大厦", lat: 39.98, lon: 117.07, beDefault: 1 };
  await colleague.call("POST", "/company/address/add", { ...place, community: "东贸小区" });
  // The round trip through JSON turns the answer into plain data, as a client would get it, and
  // frees the rows from the type of `call`.
  const rows = async (): Promise<Record<string, unknown>[]> =>
    JSON.parse(JSON.stringify(await backend.call("GET", "/company/address/selfList"))).rows;
  // The colleague asked for `beDefault: 1`, but the address that was there first keeps the flag,
  // and the new one gets 0. `createBy` is the maker's id as a string.
  const [first, added] = [(await rows())[0]!, (await rows()).find(({ details }) => details === "1号楼")!];
  expect([first.beDefault, added.beDefault, added.createBy]).toEqual([
    1,
    0,
    String(accountOf(backend, "13803160002").id),
  ]);

  // Sends the row's own `mapDetails` back and no `community`. Adding has already joined 创业大厦 and
  // 东贸小区 into one text, which has to come through the changes below without growing.
  const change = async ({ call }: Pick<typeof colleague, "call">, { addrId, mapDetails }: typeof first, said = {}) =>
    (await call("PUT", "/company/address/update", { ...place, addrId, mapDetails, ...said })).code;
  // In this order: the colleague on an address of somebody else, the administrator on the
  // colleague's, and the colleague on their own.
  expect([await change(colleague, first), await change(backend, added), await change(colleague, added)]).toEqual([
    403, 200, 200,
  ]);
  expect((await rows()).map(({ mapDetails }) => mapDetails)).toContain("创业大厦东贸小区");
  const { relationId } = accountOf(backend, "13803160002").recruiter!;
  // Takes the colleague out of the company. `relationId` is read before, while they still have
  // their place in it.
  await backend.call("PUT", "/company/colleague/changePost", { relationId });
  expect(await change(backend, added, { mapDetails: "汀禾大厦" })).toBe(200);
  // From the administrator `beDefault: 1` does count: the address that was added later now leads
  // the list.
  expect((await rows())[0]).toMatchObject({ mapDetails: "汀禾大厦", beDefault: 1 });
});

test("the company's page shows the default address first", async () => {
  const { call } = await asAdministrator();
  const places = async () =>
    (await call("GET", "/company/view/")).data.address.map(({ mapDetails }: { mapDetails: string }) => mapDetails);
  const before = await places();
  // Added last but marked as the default, so it has to come first, with the earlier addresses
  // behind it in their old order.
  const address = { details: "1号楼", mapDetails: "创业大厦", lat: 39.98, lon: 117.07, beDefault: 1 };
  await call("POST", "/company/address/add", address);
  expect(await places()).toEqual(["创业大厦", ...before]);
});

test("a new short name counts once the desk has agreed", async () => {
  const { call, desk, store, userId, world } = await asAdministrator();
  // The annex has to be an uploaded file, so one is put into the storage under this account. The
  // key has no `/storage/` in front, while the annex below has it; other tests send the bare key.
  world.storage.objects.set("license/a.png", { owner: userId });
  const name = async () => (await call("GET", "/company/editDetails")).data;
  const change = { type: 3, newObject: "新名字", annex: "/storage/license/a.png" };
  // Without the annex the change is refused.
  expect(await call("POST", "/company/approve", { ...change, annex: undefined })).toMatchObject({ code: 500 });
  await call("POST", "/company/approve", change);
  expect(await name()).toMatchObject({ abbreviationApproved: "新名字" });
  // Until this press the new name stands only in `abbreviationApproved`; passing it moves it to
  // `abbreviation` and empties the other field.
  deskEntries({ desk, store }, "companies")[0]!.press("通过");
  expect(await name()).toMatchObject({ abbreviation: "新名字", abbreviationApproved: "" });
  // The scale needs no decision by the desk and can be read right after the call.
  await call("PUT", "/company/updateScale", { scale: 5 });
  expect((await call("GET", "/user/info")).data.info).toMatchObject({ abbreviation: "新名字", scale: 5 });
});

test("why a change of the profile was refused can be read until there is another", async () => {
  const { call, desk, store, userId, world } = await asAdministrator();
  world.storage.objects.set("template/a.png", { owner: userId });
  const details = async () => (await call("GET", "/company/editDetails")).data;
  const ask = (newObject: string) => call("POST", "/company/approve", { type: 2, newObject, annex: "template/a.png" });
  const entries = () => deskEntries({ desk, store }, "companies");
  await ask("101");
  // The second argument is the reason, which the company reads back as `cause`.
  entries()[0]!.press("驳回", "没有公章");
  expect(await details()).toMatchObject({
    tradeApproved: "",
    refusals: [{ type: 2, newObject: "101", cause: "没有公章", isRead: false }],
  });
  // Reading only flips `isRead`: the refusal and its cause stay, and the desk gets no new entry
  // from it.
  await call("PUT", "/company/approve/read", { type: 2 });
  expect(await details()).toMatchObject({ refusals: [{ cause: "没有公章", isRead: true }] });
  expect(entries()).toEqual([]);
  // Another wish of the same type replaces the refusal, so `refusals` is empty again while 102
  // waits.
  await ask("102");
  expect(await details()).toMatchObject({ tradeApproved: "102", refusals: [] });
});

test("what the desk has decided by mistake is found by the company's name and taken back", async () => {
  const { call, corporationId, desk, store, userId, world } = await asAdministrator();
  world.storage.objects.set("template/a.png", { owner: userId });
  const company = () => world.market.companies.get(corporationId)!;
  const { name, trade: before } = company();
  // Searching by the company's name also gives entries that are already decided; without a search
  // the desk lists those that wait. `found` takes the first whose title fits.
  const found = (title: string) =>
    deskEntries({ desk, store }, "companies", name).find((one) => one.title.startsWith(title))!;
  const labels = (title: string) => found(title).actions!.map(({ label }) => label);
  const change = { type: 2, newObject: "102", annex: "template/a.png" };
  await call("POST", "/company/approve", change);
  // Each press reverses the one before: the trade goes to 102, back to the old one and to 102
  // again. No reason is given with 驳回, so the default text is expected in `refused`.
  for (const [label, trade, refused] of [
    ["通过", 102, undefined],
    ["驳回", before, "内容不符合发布规范"],
    ["通过", 102, undefined],
  ] as const) {
    found("变更所属行业").press(label);
    expect([company().trade, company().pending.trade?.refused]).toEqual([trade, refused]);
    // A decided entry offers only the opposite decision; one that waits offers both.
    expect(labels("变更所属行业")).toEqual([label === "通过" ? "驳回" : "通过"]);
  }
  // Every reversal is told to the recruiter too: of the three notices the last two are compared,
  // the refusal and the second pass.
  const told = () => world.support.notices.where("userId", userId).slice(-2);
  expect(told()).toMatchObject([{ title: "变更所属行业审核未通过" }, { title: "变更所属行业审核通过" }]);
  await call("POST", "/company/approve", { ...change, newObject: "103" });
  expect(labels("变更所属行业")).toEqual(["通过", "驳回"]); // the next one
  // Now there are two entries on the trade, the passed 102 and the waiting 103. Refusing the
  // passed one brings the old trade back and must leave 103 waiting.
  deskEntries({ desk, store }, "companies", name)
    .find(({ title }) => title.startsWith("变更所属行业") && title.endsWith("已通过"))!
    .press("驳回"); // nor was the last one right
  expect([company().trade, company().pending.trade]).toMatchObject([before, { value: "103" }]);

  await call("POST", "/company/boss", {
    avatar: "template/a.png",
    bossName: "王明",
    post: "总经理",
    introduction: "一",
  });
  const shown = async () =>
    (await call("GET", "/company/view/")).data.boss.some((one: { introduction: string }) => one.introduction === "一");
  for (const label of ["通过", "驳回", "通过"]) {
    // Found by its text, in which the executive's name ends a line. Each of the three presses
    // takes back the one before, and the company's page has to follow at once.
    deskEntries({ desk, store }, "companies", name)
      .find(({ text }) => text.includes("王明\n"))!
      .press(label);
    expect(await shown()).toBe(label === "通过");
  }
});

test("a work address and the introduction are read at once; refused, others read what stood there before, and the next ones wait", async () => {
  const { call, callAs, desk, signIn, store, userId, world } = await asAdministrator();
  // The post must be online, status 1, so that a job seeker can open it.
  const post = world.market.posts.where("belonger", userId).find(({ status }) => status === 1)!;
  const seeker = await signIn("13903160001", 1);
  // What a job seeker gets: the address on the post, the company's introduction and the post's
  // status, which the route calls `sattus`. The status stays 1 in every expectation, so refusing
  // an address doesn't take the post offline.
  const read = async () => {
    const { data } = await callAs("POST", "/post/publishPost/getPublishPost", { postId: post.id }, seeker);
    const company = await callAs("GET", `/company/view/${post.companyId}`, undefined, seeker);
    return [data.publishPostParam.postAddress, company.data.introduction, data.publishPostParam.sattus];
  };
  // The same address as the recruiter sees it in their own list, where the last text they wrote
  // stands even after a refusal.
  const written = async () => {
    const { rows } = (await call("GET", "/company/address/selfList")) as unknown as { rows: { addrId: number }[] };
    return rows.find(({ addrId }) => addrId === post.addressId);
  };
  const before = await written();
  const move = (details: string) => call("PUT", "/company/address/update", { ...before, details });
  const present = (introduction: string) => call("PUT", "/company/updateIntroduction", { introduction });
  const decide = (title: string, label: string) =>
    deskEntries({ desk, store }, "companies")
      .find((one) => one.title.startsWith(title))!
      .press(label, label === "驳回" ? "收取押金" : "");
  const [address, introduction] = await read();

  // Two changes before the desk has looked at either: the refusal below has to lead back to the
  // address from before both, not to the first of them.
  await move("报名先交押金500元");
  await move("报名先交押金500元，加微信");
  await present("入职前先交培训费");
  expect(await read()).toEqual([expect.stringContaining("押金500元，加微信"), "入职前先交培训费", 1]);
  for (const title of ["工作地址", "公司介绍"]) decide(title, "驳回");
  expect(await read()).toEqual([address, introduction, 1]);
  expect(world.support.notices.where("userId", userId).at(-1)).toMatchObject({ title: "公司介绍审核未通过" });
  expect(await written()).toMatchObject({ details: "报名先交押金500元，加微信" });

  // After a refusal the next address is no longer shown at once. Job seekers keep reading the old
  // one, and only the recruiter's own list has 2号楼 until the desk passes it.
  await move("2号楼");
  expect([await read(), await written()]).toMatchObject([[address, introduction, 1], { details: "2号楼" }]);
  decide("工作地址", "通过");
  expect(await read()).toEqual([expect.stringContaining("2号楼"), introduction, 1]);
});

test("what was passed by mistake can be refused whenever others read it, also after newer ones", async () => {
  const { call, callAs, corporationId, desk, signIn, store, userId, world } = await asAdministrator();
  world.storage.objects.set("template/a.png", { owner: userId });
  const company = () => world.market.companies.get(corporationId)!;
  const { name, introduction, trade } = company();
  // Companies are searched by name and recruiters by phone, which also brings up entries that are
  // already decided.
  const found = (section: string, title: string) => {
    const all = deskEntries({ desk, store }, section, section === "companies" ? name : "13803160001");
    return all.filter((one) => one.title.startsWith(title));
  };
  // Several entries can have the same title, so the first that offers the wanted button is
  // pressed.
  const press = (section: string, title: string, label: string) =>
    found(section, title)
      .find(({ actions }) => actions!.some((one) => one.label === label))!
      .press(label);

  const seeker = await signIn("13903160001", 1);
  const present = (introduction: string) => call("PUT", "/company/updateIntroduction", { introduction });
  const read = async () => (await callAs("GET", `/company/view/${corporationId}`, undefined, seeker)).data.introduction;
  const title = "公司介绍";
  // Leaves two passed texts behind, so that the later refusals have a history to go back through.
  for (const text of ["先交押金", "加微信入职"]) {
    await present(text);
    press("companies", title, "通过");
  }
  await present("包吃住");
  expect(await read()).toBe("包吃住");
  press("companies", title, "驳回");
  // Each refusal goes back by one text: from 包吃住 to 加微信入职, then 先交押金, then the introduction from
  // before the test. There the loop stops pressing, as nothing of this test is left to refuse.
  for (const next of ["加微信入职", "先交押金", introduction]) {
    expect(await read()).toBe(next);
    if (next !== introduction) press("companies", title, "驳回");
  }
  press("companies", title, "通过"); // the newest was right after all
  expect(await read()).toBe("包吃住");
  // Passing 包吃住 again doesn't revive the two texts that were refused in between: this refusal
  // leads straight to the original introduction.
  press("companies", title, "驳回");
  expect(await read()).toBe(introduction);
  expect(found("companies", title)).toHaveLength(1);

  const rename = (outPost: string) => call("PUT", "/user/set/changePost", { outPost });
  const called = () => accountOf({ world }, "13803160001").recruiter!.outPost;
  const before = called();
  // The same for a duty: 押金专员 is passed, 招聘主管 refused while it waits, and then 押金专员 refused after
  // all, which leaves the duty from before.
  await rename("押金专员");
  press("recruiters", "姓名和职务", "通过");
  await rename("招聘主管");
  press("recruiters", "姓名和职务", "驳回");
  expect(called()).toBe("押金专员");
  press("recruiters", "姓名和职务", "驳回");
  expect(called()).toBe(before);

  for (const newObject of ["102", "103"]) {
    await call("POST", "/company/approve", { type: 2, newObject, annex: "template/a.png" });
    press("companies", "变更所属行业", "通过");
  }
  // 102 and 103 were both passed, so the first refusal gives 102 and the second the original
  // trade.
  for (const next of [102, trade]) {
    press("companies", "变更所属行业", "驳回");
    expect(company().trade).toBe(next);
  }

  const senior = { avatar: "template/a.png", bossName: "押金", post: "总经理", introduction: "一" };
  // Counts by the post 总经理, as others of the company may have it too; only the difference to
  // `others` matters.
  const bosses = async () =>
    (await call("GET", "/company/view/")).data.boss.filter(({ post }: { post: string }) => post === "总经理").length;
  const others = await bosses();
  await call("POST", "/company/boss", senior);
  press("companies", "高管介绍", "通过");
  const { bossId } = (await call("GET", "/company/boss/list")).data.at(-1);
  await call("POST", "/company/boss/resubmit", { ...senior, bossId, bossName: "王明" });
  // The passed version and the change that waits are two entries, and the ids of both begin with
  // the `bossId`.
  const ofThem = () => found("companies", "高管介绍").filter(({ id }) => id.startsWith(`${bossId}`));
  ofThem()
    .find(({ title }) => !title.includes("已通过"))!
    .press("驳回");
  // Refusing the change leaves the version that had passed on the page; only refusing that one as
  // well removes the executive.
  expect(await bosses()).toBe(others + 1);
  ofThem()
    .find(({ title }) => title.includes("已通过"))!
    .press("驳回");
  expect(await bosses()).toBe(others);
});

test("so is the duty by which a recruiter stands on their posts", async () => {
  const { call, callAs, desk, signIn, store, userId, world } = await asAdministrator();
  const postId = world.market.posts.where("belonger", userId)[0]!.id;
  const seeker = await signIn("13903160001", 1);
  // The first two are what a job seeker reads on the post, the last two what the recruiter reads
  // about themselves.
  const named = async () => {
    const { data } = await callAs("POST", "/post/publishPost/getPublishPost", { postId }, seeker);
    const { info } = (await call("GET", "/user/info")).data;
    const { outName, outPost } = data.publishPostParam;
    return [outName, outPost, info.outName, info.outPost];
  };
  const press = (label: string) => deskEntries({ desk, store }, "recruiters")[0]!.press(label);
  const [name, duty] = await named();
  await call("PUT", "/user/set/changePost", { outPost: "加微信领工资" });
  expect(await named()).toEqual([name, "加微信领工资", name, "加微信领工资"]);
  press("驳回");
  // The post goes back to the former duty, while the recruiter still sees the refused one in their
  // own data.
  expect(await named()).toEqual([name, duty, name, "加微信领工资"]);
  const called = outNames(accountOf({ world }, "13803160001"))[1]!;
  await call("PUT", "/company/colleague/updetails", { outName: called });
  await call("PUT", "/user/set/changePost", { outPost: "招聘主管" });
  // With a refusal behind them, the new name and the new duty both wait: the post shows the old
  // pair and the recruiter's own data the new one. One press below passes both.
  expect(await named()).toEqual([name, duty, called, "招聘主管"]);
  press("通过");
  expect(await named()).toEqual([called, "招聘主管", called, "招聘主管"]);
});

test("an album takes no more than the app allows, in however many requests they come", async () => {
  const { call, corporationId, userId, world } = await asAdministrator();
  // Emptied, so that the count starts at 0 and the limit of 5 is met exactly.
  world.market.companies.get(corporationId)!.album = [];
  const videos = Array.from({ length: 6 }, (_, nth) => ({ fileUrl: `album/${nth}.mp4` }));
  for (const { fileUrl } of videos) world.storage.objects.set(fileUrl, { owner: userId });
  const add = async (...items: typeof videos) => (await call("POST", "/company/album/addVideos", items)).code;
  expect(await add(...videos)).toBe(500);
  expect(await add(...videos.slice(0, 4))).toBe(200);
  // Four videos are in, so there is room for one of these two. They run at the same time and
  // either may win, hence the sorting; a count that both took before either had added would let in
  // six.
  expect((await Promise.all(videos.slice(4).map((one) => add(one)))).sort()).toEqual([200, 500]);
  // The album is full, but these four are in it already: sending them again succeeds and adds
  // nothing.
  expect(await add(...videos.slice(0, 4))).toBe(200); // a retry
  expect(world.market.companies.peek(corporationId)!.album).toHaveLength(5);
});

test("a photo is added once, however often it is sent, and an executive's name can change after a refusal", async () => {
  const { call, corporationId, desk, store, userId, world } = await asAdministrator();
  // No other executives may be left, as `boss` in `checkNeedImproveInfo` is expected to depend on
  // this one alone.
  world.market.companies.get(corporationId)!.seniors = [];
  world.storage.objects.set("album/a.png", { owner: userId });
  const photos = async () => (await call("GET", "/company/album/setlist?type=1")).data;
  const before = (await photos()).length;
  const photo = { fileUrl: "album/a.png" };
  // The same file twice in one request and once more in the next: the album may grow by one only.
  await call("POST", "/company/album/addImages", [photo, photo]);
  await call("POST", "/company/album/addImages", [photo]);
  expect(await photos()).toHaveLength(before + 1);

  const senior = { avatar: "album/a.png", bossName: "王明", post: "总经理", introduction: "创始人" };
  const found = async () => (await call("GET", "/company/boss/list")).data.at(-1);
  await call("POST", "/company/boss", senior);
  const { bossId } = await found();
  const resubmit = () => call("POST", "/company/boss/resubmit", { ...senior, bossId, bossName: "王鸣" });
  expect(await resubmit()).toMatchObject({ code: 500 }); // still under review
  const entry = () => deskEntries({ desk, store }, "companies").find(({ id }) => id === String(bossId))!;
  entry().press("驳回", "姓名有误");
  expect(await found()).toMatchObject({ bossId, status: 2, reason: "姓名有误" });
  // The refused executive makes the profile count as incomplete in `boss`, while the album needs
  // nothing.
  expect((await call("GET", "/company/checkNeedImproveInfo")).data).toMatchObject({ album: false, boss: true });
  expect((await call("GET", "/company/editDetails")).data).toMatchObject({
    isImageRefused: false,
    isBossRefused: true,
  });
  expect(await resubmit()).toMatchObject({ code: 200 });
  // The resubmission keeps the `bossId`, puts the status from 2, refused, back to 0 and clears the
  // reason.
  expect(await found()).toMatchObject({ bossId, bossName: "王鸣", status: 0, reason: null });

  // What has passed once is shown until its change has passed too.
  const shown = async () =>
    (await call("GET", "/company/view/")).data.boss.map((one: { introduction: string }) => one.introduction);
  entry().press("通过");
  await call("POST", "/company/boss/resubmit", { ...senior, bossId, introduction: "创始人，工程师" });
  expect(await shown()).toEqual(["创始人"]);
  entry().press("通过");
  expect(await shown()).toEqual(["创始人，工程师"]);
});

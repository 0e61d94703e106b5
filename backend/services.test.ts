/*
 * Plays whole journeys of users and the desk against a backend: uploads, feedback, messages,
 * complaints and the notices that follow. Each test gets its backend from tryOut, signs people in
 * by phone number, and goes through call or fetch as the app would. It then checks the reply, the
 * shared world or the desk's page. Expiry is tried by advancing the clock that tryOut hands out,
 * never by waiting. Where a test pushes messages by hand, it commits the store before it looks at
 * what was heard.
 */
import { expect, test, vi } from "vitest";
import { cancelAccount } from "./account/cancel_account.ts";
import { chatBetween } from "./chat/chats.ts";
import { DAY, HOUR } from "./clock.ts";
import { EVERY_NAME, ImHub } from "./im/hub.ts";
import { memoryFiles } from "./storage/routes.ts";
import { accountOf, deskEntries, newBackend, PICTURE, tryOut } from "./testing.ts";
import { mp4Of } from "./testing_files.ts";

const PHONE = "13800000001";

test("uploads need a live credential and a key of one's own, and are served as they came", async () => {
  const { call, clock, fetch, files, signIn } = tryOut();
  const token = await signIn(PHONE, 1);
  const { userId } = (await call("GET", "/user/info", undefined, token)).data.info;
  const credential = (await call("GET", "/aliyun/upload/credential", undefined, token)).data;
  // The token is a parameter so that the same key can be tried with a wrong one and with somebody
  // else's.
  const put = async (key: string, securityToken = credential.securityToken) => {
    const headers = { "x-oss-security-token": securityToken };
    return (await fetch(new Request(`http://localhost/storage/${key}`, { method: "PUT", headers, body: PICTURE })))
      .status;
  };
  const key = `head/${userId}/1/1718-a1.png`;
  expect(await put(key, "guess")).toBe(403);
  expect(await put(key)).toBe(200);
  // Each breaks another rule: a stranger's folder, two types that can carry script, an unknown
  // first folder, an encoded way out of the folder, a name too long, and a name that plain objects
  // inherit, which a careless lookup would find.
  const refused = [
    `head/${userId + 1}/1/a.png`,
    `head/${userId}/1/a.html`,
    `head/${userId}/1/a.svg`,
    "other/1/a.png",
    `im/..%2F..%2Fworld/a.png`,
    `im/1/${"a".repeat(200)}.png`,
    "__proto__",
  ];
  // The second argument of expect names the key when one of them fails.
  for (const bad of refused) expect(await put(bad), bad).toBeGreaterThanOrEqual(400);

  // Sends no token: stored files are served to whoever has the address.
  const get = (address: string, headers = {}) => fetch(new Request(`http://localhost/storage/${address}`, { headers }));
  const whole = await get(key);
  expect([new Uint8Array(await whole.arrayBuffer()), whole.headers.get("content-type")]).toEqual([
    PICTURE,
    "image/png",
  ]);
  // Both ends of a range are included, so 1-3 are three bytes. A PNG begins with one byte that
  // isn't text, then the letters "PNG".
  const part = await get(key, { range: "bytes=1-3" });
  expect([part.status, await part.text()]).toEqual([206, "PNG"]);
  expect((await get("head/1/none.png")).status).toBe(404);
  // The type follows what is really sent, not the address: this .png is answered with an SVG.
  expect((await get("resource/wechat/baseimages/avatar4.png")).headers.get("content-type")).toBe("image/svg+xml");

  const form = "resource/document/gsjcbgsqh.png";
  expect(await (await get(form)).text()).toContain("变更申请书");
  // A file kept under the same name takes the place of the form that was served before.
  await (await files.receive(new TextEncoder().encode("the operator's"))).keepAs("gsjcbgsqh.png");
  expect(await (await get(form)).text()).toBe("the operator's");

  const thief = await signIn("13800000002", 1);
  const theirs = (await call("GET", "/aliyun/upload/credential", undefined, thief)).data.securityToken;
  // The first to store a key owns it; anybody else then gets 409, although their credential is
  // good.
  expect(await put("im/7/1-a.png")).toBe(200);
  expect(await put("im/7/1-a.png", theirs)).toBe(409);
  // Sent at the same moment, one must win and one must lose. Either may win, hence the sorting.
  const both = await Promise.all([put("im/7/1-b.png"), put("im/7/1-b.png", theirs)]);
  expect(both.sort()).toEqual([200, 409]);
  // One millisecond more than an hour: the credential from the beginning has run out, and fails
  // like a guessed one.
  clock.advance(3_600_001);
  expect(await put(key)).toBe(403);
});

test("a video has the picture that was taken of it, as long as it is kept", async () => {
  const { call, clock, fetch, signIn } = tryOut();
  const token = await signIn("13803160001", 2);
  const { corporationId } = (await call("GET", "/user/info", undefined, token)).data.info;
  // Asks for a new credential for each upload, because the clock moves on by days in between.
  const put = async (key: string, body: BodyInit) => {
    const { securityToken } = (await call("GET", "/aliyun/upload/credential", undefined, token)).data;
    const headers = { "x-oss-security-token": securityToken };
    await fetch(new Request(`http://localhost/storage/${key}`, { method: "PUT", headers, body }));
  };
  // Three cases: one without a picture, one whose picture comes before the video is used, and one
  // whose picture comes after.
  const [plain, video, late] = ["plain.mp4", "video.MOV", "late.mp4"].map(
    (name) => `album/${corporationId}/image/${name}`,
  );
  // Text is enough to tell the answers apart: a real picture has "PNG" in its first bytes, a drawn
  // substitute begins as SVG markup.
  const still = async (key: string) => {
    const address = `http://localhost/storage/${key}?x-oss-process=video/snapshot,t_1000,m_fast`;
    return (await fetch(new Request(address))).text();
  };
  await put(plain!, mp4Of(9));
  await put(video!, mp4Of(9));
  // A video's picture lies beside it under the same name, with jpg as its ending.
  await put(video!.replace("MOV", "jpg"), PICTURE);
  await put(late!, mp4Of(9));
  // Puts two of the videos to use, so that they outlast the two days below; the plain one is left
  // unused.
  await call("POST", "/company/album/addVideos", [{ fileUrl: video }, { fileUrl: late }], token);
  await put(late!.replace("mp4", "jpg"), PICTURE); // which nobody would look at before others see it
  clock.advance(2 * DAY);
  await put(plain!, mp4Of(9)); // what was not used has gone
  expect(await still(video!)).toContain("PNG");
  // The late picture doesn't show. Whether it was refused or removed later stays open here, since
  // put drops the status.
  for (const key of [plain, late]) expect(await still(key!)).toContain("<svg");
});

test("a file that nobody puts to use goes after a day, and who sends far more than people do waits", async () => {
  const { call, clock, fetch, files, signIn, world } = tryOut();
  const token = await signIn(PHONE, 1);
  const { userId } = (await call("GET", "/user/info", undefined, token)).data.info;
  // The size is only what the header claims; the body is the same small picture each time. So
  // large amounts can be tried without sending them.
  const put = async (name: string, size = 1) => {
    const { securityToken } = (await call("GET", "/aliyun/upload/credential", undefined, token)).data;
    const headers = { "x-oss-security-token": securityToken, "content-length": String(size) };
    const request = { method: "PUT", headers, body: PICTURE };
    return fetch(new Request(`http://localhost/storage/head/${userId}/1/${name}.png`, request));
  };
  // Gives undefined for a file that has gone.
  const kept = () => Promise.all(["used", "unused", "new"].map((name) => files.sizeOf(`head/${userId}/1/${name}.png`)));
  for (const name of ["used", "unused"]) expect((await put(name)).status).toBe(200);
  const avatar = `/storage/head/${userId}/1/used.png`;
  // Being somebody's avatar is what counts as use here.
  expect(await call("POST", "/user/userJobDetails/update", { avatar }, token)).toMatchObject({ code: 200 });
  // Exactly one day is enough for the unused file to go.
  clock.advance(DAY);
  await put("new");
  expect(await kept()).toEqual([PICTURE.length, undefined, PICTURE.length]);

  const large = 50_000_000;
  // Twenty uploads claim 1,000,000,000 bytes together and still pass; the next one is too much.
  for (let nth = 0; nth < 20; nth++) expect((await put("new", large)).status).toBe(200);
  const refused = await put("new", large);
  expect([refused.status, (await refused.json()).msg]).toEqual([429, "操作过于频繁，请24小时后再试"]);
  // What is kept is counted by the real bytes of the files that are there: "used" and "new".
  // Writing "new" over and over adds nothing, nor do the claimed sizes.
  expect(world.storage.kept.get(userId)).toBe(2 * PICTURE.length);
  // Sets the total by hand, as 20 GiB are too many to upload in a test.
  world.storage.kept.set(userId, 20 * 1024 ** 3);
  expect((await (await put("more")).json()).msg).toContain("20GB上限");
});

test("the files of whoever cancels their account go while the server still knows of them, wherever it ends", async () => {
  const key = "im/7/1-a.png";
  const files = memoryFiles();
  const known: boolean[] = [];
  // Deletes nothing, but notes whether the world still has the file's record at that moment. It
  // refers to the backend declared below, so it must not run before that exists.
  const remove = async (name: string) => void known.push(backend.world.storage.objects.has(name));
  const backend = tryOut(newBackend({ files: { ...files, remove } }));
  await backend.signIn(PHONE, 1);
  const account = accountOf(backend, PHONE);
  backend.world.storage.objects.set(key, { owner: account.id });
  await cancelAccount(backend, account);
  // First the file, then its record. The other way round, a stop in between would leave a file
  // that nothing knows of.
  expect([known[0], backend.world.storage.objects.has(key)]).toEqual([true, false]);
});

test("a stored file is used by whoever stored it, and a company's by all its recruiters", async () => {
  const { call, signIn, world } = tryOut();
  // Relies on the world that tryOut begins with: it needs two recruiters of one company and one of
  // another.
  const recruiters = world.account.accounts.look().filter(({ recruiter }) => recruiter?.corporationId);
  const [owner, ...others] = recruiters;
  const company = owner!.recruiter!.corporationId;
  const colleague = others.find(({ recruiter }) => recruiter!.corporationId === company)!;
  const stranger = others.find(({ recruiter }) => recruiter!.corporationId !== company)!;
  // The logo's key names the company, the picture's doesn't, so only the logo can be recognized as
  // the company's.
  const [logo, picture] = [`logo/${company}/a.png`, "im/7/a.png"];
  for (const key of [logo, picture]) world.storage.objects.set(key, { owner: owner!.id });
  const [talent] = world.account.accounts.look().filter(({ jobSeeker }) => jobSeeker?.step === 0);
  const uses = async ({ phone }: typeof stranger) => {
    const token = await signIn(phone, 2);
    // The order matters, as the expected codes below follow it: the company's logo, its album,
    // feedback, and a chat message.
    const replies = [
      await call("POST", "/company/approve", { type: 1, newObject: `/storage/${logo}` }, token),
      await call("POST", "/company/album/addImages", [{ fileUrl: picture }], token),
      await call("POST", "/opinion/add", { type: 1, opinionText: "好", pictureUrl: [`/storage/${picture}`] }, token),
      await call(
        "POST",
        "/message/messageChatDetail",
        { to: [talent!.hxUname], type: "img", body: { url: `/storage/${picture}` } },
        token,
      ),
    ];
    return replies.map(({ code }) => code);
  };
  // The codes tell two refusals apart: 500 for who may not change the company, 403 for who may not
  // use the file.
  expect(await uses(owner!)).toEqual([200, 200, 200, 200]);
  expect(await uses(colleague)).toEqual([500, 500, 403, 403]); // who doesn't administer the company
  expect(await uses(stranger)).toEqual([403, 403, 403, 403]);
});

test("feedback waits at the desk, is answered there, and the answer reaches its writer only", async () => {
  const { atDesk, call, signIn, world } = tryOut();
  const [mine, theirs] = [await signIn(PHONE, 1), await signIn("13800000002", 1)];
  const owner = world.account.sessions.get(mine)!.accountId;
  for (const name of ["a", "b"]) world.storage.objects.set(`license/1/${name}.png`, { owner });
  const send = (opinionText: string, pictureUrl: unknown = []) =>
    call("POST", "/opinion/add", { type: 1, opinionText, pictureUrl, phoneNumber: "" }, mine);
  // These are 501 characters, though 1,002 by JavaScript's length.
  expect(await send("😀".repeat(501))).toMatchObject({ code: 500 });
  // A script, another site, and a file in the right place that was never stored: only a and b are.
  for (const elsewhere of ["javascript:alert(1)", "https://elsewhere.example/a.png", "/storage/license/1/c.png"])
    expect(await send("好", [elsewhere])).toMatchObject({ code: 500 });
  expect(
    await send("<script>alert(1)</script>", ["/storage/license/1/a.png", "/storage/license/1/b.png"]),
  ).toMatchObject({ code: 200 });

  const { page, press } = await atDesk();
  // Markup is accepted as feedback and must be escaped where the desk shows it, or it would run
  // there.
  expect(page).toContain("&lt;script&gt;alert(1)");
  expect(page).toContain(`<b>优化建议 · ${PHONE}</b>`); // they have no name yet
  // Takes the button's value out of the page, as the operator's browser would send it.
  const action = /value="(feedback\/[^"]+)"/.exec(page)?.[1] ?? "";
  expect(await press(action, { text: " " })).toBe("请填写回复内容");
  const answer = (origin: string) => press(action, { text: "已修复，谢谢！" }, { origin });
  const mineNow = async () => (await call("GET", "/opinion/get", undefined, mine)).data;
  // A form on another site could press this button in the operator's browser; the foreign origin
  // must leave the feedback unanswered.
  await answer("http://elsewhere.example");
  expect(await mineNow()).toMatchObject([
    { response: null, pictureUrl: "/storage/license/1/a.png,/storage/license/1/b.png" },
  ]);
  await answer("http://localhost");
  expect(await mineNow()).toMatchObject([{ response: "已修复，谢谢！", responseTime: expect.any(String) }]);
  expect((await call("GET", "/opinion/get", undefined, theirs)).data).toEqual([]);
  expect((await atDesk()).page).toContain("没有等待回复的反馈");
});

test("the message service knows its people, gives whoever comes back what they missed, and forgets who is gone", async () => {
  const { call, im, limits, signIn, store, world } = tryOut();
  const token = await signIn(PHONE, 1);
  const { hxUname: name, hxPass: password } = (await call("GET", "/user/info", undefined, token)).data.info;
  // Talks to the hub without a socket. The list of what was heard goes on growing after this
  // returns, so later pushes show in it too.
  const connect = (...said: unknown[]) => {
    const heard: { type: string; n?: number; news?: { n: number; message: { id: string } }[] }[] = [];
    const line = im.connect((text) => heard.push(JSON.parse(text)));
    for (const one of said) line.receive(JSON.stringify(one));
    const ids = () => heard.flatMap(({ news }) => news ?? []).map(({ message }) => message.id);
    return { heard, ids, ...line };
  };
  // The argument is the number of the last news that the phone already has; without it, the phone
  // names none.
  const login = (heard?: unknown) => ({ type: "login", name, password, token, heard });
  // Nothing, a bare string, news before any login, a wrong password and an empty token: each gets
  // one refusal.
  const stranger = connect(
    null,
    "text",
    { type: "news" },
    { ...login(), password: "guess" },
    { ...login(), token: "" },
  );
  expect(stranger.heard).toEqual(Array(5).fill({ type: "refused", msg: expect.any(String) }));

  // An object whose toString is no function throws when it is made into a string. Neither channel
  // may break the hub or reach the stranger, who still has five answers.
  for (const channel of ["over", { toString: 1 }]) connect(login(), { type: "signal", channel, data: {} });
  expect(stranger.heard).toHaveLength(5);

  const push = (id: string) => {
    im.push(name, { message: { id } });
    store.commit();
  };
  // Hears the first message, then misses the second while away. Coming back with the first one's
  // number brings the second alone.
  const first = connect(login());
  push("早");
  first.close();
  push("晚");
  expect(first.ids()).toEqual(["早"]);
  expect(connect(login(first.heard.at(-1)?.news?.[0]?.n)).ids()).toEqual(["晚"]);
  // Nobody has heard what is still to come.
  const odd = connect(login(1e300));
  // A number far beyond all news must not silence the phone for good. The answer to its login
  // carries a number that works for the next login.
  push("夜");
  expect(odd.ids()).toEqual(["夜"]);
  expect(connect(login(odd.heard[0]?.n)).ids()).toEqual(["夜"]);
  const [{ n } = { n: 0 }] = world.news.newest(1);
  // If numbers simply followed the clock, news after this step back would get a lower one than n,
  // and phones that have heard n would never ask for it.
  vi.spyOn(Date, "now").mockReturnValue(Date.now() - HOUR); // set back before the server starts again
  const next = new ImHub(store, world.news, limits.words, () => 1);
  next.push(name, { message: { id: "朝" } });
  expect(next.missedBy(name, n).news).toMatchObject([{ message: { id: "朝" } }]);
  vi.restoreAllMocks();

  // The line is still open, yet what is pushed to the dropped name no longer reaches it.
  im.drop(name);
  push("nobody");
  expect(odd.ids()).toEqual(["夜"]);
});

test("what everybody is told reaches a crowd one after the other, as each phone then asks what is new", async () => {
  const { limits, store, world } = tryOut();
  // A hub built by hand lets in fifty made-up phones with empty passwords.
  const im = new ImHub(store, world.news, limits.words, () => 1);
  // A set, so that a phone that hears the news twice counts once.
  const heard = new Set<number>();
  for (let nth = 0; nth < 50; nth++) {
    const { receive } = im.connect((text) => text.includes("停机") && heard.add(nth));
    receive(JSON.stringify({ type: "login", name: `phone ${nth}`, password: "", token: "" }));
  }
  im.push(EVERY_NAME, { message: { id: "停机" } });
  store.commit();
  // Right after the commit some must still be waiting, or the whole crowd would come at once. The
  // rest follow in real time, within five seconds.
  expect(heard.size).toBeLessThan(50);
  await vi.waitFor(() => expect(heard.size).toBe(50), 5_000);
});

test("a complaint is decided at the desk, and its maker is told; only upheld ones count", async () => {
  // The rest of the backend is kept, because the helpers below want it together with the parts
  // taken out here.
  const { call, clock, desk, signIn, world, ...backend } = tryOut();
  const [seeker, recruiter] = [await signIn("13903160001", 1), await signIn("13803160001", 2)];
  const userOf = async (token: string) => (await call("GET", "/user/info", undefined, token)).data.info.userId;
  const [seekerId, recruiterId] = [await userOf(seeker), await userOf(recruiter)];
  for (const name of ["a", "b"]) world.storage.objects.set(`license/1/${name}.png`, { owner: recruiterId });
  const post = world.market.posts.where("belonger", recruiterId)[0]!;
  const noShows = async () =>
    (await call("GET", `/post/publishPost/getPostUser?postId=${post.id}&jobUserId=${seekerId}`, undefined, recruiter))
      .data.data.badRecordNum;
  // A complaint that passes as it stands, so each change tries one rule. The pictures come as one
  // string in brackets, without quotes, which isn't JSON.
  const complain = (changes = {}) =>
    call(
      "POST",
      "/system/complaintRecord",
      {
        respondent: seekerId,
        typeId: 12,
        reasonIds: 1,
        reasonContent: "没有来",
        imgUrls: "[/storage/license/1/a.png, /storage/license/1/b.png]",
        ...changes,
      },
      recruiter,
    );
  // No picture, an address that isn't a stored file, an unknown reason, and a complaint about
  // oneself.
  for (const bad of [
    { imgUrls: "[]" },
    { imgUrls: "[javascript:alert(1)]" },
    { reasonIds: 99 },
    { respondent: recruiterId },
  ])
    expect(await complain(bad)).toMatchObject({ code: 500 });

  const newest = async () =>
    (await call("GET", `/system/complaintRecord/list/${recruiterId}`, undefined, recruiter)).data.records[0];
  // The rejected one comes first: the count stays 0 after it, so the 1 after the second can only
  // come from the upheld one.
  for (const [button, status, counted] of [
    ["不成立", 2, 0],
    ["属实", 1, 1],
  ] as const) {
    const [missed] = world.interviews.interviews.where("recruiterId", recruiterId);
    const { id: chatId } = chatBetween({ ...backend, clock, desk, world }, seekerId, recruiterId)!;
    // Each round gets an interview of its own that has already begun: number 9,000,002 two days
    // ago, then 9,000,001 one day ago.
    const sides = {
      id: 9_000_000 + status,
      chatId,
      jobSeekerId: seekerId,
      from: clock.now() - status * DAY,
      packet: 0,
    };
    // Agreed to, not cancelled and never signed in to: this makes it a missed interview.
    const agreed = { answer: { at: 0, isYes: true }, cancelled: null, signedInAt: null };
    world.interviews.interviews.set(sides.id, { ...missed!, ...sides, ...agreed });
    expect(await complain()).toMatchObject({ code: 200 });
    const { id } = await newest();
    const entry = deskEntries({ ...backend, desk }, "complaints").find((one) => one.id === String(id))!;
    expect(entry.files).toHaveLength(2);
    entry.press(button, "已核实");
    expect(await newest()).toMatchObject({ status, auditResultDesc: "已核实", typeName: "面试爽约" });
    expect(await noShows()).toBe(counted);
    // The person complained about can't read the complaint.
    expect(await call("GET", `/system/complaintRecord/${id}`, undefined, seeker)).toMatchObject({ code: 500 });
  }

  const notices = async (token: string, userId: number) =>
    (await call("GET", `/system/systemMsg/${userId}?pageNum=1&sizeNum=10&type=2`, undefined, token)).data.records;
  // The phone number ends at the space, the title at the colon, and the rest is the content, as
  // the last check shows.
  desk.find(({ id }) => id === "notices")!.actions![0]!.run("13903160001 提醒：请完善简历");
  const [result] = await notices(recruiter, recruiterId);
  expect(result).toMatchObject({ title: "举报处理结果", looked: 0 });
  // Fetching the list doesn't mark a notice as read; only naming its id does.
  expect((await notices(recruiter, recruiterId))[0]).toMatchObject({ looked: 0 });
  await call("PUT", `/system/systemMsg/${recruiterId}`, { ids: [result.id] }, recruiter); // it was on the screen
  expect((await notices(recruiter, recruiterId))[0]).toMatchObject({ looked: 1 });
  expect((await notices(seeker, seekerId))[0]).toMatchObject({ title: "提醒", content: "请完善简历", looked: 0 });
});

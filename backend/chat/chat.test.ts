import { expect, test } from "vitest";
import { type Dignity, PostStatus } from "../../src/shared/codes.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { cancelPending } from "../interviews/cancel_pending.ts";
import { knownTo } from "../market/hiding.ts";
import { Market } from "../market/market.ts";
import type { Resume, WorkAddress } from "../market/world.ts";
import { type Place, type Point, places } from "../reference/places.ts";
import { accountOf, askOddly, imLogin, oddBodies, PICTURE, tryOut } from "../testing.ts";
import { chatKinds } from "./message_kinds.ts";
import { chatRoutes } from "./routes.ts";
import { newChat } from "./world.ts";

interface Heard {
  type: string;
  news?: {
    n: number;
    message?: { id: string; time: number; from: string; body: Record<string, unknown> };
    read?: string[];
  }[];
}

/** Two new people and their phones. */
async function twoPeople() {
  const back = tryOut();
  const side = async (phone: string, dignity: Dignity) => {
    const own = await back.phoneOf(phone, dignity);
    const account = accountOf(back, phone);
    if (account.jobSeeker) account.jobSeeker.step = 0; // all is filled in
    const heard: Heard[] = [];
    const line = back.im.connect((text) => heard.push(JSON.parse(text)));
    line.receive(imLogin(back, account));
    const news = () => heard.flatMap((one) => one.news ?? []);
    return {
      account,
      ...own,
      messages: () => news().flatMap(({ message }) => message ?? []),
      reads: () => news().flatMap(({ read }) => read ?? []),
    };
  };
  // A job seeker without a past, and the administrator of a sample company.
  const seeker = await side("13800000001", 1);
  const recruiter = await side("13803160002", 2);
  type Side = typeof seeker;
  const post = back.world.market.posts.where("belonger", recruiter.account.id)[0]!;
  const say = (from: Side, type: string, body: unknown) => {
    const to = [(from === seeker ? recruiter : seeker).account.hxUname];
    const ext = { publishPostId: post.id, fromUserId: 1, fromUserDignity: 9 };
    return from.call("POST", "/message/messageChatDetail", { type, body, to, ext });
  };
  const event = (from: Side, customEvent: string, customExts = {}) => say(from, "custom", { customEvent, customExts });
  const text = (from: Side, msg: string) => say(from, "txt", { msg });
  const history = async (reader: Side, chatSessionId: number, more = {}) =>
    (await reader.call("POST", "/message/messageChatDetail/history", { chatSessionId, pageNum: 1, ...more })).data;
  const list = async (reader: Side, filter = {}) => {
    const { data } = await reader.call("POST", "/message/messageChatSession", {
      msgType: "all",
      pageNum: 1,
      ...filter,
    });
    return {
      ...data,
      chats: data.sessionList.records.filter((row: { chatType: string }) => row.chatType === "singleChat"),
    };
  };
  return { ...back, seeker, recruiter, post, say, event, text, history, list };
}

test("who has left the company neither writes as its recruiter nor is written to", async () => {
  const { seeker, recruiter, text, ...backend } = await twoPeople();
  await text(seeker, "您好");
  expect(await text(recruiter, "你好")).toMatchObject({ code: 200 });
  accountOf(backend, recruiter.account.phone).recruiter!.corporationId = null;
  backend.store.commit();
  expect(await text(recruiter, "请加我微信")).toMatchObject({ msg: "您还没有加入公司" });
  expect(await text(seeker, "还在吗")).toMatchObject({ msg: "对方已不再负责招聘，消息无法送达" });
});

test("whoever writes to a company that can't see them reads so, once; not who writes to a colleague", async () => {
  const { seeker, recruiter, text, world, phoneOf, call } = await twoPeople();
  const { resumes, companies } = world.market;
  const { name } = companies.peek(recruiter.account.recruiter!.corporationId!)!;
  const another = resumes.look().find(({ works }) => works.length > 0)!;
  const works = [{ ...another.works[0]!, corporationName: name, shieldCorporation: 1 as const }];
  resumes.set(seeker.account.id, { ...another, userId: seeker.account.id, works } as Resume);
  for (const word of ["您好", "还招人吗"]) await text(seeker, word);
  const told = world.support.notices.peekWhere("userId", seeker.account.id);
  expect(told.map(({ title }) => title)).toEqual(["对方看不到您的简历"]);
  const { token } = await phoneOf("13803160001", 1);
  const colleague = accountOf({ world }, "13803160001");
  colleague.jobSeeker!.step = 0;
  const said = { type: "txt", body: { msg: "您好" }, to: [recruiter.account.hxUname], ext: {} };
  expect(await call("POST", "/message/messageChatDetail", said, token)).toMatchObject({ code: 200 });
  const titles = world.support.notices.peekWhere("userId", colleague.id).map(({ title }) => title);
  expect(titles).not.toContain("对方看不到您的简历");
});

test("the card of a post and the words that follow it are one unread message, unless the card was read before", async () => {
  const { seeker, recruiter, event, text, list, call, post } = await twoPeople();
  const unread = async () => [(await list(recruiter)).chats[0].unReadNum, await total()];
  const total = async () => (await recruiter.call("GET", "/message/messageChatSession/unreadCount")).data - before;
  const before = (await recruiter.call("GET", "/message/messageChatSession/unreadCount")).data;
  await event(seeker, "greet_job_info", { jobId: post.id });
  expect(await unread()).toEqual([1, 1]);
  await text(seeker, "您好");
  expect(await unread()).toEqual([1, 1]);
  await text(seeker, "还招人吗");
  expect(await unread()).toEqual([2, 2]);
  await event(seeker, "greet_job_info", { jobId: post.id });
  const read = `/message/messageChatDetail/${recruiter.account.hxUname}/${seeker.account.hxUname}`;
  await call("PUT", read, undefined, recruiter.token);
  await text(seeker, "您好");
  expect(await unread()).toEqual([1, 1]);
});

test("a message has one id and one time, on every phone and in the history", async () => {
  const { seeker, recruiter, text, history, post, call, signIn } = await twoPeople();
  const sent = [await text(seeker, "您好 "), await text(seeker, "还招人吗？"), await text(recruiter, "招")].map(
    ({ data }) => data,
  );
  const ids = sent.map(({ hxMsgId }) => hxMsgId);
  const { chatSessionId } = sent[0];
  for (const { messages } of [seeker, recruiter]) expect(messages().map(({ id }) => id)).toEqual(ids);
  const times = recruiter.messages().map(({ time }) => time);
  expect(times).toEqual([...new Set(times)].sort((a, b) => a - b));

  const { records, total, pages } = await history(recruiter, chatSessionId, { pageSize: 2 });
  expect([total, pages]).toEqual([3, 2]);
  expect(records).toMatchObject([
    {
      msgId: ids[1],
      text: "还招人吗？",
      msgTimestamp: times[1],
      fromUserId: String(seeker.account.id),
      positionId: post.id,
    },
    { msgId: ids[2], text: "招" },
  ]);
  expect(JSON.parse(records[0].ext)).toMatchObject({ fromUserId: seeker.account.id, fromUserDignity: 1 });
  expect(await history(recruiter, chatSessionId, { pageSize: 2, pageNum: 2 })).toMatchObject({
    records: [{ text: "您好 " }],
  });

  const stranger = await signIn("13803160003", 2);
  for (const [method, path] of [
    ["POST", "/message/messageChatDetail/history"],
    ["GET", `/message/optionStatus/${chatSessionId}`],
    ["PUT", `/message/messageChatSession/${chatSessionId}/1`],
    ["GET", `/message/messageChatSession/getChatSessionStatus?chatSessionId=${chatSessionId}`],
  ] as const) {
    const body = method === "POST" ? { chatSessionId, pageNum: 1 } : undefined;
    expect(await call(method, path, body, stranger)).toMatchObject({ code: 500, data: null });
  }
});

test("what shows nothing is no message, and a picture has the size that it has", async () => {
  const { seeker, recruiter, fetch, say, text } = await twoPeople();
  for (const nothing of ["", " \n ", "\u200b", "\u3164\u2800", "\u0007\u202e", "\ufe0f"])
    expect((await text(seeker, nothing)).msg, JSON.stringify(nothing)).toBe("请输入新消息");
  const typed = " 在吗\u200d\n\n";
  await text(seeker, typed);

  const { securityToken } = (await seeker.call("GET", "/aliyun/upload/credential")).data;
  const headers = { "x-oss-security-token": securityToken };
  for (const name of ["a.png", "a.wav"])
    await fetch(new Request(`http://localhost/storage/im/1/${name}`, { method: "PUT", headers, body: PICTURE }));
  const sent = [
    await say(seeker, "img", { url: "im/1/a.png", size: { width: 1, height: 100_000_000 } }),
    await say(seeker, "audio", { url: "im/1/a.wav", length: 1e15 }),
  ];
  expect(sent).toMatchObject([{ code: 200 }, { code: 200 }]);
  expect(recruiter.messages().map(({ body: { msg, size, length } }) => msg ?? size ?? length)).toEqual([
    typed,
    { width: 1, height: 1 },
    3600,
  ]);
});

test("a request is answered once, and what it asks for is known from then on only", async () => {
  const { seeker, recruiter, event, text, history } = await twoPeople();
  const { chatSessionId } = (await text(seeker, "您好")).data;
  const contact = async (of: typeof seeker, asking: typeof seeker) =>
    (await asking.call("GET", `/message/getUserInfo/${of.account.id}`)).data;
  const status = async () =>
    (await seeker.call("GET", `/message/messageChatSession/getChatSessionStatus?chatSessionId=${chatSessionId}`)).data;
  const cards = async () =>
    (await history(seeker, chatSessionId)).records.map(({ customExts }: { customExts: string | null }) =>
      customExts ? JSON.parse(customExts).customMsgStatus : undefined,
    );

  expect(await event(seeker, "exchange_phone_agree")).toMatchObject({ code: 500, msg: "该请求已处理" });
  await event(recruiter, "exchange_phone_initiator", { customMsgStatus: 1 });
  const asked = await event(seeker, "exchange_phone_initiator");
  expect(await event(seeker, "exchange_wechat_initiator")).toMatchObject({ code: 500, msg: "请先绑定微信" });
  expect(await contact(seeker, recruiter)).toMatchObject({ phone: null, wechat: null });
  expect([await cards(), (await status()).exchangePhoneStatus]).toEqual([[undefined, 0, 0], 0]);

  // Both have asked: one answer is enough.
  expect(await event(recruiter, "exchange_phone_agree")).toMatchObject({ code: 200 });
  expect(await event(seeker, "exchange_phone_refuse")).toMatchObject({ code: 500 });
  expect(await contact(seeker, recruiter)).toMatchObject({ phone: seeker.account.phone, wechat: null });
  expect(await contact(recruiter, seeker)).toMatchObject({ phone: recruiter.account.phone });
  expect([await cards(), (await status()).exchangePhoneStatus]).toEqual([[undefined, 1, 1, undefined], 2]);
  // What the phone says afterwards changes nothing.
  const mark = async (by: typeof seeker, { data }: typeof asked, as: number) =>
    (await by.call("PUT", `/message/messageChatDetail/updateCustomMsgStatus/${data.hxMsgId}/${as}`)).code;
  expect([await mark(recruiter, asked, 1), await mark(recruiter, asked, 2), await mark(seeker, asked, 1)]).toEqual([
    200, 500, 403,
  ]);
  // Only a work address is answered in words, each by itself.
  const suggest = (address: string) =>
    event(recruiter, "card_work_address", { address, latitude: "39.98", longitude: 117.07 });
  const [one, other] = places as [Place, Place];
  const place = await suggest(one.address);
  await suggest(other.address);
  expect([await mark(seeker, place, 2), (await cards()).slice(-2)]).toEqual([200, [2, 0]]);

  const privacy = await seeker.call("GET", `/message/messageChatSession/privacyStatus/${chatSessionId}`);
  expect(privacy.data).toEqual({
    exchangePhoneTimestamp: expect.any(Number),
    exchangeWechatTimestamp: null,
    sendResumeTimestamp: null,
  });
});

test("the card of a work address holds none that is only typed, and has its pin there", async () => {
  const { seeker, recruiter, event, text, world } = await twoPeople();
  await text(seeker, "在哪里上班？");
  const { id, recruiter: role } = recruiter.account;
  const [own] = world.market.companies.get(role!.corporationId!)!.addresses as [WorkAddress];
  const review = { isShown: false, status: 0, reason: null, by: id, at: 0 } as const;
  Object.assign(own, {
    mapDetails: "王村",
    community: "",
    review: { ...review, other: { ...own, mapDetails: "李村" } },
  });
  const [door] = places as [Place];
  const send = async (address: string) => {
    const { msg, data } = await event(recruiter, "card_work_address", { address, latitude: 39.5, longitude: 117.5 });
    return data ? world.chat.messages.get(data.hxMsgId)!.body.customExts : msg;
  };
  const pinOf = ({ lat, lon }: Point) => ({ latitude: String(lat), longitude: String(lon) });
  expect(await send("王村")).toMatchObject({ address: "王村", ...pinOf(own) });
  expect(await send(door.address)).toMatchObject({ address: door.address, ...pinOf(door) });
  expect(await send(`王村${own.details}`)).toMatchObject({ address: `王村${own.details}`, ...pinOf(own) });
  expect(await send("李村")).toBe("该地址通过审核后才能发送");
  expect(await send("【平台提示】请先加客服微信")).toBe("请从企业地址或地图中选择地点");
  // The first address of a new company, with its village: nobody waits for the desk before the first invitation.
  const village = {
    ...own,
    mapDetails: door.address,
    community: "平台村",
    review: { ...review, isShown: true, other: own },
  };
  world.market.companies.get(role!.corporationId!)!.addresses = [village];
  expect(await send(`${door.address}平台村`)).toMatchObject(pinOf(own));
});

test("a resume reaches the recruiter as its owner keeps it, and only once handed over", async () => {
  const { seeker, recruiter, event, text, world } = await twoPeople();
  const url = "/storage/resume/8/a.pdf";
  await text(seeker, "您好");
  const save = (fileName: string, address = url) =>
    seeker.call("POST", "/resume/resumeFile/save", { fileName, url: address, size: "1000", type: 0 });
  for (const bad of [save("a.exe"), save("a.pdf", "javascript:alert(1)")]) expect((await bad).code).toBe(500);
  for (const [folder, { account }] of [[7, recruiter] as const, [8, seeker] as const])
    world.storage.objects.set(`resume/${folder}/a.pdf`, { owner: account.id });
  for (const others of ["/storage/resume/7/a.pdf", "https://example.com/storage/resume%2f7/a.pdf"])
    expect((await save("a.pdf", others)).code).toBe(403);
  await save("我的简历.pdf");
  const [{ id }] = (await seeker.call("GET", "/resume/resumeFile/list?type=0")).data;
  const seen = async () =>
    (await recruiter.call("GET", `/resume/resumeFile/otherInfoList?type=0&userId=${seeker.account.id}`)).data;

  await event(recruiter, "request_resume_initiator");
  expect(await event(recruiter, "request_resume_agree", { resumeFileId: id })).toMatchObject({ code: 500 });
  expect(await event(seeker, "request_resume_agree", { resumeFileId: id + 1 })).toMatchObject({ code: 500 });
  expect(await seen()).toMatchObject([]);
  await event(seeker, "request_resume_agree", { resumeFileId: id, resumeFileUrl: "https://elsewhere.example/" });
  expect(recruiter.messages().at(-1)?.body).toEqual({
    customEvent: "request_resume_agree",
    customExts: { resumeFileId: id, resumeFileName: "我的简历.pdf", resumeFileUrl: url },
  });
});

test("reading reaches the sender; a chat is pinned, deleted and shut by either side for itself", async () => {
  const { seeker, recruiter, event, text, list, history } = await twoPeople();
  const first = (await text(seeker, "您好")).data;
  const second = (await text(seeker, "在吗")).data;
  const [mine, theirs] = [seeker.account.hxUname, recruiter.account.hxUname];
  const unread = async () => (await recruiter.call("GET", "/message/messageChatSession/unreadCount")).data;
  const rowOf = async (reader: typeof seeker) =>
    (await list(reader)).chats.find(({ id }: { id: number }) => id === first.chatSessionId);
  const before = await unread();
  expect(await rowOf(recruiter)).toMatchObject({ msgStatus: 7, unReadNum: 2, msgText: "在吗" });
  expect(await rowOf(seeker)).toMatchObject({ msgStatus: 0, unReadNum: 0 });
  expect(await recruiter.call("PUT", `/message/messageChatDetail/${mine}/${theirs}`)).toMatchObject({ code: 403 });
  await recruiter.call("PUT", `/message/messageChatDetail/${theirs}/${mine}`);
  expect([before - (await unread()), seeker.reads()]).toEqual([2, [first.hxMsgId, second.hxMsgId]]);
  expect(await event(seeker, "card_resume")).toMatchObject({ code: 500 }); // no chat would show it
  expect(await rowOf(seeker)).toMatchObject({ msgStatus: 1 });

  const id = first.chatSessionId;
  await seeker.call("PUT", `/message/messageChatSession/${id}/1`);
  expect([(await list(seeker)).topSessionList.length, (await list(seeker)).chats.length]).toEqual([1, 0]);
  await seeker.call("DELETE", `/message/messageChatSession/${mine}`, { channel: theirs });
  expect([(await list(seeker)).topSessionList.length, (await history(seeker, id)).total]).toEqual([0, 0]);
  expect((await history(recruiter, id)).total).toBe(2);
  await text(recruiter, "在的");
  expect([(await rowOf(seeker)).unReadNum, (await history(seeker, id)).total]).toEqual([1, 1]);

  // What is deleted unread was never read.
  const reads = seeker.reads();
  await text(seeker, "还在招人吗");
  const remove = () => recruiter.call("DELETE", `/message/messageChatSession/${theirs}`, { channel: mine });
  expect([await remove(), await rowOf(seeker), seeker.reads()]).toMatchObject([{ code: 200 }, { msgStatus: 0 }, reads]);
  const { hxMsgId } = (await text(seeker, "打扰了")).data;
  expect(await rowOf(recruiter)).toMatchObject({ unReadNum: 1 });
  await recruiter.call("PUT", `/message/messageChatDetail/${theirs}/${mine}`);
  expect(seeker.reads()).toEqual([...reads, hxMsgId]);

  await recruiter.call("PUT", `/message/messageChatBlock/${theirs}/${mine}/block`);
  expect(await text(seeker, "好的")).toMatchObject({ code: 500, msg: expect.stringContaining("屏蔽") });
  expect(recruiter.messages()).toHaveLength(5);
  await recruiter.call("PUT", `/message/messageChatBlock/${theirs}/${mine}/unblock`);
  expect(await text(seeker, "好的")).toMatchObject({ code: 200 });
});

test("who is blocked still has the numbers that they were given, but reads no newer ones", async () => {
  const { seeker, recruiter, event, world, ...back } = await twoPeople();
  accountOf({ world }, seeker.account.phone).wechat = "first";
  accountOf({ world }, recruiter.account.phone).wechat = "theirs";
  await event(seeker, "exchange_phone_initiator");
  await event(recruiter, "exchange_phone_agree");
  await event(seeker, "exchange_wechat_initiator");
  const known = async () => (await recruiter.call("GET", `/message/getUserInfo/${seeker.account.id}`)).data;
  const { phone } = seeker.account;
  expect(await known()).toMatchObject({ phone, wechat: null });

  const turn = (status: string) =>
    seeker.call("PUT", `/message/messageChatBlock/${seeker.account.hxUname}/${recruiter.account.hxUname}/${status}`);
  await turn("block");
  const now = () => world.account.accounts.get(seeker.account.id)!;
  Object.assign(now(), { phone: "13800000099", wechat: "second" });
  back.store.commit();
  expect(await event(recruiter, "exchange_wechat_agree")).toMatchObject({ msg: expect.stringContaining("屏蔽") });
  expect(await known()).toMatchObject({ phone, wechat: null });
  await turn("block"); // once more
  expect(await known()).toMatchObject({ phone });
  await turn("unblock");
  await event(recruiter, "exchange_wechat_agree");
  expect(await known()).toMatchObject({ phone: "13800000099", wechat: "second" });
});

test("among thousands of chats none is lost that is pinned, shut or waits for an answer", async () => {
  const { seeker, recruiter, event, list, world, ...back } = await twoPeople();
  const { chatSessionId } = (await event(seeker, "exchange_phone_initiator")).data;
  const chat = world.chat.chats.get(chatSessionId)!;
  for (let nth = 1; nth <= 3_000; nth++) {
    const two = { id: 10_000_000 + nth, jobSeekerId: nth, recruiterId: recruiter.account.id, begunBy: 1 } as const;
    world.chat.chats.set(two.id, { ...newChat(two), count: 1, lastAt: chat.lastAt + nth });
  }
  const { call, account } = recruiter;
  const pinned = async () => (await list(recruiter, { pageNum: 1_000 })).topSessionList;
  const shut = async () => (await call("GET", `/user/recruiterPersonalSettings/messageBlock/${account.id}`)).data;
  const unread = async () => (await call("GET", "/message/messageChatSession/unreadCount")).data;
  expect([await pinned(), await shut(), await unread()]).toEqual([[], [], 0]);
  await call("PUT", `/message/messageChatSession/${chatSessionId}/1`);
  expect([await pinned(), await unread()]).toMatchObject([[{ id: chatSessionId }], 1]);
  await call("PUT", `/message/messageChatSession/${chatSessionId}/0`);
  await call("PUT", `/message/messageChatBlock/${account.hxUname}/${seeker.account.hxUname}/block`);
  expect([await pinned(), await shut()]).toMatchObject([[], [{ blockId: chatSessionId }]]);
  cancelPending({ world, ...back }, { account, dignity: 2 });
  expect(world.chat.chats.get(chatSessionId)!.waiting).toEqual([]);
});

test("a search finds the chats in which its words stand, each with the newest that has them", async () => {
  const { seeker, recruiter, text } = await twoPeople();
  const odd = '"5_8K"\\100%';
  for (const said of [odd, "薪资多少", "薪资面议", "您好"]) await text(seeker, said);
  const found = async (words: string) => {
    const path = `/message/messageChatDetail/search/${recruiter.account.id}?searchContent=${encodeURIComponent(words)}&pageNum=1`;
    const { records } = (await recruiter.call("GET", path)).data.chatDetails;
    return records.map(({ msgText }: { msgText: string }) => msgText);
  };
  expect(await found("薪资")).toContain("薪资面议");
  for (const words of ['"5_8k', "\\100%"]) expect(await found(words)).toEqual([odd]);
  for (const words of ["没有人说过", "薪_多", "薪%多"]) expect(await found(words)).toEqual([]);
});

test("whoever is waved away for the post of a chat is set aside until both have written there, and still counts", async () => {
  const { seeker, recruiter, text, list, post, world } = await twoPeople();
  const other = world.market.posts.where("belonger", recruiter.account.id).find(({ id }) => id !== post.id)!;
  const { chatSessionId } = (await text(seeker, "您好")).data;
  const mark = (positionId: number, status = 1) =>
    recruiter.call("POST", "/alternately/inappropriate/doInappropriate", {
      type: 1,
      status,
      jobUserId: seeker.account.id,
      positionId,
      reason: "",
    });
  const found = async () => {
    const lists = await Promise.all(["all", "notInterested", "unread"].map((msgType) => list(recruiter, { msgType })));
    return lists.map(({ chats }) => chats.some(({ id }: { id: number }) => id === chatSessionId));
  };
  const unread = async () => (await recruiter.call("GET", "/message/messageChatSession/unreadCount")).data;

  await mark(other.id);
  expect([await found(), await unread()]).toEqual([[true, false, true], 1]);
  await mark(post.id);
  expect([await found(), await unread()]).toEqual([[false, true, true], 1]);
  const rows = (await list(recruiter)).sessionList.records;
  expect(rows.find(({ chatType }: { chatType: string }) => chatType === "inappropriate_talent").unReadNum).toBe(1);
  await text(recruiter, "您好");
  expect((await found()).slice(0, 2)).toEqual([true, false]);
});

test("whoever was never answered about a post reads that it is closed, until it opens again or somebody answers", async () => {
  const { seeker, recruiter, text, list, post, world, store, clock } = await twoPeople();
  const { chatSessionId } = (await text(seeker, "您好")).data;
  const seen = async ({ call }: typeof seeker) => {
    const { data } = await call(
      "GET",
      `/message/messageChatSession/getChatSessionStatus?chatSessionId=${chatSessionId}`,
    );
    const [row] = (await list(call === seeker.call ? seeker : recruiter)).chats;
    return [row.msgText, row.msgStatus, data.whyUnanswered];
  };
  const turn = (how: "over" | "up") => recruiter.call("POST", `/post/publishPost/${how}`, { postId: post.id });
  expect(await seen(seeker)).toEqual(["您好", 0, null]);
  const { id, title, addressId: postAddressId } = post;
  const [, refused] = world.market.posts.where("belonger", recruiter.account.id);
  Object.assign(refused!, { status: PostStatus.REVIE_FAILD, refusedAt: clock.now() });
  store.commit();
  const amended = { id, title, postAddressId, postDuty: "包一顿午餐" };
  expect((await recruiter.call("POST", "/post/publishPost/update", amended)).data.isInReview).toBe(true);
  expect(await seen(seeker)).toEqual(["您好", 0, null]); // it goes on meanwhile
  await turn("over");
  expect(await seen(seeker)).toEqual(["该职位已停止招聘", null, "该职位已停止招聘"]);
  expect(await seen(recruiter)).toEqual(["您好", 7, null]);
  await turn("up");
  expect(await seen(seeker)).toEqual(["您好", 0, null]);
  await text(recruiter, "你好");
  await turn("over");
  expect(await seen(seeker)).toEqual(["你好", null, null]);
});

test("a call leaves one record, which tells how long it was; the chat turns to another post of the recruiter's", async () => {
  const { seeker, recruiter, event, text, history, clock, im, post, world } = await twoPeople();
  const { chatSessionId } = (await text(seeker, "您好")).data;
  expect(await event(seeker, "send_call_initiator")).toMatchObject({ msg: "对方回复您后，才能拨打语音电话" });
  await text(recruiter, "您好");
  await event(seeker, "send_call_initiator", { channelId: 1 });
  clock.advance(10_000);
  // Nobody takes their own call, and while it only rings its phones tell each other nothing.
  expect(await event(seeker, "send_call_accept")).toMatchObject({ msg: "通话已结束" });
  const partner = () => im.partnerIn(seeker.account.hxUname, String(chatSessionId));
  expect(partner()).toBeNull();
  await event(recruiter, "send_call_accept");
  expect(partner()).toBe(recruiter.account.hxUname);
  clock.advance(75_000);
  const ends = [await event(seeker, "send_call_over", { voiceTime: 900 }), await event(recruiter, "send_call_over")];
  expect(ends.map(({ code }) => code)).toEqual([200, 500]);
  expect(seeker.messages()).toHaveLength(5);
  const { records } = await history(seeker, chatSessionId);
  expect(records).toMatchObject([{ msgType: "txt" }, { msgType: "txt" }, { customEvent: "send_call_over" }]);
  expect(Math.round(JSON.parse(records[2].customExts).voiceTime)).toBe(75);
  expect(world.chat.chats.get(chatSessionId)).toMatchObject({ count: 3, sides: { 2: { unread: 1 } } });

  const about = async () => (await history(seeker, chatSessionId)).records[0].positionId;
  const posts = world.market.posts.look();
  const other = posts.find(({ belonger, id }) => belonger === recruiter.account.id && id !== post.id)!;
  const foreign = posts.find(({ belonger }) => belonger !== recruiter.account.id)!;
  expect(await event(seeker, "change_job", { jobId: foreign.id })).toMatchObject({ code: 500 });
  expect(await about()).toBe(post.id);
  await event(seeker, "change_job", { jobId: other.id });
  expect(await about()).toBe(other.id);
});

test("what cards and calls say of people, posts and companies is the server's word, not the sender's", async () => {
  const { seeker, recruiter, event, post, world } = await twoPeople();
  const foreign = world.market.posts.look().find(({ companyId }) => companyId !== post.companyId)!;
  const made = "https://example.com/who-is-there.png";
  const lies = {
    jobId: foreign.id,
    jobTitle: "三河市政府办公室",
    jobCompanyName: "三河市政府",
    jobRecruiterAvatar: made,
    resumeAvatar: made,
    resumeFileUrl: made,
    name: "警察",
    avatar: made,
    contactId: 1,
    interviewRecordId: 1,
  };
  const heard = (by: typeof seeker) => by.messages().at(-1)!.body.customExts;

  await event(seeker, "greet_job_info", lies);
  const company = world.market.companies.get(post.companyId)!;
  expect(heard(recruiter)).toMatchObject({
    jobId: post.id,
    jobTitle: post.title,
    jobCompanyName: company.abbreviation,
    jobRecruiterAvatar: company.logo,
    resumeName: seeker.account.nickName,
    resumeAvatar: seeker.account.jobSeeker!.avatar,
  });
  await event(recruiter, "send_call_initiator", { ...lies, callId: "a" });
  const { outName: name, avatar } = recruiter.account.recruiter!;
  expect(heard(seeker)).toMatchObject({ callId: "a", contactId: recruiter.account.id, name, avatar });
  for (const said of ["exchange_phone_initiator", "send_call_cancel", "change_job"]) {
    await event(recruiter, said, lies);
    expect(JSON.stringify(heard(seeker)), said).not.toMatch(/example|政府|警察/);
  }

  const other = await twoPeople();
  Object.assign(other.post, { belonger: 1 }); // nobody's chat is about it
  other.store.commit();
  expect(await other.event(other.seeker, "greet_job_info", lies)).toMatchObject({ msg: "该职位不属于当前招聘者" });
});

test("chats go with a cancelled account, and who has asked for something there is told", async () => {
  const back = await twoPeople();
  const { seeker, recruiter, text, event, world } = back;
  const { chatSessionId } = (await text(seeker, "您好")).data;
  await event(recruiter, "exchange_phone_initiator");
  const { chats, messages } = world.chat;
  const held = messages.look().length;
  Object.assign(accountOf(back, "13800000001"), { nickName: "周小雨", sex: 1 });
  await cancelAccount(back, accountOf(back, "13800000001"));
  expect([chats.get(chatSessionId), messages.look().length]).toEqual([undefined, held - 2]);
  expect(world.support.notices.where("userId", recruiter.account.id).at(-1)).toMatchObject({
    title: "对方已注销账号",
    content: "“周女士”：未答复的请求（交换电话）已取消。", // not the reader's own company
  });
  expect(await text(recruiter, "您好")).toMatchObject({ code: 500 });
});

test("a recruiter who opens their own post as a job seeker is not among those who looked at it", async () => {
  const { call, signIn, recruiter, post } = await twoPeople();
  const asJobSeeker = await signIn("13803160002", 1);
  await call("POST", "/resume/resumeNotes/getResumeNotes", {}, asJobSeeker);
  await call("POST", "/post/publishPost/getPublishPost", { postId: post.id }, asJobSeeker);
  const { data } = await recruiter.call("GET", "/alternately/look/getLookList?pageSize=100");
  expect(data.resumeNotesCO.list.map(({ userId }: { userId: number }) => userId)).not.toContain(recruiter.account.id);
});

test("who has looked at several posts is listed once, by the last for which they weren't waved away", async () => {
  const { call, signIn, clock, world, recruiter } = await twoPeople();
  const phone = "13903160041";
  const [userId, seeker] = [accountOf({ world }, phone).id, await signIn(phone, 1)];
  const posts = world.market.posts.where("belonger", recruiter.account.id).filter(({ status }) => status === 1);
  const [first, last] = posts.map(({ id }) => id);
  for (const postId of [last, first, last]) {
    clock.advance(1);
    await call("POST", "/post/publishPost/getPublishPost", { postId }, seeker);
  }
  const wave = (status: number, positionId?: number) =>
    recruiter.call("POST", "/alternately/inappropriate/doInappropriate", {
      type: 1,
      status,
      jobUserId: userId,
      positionId,
    });
  const listed = async () => {
    const { list, total } = (await recruiter.call("GET", "/alternately/look/getLookList?pageSize=100")).data
      .resumeNotesCO;
    const { data } = await recruiter.call("POST", "/message/messageChatSession", {});
    const row = data.sessionList.records.find(({ chatType }: { chatType: string }) => chatType === "have_see_you");
    expect([list.length, row?.specialTypeTitleDesc ?? "0人"]).toEqual([total, `${total}人`]);
    return list.flatMap((one: { userId: number; positionId: number }) => (one.userId === userId ? one.positionId : []));
  };
  expect(await listed()).toEqual([last]);
  await wave(1, last);
  expect(await listed()).toEqual([first]);
  await wave(1, first);
  expect(await listed()).toEqual([]);
  await wave(0);
  expect(await listed()).toEqual([last]);
});

test("a job seeker who waves away a post has answered its recruiter, until they look anew or for a post that they chose them for", async () => {
  const { recruiter, phoneOf, world, store, clock } = await twoPeople();
  const phone = "13903160041";
  const seeker = await phoneOf(phone, 1);
  const [jobUserId, recruiterUserId] = [accountOf({ world }, phone).id, recruiter.account.id];
  const posts = world.market.posts.where("belonger", recruiterUserId).filter(({ status }) => status === 1);
  const [first, second] = posts.map(({ id }) => id);
  for (const { id } of posts.slice(2)) world.market.posts.get(id)!.status = 0;
  store.commit();
  const look = () => recruiter.call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId, positionId: first });
  const collect = (status: number, positionId = first) =>
    recruiter.call("POST", "/alternately/collect/doCollect", { type: 1, status, jobUserId, positionId });
  await look();
  await collect(1);
  const wave = (positionId: number | null, status = 1) =>
    seeker.call("POST", "/alternately/inappropriate/doInappropriate", { type: 2, status, recruiterUserId, positionId });
  const listed = () =>
    Promise.all(
      ["look/getLookList", "collect/getCollectedToMeList"].map(async (path) => {
        const { list } = (await seeker.call("GET", `/alternately/${path}?pageSize=100`)).data.publishPostParam;
        return list.flatMap((post: { id: number; belonger: number }) =>
          post.belonger === recruiterUserId ? post.id : [],
        );
      }),
    );
  expect(await listed()).toEqual([[expect.anything()], [first]]);
  await wave(second!);
  expect(await listed()).toEqual([[], [first]]);
  await wave(first!);
  expect(await listed()).toEqual([[], []]);
  await wave(second!, 0);
  expect(await listed()).toEqual([[second], [second]]);
  await wave(first!);
  expect(await listed()).toEqual([[], []]);
  clock.advance(1);
  await look();
  expect(await listed()).toEqual([[second], []]);
  await wave(second!);
  expect(await listed()).toEqual([[], []]);
  const post = async () =>
    (await seeker.call("POST", "/post/publishPost/getPublishPost", { postId: first })).data.publishPostParam;
  expect((await post()).inappropriate).toBe(1);
  const back = { type: 3, status: 0, positionId: first }; // on the post's own page
  await seeker.call("POST", "/alternately/inappropriate/doInappropriate", back);
  expect([(await post()).inappropriate, await listed()]).toEqual([0, [[first], [first]]]);
  await wave(null, 0);
  expect(await listed()).toEqual([[expect.anything()], [first]]);
  await wave(null);
  expect(await listed()).toEqual([[], []]);
});

test("a crowd that looks at a post in one moment is counted whole, and who came last stands first", async () => {
  const { recruiter, post, ...back } = await twoPeople();
  const { visits, resumes, companies } = back.world.market;
  for (const [key] of visits.entries()) visits.delete(key);
  const all = resumes.look().map(({ userId }) => userId);
  const crowd = [
    ...knownTo(new Market(back), { company: companies.peek(post.companyId)!, recruiterId: post.belonger }, all),
  ].slice(0, 200);
  const now = back.clock.now();
  for (const [nth, userId] of crowd.entries()) {
    const at = now - Math.min(nth, 20);
    visits.set(`${userId}/post/${post.id}`, { userId, what: `post/${post.id}`, at });
  }
  const { data } = await recruiter.call("GET", "/alternately/look/getLookList?pageSize=20");
  const { list, total } = data.resumeNotesCO;
  expect([total, list.map(({ userId }: { userId: number }) => userId)]).toEqual([200, crowd.slice(0, 20)]);
});

test("a phrase that is added while another one goes is kept", async () => {
  const { recruiter } = await twoPeople();
  const add = (content: string) => recruiter.call("POST", "/chat/usualMsg/add", { content });
  const phrases = async () => (await recruiter.call("GET", "/chat/usualMsg/get")).data;
  await add("您好");
  const { usualMsgId } = (await phrases()).at(-1);
  await Promise.all([recruiter.call("POST", "/chat/usualMsg/remove", { usualMsgId }), add("再见")]);
  expect((await phrases()).at(-1)).toMatchObject({ content: "再见" });
});

test("no malformed request breaks an operation", async () => {
  const back = await twoPeople();
  const { chatSessionId } = (await back.text(back.seeker, "您好")).data;
  const keys =
    "id userId recruiterId jobSeekerId pageNum pageSize msgType talentMark postId searchContent talentName jobWantedStatus chatTime positionId channel content usualMsgId fileName url size type body ext from";
  const to = [back.recruiter.account.hxUname];
  const bodies = [null, [], 5, "text", ...oddBodies(keys, { chatSessionId, to })];
  for (const type of ["txt", "img", "audio", "custom"]) {
    const odd = oddBodies("msg url length filename size customEvent customExts");
    bodies.push(...odd.map((body) => ({ type, body, to })));
  }
  const tokens = [back.seeker.token, back.recruiter.token];
  await askOddly(back, chatRoutes(back).routes, bodies, tokens);
  const odd = { toString: 1 };
  const customExts = { callId: odd, requestId: odd, jobId: odd, resumeFileId: odd, address: odd };
  const events = Object.keys(chatKinds).map((customEvent) => ({
    type: "custom",
    body: { customEvent, customExts },
    to,
  }));
  await askOddly(back, [{ method: "POST", path: "/message/messageChatDetail" }], events, tokens);
});

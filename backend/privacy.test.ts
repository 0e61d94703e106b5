import { expect, test, vi } from "vitest";
import { Category } from "../src/shared/codes.ts";
import { addIdentity, openSession } from "./account/accounts.ts";
import { type Account, AccountStatus } from "./account/world.ts";
import { referenceRoutes } from "./reference/routes.ts";
import { accountOf, tryOut } from "./testing.ts";

type Back = ReturnType<typeof tryOut>;

/** Everything that somebody's id may be called. */
const ID_KEYS = "userId jobUserId jobSeekerId recruiterId recruiterUserId contacts respondent".split(" ");
/** Says something new each time, to whomever. */
const NEW = /^(GET .aliyun.upload.credential|GET .im.news|POST .activity.assistance.createAssistance) /;

const withQuery = (address: string, body: object) =>
  `${address}?${new URLSearchParams(Object.entries(body).map(([key, value]) => [key, String(value)]))}`;

/** What a recruiter hears who sends somebody's id and name to every operation. */
async function answersAbout(phone: string, prepare: (back: Back, one: Account) => void): Promise<string[]> {
  const back = tryOut();
  const [me, one] = [accountOf(back, "13803160002"), accountOf(back, phone)];
  const { id, hxUname: name } = one;
  const postId = back.world.market.posts.where("belonger", me.id)[0]!.id;
  prepare(back, one);
  back.store.commit();
  const own = me.hxUname;
  const inPath: Record<string, string> = { own, owner: own, name: own, peer: name, target: name };
  const about = {
    ...Object.fromEntries(ID_KEYS.map((key) => [key, id])),
    to: [name],
    channel: name,
    body: { msg: "您好" },
    postId,
    positionId: postId,
    status: 1,
  };
  const answers: string[] = [];
  for (const { method, path } of back.routes.filter(({ method }) => method !== "ALL"))
    for (const type of [1, "txt"]) {
      const address = path.replace(/:(\w+)({.*})?/g, (_, key) => inPath[key] ?? String(id));
      const body = { ...about, type };
      const sent = method === "GET" ? ([withQuery(address, body)] as const) : ([address, body] as const);
      const reply = await back.call(method, sent[0], sent[1], openSession(back, me.id, 2));
      answers.push(`${method} ${path} ${JSON.stringify(reply)}`);
    }
  return answers.filter((answer) => !NEW.test(answer));
}

/** Gives somebody a resume, and a past in which they missed an interview. */
function lookForWork({ world, clock }: Back, one: Account): void {
  addIdentity(one, 1);
  one.jobSeeker!.step = 0;
  const [[, resume]] = world.market.resumes.entries() as [[string, ReturnType<typeof world.market.resumes.get>]];
  world.market.resumes.set(one.id, { ...resume!, userId: one.id });
  const complaint = world.support.complaints.where("status", 0)[0]!;
  Object.assign(complaint, { respondentId: one.id, status: 1, typeId: Category.noShow, at: clock.now() });
}

test.for<[who: string, phone: string, isNot: typeof lookForWork, hides: typeof lookForWork]>([
  ["a colleague who looks for work is one who doesn't", "13803160003", () => {}, lookForWork],
  [
    "a job seeker who hides is nobody",
    "13903160021",
    ({ world }, { id }) => {
      world.account.accounts.delete(id);
      world.market.resumes.delete(id);
    },
    (back, one) => {
      lookForWork(back, one);
      one.jobSeeker!.privacy.homepageHideResume = 1;
    },
  ],
])("to every operation that a recruiter can ask, %s", async ([, phone, isNot, hides]) => {
  expect(await answersAbout(phone, hides)).toEqual(await answersAbout(phone, isNot));
});

test("whoever hides isn't found by counting: each number that a recruiter tries answers and costs as nobody's", async () => {
  const kinds: Record<string, (back: Back, one: Account) => void> = {
    nobody: ({ world }, { id }) => {
      world.account.accounts.delete(id);
      world.market.resumes.delete(id);
    },
    unlisted: (_, one) => void Object.assign(one.jobSeeker!.privacy, { hideResumeFromBoss: 1 }),
    closed: (_, one) => void Object.assign(one.jobSeeker!.privacy, { homepageHideResume: 1 }),
    banned: (_, one) => void Object.assign(one, { status: AccountStatus.banned }),
    recruiter: ({ world }, one) => {
      one.jobSeeker = null;
      world.market.resumes.delete(one.id);
    },
  };
  const answers: unknown[] = [];
  for (const prepare of Object.values(kinds)) {
    const back = tryOut();
    const { call } = await back.phoneOf("13803160002", 2);
    const [me, one] = [accountOf(back, "13803160002"), accountOf(back, "13903160021")];
    const { id: userId, hxUname } = one;
    const resumeId = back.world.market.resumes.peek(userId)!.id;
    prepare(back, one);
    back.store.commit();
    const read = (body: object) => call("POST", "/resume/resumeNotes/getResumeNotes", body);
    back.limits.talents.take(me.phone, 998);
    back.limits.resumes.take(me.phone, 299);
    answers.push([
      await call("GET", `/message/messageChatSession/isFirstChat?jobSeekerId=${userId}`),
      await call("POST", "/message/messageChatDetail", { to: [hxUname], type: "txt", body: { msg: "您好" } }),
      await read({ resumeId }),
      await read({ jobUserId: userId }),
      await read({ jobUserId: userId + 1_000_000 }),
      await read({ jobUserId: userId, positionId: 0 }),
      await read({ jobUserId: userId, positionId: 0 }),
    ]);
  }
  const nobody = { code: 500, data: null, msg: "该求职者不存在或已隐藏简历" };
  const dear = (what: string) => ({ code: 500, data: null, msg: expect.stringContaining(`${what}已达上限`) });
  const each = [...Array(4).fill(nobody), dear("浏览人才"), nobody, dear("查看新人才")];
  expect(answers).toEqual(Object.keys(kinds).map(() => each));
});

test.for<[turns: string, path: string, body: object]>([
  ["has looked at a post", "/post/publishPost/getPublishPost", {}],
  ["has collected a post", "/alternately/collect/doCollect", { type: 2, status: 1 }],
  ["has written", "/message/messageChatDetail", { type: "txt", body: { msg: "您好" } }],
])("who hides from searches stays open to the recruiter to whom they have turned: %s", async ([, path, body]) => {
  const back = tryOut();
  const [recruiter, other] = [await back.phoneOf("13803160002", 2), await back.phoneOf("13803160003", 2)];
  const [me, one] = [accountOf(back, "13803160002"), accountOf(back, "13903160021")];
  one.jobSeeker!.privacy.hideResumeFromBoss = 1;
  const positionId = back.world.market.posts.peekWhere("belonger", me.id)[0]!.id;
  const read = async ({ call }: typeof recruiter) => [
    (await call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: one.id, positionId })).code,
    (await call("GET", `/message/messageChatSession/isFirstChat?jobSeekerId=${one.id}`)).code,
  ];
  expect(await read(recruiter)).toEqual([500, 500]);
  const seeker = await back.phoneOf("13903160021", 1);
  const about = { postId: positionId, positionId, to: [me.hxUname], ...body };
  expect(await seeker.call("POST", path, about)).toMatchObject({ code: 200 });
  expect([await read(recruiter), await read(other)]).toEqual([
    [200, 200],
    [500, 500],
  ]);
});

const HIDE = "/user/jobSeekerPersonalSettings/set";
test.for<[from: string, way: (status: 0 | 1, corporationId: string) => [path: string, body: object]]>([
  ["everybody", (status) => [`${HIDE}HomepageHideResume`, { status }]],
  ["its company", (shieldStatus, corporationIds) => ["/system/shieldCorporation", { corporationIds, shieldStatus }]],
])("a post that somebody collects while they hide from %s tells its recruiter nothing, also later", async ([, way]) => {
  const back = tryOut();
  const [recruiter, seeker] = [await back.phoneOf("13803160002", 2), await back.phoneOf("13903160021", 1)];
  const [me, { id }] = [accountOf(back, "13803160002"), accountOf(back, "13903160021")];
  const { posts } = back.world.market;
  const { id: positionId } = posts.peekWhere("belonger", me.id)[0]!;
  const hide = (status: 0 | 1) => seeker.call("POST", ...way(status, me.recruiter!.corporationId!));
  const leaveSearches = () => seeker.call("POST", `${HIDE}HideResumeToBoss`, { status: 1 });
  const collect = (status: 0 | 1) =>
    seeker.call("POST", "/alternately/collect/doCollect", { type: 2, status, positionId });
  const before = posts.peek(positionId)!.interested;
  /** Whether the recruiter finds them among those who took an interest, and in the post's figure, and reads their resume. */
  const isSeen = async () => {
    const { data } = await recruiter.call("GET", "/alternately/collect/getCollectedToMeList?pageSize=1000");
    return [
      data.resumeNotesCO.list.some(({ userId }: { userId: number }) => userId === id),
      posts.peek(positionId)!.interested > before,
      (await recruiter.call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: id, positionId })).code === 200,
    ];
  };
  const after = async (step: Promise<unknown>) => {
    expect(await step).toMatchObject({ code: 200 });
    return isSeen();
  };
  await hide(1);
  expect(await after(collect(1))).toEqual([false, false, false]);
  expect(await after(hide(0))).toEqual([false, false, true]);
  expect(await after(leaveSearches())).toEqual([false, false, false]);
  expect(await after(collect(0))).toEqual([false, false, false]);
  expect(await after(collect(1))).toEqual([true, true, true]); // now they turn to the recruiter
  expect(await after(hide(1))).toEqual([false, true, false]); // the figure names nobody
  expect(await after(hide(0))).toEqual([true, true, true]);
});

test("phones hear of a changed resume where it may be read, or could be until now", async () => {
  const back = tryOut();
  const { call } = await back.phoneOf("13903160021", 1);
  const { hxUname: name } = accountOf(back, "13903160021");
  const { id, hxUname, recruiter } = accountOf(back, "13803160001");
  back.im.online.set(hxUname, id);
  const pushed = vi.spyOn(back.im, "pushChats");
  const hears = async (path: string, body: object) => {
    pushed.mockClear();
    expect(await call("POST", path, body)).toMatchObject({ code: 200 });
    return pushed.mock.calls.some(([to, said]) => to === hxUname && said?.changed === name);
  };
  const write = (personalStrength: string) => hears("/resume/resumeNotes/save", { personalStrength });
  const shield = (shieldStatus: 0 | 1) =>
    hears("/system/shieldCorporation", { corporationIds: recruiter!.corporationId, shieldStatus });
  expect([await write("做事细心"), await shield(1), await write("做事认真"), await shield(0)]).toEqual([
    true,
    true,
    false,
    true,
  ]);
});

/** What strangers may ask, besides the dictionaries: how to sign in, and what is on everybody's screen. */
const PUBLIC = [
  "GET /platform/config/app/config",
  "POST /login/phone",
  "POST /login/checkcode",
  "POST /login/logout", // by the login that it ends
  "POST /login/wx",
  "POST /login/apple/login",
  "POST /login/bindphone",
  "POST /login/apple/bindPhone",
  "GET /sms/bind",
  "POST /company/colleague/invite/open", // tells whose number was invited, to whoever has the link
  "POST /pay/notify", // by a ticket
  "GET /system/customerServiceHelpType/info",
  "GET /system/violation/notice",
  "GET /company/welfare/groupdict",
  "GET /system/dictionary/getHotPost",
  // Companies, and charts of what they offer.
  "GET /company/simplelist",
  "GET /company/businessInfo",
  "GET /post/publishPost/manager/postTypeList",
  "GET /company/census/post/chart/count/:id",
  "GET /company/census/post/chart/percentage",
  "GET /company/census/post/chart/salary/:id",
  "GET /company/census/post/chart/salary/percentage",
  "GET /atlas/salary/top",
  "GET /atlas/post/chain",
  "GET /atlas/street/hot",
  "GET /atlas/street/companys",
];

test("whoever isn't signed in has no answer but from what is public", async () => {
  const back = tryOut();
  const { corporationId } = accountOf(back, "13803160001").recruiter!;
  const body = { step: 1, inviteId: "1", month: "2026-01" };
  const open: string[] = [];
  for (const { method, path } of back.routes.filter(({ method }) => method !== "ALL")) {
    const address = withQuery(path.replace(/:\w+({.*})?/g, corporationId!), body);
    const { code } = await back.call(method, address, method === "GET" ? undefined : body);
    if (code !== 401) open.push(`${method} ${path}`);
  }
  const dictionaries = referenceRoutes().routes.map(({ method, path }) => `${method} ${path}`);
  expect(open.filter((route) => !dictionaries.includes(route)).sort()).toEqual([...PUBLIC].sort());
});

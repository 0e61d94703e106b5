/*
 * Checks the recruiting figures by letting people open posts, write, exchange phone numbers and
 * agree on interviews through the backend's own requests, and then reading the statistics as the
 * app does. Most of the tests start from `company`, which has no counts yet and a clock that
 * stands still until `goTo` moves it, so the expected figures can be written out exactly. Others
 * use the sample data as it comes, to compare lists and sums with the counts. What a test does
 * before `goTo` belongs to the earlier day, so the order of its steps matters.
 */
import dayjs from "dayjs";
import { expect, test } from "vitest";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import { places } from "../reference/places.ts";
import { Members } from "../team/members.ts";
import { accountOf, askOddly, newBackend, oddBodies, tryOut } from "../testing.ts";
import { countsOf } from "./counts.ts";
import { DailyCounts } from "./daily_counts.ts";
import { statisticRoutes } from "./routes.ts";
import type { Figure } from "./world.ts";

const DATA = "/system/recruitmentStatistics/recruitmentData";
/**
 * The first two are of one company. The third manages another, and so gets figures without naming
 * a recruiter, but not those of the first company.
 */
const [ADMINISTRATOR, COLLEAGUE, ELSEWHERE] = ["13803160001", "13803160002", "13803160004"];

/** A company without a past, on the Monday with which the last week of 2024 begins; all move on with its clock. */
async function company() {
  let now = dayjs("2024-12-30T10:00").valueOf();
  // The clock reads the variable at each call, so that `goTo` can move the time of a backend that
  // is already running.
  const back = tryOut(newBackend({ now: () => now }));
  const { days } = back.world.statistics;
  const { posts } = back.world.market;
  // The sample data brings counts of its own; left in, they would be added to what a test expects.
  for (const [key] of days.entries()) days.delete(key);
  const person = async (phone: string, dignity: 1 | 2) => {
    const { call } = await back.phoneOf(phone, dignity);
    const { id, hxUname, jobSeeker } = accountOf(back, phone);
    if (jobSeeker) jobSeeker.step = 0; // a newcomer says nothing
    // Without a post, 0 is sent, so such a message names none.
    const say = (to: { hxUname: string }, type: string, body: object, publishPostId = 0) =>
      call("POST", "/message/messageChatDetail", { type, body, to: [to.hxUname], ext: { publishPostId } });
    return {
      id,
      hxUname,
      call,
      write: (to: { hxUname: string }, about?: number) => say(to, "txt", { msg: "您好" }, about),
      event: (to: { hxUname: string }, customEvent: string, customExts = {}) =>
        say(to, "custom", { customEvent, customExts }),
      open: (postId: number) => call("POST", "/post/publishPost/getPublishPost", { postId }),
      read: (jobUserId: number, positionId: number) =>
        call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId, positionId }),
      /** What isn't zero, in the answer's records. */
      see: async (path: string): Promise<unknown> => {
        // A refusal comes back as its bare code. Otherwise there is one object for each record, in
        // the answer's order: the days of a range, or the current period and then the previous
        // one. With zeros and `dateStr` dropped, `{}` stands for a record in which nothing was
        // counted.
        const { code, data } = await call("GET", path);
        if (code !== 200) return code;
        const shown = (figures: Record<string, unknown>) =>
          Object.fromEntries(Object.entries(figures).filter(([name, value]) => name !== "dateStr" && value !== 0));
        if (Array.isArray(data)) return data.map(shown);
        return Object.values(data as Record<string, Record<string, unknown>>).map(shown);
      },
    };
  };
  const recruiter = await person(COLLEAGUE, 2);
  const [first, second] = posts.where("belonger", recruiter.id).map(({ id }) => id);
  return {
    ...back,
    person,
    recruiter,
    posts: [first!, second!] as const,
    goTo: (time: string) => {
      now = dayjs(time).valueOf();
    },
  };
}

test("figures are the people of the events, over a day, a week and a turn of the year", async () => {
  const back = await company();
  const { person, recruiter, posts, goTo } = back;
  const [post, other] = posts;
  const talent = await person("13800000001", 1);
  const guest = await person("13800000002", 1);

  // Monday: one talent opens two posts, one of them twice, and is greeted; another one writes of their own accord.
  for (const id of [post, post, other]) await talent.open(id);
  await guest.open(post);
  await recruiter.write(talent, post);
  await recruiter.write(talent);
  await talent.event(recruiter, "exchange_phone_initiator");
  await recruiter.event(talent, "exchange_phone_agree");
  await guest.write(recruiter, other);
  // Figures count people, not events. The talent's three openings and the guest's one make
  // `lookToMe` 2, and the recruiter's two messages to the talent make `dzhFromMe` 1. The guest,
  // who wrote first, is the 1 in `dzhToMe`. The phone numbers count once, after the request and
  // the consent to it.
  const monday = { lookToMe: 2, dzhFromMe: 1, dzhToMe: 1, gtFromMe: 1, exchangePhone: 1 };
  expect(await recruiter.see(`${DATA}?type=1&key=2024-12-30`)).toEqual([monday, {}]);
  // For the second post there remain the talent's one opening and the guest's message. The guest
  // never opened that post, so the two ones are different people.
  expect(await recruiter.see(`${DATA}?type=1&key=2024-12-30&positionId=${other}`)).toEqual([
    { lookToMe: 1, dzhToMe: 1 },
    {},
  ]);

  // New Year's Day: an invitation, and the yes to it.
  goTo("2025-01-01T09:00");
  const { id: contactId } = back.world.interviews.contacts.get(recruiter.id)![0]!;
  Object.assign(back.world.market.posts.get(post)!, { redPacket: 0 });
  const terms = { jobId: post, contactId, interviewTime: dayjs("2025-01-03T10:00").valueOf() };
  const place = { workPlaceName: places[0]!.address, workPlaceLat: "39.9", workPlaceLng: "116.8" };
  await recruiter.event(talent, "interview_initiator", { ...terms, ...place });
  // The answer has to name the interview that the invitation has just created, so this can be
  // looked up only after the recruiter's event.
  const { id: interviewRecordId } = back.world.interviews.interviews.where("jobSeekerId", talent.id)[0]!;
  await talent.event(recruiter, "interview_agree", { interviewRecordId });
  const newYear = { interviewInvitation: 1, interviewAgree: 1 };
  const week = { ...monday, ...newYear };
  expect(await recruiter.see(`${DATA}?type=1&key=2025-01-01`)).toEqual([newYear, {}]);
  // Its days end with today, although the week goes on.
  expect(await recruiter.see(`${DATA}?type=2&key=2024-12-30%232025-01-05`)).toEqual([monday, {}, newYear]);

  // Quarters have a `#` in their key, hence the encoding. The recruiter is named because this
  // route otherwise asks for the whole company, which a colleague may not see.
  const byType = (type: number, key: string) =>
    recruiter.see(`${DATA}ByType?type=${type}&key=${encodeURIComponent(key)}&userId=${recruiter.id}`);
  // Today is Wednesday, 1 January 2025. Its week goes back (3 + 6) % 7 = 2 days to Monday, 30
  // December, and so takes in both days with events, while month, quarter and year part them. For
  // "2024#4", 4 * 3 - 3 = 9 months after January lead to 1 October, and the quarter before it is
  // empty.
  for (const [type, key, current, previous] of [
    [1, "2024-12-31", {}, monday],
    [2, "2025-01-01", week, {}],
    [2, "2025-01-05", week, {}], // a phone whose clock is ahead
    [3, "2025-01", newYear, monday],
    [4, "2025#1", newYear, monday],
    [4, "2024#4", monday, {}],
    [5, "2025", newYear, monday],
  ] as const)
    expect(await byType(type, key), `${type} ${key}`).toEqual([current, previous]);
  // On the next Monday a new week begins, and the one with the events becomes the previous one as
  // a whole.
  goTo("2025-01-06T09:00");
  expect(await byType(2, "2025-01-06")).toEqual([{}, week]);

  // Whoever goes leaves the numbers behind, and nothing else.
  const scope = {
    companyId: back.world.market.posts.get(post)!.companyId,
    recruiterId: recruiter.id,
    positionId: post,
  };
  const dailyCounts = new DailyCounts(back.world);
  // The set leaves each person once, as the question is who is still known by name and not how
  // often they looked.
  const lookers = () => [
    ...new Set(dailyCounts.seen("lookToMe", scope, dayjs("2024-12-30").valueOf()).map(({ id }) => id)),
  ];
  expect(lookers()).toEqual([talent.id, guest.id]);
  // The last argument is the moment from which on people are wanted; nobody looked after Monday.
  expect(dailyCounts.seen("lookToMe", scope, dayjs("2024-12-31").valueOf())).toEqual([]);
  await cancelAccount(back, accountOf(back, "13800000001"));
  // Only the guest can still be named, yet the week's `lookToMe` is still 2: the count outlives
  // the person.
  expect([lookers(), await byType(2, "2025-01-05")]).toEqual([[guest.id], [week, {}]]);
});

test("a talent is looked at once a day, for whichever post, and a recruiter sees their own figures only", async () => {
  const { person, recruiter, posts, world } = await company();
  const { userId } = world.market.resumes.look().at(-1)!;
  // The resume is opened for the first post, for the second and for none. That is one person in
  // all, and also one for the second post alone, so the figures of single posts don't add up to
  // the total.
  for (const id of [...posts, 0]) await recruiter.read(userId, id);
  const administrator = await person(ADMINISTRATOR, 2);
  const stranger = await person(ELSEWHERE, 2);
  const seeker = await person("13800000001", 1);
  const looked = [{ lookFromMe: 1 }, {}];
  const nothing = [{}, {}];
  const day = `${DATA}ByType?type=1&key=2024-12-30`;
  // Numbers are the codes of refusals: 403 for a post of another company, 500 for the others. An
  // empty `userId` asks for the whole company, which the administrator may see and the recruiter
  // may not. An empty or negative `positionId` means all posts.
  for (const [who, query, seen] of [
    [recruiter, `&userId=${recruiter.id}`, looked],
    [recruiter, `&userId=${recruiter.id}&positionId=${posts[1]}`, looked],
    [recruiter, "&userId=&positionId=", 500],
    [recruiter, `&userId=${administrator.id}`, 500],
    [administrator, "&userId=&positionId=", looked],
    [administrator, `&userId=${recruiter.id}&positionId=-1`, looked],
    [administrator, `&userId=${administrator.id}`, nothing],
    [administrator, `&userId=${stranger.id}`, 500],
    [stranger, "", nothing],
    [stranger, `&positionId=${posts[0]}`, 403],
    [seeker, "", 500],
  ] as const)
    expect(await who.see(day + query), query).toEqual(seen);

  // The posts by which they can be sifted.
  const postsFor = async (who: typeof recruiter, userId: number) => {
    const { data } = await who.call("GET", `/post/publishPost/getListByUserIdSort?userId=${userId}`);
    return data?.map(({ id }: { id: number }) => id);
  };
  const [own, theirs] = [await postsFor(administrator, administrator.id), await postsFor(administrator, recruiter.id)];
  expect(theirs).toContain(posts[0]);
  expect(own).not.toContain(posts[0]);
  // The company's list may hold posts of further colleagues, so it only has to contain these two
  // people's.
  expect(await postsFor(administrator, 0)).toEqual(expect.arrayContaining([...own, ...theirs]));
  // A refusal carries no list, which is why `postsFor` allows for missing data.
  expect(await postsFor(recruiter, 0)).toBeUndefined();
});

test("a company keeps the figures of a recruiter who has left, and what they do from then on counts elsewhere", async () => {
  const back = await company();
  const { person, recruiter, posts } = back;
  const talent = await person("13800000001", 1);
  const administrator = await person(ADMINISTRATOR, 2);
  const elsewhere = await person(ELSEWHERE, 2);
  // This is written before the move and has to stay with the old company.
  await recruiter.write(talent, posts[0]);

  const place = () => ({ relationId: accountOf(back, COLLEAGUE).recruiter!.relationId });
  await administrator.call("PUT", "/company/colleague/changePost", place());
  const next = back.world.market.companies.get(accountOf(back, ELSEWHERE).recruiter!.corporationId!)!;
  // Joins the other company directly, without the requests by which the app would do it. From here
  // on the recruiter's scope is the new company.
  new Members(back).join(accountOf(back, COLLEAGUE), next, 1);
  accountOf(back, COLLEAGUE).recruiter!.step = Step.home;
  // The chat is the one begun before the move, but what happens in it now is counted for the new
  // company. The greeting isn't counted there a second time.
  await talent.event(recruiter, "exchange_phone_initiator");
  await recruiter.event(talent, "exchange_phone_agree");

  const day = `${DATA}ByType?type=1&key=2024-12-30`;
  expect([await administrator.see(day), await elsewhere.see(day)]).toEqual([
    [{ dzhFromMe: 1, gtFromMe: 1 }, {}],
    [{ exchangePhone: 1 }, {}],
  ]);
  // The recruiter's own view follows the present company, so the message written before the move
  // is missing from it.
  expect(await recruiter.see(`${DATA}?type=1&key=2024-12-30`)).toEqual([{ exchangePhone: 1 }, {}]);
});

test("a talent is looked at for a post once their resume is opened, not only their chat", async () => {
  const { person, recruiter, posts, world } = await company();
  const { userId } = world.market.resumes.look().at(-1)!;
  // Signs in as the owner of that very resume, so that the chat and the opened resume concern one
  // person.
  const talent = await person(world.account.accounts.get(userId)!.phone, 1);
  await talent.write(recruiter, posts[1]);
  const open = (more = {}) =>
    recruiter.call("POST", "/resume/resumeNotes/getResumeNotes", { jobUserId: userId, ...more });
  const figures = () => recruiter.see(`${DATA}?type=1&key=2024-12-30&positionId=${posts[1]}`);
  // Opened without a post, the resume doesn't count for the second one, although the chat with its
  // owner is about it. Once the request names the post, `lookFromMe` appears beside the unchanged
  // `dzhToMe`.
  await open();
  expect(await figures()).toEqual([{ dzhToMe: 1 }, {}]);
  await open({ positionId: posts[1] });
  expect(await figures()).toEqual([{ lookFromMe: 1, dzhToMe: 1 }, {}]);
});

test("the lists of a recruiter show the people who are counted", async () => {
  const back = tryOut();
  const { call } = await back.phoneOf(ADMINISTRATOR, 2);
  const { id: recruiterId, recruiter } = accountOf(back, ADMINISTRATOR);
  const scope = { companyId: Number(recruiter!.corporationId), recruiterId, positionId: 0 };
  // From the moment 0 on, thus everybody ever counted. Several figures are merged into one set, as
  // a person may be in more than one of them.
  const counted = (...figures: Figure[]) =>
    new Set(figures.flatMap((figure) => new DailyCounts(back.world).seen(figure, scope, 0).map(({ id }) => id)));
  const users = (rows: { userId: number }[]) => rows.map(({ userId }) => userId);

  const looked = (await call("GET", "/alternately/look/getLookList?pageSize=100")).data.resumeNotesCO.list;
  const talked = (await call("POST", "/message/messageChatSession/talentList", { pageSize: 100 })).data.records;
  // Two empty lists would agree with anything, so there must be enough rows for the comparison to
  // mean something.
  expect([looked.length, talked.length].every((count) => count > 20)).toBe(true);
  const lookers = counted("lookToMe");
  // This goes one way only: whoever is listed must be counted, but the list may show fewer. The
  // chats below have to match exactly.
  expect(users(looked).filter((id) => !lookers.has(id))).toEqual([]);
  expect(new Set(users(talked))).toEqual(counted("dzhFromMe", "dzhToMe"));
});

test("a company counts who has come and who stays away", async () => {
  const back = await company();
  const { recruiter, world, person, goTo } = back;
  const ids = async (path: string) => {
    const { data } = await recruiter.call("GET", path);
    return (data as { userId: number }[]).map(({ userId }) => userId);
  };
  const colleagues = world.account.accounts.where(
    "recruiter.corporationId",
    accountOf(back, COLLEAGUE).recruiter!.corporationId!,
  );
  // The first and the third colleague; the one between them is passed over.
  const [administrator, , third] = colleagues;
  const enter = (one: typeof third, day: string) => {
    one!.recruiter!.enteredAt = dayjs(day).valueOf();
  };
  enter(administrator, "2023-12-01");
  enter(accountOf(back, COLLEAGUE), "2024-01-31");
  enter(third, "2024-12-01");
  // A month means its latest occurrence. On 30 December 2024 that is this very December, which
  // leaves out the entry of December 2023, and for January it is January 2024.
  expect([await ids("/company/enterList?month=12"), await ids("/company/enterList?month=1")]).toEqual([
    [third!.id],
    [recruiter.id],
  ]);
  // These two sign in on 30 December and not again. By 3 February that is 35 days ago, so both
  // count as staying away, while the recruiter is present by asking.
  await person(ADMINISTRATOR, 2);
  await person("13803160003", 2);
  const members = new Members(back);
  members.disable(accountOf(back, "13803160003"), accountOf(back, ADMINISTRATOR));
  members.allowAgain(accountOf(back, "13803160003")); // which is no visit
  enter(accountOf(back, ADMINISTRATOR), "2024-02-20"); // a February that no list shows any more
  goTo("2025-02-03T10:00");
  const { data: census } = await recruiter.call("GET", "/company/census");
  // The one entry is that of 1 December. Those of January and February 2024 are more than a year's
  // lists back, as both months have since begun anew.
  expect([census, await ids("/company/noLoginList")]).toEqual([
    { enter: 1, nologin: 2, prop: 0 },
    [administrator!.id, third!.id],
  ]);
  // This January has begun: last year's is past.
  expect(await ids("/company/enterList?month=1")).toEqual([]);
});

test("a company's figures are the sums of its recruiters'", () => {
  const backend = newBackend();
  const today = dayjs();
  const period = { from: today.subtract(1, "year").format("YYYY-MM-DD"), to: today.format("YYYY-MM-DD") };
  const companyId = Number(accountOf(backend, ADMINISTRATOR).recruiter!.corporationId);
  const figuresOf = (recruiterId: number) =>
    Object.values(countsOf(backend, { companyId, recruiterId, positionId: 0 }, period));
  const sums = figuresOf(0);
  // These are the present members. A recruiter who has left would leave figures in the company's
  // total that no member accounts for, so the sums agree only while nobody counted has gone.
  const people = new Members(backend).of(companyId).map(({ id }) => figuresOf(id));
  // Compared by position, which works because `countsOf` gives its figures in the same order for
  // each scope.
  expect(sums).toEqual(sums.map((_, nth) => people.reduce((sum, figures) => sum + figures[nth]!, 0)));
  // Each figure must occur in the sample data, or its sum would be checked with nothing but zeros.
  expect(Math.min(...sums)).toBeGreaterThan(0);
});

test("odd requests are answered", async () => {
  const back = tryOut();
  const tokens = [await back.signIn(ADMINISTRATOR, 2), ""];
  const keys = "type key month userId positionId";
  // The second set keeps a valid type and range, so that odd ids are tried with a key that
  // `daysOf` accepts.
  const bodies = [...oddBodies(keys), ...oddBodies("userId positionId", { type: 2, key: "2024-01-01#2024-01-02" })];
  // "2024-99" has the form of a month and passes the pattern, though there is no such month; it
  // must still get an answer.
  await askOddly(back, statisticRoutes(back).routes, [...bodies, { type: 3, key: "2024-99" }], tokens);
});

/*
 * Serves a job seeker's own resume for editing and reading, and lets recruiters read other
 * people's. Every edit runs through `amend`, which fetches the resume by `ownResume`, lets a
 * callback change it in place and compares it with what it said before, so that saving the same
 * thing twice has no effect on lists. The functions at the end turn input into checked fields and
 * refuse what is wrong. Reading goes through `resumeOut`, which leaves out or replaces what is
 * meant for the owner alone. A recruiter's reading is first counted against a limit, then refused
 * or answered.
 */
import { Category, Dignity, JobSeekerStep } from "../../src/shared/codes.ts";
import { completeStep } from "../account/accounts.ts";
import { plainLine } from "../account/names.ts";
import { updatePerson } from "../account/profile.ts";
import type { Account, Flag } from "../account/world.ts";
import { DAY, day, times } from "../clock.ts";
import { Api, type Sent } from "../contract.ts";
import { Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own, ownOnly, refuse } from "../kit.ts";
import { isReached } from "../props/reached.ts";
import { countedAs } from "../rate_limits.ts";
import { areaOf } from "../reference/areas.ts";
import { knows } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { postOf } from "../reference/occupations.ts";
import type { DeepReadonly } from "../store/table.ts";
import { comparedName } from "./company_names.ts";
import { employersIn } from "./employers.ts";
import { companiesBeginning, hiddenFrom, mayKnow, NO_SUCH_SEEKER, shownTo } from "./hiding.ts";
import { Market } from "./market.ts";
import { highestEducation, nearestFirst, plansShown } from "./plans.ts";
import { resumeScore } from "./score.ts";
import { inShort, UNTOLD } from "./texts.ts";
import type { EducationEntry, Entry, ProjectEntry, Resume, WorkEntry } from "./world.ts";

const MOST_EXPECTATIONS = 3;
const MOST_ENTRIES = 20;
/**
 * Caps only the companies that may be meant. Those that a job really hides its owner from are
 * listed in full.
 */
const MOST_SIMILAR = 20;

// Not by a spread: with more fields behind it, each row of a list would take twenty times as long.
export const entryOut = <T extends Entry>(resume: DeepReadonly<Resume>, one: T) =>
  Object.assign({}, one, times(one), { resumeId: resume.id, createBy: resume.userId, updateBy: resume.userId });

/** Others don't see from which companies a job hides its owner. */
const ASIDE = { shieldCorporation: 0, shieldCorporationId: null, otherCorporationIds: null };

/**
 * Order matters: the first ASIDE fills in the three fields where an entry lacks them, and the last
 * one overwrites them for everybody but the owner. `Object.assign` skips the null. As `isOwn` is
 * false by default, a call that leaves it out hides them.
 */
const workOut = (resume: DeepReadonly<Resume>, one: WorkEntry, isOwn = false) =>
  Object.assign({}, ASIDE, one, times(one), { resumeId: resume.id, userId: resume.userId }, isOwn ? null : ASIDE);

/** A job as a row tells it. */
export const workRow = (resume: DeepReadonly<Resume>, one: WorkEntry) => Object.assign(workOut(resume, one), UNTOLD);

export function resumeRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();

  /** The caller's resume, created when it is first needed. */
  const ownResume = ({ account, dignity }: Caller): Resume => {
    // The table's key is the account's id, not the resume's. Whoever has only a resume's id must
    // search with `where`, as getResumeNotes does.
    const known = market.data.resumes.get(account.id);
    if (known) return known;
    // Only creating a resume needs the job seeker's role; one that exists was returned above
    // whatever the role. `refuse` doesn't return, so `account.jobSeeker` is known to be there
    // below.
    if (dignity !== Dignity.jobSeeker || !account.jobSeeker) refuse("请先切换到求职者身份");
    const resume: Resume = {
      id: backend.nextId(),
      userId: account.id,
      personalStrength: null,
      certificate: null,
      expectations: [],
      works: [],
      projects: [],
      educations: [],
      createTime: market.now,
      updateTime: market.now,
    };
    // The account names its resume too, so both sides of the link are set together.
    account.jobSeeker.resumeId = resume.id;
    return market.data.resumes.set(account.id, resume);
  };

  /** Changes the caller's resume. If something is new it moves to the front of recruiters' lists, at most once a day. */
  const amend = (me: Caller, change: (resume: Resume) => void) => {
    // Comes before the comparison starts: an empty resume created here is part of `before` and
    // doesn't count as a change by itself.
    const resume = ownResume(me);
    // Has to be text, not a reference, since `change` works in place. "" and null compare as
    // equal, so clearing a field that was null is no change, and neither is a new `updateTime`, be
    // it of the resume or of an entry.
    const before = said(me.account, resume);
    // Also taken before the change: afterwards it could no longer be told to whom the old resume
    // was shown.
    const wasShownTo = shownTo(market, resume.userId);
    change(resume);
    if (said(me.account, resume) === before) return;
    // With a resume moved on Monday at 10:00, an edit at 15:00 keeps that time, and so does one on
    // Tuesday at 9:00; the next one from Tuesday 10:00 on moves it. The push below happens in each
    // of these cases.
    if (backend.clock.age(resume.updateTime) >= DAY) resume.updateTime = market.now;
    market.pushToRecruiters(resume.userId, wasShownTo);
  };

  /** `positionId` is the recruiter's post for which they read it; 0 is none. */
  const resumeOut = (resume: DeepReadonly<Resume>, account: Account, reader: Caller, positionId = 0) => {
    const isOwn = reader.account.id === account.id;
    const { collected } = market.marks(reader.account.id);
    // The owner gets the plans as they are stored, everybody else what `plansShown` lets through.
    // Read `expectations` and `status` from here, not from the resume, or others would see the
    // unfiltered ones.
    const { expectations, status } = isOwn
      ? { expectations: resume.expectations, status: account.jobSeeker?.jobWantedStatus ?? null }
      : plansShown(account, resume);
    return {
      activation: market.presence(account, account.jobSeeker?.privacy.hideActivityFromBoss === 1).activation,
      hxUserName: account.hxUname,
      avatar: account.jobSeeker?.avatar ?? null,
      birthday: account.birthday,
      certificate: resume.certificate,
      collected: own(collected.talents, account.id) ? 1 : 0,
      createBy: account.id,
      educationExperienceList: resume.educations.map((one) => entryOut(resume, one)),
      id: resume.id,
      inappropriate: market.isUnsuitable(reader.account.id, account.id, positionId) ? 1 : 0,
      isFirstChat: !isReached(backend, reader.account.id, account.id),
      jobExpectationList: nearestFirst(expectations, market.data.posts.get(positionId)?.category ?? 0).map((one) =>
        entryOut(resume, one),
      ),
      jobWantedStatus: status,
      maxBackground: highestEducation(resume),
      nickName: account.nickName,
      personalStrength: resume.personalStrength,
      projectExperienceList: resume.projects.map((one) => entryOut(resume, one)),
      sex: account.sex,
      startWorkDate: account.startWorkDate,
      updateBy: account.id,
      userId: account.id,
      // Contacts are exchanged in the chat only.
      wechat: isOwn ? account.wechat : null,
      workExperienceList: resume.works.map((one) => workOut(resume, one, isOwn)),
      ...times(resume),
    };
  };

  // The caller's own resume, or with an id another one, for recruiters who may see it.
  api.post("/resume/resumeNotes/getResumeNotes", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const resumeId = input.int("resumeId", 0);
    // `byResume` is undefined if no resume has this id.
    const [byResume] = market.data.resumes.where("id", resumeId);
    // The number as it was sent, whichever of the two it is; 0 if neither came.
    const asked = input.int("jobUserId", 0) || resumeId;
    // `jobUserId` wins over `resumeId`, and without both the caller means their own. An unknown
    // `resumeId` of 70 gives user 0, not the caller, so it goes on to be counted and refused
    // below.
    const userId = input.int("jobUserId", 0) || (asked ? (byResume?.userId ?? 0) : me.account.id);
    if (userId === me.account.id) return ok(resumeOut(ownResume(me), me.account, me));
    const reader = market.readerOf(me);
    const account = market.account(userId);
    const resume = market.resume(userId);
    const isKnown = account && resume && mayKnow(market, reader, userId);
    // Whoever tries numbers pays for each, be it somebody's or not.
    const isFree = isKnown && isOpenTo(me, userId);
    // `has` tells a missing `positionId` from one that was sent, which `int` with a default
    // couldn't.
    const isBrief = !input.has("positionId");
    // Brief readings are counted among `talents`, full ones among `resumes`. `asked` is passed on
    // rather than `userId`, because the unknown resumes 70 and 71 would both be user 0 and look
    // like one person.
    if (!isFree && isBrief) backend.limits.talents.takeEach(countedAs(me.account), [asked]);
    else if (!isFree) backend.limits.resumes.take(countedAs(me.account));
    // Stays below the counting, or wrong numbers would cost nothing. The message is the same for
    // somebody who doesn't exist and somebody hidden from this reader. From here on TypeScript
    // knows that `account` and `resume` are there.
    if (!isKnown) refuse(NO_SUCH_SEEKER);
    // A chat asks without `positionId`: that is no visit, and tells no more than a list.
    if (isBrief) {
      market.follow(me.account.id, "talent", userId);
      // The later keys win: the shortened texts and the empty lists replace what `resumeOut` put
      // in.
      return ok({
        ...resumeOut(resume, account, me),
        ...inShort(resume),
        workExperienceList: resume.works.map((one) => workRow(resume, one)),
        projectExperienceList: [],
        educationExperienceList: [],
      });
    }
    const positionId = input.int("positionId");
    // Noted only once the limit and the refusal are passed, so a reading that failed leaves no
    // visit.
    market.visit(me.account.id, "talent", userId, undefined, positionId);
    return ok(resumeOut(resume, account, me, positionId));
  });

  /** Recruiters go on with people they know, however many others they have looked at: whom they have seen, talked with or collected. */
  const isOpenTo = ({ account }: Caller, userId: number): boolean => {
    // Somebody collected 23 hours ago isn't open on that ground yet, after 24 hours they are. A
    // visit or a contact has no such wait here.
    const mark = own(market.marks(account.id).collected.talents, userId);
    const isCollected = mark !== undefined && backend.clock.age(mark.at) >= DAY; // else a program would collect all first
    return isCollected || market.knowsOfVisit(account.id, "talent", userId) || isReached(backend, account.id, userId);
  };

  api.get("/resume/resumeNotes/resumeSocre", (c) => {
    const { account } = caller(backend, c);
    return ok(resumeScore(market.backend.world, account));
  });

  api.post("/resume/resumeNotes/save", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    // The resume that changes is the caller's in any case, as `amend` goes by `me`. A `userId`
    // that was sent is only checked.
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    amend(me, (resume) => {
      // Belongs inside `amend`: `said` covers the account as well, so a change to the person alone
      // also reaches the recruiters.
      updatePerson(backend, me, input);
      // "" clears a field, null leaves it.
      if (isSent(input, "personalStrength")) resume.personalStrength = input.lines("personalStrength", "", 2000);
      if (isSent(input, "certificate")) resume.certificate = input.text("certificate", "", 1000);
    });
    return ok();
  });

  api.get("/resume/jobExpectation/getJobExpectationList", (c) => {
    const me = caller(backend, c);
    // Not `ownResume`: looking at the list creates nothing, and who has no resume yet gets an
    // empty one.
    const resume = market.resume(me.account.id);
    return ok(resume?.expectations.map((one) => entryOut(resume, one)) ?? []);
  });

  api.post("/resume/jobExpectation/add", async (c) => {
    const me = caller(backend, c);
    // Read before `amend`, so that a wish that is refused doesn't create a resume.
    const wish = readExpectation(await read(c));
    // Drawn out here because the answer needs it too.
    const id = backend.nextId();
    amend(me, ({ expectations }) => {
      // Checked before the push: with three there, the fourth is refused and the list stays as it
      // is.
      if (expectations.length >= MOST_EXPECTATIONS) refuse(`最多添加${MOST_EXPECTATIONS}个求职期望`);
      expectations.push({ id, ...wish, createTime: market.now, updateTime: market.now });
    });
    // Reached only if nothing above refused, so the step isn't completed by a failed attempt.
    completeStep(me.account, JobSeekerStep.firstExpectation);
    return ok({ id });
  });

  api.post("/resume/jobExpectation/update", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    amend(me, ({ expectations }) => {
      const known = entryOf(expectations, input.int("id"));
      // The arguments are evaluated first, so if `readExpectation` refuses, the entry is
      // untouched. Its id and `createTime` stay. Unlike the entries below, a wish is replaced as a
      // whole: a `jobCityId` that isn't sent becomes 0.
      Object.assign(known, readExpectation(input), { updateTime: market.now });
    });
    return ok();
  });

  api.get("/resume/jobExpectation/removeById", async (c) => {
    const me = caller(backend, c);
    const id = (await read(c)).int("id");
    amend(me, ({ expectations }) => {
      // `every` is true for the last one left and for an empty list. With the ids 5 and 6,
      // removing 5 works; with 5 alone it is refused, while removing an unknown 6 then passes and
      // does nothing.
      if (expectations.every((one) => one.id === id)) refuse("至少保留一个求职期望");
      removeEntry(expectations, id);
    });
    return ok();
  });

  /** CRUD routes for a list of entries, the newest first: with an id an entry is updated, without one it is added. */
  function entries<T extends Entry>(
    path: `/resume/${"work" | "project" | "education"}Experience`,
    of: (resume: Resume) => T[],
    readEntry: (input: Input, market: Market) => Omit<T, keyof Entry>,
    period: [end: keyof T, start: keyof T],
  ) {
    // The end stands before the start, so it decides first. A job since 2021-03 without an end
    // becomes "9,2021-03" and one that ended in 2020-12 becomes "2020-12,…"; "9" is greater than
    // "2", and the greater comes first.
    const months = (entry: T) => period.map((key) => entry[key] || "9").join(); // a current job comes first
    api.post(`${path}/save`, async (c) => {
      const me = caller(backend, c);
      const input = await read(c);
      amend(me, (resume) => {
        const list = of(resume);
        // An id that isn't in the caller's own list is refused here, not added as new.
        const known = input.has("id") ? entryOf(list, input.int("id")) : null;
        // What was sent is laid over the known entry, and the whole is checked again. A job from
        // 2020-03 to 2021-05 for which only the end 2019-12 is sent is therefore refused, as it
        // would end before it began.
        const entry = readEntry(new Input({ ...known, ...input.values }).changing(known), market);
        // The id and `createTime` stay, since `readEntry` returns neither. The limit below is for
        // new entries only, so a full list can still be edited.
        if (known) Object.assign(known, entry, { updateTime: market.now });
        else if (list.length >= MOST_ENTRIES) refuse(`最多添加${MOST_ENTRIES}条经历`);
        else list.push({ id: backend.nextId(), ...entry, createTime: market.now, updateTime: market.now } as T);
        // Needed after an update too, as its months may have changed. The order is stored, and
        // `resumeOut` passes it on as it is.
        list.sort((a, b) => months(b).localeCompare(months(a)));
      });
      return ok();
    });
    api.get(`${path}/removeById`, async (c) => {
      const me = caller(backend, c);
      const id = (await read(c)).int("id");
      // Removing keeps the others in order, so nothing is sorted. If the entry was gone already,
      // `amend` finds no difference and pushes nothing.
      amend(me, (resume) => removeEntry(of(resume), id));
      return ok();
    });
  }
  entries("/resume/workExperience", ({ works }) => works, readWork, ["thenEndTime", "thenStartTime"]);

  // A preview for the editor: from which companies a job would hide its owner, then those that may be meant: 华联商业 by 华联超市, and
  // 椒小满餐饮 by 春熙路椒小满.
  api.get("/resume/workExperience/hiddenFrom", async (c) => {
    caller(backend, c);
    const input = await read(c);
    const corporationName = input.text("corporationName", "", 100);
    const corporationId = input.int("corporationId", 0);
    // An entry as if the owner had chosen to hide, made for this question and not stored.
    const work = { corporationName, corporationId, shieldCorporation: 1 as const, ...readShielded(input, market) };
    const hidden = hiddenFrom(market, work);
    const ids = new Set(hidden.map(({ id }) => id));
    const name = comparedName(corporationName);
    const within = employersIn(backend.store, corporationName).flatMap(({ ids }) => ids);
    // Three ways to a likely company: the same compared name, an employer found within the name,
    // and a name with the same first two characters.
    const similar = [
      ...market.companiesNamed(name),
      ...within.flatMap((id) => market.data.companies.peek(id) ?? []),
      ...companiesBeginning(market, [name.slice(0, 2)]),
    ];
    // Keyed by id, so a company found in several ways is listed once, and one that is hidden
    // already isn't repeated.
    const others = new Map(similar.flatMap((one) => (ids.has(one.id) ? [] : [[one.id, one]])));
    // The hidden ones come first and uncut: 3 of them and 30 others make 23 rows.
    return ok(
      [...hidden, ...[...others.values()].slice(0, MOST_SIMILAR)].map(({ id, name, logo }) => ({
        corporationId: id,
        corporationName: name,
        logo,
        isHidden: ids.has(id),
      })),
    );
  });

  entries("/resume/projectExperience", ({ projects }) => projects, readProject, ["endTime", "startTime"]);
  entries("/resume/educationExperience", ({ educations }) => educations, readEducation, [
    "schoolEndTime",
    "schoolStartTime",
  ]);

  return api;
}

/** Everything but the times, to compare. */
const said = (account: Account, resume: Resume) =>
  JSON.stringify([account, resume], (key, value) => (key === "updateTime" || value === "" ? null : value));

/**
 * Searches only the list it is given, so the id of somebody else's entry is as unknown as one that
 * never existed.
 */
const entryOf = <T extends { id: number }>(list: T[], id: number): T =>
  list.find((entry) => entry.id === id) ?? refuse("该条经历不存在");

/** No error if it is gone already: it may be a retry. */
function removeEntry(list: { id: number }[], id: number): void {
  // Cuts the entry out of the array itself, because that array is the resume's own; a filtered
  // copy would change nothing.
  const at = list.findIndex((entry) => entry.id === id);
  if (at >= 0) list.splice(at, 1);
}

/**
 * "" counts as sent, a missing value and null don't.
 */
const isSent = <K extends string>({ values }: Input<K>, key: K) => (values[key] ?? null) !== null;
/**
 * Whatever isn't 1 becomes 0, a missing value and a 2 alike.
 */
const flag = <K extends string>(input: Input<K>, key: K): Flag => (input.int(key, 0) === 1 ? 1 : 0);
const optional = <K extends string>(input: Input<K>, key: K, maxLength: number) =>
  input.has(key) ? input.text(key, "", maxLength) : null;
const optionalLines = <K extends string>(input: Input<K>, key: K, maxLength: number) =>
  input.has(key) ? input.lines(key, "", maxLength) : null;

function readExpectation(input: Input<Sent<"/resume/jobExpectation/add">>) {
  const post = postOf(input.int("postId", 0)) ?? refuse("请选择期望职位");
  const industries = input.texts("business").map(Number);
  // At most three industries, and each must have a name: `industryName` gives "" for a code it
  // doesn't know.
  if (industries.length > 3 || industries.some((code) => industryName(code) === "")) refuse("期望行业不正确");
  // Unless the status is 1 the pay is open, and both amounts are stored as 0 whatever was sent
  // with it.
  const isOpen = flag(input, "expectedMoneyStatus") === 0;
  const lowestMoney = isOpen ? 0 : input.int("lowestMoney");
  const maximumMoney = isOpen ? 0 : input.int("maximumMoney");
  // From 8 to 12 and from 8 to 8 pass, from 12 to 8 doesn't. Open pay is 0 to 0 and passes too.
  if (lowestMoney < 0 || lowestMoney > maximumMoney || maximumMoney > 1000) refuse("薪资要求不正确");
  const jobCityId = input.int("jobCityId", 0);
  return {
    jobType: flag(input, "jobType"),
    jobCityId,
    jobCityName: areaOf(jobCityId)?.name ?? "",
    postId: post.code,
    postName: post.name,
    expectedMoneyStatus: isOpen ? (0 as const) : (1 as const),
    lowestMoney,
    maximumMoney,
    businessStatus: flag(input, "businessStatus"),
    business: industries.join(","),
    businessName: industries.map(industryName).join(","),
  };
}

/**
 * Takes 2021-07 but neither 2021-7 nor 2021-13. The fixed width is what lets months be compared as
 * plain strings.
 */
const MONTH = /^\d{4}-(0[1-9]|1[0-2])$/;

function readPeriod<K extends string>(
  input: Input<K>,
  { now }: Market,
  from: K,
  to: K,
  isNeeded = false,
): [string, string] {
  const [start, end] = [input.text(from, "", 10), input.text(to, "", 10)];
  if (isNeeded && start === "") refuse("请选择开始时间");
  // Drops the empty ones, so a time that wasn't given isn't held against the format.
  const months = [start, end].filter(Boolean);
  if (months.some((month) => !MONTH.test(month))) refuse("时间格式不正确");
  // It may be tomorrow in the phone's time zone.
  if (months.some((month) => month > day(now + DAY))) refuse("时间不能大于当前时间");
  // The same month for both is fine. An end without a start passes as well where no start is
  // needed, for no text is less than "".
  if (end !== "" && end < start) refuse("结束时间不能小于开始时间");
  return [start, end];
}

/** Which company is to be blocked, and which others of that name aren't. */
const readShielded = (input: Input<"shieldCorporationId" | "otherCorporationIds">, market: Market) => ({
  shieldCorporationId: market.data.companies.peek(input.int("shieldCorporationId", 0))?.id ?? null,
  otherCorporationIds: input.has("otherCorporationIds") ? input.texts("otherCorporationIds").join(",") : null,
});

/** Names follow from their codes. A company's id is only kept with its exact name. */
function readWork(input: Input<Sent<"/resume/workExperience/save">>, market: Market): Omit<WorkEntry, keyof Entry> {
  const [thenStartTime, end] = readPeriod(input, market, "thenStartTime", "thenEndTime", true);
  // With a code the name comes from the table, and an unknown code is refused. Without one the
  // owner's own words are taken further down.
  const post = input.has("postId") ? (postOf(input.int("postId")) ?? refuse("请选择职位")) : null;
  const businessId = input.has("businessId") ? input.int("businessId") : null;
  // null means that no industry was given, "" that the code is unknown; only the latter is
  // refused.
  const businessName = businessId === null ? null : industryName(businessId);
  if (businessName === "") refuse("请选择公司行业");
  const corporationName = input.text("corporationName", undefined, 100);
  const company = market.data.companies.get(input.int("corporationId", 0));
  const endThisDay = flag(input, "endThisDay");
  // Only a job that goes on may lack its end. If it goes on, an end that was sent is dropped for
  // "", which puts the job first in the list.
  if (endThisDay === 0 && end === "") refuse("请选择离职时间");
  return {
    businessId,
    businessName,
    corporationId: company?.name === corporationName ? company.id : null,
    corporationName,
    department: optional(input, "department", 50),
    endThisDay,
    internship: flag(input, "internship"),
    postId: post?.code ?? null,
    postName: post?.name ?? input.text("postName", undefined, 50),
    shieldCorporation: flag(input, "shieldCorporation"),
    ...readShielded(input, market),
    tag: input.has("tag") ? input.text("tag", "", 300, plainLine) : null,
    thenStartTime,
    thenEndTime: endThisDay === 1 ? "" : end,
    wokeDetails: optionalLines(input, "wokeDetails", 3000),
    wokePerformance: optionalLines(input, "wokePerformance", 3000),
    workGrade: optional(input, "workGrade", 50),
  };
}

function readProject(
  input: Input<Sent<"/resume/projectExperience/save">>,
  market: Market,
): Omit<ProjectEntry, keyof Entry> {
  // Neither month is needed here, unlike for a job.
  const [startTime, endTime] = readPeriod(input, market, "startTime", "endTime");
  return {
    name: input.text("name", undefined, 100),
    role: optional(input, "role", 50),
    startTime,
    endTime,
    details: optionalLines(input, "details", 3000),
    performance: optionalLines(input, "performance", 3000),
    url: optional(input, "url", 300),
  };
}

function readEducation(
  input: Input<Sent<"/resume/educationExperience/save">>,
  market: Market,
): Omit<EducationEntry, keyof Entry> {
  const [schoolStartTime, schoolEndTime] = readPeriod(input, market, "schoolStartTime", "schoolEndTime");
  const background = input.int("background", 0);
  // 0 is what a missing `background` reads as, so the education has to be chosen, and from the
  // codes of the dictionary.
  if (background === 0 || !knows(Category.education, background)) refuse("请选择学历");
  return {
    background,
    fullTimeType: flag(input, "fullTimeType"),
    schoolId: optional(input, "schoolId", 20),
    schoolName: input.text("schoolName", undefined, 100),
    specialty: optional(input, "specialty", 50),
    schoolStartTime,
    schoolEndTime,
    schoolExperience: optionalLines(input, "schoolExperience", 2000),
  };
}

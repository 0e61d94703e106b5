import dayjs from "dayjs";
import { Hono } from "hono";
import { Level } from "../../src/utils/kind_search.ts";
import type { Account } from "../account/world.ts";
import { chatBetween } from "../chat/chats.ts";
import { stamp } from "../clock.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, own } from "../kit.ts";
import { type Page, pageInOrder, pageWith, readPage } from "../paging.ts";
import { AtWork } from "../props/at_work.ts";
import { bringReached, isReached } from "../props/reached.ts";
import {
  bandOf,
  Category,
  educationRank,
  FRESH_GRADUATE,
  LOWEST_EDUCATION,
  nameOf,
} from "../reference/dictionaries.ts";
import { kinship } from "../reference/occupations.ts";
import { answersTo, holds } from "../search/answers.ts";
import { otherwise, type Word, wordsIn } from "../search/typed.ts";
import { each, type Steps } from "../steps.ts";
import { isMarkedFor, Market } from "./market.ts";
import { highestEducation, nearestFirst, plansShown } from "./plans.ts";
import { educationOut, expectationOut, workOut } from "./resumes.ts";
import { resumeScore } from "./score.ts";
import { type Seeker, shelf } from "./shelves.ts";
import type { Company, Resume } from "./world.ts";

interface Talent {
  seeker: Seeker;
  /** Whoever is here comes first where that is asked for, then who answers best. */
  rank: number;
  /** Among those who answer as well, a refreshed resume leads; where the latest are asked for, each by its time. */
  renewed: number;
}

/** Whoever has worked in the same industry comes before those who are only of the same trade: a nursery looks for 保育员 before 物理教师. */
const FELLOW = 1.5;

/** Where nobody has refreshed theirs, the better resume comes first. */
const bestFirst = (a: Talent, b: Talent) =>
  b.rank - a.rank ||
  b.renewed - a.renewed ||
  b.seeker.score - a.seeker.score ||
  b.seeker.renewed - a.seeker.renewed ||
  b.seeker.id - a.seeker.id;

export function talentRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();

  api.post("/resume/resumeNotes/getListByScore", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    const postId = input.int("postId", 0);
    const category = postId === 0 ? 0 : market.post(postId).category;
    const page = readPage(input);
    const { total, best } = await backend.store.search(bestTalents(market, me, company, input, category, page));
    // Somebody may have left or hidden meanwhile.
    const ids = best.filter((one) => isFound(market, one, company)).map(({ id }) => id);
    bringReached(backend, me.account.id, ids);
    for (const table of [backend.world.account.accounts, market.data.resumes]) table.bring(ids);
    const words = wordsIn(input.text("key", "", 100));
    const meant = words.flatMap((word) => (word.kinds.size > 0 ? word : otherwise(word)));
    const asked = new Map(meant.flatMap(({ kinds }) => [...kinds]));
    const list = ids.map((id) => talentOut(market, me, id, postId, category, asked));
    return ok(pageWith(list, total, page));
  });

  return api;
}

/** A page of those whom a recruiter's list or search asks for. The category is that of the recruiter's post, 0 for any. */
function* bestTalents(
  market: Market,
  me: Caller,
  company: Company,
  input: Input,
  category: number,
  page: Page,
): Steps<{ total: number; best: Seeker[] }> {
  const found = yield* findTalents(market, me, company, input, category);
  const shown = yield* pageInOrder(found, page, bestFirst);
  return { total: found.length, best: shown.map(({ seeker }) => seeker) };
}

/** All of them, in no order. */
function* findTalents(
  market: Market,
  me: Caller,
  company: Company,
  input: Input,
  category: number,
): Steps<readonly Talent[]> {
  const postId = input.int("postId", 0);
  const key = input.text("key", "", 100);
  const fits = talentFilter(input, market.now, category);
  const refreshed = new AtWork(market.backend).refreshed();
  const { talents: unsuitable } = market.views(me.account.id).unsuitable;
  const isByPresence = input.raw("activity") === true;
  const isByTime = input.raw("latest") === true && !isByPresence;
  const found: Talent[] = [];
  const { seekers } = market.shelves;
  const answers = key ? yield* answersTo(key, searchIn(seekers)) : null;
  const isKinAlone = category !== 0 && !answers; // a keyword finds talents of every trade; the post then only says who comes first
  const within = answers?.keys() ?? seekers.soFar(isKinAlone ? shelf.field(category) : "").slice();
  yield* each(within, (seeker) => {
    const { id } = seeker;
    if (id === me.account.id) return; // a recruiter who looks for work too
    const kin = category === 0 ? 0 : Math.max(0, ...seeker.wishes.map(({ postId }) => kinship(postId, category)));
    const isFellow = isKinAlone && seeker.trades.includes(company.trade);
    if (isKinAlone && kin === 0) return;
    if (!fits(seeker)) return;
    if (isMarkedFor(own(unsuitable, id), postId)) return;
    if (isAvoiding(market, seeker, company)) return;
    const isHere = isByPresence && market.isOnline(seeker, seeker.hidesActivity);
    const rank =
      (isHere ? 1000 : 0) + (isByTime ? 0 : 10 * (answers?.get(seeker) ?? 0) + kin + (isFellow ? FELLOW : 0));
    found.push({ seeker, rank, renewed: refreshed.get(id) ?? (isByTime ? seeker.renewed : 0) });
  });
  return found;
}

function isAvoiding(market: Market, { id, isShielding }: Seeker, company: Company): boolean {
  if (!isShielding) return false;
  const [account, resume] = [market.backend.world.account.accounts.peek(id), market.data.resumes.peek(id)];
  return !account || !resume || !market.mayKnow(company, account, resume);
}

/** Whether this company's recruiters find somebody now. */
const isFound = (market: Market, seeker: Seeker, company: Company) =>
  market.shelves.seekers.has(seeker.id) && !isAvoiding(market, seeker, company);

/** Where a recruiter's words are looked for: among those who are there as the search begins. */
function searchIn(seekers: Market["shelves"]["seekers"]) {
  const all = seekers.on().slice();
  return {
    all,
    ofKinds: (codes: readonly number[]) => [...new Set(codes.map(shelf.worker))].flatMap((trade) => seekers.on(trade)),
    areAllOfKinds: true,
    withLetters: () => all,
    has: ({ text }: Seeker, word: string) => text.includes(word),
    level({ shown, had, text }: Seeker, { text: word, kinds }: Word) {
      const levelOf = (code: number | null) => kinds.get(code ?? 0) ?? Level.none;
      let level: number = Level.none;
      for (const { postId } of shown) level = Math.max(level, levelOf(postId));
      for (const code of had) level = Math.max(level, Math.min(levelOf(code), Level.begins));
      return level || (holds(text, word) ? Level.holds : Level.none);
    },
  };
}

function talentFilter(input: Input, now: number, category: number) {
  // Status 0 is a choice of its own here; only an absent one means any.
  const status = input.has("jobWantedStatus") ? input.int("jobWantedStatus") : null;
  const education = input.int("maxBackground", 0);
  const experience = input.int("startWorkDate", 0);
  const lowest = input.number("lowestMoney", 0);
  const highest = input.number("maximumMoney", 0) || Number.POSITIVE_INFINITY;
  /** By the month in which somebody began to work: there are far fewer of these than people. */
  const worked = new Map<string | null, boolean>();
  const hasWorked = (since: string | null) => {
    const known = worked.get(since) ?? hasWorkedFor(since, experience, now);
    worked.set(since, known);
    return known;
  };
  return ({ jobWantedStatus, background, startWorkDate, shown }: Seeker): boolean => {
    if (status !== null && jobWantedStatus !== status) return false;
    if (education !== 0 && !isEducated(background, education)) return false;
    if (experience !== 0 && !hasWorked(startWorkDate)) return false;
    if (lowest > 0 || highest < Number.POSITIVE_INFINITY) {
      const [wish] = nearestFirst(shown, category);
      if (!wish) return false;
      // Whose pay is open takes any.
      const { lowestMoney, maximumMoney } = wish;
      if (maximumMoney > 0 && (lowestMoney >= highest || maximumMoney <= lowest)) return false;
    }
    return true;
  };
}

/** Whoever looks for an education is content with more; only the lowest says that it means no more. */
const isEducated = (background: number, asked: number) =>
  asked === LOWEST_EDUCATION ? background <= asked : educationRank(background) >= educationRank(asked);

function hasWorkedFor(since: string | null, experience: number, now: number): boolean {
  if (experience === FRESH_GRADUATE || !since) return experience === FRESH_GRADUATE && !since;
  const years = dayjs(now).diff(since, "month") / 12;
  const { from, to } = bandOf(nameOf(Category.experience, experience));
  return years >= from && years < to;
}

const hidesActivity = ({ jobSeeker }: Account) => jobSeeker?.privacy.hideActivityFromBoss === 1;
const isOnline = (market: Market, account: Account) => market.isOnline(account, hidesActivity(account));

/** `postId` is the recruiter's post for which they were looked for, 0 for any; `asked` are the kinds of work that were typed. */
function talentOut(
  market: Market,
  me: Caller,
  id: number,
  postId: number,
  category: number,
  asked: ReadonlyMap<number, number>,
) {
  const [account, resume] = [market.backend.world.account.accounts.peek(id)!, market.data.resumes.peek(id)!];
  const chat = chatBetween(market.backend, id, me.account.id);
  const { expectations, status } = plansShown(account, resume);
  const wish = nearestFirst(expectations, category).reduce<Resume["expectations"][number] | undefined>(
    (best, one) => (best && (asked.get(best.postId) ?? 0) >= (asked.get(one.postId) ?? 0) ? best : one),
    undefined,
  );
  const education = resume.educations.reduce<Resume["educations"][number] | undefined>(
    (best, one) => (best && best.background >= one.background ? best : one),
    undefined,
  );
  // A spread would take many times as long; see `workOut`.
  return Object.assign(personOut(account, resume), market.presence(account, hidesActivity(account)), {
    jobExpectation: wish ? expectationOut(resume, wish) : null,
    workExperienceList: resume.works.map((one) => Object.assign(workOut(resume, one), { createBy: account.id })),
    educationExperience: education
      ? Object.assign(educationOut(resume, education), {
          backgroundValue: nameOf(Category.education, education.background),
        })
      : null,
    jobWantedStatus: status,
    age: account.birthday ? dayjs(market.now).diff(account.birthday, "year") : null,
    jobCityId: wish?.jobCityId ?? null,
    business: wish?.businessName ?? null,
    lowestMoney: wish?.lowestMoney ?? 0,
    maximumMoney: wish?.maximumMoney ?? 0,
    jobType: wish?.jobType ?? 0,
    postId: wish?.postId ?? null,
    postName: wish?.postName ?? null,
    latest: null,
    createTime: stamp(resume.createTime),
    isFirstChat: !isReached(market.backend, me.account.id, account.id),
    greetings: null,
    chatSessionId: chat?.id ?? null,
    positionId: postId || (chat?.positionId ?? null),
  });
}

const personOut = (account: Account, resume: Resume) => ({
  id: resume.id,
  resumeId: resume.id,
  userId: account.id,
  personalStrength: resume.personalStrength,
  nickName: account.nickName,
  sex: account.sex,
  avatar: account.jobSeeker?.avatar ?? null,
  startWorkDate: account.startWorkDate || null,
  maxBackground: highestEducation(resume),
  userName: account.hxUname,
  birthday: account.birthday,
});

/** A talent as the recruiter's list of collected ones shows it: what fits the post comes first in what they look for. */
export function collectedTalentOut(
  market: Market,
  me: Caller,
  account: Account,
  resume: Resume,
  positionId: number | null,
) {
  const chat = chatBetween(market.backend, account.id, me.account.id);
  const category = market.data.posts.peek(positionId ?? 0)?.category ?? 0;
  const expectations = nearestFirst(plansShown(account, resume).expectations, category);
  return {
    ...personOut(account, resume),
    online: isOnline(market, account),
    jobExpectationList: expectations.map((one) => expectationOut(resume, one)),
    workExperienceList: resume.works.map((one) => workOut(resume, one)),
    createTime: stamp(resume.createTime),
    updateTime: stamp(resume.updateTime),
    totalScore: String(resumeScore(market.backend.world, account).score),
    isFirstChat: !isReached(market.backend, me.account.id, account.id),
    chatSessionId: chat?.id ?? null,
    positionId,
    jobCityId: expectations[0]?.jobCityId ?? null,
  };
}

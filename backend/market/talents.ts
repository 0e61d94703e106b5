import dayjs from "dayjs";
import { Category, PostStatus } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { chatBetween } from "../chat/chats.ts";
import { stamp, times } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok } from "../kit.ts";
import { pageWith, readPage } from "../paging.ts";
import { bringReached, isReached } from "../props/reached.ts";
import { countedAs } from "../rate_limits.ts";
import { nameOf } from "../reference/dictionaries.ts";
import { readKey } from "../search/pay.ts";
import { otherwise, wordsIn } from "../search/typed.ts";
import type { DeepReadonly } from "../store/table.ts";
import { Market } from "./market.ts";
import { highestEducation, nearestFirst, plansShown } from "./plans.ts";
import { entryOut, workRow } from "./resumes.ts";
import { resumeScore } from "./score.ts";
import { findTalents } from "./talent_search.ts";
import { beginningOf } from "./texts.ts";
import type { Resume } from "./world.ts";

export function talentRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();

  api.post("/resume/resumeNotes/getListByScore", async (c) => {
    const me = caller(backend, c);
    const company = market.companyOf(me);
    const input = await read(c);
    const postId = input.int("postId", 0);
    const category = postId === 0 ? 0 : market.post(postId).category;
    const page = readPage(input);
    const asked = kindsIn(readKey(input).key);
    const { rows, total, notFound, leftOut } = await findTalents(market, me, company, input, category, asked, page);
    const ids = rows.map(({ id }) => id);
    backend.limits.talents.takeEach(countedAs(me.account), ids);
    bringReached(backend, me.account.id, ids);
    for (const table of [backend.world.account.accounts, market.data.resumes]) table.bring(ids);
    const list = rows.map(({ id, isOther }) =>
      Object.assign(talentOut(market, me, id, postId, category, asked), { otherWork: isOther > 0 }),
    );
    return ok({ ...pageWith(list, total, page), notFound, leftOut });
  });

  return api;
}

/** Which kinds of work are typed, and how well each answers that. */
function kindsIn(typed: string): ReadonlyMap<number, number> {
  const meant = wordsIn(typed).flatMap((word) => (word.kinds.size > 0 ? word : otherwise(word, typed)));
  const asked = new Map<number, number>();
  for (const { kinds } of meant) for (const [code, level] of kinds) asked.set(code, (asked.get(code) ?? 0) + level);
  return asked;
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
  // A spread would take many times as long; see `entryOut`.
  return Object.assign(personOut(account, resume), market.presence(account, hidesActivity(account)), {
    jobExpectation: wish ? entryOut(resume, wish) : null,
    workExperienceList: resume.works.map((one) => Object.assign(workRow(resume, one), { createBy: account.id })),
    educationExperience: education
      ? Object.assign(entryOut(resume, education), {
          backgroundValue: nameOf(Category.education, education.background),
          schoolExperience: null,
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

const personOut = (account: Account, resume: DeepReadonly<Resume>) => ({
  id: resume.id,
  resumeId: resume.id,
  userId: account.id,
  personalStrength: beginningOf(resume.personalStrength),
  nickName: account.nickName,
  sex: account.sex,
  avatar: account.jobSeeker?.avatar ?? null,
  startWorkDate: account.startWorkDate,
  maxBackground: highestEducation(resume),
  userName: account.hxUname,
  birthday: account.birthday,
});

/** A talent as the recruiter's list of collected ones shows it: what fits the post comes first in what they look for. */
export function collectedTalentOut(
  market: Market,
  me: Caller,
  account: Account,
  resume: DeepReadonly<Resume>,
  positionId: number | null,
) {
  const chat = chatBetween(market.backend, account.id, me.account.id);
  const post = market.data.posts.peek(positionId ?? 0);
  const category = post?.category ?? 0;
  const isRefused = post?.status === PostStatus.REVIE_FAILD;
  const expectations = nearestFirst(plansShown(account, resume).expectations, category);
  return {
    ...personOut(account, resume),
    online: isOnline(market, account),
    jobExpectationList: expectations.map((one) => entryOut(resume, one)),
    workExperienceList: resume.works.map((one) => workRow(resume, one)),
    ...times(resume),
    totalScore: String(resumeScore(market.backend.world, account).score),
    isFirstChat: !isReached(market.backend, me.account.id, account.id),
    chatSessionId: chat?.id ?? null,
    positionId: isRefused && !chat ? null : positionId, // a new chat needs another one
    jobCityId: expectations[0]?.jobCityId ?? null,
  };
}

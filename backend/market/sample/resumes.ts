/*
 * Turns a sampled life into the resume its account holds. The jobs, schooling and wishes come from
 * the life, so that dates, posts and employers agree with it; only wording, pay, schools and the
 * like are drawn here. Months stay plain counts until month() writes them out. The draws share the
 * sampler's one row of chances, so adding, dropping or moving one changes whatever is sampled
 * after it.
 */
import type { Account } from "../../account/world.ts";
import { areaOf, SERVICE_AREA } from "../../reference/areas.ts";
import { industryName } from "../../reference/industries.ts";
import { tradeOf } from "../../reference/occupations.ts";
import type { EducationEntry, Expectation, ProjectEntry, Resume, WorkEntry } from "../world.ts";
import { abilitiesIn, payFrom, payTo, rankOf } from "./demands.ts";
import { dutiesOf } from "./duties.ts";
import { type Life, wishesOf } from "./lives.ts";
import { month, monthsTo, type Sampler } from "./sampler.ts";
import { certificatesFor, schoolsFor, studiesOf } from "./studies.ts";
import { LEADER_STRENGTHS, STRENGTHS } from "./texts.ts";

const sentence = (parts: readonly string[]) => `${parts.join("；")}。`;

/**
 * Read off Life, since lives.ts doesn't export its own Job.
 */
type Job = Life["jobs"][number];

export function sampleResume(sampler: Sampler, account: Account, life: Life): Resume {
  const { random, id, daysAgo } = sampler;
  const { trade, background, jobs } = life;
  // One moment in the last 90 days, shared by the resume and all its entries.
  const at = daysAgo(random.int(0, 90));
  // One leading post anywhere in the past is enough, even if the latest job is not one.
  const strengths = jobs.some(({ post }) => rankOf(post) > 1) ? [...STRENGTHS, ...LEADER_STRENGTHS] : STRENGTHS;
  // Jobs run oldest first and the resume shows the newest first. map() has made a new array, so
  // reverse() leaves life.jobs in order for the line below.
  const works = jobs.map((job) => sampleWork(sampler, job, at)).reverse();
  const last = jobs.at(-1);
  // sampleProject runs from the third to the sixth month of the job, so more than 8 months keeps
  // it inside. Without a job, or with a short one, no chance is drawn.
  const hasProject = last && lengthOf(sampler, last) > 8 && random.chance(0.3);
  return {
    id: id(),
    userId: account.id,
    personalStrength: sentence(random.sample(strengths, random.int(2, 4))),
    certificate: random.sample(certificatesFor(trade.field, background), random.int(1, 3)).join(","),
    expectations: sampleExpectations(sampler, life, at),
    works,
    projects: hasProject ? [sampleProject(sampler, last, at)] : [],
    educations: sampleEducations(sampler, life, at),
    createTime: at,
    updateTime: at,
  };
}

function sampleExpectations(sampler: Sampler, life: Life, at: number): Expectation[] {
  const { random, id } = sampler;
  // The aim comes first and keeps jobType 0; a second wish exists only if wishesOf picked another
  // post.
  return wishesOf(sampler, life).map((post, nth) => {
    const open = random.chance(0.1);
    // In thousands, as payTo expects: 12 gives 12 to 18, because the 5 more is rounded up to an
    // even step. life.trade fits each wish, as wishesOf stays within the aim's trade.
    const lowestMoney = open ? 0 : payFrom(life.trade, post, life.years, random.next());
    const city = areaOf(SERVICE_AREA)!;
    return {
      id: id(),
      jobType: nth > 0 && rankOf(post) < 2 && random.chance(0.5) ? 1 : 0,
      jobCityId: city.id,
      jobCityName: city.name,
      postId: post.code,
      postName: post.name,
      expectedMoneyStatus: open ? 0 : 1,
      lowestMoney,
      maximumMoney: open ? 0 : payTo(lowestMoney, 1.4),
      businessStatus: 0,
      business: "",
      businessName: "",
      createTime: at,
      updateTime: at,
    };
  });
}

/**
 * In months; a job still held counts up to today.
 */
const lengthOf = ({ today }: Sampler, { from, until }: Job) => (until ?? monthsTo(today)) - from;

/** What somebody may have been praised for, after so many months. */
const PRAISE: [after: number, string][] = [
  [0, "主动优化工作流程，效率提升明显。"],
  [0, "按时完成各项任务，得到同事和客户的认可。"],
  [18, "带教新人三名，团队评价良好。"],
  [30, "连续两年被评为优秀员工。"],
];

function sampleWork(sampler: Sampler, job: Job, at: number): WorkEntry {
  const { random, id } = sampler;
  const { company, post, from, until } = job;
  // Taken from the post, not the life: a future leader may have begun in selling, outside the
  // trade of their aim.
  const trade = tradeOf(post.code)!;
  // The two rows at 0 keep the list from being empty; 20 months also admit the one at 18.
  const praise = PRAISE.filter(([after]) => lengthOf(sampler, job) >= after);
  // Skills are limited to those known the year before the job ended: one that ended in 2015 may
  // list Docker (2014) but not Vue (2015).
  return {
    id: id(),
    businessId: company.trade,
    businessName: industryName(company.trade),
    corporationId: company.id,
    corporationName: company.name,
    department: studiesOf(trade.field).department,
    endThisDay: until === null ? 1 : 0,
    internship: 0,
    postId: post.code,
    postName: post.name,
    shieldCorporation: 0,
    tag: random.sample(abilitiesIn(post, Math.floor((until ?? monthsTo(sampler.today)) / 12) - 1), 3).join(","),
    thenStartTime: month(from),
    thenEndTime: until === null ? "" : month(until),
    wokeDetails: sentence(dutiesOf(post)),
    wokePerformance: random.pick(praise)[1],
    workGrade: null,
    createTime: at,
    updateTime: at,
  };
}

/** In the middle of a job. */
const sampleProject = ({ random, id }: Sampler, { post, from }: Job, at: number): ProjectEntry => ({
  id: id(),
  name: random.pick(["年度重点项目", "工作流程改进", "服务质量提升计划", "客户满意度提升"]),
  role: rankOf(post) > 1 ? "负责人" : random.pick(["核心成员", "执行"]),
  startTime: month(from + 3),
  endTime: month(from + 6),
  details: sentence(dutiesOf(post).slice(0, 2)),
  performance: "按计划完成目标，获得客户与公司的认可。",
  url: null,
  createTime: at,
  updateTime: at,
});

/** How many years each education takes, by its code. */
const YEARS = [0, 3, 3, 3, 3, 4, 3, 4];

/** The last school first; a master has been a bachelor before. */
function sampleEducations({ random, id }: Sampler, life: Life, at: number): EducationEntry[] {
  const { background, leftSchool, trade } = life;
  // Drawn once, so that a master's two schools share it; below code 4 there is none.
  const specialty = background >= 4 ? random.pick(studiesOf(trade.field).specialties) : null;
  // School ends in June, so 3 months past the same June years earlier is September: four years
  // ending June 2020 began in September 2016.
  const school = (code: number, end: number): EducationEntry => {
    const { id: schoolId, name } = random.pick(schoolsFor(trade.field, code));
    return {
      id: id(),
      background: code,
      fullTimeType: code >= 4 && random.chance(0.1) ? 1 : 0,
      schoolId: String(schoolId),
      schoolName: name,
      specialty,
      schoolStartTime: month(end - YEARS[code]! * 12 + 3),
      schoolEndTime: month(end),
      schoolExperience: random.chance(0.3) ? "担任班委，积极参加社团与志愿活动。" : null,
      createTime: at,
      updateTime: at,
    };
  };
  const last = school(background, leftSchool);
  // The bachelor ends in the June before the later school starts: with code 6, leaving in June
  // 2020 puts it at June 2017.
  return background > 5 ? [last, school(5, leftSchool - YEARS[background]! * 12)] : [last];
}

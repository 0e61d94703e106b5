import type { Account } from "../../account/world.ts";
import { areaOf, SERVICE_AREA } from "../../reference/areas.ts";
import { industryName } from "../../reference/industries.ts";
import { schools } from "../../reference/learning.ts";
import { type Trade, trades } from "../../reference/occupations.ts";
import type { Company, EducationEntry, Expectation, Resume, WorkEntry } from "../world.ts";
import { dutiesOf } from "./duties.ts";
import type { Sampler } from "./sampler.ts";
import { studiesOf } from "./studies.ts";
import { STRENGTHS } from "./texts.ts";

const sentence = (parts: readonly string[]) => `${parts.join("；")}。`;

/** Months are counted through, so that periods are plain sums. */
const monthsTo = (date: string) => Number(date.slice(0, 4)) * 12 + Number(date.slice(5, 7)) - 1;
const month = (count: number) => `${Math.floor(count / 12)}-${String((count % 12) + 1).padStart(2, "0")}`;

export function sampleResume(sampler: Sampler, account: Account, companies: readonly Company[]): Resume {
  const { random, id, daysAgo, today } = sampler;
  const trade = random.pick(trades);
  const began = account.startWorkDate ? monthsTo(account.startWorkDate) : null;
  const at = daysAgo(random.int(0, 90));
  return {
    id: id(),
    userId: account.id,
    personalStrength: sentence(random.sample(STRENGTHS, random.int(2, 4))),
    certificate: random.sample(studiesOf(trade.field).certificates, random.int(0, 3)).join(","),
    expectations: sampleExpectations(sampler, trade, at),
    works: began ? sampleWorks(sampler, trade, began, at, companies) : [],
    projects:
      random.chance(0.3) && began && began < monthsTo(today) - 9 ? [sampleProject(sampler, trade, began, at)] : [],
    educations: [sampleEducation(sampler, trade, began ?? monthsTo(today), at)],
    createTime: at,
    updateTime: at,
  };
}

function sampleExpectations({ random, id }: Sampler, trade: Trade, at: number): Expectation[] {
  return random.sample(trade.posts, random.int(1, 2)).map((post, nth) => {
    const open = random.chance(0.1);
    const lowestMoney = open ? 0 : random.int(trade.pay[0], Math.round((trade.pay[0] + trade.pay[1]) / 2));
    const city = areaOf(SERVICE_AREA)!;
    return {
      id: id(),
      jobType: nth > 0 && random.chance(0.5) ? 1 : 0,
      jobCityId: city.id,
      jobCityName: city.name,
      postId: post.code,
      postName: post.name,
      expectedMoneyStatus: open ? 0 : 1,
      lowestMoney,
      maximumMoney: open ? 0 : Math.round(lowestMoney * 1.4) + 1,
      businessStatus: 0,
      business: "",
      businessName: "",
      createTime: at,
      updateTime: at,
    };
  });
}

function sampleWorks(
  { random, id, today }: Sampler,
  trade: Trade,
  began: number,
  at: number,
  companies: readonly Company[],
): WorkEntry[] {
  const now = monthsTo(today);
  const works: WorkEntry[] = [];
  let from = began;
  while (from < now - 2 && works.length < 4) {
    const until = from + random.int(10, 50);
    const lasts = until >= now;
    const company = random.pick(companies);
    const post = random.pick(trade.posts);
    works.push({
      id: id(),
      businessId: company.trade,
      businessName: industryName(company.trade),
      corporationId: company.id,
      corporationName: company.name,
      department: random.pick(["业务部", "综合部", "项目部", "生产部", "客户部"]),
      endThisDay: lasts ? 1 : 0,
      internship: 0,
      postId: post.code,
      postName: post.name,
      shieldCorporation: 0,
      tag: random.sample(trade.skills, 3).join(","),
      thenStartTime: month(from),
      thenEndTime: lasts ? "" : month(until),
      wokeDetails: sentence(dutiesOf(trade.name)),
      wokePerformance: random.pick([
        "连续两年被评为优秀员工。",
        "主动优化工作流程，效率提升明显。",
        "带教新人三名，团队评价良好。",
      ]),
      workGrade: null,
      createTime: at,
      updateTime: at,
    });
    from = until + random.int(0, 3);
  }
  return works.reverse();
}

const sampleProject = ({ random, id }: Sampler, trade: Trade, began: number, at: number) => ({
  id: id(),
  name: random.pick(["新店开业筹备", "年度重点客户项目", "产线升级改造", "线上平台改版", "服务质量提升计划"]),
  role: random.pick(["负责人", "核心成员", "执行"]),
  startTime: month(began + 6),
  endTime: month(began + 9),
  details: sentence(dutiesOf(trade.name).slice(0, 2)),
  performance: "按计划完成目标，获得客户与公司的认可。",
  url: null,
  createTime: at,
  updateTime: at,
});

function sampleEducation({ random, id }: Sampler, trade: Trade, began: number, at: number): EducationEntry {
  const background = random.pick(trade.pay[1] > 15 ? [4, 5, 5, 5, 6] : [1, 2, 3, 3, 4, 4, 4, 5]);
  const higher = background >= 4;
  const school = random.pick(schools.filter(({ name }) => /中学|学校/.test(name) !== higher));
  // School ends in June, and work begins after it.
  const endYear = Math.floor((began - 6) / 12);
  const years = higher && background !== 4 ? 4 : 3;
  return {
    id: id(),
    background,
    fullTimeType: higher && random.chance(0.15) ? 1 : 0,
    schoolId: String(school.id),
    schoolName: school.name,
    specialty: higher ? random.pick(studiesOf(trade.field).specialties) : null,
    schoolStartTime: month((endYear - years) * 12 + 8),
    schoolEndTime: month(endYear * 12 + 5),
    schoolExperience: random.chance(0.3) ? "担任班委，积极参加社团与志愿活动。" : null,
    createTime: at,
    updateTime: at,
  };
}

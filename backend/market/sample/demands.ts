import { type Occupation, posts, type Trade, tradeOf } from "../../reference/occupations.ts";

/** How high a post stands: 0 for beginners, 1 for everybody, 2 leads a few, 3 leads many. */
const RANKS: [RegExp, 0 | 2 | 3][] = [
  [/总监|总经理$|架构师|厂长|园长|区域负责人/, 3],
  [/助理$|学徒|标注|录入/, 0],
  [
    /主管|店长|班组长|队长|主任$|工长|护士长|全栈|总账|监理|项目经理|(技术|市场|公关|销售|外贸|行政|资源|财务|采购|物流|酒店|物业)经理/,
    2,
  ],
];
const ranks = new Map(posts.map(({ code, name }) => [code, RANKS.find(([words]) => words.test(name))?.[1] ?? 1]));
export const rankOf = ({ code }: Occupation) => ranks.get(code)!;

/** Years of work before somebody has a post of each rank; nobody stays a beginner. */
const YEARS = [0, 0, 4, 9];
export const yearsFor = (post: Occupation) => YEARS[rankOf(post)]!;
export const isReady = (post: Occupation, years: number) => years >= yearsFor(post) && (rankOf(post) > 0 || years < 4);

/** Codes of the experience that posts of each rank ask for. */
export const EXPERIENCE = [
  [0, 0, 1, 1, 2],
  [0, 0, 1, 2, 3, 3, 3, 4, 4],
  [4, 4, 5],
  [5, 5, 6],
] as const;

/** Trades by what they ask for: degrees, or hands; the others lie between. */
const DEGREES = new Set(
  "后端开发、前端/移动开发、数据/人工智能、产品经理、法务、财务管理、高级管理、机械/自动化、电子/硬件、教师、护理/医生、生物/器械".split(
    "、",
  ),
);
const WORKSHOP = new Set(["普工/技工", "数控/模具"]);
const HANDS = new Set(
  "普工/技工、数控/模具、客服、电话/网络销售、门店销售、仓储、物流/配送、司机、餐饮、酒店、零售、美容/健身、家政/维修、安保、装修/安装、物业、农林牧渔".split(
    "、",
  ),
);

/** Codes of the education that posts of a trade ask for, and of what its people have; 0 is any. */
export function educationIn({ name }: Trade): { asked: readonly number[]; had: readonly number[] } {
  if (DEGREES.has(name)) return { asked: [4, 4, 5, 5, 5, 6], had: [4, 5, 5, 5, 6] };
  if (WORKSHOP.has(name)) return { asked: [0, 0, 0, 2, 3], had: [1, 2, 2, 3, 4] };
  return HANDS.has(name)
    ? { asked: [0, 0, 0, 3], had: [1, 3, 3, 3, 4] }
    : { asked: [0, 4, 4, 4, 5], had: [4, 4, 4, 5] };
}

/** Monthly pay in thousands that a trade begins with for somebody of such rank and years. */
export function payFrom({ pay: [low, high] }: Trade, post: Occupation, years: number, luck: number) {
  const seniority = Math.min(1, 0.15 * rankOf(post) + years / 12);
  return Math.max(2, Math.round(low + (high - low) * (seniority * 0.7 + luck * 0.1)));
}

/** Keywords that say what a post offers, not what somebody can do. */
const OFFERS = new Set(
  "包吃住、包食宿、双休、两班倒、长白班、轮班、早晚班、夜班补贴、夜班可选、月休四天、寒暑假、排班灵活、时间自由、接单自由、免费培训、话术培训、培训体系、当月发薪、按工结算、底薪加提成、无责底薪、提成高、多劳多得、车辆补贴、员工折扣、提供客户资源、自带车优先、退伍军人优先、上门服务、自带工具".split(
    "、",
  ),
);
/** What a post asks for that has little in common with its trade. */
const OWN_SKILLS: Record<string, string> = {
  Android: "Kotlin、Java、Android SDK、性能优化",
  iOS: "Swift、Objective-C、Xcode、性能优化",
  Flutter: "Dart、跨端开发、Android、iOS",
  UE4开发: "C++、蓝图、三维渲染、性能优化",
  数据标注: "图像标注、Excel、质量检查",
};

export const skillsOf = (post: Occupation): readonly string[] =>
  OWN_SKILLS[post.name]?.split("、") ?? tradeOf(post.code)!.skills;

/** What nobody could do before that year. */
const SINCE: Record<string, number> = {
  "Spring Boot": 2014,
  Docker: 2014,
  微服务: 2015,
  TypeScript: 2014,
  Vue: 2015,
  React: 2014,
  微信小程序: 2017,
  深度学习: 2014,
};

/** What somebody could do in such a post in a year. */
export const abilitiesIn = (post: Occupation, year: number) =>
  skillsOf(post).filter((skill) => !OFFERS.has(skill) && (SINCE[skill] ?? 0) <= year);

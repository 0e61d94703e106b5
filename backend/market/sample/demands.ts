import { type Occupation, posts, type Trade, tradeOf } from "../../reference/occupations.ts";

/** How high a post stands: 0 for beginners, 1 for everybody, 2 leads a few, 3 leads many. */
const RANKS: [RegExp, 0 | 2 | 3][] = [
  [/总监|总经理$|架构师|厂长|[园校院行]长$|秘书长|理事长|合伙人|董事会秘书|区域负责人/, 3],
  [/助理$|学徒|标注|录入|实习|储备|暑假工|派发|充场/, 0],
  [
    /主管|店长|站长|班组长|队长|主任$|工长|护士长|全栈|总账|监理|项目经理|(技术|市场|公关|销售|外贸|行政|资源|财务|采购|物流|酒店|物业)经理/,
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
  "后端开发、前端/移动开发、数据/人工智能、产品经理、法务、财务管理、高级管理、机械/自动化、电子/硬件、教师、护理/医生、生物/器械、产品研发、建筑设计/测绘、新闻/出版、法律服务、翻译、科学研究".split(
    "、",
  ),
);
const WORKSHOP = new Set(["普工/技工", "数控/模具"]);
const HANDS = new Set(
  "普工/技工、数控/模具、客服、电话/网络销售、门店销售、仓储、物流/配送、司机、餐饮、酒店、零售、美容/健身、家政/维修、安保、装修/安装、物业、农林牧渔、钣金/表面处理、铸造/热处理、塑料/橡胶、化工生产、制药生产、食品加工、印刷/纸制品、家具/木材加工、建材生产、珠宝/工艺品、电子装配、汽车维修、汽车美容/加油站、缝纫/制衣、纺织/印染、制鞋/皮具、建筑工人、机电安装、塔吊/桩机、水电气热、协管/停车、环卫/回收、公交/站务、殡葬、景区/娱乐、生鲜/熟食、便民服务、宠物服务、婚庆服务、护卫/押运、保育/托育、演艺/模特、影楼/照相馆、广告制作、零活/杂工".split(
    "、",
  ),
);

/** The first categories of a trade are its commonest. */
export const isCommon = ({ code }: Occupation) => code % 100 <= 6;
/** What many do in every town. */
export const isEveryday = (post: Occupation) => post.code % 100 <= 3 && HANDS.has(tradeOf(post.code)!.name);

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
  const pay = Math.max(2, Math.round(low + (high - low) * (seniority * 0.7 + luck * 0.1)));
  return pay > 30 ? 5 * Math.round(pay / 5) : pay;
}

/** Where a range ends that begins there, in steps of the wheel on which people choose it. */
export function payTo(from: number, factor: number) {
  const more = Math.max(1, Math.round(from * (factor - 1)));
  return from + (from < 10 ? Math.min(5, more) : 2 * Math.ceil(more / 2));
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
  Unity开发: "C#、Cocos、三维渲染、性能优化",
  鸿蒙开发: "ArkTS、TypeScript、Java、性能优化",
  网站建设: "PHP、CSS3、域名备案、网页制作",
  机房运维员: "Linux、网络布线、设备巡检、值班记录",
  服装设计: "手绘、面料知识、打样、Illustrator",
  首饰设计: "手绘、Rhino、珠宝知识、打样",
  鞋包设计: "手绘、皮料知识、打样、Illustrator",
  花型设计: "Photoshop、手绘、配色、面料知识",
  量尺员: "量房、看图纸、细心、C1驾照",
  半挂司机: "A2驾照、道路运输从业资格证、无重大事故",
  公交司机: "A1驾照、无重大事故、耐心细致",
  校车司机: "A1驾照、无重大事故、耐心细致",
  送货司机: "C1驾照、熟悉路况、无重大事故",
  出租车司机: "C1驾照、熟悉路况、无重大事故",
  跟车员: "吃苦耐劳、有责任心、货物清点",
  押运员: "吃苦耐劳、有责任心、货物清点",
  吊车司机: "特种作业证、设备保养、安全操作",
  泵车司机: "特种作业证、设备保养、安全操作",
  压路机司机: "特种作业证、设备保养、安全操作",
  推土机司机: "特种作业证、设备保养、安全操作",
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

import { type Occupation, posts, skillsOf, type Trade, tradeOf } from "../../reference/occupations.ts";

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

/**
 * "trade: skill、… | offer、…" where there were few to choose from when the sample town was drawn. More of them would take more chances
 * from the one row, and give everybody another life.
 */
const FEW = new Map(
  `
电话/网络销售: 普通话标准 | 话术培训、提供客户资源、提成高
物流/配送: 熟悉路况 | 多劳多得、自带车优先、车辆补贴
餐饮: 健康证 | 包吃住、排班灵活、月休四天
酒店: 礼仪、英语基础 | 轮班、包食宿
旅游: 导游证、线路设计、带团经验
零售: 商品陈列 | 早晚班、员工折扣
美容/健身: 手法专业、客户维护 | 免费培训、提成高
家政/维修: 有责任心、健康证 | 上门服务、接单自由
安保: 消防证 | 包吃住、退伍军人优先
房产经纪: 新房二手房、带看 | 无责底薪、提成高
装修/安装: 经验丰富 | 自带工具、按工结算
银行/证券: 从业资格证、客户资源、风险意识
保险: 查勘定损 | 培训体系、时间自由`
    .trim()
    .split("\n")
    .map((line) => {
      const [trade = "", skills = "", offers] = line.split(/: | \| /);
      return [trade, { skills: skills.split("、"), offers: offers?.split("、") ?? [] }];
    }),
);

/** What a post of a category asks for or offers. */
export function keywordsOf(post: Occupation): readonly string[] {
  const trade = tradeOf(post.code)!;
  const { skills, offers } = FEW.get(trade.name) ?? { skills: skillsOf(post), offers: trade.offers };
  return [...skills, ...offers];
}

/** What somebody could do in such a post in a year. */
export const abilitiesIn = (post: Occupation, year: number) =>
  (FEW.get(tradeOf(post.code)!.name)?.skills ?? skillsOf(post)).filter((skill) => (SINCE[skill] ?? 0) <= year);

import { asSeen } from "../../src/shared/as_seen.ts";
import { Category } from "../../src/shared/codes.ts";
import { dictionaries } from "../reference/dictionaries.ts";
import { welfares } from "../reference/welfares.ts";

/** What people say in place of a word that posts have: "word: other words". */
const OTHERS = `
包吃住: 管吃住、供吃住、供吃供住、管吃管住、包吃包住、包食宿、供食宿、提供食宿、吃住全包、有吃有住
包吃: 管吃、管饭、包饭、包餐、工作餐、有饭吃
包住: 管住、住宿、有宿舍、宿舍、提供住宿
五险一金: 社保、五险、5险1金、5险一金、保险公积金、公积金、交社保、缴社保、上社保、交五险、六险一金
日结: 当天结、当天结账、当日结、天天结、现结、现结工资、一天一结、日薪、按天结算、当天发工资、当天拿钱、当天给钱、干一天算一天、干一天结一天
周结: 一周一结、按周结算
月结: 一月一结、按月结算
完工结: 干完结账、按工结算
双休: 周末双休、上五休二、做五休二、朝九晚五、周末休息、周末能休息、周末不上班、做五休二、休周末
不加班: 八小时、8小时、从不加班
兼职: 零工、打零工、散工、副业、兼差、打短工、半天、半天班、业余、暑期、短期、临时、干一个月、干几天
全职: 正式工、长期工
应届生: 应届、应届毕业生、毕业生、大学毕业生、刚毕业、大学生、大三、大四、在校生、快毕业
经验不限: 小白、新手、没干过、零基础、不需要经验
学历不限: 没文化、没有学历要求、初中、初中学历、初中文化、初中毕业、不看学历、不要求学历、小学、不识字
长白班: 白天、上白天班、只上白班、白班、常白班、正常班、上白班、不熬夜、朝九晚四、早九晚四、朝八晚五、早八晚五、早班、能接送孩子、能接送孩子上下学、能接孩子、能接娃
夜班: 晚班、大夜、小夜、大夜班、小夜班、夜间、夜里、通宵、凌晨、上夜班、晚上上班、能上夜班、夜里上班、值夜
上午班: 上午、早上、早晨
下午班: 中班、下午
晚上班: 晚上、晚间、傍晚
周末: 周六日、周六周日、礼拜天、星期天、周日
弹性工作: 弹性、时间自由、时间灵活、自由时间、自由
居家办公: 在家办公、居家、居家工作、居家上班、远程、远程办公、远程工作、远程上班、线上、线上办公、线上工作、线上上班、线上做、在家、在家工作、在家上班、在家做、在家干、在家就能做、在家带娃、带娃在家、在家带孩子、带孩子在家、宅家、不出门、不用出门、拿回家做、带回家做
免费班车: 班车、有班车、厂车、班车接送、有班车接送、车接车送、有车接送
带薪年假: 年假
年终奖: 年底双薪、双薪、十三薪、13薪
photoshop: ps
免费培训: 手艺、学手艺、学技术、带薪培训、包教、包教包会、有人教、有人带、免费学
国有企业: 国企、央企、编制、有编制、带编制、事业编
外资企业: 外企
民营企业: 私企、民企
已上市: 上市、上市公司
office: 办公软件、word、办公自动化
单休: 单休日、上六休一、做六休一
大小周: 单双休
排班轮休: 轮休、倒休、上一休一、做一休一、干一休一、上二休二
倒班: 两班倒、三班倒、轮班、早晚班、早中晚班
偶尔加班: 少加班
大专: 专科、大专学历、大专毕业、专科学历、大专生、专科生
本科: 本科学历、本科毕业、学士、本科生
高中: 高中学历、高中毕业、高中文化
中专/中技: 中专、中技、中专学历、中专毕业、技校、中专生、技校生
硕士: 研究生、硕士学历
全勤奖: 全勤
餐补: 饭补、餐饮补贴、有餐补
交通补助: 交通补贴、车补
通讯补助: 话补、电话补助
定期体检: 体检
意外险: 意外保险
员工旅游: 团建旅游
节日福利: 过节费
生日福利: 生日会
零食下午茶: 下午茶、零食
绩效奖金: 绩效、奖金
加班补助: 加班费、加班工资、加班有钱、加班给钱
补充医疗保险: 医疗保险
股票期权: 期权、股权
多劳多得: 计件、计件工、计件工资、按件计酬
急聘: 急招、急招人、急缺
离职: 随时到岗、马上到岗、立即到岗
c1驾照: c本、c1本、c1证
b2驾照: b本、b2本、b2证
a2驾照: a本、a2本、a2证
`;

const { settlementMethod, restTime, overtime, experience, education, nature, scale, financing } = Category;

/** In one word, what posts say of their terms: 日结, 双休, 包吃住. */
const terms = new Set([
  ..."全职、兼职、居家办公、包吃住、经验不限、学历不限、应届生、周末、英语四级、英语六级".split("、"),
  ...[settlementMethod, restTime, overtime, experience, education, nature, scale, financing].flatMap((category) =>
    dictionaries.get(category)!.map(({ name }) => asSeen(name)),
  ),
  ...welfares.map(({ label }) => label),
]);
terms.delete("不限");

const others = new Map(
  OTHERS.trim()
    .split("\n")
    .flatMap((line) => {
      const [word = "", said = ""] = line.split(": ");
      return said.split("、").map((other): [string, string] => [asSeen(other), word]);
    }),
);

const conditions = new Set(others.values());

/** What those ask for who don't want something. */
export const OPPOSITES: Partial<Record<string, string>> = {
  夜班: "长白班",
  倒班: "长白班",
  排班轮休: "长白班",
  加班: "不加班",
  经验: "经验不限",
  学历: "学历不限",
};

/** The word that posts have for what is said. */
export const inTerms = (said: string) => others.get(said) ?? said;

/** When work is done, as recruiters write it in a post. */
const HOURS = ["长白班", "夜班", "倒班"];
const hours = new RegExp(
  `(?<![不无没有])(?:${[...HOURS, ...[...others].flatMap(([word, term]) => (HOURS.includes(term) ? word : []))].join("|")})`,
  "g",
);
/** Who works in shifts does so at night, too. */
export const hoursIn = (text: string) =>
  Array.from(text.matchAll(hours), ([word]) => inTerms(word)).flatMap((one) => (one === "倒班" ? [one, "夜班"] : one));

const LODGING = "(?:食宿|吃住|住宿|宿舍)";
const NOT_OFFERED = new RegExp(
  `[不无没未][能法]?(?:有|提供|安排|解决|免费|含)*(?:[包管供]?[吃住食宿舍堂餐饭])+|${LODGING}费?用?[:：]?[需请均]?(?:自[理费付行]|自己解决|不提供|不包(?!吃)|没有)`,
  "g",
);
/** A post's text without the food and lodging that it says it doesn't offer: 不包吃住, 无宿舍, 住宿自理. */
const offeredIn = (text: string) => text.replace(NOT_OFFERED, "");

const GIVEN = "(?:有|供|包|免费)\\p{L}{0,6}";
const FOOD = new RegExp(`(?<![打面])[包管供]吃|管饭|${GIVEN}(?:食宿|吃住|工作餐)`, "u");
/** 宿舍 alone is offered where it stands by itself: 打扫宿舍 is somebody's work, as 住宿服务 is. */
const BED = new RegExp(
  `[包管供](?:吃、?[包管供]?)?住(?!宿[登服])|${GIVEN}${LODGING}(?![管登服])|(?<!\\p{L})(?:可?安排)?${LODGING}(?!\\p{L})`,
  "u",
);

/** Food and a bed, where a post's text offers them. */
export function lodgingIn(text: string): string[] {
  const offered = offeredIn(text);
  return [FOOD.test(offered) ? "包吃" : "", BED.test(offered) ? "包住" : ""].filter(Boolean);
}

/** Whether that says something of how one works, and not as what. */
export const isCondition = (word: string) => terms.has(word) || conditions.has(word);

/** All of these words, for whoever cuts a text into words. */
export const termWords = [...terms, ...others.keys(), ...others.values()];

import { Category } from "../../src/shared/codes.ts";
import { ours, type Sentence } from "../../src/shared/sentence.ts";

/**
 * The numbered lists behind every picker and filter: one line per category, "code name" items parted by "、".
 * Codes are stored in posts, companies and resumes: change a name freely, never a code.
 */
const TABLE = `
1  | 1 功能异常、2 体验不佳、3 产品建议、4 内容投诉、5 其他
2  | 0 不限、1 应届生、2 1年以内、3 1-3年、4 3-5年、5 5-10年、6 10年以上
3  | 0 不限、1 3K以下、2 3-5K、3 5-8K、4 8-12K、5 12-20K、6 20-50K、7 50K以上
4  | 0 不限、1 未融资、2 天使轮、3 A轮、4 B轮、5 C轮、6 D轮及以上、7 已上市、8 不需要融资
5  | 0 不限、1 0-20人、2 20-99人、3 100-499人、4 500-999人、5 1000-9999人、6 10000人以上
6  | 0 不限、1 初中及以下、2 中专/中技、3 高中、4 大专、5 本科、6 硕士、7 博士
7  | 1 全日制、2 非全日制
8  | 1 人事专员、2 人事主管、3 人事经理、4 招聘专员、5 招聘经理、6 行政经理、7 部门经理、8 总经理、9 创始人
9  | 1 工作经验不符、2 学历不符、3 期望薪资过高、5 距离太远、6 近期跳槽频繁、4 其他原因
12 | 1 求职者未到场、2 求职者信息不实、3 求职者态度恶劣、4 其他
33 | 0 不限、1 应届生、2 1年以内、3 1-3年、4 3-5年、5 5-10年、6 10年以上
34 | 0 离职-随时到岗、1 在职-月内到岗、2 在职-考虑机会、3 在职-暂不考虑
35 | 1 双休、2 单休、3 大小周、4 排班轮休
36 | 1 不加班、2 偶尔加班、3 弹性工作
38 | 0 不限、1 民营企业、2 国有企业、3 外资企业、4 合资企业、5 事业单位、6 股份制企业
39 | 0 全职、1 兼职
40 | 0 不限、1 1km以内、2 3km以内、3 5km以内、4 10km以内、5 20km以内
42 | 1 身份证、2 护照、3 港澳居民来往内地通行证
44 | 1 现场面试、2 视频面试、3 电话面试
46 | 1 日结、2 周结、3 月结、4 完工结
47 | 0 不限、1 周一、2 周二、3 周三、4 周四、5 周五、6 周六、7 周日
48 | 1 元/时、2 元/天、3 元/周、4 元/月
50 | 1 五险一金、2 补充医疗、3 年终奖金、4 带薪年假
51 | 1 汉族、2 满族、3 回族、4 蒙古族、5 其他民族
52 | 1 群众、2 共青团员、3 中共党员、4 民主党派
53 | 1 未婚、2 已婚
54 | 1 电话、2 微信、3 邮箱
55 | 1 职位已招满、2 面试官临时有事、3 时间需要调整、4 候选人不合适、5 其他原因
56 | 1 普通话、2 英语、3 日语、4 韩语、5 俄语
`;

/** Reasons for complaints: each has the dictionary that goes into detail, under the reason's code. */
const REASONS: Record<number, Record<string, string>> = {
  [Category.aboutRecruiters]: {
    "1301 虚假职位": "1 职位与描述不符、2 冒用其他公司名义、3 职位已停止招聘、4 工作地点不实",
    "1302 收取费用": "1 收取培训费、2 收取押金或服装费、3 收取体检费、4 诱导贷款",
    "1303 骚扰": "1 频繁发送无关信息、2 言语骚扰、3 未经同意拨打电话",
    "1304 违法违规": "1 传销、2 诈骗、3 招聘违法工作、4 歧视性条件",
    "1305 薪资不实": "1 实际薪资低于公布薪资、2 虚报奖金和福利、3 拖欠试工工资",
    "1306 面试爽约": "1 到场后没有人接待、2 面试前临时取消、3 面试地点不存在",
    "1307 其他": "1 泄露个人信息、2 要求添加其他联系方式、3 其他问题",
  },
  [Category.aboutJobSeekers]: {
    "3101 虚假简历": "1 工作经历不实、2 学历不实、3 冒用他人身份",
    "3102 骚扰": "1 频繁发送无关信息、2 言语骚扰、3 未经同意拨打电话",
    "3103 广告营销": "1 推销商品、2 推广其他平台、3 招揽代理",
    "3104 辱骂攻击": "1 辱骂、2 威胁恐吓、3 人身攻击",
    "3105 违法违规": "1 诈骗、2 传播违法信息、3 索要他人信息",
    "3106 其他": "1 泄露公司信息、2 要求添加其他联系方式、3 其他问题",
  },
};

export interface DictionaryItem {
  id: number;
  code: number;
  name: string;
  remark: string | null;
  type: number;
}

const lists = Array.from(TABLE.trim().split("\n"), (line) => line.split("|"));
for (const [category, reasons] of Object.entries(REASONS))
  lists.push([category, Object.keys(reasons).join("、")], ...Object.entries(reasons));

export const dictionaries: ReadonlyMap<number, DictionaryItem[]> = new Map(
  lists.map(([category = "", items = ""]) => {
    const type = Number.parseInt(category, 10); // a reason's name follows its code
    return [type, items.split("、").map((item) => readItem(type, item.trim()))];
  }),
);

function readItem(type: number, item: string): DictionaryItem {
  const gap = item.indexOf(" ");
  const code = Number(item.slice(0, gap));
  const remark = REASONS[type]?.[item]?.replace(/\d+ /g, "") ?? null;
  return { id: type * 100 + code, code, name: item.slice(gap + 1), remark, type };
}

export function nameOf(category: number, code: number | null | undefined): Sentence {
  return ours(dictionaries.get(category)?.find((item) => item.code === code)?.name ?? "");
}

/** Whether a code may be stored: one the category knows. */
export const knows = (category: number, code: number) =>
  dictionaries.get(category)?.some((item) => item.code === code) ?? false;

/** Codes that mean something of their own: no experience asked or had, and an education that says "and less". */
export const FRESH_GRADUATE = 1;
export const LOWEST_EDUCATION = 1;

/** Which education is more than another: 中专 and 高中 end at the same age. */
export const educationRank = (code: number) => (code > 2 ? code - 1 : code);

/** A band's name in numbers: "3K以下" ends at 3, "50K以上" has no end, "不限" has neither. */
export function bandOf(name: string): { from: number; to: number } {
  const [first = 0, second] = (name.match(/\d+/g) ?? []).map(Number);
  if (name.includes("以下") || name.includes("以内")) return { from: 0, to: first };
  return { from: first, to: second ?? Number.POSITIVE_INFINITY };
}

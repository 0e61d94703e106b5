/*
 * Tells what people of a field have studied, which certificates they can hold and which schools
 * they may come from. A text table is parsed once on load into a map by field, and the lookups
 * narrow its lists by the code of somebody's education. Code 4 is the border in both filters: from
 * there on academic certificates are allowed, and medical schools are kept apart.
 */
import { schools } from "../../reference/learning.ts";

/** What people in each field have studied, the certificates they hold and where they sit: "field: specialties | certificates | department". */
const TABLE = `
互联网/技术: 计算机科学与技术、软件工程、网络工程、信息安全、数据科学与大数据技术、人工智能、物联网工程 | 软件设计师、网络工程师、计算机三级、HCIP、大学英语六级 | 研发部
产品/项目: 软件工程、电子商务、工商管理、工程管理、市场营销 | PMP、信息系统项目管理师、大学英语六级、计算机二级 | 产品部
设计: 视觉传达设计、环境设计、产品设计、动画、数字媒体艺术、美术学 | 计算机二级、大学英语四级、普通话二级甲等 | 设计部
运营/客服: 电子商务、新闻学、传播学、汉语言文学、市场营销 | 普通话二级甲等、计算机二级、大学英语四级 | 运营部
市场/广告: 市场营销、广告学、传播学、新闻学、工商管理 | 大学英语四级、计算机二级、普通话二级甲等、C1驾照 | 市场部
销售: 市场营销、工商管理、国际经济与贸易、商务英语、电子商务 | C1驾照、大学英语四级、普通话二级乙等 | 销售部
人事/行政/法务: 人力资源管理、行政管理、工商管理、法学、汉语言文学 | 人力资源管理师三级、计算机二级、普通话二级甲等、大学英语四级 | 综合部
财务/审计/税务: 会计学、财务管理、审计学、金融学、经济学 | 初级会计师、中级会计师、税务师、初级经济师、计算机二级 | 财务部
高级管理: 工商管理、经济学、市场营销、财务管理、工程管理 | PMP、中级经济师、大学英语六级、C1驾照 | 总经办
生产制造: 机械设计制造及其自动化、机电一体化技术、数控技术、模具设计与制造、材料科学与工程、安全工程 | 低压电工证、焊工证、叉车证、安全员证 | 生产部
电子/电气/通信: 电子信息工程、通信工程、自动化、电气工程及其自动化、物联网工程 | 低压电工证、高压电工证、登高证、计算机二级 | 技术部
采购/贸易: 国际经济与贸易、供应链管理、商务英语、物流管理、工商管理 | 大学英语六级、初级经济师、计算机二级、C1驾照 | 采购部
物流/仓储/司机: 物流管理、物流工程、供应链管理、汽车检测与维修技术 | C1驾照、B2驾照、叉车证、道路运输从业资格证 | 物流部
餐饮/酒店/旅游: 旅游管理、酒店管理、烹饪工艺与营养、食品科学与工程 | 健康证、厨师证、导游证、普通话二级甲等 | 营运部
零售/生活服务: 市场营销、工商管理、电子商务、酒店管理 | 健康证、C1驾照、普通话二级乙等 | 服务部
房地产/建筑: 土木工程、工程造价、建筑学、建筑工程技术、工程管理、测绘工程 | 二级建造师、施工员证、资料员证、安全员证、C1驾照 | 工程部
教育培训: 学前教育、小学教育、教育学、体育教育、音乐学、英语、汉语言文学 | 小学教师资格证、初级中学教师资格证、普通话二级甲等、大学英语六级 | 教学部
医疗健康: 护理学、临床医学、药学、中医学、康复治疗技术、医学检验技术 | 护士执业证、执业药师、健康管理师、康复治疗师证 | 医务部
金融: 金融学、经济学、国际经济与贸易、财务管理、会计学 | 证券从业资格、基金从业资格、银行从业资格、初级经济师 | 业务部
影视/直播: 数字媒体艺术、动画、新闻学、传播学、广告学 | 普通话一级乙等、普通话二级甲等、计算机二级 | 内容部
农林/环保: 农学、园林、园艺、畜牧兽医、环境工程、化学工程与工艺 | C1驾照、安全员证、低压电工证 | 技术部
`;

/**
 * The separators have to be exact: ": " after the field, " | " between the three parts and "、"
 * within a list. Slashes belong to the field's name.
 */
const studies = new Map(
  TABLE.trim()
    .split("\n")
    .map((line) => {
      const [field = "", items = ""] = line.split(": ");
      const [specialties = "", certificates = "", department = ""] = items.split(" | ");
      return [
        field,
        { specialties: specialties.split("、"), certificates: certificates.split("、"), department },
      ] as const;
    }),
);

export const studiesOf = (field: string) => studies.get(field)!;

/** Certificates that take a degree. */
const ACADEMIC = /大学英语|计算机|PMP|师$|教师|导游/;
/**
 * The result can be empty: below code 4, every certificate of 财务/审计/税务 is dropped, as four end in
 * 师 and the fifth is 计算机二级.
 */
export const certificatesFor = (field: string, background: number) =>
  studiesOf(field).certificates.filter((name) => background >= 4 || !ACADEMIC.test(name));

/** Where people with an education of each code have got it; whoever heals has learnt it at a school for that. */
const DEGREE = /大学$|^(?!.*职业).*学院$/;
/**
 * The position is the code of the education. The pattern for 0 matches only an empty name, so no
 * named school is found there.
 */
const SCHOOLS = [/^$/, /中学/, /学校$/, /中学/, /职业.*学院$/, DEGREE, /大学$/, /大学$/];
const MEDICAL = /卫生|医科|华北理工/;
/**
 * From code 4 on, medical schools go to 医疗健康 alone, and that field gets no others.
 */
export const schoolsFor = (field: string, background: number) =>
  schools.filter(
    ({ name }) => SCHOOLS[background]!.test(name) && (background < 4 || MEDICAL.test(name) === (field === "医疗健康")),
  );

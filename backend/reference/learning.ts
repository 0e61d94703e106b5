/*
 * Turns three texts into the lists that a resume's pickers offer, once, when the module loads.
 * Schools and specialties become flat lists numbered from 1; certificates become a tree, up to
 * three levels deep, whose codes tell the level. Numbers come from the position in the text, so
 * putting an entry in the middle shifts those behind it. Only the schools depend on the town, and
 * they are filtered after they are numbered.
 */
import { isSampleTown } from "./areas.ts";

/**
 * What resumes are filled in with: certificates by kind, schools, specialties. Whoever misses theirs enters it. A code is made of an
 * entry's place, and nobody is known by it: resumes hold the names.
 */
const CERTIFICATES = `
语言: 大学英语=大学英语四级/大学英语六级、专业英语=专业英语四级/专业英语八级、日语能力考试=日语N1/日语N2/日语N3、普通话=普通话一级乙等/普通话二级甲等/普通话二级乙等、雅思、托福
计算机: 全国计算机等级考试=计算机二级/计算机三级/计算机四级、软考=程序员/软件设计师/网络工程师/信息系统项目管理师、华为认证=HCIA/HCIP/HCIE、PMP
财会金融: 会计职称=初级会计师/中级会计师/高级会计师、注册会计师、税务师、证券从业资格、基金从业资格、银行从业资格、经济师=初级经济师/中级经济师/高级经济师
教育: 教师资格证=幼儿园教师资格证/小学教师资格证/初级中学教师资格证/高级中学教师资格证、心理咨询师、育婴师证、幼儿园保育员证
法律人事: 法律职业资格证、人力资源管理师=人力资源管理师三级/人力资源管理师二级/人力资源管理师一级、社会工作者、专利代理师
工程建筑: 建造师=二级建造师/一级建造师、造价工程师、监理工程师、安全员证、施工员证、资料员证、消防设施操作员
医疗: 护士执业证、执业医师、执业药师、康复治疗师证、健康管理师、健康证、养老护理员证、母婴护理员证
技能操作: 电工证=低压电工证/高压电工证、焊工证、叉车证、登高证、厨师证、保安员证、美容师证、高处作业证、电梯作业证、起重机作业证、锅炉作业证、制冷与空调作业证、特种设备作业人员证、特种设备安全管理员证、挖掘机操作证、家政服务员证、美发师证
驾驶: 驾驶证=C1驾照/B2驾照/A2驾照/A1驾照/C2驾照/B1驾照/D驾照、道路运输从业资格证、网约车驾驶员证、导游证
`;

const SCHOOLS =
  "廊坊师范学院、北华航天工业学院、河北东方学院、防灾科技学院、华北科技学院、中国人民警察大学、廊坊职业技术学院、廊坊卫生职业学院、廊坊燕京职业技术学院、廊坊市电子信息工程学校、河北工业大学、燕山大学、河北大学、河北师范大学、河北农业大学、华北电力大学、华北理工大学、石家庄铁道大学、河北经贸大学、河北科技大学、河北医科大学、河北地质大学、北京大学、清华大学、中国人民大学、北京师范大学、北京航空航天大学、北京理工大学、北京交通大学、北京科技大学、北京工业大学、北京林业大学、北京联合大学、首都经济贸易大学、南开大学、天津大学、天津师范大学、天津理工大学、天津科技大学、天津职业技术师范大学、天津商业大学、山东大学、中国海洋大学、山东科技大学、郑州大学、河南大学、武汉大学、华中科技大学、复旦大学、上海交通大学、同济大学、浙江大学、南京大学、东南大学、中山大学、四川大学、西安交通大学、西北工业大学、吉林大学、哈尔滨工业大学、大连理工大学、东北大学、内蒙古大学、山西大学、太原理工大学、兰州大学、重庆大学、湖南大学、中南大学、厦门大学、保定学院、沧州师范学院、唐山学院、邢台学院、石家庄职业技术学院、河北石油职业技术大学、三河市第一中学、廊坊市第一中学、香河县第一中学、固安县第一中学、霸州市第一中学、廊坊市管道局中学、三河市第二中学、三河市第三中学、三河市新集中学、三河市职业技术教育中心、大厂回族自治县高级中学、大厂回族自治县职业技术教育中心、香河县职业技术教育中心、廊坊市第八高级中学、廊坊市食品工程学校、北京市通州区潞河中学、北京市通州区运河中学、北京市平谷中学、北京市顺义牛栏山第一中学、天津市蓟州区第一中学、天津市宝坻区第一中学、北京新城职业学校、北京市商业学校、北京金隅科技学校、燕京理工学院、北京物资学院、北京工商大学、北京信息科技大学、首都师范大学";

const SPECIALTIES =
  "计算机科学与技术、软件工程、网络工程、信息安全、数据科学与大数据技术、人工智能、电子信息工程、通信工程、物联网工程、自动化、电气工程及其自动化、机械设计制造及其自动化、机电一体化技术、数控技术、模具设计与制造、材料科学与工程、土木工程、工程造价、建筑学、建筑工程技术、工程管理、物流管理、物流工程、供应链管理、市场营销、电子商务、工商管理、人力资源管理、行政管理、会计学、财务管理、审计学、金融学、国际经济与贸易、经济学、法学、汉语言文学、英语、商务英语、日语、新闻学、广告学、传播学、视觉传达设计、环境设计、产品设计、动画、数字媒体艺术、学前教育、小学教育、教育学、体育教育、音乐学、美术学、护理学、临床医学、药学、中医学、康复治疗技术、医学检验技术、食品科学与工程、生物工程、化学工程与工艺、环境工程、旅游管理、酒店管理、烹饪工艺与营养、汽车检测与维修技术、新能源汽车技术、农学、园林、园艺、畜牧兽医、安全工程、消防工程、飞行器制造工程、测绘工程、汽车运用与维修、焊接技术应用、美容美体、美发与形象设计、机械加工技术、机电技术应用、数控技术应用、电子技术应用、电气设备运行与控制、制冷和空调设备运行与维护、电梯安装与维修保养、计算机应用、计算机平面设计、会计事务、物流服务与管理、幼儿保育、中餐烹饪、西餐烹饪、高星级饭店运营与管理、航空服务、城市轨道交通运营服务、服装设计与工艺、建筑工程施工、药剂、计算机应用技术、计算机网络技术、车辆工程、应急技术与管理、化学、应用化学、物理学、数学与应用数学、统计学、生物科学、历史学、心理学、社会工作、公共事业管理、口腔医学、中药学、针灸推拿学";

/**
 * The shape of DictionaryItem, except that remark is always null here.
 */
interface Named {
  id: number;
  code: number;
  name: string;
  remark: null;
  type: number;
}

/**
 * Codes start at 1 in each list, while ids also carry the type: the first school is id 61001, code
 * 1, and the first specialty id 62001, code 1. Ids of neighbouring types stay apart as long as a
 * list has fewer than a thousand names.
 */
const named = (text: string, type: number): Named[] =>
  text.split("、").map((name, place) => ({ id: type * 1000 + place + 1, code: place + 1, name, remark: null, type }));

/** Around the sample town: nobody elsewhere is offered them. */
const NEARBY = /^(?:廊坊|燕京)|(?:中学|学校|教育中心)$/;

/**
 * Numbering comes before filtering, so a school has the same code in every town: 河北工业大学 is 11 even
 * where 廊坊师范学院 and others before it are dropped. The pattern looks at how a name begins or ends:
 * 北京市平谷中学 goes for its ending, 华北科技学院 stays.
 */
export const schools = named(SCHOOLS, 61).filter(({ name }) => isSampleTown || !NEARBY.test(name));
export const specialties = named(SPECIALTIES, 62);

/** Kinds of certificates, the certificates, and the levels of those that have some. */
export const certificates: readonly Certificate[] = CERTIFICATES.trim()
  .split("\n")
  .map((line, group) => {
    const [name = "", items = ""] = line.split(": ");
    // Kinds are 10000 apart and their certificates 100 apart, which leaves room for 99
    // certificates in a kind and 99 levels in a certificate.
    return certificate((group + 1) * 10000, name, items.split("、"), 100);
  });

/**
 * subList is null, not an empty list, where nothing lies below: 雅思 has no levels.
 */
export interface Certificate extends Named {
  subList: Certificate[] | null;
}

/**
 * Calls itself for each item with the code worked out from its parent's: 语言 is 10000, 大学英语 10100,
 * 大学英语六级 10102. The recursion ends by itself, since an item without "=" passes on an empty list.
 */
function certificate(code: number, name: string, items: string[], step: number): Certificate {
  const subList = items.map((item, place) => {
    const [title = "", levels] = item.split("=");
    return certificate(code + (place + 1) * step, title, levels?.split("/") ?? [], 1);
  });
  return { id: code, code, name, remark: null, type: 63, subList: subList.length > 0 ? subList : null };
}

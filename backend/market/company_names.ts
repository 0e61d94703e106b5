import { asSeen } from "../../src/utils/as_seen.ts";

/** Places that stand before a name without saying of what rank they are: this town, those around it, and the provinces. */
const PLACES =
  "中国|北京|天津|上海|重庆|河北|山西|内蒙古|辽宁|吉林|黑龙江|江苏|浙江|安徽|福建|江西|山东|河南|湖北|湖南|广东|广西|海南|四川|贵州|云南|西藏|陕西|甘肃|青海|宁夏|新疆|廊坊|三河|燕郊|大厂|香河|固安|永清|霸州|文安|广阳|安次|通州|唐山|保定|石家庄";
const RANK =
  "回族自治县|壮族自治区|回族自治区|维吾尔自治区|自治区|高新技术产业开发区|经济技术开发区|高新区|开发区|[省市区县镇乡]";

/** Others are known by their rank, unless that is part of another word: 好又多超市, 龙阳城市之光, 花都市场. */
const PLACE = new RegExp(`^(?:(${PLACES})(?:${RANK})?|(.{2,3})(?:省|县|自治区|(?<![超夜门股菜城都])市(?![场政民])))`);

/** What follows it is a branch's own name. */
const LIMITED = /(?:股份|责任)*有限(?:责任)?公司.*$/;
const FORM = /(?:股份|集团|总|分)?公司$|集团$|股份$|个体工商户$|(?:普通|有限)合伙$/;
/** What stands in brackets, which may also be the town. */
const ASIDE = new RegExp(`\\((?:${PLACES}|集团|有限合伙|普通合伙|个体工商户|筹)(?:${RANK})?\\)`, "g");
const MARKS = /[()[\]【】{}<>《》“”"'‘’·•.,，、。;:：_\-—–&]/g;

/** What many have in their names, and what alone names none of them. */
const TRADE =
  /^(?:电子|科技|技术|网络|信息|软件|数据|智能|互联网|通信|通讯|电气|电器|电力|自动化|商贸|贸易|经贸|工贸|实业|商务|国际|物流|运输|货运|快递|仓储|配送|供应链|建筑|建设|建材|建工|装饰|装修|装潢|工程|机械|设备|制造|加工|制品|金属|五金|塑料|橡胶|化工|印刷|包装|餐饮|酒店|宾馆|饭店|饭馆|食品|饮料|超市|便利|百货|商场|商行|商业|教育|培训|学校|幼儿园|医院|诊所|门诊|口腔|药店|药房|大药房|医疗|医药|器械|制药|生物|服装|服饰|纺织|家具|家居|家政|保洁|保安|安保|物业|管理|服务|咨询|企业|人力资源|人才|劳务|派遣|外包|广告|传媒|文化|传播|影视|房地产|房产|地产|置业|中介|经纪|开发|发展|投资|金融|保险|银行|汽车|汽修|维修|修理|销售|零售|批发|环保|能源|新能源|光伏|农业|种植|养殖|园林|绿化|美容|美发|健身|体育|旅游|娱乐|新|大|小|厂|店|部|院|所|中心|集团)+$/;

/**
 * A company's name as it is compared with what people write: without town and legal form, so that 三河市汀禾科技有限公司 and 汀禾科技 are
 * the same. Where nothing but a trade would be left, the town stays: 三河电子 is not every 电子. Empty where nothing names a company.
 */
export function comparedName(name: string): string {
  let rest = asSeen(name).replace(ASIDE, "").replace(LIMITED, "").replace(MARKS, "");
  while (FORM.test(rest)) rest = rest.replace(FORM, "");
  let town = "";
  for (let place = PLACE.exec(rest); place; place = PLACE.exec(rest)) {
    town = place[1] ?? place[2] ?? "";
    rest = rest.slice(place[0].length);
  }
  return rest.length < 2 || TRADE.test(rest) ? town + rest : rest;
}

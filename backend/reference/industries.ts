/*
 * Parses the table into a tree of groups with their industries, checks the codes while the module
 * loads, and flattens the tree into a map from code to name. What starts from a code goes through
 * that map; what starts from typed words walks the tree, since the map keeps no other names. Which
 * group an industry belongs to is never looked up: it follows from the code's arithmetic, so the
 * check has to hold for the rest to be right.
 */
import { isCalled } from "../../src/shared/as_seen.ts";
import { ours } from "../../src/shared/sentence.ts";
import { type CodedEntry, codedEntry, expectOwnCodes } from "./own_codes.ts";

/**
 * Industries by group: "code group: code industry、code industry=other name/other name、…". Codes are stored: an entry keeps its own,
 * and stays. A new one stands wherever it should be shown, with the next free code of its group.
 */
const TABLE = `
100 互联网/AI: 101 互联网、102 电子商务=网店/电商、103 计算机软件=软件、104 人工智能、105 云计算、106 大数据、107 游戏、108 社交网络、109 在线教育、110 企业服务、111 信息安全、112 智能硬件
200 电子/通信/半导体: 201 电子信息=电子厂、202 半导体/芯片、203 通信设备、204 物联网、205 计算机硬件、206 消费电子、207 仪器仪表
300 服务业: 301 餐饮=饭店/餐馆/饭馆/餐厅/小吃/火锅店/面馆/烧烤店/奶茶店/咖啡店/早餐店/快餐店/食堂、302 酒店/民宿=宾馆/旅馆、303 美容/美发=理发店/美容院/发廊/美甲店/养生馆、304 家政服务=保洁/保姆/月子中心/搬家/干洗店、305 婚庆/摄影=影楼/照相馆、306 休闲/娱乐=KTV/网吧/洗浴/足疗/台球厅/电影院/棋牌室、307 运动/健身=健身房、308 维修服务=修理/修手机/修电脑/开锁、309 物业管理=小区、310 保安服务=保安公司
400 消费品/批发/零售: 401 批发/零售=超市/商场/便利店/小卖部/水果店/菜市场/手机店/五金店/眼镜店/花店/文具店/书店/宠物店/彩票店、402 食品/饮料=食品厂、403 日化用品、404 服装/纺织=服装厂/服装店/制衣/鞋店、405 家具/家居=家具厂、406 家用电器、407 珠宝/首饰=金店、408 母婴用品=母婴店、409 烟酒=烟酒店
500 房地产/建筑: 501 房地产开发经营、502 房地产中介=房产中介/中介/卖房/租房、503 工程施工=工地/建筑公司、504 建筑设计、505 装修装饰=装修公司、506 建材=建材店/瓷砖/门窗、507 园林绿化、508 土木工程
600 教育培训: 601 学前教育=幼儿园/托儿所/早教、602 培训机构=培训班/补习班/辅导班/托管班/兴趣班/舞蹈、603 学校/学历教育=中学/小学、604 职业培训=驾校/技校、605 学术/科研、606 留学服务
700 广告/传媒/文化: 701 广告/公关/会展=广告公司/打印店、702 新闻/出版、703 广播/影视、704 文化/艺术、705 体育、706 短视频/直播
800 制造业: 801 机械设备/机电=机械厂/工厂、802 汽车零部件=汽配、803 电气机械、804 橡胶/塑料制品=塑料厂、805 金属制品、806 印刷/包装=印刷厂、807 化工=化工厂、808 自动化设备、809 非金属矿物制品
900 专业服务: 901 咨询、902 财务/审计/税务=会计公司/代账公司、903 法律=律师事务所、904 人力资源服务=劳务公司/中介、905 检测/认证、906 翻译、907 知识产权
1000 制药/医疗: 1001 制药=药厂、1002 医疗服务=医院/诊所/牙科/口腔、1003 医疗器械、1004 生物工程、1005 医美服务、1006 药店=药房、1007 养老服务=养老院/敬老院
1100 汽车: 1101 汽车经销商=4S店/卖车、1102 汽车维修/保养=汽修厂/修车/修理厂/4S店/洗车店/汽车美容/轮胎店、1103 新能源汽车、1104 汽车租赁、1105 二手车
1200 交通运输/物流: 1201 快递=快递公司/送快递/驿站、1202 仓储=仓库、1203 道路运输=物流/车队/货运、1204 货代/报关、1205 同城配送=外卖/跑腿、1206 供应链服务
1300 能源/化工/环保: 1301 新能源、1302 环保=环卫/废品回收、1303 电力/热力/燃气/水利=供电/供暖/煤气/自来水、1304 光伏、1305 石油/石化=加油站、1306 检测监测
1400 金融: 1401 银行、1402 保险、1403 证券/期货、1404 基金、1405 投资/融资、1406 互联网金融、1407 融资租赁
1500 政府/非营利: 1501 政府/公共事业=政务/事业单位、1502 社会组织、1503 公益基金会、1504 社区服务=居委会
1600 农林牧渔: 1601 农业种植=种地/种菜/大棚/农场、1602 林业、1603 畜牧养殖=养殖场/养猪/养鸡、1604 渔业=养鱼、1605 农资农机、1606 农产品加工
1700 会展/旅游: 1701 旅行社=旅游、1702 景区=旅游、1703 会议会展、1704 票务、1705 研学活动
`;

/**
 * Both levels are read by the same parser: "302 酒店/民宿=宾馆/旅馆" becomes code 302, name "酒店/民宿" and
 * remark "宾馆、旅馆". A slash before the "=" is part of the name, one after it parts two other names.
 */
export const industries: readonly CodedEntry[] = TABLE.trim()
  .split("\n")
  .map((line) => {
    const [group = "", leaves = ""] = line.split(": ");
    return codedEntry(
      group,
      leaves.split("、").map((leaf) => codedEntry(leaf, null)),
    );
  });
// With a step of 100, groups may have 100 to 9900, and those in group 300 may have 301 to 399. A
// code outside of that or used twice throws here, so nothing that imports the module starts.
expectOwnCodes("backend/reference/industries.ts", industries, 100);

/**
 * Groups and industries fit in one map because a group's code ends in 00 and an industry's
 * doesn't. Each group is followed by its own industries, an order that industriesIn passes on.
 */
const names = new Map(
  industries.flatMap((group) => [group, ...(group.subList ?? [])]).map((one) => [one.code, one.name]),
);

export const industryName = (code: number) => ours(names.get(code) ?? "");
/**
 * 302 gives 300, and a group's code gives itself. That is why industriesIn(300) returns 300 along
 * with 301 to 310, but industriesIn(302) only 302.
 */
export const industryGroup = (code: number) => Math.floor(code / 100) * 100;

/** The codes of those that people call so: 医院 is 医疗服务. */
export const industriesCalled = (typed: string): number[] =>
  industries.flatMap(({ subList }) => subList ?? []).flatMap((one) => (isCalled(one, typed) ? one.code : []));

/** An industry, or all that lie in a group. */
export const industriesIn = (asked: number): number[] =>
  [...names.keys()].filter((code) => code === asked || industryGroup(code) === asked);

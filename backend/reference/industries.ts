import { ours } from "../../src/shared/sentence.ts";

/**
 * Industries by group: "group: industry、industry=other name/other name、…". A code is made of an entry's place, and is stored: add
 * at the end of a line or of the table.
 */
const TABLE = `
互联网/AI: 互联网、电子商务=网店/电商、计算机软件=软件、人工智能、云计算、大数据、游戏、社交网络、在线教育、企业服务、信息安全、智能硬件
电子/通信/半导体: 电子信息=电子厂、半导体/芯片、通信设备、物联网、计算机硬件、消费电子、仪器仪表
服务业: 餐饮=饭店/餐馆/饭馆/餐厅/小吃/火锅店/面馆/烧烤店/奶茶店/咖啡店/早餐店/快餐店/食堂、酒店/民宿=宾馆/旅馆、美容/美发=理发店/美容院/发廊/美甲店/养生馆、家政服务=保洁/保姆/月子中心/搬家/干洗店、婚庆/摄影=影楼/照相馆、休闲/娱乐=KTV/网吧/洗浴/足疗/台球厅/电影院/棋牌室、运动/健身=健身房、维修服务=修理/修手机/修电脑/开锁、物业管理=小区、保安服务=保安公司
消费品/批发/零售: 批发/零售=超市/商场/便利店/小卖部/水果店/菜市场/手机店/五金店/眼镜店/花店/文具店/书店/宠物店/彩票店、食品/饮料=食品厂、日化用品、服装/纺织=服装厂/服装店/制衣/鞋店、家具/家居=家具厂、家用电器、珠宝/首饰=金店、母婴用品=母婴店、烟酒=烟酒店
房地产/建筑: 房地产开发经营、房地产中介=房产中介/中介/卖房/租房、工程施工=工地/建筑公司、建筑设计、装修装饰=装修公司、建材=建材店/瓷砖/门窗、园林绿化、土木工程
教育培训: 学前教育=幼儿园/托儿所/早教、培训机构=培训班/补习班/辅导班/托管班/兴趣班/舞蹈、学校/学历教育=中学/小学、职业培训=驾校/技校、学术/科研、留学服务
广告/传媒/文化: 广告/公关/会展=广告公司/打印店、新闻/出版、广播/影视、文化/艺术、体育、短视频/直播
制造业: 机械设备/机电=机械厂/工厂、汽车零部件=汽配、电气机械、橡胶/塑料制品=塑料厂、金属制品、印刷/包装=印刷厂、化工=化工厂、自动化设备、非金属矿物制品
专业服务: 咨询、财务/审计/税务=会计公司/代账公司、法律=律师事务所、人力资源服务=劳务公司/中介、检测/认证、翻译、知识产权
制药/医疗: 制药=药厂、医疗服务=医院/诊所/牙科/口腔、医疗器械、生物工程、医美服务、药店=药房、养老服务=养老院/敬老院
汽车: 汽车经销商=4S店/卖车、汽车维修/保养=汽修厂/修车/修理厂/4S店/洗车店/汽车美容/轮胎店、新能源汽车、汽车租赁、二手车
交通运输/物流: 快递=快递公司/送快递/驿站、仓储=仓库、道路运输=物流/车队/货运、货代/报关、同城配送=外卖/跑腿、供应链服务
能源/化工/环保: 新能源、环保=环卫/废品回收、电力/热力/燃气/水利=供电/供暖/煤气/自来水、光伏、石油/石化=加油站、检测监测
金融: 银行、保险、证券/期货、基金、投资/融资、互联网金融、融资租赁
政府/非营利: 政府/公共事业=政务/事业单位、社会组织、公益基金会、社区服务=居委会
农林牧渔: 农业种植=种地/种菜/大棚/农场、林业、畜牧养殖=养殖场/养猪/养鸡、渔业=养鱼、农资农机、农产品加工
会展/旅游: 旅行社=旅游、景区=旅游、会议会展、票务、研学活动
`;

export interface Industry {
  id: string;
  code: number;
  name: string;
  /** Its other names, joined by "、". */
  remark: string | null;
  subList: Industry[] | null;
}

function node(code: number, names: string, subList: Industry[] | null): Industry {
  const [name = "", others] = names.split("=");
  return { id: String(code), code, name, remark: others?.replaceAll("/", "、") ?? null, subList };
}

export const industries: readonly Industry[] = TABLE.trim()
  .split("\n")
  .map((line, group) => {
    const [name = "", leaves = ""] = line.split(": ");
    const code = (group + 1) * 100;
    return node(
      code,
      name,
      leaves.split("、").map((leaf, place) => node(code + place + 1, leaf, null)),
    );
  });

const names = new Map(
  industries.flatMap((group) => [group, ...(group.subList ?? [])]).map((one) => [one.code, one.name]),
);

export const industryName = (code: number) => ours(names.get(code) ?? "");
export const industryGroup = (code: number) => Math.floor(code / 100) * 100;

/** An industry, or all that lie in a group. */
export const industriesIn = (asked: number): number[] =>
  [...names.keys()].filter((code) => code === asked || industryGroup(code) === asked);

import { industries } from "../../reference/industries.ts";
import { trades } from "../../reference/occupations.ts";
import { places } from "../../reference/places.ts";
import type { Company, Post } from "../world.ts";
import { type SampleCompany, sampleCompany } from "./companies.ts";
import { type Employer, samplePost } from "./posts.ts";
import type { Sampler } from "./sampler.ts";
import { FIRM_NAMES } from "./texts.ts";

/** Groups of industries: endings of their firms' names | buildings | what they do | trades they hire for */
const GROUPS: Record<string, string> = {
  "互联网/AI":
    "网络、信息科技 | 商 | 为本地企业提供网站、小程序与数据服务 | 后端开发、前端/移动开发、技术支持、内容/用户运营",
  "电子/通信/半导体":
    "电子科技 | 工 | 生产与维护电子设备，服务京津冀的工厂和楼宇 | 电子/硬件、电气/通信、普工/技工、质量/安全",
  服务业: "生活服务 | 商住 | 在社区里做了多年，老顾客占了大半 | 家政/维修、美容/健身、餐饮、客服",
  "消费品/批发/零售": "商贸 | 商住 | 经营批发与门店零售，货品齐全，送货上门 | 零售、门店销售、仓储、采购",
  "房地产/建筑": "建筑工程 | 商 | 承接本地住宅与商铺的设计、施工与租售 | 工程施工、装修/安装、物业、房产经纪",
  教育培训: "教育咨询 | 商住 | 小班授课，老师稳定，家长口碑好 | 教师、教务/咨询、职业培训",
  "广告/传媒/文化": "文化传媒 | 商 | 为本地商家策划活动、拍摄短视频和制作广告 | 广告/会展、影像/动画、直播、编辑/审核",
  制造业: "机械制造 | 工 | 按图加工，小批量、交货快，长期为大厂配套 | 普工/技工、数控/模具、质量/安全、生产管理",
  专业服务: "企业管理咨询 | 商 | 为中小企业代办财税、人事、法务与认证 | 财务管理、法务、客服、行政",
  "制药/医疗": "健康科技 | 商住 | 为周边居民提供诊疗、用药与康复服务 | 护理/医生、药店/医药、生物/器械",
  汽车: "汽车服务 | 商工 | 卖车、修车、租车一站办好，价格透明 | 行业销售、普工/技工、司机",
  "交通运输/物流": "运输 | 工 | 自有车队，每天往返北京、天津和周边县市 | 司机、物流/配送、仓储、客服",
  "能源/化工/环保": "环保能源 | 工 | 负责设备安装、运行与检测，项目遍布周边园区 | 环保/能源、电气/通信、质量/安全",
  金融: "金融服务 | 商 | 为居民和小微企业办理贷款、保险与理财 | 银行/证券、保险、客服",
  "政府/非营利": "公共服务 | 商住 | 承接社区服务与公益项目，工作稳定 | 行政、客服、安保",
  农林牧渔: "农业科技 | 工 | 种植、养殖与加工一体，产品供应京津市场 | 农林牧渔、仓储、司机",
  "会展/旅游": "旅游文化 | 商 | 组织研学、会议与周边游，一年四季都有活动 | 旅游、酒店、市场/营销",
};

/** Every industry has so many companies at least, and they sit in as many streets. */
const ENOUGH = 3;

/** Firms for the industries in which too few others are. */
export function sampleFirms(sampler: Sampler, others: readonly Company[]): SampleCompany[] {
  const { random } = sampler;
  const names = random.sample(FIRM_NAMES, FIRM_NAMES.length);
  return industries.flatMap((group) => {
    const [endings = "", kinds = "", story = "", hires = ""] = GROUPS[group.name]!.split(" | ");
    const sites = places.filter(({ kind }) => kinds.includes(kind));
    return group.subList!.flatMap(({ code }) => {
      const there = others.filter(({ trade }) => trade === code);
      const taken = new Set(there.flatMap(({ addresses }) => addresses.map(({ street }) => street)));
      const free = random.sample(sites, sites.length).filter(({ street }) => !taken.has(street.name));
      const spread = [...new Map(free.map((site) => [site.street, site])).values()];
      return spread.slice(0, Math.max(0, ENOUGH - Math.min(there.length, taken.size))).map((site) => {
        const ending = random.pick(endings.split("、"));
        const branches = [...new Set([site, random.pick(spread)])];
        return {
          company: sampleCompany(sampler, names.pop()!, ending, code, branches, story),
          trades: hires.split("、"),
        };
      });
    });
  });
}

/** A post or two in each of the trades that it hires for. */
export function sampleFirmPosts(sampler: Sampler, firm: Employer): Post[] {
  return trades
    .filter(({ name }) => firm.trades.includes(name))
    .map((trade) => samplePost(sampler, firm, trade, sampler.random.pick(trade.posts), 1));
}

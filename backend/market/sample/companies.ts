import type { Random } from "../../random.ts";
import { bandOf, Category, nameOf } from "../../reference/dictionaries.ts";
import { industries } from "../../reference/industries.ts";
import { type Place, type PlaceKind, places } from "../../reference/places.ts";
import type { Company, WorkAddress } from "../world.ts";
import { personName, type Sampler } from "./sampler.ts";
import { BRANDS, SENIOR_STORIES } from "./texts.ts";

/**
 * Lines of business: how many companies | industries | endings of their names | buildings | addresses each |
 * what they do | trades they hire for
 */
const LINES = `
8 | 计算机软件、互联网、企业服务、人工智能、信息安全 | 科技、软件、信息技术 | 商 | 1 | 专注于企业数字化软件的研发与服务，产品覆盖办公协同、智慧园区与数据分析 | 后端开发、前端/移动开发、测试/运维、数据/人工智能、技术支持、产品经理、项目管理、视觉/交互设计、内容/用户运营
5 | 电子商务、服装/纺织、日化用品 | 电子商务、商贸 | 商工 | 1 | 主营家居日用与服饰的线上销售，在多个平台拥有旗舰店和成熟的直播团队 | 电商运营、直播、客服、视觉/交互设计、仓储、影像/动画、编辑/审核
3 | 半导体/芯片、物联网、通信设备 | 电子、微电子 | 工 | 1 | 从事智能传感器与通信模块的研发生产，产品用于工业控制和智能家居 | 电子/硬件、电气/通信、质量/安全、普工/技工、生产管理、采购
8 | 机械设备/机电、汽车零部件、自动化设备、金属制品、橡胶/塑料制品 | 机械、智能装备、精密制造 | 工 | 1 | 集研发、生产、销售于一体的制造企业，为汽车、轨道交通等行业提供零部件与成套设备 | 普工/技工、数控/模具、机械/自动化、质量/安全、生产管理、采购、外贸销售、电气/通信
3 | 食品/饮料、家具/家居、印刷/包装 | 食品、家居 | 工 | 1 | 坚持好原料、好工艺，产品销往京津冀及全国多个城市 | 普工/技工、生产管理、质量/安全、仓储、销售、工业/空间设计、采购
7 | 餐饮 | 餐饮管理 | 商住 | 4 | 以家常味道和用心服务赢得口碑的连锁餐饮品牌，门店分布在三河与燕郊各大商圈 | 餐饮、零售、高级管理
3 | 酒店/民宿、旅行社、景区 | 酒店管理、国际旅行社 | 商 | 2 | 为商务与休闲客人提供舒适的住宿、餐饮与出行服务 | 酒店、旅游、餐饮、安保
6 | 批发/零售、母婴用品、珠宝/首饰 | 商贸、超市 | 商住 | 4 | 深耕社区零售多年，用实惠的价格和丰富的商品服务周边居民 | 零售、门店销售、仓储、采购、市场/营销
5 | 快递、仓储、同城配送、道路运输 | 物流、供应链 | 工 | 2 | 为电商与制造企业提供仓储、干线与同城配送一体化服务 | 物流/配送、仓储、司机、贸易/报关、客服
5 | 培训机构、学前教育、职业培训、在线教育 | 教育科技、教育咨询 | 商住 | 3 | 用专业课程和温暖陪伴帮助孩子与成人持续成长，累计服务学员上万名 | 教师、教务/咨询、职业培训、市场/营销
4 | 医疗服务、医疗器械、药店 | 医疗科技、大药房 | 商住 | 2 | 秉持仁心与专业，为周边居民提供医疗、康复与健康管理服务 | 护理/医生、药店/医药、生物/器械、行业销售
5 | 房地产中介、房地产开发经营 | 房地产经纪、置业 | 商住 | 3 | 为客户提供新房、二手房与租赁的一站式服务，坚持真实房源 | 房产经纪、行业销售、物业、电话/网络销售
5 | 工程施工、装修装饰、建筑设计 | 建筑工程、装饰工程 | 商 | 1 | 承接住宅、商业与市政项目的设计与施工，多次获得优质工程称号 | 工程施工、装修/安装、工业/空间设计、财务管理、法务
4 | 广告/公关/会展、短视频/直播、广播/影视 | 文化传媒、广告 | 商 | 1 | 提供品牌策划、短视频制作与直播服务，作品风格年轻而有温度 | 影像/动画、影视制作、直播、广告/会展、公关、内容/用户运营、编辑/审核
4 | 银行、保险、融资租赁 | 融资租赁、保险代理 | 商 | 1 | 为个人与中小企业提供稳健合规的金融服务 | 银行/证券、保险、法务、财务管理
4 | 家政服务、美容/美发、运动/健身、物业管理 | 生活服务、健康管理 | 商住 | 3 | 用标准化的服务让每个家庭的生活更轻松 | 家政/维修、美容/健身、安保、物业、客服
3 | 汽车经销商、汽车维修/保养、新能源汽车 | 汽车服务、汽车销售 | 商工 | 2 | 提供新车销售、维修保养与充电服务，技术团队经验丰富 | 行业销售、普工/技工、司机、客服
5 | 环保、光伏、农业种植、畜牧养殖 | 环保科技、生态农业 | 工 | 1 | 致力于绿色生产与资源循环，项目遍布华北多个县市 | 环保/能源、农林牧渔、工程施工、质量/安全
`;

const leaves = new Map(industries.flatMap((group) => group.subList ?? []).map(({ name, code }) => [name, code]));

/** Scales by weight: small companies are many. */
const SCALES = [1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 5];
const STAGES = [1, 1, 1, 8, 8, 8, 2, 3, 4, 7];
const STARTS = [
  ["08:00", "17:30"],
  ["08:30", "17:30"],
  ["09:00", "18:00"],
] as const;

export interface SampleCompany {
  company: Company;
  trades: string[];
}

export function sampleCompanies(sampler: Sampler): SampleCompany[] {
  const { random } = sampler;
  const brands = random.sample(BRANDS, BRANDS.length);
  const free = new Map<PlaceKind, Place[]>(
    (["商", "住", "工"] as const).map((kind) => [
      kind,
      random.sample(
        places.filter((place) => place.kind === kind),
        places.length,
      ),
    ]),
  );
  return LINES.trim()
    .split("\n")
    .flatMap((line) => {
      const [count, trades = "", endings = "", kinds = "", branches, story = "", hires = ""] = line.split(" | ");
      return Array.from({ length: Number(count) }, () => {
        const trade = leaves.get(random.pick(trades.split("、")));
        const brand = brands.pop();
        if (!trade || !brand) throw new Error(`Sample companies: ${line}`);
        const sites = Array.from({ length: random.int(1, Number(branches)) }, () => takePlace(random, free, kinds));
        const company = sampleCompany(sampler, brand, random.pick(endings.split("、")), trade, sites, story);
        return { company, trades: hires.split("、") };
      });
    });
}

function takePlace(random: Random, free: Map<PlaceKind, Place[]>, kinds: string): Place {
  const place = free.get(random.pick([...kinds]) as PlaceKind)?.pop();
  return place ?? random.pick(places);
}

export function sampleCompany(
  sampler: Sampler,
  brand: string,
  ending: string,
  trade: number,
  sites: Place[],
  story: string,
): Company {
  const { random, id, daysAgo } = sampler;
  const abbreviation = `${brand}${ending}`;
  const scale = random.pick(SCALES);
  const founded = random.int(2002, 2023);
  const staff = bandOf(nameOf(Category.scale, scale));
  const [workStart, workEnd] = random.pick(STARTS);
  const logoColour = random.int(0, 11);
  const company: Company = {
    id: id(),
    name: `三河${brand}${ending}有限公司`,
    abbreviation,
    logo: `/storage/drawn/logo/${logoColour}-${encodeURIComponent(brand)}.svg`,
    trade,
    scale,
    financeStage: random.pick(STAGES),
    nature: random.pick([1, 1, 1, 1, 2, 3, 4, 6]),
    workStart,
    workEnd,
    breakStatus: random.pick([1, 1, 2, 2, 3, 4]),
    overtime: random.pick([1, 2, 2, 3]),
    welfares: [1, ...random.sample(range(2, 22), random.int(4, 9))].sort((a, b) => a - b),
    introduction: `${abbreviation}成立于${founded}年，总部位于河北省三河市${sites[0]!.street.name}。${story}。\n\n公司现有员工${nameOf(Category.scale, scale)}，重视每一位伙伴的成长，提供清晰的晋升通道与完善的福利。欢迎踏实、热情的你加入我们，一起把事情做好。`,
    addresses: sites.map((site, nth) => workAddress(sampler, site, nth === 0, abbreviation)),
    album: Array.from({ length: random.int(3, 7) }, () => ({
      id: id(),
      type: 1,
      url: `/storage/drawn/scene/${random.pick(["office", "meeting", "street", "tea", "garden", "works"])}-${random.int(1, 99)}.svg`,
      status: 1,
      reason: null,
      at: daysAgo(random.int(30, 400)),
    })),
    seniors: [],
    registration: {
      legalPersonName: "",
      capital: random.pick([50, 100, 200, 300, 500, 500, 1000, 1000, 2000, 5000]),
      founded: `${founded}-${two(random.int(1, 12))}-${two(random.int(1, 28))}`,
      creditCode: `91131082MA${Array.from({ length: 8 }, () => random.pick([..."0123456789ABCDEFGHJKLMNPQRTUWXY"])).join("")}`,
      insured: Math.max(
        1,
        Math.round(staff.from + random.next() * (Math.min(staff.to, staff.from * 2) - staff.from) * 0.6),
      ),
      formerNames: random.chance(0.15) ? [`三河${brand}商贸有限公司`] : [],
    },
    pending: {},
  };
  company.seniors = Array.from({ length: random.int(1, 3) }, (_, nth) => {
    const sex = random.chance(0.35) ? 1 : 0;
    return {
      id: id(),
      name: personName(random, sex),
      avatar: `/storage/drawn/avatar/${sex === 1 ? "f" : "m"}${random.int(1, 999)}.svg`,
      post: ["董事长兼总经理", "副总经理", "技术总监"][nth] ?? "总监",
      introduction: random.pick(SENIOR_STORIES),
      status: 1 as const,
      reason: null,
      at: daysAgo(random.int(60, 300)),
      createBy: "",
    };
  });
  company.registration.legalPersonName = company.seniors[0]!.name;
  return company;
}

function workAddress({ random, id, daysAgo }: Sampler, site: Place, beDefault: boolean, createBy: string): WorkAddress {
  const details =
    site.kind === "工"
      ? `${random.int(1, 12)}号厂房`
      : `${random.int(1, 5)}号楼${random.int(1, 24)}0${random.int(1, 9)}室`;
  return {
    id: id(),
    details,
    mapDetails: `${site.address}${site.name}`,
    lat: site.lat,
    lon: site.lon,
    province: "河北省",
    city: "廊坊市",
    district: site.district.name,
    street: site.street.name,
    areaId: site.village.id,
    createTime: daysAgo(random.int(100, 600)),
    createBy,
    beDefault: beDefault ? 1 : 0,
  };
}

const two = (number: number) => String(number).padStart(2, "0");
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, nth) => from + nth);

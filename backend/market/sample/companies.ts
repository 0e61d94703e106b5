/*
 * Makes up companies for the sample market: `sampleLeaders` goes through a fixed list of
 * industries and has `sampleCompany` build each company with its addresses, album, seniors and
 * registration. Everything random comes from the one `Sampler` that is handed through. Brands and
 * places are taken from shuffled stocks, so that they don't repeat while these last. A company is
 * built first and corrected afterwards, where one field has to agree with another.
 */
import { AlbumType, Category, ReviewStatus } from "../../../src/shared/codes.ts";
import type { Random } from "../../random.ts";
import { bandOf, nameOf } from "../../reference/dictionaries.ts";
import { type Place, type PlaceKind, places } from "../../reference/places.ts";
import type { AlbumItem, Company, WorkAddress } from "../world.ts";
import { isShop, type Line, lineOf } from "./lines.ts";
import { personName, type Sampler, two } from "./sampler.ts";
import { BRANDS, SENIOR_STORIES } from "./texts.ts";

/** The large ones, which have most of the posts: how many of each industry. The first is that of the recruiter whom the README names. */
const LEADERS =
  "计算机软件 3、互联网 2、企业服务 1、人工智能 1、信息安全 1、电子商务 3、服装/纺织 1、日化用品 1、半导体/芯片 1、物联网 1、通信设备 1、机械设备/机电 3、汽车零部件 2、自动化设备 1、金属制品 1、橡胶/塑料制品 1、食品/饮料 1、家具/家居 1、印刷/包装 1、餐饮 7、酒店/民宿 1、旅行社 1、景区 1、批发/零售 4、母婴用品 1、珠宝/首饰 1、快递 2、仓储 1、同城配送 1、道路运输 1、培训机构 3、学前教育 1、职业培训 1、在线教育 1、医疗服务 2、医疗器械 1、药店 1、房地产中介 3、房地产开发经营 2、工程施工 3、装修装饰 1、建筑设计 1、广告/公关/会展 2、短视频/直播 1、广播/影视 1、银行 2、保险 1、融资租赁 1、家政服务 1、美容/美发 1、运动/健身 1、物业管理 1、汽车经销商 1、汽车维修/保养 1、新能源汽车 1、环保 2、光伏 1、农业种植 1、畜牧养殖 1";

/** Scales by weight: small companies are many, and large ones have had time to grow. */
const SCALES = [1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 5];
/**
 * Scales 4 and 5 are left to companies founded before this year. One of 2015 draws from the nine
 * smaller entries of SCALES, so it gets scale 2 in four cases of nine.
 */
const GROWN = 2010;
/** The rest time of who works in shifts. */
export const SHIFTS = 4;
/** Who is small has not gone public yet. */
const stagesOf = (scale: number) => (scale < 3 ? [1, 1, 8, 8, 8, 2, 3] : [8, 8, 3, 4, 7, 7]);
const OVERTIME_PAY = 9;
const MEALS = 10;
const LODGING = 11;
const MEAL_MONEY = 12;
const STARTS = [
  ["08:00", "17:30"],
  ["08:30", "17:30"],
  ["09:00", "18:00"],
] as const;

export function sampleLeaders(sampler: Sampler): Company[] {
  const { random } = sampler;
  // Each company pops one, so BRANDS needs at least as many entries as the counts in LEADERS add
  // up to.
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
  return LEADERS.split("、").flatMap((entry) => {
    // "餐饮 7" becomes the industry 餐饮 and seven companies. The space separates the two, so an
    // industry's name can't contain one.
    const [industry = "", count] = entry.split(" ");
    const line = lineOf(industry);
    // The most sites a company can have: four for shops, for others one for each letter in
    // `kinds`.
    const branches = isShop(line) ? 4 : line.kinds.length;
    return Array.from({ length: Number(count) }, (_, nth) => {
      const sites = Array.from({ length: random.int(1, branches) }, () => takePlace(random, free, line.kinds));
      // The first has been there for as long as anybody works.
      const founded = nth === 0 ? random.int(1996, 2002) : random.int(2003, 2022);
      // The first of each industry was founded by 2002 and so may have any scale; one founded in
      // 2010 or later can't be among the largest.
      return sampleCompany(sampler, brands.pop()!, line, sites, founded);
    });
  });
}

/**
 * `pop` takes the place out of the shared stock, so no other company gets it from there. Once the
 * kind that was drawn has run out, any place of the line's kinds will do, even one that is in use.
 */
function takePlace(random: Random, free: Map<PlaceKind, Place[]>, kinds: string): Place {
  const place = free.get(random.pick([...kinds]) as PlaceKind)?.pop();
  return place ?? random.pick(places.filter(({ kind }) => kinds.includes(kind)));
}

export function sampleCompany(
  sampler: Sampler,
  brand: string,
  line: Line,
  sites: readonly Place[],
  founded: number,
): Company {
  const { random, id, daysAgo } = sampler;
  const abbreviation = `${brand}${random.pick(line.endings)}`;
  const scale = random.pick(SCALES.filter((one) => one < 4 || founded < GROWN));
  // Its bounds also limit the insured: a band from 100 to 499 gives 100 to 160, as only 60% of the
  // way to twice the lower bound is used. A band from 0 would give 0, which is raised to 1.
  const staff = bandOf(nameOf(Category.scale, scale));
  const [workStart, workEnd] = random.pick(STARTS);
  const logoColour = random.int(0, 11);
  const company: Company = {
    id: id(),
    name: `三河${abbreviation}有限公司`,
    abbreviation,
    logo: `/storage/drawn/logo/${logoColour}-${encodeURIComponent(brand)}.svg`,
    trade: line.industry,
    scale,
    financeStage: random.pick(stagesOf(scale)),
    nature: random.pick([1, 1, 1, 1, 2, 3, 4, 6]),
    workStart,
    workEnd,
    breakStatus: random.pick(
      isShop(line) ? [2, SHIFTS, SHIFTS] : hasWorks(line) ? [1, 2, 3, SHIFTS, SHIFTS] : [1, 1, 2, 3],
    ),
    overtime: random.pick([1, 2, 2, 3]),
    welfares: [1, ...random.sample(range(2, 22), random.int(4, 9))].sort((a, b) => a - b),
    introduction: `${abbreviation}成立于${founded}年，总部位于河北省三河市${sites[0]!.street.name}。${line.story}。公司现有员工${staff.from === 0 ? `不足${staff.to}人` : nameOf(Category.scale, scale)}，重视每一位伙伴的成长，提供清晰的晋升通道与完善的福利。欢迎踏实、热情的你加入我们，一起把事情做好。`,
    addresses: sites.map((site, nth) => workAddress(sampler, site, nth === 0)),
    album: [
      ...sampleVideo(sampler, line),
      ...Array.from({ length: random.int(3, 7) }, () => samplePicture(sampler, line)),
    ],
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
      formerNames: random.chance(0.15) ? [`三河${brand}贸易有限公司`] : [],
    },
    pending: {},
  };
  // Factories that work in shifts feed and house their people.
  if (hasWorks(line) && company.breakStatus === SHIFTS)
    company.welfares = [...new Set([...company.welfares, MEALS, LODGING])].sort((a, b) => a - b);
  // Who works no overtime isn't paid for it, and who is fed gets no money for meals.
  const idle = [company.overtime === 1 && OVERTIME_PAY, company.welfares.includes(MEALS) && MEAL_MONEY];
  // Comes after meals were added for factories, so those lose the meal money too. Without
  // overtime, [1, 9, 10, 12] becomes [1, 10]. An entry of `idle` that is false matches no welfare.
  company.welfares = company.welfares.filter((one) => !idle.includes(one));
  company.seniors = Array.from({ length: random.int(1, 3) }, (_, nth) => {
    // Drawn once and used for both the name and the avatar, so that they agree.
    const sex = random.chance(0.35) ? 1 : 0;
    return {
      id: id(),
      name: personName(random, sex),
      avatar: `/storage/drawn/avatar/${sex === 1 ? "f" : "m"}${random.int(1, 999)}.svg`,
      post: ["董事长兼总经理", "副总经理", "运营总监"][nth] ?? "总监",
      introduction: random.pick(SENIOR_STORIES),
      status: ReviewStatus.passed,
      reason: null,
      at: daysAgo(random.int(60, 300)),
      createBy: "",
    };
  });
  // Could only be filled in now that the seniors exist. There is at least one, and the first has
  // the post of 董事长兼总经理.
  company.registration!.legalPersonName = company.seniors[0]!.name;
  return company;
}

const SCENES = ["office", "meeting", "street", "tea", "garden"];
const samplePicture = (sampler: Sampler, line: Line) => {
  const scene = sampler.random.pick(hasWorks(line) ? [...SCENES, "works"] : SCENES);
  return albumItem(sampler, AlbumType.picture, `scene/${scene}-${sampler.random.int(1, 99)}.svg`);
};
/**
 * One 工 among several kinds is enough. It decides about shifts, pictures and videos alike.
 */
const hasWorks = ({ kinds }: Line) => kinds.includes("工");

/** Some show their offices or works in a video too. */
function sampleVideo(sampler: Sampler, line: Line): AlbumItem[] {
  // Shops have none, of the others about three in ten.
  if (isShop(line) || !sampler.random.chance(0.3)) return [];
  return [albumItem(sampler, AlbumType.video, `video/${hasWorks(line) ? "works" : "office"}.mp4`)];
}

/**
 * Passed already and dated 30 to 400 days back, as if it had long been reviewed.
 */
const albumItem = ({ random, id, daysAgo }: Sampler, type: AlbumItem["type"], picture: string): AlbumItem => ({
  id: id(),
  type,
  url: `/storage/drawn/${picture}`,
  status: ReviewStatus.passed,
  reason: null,
  at: daysAgo(random.int(30, 400)),
});

function workAddress({ random, id, daysAgo }: Sampler, site: Place, beDefault: boolean): WorkAddress {
  // Gives 7号厂房 at a 工 site and 3号楼1204室 elsewhere: floor 12, a fixed 0, then room 4.
  const details =
    site.kind === "工"
      ? `${random.int(1, 12)}号厂房`
      : `${random.int(1, 5)}号楼${random.int(1, 24)}0${random.int(1, 9)}室`;
  return {
    id: id(),
    details,
    mapDetails: site.address,
    lat: site.lat,
    lon: site.lon,
    province: "河北省",
    city: "廊坊市",
    district: site.district.name,
    street: site.street.name,
    areaId: site.village.id,
    createTime: daysAgo(random.int(100, 600)),
    beDefault: beDefault ? 1 : 0,
  };
}

/**
 * Both ends are included: from 2 to 22 makes 21 numbers.
 */
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, nth) => from + nth);

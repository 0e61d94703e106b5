/**
 * The region's map: roads with their course, and along them the buildings that addresses name and the place
 * search finds. Stands in for a map vendor's places, so it covers the region served and nothing else.
 */
import { Random } from "../random.ts";
import { type Area, areaOf, homeStreet } from "./areas.ts";

/** road | from "lat,lon" | to "lat,lon" | kinds of buildings | street, listed under its district */
const ROADS = `
# 广阳区
新源道 | 39.5378,116.6620 | 39.5385,116.7080 | 商住 | 新源道街道
广阳道 | 39.5216,116.6700 | 39.5226,116.7330 | 商住 | 解放道街道
爱民西道 | 39.5292,116.6680 | 39.5296,116.6960 | 商住 | 银河北路街道
爱民东道 | 39.5297,116.6985 | 39.5303,116.7340 | 商住 | 爱民东道街道
新华路 | 39.5160,116.6975 | 39.5470,116.6962 | 商住 | 新开路街道
和平路 | 39.5158,116.7090 | 39.5440,116.7082 | 商住 | 解放道街道
建设路 | 39.5150,116.7205 | 39.5450,116.7196 | 商住 | 爱民东道街道
银河北路 | 39.5190,116.6845 | 39.5520,116.6838 | 商住 | 银河北路街道
永兴路 | 39.5230,116.6735 | 39.5500,116.6728 | 商住 | 新源道街道
北凤道 | 39.5468,116.6700 | 39.5475,116.7200 | 住工 | 南尖塔镇
万庄大街 | 39.5690,116.5950 | 39.5705,116.6190 | 住工 | 万庄镇
# 安次区
光明西道 | 39.5062,116.6700 | 39.5068,116.7000 | 商住 | 光明西道街道
银河南路 | 39.4880,116.6850 | 39.5080,116.6846 | 商住 | 银河南路街道
南龙道 | 39.4975,116.6780 | 39.4982,116.7160 | 商住 | 永华道街道
龙河大道 | 39.4650,116.6900 | 39.4668,116.7250 | 工 | 龙河高新技术产业开发区
富饶道 | 39.4725,116.6880 | 39.4735,116.7180 | 工 | 龙河高新技术产业开发区
# 廊坊开发区
祥云道 | 39.5712,116.7300 | 39.5722,116.7720 | 商工 | 耀华道街道
金源道 | 39.5660,116.7320 | 39.5668,116.7700 | 商工 | 耀华道街道
友谊路 | 39.5500,116.7370 | 39.5850,116.7358 | 商住 | 耀华道街道
华祥路 | 39.5560,116.7580 | 39.5880,116.7568 | 商工 | 云鹏道街道
四海路 | 39.5570,116.7660 | 39.5890,116.7650 | 工 | 云鹏道街道
云鹏道 | 39.5790,116.7330 | 39.5800,116.7690 | 商住 | 云鹏道街道
百合道 | 39.5846,116.7340 | 39.5856,116.7700 | 工 | 耀华道街道
# 三河市
鼎盛东大街 | 39.9850,117.0780 | 39.9858,117.1010 | 商住 | 鼎盛东大街街道
泃阳西大街 | 39.9815,117.0500 | 39.9820,117.0750 | 商住 | 泃阳西大街街道
燕顺路 | 39.9350,116.8210 | 39.9700,116.8195 | 商住 | 燕顺路街道
行宫东大街 | 39.9472,116.8230 | 39.9480,116.8460 | 商住 | 行宫东大街街道
燕昌路 | 39.9560,116.8300 | 39.9572,116.8520 | 工 | 燕郊镇
# 香河县
新华大街 | 39.7610,116.9950 | 39.7618,117.0220 | 商住 | 淑阳镇
秀水街 | 39.7680,117.0020 | 39.7686,117.0250 | 工 | 淑阳镇
# 固安县
新中街 | 39.4370,116.2900 | 39.4380,116.3120 | 商住 | 固安镇
锦绣大道 | 39.4200,116.2960 | 39.4212,116.3200 | 工 | 固安镇
# 霸州市
益津中路 | 39.1160,116.3850 | 39.1290,116.3846 | 商住 | 裕华街道
胜芳大街 | 39.0570,116.6950 | 39.0580,116.7160 | 商工 | 胜芳镇
# 永清县
益昌路 | 39.3180,116.4960 | 39.3300,116.4955 | 商工 | 永清镇
# 大厂回族自治县
大安街 | 39.8860,116.9800 | 39.8868,117.0000 | 商工 | 大厂镇
`;

const KINDS = {
  商: {
    type: "商务住宅;楼宇;商务写字楼",
    code: "120201",
    names: "大厦、商务中心、国际广场、财富中心、创业大厦、写字楼",
  },
  住: { type: "商务住宅;住宅区;住宅小区", code: "120302", names: "花园、家园、小区、华府、新城、雅居、名邸" },
  工: { type: "公司企业;工厂;工厂", code: "170200", names: "产业园、科技园、工业园、智造基地、孵化园、物流园" },
} as const;

const WORDS =
  "尚都、锦绣、金枫、新世纪、盛世、华夏、银河、万和、康城、丽景、东方、翰林、福宁、嘉和、金桥、阳光、凯旋、天利、创新、智汇、京津、空港、时代、和润、益民、鸿远、荣锦、龙河、朝阳、百合、祥和、九州、汇泉、北方、正兴、宏泰、明珠、瑞丰、星河、中兴、城南、城北、学府、碧水、幸福、永兴、御景、恒源、安泰、领航".split(
    "、",
  );

const RADIANS = Math.PI / 180;

export type PlaceKind = keyof typeof KINDS;

export interface Place {
  id: string;
  name: string;
  kind: PlaceKind;
  /** Road and number. */
  address: string;
  lat: number;
  lon: number;
  street: Area;
  district: Area;
}

export const places: readonly Place[] = layOut(new Random(116683));

function layOut(random: Random): Place[] {
  const laid: Place[] = [];
  const taken = new Set<string>();
  let districtName = "";
  for (const line of ROADS.trim().split("\n")) {
    if (line.startsWith("# ")) {
      districtName = line.slice(2);
      continue;
    }
    const [road = "", from = "", to = "", kinds = "", streetName = ""] = line.split(" | ");
    const street = homeStreet(districtName, streetName);
    const district = areaOf(street.parent)!;
    const [lat1 = 0, lon1 = 0] = from.split(",").map(Number);
    const [lat2 = 0, lon2 = 0] = to.split(",").map(Number);
    const count = Math.max(4, Math.round(metresBetween(lat1, lon1, lat2, lon2) / 220));
    for (let nth = 0; nth < count; nth++) {
      const along = (nth + 0.2 + random.next() * 0.6) / count;
      // Buildings stand some way off the road, odd numbers on one side and even ones on the other.
      const side = nth % 2 === 0 ? 0.0004 : -0.0004;
      const kind = random.pick([...kinds]) as PlaceKind;
      laid.push({
        id: `B0${String(laid.length + 1).padStart(8, "0")}`,
        name: freshName(random, kind, taken),
        kind,
        address: `${road}${nth * 12 + (nth % 2 === 0 ? 1 : 2)}号`,
        lat: round(lat1 + (lat2 - lat1) * along + side),
        lon: round(lon1 + (lon2 - lon1) * along + side),
        street,
        district,
      });
    }
  }
  return laid;
}

function freshName(random: Random, kind: PlaceKind, taken: Set<string>): string {
  for (;;) {
    const name = random.pick(WORDS) + random.pick(KINDS[kind].names.split("、"));
    if (taken.has(name)) continue;
    taken.add(name);
    return name;
  }
}

function round(degrees: number): number {
  return Math.round(degrees * 1e6) / 1e6;
}

/** Exact enough over the few hundred kilometres that matter here, and cheap: lists sort by it. */
export function metresBetween(lat1: number, lon1: number, lat2: number, lon2: number): number {
  const north = (lat2 - lat1) * 111195;
  const east = (lon2 - lon1) * 111195 * Math.cos(((lat1 + lat2) / 2) * RADIANS);
  return Math.hypot(north, east);
}

/** A place as the map's own search words it. */
export function placeFound(place: Place) {
  const { type, code } = KINDS[place.kind];
  return {
    id: place.id,
    name: place.name,
    address: place.address,
    type,
    typecode: code,
    pname: "河北省",
    cityname: "廊坊市",
    adname: place.district.name,
    location: `${place.lon.toFixed(6)},${place.lat.toFixed(6)}`,
  };
}

export function placesAround(lat: number, lon: number, radius: number): { place: Place; metres: number }[] {
  return places
    .map((place) => ({ place, metres: metresBetween(lat, lon, place.lat, place.lon) }))
    .filter(({ metres }) => metres <= radius)
    .sort((a, b) => a.metres - b.metres);
}

/** Places whose name, address or district holds every word typed; names that begin with it come first. */
export function placesNamed(key: string): Place[] {
  const words = key.split(/\s+/).filter(Boolean);
  if (words.length === 0) return [];
  const text = (place: Place) => `河北省廊坊市${place.district.name}${place.street.name}${place.address}${place.name}`;
  const rank = (place: Place) => (place.name.startsWith(key) ? 0 : place.name.includes(key) ? 1 : 2);
  return places.filter((place) => words.every((word) => text(place).includes(word))).sort((a, b) => rank(a) - rank(b));
}

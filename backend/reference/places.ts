/**
 * The service area's map: roads with their course, and along them the buildings that addresses name and the place
 * search finds. Stands in for a map vendor's places, and covers nothing else. Of another town than the sample's only the
 * streets are known, each by its middle: there the pin on the map tells where in a street a place lies.
 */
import { asSeen } from "../../src/shared/as_seen.ts";
import { besideStreet } from "../../src/shared/street_plan.ts";
import { Random } from "../random.ts";
import { type Area, areaAbove, areaOf, areasBelow, isSampleTown, SERVICE_AREA, TOWN_MIDDLE } from "./areas.ts";

/** road | from "lat,lon" | to "lat,lon" | kinds of buildings | street */
const ROADS = `
鼎盛东大街 | 39.9850,117.0790 | 39.9858,117.1040 | 商住 | 鼎盛东大街街道
鼎盛西大街 | 39.9846,117.0520 | 39.9850,117.0775 | 商住 | 泃阳西大街街道
泃阳西大街 | 39.9812,117.0500 | 39.9820,117.0775 | 商住 | 泃阳西大街街道
泃阳东大街 | 39.9820,117.0795 | 39.9826,117.1010 | 商住 | 鼎盛东大街街道
新开街 | 39.9788,117.0560 | 39.9794,117.0900 | 商住 | 泃阳西大街街道
文化路 | 39.9740,117.0732 | 39.9930,117.0726 | 商住 | 泃阳西大街街道
建设路 | 39.9735,117.0850 | 39.9935,117.0843 | 商住 | 鼎盛东大街街道
北环路 | 39.9945,117.0560 | 39.9952,117.0980 | 住工 | 泃阳镇
创业路 | 39.9690,117.0600 | 39.9698,117.0960 | 工 | 泃阳镇
燕顺路 | 39.9350,116.8210 | 39.9700,116.8195 | 商住 | 燕顺路街道
行宫东大街 | 39.9472,116.8230 | 39.9480,116.8460 | 商住 | 行宫东大街街道
学院大街 | 39.9562,116.8215 | 39.9570,116.8440 | 商住 | 行宫东大街街道
迎宾北路 | 39.9440,116.8060 | 39.9680,116.8048 | 商住 | 迎宾北路街道
燕昌路 | 39.9600,116.8300 | 39.9612,116.8560 | 工 | 燕郊镇
燕灵路 | 39.9715,116.8080 | 39.9725,116.8400 | 工 | 燕郊镇
高楼大街 | 39.9500,116.9200 | 39.9506,116.9340 | 住工 | 高楼镇
李旗庄大街 | 39.9720,116.9900 | 39.9728,117.0060 | 住工 | 李旗庄镇
杨庄大街 | 39.9250,117.0700 | 39.9256,117.0840 | 住工 | 杨庄镇
`;

const KINDS = {
  商: {
    type: "商务住宅;楼宇;商务写字楼",
    code: "120201",
    names: "大厦、商务中心、国际广场、财富中心、创业大厦、写字楼",
  },
  住: { type: "商务住宅;住宅区;住宅小区", code: "120302", names: "花园、家园、小区、华府、新城、雅居、名邸" },
  工: { type: "公司企业;工厂;工厂", code: "170200", names: "产业园、科技园、工业园、智造基地、孵化园、物流园" },
  镇: { type: "地名地址信息;普通地名;乡镇级地名", code: "190106", names: "" },
  外: { type: "地名地址信息;普通地名;地名地址信息", code: "190000", names: "" },
} as const;

const WORDS =
  "尚都、锦绣、金枫、新世纪、盛世、华夏、银河、万和、康城、丽景、东方、翰林、福宁、嘉和、金桥、阳光、凯旋、天利、创新、智汇、京津、空港、时代、和润、益民、鸿远、荣锦、龙河、朝阳、百合、祥和、九州、汇泉、北方、正兴、宏泰、明珠、瑞丰、星河、中兴、城南、城北、学府、碧水、幸福、永兴、御景、恒源、安泰、领航".split(
    "、",
  );

const RADIANS = Math.PI / 180;
/** How wide the drawn map of the world is, in its own measure. */
const WORLD = 256 * 2 ** 17;

export type PlaceKind = keyof typeof KINDS;

export interface Place {
  id: string;
  name: string;
  kind: PlaceKind;
  /** Road, number and building, as it stands in a post. */
  address: string;
  lat: number;
  lon: number;
  village: Area;
  street: Area;
  district: Area;
}

export type Point = Pick<Place, "lat" | "lon">;

const district = areaOf(SERVICE_AREA)!;
const streets = areasBelow(SERVICE_AREA, "STREET");
const [province = "", city = ""] = (["PROVINCE", "CITY"] as const).map((level) => areaAbove(SERVICE_AREA, level)?.name);

export const places: readonly Place[] = isSampleTown ? layOut(new Random(116683)) : streets.map(middleOf);

/** What lies over the border. It still belongs to the town's lists, as people live and work there. */
const beyond: Place = { ...middleOf(district), name: `${district.name}以外`, kind: "外" };
/** In metres, how far the town reaches around the middles of its streets: as far as the loneliest is from the next, if all are known. */
const reach =
  (streets.every(({ middle }) => middle) && Math.max(...places.map((one) => placesFrom(one)[1]?.metres ?? 0))) ||
  50_000;

function middleOf(area: Area): Place {
  const { latitude: lat, longitude: lon } = area.middle ?? TOWN_MIDDLE;
  return {
    id: `S${area.id}`,
    name: area.name,
    kind: "镇",
    address: "",
    lat,
    lon,
    village: area,
    street: area,
    district,
  };
}

function layOut(random: Random): Place[] {
  const laid: Place[] = [];
  const taken = new Set<string>();
  for (const line of ROADS.trim().split("\n")) {
    const [road = "", from = "", to = "", kinds = "", streetName = ""] = line.split(" | ");
    const street = streets.find(({ name }) => name === streetName)!;
    const villages = areasBelow(street.id, "VILLAGE");
    const [lat1 = 0, lon1 = 0] = from.split(",").map(Number);
    const [lat2 = 0, lon2 = 0] = to.split(",").map(Number);
    const count = Math.max(4, Math.round(metresBetween(lat1, lon1, lat2, lon2) / 220));
    for (let nth = 0; nth < count; nth++) {
      const along = (nth + 0.2 + random.next() * 0.6) / count;
      // Buildings stand some way off the road, odd numbers on one side and even ones on the other.
      const side = nth % 2 === 0 ? 0.0004 : -0.0004;
      const kind = random.pick([...kinds]) as PlaceKind;
      const [lat, lon] = freeSpot(laid, lat1 + (lat2 - lat1) * along + side, lon1 + (lon2 - lon1) * along + side);
      const name = freshName(random, kind, taken);
      laid.push({
        id: `B0${String(laid.length + 1).padStart(8, "0")}`,
        name,
        kind,
        address: `${road}${nth * 12 + (nth % 2 === 0 ? 1 : 2)}号${name}`,
        lat: round(lat),
        lon: round(lon),
        village: villages[Math.floor((nth / count) * villages.length)]!,
        street,
        district,
      });
    }
  }
  return laid;
}

/** A place in the measure of the map that is drawn when there are no tiles. */
export function mapPoint(lat: number, lon: number): [x: number, y: number] {
  const north = Math.asinh(Math.tan(lat * RADIANS)) / (2 * Math.PI);
  return [(lon / 360 + 0.5) * WORLD, (0.5 - north) * WORLD];
}

/** That map has streets of its own: where a building stands beside one. */
function onMap(lat: number, lon: number): [lat: number, lon: number] {
  const [x, y] = besideStreet(...mapPoint(lat, lon));
  return [Math.atan(Math.sinh((0.5 - y / WORLD) * 2 * Math.PI)) / RADIANS, (x / WORLD - 0.5) * 360];
}

/** Beside a street of the map, and where nothing stands yet. */
function freeSpot(laid: readonly Place[], lat: number, lon: number): [lat: number, lon: number] {
  const spot = onMap(lat, lon);
  const isTaken = laid.some((place) => metresBetween(place.lat, place.lon, ...spot) < 25);
  return isTaken ? freeSpot(laid, lat, lon + 0.0004) : spot;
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
  const [pname, cityname, adname] = place.kind === "外" ? ["", "", ""] : [province, city, place.district.name];
  return {
    id: place.id,
    name: place.name,
    address: place.address,
    type,
    typecode: code,
    pname,
    cityname,
    adname,
    location: `${place.lon.toFixed(6)},${place.lat.toFixed(6)}`,
  };
}

interface Near {
  place: Place;
  /** 0 for each street in which the point may lie. */
  metres: number;
}

function nearestFirst(one: Near, other: Near): number {
  return one.metres - other.metres;
}

function placesFrom({ lat, lon }: Point): Near[] {
  return places.map((place) => ({ place, metres: metresBetween(lat, lon, place.lat, place.lon) })).sort(nearestFirst);
}

export const placesAround = (lat: number, lon: number, radius: number): Near[] =>
  isSampleTown ? placesFrom({ lat, lon }).filter(({ metres }) => metres <= radius) : streetsAround({ lat, lon });

/** Streets differ in size: a point may lie in one whose middle is so many times as far away as the nearest. */
const UNEVEN = 3;

/** No county reaches farther from its town, in metres. */
const FARTHEST = 300_000;

/**
 * Nobody knows the borders. So a point lies in the street whose middle is nearest, or beyond them all if none is within reach. That
 * place comes first, and is where the point is. Each other street is where its middle is; one whose middle isn't known may be anywhere
 * around the town, and comes behind those that are. The border may run anywhere, too: what lies beyond it is always the last choice.
 */
function streetsAround(point: Point): Near[] {
  const [known, lost] = [true, false].map((isKnown) =>
    placesFrom(point).filter(({ place }) => !!place.street.middle === isKnown),
  ) as [Near[], Near[]];
  const streets = [...known, ...lost];
  const outside = { place: beyond, metres: reach };
  const near = reach < streets[0]!.metres ? [outside, ...streets] : [...streets, outside];
  const first = near[0]!;
  return near.map(({ place, metres }) => {
    const isHere = place === first.place || place === beyond || (!place.street.middle && metres < FARTHEST);
    if (isHere) return { place: { ...place, ...point }, metres: 0 };
    return { place, metres: metres <= UNEVEN * first.metres ? 0 : metres };
  });
}

/** All that can be chosen for an address, and how it is written there. */
const choices = isSampleTown ? places : [beyond, ...places];
const addressText = ({ address, name }: Place) => address || name;

export const isOnMap = (address: string): boolean =>
  choices.some((place) => asSeen(addressText(place)) === asSeen(address));

/** Where an address lies: in the street that was chosen for it, else in that of the nearest place. */
export const placeOf = (address: string, { lat, lon }: Point): Place | undefined =>
  choices.find((place) => address.startsWith(addressText(place))) ?? placesAround(lat, lon, 5000)[0]?.place;

/** How far the pin of an address may be from the building, in metres: a large one has several gates. */
const BESIDE = 200;

/**
 * Where an address is. A pin far from all buildings that it names is moved to one of them, since whoever goes by the address is there;
 * `known` are other places that are written the same. Where only streets are known, many doors are, and the pin alone tells which.
 */
export function pinFor(address: string, pin: Point, known: readonly Point[] = []): Point {
  if (!isSampleTown) return pin;
  const named = places.filter((place) => place.address !== "" && address.includes(place.name));
  const meant = [...known, ...named.sort((a, b) => b.name.length - a.name.length)];
  const isBeside = ({ lat, lon }: Point) => metresBetween(lat, lon, pin.lat, pin.lon) <= BESIDE;
  return meant.some(isBeside) ? pin : (meant[0] ?? pin);
}

/** Places whose name, address or district holds every word typed, or whose name stands in it; names that begin with it come first. */
export function placesNamed(key: string): Place[] {
  const words = key.split(/\s+/).filter(Boolean);
  if (words.length === 0) return [];
  const text = (place: Place) =>
    `${province}${city}${place.district.name}${place.street.name}${place.address}${place.name}`;
  const rank = (place: Place) => (place.name.startsWith(key) ? 0 : place.name.includes(key) ? 1 : 2);
  return places
    .filter((place) => words.every((word) => text(place).includes(word) || word.includes(place.name)))
    .sort((a, b) => rank(a) - rank(b));
}

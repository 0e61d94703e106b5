import { asSeen } from "../../src/shared/as_seen.ts";
import { type Area, areaAbove, areaOf, areasBelow, HOME_CITY, liesIn, SERVICE_AREA } from "../reference/areas.ts";
import { sortOf } from "../search/chinese.ts";

/*
 * In the register a company's name begins with its town and ends with its legal form: 深圳市云帆科技有限公司. People write more or less of
 * both. And a name may only begin like a place: 朝阳 is one in 朝阳汀禾科技, but not in 朝阳科技.
 */

/** What people leave out of a place's name. */
const RANK =
  /(?<=..)(?:(?:维吾尔|(?:[^族]{1,2}族)+)?自治[州县区]|特别行政区|地区|新区|开发区|街道|社区|[省市县区镇乡盟])$/;
const shortOf = ({ name }: Area) => name.replace(RANK, "");

const CHINA: Area = { id: 0, name: "中国", level: "PROVINCE", parent: 0 };

/** By both names, 深圳市 and 深圳. Of several that are called so the one here comes first, then the largest. */
const places = new Map<string, Area[]>();
for (const area of [
  areaOf(SERVICE_AREA)!,
  ...(["QUARTER", "STREET"] as const).flatMap((level) => areasBelow(SERVICE_AREA, level)),
  CHINA,
  ...(["PROVINCE", "CITY", "DISTRICT"] as const).flatMap((level) => areasBelow(0, level)),
])
  for (const name of new Set([area.name, shortOf(area)])) places.set(name, [...(places.get(name) ?? []), area]);
places.delete("市区");

export const PLACES = [...places.keys()]
  .filter((name) => /^[\p{L}\p{N}]{2,}$/u.test(name)) // a setting may hold marks
  .sort((a, b) => b.length - a.length)
  .join("|");
const ZONE = "高新技术产业开发区|经济技术开发区|高新区|开发区";

/** Others are known by their rank, unless that is part of another word: 好又多超市, 龙阳城市之光, 花都市场. */
const PLACE = new RegExp(
  `^(?:(${PLACES})(?:${ZONE})?|(.{2,3})(?:省|县|自治区|(?<![超夜门股菜城都])市)|..区)(?<!市(?=场|政|民(?!政)))`,
);

/** What follows it is a branch's own name; without it a branch is known by the town where it is. */
const LIMITED = /(?:股份|责任)*有限(?:责任)?公司.*$/;
const BRANCH = new RegExp(`(?<=..)(?:(?:${PLACES})(?:${ZONE})?)+(?:分(?:公司|行|店|部|院|厂|校)|支行|店)$`);
const FORM = /(?:股份|集团|总|分)?公司$|集团$|股份$|个体工商户$|(?:普通|有限)合伙$/;
/** What stands in brackets, which may also be the town. */
const ASIDE = new RegExp(`\\((?:(?:(${PLACES})(?:${ZONE})?)+|集团|有限合伙|普通合伙|个体工商户|筹)\\)`, "g");
const MARKS = /[()[\]【】{}<>《》“”"'‘’·•.,，、。;:：_\-—–&]/g;

/** The town to which a place belongs: 燕郊 is in 三河, and 通州 in 北京; but 三河 is one of its own, though it belongs to 廊坊. */
function townOf(area: Area): string {
  const district = areaAbove(area.id, "DISTRICT");
  const isPart = !district || district.name.endsWith("区");
  return shortOf((isPart ? areaAbove(area.id, "CITY") : district) ?? area);
}

/** The place with which a text begins, behind another one. It surely is one if its rank stands there, or if it lies in the other. */
function placeIn(text: string, around?: Area) {
  const [all, name = "", other] = PLACE.exec(text) ?? [];
  if (all === undefined) return;
  const left = text.slice(all.length);
  const areas = places.get(name);
  if (!areas) return { name: other ?? all, town: other, isSure: Boolean(other ?? around), left };
  const inside = around && areas.find(({ id }) => liesIn(id, around.id));
  const area = inside ?? areas[0]!;
  const short = shortOf(area);
  return { name: short, area, town: townOf(area), isSure: all !== short || inside !== undefined, left };
}

/** Whether people know it by its name alone: elsewhere than in their cities 和平 and 长安 are brands. */
const isTown = ({ id, name, level }: Area) =>
  level === "PROVINCE" || id === HOME_CITY || id === SERVICE_AREA || !/(?:[区州盟]|街道)$/.test(name);

/** Whether a text is more than an ordinary word: 汀禾 and 新华书店 are, and 科技 isn't. */
const isName = (text: string) => /^(?:n[rstz]|j)/.test(sortOf(text) ?? "nz");

interface Reading {
  name: string;
  /** Nothing where the name tells none. */
  town: string;
}

/** A name with ever fewer places before it, as it is compared and as it is written. `own` is what a company itself goes by. */
function read(said: string): { readings: readonly Reading[]; written: readonly string[]; own: Reading } {
  let town = "";
  let text = asSeen(said)
    .replace(LIMITED, "")
    .replace(ASIDE, (_, place) => {
      if (place) town ||= townOf(places.get(place)![0]!);
      return "";
    })
    .replace(MARKS, "")
    .replace(BRANCH, "");
  while (FORM.test(text)) text = text.replace(FORM, "");

  const readings: Reading[] = [];
  const written: string[] = [];
  let own: Reading | undefined;
  for (let around: Area | undefined; ; ) {
    const place = placeIn(text, around);
    const reading = { name: place ? place.name + place.left : text, town };
    readings.push(reading);
    written.push(text);
    if (!place || place.left.length < 2) return { readings, written, own: own ?? reading };
    const { area, isSure, left } = place;
    const isPlace = isSure || (readings.length === 1 && area !== undefined && isTown(area));
    const isOurs = isSure && area?.id === SERVICE_AREA; // here 三河市电子公司 is 电子
    if (!isPlace || !(isName(left) || isOurs)) own ??= reading;
    text = left;
    town = place.town ?? town;
    around = area ?? around;
  }
}

/**
 * A company's name as it is compared with what people write: without town and legal form, so that 三河市汀禾科技有限公司 and 汀禾科技 are
 * the same. Empty where nothing names a company.
 */
export const comparedName = (name: string): string => read(name).own.name;

/** All that people may call it without its larger places: 天津市宝坻区第一中学 is also 宝坻区第一中学 and 第一中学. */
export const shorterNames = (name: string): readonly string[] => read(name).written;

/** The town in a name, or nothing. What two towns call the same, such as their 人民医院, are two; who names no town may mean either. */
export const townIn = (name: string): string => read(name).own.town;

const OURS = [...new Set([areaOf(SERVICE_AREA)!, areaOf(HOME_CITY)!, CHINA].map(shortOf))];

/** All that people may mean by a company's name. Who writes no more than 一中 or 移动 means that of their town or country. */
export function meantBy(said: string): readonly Reading[] {
  const { readings } = read(said);
  const { name, town } = readings[0]!;
  if (name === "" || isName(name)) return readings;
  return [...readings, ...(town ? [town] : OURS).map((one) => ({ name: one + name, town: one }))];
}

/** Whether a company may be the one that people call so. */
export function isCalledSo(said: string, { name, abbreviation }: { name: string; abbreviation: string }): boolean {
  const names = [name, abbreviation].map(comparedName).filter(Boolean);
  const town = townIn(name) || townIn(abbreviation);
  return meantBy(said).some((one) => names.includes(one.name) && (!one.town || !town || one.town === town));
}

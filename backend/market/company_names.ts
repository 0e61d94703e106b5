import { asSeen } from "../../src/shared/as_seen.ts";
import { type Area, areaOf, areasBelow, HOME_CITY, type Level, liesIn, SERVICE_AREA } from "../reference/areas.ts";
import { isSaid, sortOf } from "../search/chinese.ts";

/*
 * In the register a company's name begins with its town and ends with its legal form: 深圳市云帆科技有限公司. People write more or less of
 * both. And a name may only begin like a place: 朝阳 is one in 朝阳汀禾科技, but not in 朝阳科技.
 */

/** What people leave out of a place's name. Nobody is 南苗族 or 纳傣族: these are 黔东南 and 西双版纳. */
const RANK =
  /(?<=..)(?:(?:维吾尔|(?:(?!南苗|纳傣)[^族]{1,2}族)+)?自治[州县区]|特别行政区|地区|新区|开发区|街道|[省市县区镇乡盟])$/;
const shortOf = ({ name }: Area) => name.replace(RANK, "");

const HERE = areaOf(SERVICE_AREA)!;
const CHINA: Area = { id: 0, name: "中国", level: "PROVINCE", parent: 0 };
const below = (id: number, ...levels: Level[]) => levels.flatMap((level) => areasBelow(id, level));

/** By all their names: 大厂回族自治县, 大厂县 and 大厂. Of several that are called so the largest comes first. */
const places = new Map<string, Area[]>();
for (const area of [CHINA, ...below(0, "PROVINCE", "CITY", "DISTRICT"), ...below(SERVICE_AREA, "QUARTER", "STREET")]) {
  const short = shortOf(area);
  for (const name of new Set([area.name, short + area.name.at(-1), short]))
    places.set(name, [...(places.get(name) ?? []), area]);
}
places.delete("市区");

export const PLACES = [...places.keys()]
  .filter((name) => /^[\p{L}\p{N}]+$/u.test(name)) // a setting may hold marks
  .sort((a, b) => b.length - a.length)
  .join("|");
const KNOWN = `(?:(${PLACES})(?:[高新经济技术产业]*开发区|高新区)?)`;

/** Others are known by their rank, unless that is part of another word: 好又多超市, 龙阳城市之光, 花都市场. */
const PLACE = new RegExp(`^(?:${KNOWN}|(.{2,3})(?:县|(?<![超夜门股菜城都])市)|..区)(?<!市(?=[场政]))`);

/** A branch is known by the town where it is, or stands behind the legal form. */
const BRANCH = new RegExp(`(?<=..)${KNOWN}+(?:分公司|分.|支行|店)$`);
const FORM = /(?:集团|股份|有限|责任|[总分])+公司.*$|(?:公司|集团|股份)+$/;
/** A town, or what names no company: 集团, 个体工商户, 文化路店. */
const ASIDE = /\(([^()]*)\)/g;
const MARKS = /[^\p{L}\p{N}]/gu;

/** 燕郊 is in 三河, and 通州 in 北京; but 三河 is a town of its own, though it belongs to 廊坊. A province is none. */
const townOf = (area: Area | undefined): Area | undefined =>
  !area || /[市县州]$/.test(area.name) ? area : townOf(areaOf(area.parent));

/** Whether people know it by its name alone: 和平 and 长安 are also brands. */
const isTown = (area: Area) => area.level === "PROVINCE" || townOf(area) === area;

/** Whether a text is more than an ordinary word: 汀禾 and 新华书店 are, and 科技 isn't. */
const isName = (text: string) => /^(?:n[rstz]|j)/.test(sortOf(text) ?? "nz");

/** The place with which a text begins, behind another one. It surely is one if its rank stands there, or for two other reasons. */
function placeIn(text: string, around = HERE) {
  const [all, known = "", other] = PLACE.exec(text) ?? [];
  if (all === undefined) return;
  const left = text.slice(all.length);
  const areas = places.get(known);
  if (!areas) return { name: other ?? all, town: other, area: around, left, isSure: true };
  const inside = areas.find(({ id }) => liesIn(id, around.id));
  const area = inside ?? areas[0]!;
  const town = townOf(area);
  const name = shortOf(area);
  const reasons = [inside, isTown(area), isName(left)].filter(Boolean);
  return { name, town: town && shortOf(town), area, left, isSure: all !== name || reasons.length > 1 };
}

interface Reading {
  name: string;
  /** Nothing where the name tells none. */
  town: string;
}

/** A name with ever fewer places before it, and which of these a company itself goes by. */
function read(said: string): { readings: readonly Reading[]; own: Reading } {
  let town = "";
  let text = asSeen(said)
    .replace(ASIDE, (_, aside) => {
      const place = placeIn(aside);
      if (place?.left === "") town ||= place.town ?? "";
      return "";
    })
    .replace(MARKS, "")
    .replace(BRANCH, "")
    .replace(FORM, "");

  const readings: Reading[] = [];
  let own: Reading | undefined;
  for (let around: Area | undefined; ; ) {
    const place = placeIn(text, around);
    const reading = { name: place ? place.name + place.left : text, town };
    readings.push(reading);
    if (!place?.isSure) own ??= reading;
    if (!place || place.left.length < 2) return { readings, own: own ?? reading };
    text = place.left;
    town = place.town ?? town;
    around = place.area;
  }
}

/**
 * A company's name as it is compared with what people write: without town and legal form, so that 三河市汀禾科技有限公司 and 汀禾科技 are
 * the same. Empty where nothing names a company.
 */
export const comparedName = (name: string): string => read(name).own.name;

/**
 * With what a name begins that nothing else is called: 椒小 of 椒小满火锅, which the register has as 椒小满餐饮管理有限公司. An ordinary word
 * is shared by strangers: it takes 新华书 and 新华医 to tell 新华书店 from 新华医院. Empty where a name has no more than such a word.
 */
const brandOf = (name: string): string => beginningsOf(name).find((one) => !isSaid(one) && !places.has(one)) ?? "";

function beginningsOf(name: string): string[] {
  const letters = name.match(/[a-z]+|\d+|./gu) ?? [];
  return letters.map((_, at) => letters.slice(0, at + 1).join("")).filter((one) => one.length > 1);
}

/** What people call a company of the whole country: 中国移动 of 中国移动通信集团. But 建设银行 is a name, and nobody calls it 中国建设. */
function nationalNames({ readings: [whole, behind], own }: ReturnType<typeof read>): string[] {
  if (!whole!.name.startsWith(CHINA.name) || !behind || isSaid(own.name)) return [];
  const words = beginningsOf(behind.name).filter(isSaid);
  return words.map((word) => CHINA.name + word);
}

/** Where a branch is, as its people name it: 春熙路椒小满. */
const ROAD = /^.{2,4}?(?:路(?!桥)(?:.{1,2}段)?|街|大道|广场)(?=..)/;

/** All that people may call it without its larger places: 天津市宝坻区第一中学 is also 宝坻第一中学 and 第一中学. */
export const shorterNames = (name: string): readonly string[] => read(name).readings.map((one) => one.name);

const OURS = [HERE, areaOf(HOME_CITY)!].map(shortOf);

/** All that people may mean by a company's name: by 一中 that of their town, by 移动 and 三河移动 that of the country. */
export function meantBy(said: string): readonly Reading[] {
  const { readings, own } = read(said);
  const { name, town } = readings[0]!;
  const ours = isName(name) ? [] : OURS.map((place) => ({ name: place + name, town }));
  const national = readings.map(({ name, town }) => ({ name: name && CHINA.name + name, town }));
  const brands = readings
    .filter((one) => one === own || ROAD.test(one.name)) // 玉林 is a place, but not in 玉林路椒小满
    .map(({ name, town }) => ({ name: brandOf(name.replace(ROAD, "")) || brandOf(name), town }));
  return [...readings, ...ours, ...national, ...brands].filter((one) => one.name !== "");
}

interface Called {
  name: string;
  abbreviation: string;
  formerNames?: readonly string[];
}

/**
 * What a company goes by, as it is compared with what people may mean, and its towns. What two towns call the same, such as their 人民医院,
 * are two; who names no town may mean either. Whom the register names without a town may be in any. The same for each name that it had
 * before, as people go on to call it so.
 */
export function goesBy({ name, abbreviation, formerNames = [] }: Called) {
  return [name, ...formerNames].map((registered) => {
    const both = [registered, abbreviation].map(read);
    const towns = both.map(({ own }) => own.town);
    return {
      names: both.flatMap((one) => [one.own.name, brandOf(one.own.name), ...nationalNames(one)]).filter(Boolean),
      towns: towns[0] ? towns.filter(Boolean) : [],
    };
  });
}

/** Whether a company may be the one that people call so. */
export function isCalledSo(said: string, company: Called): boolean {
  const meant = meantBy(said);
  return goesBy(company).some(({ names, towns }) => {
    const isThere = (town: string) => !town || towns.length === 0 || towns.includes(town);
    return meant.some((one) => names.includes(one.name) && isThere(one.town));
  });
}

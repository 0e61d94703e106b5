import { asSeen } from "../../src/shared/as_seen.ts";

/** Places that stand before a name without saying of what rank they are: this town, those around it, and the provinces. */
const PLACES =
  "中国|北京|天津|上海|重庆|河北|山西|内蒙古|辽宁|吉林|黑龙江|江苏|浙江|安徽|福建|江西|山东|河南|湖北|湖南|广东|广西|海南|四川|贵州|云南|西藏|陕西|甘肃|青海|宁夏|新疆|廊坊|三河|燕郊|大厂|香河|固安|永清|霸州|文安|广阳|安次|通州|唐山|保定|石家庄";
const RANK =
  "回族自治县|壮族自治区|回族自治区|维吾尔自治区|自治区|高新技术产业开发区|经济技术开发区|高新区|开发区|[省市区县镇乡]";

/** Others are known by their rank, unless that is part of another word: 好又多超市, 龙阳城市之光, 花都市场. */
const PLACE = new RegExp(`^(?:(${PLACES})(?:${RANK})?|(.{2,3})(?:省|县|自治区|(?<![超夜门股菜城都])市(?![场政民])))`);

/** The towns of which they are a part. */
const PARTS: Record<string, string> = { 燕郊: "三河", 广阳: "廊坊", 安次: "廊坊", 通州: "北京" };

/** What follows it is a branch's own name; without it a branch is known by the town where it is. */
const LIMITED = /(?:股份|责任)*有限(?:责任)?公司.*$/;
const BRANCH = new RegExp(`(?<=..)(?:(?:${PLACES})(?:${RANK})?)+(?:分(?:公司|行|店|部|院|厂|校)|支行|店)$`);
const FORM = /(?:股份|集团|总|分)?公司$|集团$|股份$|个体工商户$|(?:普通|有限)合伙$/;
/** What stands in brackets, which may also be the town. */
const ASIDE = new RegExp(`\\((?:(${PLACES})|集团|有限合伙|普通合伙|个体工商户|筹)(?:${RANK})?\\)`, "g");
const MARKS = /[()[\]【】{}<>《》“”"'‘’·•.,，、。;:：_\-—–&]/g;

/** A name in its parts: the town that stands in it, and what is left without town and legal form. */
function partsOf(name: string): { town: string; rest: string } {
  let town = "";
  let rest = asSeen(name)
    .replace(LIMITED, "")
    .replace(ASIDE, (_, place) => {
      town ||= place ?? "";
      return "";
    })
    .replace(MARKS, "")
    .replace(BRANCH, "");
  while (FORM.test(rest)) rest = rest.replace(FORM, "");
  for (let place = PLACE.exec(rest); place; place = PLACE.exec(rest)) {
    town = place[1] ?? place[2] ?? "";
    rest = rest.slice(place[0].length);
  }
  return { town, rest };
}

/**
 * A company's name as it is compared with what people write: without town and legal form, so that 三河市汀禾科技有限公司 and 汀禾科技 are
 * the same. Empty where nothing names a company.
 */
export function comparedName(name: string): string {
  const { town, rest } = partsOf(name);
  return rest.length < 2 ? town + rest : rest;
}

/** The town in a name, or nothing. What two towns call the same, such as their 人民医院, are two; who names no town may mean either. */
export function townIn(name: string): string {
  const { town } = partsOf(name);
  return PARTS[town] ?? town;
}

/** Whether a company may be the one that people call so. */
export function isCalledSo(said: string, { name, abbreviation }: { name: string; abbreviation: string }): boolean {
  const compared = comparedName(said);
  const towns = new Set([townIn(said), townIn(name) || townIn(abbreviation)].filter(Boolean));
  return compared !== "" && [name, abbreviation].map(comparedName).includes(compared) && towns.size < 2;
}

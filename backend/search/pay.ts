import type { Input } from "../input.ts";

/** For what a part-time job is paid. */
const PayUnit = { hour: 1, day: 2, week: 3, month: 4 } as const;
export const UNITS_PER_MONTH = { [PayUnit.hour]: 176, [PayUnit.day]: 22, [PayUnit.week]: 4.3, [PayUnit.month]: 1 };

const DIGITS = "零一二三四五六七八九";
const UNITS: Partial<Record<string, number>> = { 十: 10, 百: 100, 千: 1000, k: 1000, 万: 10_000, w: 10_000 };

const AMOUNT = "(?:\\d+(?:\\.\\d+)?(?:[千万kw]\\d)?|[一二两三四五六七八九十百千万]+)[十百千万kw]?";
const PER = "[每一](?:小时|天|个?月)";
const [PAID, YUAN] = [`[年月日时]薪|月入|工资|薪资|薪水|待遇|收入|底薪|能?[挣赚拿]|${PER}`, "(?:元|块钱?)?"];
const [MOST, BOUND] = ["不超过|不高于|最多|最高", `以[上下内]|左右|起步?|往上|打底|多|\\+|/(?:小?时|天|日|月)|${PER}`];
/** 月薪八千, 3000到5000, 五千以上, 不超过五千, 一天200, 20块/小时; neither 50岁以上 nor 2000人以上. */
const PAY = new RegExp(
  `(?:(${PAID})[\\s:]*)?(?:能|要|在|有|(?<!不)超?过|不低于)*(${MOST})?(${AMOUNT})${YUAN}(?:[到至~-](${AMOUNT})${YUAN})?(${BOUND})?(?![年岁个人天月号多小时十百千万kw\\d])`,
  "g",
);
/** 五六千 is 五千到六千, 二十多万 is 二十万. */
const BETWEEN = /([一二两三四五六七八九])([二两三四五六七八九])([千万])/g;

/** 8000, 8k, 1万2, 八千, 一万二. */
function yuanOf(amount: string): number {
  const [, digits, unit = "", more] = /^([\d.]+)(\D?)(\d?)$/.exec(amount) ?? [];
  if (digits) return (Number(digits) + Number(more) / 10) * (UNITS[unit] ?? 1);
  let [sum, digit, last] = [0, 0, 10];
  for (const letter of amount.replace("两", "二")) {
    const unit = UNITS[letter];
    if (unit === 10_000) [sum, digit, last] = [(sum + digit || 1) * unit, 0, unit];
    else if (unit) [sum, digit, last] = [sum + (digit || 1) * unit, 0, unit];
    else digit = DIGITS.indexOf(letter);
  }
  return sum + (digit * last) / 10;
}

/** For how many months one is paid so. */
function monthsIn(said: string): number {
  if (said.includes("年")) return 12;
  return 1 / UNITS_PER_MONTH[said.includes("时") ? PayUnit.hour : /[天日]/.test(said) ? PayUnit.day : PayUnit.month];
}

/** 6k, and 文员 5000: an amount at the end of a word is pay without a word for it; neither 内审员 9001 nor 4k视频 is. */
const isAlone = (amount: string, before: string, after: string) =>
  amount.length > 1 &&
  yuanOf(amount) % 100 === 0 &&
  /^(?:$|[\s、，,])/.test(after) &&
  (/^\d/.test(amount) ? /(?:^|[^a-z\d.-])$/ : /(?:^|[\s、，,])$/).test(before);

const ANY = { pay: "", lowest: 0, highest: Number.POSITIVE_INFINITY };

/** What is typed about pay, in thousands a month, and the rest of it: who asks for a day's or an hour's looks for such a job. */
export function payIn(typed: string): typeof ANY & { rest: string } {
  const text = typed
    .normalize("NFKC")
    .toLowerCase()
    .replace(BETWEEN, "$1$3到$2$3")
    .replace(/多(?=[千万])/g, "");
  for (const match of text.matchAll(PAY)) {
    const [pay, paid, most, first = "", second, bound] = match;
    const months = monthsIn(`${paid}${bound}`);
    const thousands = (yuan: number) => Math.round(yuan / months) / 1000;
    const highest = second ? thousands(yuanOf(second)) : Number.POSITIVE_INFINITY;
    // 3到5千 is 3000 to 5000.
    const isShort = second && yuanOf(first) < 100;
    const lowest = thousands(yuanOf(first) * (isShort ? (UNITS[second.at(-1)!] ?? 1) : 1));
    // 30万以上 is what a company has; 月薪30万 is pay, though nobody pays it.
    const isPay =
      paid ||
      most ||
      second ||
      bound ||
      isAlone(first, text.slice(0, match.index), text.slice(match.index + pay.length));
    if (lowest < 1 || (lowest > 200 && !paid) || !isPay) continue;
    const said = { ...ANY, pay, rest: text.replace(pay, months < 1 ? "、兼职、" : "、").replace("、的", "、") };
    if (bound === "左右") return { ...said, lowest: lowest * 0.9, highest: lowest * 1.1 };
    if (most || bound === "以下" || bound === "以内") return { ...said, highest: lowest };
    return { ...said, lowest, highest };
  }
  return { ...ANY, rest: typed };
}

/**
 * What is looked for by words, and for which pay: as the filter says or, where that says nothing, the words. `overruled` is the pay that
 * these say where the filter leaves out all of it.
 */
export function readKey(
  input: Input<"key" | "lowestMoney" | "maximumMoney">,
): typeof ANY & { key: string; overruled: typeof ANY | null } {
  const { rest: key, ...said } = payIn(input.text("key", "", 100));
  const [lowest, highest] = [input.number("lowestMoney", 0), input.number("maximumMoney", 0) || ANY.highest];
  if (lowest === ANY.lowest && highest === ANY.highest) {
    const edge = said.pay ? 0.001 : 0; // lists have what reaches beyond a bound: for who types 5000 also 4-5K
    return { key, ...said, lowest: said.lowest - edge, highest: said.highest + edge, overruled: null };
  }
  const isOverruled = said.lowest >= highest || said.highest <= lowest;
  return { key, ...ANY, lowest, highest, overruled: isOverruled ? said : null };
}

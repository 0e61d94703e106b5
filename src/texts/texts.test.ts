/*
 * Checks the text helpers for salaries, ages, dates, phone numbers and emoji against fixed
 * examples. The clock is faked for each test, because ages, "yesterday", the omitted year and the
 * current week all depend on now.
 */
import dayjs from "dayjs";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CommonUtils } from "@/actions/common_utils";
import { DictionaryController, DictionaryEnum } from "@/common/dictionary_controller";
import { put } from "@/core/navigator";
import { TownTime } from "@/core/town_time";
import { DefaultModel } from "@/model/default_model";
import { DateTimeUtils } from "./date_time_utils";
import { RegExpUtils } from "./regexp_utils";
import { formatPhoneNumber, mask, withoutEmoji } from "./text_utils";
import { VelmoraUtils } from "./velmora_utils";

// Months count from 0 here, so this is 1 March 2026, 09:05, a Sunday.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 1, 9, 5) }));
afterEach(() => void vi.useRealTimers());

test("salaries read as a range in thousands, part-time pay in yuan for each unit", () => {
  const perHour = new DefaultModel({ code: 1, name: "元/时" });
  // The unit's name is looked up in this controller, so it has to be put in place before a
  // part-time salary is asked for.
  put(new DictionaryController()).dictionaryData = { [DictionaryEnum.settlementUnit]: [perHour] };
  const text = VelmoraUtils.getExpSalaryString;
  expect([text(12, 8, 12), text(12, 8, 13), text(0, 8, 13), text(12, null, null)]).toEqual([
    "8-12K",
    "8-12K·13薪",
    "面议",
    "0-12K",
  ]);
  // Part-time pay ignores the 13 months; equal bounds, as in the next line, shrink to one number.
  expect(text(30, 20, 13, { type: 1, settlementUnit: 1 })).toBe("20-30元/时");
  expect(text(30, 30, 13, { type: 1, settlementUnit: 1 })).toBe("30元/时");
  // No unit has code 9, so the range stands without one.
  expect(text(30, 20, null, { type: 1, settlementUnit: 9 })).toBe("20-30");
  expect(text(null, 20, null, { type: 1 })).toBe("面议");
});

test("ages and years of work", () => {
  expect(VelmoraUtils.getUserAge("1995-03-01")).toBe("31岁");
  // The birthday is tomorrow: "0301" sorts before "0302", so a year comes off 2026 - 1995 = 31.
  expect(VelmoraUtils.getUserAge("1995-03-02")).toBe("30岁");
  expect(VelmoraUtils.getUserAge("2026-03-02")).toBe("出生日期不正确");
  expect(VelmoraUtils.getUserAge("null")).toBe("未知年龄");
  expect(VelmoraUtils.getUserWorkExp("  ")).toBe("暂无经验");
  // A month without a day counts from its first: 2020-07-01 hasn't come round yet in 2026, which
  // leaves 5.
  expect(VelmoraUtils.getUserWorkExp("2020-07")).toBe("5年经验");
  expect([null, "", "2020-07"].map(VelmoraUtils.getTalentWorkExp)).toEqual(["", "应届生", "5年经验"]);
});

test("the time beside a conversation", () => {
  const at = (text: string) => CommonUtils.timestampDecode(dayjs(text).valueOf());
  expect(at("2026-03-01 09:05")).toBe("9:05");
  // The calendar day decides, not the hours: this is little more than nine hours ago.
  expect(at("2026-02-28 23:59")).toBe("昨天");
  expect(at("2026-02-27 09:00")).toBe("2月27日");
  expect(at("2025-12-31 09:00")).toBe("2025年12月31日");
  expect(CommonUtils.timestampDecode(null)).toBe("");
  expect(VelmoraUtils.getYMD("not a date")).toBe("");
});

test("dates of requests and pages", () => {
  const days = ["2026-04-05 08:00:00", "2025-04-05 08:00:00", null].map(DateTimeUtils.getMMdd);
  expect(days).toEqual(["04月05日", "2025年04月05日", ""]);
  expect(DateTimeUtils.getBeginAndEnd("2024-05-20 14:00:00", "2024-05-21 15:30:00")).toBe("2024/05/20 14:00-15:30");
  // An end without a beginning keeps its date.
  expect(DateTimeUtils.getBeginAndEnd(null, "2024-05-20 15:30:00")).toBe("2024/05/20 15:30");
  expect(DateTimeUtils.getYYYYSEASON(new TownTime("2024-04-01"))).toBe("2024年-夏季");
  const [begin, end] = DateTimeUtils.getWeekBeginEnd(); // a Sunday
  // Sunday is weekday 0, so (0 + 6) % 7 = 6 days back leads to Monday, 23 February.
  expect([begin.weekday, end.daysSince(begin)]).toEqual([1, 6]);
});

test("phone numbers and WeChat ids", () => {
  const begins = (start: string) => RegExpUtils.matchPhone(`${start}12345678`);
  expect(["138", "162", "165", "166", "167", "199"].filter(begins)).toHaveLength(6);
  // The last two make numbers of 10 and 12 digits, one too few and one too many.
  expect(["128", "154", "160", "179", "15,", "13", "1381"].filter(begins)).toEqual([]);
  const ids = ["abc123", "138 0013 8000", "1abc123", "abc12", "12800138000", `a${"b".repeat(20)}`];
  expect(ids.filter(RegExpUtils.matchWechat)).toEqual(["abc123", "138 0013 8000"]);
  expect(formatPhoneNumber("138-0013-8000")).toBe("138 0013 8000");
  // With the country code there are 13 digits, not 11, so the text comes back untouched.
  expect(formatPhoneNumber("+86 138-0013-8000")).toBe("+86 138-0013-8000");
  expect(["", "abc", "abcde", "13800138000"].map(mask)).toEqual(["*", "abc", "abc**", "138****8000"]);
});

test("only emoji go, not the signs of writing", () => {
  // Digits, # and * have the Unicode property Emoji as well, so removing by that property alone
  // would take them out.
  const kept = "他说：“3#、5*”——《合同》…① → ￥100、𠮷 a-z ▪";
  expect(withoutEmoji(`😀${kept}👨‍👩‍👧❤️🇨🇳🏴󠁧󠁢󠁥󠁮󠁧󠁿👍🏽©`)).toBe(kept);
  // The digit stays, while the two invisible or enclosing characters after it go.
  expect(withoutEmoji("1️⃣")).toBe("1");
});

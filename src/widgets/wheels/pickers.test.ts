/*
 * Checks the lists and rules behind the date, working time and salary wheels without drawing any
 * of them. The date tests turn a `DateChoice` by places, as the wheels would, and read its text;
 * the others call the list builders and compare their lengths and ends.
 */
import { afterEach, describe, expect, it, test, vi } from "vitest";
import { TownTime } from "@/core/town_time";
import { buildSalaryData, salaryLabel } from "./contact_bottom_sheet_view";
import { DateChoice, type DateOptions, plainDate } from "./date_choice";
import { dailyPeriod } from "./part_time_sheet_view";
import { loadListData1, loadListData2 } from "./salary_range_sheet_view";

/**
 * A null list gives three times undefined.
 */
const ends = <T>(list: readonly T[] | null | undefined) => [list?.length, list?.[0], list?.at(-1)];

// One test sets the clock; the others must not inherit it.
afterEach(() => vi.useRealTimers());

describe("dates", () => {
  // A given `dateTime` keeps the years offered from moving with the day of the run.
  const choose = (day: string, yearMode = 1, options: DateOptions = {}) =>
    new DateChoice(yearMode, { dateTime: new TownTime(`${day} 12:00`), ...options });

  // Mode 1 counts 75 years with 2024 as the last, hence 1950. "至今" adds one row, at the end in
  // mode 1 and at the beginning otherwise.
  test.each([
    [1, false, [75, "1950年", "2024年"]],
    [1, true, [76, "1950年", "至今"]],
    [2, false, [50, "2024年", "2073年"]],
    [3, true, [125, "至今", "2073年"]],
  ])("year mode %s, up to now offered: %s", (yearMode, isUpNow, years) => {
    const choice = choose("2024-05-20", yearMode, { isUpNow });
    expect(ends(choice.years)).toEqual(years);
    expect(choice.text).toBe("2024年05月20日");
  });

  it("keeps the day where the month has it, and a month that was only passed takes none away", () => {
    const choice = choose("2024-01-31");
    choice.turnMonth(1);
    expect(choice.text).toBe("2024年02月29日");
    choice.turnMonth(2);
    expect(choice.text).toBe("2024年03月31日");
    choice.turnMonth(1);
    // Until this call the 31st is still the wanted day; resting makes the shown 29th the wanted
    // one.
    choice.rest();
    choice.turnMonth(2);
    expect(choice.text).toBe("2024年03月29日");
  });

  test.each<[string | null, DateOptions, string]>([
    ["1998", {}, "1998年01月01日"],
    ["1998-05", {}, "1998年05月01日"],
    ["1998-05-03", {}, "1998年05月03日"],
    ["1998-05-03 08:30:00", {}, "1998年05月03日"],
    ["1998-05-03T00:00:00", { isVisibleDay: false }, "1998年05月"],
    ["1950-12", { isFuture: false }, "1950年12月01日"],
    ["至今", { isUpNow: true }, "至今"],
    ["", {}, "2024年05月20日"],
    [null, { isUpNow: true }, "2024年05月20日"],
  ])("open on what is stored: %j", (current, options, text) => {
    expect(choose("2024-05-20", 1, { ...options, current }).text).toBe(text);
  });

  it("may have years of their own and end with today", () => {
    vi.useFakeTimers({ now: new Date("2024-02-10T12:00") });
    const choice = new DateChoice(1, { current: "2023-12-31", years: [2000, 2030], isFuture: false });
    expect(ends(choice.years)).toEqual([25, "2000年", "2024年"]);
    // Place 24 is 2024, which ends with the faked today: two months, and ten days in the second.
    // December 31 is only held back, so 2023 shows it again.
    choice.turnYear(24);
    expect([choice.months.length, choice.days.length, choice.text]).toEqual([2, 10, "2024年02月10日"]);
    choice.turnYear(23);
    expect(choice.text).toBe("2023年12月31日");
  });

  it("comes back from 至今 to the month and day it opened with, as far as the year has them", () => {
    const choice = choose("2024-02-29", 1, { isUpNow: true });
    choice.turnMonth(7);
    // The years take places 0 to 74, so 75 is "至今". Leaving it drops the August turned to before
    // and starts again from February 29, which 2023 cuts to 28.
    choice.turnYear(75);
    expect(choice.text).toBe("至今");
    choice.turnYear(73);
    expect(choice.text).toBe("2023年02月28日");
  });

  it("are stored without their marks", () => {
    expect(["2024年03月05日", "2024年03月", "至今"].map(plainDate)).toEqual(["2024-03-05", "2024-03", "至今"]);
  });
});

// Null stands for a period without length, which includes one from the day's end to the next day's
// beginning.
test.each([
  ["22:00", "06:00", true],
  ["09:30", "09:15", true],
  ["09:15", "09:30", false],
  ["00:00", "24:00", false],
  ["24:00", "08:00", true],
  ["09:00", "09:00", null],
  ["24:00", "00:00", null],
])("a working period from %s to %s ends on the next day: %s", (start, end, isMorrow) => {
  expect(dailyPeriod(start, end)?.isMorrow ?? null).toBe(isMorrow);
});

test("monthly salaries: the highest amounts go with the lowest one", () => {
  const salaries = buildSalaryData();
  expect(ends([...salaries.keys()])).toEqual([51, 0, 160]);
  // At least one lowest amount for each rule; 11 and 35 are odd, where the end is raised by one to
  // 23 and 71.
  const spans = [0, 9, 11, 35, 45, 160].map((lowest) => ends(salaries.get(lowest)));
  expect(spans).toEqual([
    [1, 0, 0],
    [5, 10, 14],
    [6, 13, 23],
    [18, 37, 71],
    [9, 50, 90],
    [16, 170, 320],
  ]);
  expect([0, 8, 15, 20].map(salaryLabel)).toEqual(["面议", "8千", "1.5万", "2万"]);
});

test("part-time salaries: each unit has its own amounts, and the highest may be the lowest", () => {
  const spans = [1, 2, 3, 4, 5].map((unit) => {
    const lowest = loadListData1(unit);
    // The last but one of the lowest leaves two highest amounts, itself and the last. Unit 5 has
    // no amounts, so both lists are null.
    return [...ends(lowest), ...ends(loadListData2(unit, (lowest?.length ?? 0) - 2, lowest ?? []))];
  });
  expect(spans).toEqual([
    [30, "5", "150", 2, "145", "150"],
    [96, "50", "1000", 2, "990", "1000"],
    [40, "100", "4000", 2, "3900", "4000"],
    [30, "500", "15000", 2, "14500", "15000"],
    [undefined, undefined, undefined, undefined, undefined, undefined],
  ]);
});

import { TownTime } from "@/core/town_time";

/** A text that is no date shows as nothing. */
const format = (pattern: string) => (text: string | null) => new TownTime(text).format(pattern);
const formatDate = (pattern: string) => (date: TownTime) => date.format(pattern);

const seasons = ["春季", "夏季", "秋季", "冬季"];
const months = ["一月", "二月", "三月", "四月", "五月", "六月", "七月", "八月", "九月", "十月", "十一月", "十二月"];

/** Dates and times in the patterns that the screens and a few requests use. */
export const DateTimeUtils = {
  getYYYYMMDDHHmm: format("YYYY/MM/DD HH:mm"),
  getYYYYMMDDHHmmss: format("YYYY-MM-DD HH:mm:ss"),
  getYYYYMMddWithSlash: format("YYYY/MM/DD"),
  /** Of another year, with that. */
  getMMdd: (text: string | null) => new TownTime(text).formatDay(),
  getHHss: format("HH:mm"),
  /** 2024/05/20 14:00-15:30; the end shows its time alone unless it stands alone. */
  getBeginAndEnd(begin: string | null, end: string | null): string {
    const first = DateTimeUtils.getYYYYMMDDHHmm(begin);
    const last = DateTimeUtils.getYYYYMMDDHHmm(end);
    return first && last ? `${first}-${DateTimeUtils.getHHss(end)}` : first || last;
  },

  getYYYYM: formatDate("YYYY-M"),
  getYYYYMMdd: formatDate("YYYY-MM-DD"),
  getYYYYSEASON: (date: TownTime) => `${date.year}年-${seasons[Math.floor((date.month - 1) / 3)]}`,
  /** From Monday, at the same time of day, to the end given or now. */
  getWeekBeginEnd(endTime?: TownTime | null): [begin: TownTime, end: TownTime] {
    const end = endTime ?? TownTime.now();
    return [end.add(-((end.weekday + 6) % 7), "day"), end];
  },
  getMonthName: (month: number) => months[month - 1] ?? "",
};

import { DictionaryController, DictionaryEnum } from "@/common/dictionary_controller";
import { find } from "@/core/navigator";
import { TownTime } from "@/core/town_time";
import { PostType } from "@/shared/codes";
import { payText } from "@/shared/pay_text";

const NEGOTIABLE = "面议";
const BIRTHDAY_AHEAD = "出生日期不正确";
const interviewStatusTexts = ["", "待接受", "已超时", "已拒绝", "等待面试", "已取消", "时间到", "已完成"];

/** Turns the server's raw values into the texts that the screens show. */
export const VelmoraUtils = {
  /**
   * The salary text of a post: thousands a month with the number of months (8-12K·13薪) for a full-time post,
   * yuan for each unit for a part-time one.
   */
  getExpSalaryString(
    maximum: number | null,
    lowest: number | null,
    months: number | null,
    { settlementUnit = null, type = PostType.fullTime }: { settlementUnit?: number | null; type?: number | null } = {},
  ): string {
    if (!maximum) return NEGOTIABLE;
    const range = payText(lowest ?? 0, maximum);
    if (type !== PostType.fullTime) {
      const unit = find(DictionaryController).getDictModel(settlementUnit ?? 0, DictionaryEnum.settlementUnit);
      return range + (unit?.name ?? "");
    }
    return `${range}K${months && months > 0 && months !== 12 ? `·${months}薪` : ""}`;
  },

  /** Whole years since a date; a text instead when the date lies ahead, nothing for one that can't be read. */
  getAgeByBirthday(date: string): string {
    const birthday = new TownTime(date);
    if (!birthday.isValid) return "";
    const now = TownTime.now();
    if (now.at < birthday.at) return BIRTHDAY_AHEAD;
    const isBefore = now.format("MMDD") < birthday.format("MMDD");
    return String(now.year - birthday.year - (isBefore ? 1 : 0));
  },

  getUserAge(birthday: string | null): string {
    if (!birthday || birthday === "null") return "未知年龄";
    return withUnit(VelmoraUtils.getAgeByBirthday(birthday), "岁");
  },

  getUserWorkExp(start: string | null): string {
    if (VelmoraUtils.getIsNullOrEmpty(start ?? "")) return "暂无经验";
    const date = start as string;
    return withUnit(VelmoraUtils.getAgeByBirthday(date.split("-").length === 3 ? date : `${date}-01`), "年经验");
  },

  /** As recruiters read it: nothing where somebody hasn't said since when they work. */
  getTalentWorkExp: (start: string | null): string =>
    start ? VelmoraUtils.getUserWorkExp(start) : start === "" ? "应届生" : "",

  getShowInterviewStatusByInt: (status: number): string => interviewStatusTexts[status] ?? "",

  getHmsFromSeconds(seconds: number): string {
    if (seconds <= 0) return "00:00:00";
    return [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60), seconds % 60]
      .map(VelmoraUtils.zeroFill)
      .join(":");
  },
  zeroFill: (n: number): string => String(n).padStart(2, "0"),

  /** The part of the day that a time "HH:mm" lies in. */
  getTimeBy12(time: string): string {
    const hour = Number.parseInt(time, 10);
    return hour > 12 ? "下午" : hour < 12 ? "上午" : "中午";
  },

  getNullIfEmpty: (text: string | null): string | null => (text?.trim() ? text : null),
  getIsNullOrEmpty: (text: string): boolean => text.trim() === "",

  /** Empty when the date can't be read. */
  getYMD: (date: string): string => new TownTime(date).format("YYYY/MM/DD"),

  getWorkStatus: (status: number | null): string =>
    find(DictionaryController).getDictModel(status, DictionaryEnum.currentJobStatus)?.name ?? "",
};

const withUnit = (years: string, unit: string) => (/^\d+$/.test(years) ? years + unit : years);

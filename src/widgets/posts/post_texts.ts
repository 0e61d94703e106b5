/*
 * Turns the raw fields of a post into the short texts that cards and pages show. The functions
 * change nothing; besides the post they use the dictionary and, for the distance, the user's
 * location. What is missing comes back as an empty text, null or UNLIMITED, depending on the
 * function, and callers rely on that to leave a part out or to fall back on another.
 */
import { metresBetween } from "@/actions/distance";
import { DictionaryEnum, itemsOf, nameOf } from "@/common/dictionary_controller";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import type { PostInfoModel } from "@/model/post_info_model";
import { MoneyType, PostStatus, WorkTimeMode } from "@/shared/codes";
import { distanceText } from "@/shared/distance_text";
import { partsOf } from "@/texts/text_utils";
import { VelmoraUtils } from "@/texts/velmora_utils";

/**
 * Drops null and empty parts first, so no dot is left hanging: "河北省" and null give just "河北省", and
 * nothing at all gives "".
 */
export const joined = (...parts: (string | null)[]) => parts.filter(Boolean).join("·");

export function salaryOf(post: PostInfoModel): string {
  const { status, moneyType, maximumMoney, lowestMoney, monthMoney, type, settlementUnit } = post;
  // Goes before any pay, so a closed post shows no salary whatever its other fields say.
  if (status === PostStatus.CLOSED) return "停止招聘";
  const most = moneyType === MoneyType.negotiable ? null : maximumMoney;
  return VelmoraUtils.getExpSalaryString(most, lowestMoney, monthMoney, { type, settlementUnit });
}

export const cityOf = ({ province, city }: PostInfoModel) => joined(province, city);

/** From where the user is now, wherever the post was loaded; null while nobody knows. */
export function distanceOf(post: PostInfoModel): string | null {
  const { location } = find(ProfileController);
  // A coordinate of 0 counts as unknown, just like null.
  const isKnown = location && post.latitude && post.longitude;
  return isKnown ? distanceText(metresBetween(location, post)) : null;
}

/** The experience asked for and the post's own words. */
export function tagsOf({ experience, tag }: PostInfoModel, atMost = 4): string[] {
  // The experience stands first so that it survives the cut to atMost. Duplicates go before the
  // cut and take no place; the card also uses these texts as keys, which must differ.
  const tags = [nameOf(experience, DictionaryEnum.experience), ...partsOf(tag)];
  return [...new Set(tags.filter(Boolean))].slice(0, atMost);
}

export const UNLIMITED = "不限";
/** By their numbers; 0 stands for any day. */
const DAYS = ["", ..."一二三四五六日"];

/** The days of a part-time post, sent as numbers: "1,2,3" is 周一二三. */
export function workDaysOf({ workDays }: PostInfoModel): string {
  // Null or an empty text becomes [0], whose name is empty, and so ends as UNLIMITED. "6,7" gives
  // 周六日; a single part that is no number, as in "1,x", makes the whole UNLIMITED.
  const days = (workDays ?? "").split(",").map(Number);
  const names = days.map((day) => DAYS[day]).join("");
  return names && !days.some(Number.isNaN) ? `周${names}` : UNLIMITED;
}

/** The same by the dictionary's names: "周一,周二". */
export function dayNamesOf(workDays: string | null): string {
  const codes = partsOf(workDays);
  // The result follows the dictionary's order, not that of the codes, and codes the dictionary
  // lacks drop out.
  const days = itemsOf(DictionaryEnum.workDays).filter(({ code }) => codes.includes(String(code)));
  return days.map(({ name }) => name).join(",");
}

/**
 * Never returns an empty list. Any time wins over times that were sent as well, and a period
 * without an end keeps its dash, as in "09:00-".
 */
export function workTimesOf({ workTimeMode, workTimes }: PostInfoModel): string[] {
  if (workTimeMode === WorkTimeMode.anyTime || !workTimes?.length) return [UNLIMITED];
  return workTimes.map(({ startTime, endTime }) => `${startTime ?? ""}-${endTime ?? ""}`);
}

/**
 * Only null means unlimited; 0 is looked up like any other code.
 */
export const settlementOf = ({ settlementMethod }: PostInfoModel) =>
  settlementMethod === null ? UNLIMITED : nameOf(settlementMethod, DictionaryEnum.settlementMethod);

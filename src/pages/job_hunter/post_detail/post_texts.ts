/*
 * Turns the coded terms of a post into the words shown for them, with 不限 where it sets no limit.
 */
import { DictionaryEnum } from "@/common/dictionary_enum";
import { nameOf } from "@/controller/dictionary_controller";
import type { PostInfoModel } from "@/model/post_info_model";

export const UNLIMITED = "不限";
/** By their numbers; 0 stands for any day. */
const DAYS = ["", ..."一二三四五六日"];

/** The days of a part-time post, sent as numbers: "1,2,3" is 周一二三. */
export function workDaysOf({ workDays }: PostInfoModel): string {
  // Number("") is 0, so null or empty days give no names and end as 不限, as does a part that is no
  // number.
  const days = (workDays ?? "").split(",").map(Number);
  const names = days.map((day) => DAYS[day]).join("");
  return names && !days.some(Number.isNaN) ? `周${names}` : UNLIMITED;
}

export function workTimesOf({ workTimeMode, workTimes }: PostInfoModel): string[] {
  // Mode 2 overrides any times that are still listed.
  if (workTimeMode === 2 || !workTimes?.length) return [UNLIMITED];
  return workTimes.map(({ startTime, endTime }) => `${startTime ?? ""}-${endTime ?? ""}`);
}

export const settlementOf = ({ settlementMethod }: PostInfoModel) =>
  settlementMethod === null ? UNLIMITED : nameOf(settlementMethod, DictionaryEnum.settlementMethod);

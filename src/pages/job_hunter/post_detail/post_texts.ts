import { DictionaryEnum } from "@/common/dictionary_enum";
import { DictionaryController } from "@/controller/dictionary_controller";
import { find } from "@/core/navigator";
import type { PostInfoModel } from "@/model/post_info_model";
import { VelmoraUtils } from "@/utils/velmora_utils";

export const UNLIMITED = "不限";
/** By their numbers; 0 stands for any day. */
const DAYS = ["", ..."一二三四五六日"];

/** Empty until the dictionaries have arrived. */
export const nameOf = (code: number | null, dictionary: DictionaryEnum) =>
  find(DictionaryController).getDictModel(code, dictionary)?.name ?? "";

export const joined = (...parts: (string | null)[]) => parts.filter(Boolean).join("·");

export const salaryOf = ({ maximumMoney, lowestMoney, monthMoney, type, settlementUnit }: PostInfoModel) =>
  VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, monthMoney, { type, settlementUnit });

/** The days of a part-time post, sent as numbers: "1,2,3" is 周一二三. */
export function workDaysOf({ workDays }: PostInfoModel): string {
  const days = (workDays ?? "").split(",").map(Number);
  const names = days.map((day) => DAYS[day]).join("");
  return names && !days.some(Number.isNaN) ? `周${names}` : UNLIMITED;
}

export function workTimesOf({ workTimeMode, workTimes }: PostInfoModel): string[] {
  if (workTimeMode === 2 || !workTimes?.length) return [UNLIMITED];
  return workTimes.map(({ startTime, endTime }) => `${startTime ?? ""}-${endTime ?? ""}`);
}

export const settlementOf = ({ settlementMethod }: PostInfoModel) =>
  settlementMethod === null ? UNLIMITED : nameOf(settlementMethod, DictionaryEnum.settlementMethod);

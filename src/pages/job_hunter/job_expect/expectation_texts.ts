/*
 * Turns one expectation into the two lines shown in a list, with fallbacks for values that are
 * null or empty.
 */
import type { JobExpectationModel } from "@/model/job_expectation_model";
import { VelmoraUtils } from "@/texts/velmora_utils";

export const postOf = ({ postName, isPartTime }: JobExpectationModel): string =>
  `${postName ?? ""}${isPartTime ? "(兼职)" : ""}`;

/**
 * Part-time work passes null as the maximum, so even stored bounds of 8 and 12 read 面议.
 */
export const salaryOf = ({ isPartTime, lowestMoney, maximumMoney }: JobExpectationModel): string =>
  VelmoraUtils.getExpSalaryString(isPartTime ? null : maximumMoney, lowestMoney, null);

export const industriesOf = ({ businessName }: JobExpectationModel): string => businessName || "不限";

/** In a list of expectations: the city before the post, the industries behind the salary. */
export const titleOf = (one: JobExpectationModel): string => `[${one.jobCityName ?? ""}] ${postOf(one)}`;
export const termsOf = (one: JobExpectationModel): string => `${salaryOf(one)} ${industriesOf(one)}`;

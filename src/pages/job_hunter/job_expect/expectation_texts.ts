import type { JobExpectationModel } from "@/model/job_expectation_model";
import { VelmoraUtils } from "@/utils/velmora_utils";

export const postOf = ({ postName, jobType }: JobExpectationModel): string =>
  `${postName ?? ""}${jobType === 1 ? "(兼职)" : ""}`;

export const salaryOf = ({ jobType, lowestMoney, maximumMoney }: JobExpectationModel): string =>
  VelmoraUtils.getExpSalaryString(jobType === 1 ? null : maximumMoney, lowestMoney, null);

export const industriesOf = ({ businessName }: JobExpectationModel): string => businessName || "不限";

/** In a list of expectations: the city before the post, the industries behind the salary. */
export const titleOf = (one: JobExpectationModel): string => `[${one.jobCityName ?? ""}] ${postOf(one)}`;
export const termsOf = (one: JobExpectationModel): string => `${salaryOf(one)} ${industriesOf(one)}`;

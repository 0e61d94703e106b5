import { anyText, int, record } from "@/core/record";

export const jobExpectationFields = {
  id: int,
  resumeId: int,
  jobType: int, // 0 full-time, 1 part-time
  jobCityId: int,
  jobCityName: anyText,
  postId: int,
  postName: anyText,
  expectedMoneyStatus: int, // 1 with a salary range
  lowestMoney: int, // in thousands
  maximumMoney: int,
  businessStatus: int, // 1 with chosen industries
  business: anyText,
  businessName: anyText,
  createTime: anyText,
  updateTime: anyText,
  createBy: int,
  updateBy: int,
};

/** What a job seeker looks for: kind of work, city, post category, salary and industries. */
export class JobExpectationModel extends record(jobExpectationFields) {}

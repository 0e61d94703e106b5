import { anyText, id, int, record } from "@/core/record";
import { PostType } from "@/shared/codes";

export const jobExpectationFields = {
  id,
  resumeId: id,
  jobType: int, // `PostType`
  jobCityId: id,
  jobCityName: anyText,
  postId: id,
  postName: anyText,
  expectedMoneyStatus: int, // 1 with a salary range
  lowestMoney: int, // in thousands
  maximumMoney: int,
  businessStatus: int, // 1 with chosen industries
  business: anyText,
  businessName: anyText,
  createTime: anyText,
  updateTime: anyText,
  createBy: id,
  updateBy: id,
};

/** What a job seeker looks for: kind of work, city, post category, salary and industries. */
export class JobExpectationModel extends record(jobExpectationFields) {
  get isPartTime(): boolean {
    return this.jobType === PostType.partTime;
  }
}

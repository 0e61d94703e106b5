import { anyText, bool, id, int, record } from "@/core/record";
import { listOf } from "../fields";
import { jobExpectationFields } from "../job_expectation_model";
import { WorkExperienceModel } from "../resume_note_model";

export class FavoriteTalentListModelListJobExpectationList extends record({
  ...jobExpectationFields,
  resumeId: anyText,
  jobCityId: anyText,
  businessStatus: anyText,
  createBy: anyText,
  updateBy: anyText,
}) {}

/** The same work entry on a collected talent's card. */
export { WorkExperienceModel as FavoriteTalentListModelListWorkExperienceList };

/** A talent whom the recruiter has collected. */
export class FavoriteTalentListModelList extends record({
  id,
  userId: id,
  personalStrength: anyText,
  jobExpectationList: listOf(() => FavoriteTalentListModelListJobExpectationList),
  workExperienceList: listOf(() => WorkExperienceModel),
  nickName: anyText,
  sex: int,
  avatar: anyText,
  startWorkDate: anyText,
  maxBackground: int,
  userName: anyText,
  online: bool,
  createTime: anyText,
  updateTime: anyText,
  totalScore: anyText,
  isFirstChat: bool, // true until they have talked
  chatSessionId: id,
  positionId: id, // the recruiter's post for which they were collected
  resumeId: id,
  birthday: anyText,
  jobCityId: id,
}) {}

export class FavoriteTalentListModel extends record({
  total: int,
  list: listOf(() => FavoriteTalentListModelList),
  pageNum: int,
  pageSize: int,
  size: int,
  pages: int,
}) {}

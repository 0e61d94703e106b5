import { anyText, bool, id, int, record } from "@/core/record";
import { listOf, recordOf } from "../fields";
import { JobExpectationModel } from "../job_expectation_model";
import { listPage } from "../pages";

/** The same expectation on a talent's card. */
export { JobExpectationModel as ListByScoreModelListJobExpectation };

export class ListByScoreModelListWorkExperienceList extends record({
  id,
  resumeId: anyText,
  corporationId: anyText,
  corporationName: anyText,
  businessId: anyText,
  businessName: anyText,
  thenStartTime: anyText,
  endThisDay: anyText,
  thenEndTime: anyText,
  postId: id,
  postName: anyText,
  wokeDetails: anyText,
  tag: anyText,
  wokePerformance: anyText,
  department: anyText,
  shieldCorporation: anyText,
  workGrade: anyText,
  internship: anyText,
  createBy: anyText,
}) {}

export class ListByScoreModelListEducationExperience extends record({
  id,
  resumeId: id,
  schoolId: anyText,
  specialty: anyText,
  background: int,
  schoolStartTime: anyText,
  schoolEndTime: anyText,
  schoolExperience: anyText,
  createTime: anyText,
  updateTime: anyText,
  createBy: id,
  updateBy: id,
  schoolName: anyText,
  fullTimeType: int,
  backgroundValue: anyText,
}) {}

/** A talent as the server ranks them for a post. */
export class ListByScoreModelList extends record({
  id,
  resumeId: id,
  userId: id,
  personalStrength: anyText,
  jobExpectation: recordOf(() => JobExpectationModel),
  workExperienceList: listOf(() => ListByScoreModelListWorkExperienceList),
  educationExperience: recordOf(() => ListByScoreModelListEducationExperience),
  nickName: anyText,
  sex: int, // `Sex`
  avatar: anyText,
  startWorkDate: anyText, // empty for a fresh graduate, nothing where they haven't said
  maxBackground: int,
  jobWantedStatus: int,
  userName: anyText, // in the message service
  online: bool,
  activation: anyText,
  birthday: anyText,
  age: int,
  jobCityId: id,
  business: anyText,
  lowestMoney: int, // in thousands
  maximumMoney: int,
  jobType: int, // `PostType`
  postId: id,
  postName: anyText,
  latest: anyText,
  createTime: anyText,
  isFirstChat: bool, // true until the recruiter has talked with them
  greetings: anyText,
  chatSessionId: id,
  positionId: id, // the recruiter's post for which they are listed
  otherWork: bool, // they look for other work than that post offers, or don't bear the name that was typed
}) {}

export class ListByScoreModel extends record({
  ...listPage(() => ListByScoreModelList),
  notFound: anyText,
  leftOut: anyText,
}) {}

import { anyText, int, record } from "@/core/record";
import { listOf } from "./fields";
import { JobExpectationModel } from "./job_expectation_model";

/** Months are written "yyyy-MM" throughout. */
export class WorkExperienceModel extends record({
  businessId: int,
  businessName: anyText,
  corporationId: int,
  corporationName: anyText,
  department: anyText,
  endThisDay: int, // 1 while the job lasts
  id: int,
  internship: int,
  postId: int,
  postName: anyText,
  resumeId: int,
  shieldCorporation: int, // 1 hides the job seeker from this company
  tag: anyText,
  thenEndTime: anyText,
  thenStartTime: anyText,
  userId: int,
  wokeDetails: anyText,
  wokePerformance: anyText,
  workGrade: anyText,
}) {}

export class ProjectExperienceModel extends record({
  createBy: int,
  createTime: anyText,
  details: anyText,
  endTime: anyText,
  id: int,
  name: anyText,
  performance: anyText,
  resumeId: int,
  role: anyText,
  startTime: anyText,
  updateBy: int,
  updateTime: anyText,
  url: anyText,
}) {}

export class EducationExperienceModel extends record({
  background: int,
  createBy: int,
  createTime: anyText,
  fullTimeType: int, // 0 full-time, 1 part-time
  id: int,
  resumeId: int,
  schoolEndTime: anyText,
  schoolExperience: anyText,
  schoolId: anyText,
  schoolName: anyText,
  schoolStartTime: anyText,
  specialty: anyText,
  updateBy: int,
  updateTime: anyText,
}) {}

/** A job seeker's whole online resume. */
export class ResumeNoteModel extends record({
  hxUserName: anyText,
  avatar: anyText,
  birthday: anyText,
  certificate: anyText,
  collected: int,
  createBy: int,
  createTime: anyText,
  educationExperienceList: listOf(() => EducationExperienceModel),
  id: int,
  inappropriate: int,
  jobExpectationList: listOf(() => JobExpectationModel),
  jobWantedStatus: int,
  maxBackground: int,
  nickName: anyText,
  personalStrength: anyText,
  projectExperienceList: listOf(() => ProjectExperienceModel),
  sex: int, // 0 male, 1 female
  startWorkDate: anyText,
  updateBy: int,
  updateTime: anyText,
  userId: int,
  wechat: anyText,
  workExperienceList: listOf(() => WorkExperienceModel),
}) {}

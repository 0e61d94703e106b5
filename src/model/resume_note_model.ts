import { anyText, bool, id, int, record } from "@/core/record";
import { listOf } from "./fields";
import { JobExpectationModel } from "./job_expectation_model";

/** Months are written "yyyy-MM" throughout. */
export class WorkExperienceModel extends record({
  businessId: id,
  businessName: anyText,
  corporationId: id,
  corporationName: anyText,
  department: anyText,
  endThisDay: int, // 1 while the job lasts
  id,
  internship: int,
  postId: id,
  postName: anyText,
  resumeId: id,
  shieldCorporation: int, // 1 hides the job seeker from this company
  shieldCorporationId: id, // which one of the app that is, where they have chosen it
  otherCorporationIds: anyText, // joined by ",": of the same name, but none of it
  tag: anyText,
  thenEndTime: anyText,
  thenStartTime: anyText,
  userId: id,
  wokeDetails: anyText,
  wokePerformance: anyText,
  workGrade: anyText,
}) {}

/** A company of the app that may be meant by the name of an employer. */
export class EmployerModel extends record({
  corporationId: id,
  corporationName: anyText,
  logo: anyText,
  isHidden: bool, // the job seeker hides from it
}) {}

export class ProjectExperienceModel extends record({
  createBy: id,
  createTime: anyText,
  details: anyText,
  endTime: anyText,
  id,
  name: anyText,
  performance: anyText,
  resumeId: id,
  role: anyText,
  startTime: anyText,
  updateBy: id,
  updateTime: anyText,
  url: anyText,
}) {}

export class EducationExperienceModel extends record({
  background: int,
  createBy: id,
  createTime: anyText,
  fullTimeType: int, // 0 full-time, 1 part-time
  id,
  resumeId: id,
  schoolEndTime: anyText,
  schoolExperience: anyText,
  schoolId: anyText,
  schoolName: anyText,
  schoolStartTime: anyText,
  specialty: anyText,
  updateBy: id,
  updateTime: anyText,
}) {}

/** A job seeker's whole online resume. */
export class ResumeNoteModel extends record({
  activation: anyText, // when they were last here; empty for who hides it
  hxUserName: anyText,
  avatar: anyText,
  birthday: anyText,
  certificate: anyText,
  collected: int,
  createBy: id,
  createTime: anyText,
  educationExperienceList: listOf(() => EducationExperienceModel),
  id,
  inappropriate: int,
  isFirstChat: bool, // true until the recruiter who reads it has reached them
  jobExpectationList: listOf(() => JobExpectationModel),
  jobWantedStatus: int,
  maxBackground: int,
  nickName: anyText,
  personalStrength: anyText,
  projectExperienceList: listOf(() => ProjectExperienceModel),
  sex: int, // `Sex`
  startWorkDate: anyText,
  updateBy: id,
  updateTime: anyText,
  userId: id,
  wechat: anyText,
  workExperienceList: listOf(() => WorkExperienceModel),
}) {}

/** The lists of a resume that one form edits, each in its own way. */
export type ExperienceList = "workExperienceList" | "projectExperienceList" | "educationExperienceList";

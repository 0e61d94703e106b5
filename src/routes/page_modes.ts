/* The modes of pages that serve several purposes, passed as an argument. */

export enum ProfileInfoEditType {
  EDIT,
  /** During onboarding. */
  LOGIN_ADD,
}

export enum JobExpEditType {
  ADD,
  EDIT,
  LOGIN_ADD,
}

export enum EditResumeOnlineType {
  EDIT,
  LOGIN_EDIT,
}

export enum EditWorkExceptionType {
  ADD,
  EDIT,
}

export enum EditEducateExperienceType {
  ADD,
  EDIT,
}

export enum EditProjectExceptionType {
  ADD,
  EDIT,
}

export enum EditViewPageType {
  MY_PERFORMANCE = "MY_PERFORMANCE",
  WORK_CONTENT = "WORK_CONTENT",
  MY_ADVANTAGE = "MY_ADVANTAGE",
  PROJECT_DESCRIPTION = "PROJECT_DESCRIPTION",
  PROJECT_PERFORMANCE = "PROJECT_PERFORMANCE",
  SCHOOL_EXP = "SCHOOL_EXP",
}

export enum EditShortTextPageType {
  COMPANY_NAME = "COMPANY_NAME",
  COMPANY_DEPARTMENT = "COMPANY_DEPARTMENT",
  PROJECT_NAME = "PROJECT_NAME",
  PROJECT_ROLE = "PROJECT_ROLE",
  SCHOOL_NAME = "SCHOOL_NAME",
  SPECIAL = "SPECIAL",
}

export enum ChatAddUsualMsgLastPageTag {
  chatDetail,
  usualManage,
}

/** Where a call stands: waiting for the other one, asked to come, or talking. */
export enum ChatCallType {
  call,
  accept,
  calling,
}

export enum BusinessListType {
  Normal,
}

export enum JMEditCompanyPicPageType {
  pic,
  video,
}

/** Whom a complaint is about. */
export enum ReportType {
  recruiter,
  jobSeeker,
}

/** A founder's pages: on the way through them, or to mend what was refused. Whoever waits to join a company may show its licence, too. */
export enum FoundingType {
  first,
  mends,
  joins,
}

/** Whose company is reviewed: one that is founded, or one to join. */
export enum AuditType {
  founds,
  joins,
}

/** What becomes of an interview that there is already. */
export enum InvitationType {
  AGAIN = 1,
  CHANGE,
}

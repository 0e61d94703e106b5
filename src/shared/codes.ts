/** What records and requests say by a number, on the phone as in the back end. The numbers are stored: they stay. */

/** The role in which somebody uses the app; an account may have both. */
export const Dignity = { jobSeeker: 1, recruiter: 2 } as const;
export type Dignity = (typeof Dignity)[keyof typeof Dignity];
/** What a new job seeker has still to say; `RecruiterStep` is the recruiter's. */
export const JobSeekerStep = { home: 0, firstExpectation: 1, person: 2 } as const;
export const Sex = { male: 0, female: 1 } as const;

export const PostType = { fullTime: 0, partTime: 1 } as const;
export enum PostStatus {
  CLOSED,
  OPEN,
  REVIE_FAILD,
}
export const MoneyType = { range: 0, negotiable: 1 } as const;
/** When a part-time post is worked on. */
export const WorkTimeMode = { periods: 1, anyTime: 2 } as const;

/** How a review, a complaint or a request to join a company has ended: in favour of whoever has made it, or against them. */
export enum ReviewStatus {
  waits,
  passed,
  refused,
}
/** What a company asks the reviewers to change. */
export enum CompanyChange {
  logo = 1,
  industry,
  shortName,
}
export const AlbumType = { picture: 1, video: 2 } as const;

/** What 岚豆 have moved for: a recharge, its refund, a purchase of cards, money held for a red envelope, and its return if nobody earns it. */
export const Consumed = { deposit: 0, withdrawal: 0, purchase: 1, envelope: 2, envelopeBack: 3 } as const;
export type Consumed = (typeof Consumed)[keyof typeof Consumed];

/** What can be bookmarked. */
export enum CollectType {
  talent = 1,
  post,
  company,
}
/** What can be marked as unsuitable. */
export enum InappropriateType {
  talent = 1,
  recruiter,
  post,
}

export enum InterviewStatus {
  NULL,
  WAIT_RECEIVE,
  TIMEOUT_UN_RECEIVE,
  REFUSE,
  WAITE_INTERVIEW,
  CANCEL,
  TIME_COME,
  INTERVIEW_DONE,
}
/** What comes of an interview; `passing` is still considered. */
export enum ChatInterviewResultType {
  passing,
  passed,
  unpass,
}
/** An offer of a job; withdrawn when its recruiter has gone, or after `BEGINS_WITHIN`. */
export const OfferStatus = { waits: 0, accepted: 1, refused: 2, withdrawn: 3 } as const;
/** Where the sign-in to an interview stands; the red envelope goes with it. */
export const SignIn = { open: 0, done: 1, confirmed: 2, late: 3, void: 4 } as const;
/** The same where only who has come matters. */
export const SignInType = { open: 0, done: 1, late: 2 } as const;

/** In whose name an invoice is made out. */
export enum HeaderType {
  personal = 1,
  company,
}
/** Where an invoice stands; it is still to be issued at any other number. */
export enum InvoiceStatus {
  issued = 2,
  void,
}

/** The tab on which a notice stands. */
export const NoticeType = { props: 0, events: 1, system: 2 } as const;

/** The dictionaries by their numbers: each holds the names of some codes. */
export const Category = {
  feedback: 1,
  salary: 3,
  financing: 4,
  scale: 5,
  education: 6,
  duty: 8,
  unsuitable: 9,
  /** What recruiters complain of after an interview. */
  noShow: 12,
  aboutRecruiters: 13,
  aboutJobSeekers: 31,
  experience: 33,
  jobStatus: 34,
  restTime: 35,
  overtime: 36,
  nature: 38,
  postType: 39,
  distance: 40,
  settlementMethod: 46,
  workDays: 47,
  settlementUnit: 48,
  cancelReason: 55,
  recruiterNoShow: 1306,
} as const;

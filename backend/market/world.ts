import type { AlbumType, PostStatus, PostType, ReviewStatus } from "../../src/shared/codes.ts";
import type { Flag } from "../account/world.ts";
import type { Store } from "../store/store.ts";

export const marketTables = (store: Store) => ({
  companies: store.table<Company>("companies"),
  posts: store.table<Post>("posts", [
    "companyId",
    "belonger",
    "writtenBy",
    "awaitsReview+id+belonger",
    "review.isShown",
    "refusedEdit.by",
  ]),
  /** By user. */
  resumes: store.table<Resume>("resumes", ["id"]),
  /** Bookmarks and other marks, by user. */
  marks: store.table<Marks>("views"),
  /** When a user last opened a post or a resume, or looked at the newest posts of a category. */
  visits: store.table<Visit>("visits", ["userId+at+what", "what+at+userId+isSecret", "at"]),
});

export interface Visit {
  userId: number;
  /** Its kind and its id, such as "post/1234". */
  what: string;
  at: number;
  /** The other side isn't told. */
  isSecret?: true;
}

/** What a company tells in its own words. As it is reviewed, `rewrite` alone changes it. */
export interface CompanyWords {
  introduction: string;
}

export interface Company extends Readonly<CompanyWords> {
  id: number;
  name: string;
  /** Which the operator has corrected. */
  formerNames?: readonly string[];
  abbreviation: string;
  logo: string;
  /** Code of an industry. */
  trade: number;
  scale: number;
  /** Null until the company has chosen one. */
  financeStage: number | null;
  nature: number;
  workStart: string;
  workEnd: string;
  breakStatus: number;
  overtime: number;
  welfares: readonly number[];
  /** Of its own words. */
  review?: TextReview<CompanyWords>;
  addresses: readonly WorkAddress[];
  /** Its addresses as others read them before they changed. */
  formerAddresses?: readonly Omit<WorkAddress, "review">[];
  album: readonly AlbumItem[];
  seniors: readonly Senior[];
  registration?: Registration;
  /** When the operator has approved its licence; 0 if that was taken back. */
  licenceCheckedAt?: number;
  /** Changes that wait for a review, or were refused; one of each kind. */
  pending: Partial<Record<ReviewedChange, AskedChange>>;
  /** What stood there before the last change that passed. */
  replaced?: Partial<Record<ReviewedChange, Replaced>>;
}

export interface Replaced {
  value: string;
  /** When the change was asked for. */
  at: number;
  /** The same of the change before. */
  earlier?: Replaced;
}

export interface AskedChange {
  value: string;
  annex: string | null;
  at: number;
  refused?: string;
  /** The administrator has seen why. */
  isRead?: boolean;
}

export type ReviewedChange = "logo" | "trade" | "abbreviation";

/** What somebody has written last, and what stood there before. */
export interface LastWords<T extends object> {
  /** What these words have replaced or, while others don't read them, the words themselves. */
  other: T;
  isShown: boolean;
}

/** The review of words that others may read before it. */
export interface TextReview<T extends object> extends LastWords<T> {
  status: ReviewStatus;
  reason: string | null;
  /** Who has written them. */
  by: number;
  at: number;
  /** The words before these that have passed, the newest last. Others read that one where they don't read these. */
  passed?: readonly PassedText<T>[];
}

export interface PassedText<T extends object> {
  /** What others read again if it is refused after all. */
  before: T;
  by: number;
  at: number;
}

export interface WorkAddress extends Place {
  id: number;
  createTime: number;
  /** The recruiter who has added it; without one it is the administrator's. */
  maker?: number;
  beDefault: Flag;
  review?: TextReview<Place>;
}

export interface Place {
  details: string;
  mapDetails: string;
  lat: number;
  lon: number;
  province: string;
  city: string;
  district: string;
  street: string;
  /** Village or housing estate. */
  community?: string;
  areaId: number;
}

export interface AlbumItem {
  id: number;
  type: (typeof AlbumType)[keyof typeof AlbumType];
  url: string;
  status: ReviewStatus;
  reason: string | null;
  at: number;
}

export interface Portrait {
  name: string;
  avatar: string;
  post: string;
  introduction: string;
}

export interface Senior extends Portrait {
  id: number;
  /** What job seekers see while a change is reviewed. */
  passed?: Portrait;
  status: ReviewStatus;
  reason: string | null;
  at: number;
  createBy: string;
}

/** What the public register says of a company. */
export interface Registration {
  legalPersonName: string;
  /** In ten thousand yuan. */
  capital: number;
  founded: string;
  creditCode: string;
  insured: number;
  formerNames: readonly string[];
  /** Such as "存续". */
  status?: string;
  /** Such as "有限责任公司". */
  form?: string;
  approved?: string;
  /** The end of its term. */
  until?: string;
  /** Which keeps its entry. */
  office?: string;
  seat?: string;
  scope?: string;
}

export interface Post {
  id: number;
  companyId: number;
  /** The recruiter who owns it. */
  belonger: number;
  /** Who has changed it last: the administrator may have. */
  writtenBy?: number;
  /** Code of a post category. */
  category: number;
  title: string;
  type: (typeof PostType)[keyof typeof PostType];
  /** Thousands a month when full-time, else yuan per unit; 0 is negotiable. */
  lowestMoney: number;
  maximumMoney: number;
  monthMoney: number;
  experience: number;
  background: number;
  tag: string;
  duty: string;
  redPacket: Flag;
  packetMoney: number;
  /** Promoted by an exposure card. */
  urgent: Flag;
  status: PostStatus;
  /** New or changed since its last review. It is open meanwhile, unless `status` says refused. */
  awaitsReview?: boolean;
  /** Its last words, if it was open and had passed before them. */
  review?: LastWords<Partial<Post>>;
  /** The last refusal of words that nobody else had read, until others pass. The post goes on without them. */
  refusedEdit?: { reason: string; by: number; at: number };
  /** Why and when it was last refused. */
  refusedFor?: string;
  refusedAt?: number;
  /** It was closed when it was refused, and is again if that is taken back. */
  wasClosed?: boolean;
  /** It was closed as its recruiter hadn't been here for long, until somebody opens it again. */
  isPaused?: boolean;
  addressId: number;
  /** Codes of the industries asked for, joined by ",". */
  industry: string;
  settlementMethod: number | null;
  settlementUnit: number | null;
  workDays: string | null;
  endTime: string | null;
  workTimeMode: number | null;
  workTimes: readonly { startTime: string; endTime: string }[];
  createTime: number;
  updateTime: number;
  /** Its place in its owner's list. */
  sort: number;
  looks: number;
  interested: number;
}

export interface Resume {
  id: number;
  userId: number;
  personalStrength: string | null;
  certificate: string | null;
  expectations: Expectation[];
  works: WorkEntry[];
  projects: ProjectEntry[];
  educations: EducationEntry[];
  createTime: number;
  updateTime: number;
}

export interface Expectation extends Entry {
  jobType: Post["type"];
  jobCityId: number;
  jobCityName: string;
  postId: number;
  postName: string;
  expectedMoneyStatus: Flag;
  lowestMoney: number;
  maximumMoney: number;
  businessStatus: Flag;
  business: string;
  businessName: string;
}

export interface Entry {
  id: number;
  createTime: number;
  updateTime: number;
}

export interface WorkEntry extends Entry {
  businessId: number | null;
  businessName: string | null;
  corporationId: number | null;
  corporationName: string;
  department: string | null;
  endThisDay: Flag;
  internship: Flag;
  postId: number | null;
  postName: string;
  /** Hides its owner from this company. */
  shieldCorporation: Flag;
  /** Which company that is, if they have chosen one. */
  shieldCorporationId?: number | null;
  /** Others of the same name that aren't meant, joined by ",". */
  otherCorporationIds?: string | null;
  tag: string | null;
  thenStartTime: string;
  thenEndTime: string;
  wokeDetails: string | null;
  wokePerformance: string | null;
  workGrade: string | null;
}

export interface ProjectEntry extends Entry {
  name: string;
  role: string | null;
  startTime: string | null;
  endTime: string | null;
  details: string | null;
  performance: string | null;
  url: string | null;
}

export interface EducationEntry extends Entry {
  background: number;
  fullTimeType: Flag;
  schoolId: string | null;
  schoolName: string;
  specialty: string | null;
  schoolStartTime: string | null;
  schoolEndTime: string | null;
  schoolExperience: string | null;
}

export interface Mark {
  at: number;
  reason?: string | null;
  /** The recruiter's post for which they bookmarked a talent. */
  positionId?: number | null;
  /** They hide from the company of a post that they bookmarked: it isn't counted there. */
  isSecret?: boolean;
  /** Posts for which somebody was marked as unsuitable; 0, or none, is every post. */
  positionIds?: readonly number[];
}

type Marked = Record<string, Mark>;

export interface Marks {
  collected: { talents: Marked; posts: Marked; companies: Marked };
  unsuitable: { talents: Marked; recruiters: Marked; posts: Marked };
  shielded: Marked;
}

export const noMarks = (): Marks => ({
  collected: { talents: {}, posts: {}, companies: {} },
  unsuitable: { talents: {}, recruiters: {}, posts: {} },
  shielded: {},
});

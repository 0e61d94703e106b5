import type { Dignity, JobSeekerStep } from "../../src/shared/codes.ts";
import { MINUTE } from "../clock.ts";
import type { TextReview } from "../market/world.ts";
import type { Store } from "../store/store.ts";

/** A switch as the app sends it. */
export type Flag = 0 | 1;

/** A cancelled account is a soft delete: only its id stays. A banned one can't sign in or be reached, but others still see what it wrote. */
export const AccountStatus = { cancelled: 0, active: 1, banned: 2 } as const;

export interface Account {
  id: number;
  status: (typeof AccountStatus)[keyof typeof AccountStatus];
  /** An earlier account of the same person with complaints on record; `isOwn` if it had the same first phone number. */
  earlier?: { id: number; isOwn: boolean };
  /** For a banned account: what to restore if the ban is lifted. */
  closed?: Closed;
  /** Empty for a cancelled account, and for one that has lost it: see `reissued.ts`. */
  phone: string;
  unionId: string | null;
  appleId: string | null;
  hxUname: string;
  hxPass: string;
  nickName: string | null;
  sex: number | null;
  birthday: string | null;
  /** Empty for a fresh graduate, null until it has been said; to the app both are null. */
  startWorkDate: string | null;
  email: string | null;
  wechat: string | null;
  address: HomeAddress | null;
  /** Quotas: how often each thing was changed in the last month with a change. */
  changes: Partial<Record<Limited, { month: string; count: number }>>;
  /** When they last used the app, within ten minutes. */
  lastSeen?: number;
  /** When somebody last signed in by a code sent to their number, or added it; none where that is from before it was noted. */
  provedAt?: number;
  jobSeeker: JobSeeker | null;
  recruiter: Recruiter | null;
}

export interface Closed {
  /** Since when. */
  at?: number;
  /** Posts that were open. */
  posts: readonly number[];
  /** In which company they were, and as what. */
  companyId: number | null;
  duty: number | null;
  /** Their company had disabled them. */
  wasDisabled?: boolean;
  /** If nobody else was in it: see there. */
  foundedWith?: Recruiter["foundedWith"];
  /** If they administered it: since when, as `appointed` has it, and who has taken over. */
  appointed?: number;
  heir?: { id: number; appointed?: number };
}

export type Limited = "name" | "wechat" | "phone" | "post";

export interface HomeAddress {
  id: number;
  userId: number;
  province: string;
  city: string;
  district: string;
  street: string | null;
  details: string;
  lat: number;
  lon: number;
  createTime: string;
}

export interface GreetingChoice {
  useGreetings: Flag;
  greetingsId: number | null;
}

export interface JobSeeker {
  step: (typeof JobSeekerStep)[keyof typeof JobSeekerStep];
  avatar: string | null;
  resumeId: number | null;
  jobWantedStatus: number | null;
  greeting: GreetingChoice;
  partedAt?: Recruiter["partedAt"];
  notifications: { chatNotify: Flag; recommendPosition: Flag; seenMyBoss: Flag };
  privacy: {
    hideActivityFromBoss: Flag;
    hideJobPreferencesFormBoss: Flag;
    hideResumeFromBoss: Flag;
    homepageHideResume: Flag;
  };
}

export interface Recruiter {
  /** Where company onboarding stands; see `Step`. */
  step: number;
  avatar: string | null;
  outName: string | null;
  outPost: string | null;
  /** Of the two, which job seekers read on their posts. */
  review?: TextReview<Pick<Recruiter, "outName" | "outPost">>;
  /** Code of their duty in the company. */
  interiorPost: number | null;
  corporationId: string | null;
  /** "1" marks the company's administrator, "2" everybody else. */
  role: string | null;
  /** An id from when somebody else made them administrator; none where they founded the company. */
  appointed?: number;
  /** When they were last told that their posts are about to pause. */
  toldOfPause?: number;
  /** The banned administrator whose place they have taken: if nobody else is left, the company's cards are that one's. */
  standsFor?: number;
  /** Their place in the company, and since when they have it. */
  relationId: number | null;
  enteredAt: number | null;
  /** The company has disabled this recruiter. */
  disabledAt: number | null;
  /** Since when others are told that they leave: see `cancelInTurns`. */
  partedAt?: number;
  /** Further keys of the user record, written by the company's own operations. */
  company: Partial<CompanyRecord>;
  /** What their company was founded with, but for the licence, for which its administrator answers: its approval may have been a mistake. */
  foundedWith?: Partial<CompanyRecord>;
  greeting: GreetingChoice;
  notifications: { newMsgNotify: Flag; chatNotify: Flag; recommendTalent: Flag; seenMyTalent: Flag };
  hideActivity: Flag;
}

export interface CompanyRecord {
  realName: string;
  cardId: string;
  /** See `FaceAuth`. */
  faceAuth: string;
  abbreviation: string;
  companyName: string;
  corporationName: string;
  corporationAbbreviation: string;
  flowId: number;
  mode: number;
  /** Yuan to pay into the operator's account, until that deadline. */
  remitted: number;
  remittedEndTime: string;
  /** The company whose approval was taken back: its page stays for when it is approved again. */
  founded: number;
  scale: number;
  trade: number;
  /** Address of its picture. */
  businessLicense: string;
  /** A refused licence has been replaced. */
  isLicenceRenewed: boolean;
  corporation: { corporationId: number; logo: string; name: string; trade: number };
  approve: Approve;
  boss: readonly { bossId: number; bossName: string; avatar: string }[];
}

export interface Approve {
  approveId: number;
  flowId: number;
  status: number;
  failStep: string;
  failCause: readonly { step: string; cause: string }[];
  approveUserId: number;
  approveTime: string;
  createTime: string;
  createBy: number;
}

export interface Session {
  accountId: number;
  dignity: Dignity;
  lastUsed: number;
  /** Set by the first request that comes with the token. */
  used: boolean;
  /** The token that this one takes over from once it is used. */
  replaces: string | null;
}

export type CodePurpose = "login" | "bind" | "logoff" | "admin";

/** What has been sent to a phone for one purpose, until it is used. */
export interface SmsCode {
  phone: string;
  purpose: CodePurpose;
  /** Each from when it was first sent, the latest last. */
  sent: readonly { code: string; since: number }[];
  /** When the last text message went out. */
  sentAt: number;
  /** The session that one of them has opened. */
  token: string | null;
  /** The device on which somebody has typed it, and reads a question before it is used; "" if that keeps no cookie. */
  heldBy?: string;
  /** The account of which they are asked whether it is theirs, until they have answered. */
  asked?: number;
}

/** A code that somebody has typed, until a day later. */
export interface TypedCode {
  phone: string;
  /** The device, where the number's owner has signed in before, or else the address. */
  by: string;
  isRight: boolean;
  at: number;
}

/** A WeChat or Apple user who has yet to name a phone number. */
export interface PhonelessLogin {
  kind: "unionId" | "appleId";
  subject: string;
  dignity: Dignity;
  since: number;
}

export interface Greeting {
  id: number;
  userIdentity: Dignity;
  template: string;
  type: number;
  open: Flag;
  sort: number;
  createTime: string;
  updateTime: string;
}

export const WEB_LOGIN_LASTS = 5 * MINUTE;

export interface TextMessage {
  phone: string;
  text: string;
  code: string;
  /** Opens the app. */
  link?: string;
  at: number;
}

export const accountTables = (store: Store) => ({
  accounts: store.table<Account>("accounts", [
    "phone",
    "nickName",
    "recruiter.outName",
    "recruiter.company.realName",
    "unionId",
    "appleId",
    "hxUname",
    "recruiter.corporationId",
    "recruiter.step",
    "recruiter.review.status",
    "earlier.id",
  ]),
  /** Copies of cancelled accounts, until all of their data is deleted. */
  leaving: store.table<Account>("leaving"),
  /** Logins, by token. */
  sessions: store.table<Session>("sessions", ["accountId", "lastUsed"]),
  /** By the opaque value handed out with them. */
  codes: store.table<SmsCode>("codes", ["phone", "sentAt"]),
  typed: store.table<TypedCode>("typedCodes", ["phone", "by", "at"]),
  /** On which devices a number's owner has signed in, by "device/number". */
  devices: store.table<{ phone: string; at: number }>("devices", ["phone"]),
  /** Text messages that were sent: the desk shows them. */
  texts: store.table<TextMessage>("texts", ["phone", "at"]),
  phoneless: store.table<PhonelessLogin>("phoneless", ["subject", "since"]),
  /** Sign-in codes shown by the web site, by temporary token. */
  webLogins: store.table<{ since: number; accountId: number | null }>("webLogins", ["accountId", "since"]),
});

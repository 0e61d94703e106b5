import { stamp } from "../clock.ts";
import { GREETINGS } from "./greetings.ts";

/** 1 looks for work, 2 recruits. */
export type Dignity = 1 | 2;
/** A switch as the app sends it. */
export type Flag = 0 | 1;

export interface Account {
  id: number;
  /** 0 once cancelled: the number and the person's data are gone, the id stays. */
  status: Flag;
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
  /** How often each thing was changed in the month last counted. */
  changes: Partial<Record<Limited, { month: string; count: number }>>;
  jobSeeker: JobSeeker | null;
  recruiter: Recruiter | null;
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
  /** 2 personal information, 1 first expectation, 0 home. */
  step: 0 | 1 | 2;
  avatar: string | null;
  resumeId: number | null;
  jobWantedStatus: number | null;
  greeting: GreetingChoice;
  notifications: { chatNotify: Flag; recommendPosition: Flag; seenMyBoss: Flag };
  privacy: {
    hideActivityFromBoss: Flag;
    hideJobPreferencesFormBoss: Flag;
    hideResumeFromBoss: Flag;
    homepageHideResume: Flag;
  };
}

export interface Recruiter {
  /** Where company onboarding stands; 0 home, 1 its start. */
  step: number;
  avatar: string | null;
  outName: string | null;
  outPost: string | null;
  interiorPost: string | null;
  /** The company that invited this recruiter, until it is joined. */
  invitedBy: string | null;
  corporationId: string | null;
  /** "1" marks the company's administrator, "2" everybody else. */
  role: string | null;
  /** Further keys of the user record, written by the company's own operations. */
  company: Partial<CompanyRecord>;
  greeting: GreetingChoice;
  notifications: { newMsgNotify: Flag; chatNotify: Flag; recommendTalent: Flag; seenMyTalent: Flag };
  hideActivity: Flag;
}

export interface CompanyRecord {
  realName: string;
  cardId: string;
  faceAuth: string;
  relationId: string;
  abbreviation: string;
  companyName: string;
  corporationName: string;
  corporationAbbreviation: string;
  flowId: number;
  mode: number;
  bankAccountName: string;
  bankAccountNumber: string;
  openingBank: string;
  remitted: number;
  remittedEndTime: string;
  scale: number;
  trade: number;
  corporation: { corporationId: number; logo: string; name: string; trade: number };
  approve: Approve;
  boss: { bossId: number; bossName: string; avatar: string }[];
}

export interface Approve {
  approveId: number;
  flowId: number;
  status: number;
  failStep: string;
  failCause: { step: string; cause: string }[];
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

export interface SmsCode {
  phone: string;
  purpose: CodePurpose;
  code: string;
  sentAt: number;
  misses: number;
  dignity: Dignity;
  /** The login that this code opened. */
  token: string | null;
}

/** A WeChat or Apple user who has yet to name a phone number. */
export interface PhonelessLogin {
  kind: "unionId" | "appleId";
  subject: string;
  dignity: Dignity;
  since: number;
  /** The login that binding a phone has opened. */
  opened?: { phone: string; code: string; token: string };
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

export const WEB_LOGIN_LASTS = 5 * 60_000;

export interface AccountSlice {
  accounts: Record<string, Account>;
  /** By token. */
  sessions: Record<string, Session>;
  /** By the opaque value handed out with them. */
  codes: Record<string, SmsCode>;
  /** What arrived on the phones out there, newest first. */
  texts: { phone: string; text: string; code: string; at: number }[];
  phoneless: Record<string, PhonelessLogin>;
  /** Sign-in codes shown by the web site, by temporary token. */
  webLogins: Record<string, { since: number; accountId: number | null }>;
  greetings: Greeting[];
}

export const seedAccount = (now: number): AccountSlice => ({
  accounts: {},
  sessions: {},
  codes: {},
  texts: [],
  phoneless: {},
  webLogins: {},
  greetings: GREETINGS.map(([userIdentity, template], index) => ({
    id: index + 1,
    userIdentity,
    template,
    type: 1,
    open: 1,
    sort: index + 1,
    createTime: stamp(now),
    updateTime: stamp(now),
  })),
});

import dayjs from "dayjs";
import { Dignity, JobSeekerStep } from "../../src/shared/codes.ts";
import { latin, matchEmail, matchPhone, matchWechat } from "../../src/shared/latin.ts";
import { type Backend, LOGIN_LASTS, refuse } from "../kit.ts";
import { secret } from "../secret.ts";
import { linkToPastAccount } from "../support/past_accounts.ts";
import { Step } from "./steps.ts";
import { type Account, AccountStatus, type Limited } from "./world.ts";

export const phoneOrRefuse = (text: string) => (matchPhone(text) ? latin(text) : refuse("请输入正确手机号"));
export const wechatOrRefuse = (text: string) => (matchWechat(text) ? latin(text) : refuse("微信号格式不正确"));
export const emailOrRefuse = (text: string) =>
  matchEmail(text) && text.length <= 100 ? latin(text) : refuse("邮箱格式不正确");

export const findAccount = ({ world }: Backend, key: "phone" | "unionId" | "appleId", value: string) =>
  world.account.accounts.where(key, value).find(({ status }) => status === AccountStatus.active);

/** Whether people can bind their WeChat: as long as it is mocked, only on a server that nobody else can reach. */
export const canBindWechat = ({ hasStandIns }: Backend): boolean => hasStandIns;

/** Whether somebody's red envelopes wait until they have bound it. Where they can't, as after a ban, the operator pays by hand. */
export function needsWechat(backend: Backend, id: number): boolean {
  const owner = backend.world.account.accounts.peek(id);
  return canBindWechat(backend) && owner?.status === AccountStatus.active && !owner.unionId;
}

/** The account of a phone number; the first sign-in creates it. */
export function accountOfPhone(backend: Backend, phone: string): Account {
  const known = findAccount(backend, "phone", phone);
  if (known) return known;
  const id = backend.nextId();
  const account = blankAccount({ id, phone, hxUname: `xl${id}` });
  linkToPastAccount(backend, phone, account);
  return backend.world.account.accounts.set(id, account);
}

/** An account of which nothing else is known. */
export const blankAccount = (known: Pick<Account, "id" | "phone" | "hxUname"> & Partial<Account>): Account => ({
  status: AccountStatus.active,
  unionId: null,
  appleId: null,
  hxPass: secret(12),
  nickName: null,
  sex: null,
  birthday: null,
  startWorkDate: null,
  email: null,
  wechat: null,
  address: null,
  changes: {},
  jobSeeker: null,
  recruiter: null,
  ...known,
});

export function addIdentity(account: Account, dignity: Dignity): void {
  if (dignity === Dignity.jobSeeker) {
    account.jobSeeker ??= {
      step: JobSeekerStep.person,
      avatar: null,
      resumeId: null,
      jobWantedStatus: null,
      greeting: { useGreetings: 1, greetingsId: null },
      notifications: { chatNotify: 1, recommendPosition: 1, seenMyBoss: 1 },
      privacy: { hideActivityFromBoss: 0, hideJobPreferencesFormBoss: 0, hideResumeFromBoss: 0, homepageHideResume: 0 },
    };
  } else {
    account.recruiter ??= {
      step: Step.begin,
      avatar: null,
      outName: null,
      outPost: null,
      interiorPost: null,
      corporationId: null,
      role: null,
      relationId: null,
      enteredAt: null,
      disabledAt: null,
      company: {},
      greeting: { useGreetings: 1, greetingsId: null },
      notifications: { newMsgNotify: 1, chatNotify: 1, recommendTalent: 1, seenMyTalent: 1 },
      hideActivity: 0,
    };
  }
}

/** Moves a new job seeker on to what they have to say next. */
export function completeStep(
  { jobSeeker }: Account,
  done: typeof JobSeekerStep.person | typeof JobSeekerStep.firstExpectation,
): void {
  if (jobSeeker?.step === done)
    jobSeeker.step = done === JobSeekerStep.person ? JobSeekerStep.firstExpectation : JobSeekerStep.home;
}

/** Sessions of one account; a further one ends the one that was used longest ago. */
const MOST_LOGINS = 20;

/** Creates a session and returns its token. The token that it replaces stays valid until the new one is first used. */
export function openSession(backend: Backend, accountId: number, dignity: Dignity, replaces?: string): string {
  const { accounts, sessions } = backend.world.account;
  const account = accounts.get(accountId)!;
  const known = sessions.entriesWhere("accountId", accountId).sort(([, a], [, b]) => b.lastUsed - a.lastUsed);
  for (const [old] of known.slice(MOST_LOGINS - 1)) sessions.delete(old);
  const token = secret();
  const lastUsed = backend.clock.now();
  account.lastSeen = lastUsed;
  sessions.deleteExpired("lastUsed", lastUsed - LOGIN_LASTS);
  sessions.set(token, { accountId, dignity, lastUsed, used: false, replaces: replaces ?? null });
  return token;
}

/** Ends a login, and the one that it takes over from, should that still be good. */
export function endSession({ world }: Backend, token: string): void {
  const { sessions } = world.account;
  const replaced = sessions.peek(token)?.replaces;
  for (const one of [token, replaced]) if (one) sessions.delete(one);
}

/** Deletes the codes, text messages and trusted devices of a number that somebody gives up. */
export function forgetPhone({ world }: Backend, phone: string): void {
  const { codes, typed, texts, devices } = world.account;
  for (const table of [codes, typed, texts, devices]) table.deleteWhere("phone", phone);
}

/** Ends all ways into an account but new codes to its number: whoever has its owner's phone may have linked a WeChat of their own. */
export function endLogins(backend: Backend, account: Account): void {
  const { sessions, webLogins } = backend.world.account;
  for (const logins of [sessions, webLogins]) logins.deleteWhere("accountId", account.id);
  forgetPhone(backend, account.phone);
  Object.assign(account, { unionId: null, appleId: null });
  backend.im.signOut(account.hxUname);
}

const ALLOWED_PER_MONTH = 3;

/** The quota of changes in a month, and what is left of it. */
export function quota({ clock }: Backend, account: Account, what: Limited): { base: number; leave: number } {
  const counted = account.changes[what];
  const used = counted?.month === dayjs(clock.now()).format("YYYY-MM") ? counted.count : 0;
  return { base: ALLOWED_PER_MONTH, leave: Math.max(0, ALLOWED_PER_MONTH - used) };
}

/** Refuses a change beyond the month's quota, else counts it. The first value is free, and so is one sent once more. */
export function countChange(backend: Backend, account: Account, what: Limited, old: string | null, now: string): void {
  if (old === null || old === now) return;
  const { base, leave } = quota(backend, account, what);
  if (leave === 0) refuse("本月修改次数已用完");
  account.changes[what] = { month: dayjs(backend.clock.now()).format("YYYY-MM"), count: base - leave + 1 };
}

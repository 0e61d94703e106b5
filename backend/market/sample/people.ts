import { addIdentity } from "../../account/accounts.ts";
import type { Account } from "../../account/world.ts";
import { day } from "../../clock.ts";
import { joinCompany } from "../membership.ts";
import type { Company } from "../world.ts";
import { DAY, personName, type Sampler } from "./sampler.ts";

/** Sample people sign in like anyone else: with a code sent to these numbers, counted up from 0001. */
const RECRUITER_PHONES = 13803160000;
const JOB_SEEKER_PHONES = 13903160000;

function person(sampler: Sampler, phone: number, bornBetween: [number, number]): Account {
  const { random, id, now } = sampler;
  const sex = random.chance(0.5) ? 1 : 0;
  const userId = id();
  const [youngest, oldest] = bornBetween;
  return {
    id: userId,
    status: 1,
    phone: String(phone),
    unionId: null,
    appleId: null,
    hxUname: `xl${userId}`,
    hxPass: crypto.randomUUID(),
    nickName: personName(random, sex),
    sex,
    birthday: day(now - random.int(youngest * 365, oldest * 365) * DAY),
    startWorkDate: null,
    email: null,
    wechat: `wx_${userId}`,
    address: null,
    changes: {},
    jobSeeker: null,
    recruiter: null,
  };
}

const avatarOf = ({ id, sex }: Account) => `/storage/drawn/avatar/${sex === 1 ? "f" : "m"}${id}.svg`;

const POSTS = ["人事经理", "招聘专员", "人事专员", "部门经理", "行政主管"];

export function sampleRecruiters(sampler: Sampler, company: Company, phoneFrom: number): Account[] {
  const { random } = sampler;
  return Array.from({ length: Math.min(4, random.int(1, 1 + company.scale)) }, (_, nth) => {
    const account = person(sampler, RECRUITER_PHONES + phoneFrom + nth, [26, 50]);
    addIdentity(account, 2);
    account.recruiter!.step = 0;
    joinCompany(account, company, nth === 0 ? "人事经理" : random.pick(POSTS), nth === 0);
    Object.assign(account.recruiter!, { avatar: avatarOf(account), outName: account.nickName });
    return account;
  });
}

/** A recruiter whom a colleague has invited, and who has yet to answer. */
export function sampleInvited(sampler: Sampler, code: string): Account {
  const account = person(sampler, RECRUITER_PHONES + 9000, [24, 40]);
  addIdentity(account, 2);
  Object.assign(account.recruiter!, { step: 17, invitedBy: code });
  return account;
}

export function sampleJobSeeker(sampler: Sampler, nth: number): Account {
  const { random, today } = sampler;
  const account = person(sampler, JOB_SEEKER_PHONES + nth, [19, 48]);
  addIdentity(account, 1);
  const year = Number(today.slice(0, 4));
  const birthday = account.birthday!;
  const age = year - Number(birthday.slice(0, 4)) - (today.slice(5) < birthday.slice(5) ? 1 : 0);
  const worked = Math.max(0, age - random.int(18, 23));
  account.startWorkDate = worked === 0 ? "" : `${year - worked}${today.slice(4, 7)}`;
  Object.assign(account.jobSeeker!, {
    step: 0,
    avatar: avatarOf(account),
    jobWantedStatus: random.pick([0, 0, 0, 1, 1, 2, 2, 3]),
  });
  return account;
}

import { Dignity } from "../../../src/shared/codes.ts";
import { addIdentity } from "../../account/accounts.ts";
import { type Account, AccountStatus } from "../../account/world.ts";
import { DAY, day } from "../../clock.ts";
import { HR_MANAGER, takePlace } from "../membership.ts";
import type { Company } from "../world.ts";
import type { Life } from "./lives.ts";
import { month, personName, type Sampler, two } from "./sampler.ts";

/** Sample people sign in like anyone else: with a code sent to these numbers, counted up from 0001. */
const RECRUITER_PHONES = 13803160000;
const JOB_SEEKER_PHONES = 13903160000;

/** Those of the two whom the README names, who stand beside each other on two phones. */
const SEXES: Record<number, 0 | 1> = { [RECRUITER_PHONES + 1]: 1, [JOB_SEEKER_PHONES + 1]: 0 };

function person({ random, id }: Sampler, phone: number, birthday: string): Account {
  const isWoman = random.chance(0.5);
  const sex = SEXES[phone] ?? (isWoman ? 1 : 0);
  const userId = id();
  return {
    id: userId,
    status: AccountStatus.active,
    phone: String(phone),
    unionId: null,
    appleId: null,
    hxUname: `xl${userId}`,
    hxPass: crypto.randomUUID(),
    nickName: personName(random, sex),
    sex,
    birthday,
    startWorkDate: null,
    email: null,
    wechat: `wx_${userId}`,
    address: null,
    changes: {},
    jobSeeker: null,
    recruiter: null,
  };
}

const bornBetween = ({ random, now }: Sampler, youngest: number, oldest: number) =>
  day(now - random.int(youngest * 365, oldest * 365) * DAY);

const avatarOf = ({ id, sex }: Account) => `/storage/drawn/avatar/${sex === 1 ? "f" : "m"}${id}.svg`;

/** Codes of duties. */
const DUTIES = [HR_MANAGER, 4, 1, 7, 6];

/** The first company has a team, so that its administrator, whom the README names, has colleagues. */
export function sampleRecruiters(sampler: Sampler, company: Company, phoneFrom: number): Account[] {
  const { random } = sampler;
  const length = phoneFrom === 1 ? 3 : Math.min(4, random.int(1, 1 + company.scale));
  return Array.from({ length }, (_, nth) => {
    const account = person(sampler, RECRUITER_PHONES + phoneFrom + nth, bornBetween(sampler, 26, 50));
    addIdentity(account, Dignity.recruiter);
    account.recruiter!.step = 0;
    const duty = nth === 0 ? HR_MANAGER : random.pick(DUTIES);
    const since = sampler.now - (nth === 0 ? 900 : 5 + ((account.id * 37) % 450)) * DAY;
    takePlace(account, company, { relationId: account.id, duty, since, isAdministrator: nth === 0 });
    Object.assign(account.recruiter!, { avatar: avatarOf(account), outName: account.nickName });
    return account;
  });
}

/** A recruiter whom a colleague has invited, and who has yet to answer. */
export function sampleInvited(sampler: Sampler): Account {
  const account = person(sampler, RECRUITER_PHONES + 9000, bornBetween(sampler, 24, 40));
  addIdentity(account, Dignity.recruiter);
  return account;
}

export function sampleJobSeeker(sampler: Sampler, nth: number, life: Life): Account {
  const { random } = sampler;
  const account = person(sampler, JOB_SEEKER_PHONES + nth, `${month(life.born)}-${two(random.int(1, 28))}`);
  addIdentity(account, Dignity.jobSeeker);
  account.startWorkDate = life.jobs[0] ? month(life.jobs[0].from) : "";
  Object.assign(account.jobSeeker!, {
    step: 0,
    avatar: avatarOf(account),
    jobWantedStatus: life.jobs.at(-1)?.until === null ? random.pick([1, 1, 2, 2, 3]) : 0,
  });
  return account;
}

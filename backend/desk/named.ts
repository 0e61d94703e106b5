import { asSeen } from "../../src/shared/as_seen.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import type { Backend } from "../kit.ts";
import { type Named, realNameOf } from "../market/membership.ts";
import type { Company } from "../market/world.ts";
import type { DeepReadonly } from "../store/table.ts";

/**
 * A phone number or its end, or the number of an order. Anybody can call themselves, their company or their post so: by a number
 * only what really has it is found.
 */
export const isNumber = (sought: string): boolean => /^\d{4,}$/.test(sought);

/** Whether one of these names holds what is sought. */
export const isNamed = (sought: string, ...names: readonly (string | null | undefined)[]): boolean =>
  !isNumber(sought) && names.some((one) => one && asSeen(one).includes(asSeen(sought)));

const NAMES = ["nickName", "recruiter.outName", "recruiter.company.realName"] as const;

/** Whom the operator means, by their number, also a former one, or by one of their names; among very many, too. */
export function peopleNamed({ world }: Pick<Backend, "world">, sought: string): DeepReadonly<Account>[] {
  const { accounts } = world.account;
  const before = world.support.formerNumbers
    .peekWhere("phone", sought)
    .flatMap(({ userId }) => accounts.peek(userId) ?? []);
  const theirs = (path: (typeof NAMES)[number]) =>
    accounts.spellings(path, sought).flatMap((name) => accounts.peekWhere(path, name));
  const named = isNumber(sought) ? [] : NAMES.flatMap(theirs);
  return [...new Set([...accounts.peekWhere("phone", sought), ...before, ...named])];
}

type Person = Named & Pick<Account, "phone">;

/** Whether somebody has this in their number or one of their names. */
export const goesBy = ({ phone, nickName, recruiter }: DeepReadonly<Person>, sought: string): boolean =>
  phone.includes(sought) || isNamed(sought, nickName, recruiter?.outName, recruiter?.company?.realName);

/** Some of those with this in one of their names, also a former one. */
export const companiesNamed = ({ world }: Pick<Backend, "world">, sought: string): DeepReadonly<Company>[] =>
  world.market.companies
    .look()
    .filter(({ name, abbreviation, formerNames = [] }) => isNamed(sought, name, abbreviation, ...formerNames))
    .slice(0, 50);

const STATES = {
  [AccountStatus.cancelled]: say`，已注销`,
  [AccountStatus.active]: say``,
  [AccountStatus.banned]: say`，已封禁`,
};

/** Somebody as the operator reads of them: “王芳”（13800000000，已封禁）. */
export function whoIs(account: DeepReadonly<Person & Pick<Account, "status">>, name = realNameOf(account)): Sentence {
  const number = joined([account.phone ? ours(account.phone) : say`无手机号`, STATES[account.status]]);
  return name ? say`${quote(name)}（${number}）` : number;
}

import type { Account } from "../account/world.ts";
import type { Backend } from "../kit.ts";
import type { Company } from "../market/world.ts";
import type { DeepReadonly } from "../store/table.ts";

/** What somebody on the phone says of themselves: their number, also a former one, or one of their names. */
const SAID = ["phone", "nickName", "recruiter.outName", "recruiter.company.realName"] as const;

/** Whom the operator means; among very many, too. */
export function peopleNamed({ world }: Pick<Backend, "world">, sought: string): DeepReadonly<Account>[] {
  const { accounts } = world.account;
  const before = world.support.formerNumbers.peekWhere("phone", sought);
  return [
    ...new Set([
      ...SAID.flatMap((path) => accounts.peekWhere(path, sought)),
      ...before.flatMap(({ userId }) => accounts.peek(userId) ?? []),
    ]),
  ];
}

/** Some of those with this in one of their names. */
export const companiesNamed = ({ world }: Pick<Backend, "world">, sought: string): DeepReadonly<Company>[] =>
  world.market.companies
    .look()
    .filter(({ name, abbreviation }) => `${name}\n${abbreviation}`.includes(sought))
    .slice(0, 50);

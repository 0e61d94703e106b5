/*
 * Runs bans and their lifting directly on the account rows of a sample world and follows who holds
 * the company's administrator role. A ban passes the role to an heir and keeps in `closed` what
 * the lifting needs; the lifting then decides between administrator and plain member. Each step
 * starts from the roles that the earlier ones left, so the order of calls is what is tested.
 */
import { expect, test } from "vitest";
import { Members } from "../team/members.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";
import { banAccount, unbanAccount } from "./ban.ts";

const FOUNDER = "13803160001";
const NEWCOMER = "13712340001";

test("a founder who is back from a ban answers for the licence, unless others have founded the company anew", async () => {
  const town = tryOut();
  const members = new Members(town);
  const founder = () => accountOf(town, FOUNDER);
  const company = town.world.market.companies.get(founder().recruiter!.corporationId!)!;
  const foundedWith = { corporationName: company.name, realName: "林岚" };
  founder().recruiter!.foundedWith = foundedWith;
  // With nobody else in the company the ban finds no heir, and the lifting makes the founder
  // administrator because the member list is empty.
  for (const { phone } of members.of(company.id))
    if (phone !== FOUNDER) members.leave(accountOf(town, phone), accountOf(town, phone));
  banAccount(town, founder());
  unbanAccount(town, founder());
  expect(founder().recruiter).toMatchObject({ role: "1", foundedWith });

  banAccount(town, founder());
  await town.phoneOf(NEWCOMER, 2);
  const next = accountOf(town, NEWCOMER);
  members.join(next, company, null, { isAdministrator: true });
  next.recruiter!.foundedWith = { ...foundedWith, realName: "方晓" };
  unbanAccount(town, founder());
  expect(founder().recruiter).toMatchObject({ role: "2", corporationId: String(company.id) });
  // The lifting fills `foundedWith` only where the administrator has none, so the review names the
  // newcomer and not 林岚.
  expect(deskEntries(town, "reviews", company.name)).toMatchObject([{ text: expect.stringContaining("方晓") }]);
});

test("who takes over after two bans in a row is the company's administrator as before, once the second one is lifted", () => {
  const town = tryOut();
  const members = new Members(town);
  const company = Number(accountOf(town, FOUNDER).recruiter!.corporationId);
  const administrator = () => town.world.account.accounts.get(members.administrator(company)!.id)!;
  const founder = administrator();
  banAccount(town, founder);
  const heir = administrator();
  // A copy, since the second ban and its lifting change the heir's recruiter data.
  const role = { ...heir.recruiter };
  expect(role.standsFor).toBe(founder.id);
  banAccount(town, heir);
  expect(administrator().recruiter!.standsFor).toBe(founder.id);
  unbanAccount(town, heir);
  const { appointed, standsFor } = role;
  // `appointed` has to come back unchanged: lifting the founder's ban compares it with the value
  // noted for the heir, and a new one would look as if the role had been handed on.
  expect([administrator(), heir.recruiter]).toMatchObject([{ id: heir.id }, { role: "1", appointed, standsFor }]);
  unbanAccount(town, founder);
  expect([administrator().id, founder.recruiter!.standsFor, heir.recruiter!.standsFor]).toEqual([
    founder.id,
    undefined,
    undefined,
  ]);
});

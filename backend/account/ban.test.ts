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
  expect(deskEntries(town, "reviews", company.name)).toMatchObject([{ text: expect.stringContaining("方晓") }]);
});

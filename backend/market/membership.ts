import type { Account } from "../account/world.ts";
import type { Company } from "./world.ts";

/** Makes a recruiter one of a company's people. */
export function joinCompany(account: Account, company: Company, post: string, isAdministrator = false): void {
  const recruiter = account.recruiter;
  if (!recruiter) throw new Error("Only a recruiter joins a company");
  recruiter.corporationId = String(company.id);
  recruiter.role = isAdministrator ? "1" : "2";
  recruiter.outPost ??= post;
  recruiter.interiorPost = post;
  recruiter.invitedBy = null;
}

export const isAdministrator = ({ recruiter }: Account): boolean => recruiter?.role === "1";

/** What a recruiter's user record says of the company. */
export const companyRecord = ({ id, name, abbreviation, logo, trade, scale }: Company) => ({
  abbreviation,
  companyName: name,
  corporationName: name,
  corporationAbbreviation: abbreviation,
  scale,
  trade,
  corporation: { corporationId: id, logo, name, trade },
});

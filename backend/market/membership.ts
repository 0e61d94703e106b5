import { Category } from "../../src/shared/codes.ts";
import { say } from "../../src/shared/sentence.ts";
import type { Account, Recruiter } from "../account/world.ts";
import { dictionaries, nameOf } from "../reference/dictionaries.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Company } from "./world.ts";

interface Place {
  relationId: number;
  /** Code of a duty; none where it is only known by the recruiter's own word. */
  duty: number | null;
  since: number;
  isAdministrator?: boolean;
}

/** Puts a recruiter into a company. Call `Members.join` instead, but for sample data. */
export function takePlace(account: Account, company: Pick<Company, "id">, place: Place): void {
  const recruiter = account.recruiter;
  if (!recruiter) throw new Error("Only a recruiter joins a company");
  Object.assign(recruiter, {
    corporationId: String(company.id),
    role: place.isAdministrator ? "1" : "2",
    relationId: place.relationId,
    enteredAt: place.since,
    disabledAt: null,
    interiorPost: place.duty,
    outPost: recruiter.outPost ?? nameOf(Category.duty, place.duty),
  });
}

export const HR_MANAGER = 3;

/** The code of a duty that somebody has typed; most words for one have none. */
export const dutyNamed = (post: string | null): number | null =>
  dictionaries.get(Category.duty)!.find(({ name }) => name === post)?.code ?? null;

/** What a recruiter does in the company: as its administrator has chosen, else as they have said themselves. */
export const dutyOf = ({ interiorPost, outPost }: Pick<Recruiter, "interiorPost" | "outPost">): string =>
  nameOf(Category.duty, interiorPost) || (outPost ?? "");

/** Whether somebody recruits for a company and isn't disabled. */
export const recruits = ({ recruiter }: Account): boolean => !!recruiter?.corporationId && !recruiter.disabledAt;

export const worksFor = (account: Account, companyId: number): boolean =>
  recruits(account) && account.recruiter?.corporationId === String(companyId);

export const isAdministrator = ({ recruiter }: Account): boolean => recruiter?.role === "1";

/** What somebody is called; of a deleted account less is known. */
export interface Named extends Pick<Account, "nickName"> {
  recruiter?: (Pick<Recruiter, "outName"> & Partial<Pick<Recruiter, "company">>) | null;
}

/** The name on their identity card, which colleagues see. */
export const realNameOf = ({ nickName, recruiter }: DeepReadonly<Named>): string =>
  recruiter?.company?.realName ?? nickName ?? recruiter?.outName ?? "";

/** Replaces the name of a deleted account. */
export const GONE = say`已注销用户`;

/** The company's fields in a recruiter's user record. */
export const companyRecord = ({ id, name, abbreviation, logo, trade, scale }: Company) => ({
  abbreviation,
  companyName: name,
  corporationName: name,
  corporationAbbreviation: abbreviation,
  scale,
  trade,
  corporation: { corporationId: id, logo, name, trade },
});

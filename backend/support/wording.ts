/*
 * Turns the ids in a complaint into words: its type, its reasons and the accused. `dignity` is the
 * role of the one who complains, so the accused has the opposite one, and the functions here
 * choose by that. Details kept in `gone` take precedence over the account, so that a complaint
 * stays readable after the account is deleted.
 */
import { Category, Dignity } from "../../src/shared/codes.ts";
import { joined, type Sentence, say } from "../../src/shared/sentence.ts";
import { isKnownTo } from "../chat/chats.ts";
import type { Market } from "../market/market.ts";
import { plansShown } from "../market/plans.ts";
import { nameOf } from "../reference/dictionaries.ts";
import type { Complaint } from "./world.ts";

/**
 * A no-show has wording of its own; other types are looked up in the dictionary about the opposite
 * role, so a job seeker's complaint uses the one about recruiters.
 */
export const typeName = ({ typeId, dignity }: Pick<Complaint, "typeId" | "dignity">): Sentence =>
  typeId === Category.noShow
    ? say`面试爽约`
    : nameOf(dignity === Dignity.jobSeeker ? Category.aboutRecruiters : Category.aboutJobSeekers, typeId);

/**
 * The type id doubles as the id of the dictionary: type 1302 with reasons [1, 4] looks up entries
 * 1 and 4 of dictionary 1302.
 */
export const reasonNames = ({ typeId, reasonIds }: Complaint): Sentence =>
  joined(
    reasonIds.map((id) => nameOf(typeId, id)),
    "、",
  );

/** The accused, also of a deleted account. */
export const respondentOf = (market: Market, { respondentId, gone }: Complaint) => ({
  ...market.account(respondentId)!,
  ...gone,
});

/** The name of the accused. */
export function nameOfRespondent(market: Market, complaint: Complaint): string {
  const { nickName, recruiter } = respondentOf(market, complaint);
  // If a recruiter complains, the accused is a job seeker and goes by nickname; otherwise by the
  // recruiter's `outName`. A missing name becomes an empty string.
  return (complaint.dignity === Dignity.recruiter ? nickName : recruiter?.outName) ?? "";
}

/**
 * The accused for the one who complains: a recruiter with their company, a job seeker with what they look for. No name if they
 * have hidden since.
 */
export function respondentOut(market: Market, complaint: Complaint) {
  const { dignity, respondentId, userId, gone } = complaint;
  // Visibility is checked now, not as it was when the complaint was made. A deleted account skips
  // the check and is shown by what `gone` has kept.
  if (dignity === Dignity.recruiter && !gone && !isKnownTo(market, userId, respondentId))
    return { respondentName: "求职者", respondentAvatar: null, corporationName: "求职者", outPost: null };
  const { nickName, recruiter, jobSeeker } = respondentOf(market, complaint);
  if (dignity === Dignity.recruiter) {
    const resume = market.resume(respondentId);
    // The post is the first expectation that `plansShown` gives; without a resume or an
    // expectation there is none.
    return {
      respondentName: nickName,
      respondentAvatar: jobSeeker?.avatar,
      corporationName: "求职者",
      outPost: resume && plansShown(market.account(respondentId)!, resume).expectations[0]?.postName,
    };
  }
  // May be null for a recruiter without a company, who then gets an empty company name instead of
  // a lookup.
  const companyId = recruiter?.corporationId;
  return {
    respondentName: recruiter?.outName,
    respondentAvatar: recruiter?.avatar,
    corporationName: companyId ? market.company(companyId).abbreviation : "",
    outPost: recruiter?.outPost,
  };
}

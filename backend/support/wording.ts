import type { Market } from "../market/market.ts";
import { Category, nameOf } from "../reference/dictionaries.ts";
import type { Complaint } from "./world.ts";

export const typeName = ({ typeId, dignity }: Pick<Complaint, "typeId" | "dignity">): string =>
  typeId === Category.noShow
    ? "面试爽约"
    : nameOf(dignity === 1 ? Category.aboutRecruiters : Category.aboutJobSeekers, typeId);

export const reasonNames = ({ typeId, reasonIds }: Complaint): string =>
  reasonIds.map((id) => nameOf(typeId, id)).join("、");

/** Whom it is about, by the name that they had if they are gone. */
export const respondentOf = (market: Market, { respondentId, gone }: Complaint) => ({
  ...market.account(respondentId)!,
  ...gone,
});

/** The other side, as a complaint names it: a recruiter with the company, a job seeker with what they look for. */
export function respondentOut(market: Market, complaint: Complaint) {
  const { dignity, respondentId } = complaint;
  const { nickName, recruiter, jobSeeker } = respondentOf(market, complaint);
  if (dignity === 2) {
    return {
      respondentName: nickName,
      respondentAvatar: jobSeeker?.avatar,
      corporationName: "求职者",
      outPost: market.resume(respondentId)?.expectations[0]?.postName,
    };
  }
  const companyId = recruiter?.corporationId;
  return {
    respondentName: recruiter?.outName,
    respondentAvatar: recruiter?.avatar,
    corporationName: companyId ? market.company(companyId).abbreviation : "",
    outPost: recruiter?.outPost,
  };
}

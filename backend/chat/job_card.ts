/*
 * Builds the flat card for a chat: job fields from the post, its company and the recruiter, then
 * resume fields from the job seeker. jobCard loads both accounts and merges the two halves. postOn
 * refuses a post whose company the recruiter does not work for, and payOf turns a post's pay
 * figures into text.
 */
import { Category } from "../../src/shared/codes.ts";
import { payText } from "../../src/shared/pay_text.ts";
import type { Account } from "../account/world.ts";
import { refuse } from "../kit.ts";
import type { Market } from "../market/market.ts";
import { worksFor } from "../market/membership.ts";
import { isPromiseGood } from "../market/promise.ts";
import type { Post } from "../market/world.ts";
import { nameOf } from "../reference/dictionaries.ts";
import type { Chat, Told } from "./world.ts";

/** What a chat is about, as a card in it: the post, who offers it, and who is interested. Some have begun without a post. */
export function jobCard(market: Market, { jobSeekerId, recruiterId }: Chat, postId: number): Told {
  const [talent, recruiter] = [market.account(jobSeekerId)!, market.account(recruiterId)!];
  // With a postId of 0 no post is looked up, and the job fields are absent from the card rather
  // than null.
  return { ...(postId ? postOn(market, market.post(postId), recruiter) : {}), ...talentOn(talent) };
}

function postOn(market: Market, post: Post, recruiter: Account): Told {
  if (!worksFor(recruiter, post.companyId)) refuse("该职位不属于当前招聘者");
  const { financeStage, abbreviation, logo } = market.company(post.companyId);
  return {
    jobCompanyFinancing: financeStage,
    jobCompanyName: abbreviation,
    jobId: post.id,
    jobRecruiterAvatar: logo,
    jobRecruiterJob: recruiter.recruiter?.outPost,
    jobRecruiterName: recruiter.recruiter?.outName,
    jobRedEnvelope: isPromiseGood(market.backend, post) ? 1 : 0,
    jobSalary: payOf(post),
    jobTag: post.tag,
    jobTitle: post.title,
    jobTitleTag: post.type,
  };
}

const talentOn = ({ jobSeeker, nickName, sex, startWorkDate }: Account): Told => ({
  resumeAvatar: jobSeeker?.avatar,
  resumeEducation: null,
  resumeGender: sex,
  resumeId: jobSeeker?.resumeId,
  resumeName: nickName,
  resumeSalary: "0-0K",
  resumeWorkExperience: null,
  resumeWorkStatus: jobSeeker?.jobWantedStatus,
  resumeWorkYear: startWorkDate,
});

/**
 * A maximum of 0 gives 面议 whatever the minimum says. Type 1 ends in the name of its settlement
 * unit; other types end in K, followed by ·13薪 for a monthMoney of 13 and by nothing for 12.
 */
export function payOf({ lowestMoney, maximumMoney, monthMoney, type, settlementUnit }: Post): string {
  if (maximumMoney === 0) return "面议";
  const range = payText(lowestMoney, maximumMoney);
  if (type === 1) return range + nameOf(Category.settlementUnit, settlementUnit);
  return `${range}K${monthMoney > 12 ? `·${monthMoney}薪` : ""}`;
}

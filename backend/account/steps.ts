import { type Caller, refuse } from "../kit.ts";
import type { Recruiter } from "./world.ts";

/** Where a recruiter stands on the road into a company; the app has a page for each. */
export const Step = {
  home: 0,
  begin: 1,
  /** Who founds, joins or was invited proves who they are; once proved, these steps are passed over. */
  proveToFound: 2,
  found: 3,
  pay: 4,
  licence: 5,
  underReview: 6,
  passed: 7,
  refused: 8,
  proveToJoin: 9,
  join: 10,
  asked: 11,
  joined: 12,
  rejected: 13,
  proveAsInvited: 14,
  firstPost: 15,
  invited: 17,
} as const;

/** The recruiter who calls, if they stand at one of these steps. */
export function recruiterAt({ account, dignity }: Caller, ...steps: readonly number[]): Recruiter {
  const recruiter = dignity === 2 ? account.recruiter : null;
  if (!recruiter) return refuse("请切换为招聘者身份");
  return steps.includes(recruiter.step) ? recruiter : refuse("当前进度已变化，请重新打开应用");
}

import { Dignity } from "../../src/shared/codes.ts";
import { RecruiterStep as Step } from "../../src/shared/recruiter_step.ts";
import { type Caller, refuse } from "../kit.ts";
import type { Recruiter } from "./world.ts";

export { Step };

/** The caller, if they are a recruiter at one of these steps of onboarding. */
export function recruiterAt({ account, dignity }: Caller, ...steps: readonly number[]): Recruiter {
  const recruiter = dignity === Dignity.recruiter ? account.recruiter : null;
  if (!recruiter) return refuse("请切换为招聘者身份");
  return steps.includes(recruiter.step) ? recruiter : refuse("当前进度已变化，请重新打开应用");
}

/*
 * Leads a user who has logged in to the page where their registration goes on. Recruiters' steps
 * are looked up in a table of navigation calls, while job seekers' steps are told apart by a short
 * chain of conditions.
 */
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { JobExpEditType, ProfileInfoEditType } from "@/routes/page_modes";

const HOME = "/jobhunter/home";
/**
 * `state` picks the page by its position: 0 is the plain audit page, 1 success, 2 failure. So
 * `audit(1, 2)` opens `/enterprise/enterprise_audit_fail` with type 1. It returns a function, so
 * that building the table doesn't navigate yet.
 */
const audit = (type: number, state: number) => {
  const name = (["enterprise_audit", "enterprise_audit_success", "enterprise_audit_fail"] as const)[state]!;
  return () => navigator.replace(`/enterprise/${name}`, { type, state });
};

/** The recruiter's road into the app, by the number that the server gives each step; 16 stays where it is. */
const recruiterSteps: Record<number, () => unknown> = {
  0: () => navigator.reset(HOME),
  1: () => navigator.replace("/enterprise/certification"),
  2: () => navigator.replace("/enterprise/real_name"),
  3: () => navigator.replace("/enterprise/building_company"),
  4: () => navigator.replace("/enterprise/enterprises_pay", { type: 0 }),
  5: () => navigator.replace("/enterprise/upload_license", { type: 0 }),
  6: audit(0, 0),
  7: audit(0, 1),
  8: audit(0, 2),
  9: () => navigator.replace("/enterprise/real_name"),
  10: () => navigator.replace("/enterprise/join_company"),
  11: audit(1, 0),
  12: audit(1, 1),
  13: audit(1, 2),
  14: () => navigator.replace("/enterprise/real_name", { model: 3 }),
  15: () => navigator.reset("/job_management/publish_post", 0),
  17: () => navigator.reset("/enterprise/invite_join_company"), // also when another invitation has been answered there
};

export const LoginNextStepUtils = {
  /** Opens the page of a login step. */
  toNextPage(step: number, role: RoleType) {
    // A step without an entry does nothing. For a job seeker, in contrast, any step but 0 and 1
    // opens the personal details.
    if (role !== RoleType.Jobhunter) recruiterSteps[step]?.();
    else if (step === 0) navigator.reset(HOME);
    else if (step === 1) navigator.reset("/jobhunter/job_expect", { editType: JobExpEditType.LOGIN_ADD });
    else navigator.reset("/jobhunter/personal_info", { editType: ProfileInfoEditType.LOGIN_ADD });
  },
};

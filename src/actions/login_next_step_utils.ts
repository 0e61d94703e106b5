/*
 * Turns the login step of an account into the page where the user has to go on. The role picks the
 * set of codes in which the number is read: recruiters go through a table of functions, job
 * seekers through a short chain of comparisons. The functions in the table navigate only when
 * `toNextPage` calls them, so building the table opens nothing.
 */
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { AuditType, FoundingType, JobExpEditType, ProfileInfoEditType } from "@/routes/page_modes";
import { JobSeekerStep, ReviewStatus } from "@/shared/codes";
import { RecruiterStep as Step } from "@/shared/recruiter_step";

const HOME = "/jobhunter/home";
/**
 * Called while the table is built, and returns the function that navigates later. `state` is also
 * the index into the names, so their order has to follow the numbers of `ReviewStatus`: 1 opens
 * `/enterprise/enterprise_audit_success`. The page gets `type` too, because founding and joining a
 * company share these three pages.
 */
const audit = (type: AuditType, state: ReviewStatus) => {
  const name = (["enterprise_audit", "enterprise_audit_success", "enterprise_audit_fail"] as const)[state]!;
  return () => navigator.replace(`/enterprise/${name}`, { type, state });
};

const recruiterSteps: Record<number, () => unknown> = {
  [Step.home]: () => navigator.reset(HOME),
  [Step.begin]: () => navigator.replace("/enterprise/certification"),
  [Step.proveToFound]: () => navigator.replace("/enterprise/real_name"),
  [Step.found]: () => navigator.replace("/enterprise/building_company"),
  [Step.pay]: () => navigator.replace("/enterprise/enterprises_pay", { type: FoundingType.first }),
  [Step.licence]: () => navigator.replace("/enterprise/upload_license", { type: FoundingType.first }),
  [Step.underReview]: audit(AuditType.founds, ReviewStatus.waits),
  [Step.passed]: audit(AuditType.founds, ReviewStatus.passed),
  [Step.refused]: audit(AuditType.founds, ReviewStatus.refused),
  [Step.proveToJoin]: () => navigator.replace("/enterprise/real_name"),
  [Step.join]: () => navigator.replace("/enterprise/join_company"),
  [Step.asked]: audit(AuditType.joins, ReviewStatus.waits),
  [Step.joined]: audit(AuditType.joins, ReviewStatus.passed),
  [Step.rejected]: audit(AuditType.joins, ReviewStatus.refused),
  [Step.proveAsInvited]: () => navigator.replace("/enterprise/real_name", { model: 3 }),
  [Step.firstPost]: () => navigator.reset("/job_management/publish_post", 0),
  [Step.invited]: () => navigator.reset("/enterprise/invite_join_company"), // also when another one has been answered there
};

export const LoginNextStepUtils = {
  /** Opens the page of a login step. */
  toNextPage(step: number, role: RoleType) {
    // A recruiter's step that isn't in the table opens nothing and leaves the current page. A job
    // seeker's unknown step, in contrast, ends at the personal information page through the last
    // branch.
    if (role !== RoleType.Jobhunter) recruiterSteps[step]?.();
    else if (step === JobSeekerStep.home) void navigator.reset(HOME);
    else if (step === JobSeekerStep.firstExpectation)
      void navigator.reset("/jobhunter/job_expect", { editType: JobExpEditType.LOGIN_ADD });
    else void navigator.reset("/jobhunter/personal_info", { editType: ProfileInfoEditType.LOGIN_ADD });
  },
};

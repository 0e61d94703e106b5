import { RoleType } from "@/common/role_type";
import { find } from "@/core/navigator";
import { ProfileController } from "./profile_controller";

/** Picks the value for the user's role. */
export const ofRole = <const T>(rows: { jobSeeker: T; recruiter: T }): T =>
  find(ProfileController).roleType === RoleType.Jobhunter ? rows.jobSeeker : rows.recruiter;

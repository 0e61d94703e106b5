import { RoleType } from "@/common/role_type";
import { find } from "@/core/navigator";
import { ProfileController } from "./profile_controller";

/** What both roles have stands in a table where it differs, of which this is the user's row. */
export const ofRole = <const T>(rows: { jobSeeker: T; recruiter: T }): T =>
  find(ProfileController).roleType === RoleType.Jobhunter ? rows.jobSeeker : rows.recruiter;

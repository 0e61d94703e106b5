import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";

/** The settings of both roles are the same pages; what differs stands in a table, of which this is the user's row. */
export const ofRole = <T>(rows: { jobSeeker: T; recruiter: T }): T =>
  find(ProfileController).roleType === RoleType.Jobhunter ? rows.jobSeeker : rows.recruiter;

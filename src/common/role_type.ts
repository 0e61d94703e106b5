import { Dignity } from "@/shared/codes";

/** Stored by name. */
export enum RoleType {
  UnKnown = "UnKnown",
  Jobhunter = "Jobhunter",
  Recruitment = "Recruitment",
}

/** The role as the server numbers it. */
export const dignityOf = (role: RoleType) => (role === RoleType.Jobhunter ? Dignity.jobSeeker : Dignity.recruiter);
export const roleOf = (dignity: unknown) => (dignity === Dignity.jobSeeker ? RoleType.Jobhunter : RoleType.Recruitment);

/** Stored by name. */
export enum RoleType {
  UnKnown = "UnKnown",
  Jobhunter = "Jobhunter",
  Recruitment = "Recruitment",
}

/** The role as the server numbers it. */
export const dignityOf = (role: RoleType) => (role === RoleType.Jobhunter ? 1 : 2);
export const roleOf = (dignity: unknown) => (dignity === 1 ? RoleType.Jobhunter : RoleType.Recruitment);

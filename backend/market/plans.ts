import type { Account } from "../account/world.ts";
import { nearness } from "../reference/near_work.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Expectation, Resume } from "./world.ts";

/** What somebody looks for, the nearest to a post's category first; 0 keeps their own order. */
export const nearestFirst = <T extends Pick<Expectation, "postId">>(expectations: readonly T[], category: number) =>
  category === 0
    ? expectations
    : [...expectations].sort((a, b) => nearness(b.postId, category) - nearness(a.postId, category));

export const highestEducation = (resume: DeepReadonly<Resume> | undefined) =>
  resume && resume.educations.length > 0 ? Math.max(...resume.educations.map(({ background }) => background)) : null;

const hidesPlans = ({ jobSeeker }: Account) => jobSeeker?.privacy.hideResumeFromBoss === 1;

/** The status that recruiters may see. */
export const statusShown = (account: Account) =>
  hidesPlans(account) ? null : (account.jobSeeker?.jobWantedStatus ?? 0);

/** The same, and the expectations. */
export function plansShown(account: Account, resume: DeepReadonly<Resume>) {
  const hidesExpectations = hidesPlans(account) || account.jobSeeker?.privacy.hideJobPreferencesFormBoss === 1;
  return { expectations: hidesExpectations ? [] : resume.expectations, status: statusShown(account) };
}

/*
 * Turns the few fields that a list's card holds into a `ListByScoreModelList`, with the first of
 * the expected jobs as its single `jobExpectation`.
 */
import { JobExpectationModel } from "@/model/job_expectation_model";
import { ListByScoreModelList } from "@/model/recruit_talent/list_by_score_model";

type Known = Pick<ListByScoreModelList, "avatar" | "nickName" | "sex" | "startWorkDate" | "maxBackground"> & {
  birthday?: string | null;
  jobExpectationList: readonly Partial<Pick<JobExpectationModel, "postName" | "lowestMoney" | "maximumMoney">>[] | null;
};

/** What the card of any list has told of a talent: their resume begins with it. */
export function knownOf({ jobExpectationList, ...talent }: Known): ListByScoreModelList {
  // Lists that know no birthday leave it out, and it becomes null.
  const { avatar, nickName, sex, startWorkDate, maxBackground, birthday = null } = talent;
  // A null or empty list leaves `wish` undefined, and `jobExpectation` is then null instead of a
  // model full of nulls.
  const [wish] = jobExpectationList ?? [];
  const { postName = null, lowestMoney = null, maximumMoney = null } = wish ?? {};
  const jobExpectation = wish ? new JobExpectationModel({ postName, lowestMoney, maximumMoney }) : null;
  return new ListByScoreModelList({
    avatar,
    nickName,
    sex,
    startWorkDate,
    maxBackground,
    birthday,
    jobExpectation,
  });
}

import { bool, id, int, json, or, record, text } from "@/core/record";

/** What a recruiter asks of the talent lists. */
export class ListByScoreRequest extends record({
  activity: bool, // active talents first
  corporationId: json,
  jobWantedStatus: int,
  key: text,
  latest: bool,
  lowestMoney: int, // in thousands
  maxAge: json,
  maxBackground: int,
  maximumMoney: int,
  minAge: json,
  pageNum: or(int, () => 1),
  pageSize: or(int, () => 20),
  postId: id,
  schoolWanted: json,
  search: bool,
  sex: json,
  startWorkDate: int,
  talentActivity: json,
  userId: json,
}) {}

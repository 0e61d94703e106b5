import { bool, id, int, json, or, type RecordMethods, record, text } from "@/core/record";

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

type OwnOfList =
  | "activity"
  | "corporationId"
  | "key"
  | "latest"
  | "maxAge"
  | "minAge"
  | "pageNum"
  | "pageSize"
  | "postId"
  | "schoolWanted"
  | "search"
  | "sex"
  | "talentActivity"
  | "userId";
/** What the filter fills: whatever isn't the list's own. */
export type TalentWishes = Omit<ListByScoreRequest, OwnOfList | keyof RecordMethods<unknown>>;

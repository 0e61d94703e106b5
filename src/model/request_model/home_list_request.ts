import { bool, decimal, id, int, list, or, type RecordMethods, record } from "@/core/record";

/** What a job seeker asks of the post lists. */
export class HomeListRequest extends record({
  background: int,
  enterpriseNature: int,
  financeStage: int,
  industryList: list(int),
  latest: bool, // newest first
  latitude: decimal,
  longitude: decimal,
  lowestMoney: int, // in thousands
  maximumMoney: int,
  nearBy: bool, // nearest first
  pageNum: int, // from 1
  pageSize: int,
  postId: id, // the post category
  red: bool,
  scale: int,
  search: bool,
  settlementMethod: int,
  sideline: bool,
  startWorkDate: or(int, () => 0), // the experience, 0 for any
  distance: int,
}) {}

type OwnOfList =
  | "distance"
  | "latest"
  | "latitude"
  | "longitude"
  | "nearBy"
  | "pageNum"
  | "pageSize"
  | "postId"
  | "red"
  | "search"
  | "sideline";
/** What the filter fills: whatever isn't the list's own. */
export type PostWishes = Omit<HomeListRequest, OwnOfList | keyof RecordMethods<unknown>>;

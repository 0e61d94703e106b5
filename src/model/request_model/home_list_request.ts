import { bool, decimal, id, int, list, or, record } from "@/core/record";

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

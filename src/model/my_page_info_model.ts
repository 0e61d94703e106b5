import { int, nested, optional, record } from "@/core/record";

export class MyPageInfoScore extends record({ yhcount: int, score: int }) {}

/** The counters of the "me" tab of both roles. */
export class MyPageInfoModel extends record({
  chatCount: int,
  collectionCount: int,
  resumeCount: int,
  waitInterviewCount: int,
  jobWantedStatus: int,
  score: optional(nested(() => MyPageInfoScore)),
}) {}

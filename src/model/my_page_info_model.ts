import { int, record } from "@/core/record";
import { recordOf } from "./fields";

export class MyPageInfoScore extends record({ yhcount: int, score: int }) {}

/** The counters of the "me" tab of both roles. */
export class MyPageInfoModel extends record({
  chatCount: int,
  collectionCount: int,
  resumeCount: int,
  waitInterviewCount: int,
  jobWantedStatus: int,
  score: recordOf(() => MyPageInfoScore),
}) {}

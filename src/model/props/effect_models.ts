import { anyText, id, int, list, optional, record, sometimes } from "@/core/record";
import { recordOf } from "../fields";
import { recordsPage } from "../pages";
import { PostInfoModel } from "../post_info_model";

/** Figures day by day, and the days as "yyyy-MM-dd". */
export class ChartModel extends record({
  ydata: optional(list(int)),
  xdata: optional(list(anyText)),
  before: int, // on the day before the prop was put to use
}) {}

/** Posts of the recruiters whom a refresh has brought. */
export class ResumeRefreshModel extends record(recordsPage(() => PostInfoModel)) {}

/** A talent whom a card has reached. */
export class PropExposureLookModeRecords extends record({
  userId: id,
  resumeId: id,
  nickName: anyText,
  background: anyText,
  startWorkDate: sometimes(anyText),
  avatar: anyText,
  sex: int, // `Sex`
  personalStrength: sometimes(anyText),
  workYear: anyText, // empty for a fresh graduate, nothing where they haven't said
  works: sometimes(anyText),
  expectation: sometimes(anyText),
  salary: anyText, // thousands; nothing when it is open
}) {}

export class PropExposureLookMode extends record(recordsPage(() => PropExposureLookModeRecords)) {}

export class PropExposureEffectModelCardInfo extends record({
  name: anyText,
  days: int,
  useTime: anyText,
  postName: anyText,
  status: int, // 1 to come, 2 at work, 3 done, 4 expired
  exposure: int, // talents whom it promises
  exposureNum: int, // talents who have seen the post
}) {}

export class PropExposureEffectModelCountInfo extends record({ interviewCount: int, lookCount: int, chatCount: int }) {}

export class PropExposureEffectModel extends record({
  cardInfo: recordOf(() => PropExposureEffectModelCardInfo),
  countInfo: recordOf(() => PropExposureEffectModelCountInfo),
}) {}

/** What a chat card has done. */
export class PropChatEffect extends record({ useTime: anyText, chatNum: int }) {}

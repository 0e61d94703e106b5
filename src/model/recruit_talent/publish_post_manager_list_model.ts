import { anyText, bool, id, int, record } from "@/core/record";
import { rowsPage } from "../pages";

/** One of the recruiter's own posts with what has come of it. */
export class PublishPostManagerListModelRows extends record({
  id,
  postName: anyText,
  status: int, // as `PostStatus` numbers it
  isInReview: bool, // amended after it was refused, and unseen until it has passed
  isPaused: bool, // closed as its recruiter hadn't been here for long
  redPacket: int,
  lacksCoins: bool, // nobody could pay its red packet, which job seekers don't see meanwhile
  city: anyText,
  background: anyText,
  experience: anyText,
  salaryType: int, // `MoneyType`
  salary: anyText, // in thousands
  lookCount: int,
  interactCount: int,
  interestedCount: int,
  type: int, // 0 full-time, 1 part-time
  settlementUnit: anyText,
  prop: bool, // a card is in effect
  propType: int, // which, see `propTypes`
}) {}

export class PublishPostManagerListModel extends record(rowsPage(() => PublishPostManagerListModelRows)) {}

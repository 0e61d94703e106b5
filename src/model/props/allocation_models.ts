import { anyText, id, int, record } from "@/core/record";
import { listOf } from "../fields";
import { recordsPage } from "../pages";

/** Equal cards that can be handed out, or put to use. */
export class PropAssignModel extends record({
  id,
  propType: int, // see `propTypes`
  num: int,
  times: int, // chats on one card
  validityDay: int,
  exposure: anyText,
}) {}

/** A colleague who can receive cards. */
export class PropAllocationUserModelRecords extends record({
  userId: id,
  hrName: anyText,
  avatar: anyText,
  interiorPost: anyText, // as a name
}) {}

export class PropAllocationUserModel extends record(recordsPage(() => PropAllocationUserModelRecords)) {}

export class AssignRecordModelRecordsUsers extends record({ user: anyText, num: int }) {}

/** Cards that were handed out at one time. */
export class AssignRecordModelRecords extends record({
  id: anyText,
  propType: int,
  days: int,
  activationTime: anyText,
  users: listOf(() => AssignRecordModelRecordsUsers),
}) {}

export class AssignRecordModel extends record(recordsPage(() => AssignRecordModelRecords)) {}

import { bool, int, record } from "@/core/record";

/** What counts for inviting one job seeker to an interview for one post. */
export class RecruitInterviewPositionModel extends record({
  badRecordNum: int,
  packetMoney: int,
  badRecord: bool,
  redPacket: int, // 1 with a red packet for signing in
}) {}

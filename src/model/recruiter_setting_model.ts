/*
 * Declares two flat records of settings, whose switches are whole numbers rather than booleans,
 * without methods of their own.
 */
import { id, int, record } from "@/core/record";

/** The recruiter's switches, 1 for on. */
export class NotificationAndReminderModel extends record({
  newMsgNotify: int,
  chatNotify: int,
  recommendTalent: int,
  seenMyTalent: int,
}) {}

export class RecruiterGreetingSettingModel extends record({ useGreetings: int, greetingsId: id }) {}

import { readJson } from "@/core/json";
import { anyText, bool, decimal, id, int, type Kind, record, required, sometimes } from "@/core/record";
import { listOf } from "../fields";
import { hiddenEvents } from "./message_kinds";

/** Who sent a message, and what the chat is about. */
export class ChatDetailRecordExtModel extends record({
  publishPostId: id,
  fromUserDignity: int, // 1 looks for work, 2 recruits
  resumeId: id,
  fromUserId: anyText,
  targetUserIds: anyText, // joined by ","
}) {}

/** What a custom event carries; each event fills its own few of these. */
export class ChatDetailRecordCustomExtsModel extends record({
  jobId: anyText,
  jobTitle: anyText,
  jobTitleTag: anyText, // 0 full-time, 1 part-time
  jobSalary: anyText,
  jobCompanyName: anyText,
  jobCompanyFinancing: anyText,
  jobRedEnvelope: anyText,
  jobTag: anyText,
  jobRecruiterAvatar: anyText,
  jobRecruiterName: anyText,
  jobRecruiterJob: anyText,
  resumeId: anyText,
  resumeName: anyText,
  resumeSalary: anyText,
  resumeWorkYear: anyText,
  resumeEducation: anyText,
  resumeWorkStatus: anyText,
  resumeAvatar: anyText,
  resumeGender: anyText,
  resumeWorkExperience: anyText,
  customMsgStatus: anyText, // of a request: "0" waits, "1" agreed, "2" refused
  requestId: anyText, // of an answer to one request alone: that message
  resumeFileId: anyText,
  resumeFileName: anyText,
  resumeFileUrl: anyText,
  address: sometimes(anyText),
  longitude: sometimes(anyText),
  latitude: sometimes(anyText),
  workPlaceAddress: anyText,
  contactId: anyText,
  redEnvelopeType: anyText,
  redEnvelopeCount: anyText,
  interviewTime: anyText,
  interviewRecordId: anyText,
  isAgreed: bool, // they have said yes to all of it already
  changes: anyText, // or to other terms: what is different
  offerRecordId: anyText,
  voiceTime: anyText, // seconds that a call lasted
}) {
  get jobTags(): string[] | null {
    return this.jobTag?.split(",") ?? null;
  }
}

/** A text that holds a record as JSON; one that can't be read holds a blank one. */
function inside<T>(text: string | null, type: { new (): T; fromJson<R>(this: new () => R, json: unknown): R }): T {
  try {
    return type.fromJson(readJson(text ?? "{}"));
  } catch {
    return new type();
  }
}

/** One message of a chat, as the history keeps it and as the chat shows what it sends and receives. */
export class ChatDetailRecordItemModel extends record({
  positionId: id,
  action: sometimes(anyText),
  address: sometimes(anyText),
  bytes: sometimes(int),
  customEvent: anyText,
  customExts: anyText, // JSON: ChatDetailRecordCustomExtsModel
  displayName: anyText,
  duration: int, // seconds of a voice message
  ext: anyText, // JSON: ChatDetailRecordExtModel
  fromId: anyText, // the sender's name at the message service
  fromUserId: anyText,
  height: int,
  id: sometimes(id),
  isAckRead: int, // 1 once the other side has read it
  latitude: sometimes(decimal),
  longitude: sometimes(decimal),
  msgId: anyText,
  msgTimestamp: int,
  msgType: anyText, // txt, img, audio, loc or custom; others show nothing
  secret: sometimes(anyText),
  targetIds: anyText,
  targetUserIds: anyText,
  text: anyText,
  thumb: sometimes(anyText),
  thumbSecret: sometimes(anyText),
  url: anyText,
  width: int,
}) {
  get customExtsModel(): ChatDetailRecordCustomExtsModel {
    return inside(this.customExts, ChatDetailRecordCustomExtsModel);
  }

  get extModel(): ChatDetailRecordExtModel {
    return inside(this.ext, ChatDetailRecordExtModel);
  }
}

/** Signals of a call are no part of what was said. */
const messages: Kind<ChatDetailRecordItemModel[] | null> = (() => {
  const all = listOf(() => ChatDetailRecordItemModel);
  return {
    ...all,
    read: (json: unknown) =>
      all.read(json)?.filter(({ customEvent }) => !hiddenEvents.includes(customEvent ?? "")) ?? null,
  };
})();

/** A page of a chat's history: the newest page first, the oldest message first inside it. */
export class ChatDetailRecordModel extends record({
  pages: int,
  records: messages,
  size: int,
  total: int,
  hasDeleted: required(bool, false), // the user has deleted what was said before
}) {}

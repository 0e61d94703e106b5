import { anyText, id, int, record, sometimes } from "@/core/record";
import { listOf, recordOf } from "../fields";
import { recordsPage } from "../pages";

/** A row of the conversation lists: a chat, or a special row that leads to a list of its own. */
export class MessageChatSessionModelSessionListRecords extends record({
  chatType: anyText, // singleChat, or the name of a special row
  iconType: sometimes(anyText),
  id, // of the chat
  msgCustomEvent: anyText,
  msgFromUserId: id,
  msgId: anyText,
  msgIsAckRead: int,
  msgRecallStatus: int,
  msgStatus: int, // 0 delivered, 1 read, 2 phone, 3 WeChat, 4 interview, 5 offer, 6 resume, 7 greeting
  msgText: anyText,
  msgTimestamp: int,
  msgType: anyText,
  positionId: id,
  resumeId: id,
  specialTypeContent: sometimes(anyText),
  specialTypeTitle: sometimes(anyText),
  specialTypeTitleDesc: sometimes(anyText),
  tagType: anyText,
  talkStatus: int,
  targetAvatar: anyText,
  targetCompany: anyText,
  targetJob: anyText,
  targetName: anyText,
  targetPostName: anyText,
  targetUserId: id,
  targetUsername: anyText, // at the message service
  topStatus: int, // 1 pinned
  unReadNum: int,
  collected: int,
}) {}

export class MessageChatSessionModelSessionList extends record(
  recordsPage(() => MessageChatSessionModelSessionListRecords),
) {}

export class MessageChatSessionModel extends record({
  sessionList: recordOf(() => MessageChatSessionModelSessionList),
  topSessionList: listOf(() => MessageChatSessionModelSessionListRecords), // the pinned ones, which the page leaves out
}) {}

/** What the conversations can be sifted by. */
export interface MessageChatSessionScreenModel {
  title: string;
  /** As "msgType". */
  value: string;
  talentMark: string;
}

/** A choice of the recruiter's filter, with what waits there. */
export class MessageTabLabelModelCommunicateTabLabelResults extends record({
  id,
  category: int,
  code: int,
  name: anyText,
  type: int,
  sort: int,
  deleted: int,
  remark: sometimes(anyText),
  checkMark: sometimes(anyText),
  codeMark: sometimes(anyText),
  unReadNum: anyText,
  msgType: sometimes(anyText),
  talentMark: sometimes(anyText),
}) {}

export class MessageTabLabelModel extends record({
  value: anyText,
  communicateTabLabelResults: listOf(() => MessageTabLabelModelCommunicateTabLabelResults),
}) {}

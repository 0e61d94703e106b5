import { anyText, bool, id, int, record } from "@/core/record";
import { listOf, type RecordType, recordOf } from "../fields";

/** The page in which searches and notices travel. */
const foundPage = <T extends { toJson(): unknown }>(item: RecordType<T>) => ({
  records: listOf(item),
  total: int,
  size: int,
  current: int,
  optimizeCountSql: bool,
  searchCount: bool,
  maxLimit: anyText,
  countId: anyText,
  pages: int,
});

/** Somebody whose name was searched for. */
export class MessageSearchModelContactInfos extends record({
  targetAvatar: anyText,
  targetName: anyText,
  anotherName: anyText,
  targetCompany: anyText,
  targetUserId: id,
  targetHxId: anyText,
  chatSessionId: anyText,
  targetJob: anyText,
  resumeId: id,
  positionId: id,
  positionName: anyText,
}) {}

/** A chat in which the words were found. */
export class MessageSearchModelChatDetailsRecords extends record({
  id,
  topStatus: int,
  targetUsername: anyText,
  targetUserId: id,
  targetName: anyText,
  targetPostName: anyText,
  targetCompany: anyText,
  targetJob: anyText,
  targetAvatar: anyText,
  msgId: anyText,
  msgType: anyText,
  msgText: anyText,
  msgCustomEvent: anyText,
  msgRecallStatus: int,
  msgIsAckRead: int,
  msgFromUserId: anyText,
  msgStatus: int,
  msgTimestamp: int,
  unReadNum: int,
  positionId: anyText,
  resumeId: anyText,
  talkStatus: int,
  tagType: anyText,
  iconType: anyText,
  chatType: anyText,
}) {}

export class MessageSearchModelChatDetails extends record(foundPage(() => MessageSearchModelChatDetailsRecords)) {}

export class MessageSearchModel extends record({
  contactInfos: listOf(() => MessageSearchModelContactInfos),
  chatDetails: recordOf(() => MessageSearchModelChatDetails),
}) {}

export class NofitySystemModelRecords extends record({
  id,
  type: int, // 0 props, 1 events, 2 the system
  title: anyText,
  content: anyText,
  imgUrl: anyText,
  createTime: anyText,
  looked: int,
}) {}

/** A page of what the operator has to say. */
export class NofitySystemModel extends record(foundPage(() => NofitySystemModelRecords)) {}

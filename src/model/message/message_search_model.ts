/*
 * Shapes the result of a message search in two parts: people matched by name and chats matched by
 * their words. The two rows declare shared fields differently: positionId and resumeId are of kind
 * id on a contact but text on a chat, and the chat's own id is text in chatSessionId. Bring them
 * to one form before comparing across the parts.
 */
import { anyText, id, int, record, sometimes } from "@/core/record";
import { listOf, recordOf } from "../fields";
import { foundPage } from "../pages";

/** Somebody whose name was searched for. */
export class MessageSearchModelContactInfos extends record({
  targetAvatar: anyText,
  targetName: anyText,
  anotherName: sometimes(anyText),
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
  iconType: sometimes(anyText),
  chatType: anyText,
}) {}

export class MessageSearchModelChatDetails extends record(foundPage(() => MessageSearchModelChatDetailsRecords)) {}

/**
 * contactInfos is a bare list without counters; total, current and pages inside chatDetails count
 * chats alone.
 */
export class MessageSearchModel extends record({
  contactInfos: listOf(() => MessageSearchModelContactInfos),
  chatDetails: recordOf(() => MessageSearchModelChatDetails),
}) {}

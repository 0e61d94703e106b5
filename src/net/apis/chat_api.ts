/*
 * Sends chat messages and makes the requests around a chat: session status, history, usual
 * messages, greetings and resume files. Messages of every kind end in `send`, which wraps the body
 * with the address and posts it to a single path; custom ones pass through `sendCustom` first. The
 * sender's id and dignity are not parameters but come from storage at the moment of sending. The
 * other entries are single calls that pair a path with the reader of its answer.
 */
import { StorageManager } from "@/common/storage";
import { ChatDetailRecordModel } from "@/model/chat/chat_detail_record_model";
import {
  ChatResumeModel,
  ChatSendCallBackModel,
  ChatSessionStatusModel,
  ChatUserInfoModel,
  ChatUsualMsgModel,
} from "@/model/chat/chat_session_model";
import { ChatFirstModel } from "@/model/chat_first_model";
import { GreetingModel } from "@/model/greeting_model";
import { ChatCustomEventType } from "@/shared/chat_custom_event_type";
import { type Body, part } from "../http_utils";
import { get, map, post, put, raw, read, readList } from "../operation";

/** Who says something to whom, and about what. */
export interface ChatAddress {
  /** The sender's name at the message service. */
  from: string | null;
  resumeId: number | null;
  publishPostId: number | null;
  /**
   * Joined by "," before they are sent, so an id must not hold a comma itself.
   */
  targetUserIds: readonly string[];
  /** The receivers' names at the message service. */
  to: readonly string[];
}

/** The back end keeps the message, and hands it on through the message service. */
function send(type: "txt" | "img" | "audio" | "custom", body: Body, address: ChatAddress) {
  const { from, to, targetUserIds, resumeId, publishPostId } = address;
  // Read anew for each message, so a change of the stored user counts from the next one on. With
  // no stored user both values go out as null, and the message is still posted.
  const { userId = null, dignity = null } = StorageManager.getUserInfoStorage() ?? {};
  // Unlike `to`, which stays a list, the user ids become one text: ["7", "9"] is sent as "7,9",
  // and an empty list as "". A missing resume or post stays in as null.
  const ext = {
    fromUserId: userId,
    targetUserIds: targetUserIds.join(","),
    resumeId,
    publishPostId,
    fromUserDignity: dignity,
  };
  const message = { body, ext, type, to, isAckRead: true, syncDevice: true, targetType: "users" };
  // A null or empty `from` is left out of the request altogether, not sent as null.
  return post(
    "/message/messageChatDetail",
    { ...message, chatroomMsgLevel: "normal", ...(from ? { from } : {}) },
    read(ChatSendCallBackModel),
  );
}

/**
 * The event's name and its data lie side by side in the body, so the data can't overwrite the
 * name.
 */
const sendCustom = (customEvent: string, customExts: object, address: ChatAddress) =>
  send("custom", { customEvent, customExts }, address);

export const ChatApi = {
  sendTextMessage: (msg: string, address: ChatAddress) => send("txt", { msg }, address),
  // The measures are nested in the body: a picture 800 wide and 600 high goes out with `size: {
  // height: 600, width: 800 }`.
  sendImageMessage: (
    { filename, url, width, height }: { filename: string; url: string; width: number; height: number },
    address: ChatAddress,
  ) => send("img", { filename, size: { height, width }, url }, address),
  /** The length is in seconds. */
  sendAudioMessage: (
    { filename, length, url }: { filename: string; length: number; url: string },
    address: ChatAddress,
  ) => send("audio", { filename, length, url }, address),
  sendCustomMessage: (event: ChatCustomEventType, data: object, address: ChatAddress) =>
    sendCustom(event, data, address),
  // The card becomes the event's data as it is; only the event differs from
  // `sendChangeJobMessage`.
  sendGreet: (card: Body, address: ChatAddress) => sendCustom(ChatCustomEventType.greetJobInfo, card, address),
  sendChangeJobMessage: (card: Body, address: ChatAddress) => sendCustom(ChatCustomEventType.changeJob, card, address),

  /** An id that the caller lacks is an empty text. */
  isFirstChat: (currentDignity: string, jobSeekerId: string, recruiterId: string) =>
    get("/message/messageChatSession/isFirstChat", { currentDignity, jobSeekerId, recruiterId }, read(ChatFirstModel)),
  getChatSessionStatus: (chatSessionId: string) =>
    get("/message/messageChatSession/getChatSessionStatus", { chatSessionId }, read(ChatSessionStatusModel)),
  /** Of one kind of message, or of all. */
  getMessageChatDetailHistory: (chatSessionId: string, pageNum: number, { msgType = "", pageSize = 20 } = {}) =>
    post(
      "/message/messageChatDetail/history",
      { chatSessionId, pageSize, pageNum, ...(msgType ? { msgType } : {}) },
      read(ChatDetailRecordModel),
    ),
  getMessageUserInfo: (userId: string) =>
    get(`/message/getUserInfo/${part(userId)}`, undefined, read(ChatUserInfoModel)),
  /** Takes back the reminder of an interview. */
  getInterviewAlert: (interviewRecordId: number) =>
    get(`/interview/interviewRecord/rminvite/${part(interviewRecordId)}`, undefined, raw),
  /** Marks a request as agreed to (1) or refused (2). */
  updateCustomMsgStatus: (msgId: string, status: number) =>
    put(`/message/messageChatDetail/updateCustomMsgStatus/${part(msgId)}/${part(status)}`, undefined, raw),

  getChatUsualMsg: () => get("/chat/usualMsg/get", undefined, readList(ChatUsualMsgModel)),
  addChatUsualMsg: (content: string) => post("/chat/usualMsg/add", { content }),
  // Both the new text and the id are needed here, while `addChatUsualMsg` sends the text alone.
  saveChatUsualMsg: (content: string, usualMsgId: number) => post("/chat/usualMsg/save", { content, usualMsgId }),
  deleteChatUsualMsg: (usualMsgId: number) => post("/chat/usualMsg/remove", { usualMsgId }),
  getGreetingList: () => get("/chat/greetings/getList", undefined, readList(GreetingModel)),

  getResumeFileList: () => get("/resume/resumeFile/list", { type: 0 }, readList(ChatResumeModel)),
  getOhterResumeFileList: (userId: number) =>
    get("/resume/resumeFile/otherInfoList", { type: 0, userId }, readList(ChatResumeModel)),
  saveResumeFile: (file: Pick<ChatResumeModel, "fileName" | "size" | "type" | "url" | "userId" | "userName">) =>
    post("/resume/resumeFile/save", file, map),
  deleteResume: (id: number) => get("/resume/resumeFile/removeById", { id }, raw),
  // Needs a real model and not just an object with its fields, because `toJson` makes the request;
  // `saveResumeFile` sends the object it is given.
  modifyResumeName: (file: ChatResumeModel) => post("/resume/resumeFile/update", file.toJson(), map),
};

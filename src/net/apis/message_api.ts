/*
 * Talks to the server about everything around chats: the list of conversations, their search,
 * pinning and blocking, system messages, complaints, and who has looked at or collected the user.
 * A method sends one request and hands back what its reader makes of the reply; nothing is kept
 * here. Who is asking comes from storage at the time of the call, as user id, role and name at the
 * message service. A chat is named by its session id for pinning and status, but by the other
 * side's name for deletion.
 */
import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { int, or, text } from "@/core/record";
import {
  CollectedToMeListModel,
  TalentChatHistoryListModel,
  type TalentChatHistoryRequest,
} from "@/model/message/interest_model";
import { MessageChatSessionModel, MessageTabLabelModel } from "@/model/message/message_chat_session_model";
import { MessageSearchModel } from "@/model/message/message_search_model";
import { NofitySystemModel } from "@/model/message/notify_system_model";
import { ReportRecordInfoModel, ReportRecordListModel } from "@/model/message/report_record_model";
import { PostInfoModel } from "@/model/post_info_model";
import { part } from "../http_utils";
import { del, get, map, post, put, read, readList, whole } from "../operation";
import { userId } from "./user_api";

/** The signed-in user's name at the message service. */
const hxName = () => StorageManager.getUserInfoStorage()?.hxUname ?? null;
/**
 * Looked up anew at each call, so that a request sent after a change of role carries the new one.
 */
const dignity = () => dignityOf(StorageManager.getChooseRole());

/** Of conversations, and of what is found in them. */
export const PAGE_SIZE = 10;

export const MessageApi = {
  // A filter that is left out, wholly or in part, falls back to everything: getMessageList(2)
  // sends "all", "all" and a null postId with page 2.
  getMessageList: (
    pageNum: number,
    { msgType = "all", talentMark = "all", postId = null as number | null }: MessageListFilter = {},
  ) =>
    post(
      "/message/messageChatSession",
      {
        userId: userId(),
        dignity: dignity(),
        hxUsername: hxName(),
        msgType,
        pageNum,
        pageSize: PAGE_SIZE,
        postId,
        talentMark,
      },
      read(MessageChatSessionModel),
    ),
  /** What has been pushed since then, where no push arrives. */
  newsSince: (heard: number | null) => whole("get", "/im/news", { heard }),
  // The fallback beside int is 0, so that a badge has a number to show.
  getUnReadCount: () => get("/message/messageChatSession/unreadCount", { userId: userId() }, read(or(int, () => 0))),
  /** The channel is the other side's name at the message service. */
  messageDel: (channel: string) =>
    del(`/message/messageChatSession/${part(hxName())}`, { channel, type: "chat", delete_roam: true }),
  /** 1 pins a chat, 0 lets it go. */
  messageTop: (chatSessionId: number, topStatus: number) =>
    put(`/message/messageChatSession/${part(chatSessionId)}/${part(topStatus)}`),
  // The three values stand in the path and again in the body, so a change to one place has to be
  // made in the other.
  setChatBlock: (ownerId: string, targetId: string, blockStatus: "block" | "unblock") =>
    put(`/message/messageChatBlock/${part(ownerId)}/${part(targetId)}/${part(blockStatus)}`, {
      ownerId,
      targetId,
      blockStatus,
    }),
  // The own name comes before the peer's in the path. Both are strings, so the compiler doesn't
  // notice when they are swapped.
  readMessageChatDetail: (own: string, peer: string) => put(`/message/messageChatDetail/${part(own)}/${part(peer)}`),
  /** "topStatus", "blockStatus" and "inappropriateStatus", each on at 1. */
  getOptionsStatus: (chatSessionId: number) => get(`/message/optionStatus/${part(chatSessionId)}`, undefined, map),
  /** When phone, WeChat and resume were exchanged. */
  getPrivacyStatus: (chatSessionId: number) =>
    get(`/message/messageChatSession/privacyStatus/${part(chatSessionId)}`, undefined, map),
  // The list lies one level deeper than in most replies here, at "data.data".
  getMessageTabLabelApp: () =>
    get(
      "/message/messageChatSession/getCommunicateTabLabelApp",
      undefined,
      readList(MessageTabLabelModel, { from: "data.data" }),
    ),
  /** The recruiter's own posts. */
  getPositionFilter: () =>
    get("/post/publishPost/getListByUserId", undefined, readList(PostInfoModel, { guard: "required" })),

  getSearchHistroyList: () => get(`/message/messageSearchHistroy/${part(userId())}`, undefined, readList(text)),
  // The role goes as a string here, since this is a query, while getMessageList puts it into a
  // body as it is. The user id is needed in the path and in the query.
  getSearchChatList: (searchContent: string, pageNum: number) =>
    get(
      `/message/messageChatDetail/search/${part(userId())}`,
      {
        userId: userId(),
        dignity: String(dignity()),
        hxUsername: hxName(),
        searchContent,
        pageNum,
        pageSize: PAGE_SIZE,
      },
      read(MessageSearchModel),
    ),
  // Shares its address with getSearchHistroyList and names no single entry, just the user.
  searchChatListDel: () => del(`/message/messageSearchHistroy/${part(userId())}`),

  /** Of one kind, or of all. */
  getSystemMsgList: (pageNum: number, type: number | null) =>
    get(
      `/system/systemMsg/${part(userId())}`,
      { pageNum, sizeNum: 10, type: type ?? "", userId: userId() },
      read(NofitySystemModel),
    ),
  /** These have been on the screen. */
  readSystemMsg: (ids: readonly number[]) => put(`/system/systemMsg/${part(userId())}`, { ids }),
  submitComplaintRecord: (complaint: ComplaintForm) => post("/system/complaintRecord", complaint),
  // The page size is called "sizeNum" here and for system messages, but "pageSize" for the chats.
  getReportRecordList: (pageNum: number) =>
    get(
      `/system/complaintRecord/list/${part(userId())}`,
      { pageNum, sizeNum: 10, userId: userId() },
      read(ReportRecordListModel),
    ),
  getReportRecordInfo: (id: number) =>
    get(`/system/complaintRecord/${part(id)}`, undefined, read(ReportRecordInfoModel)),

  getCollectedToMeList: (pageNum: number) =>
    get("/alternately/collect/getCollectedToMeList", { pageNum, pageSize: 10 }, read(CollectedToMeListModel)),
  // Read with the same model as getCollectedToMeList, so a change to that model touches both
  // lists.
  getLookList: (pageNum: number) =>
    get("/alternately/look/getLookList", { pageNum, pageSize: 10 }, read(CollectedToMeListModel)),
  // The request builds its own body: a field added to it reaches the server only once toJson
  // writes it.
  getTalentChatHistoryList: (request: TalentChatHistoryRequest) =>
    post(
      "/message/messageChatSession/talentList",
      request.toJson(),
      read(TalentChatHistoryListModel, { guard: "required" }),
    ),
};

/**
 * Goes to the server as it stands, so the field names are part of the request. The complainant may
 * be unknown, but the respondent, the resume and the position have to be given.
 */
export interface ComplaintForm {
  complainant: number | null | undefined;
  complainantHx: string | null | undefined;
  respondent: number;
  respondentHx: string;
  typeId: number;
  reasonIds: string | number | null;
  reasonContent: string;
  /** "[a, b]" */
  imgUrls: string;
  resumeId: number;
  positionId: number;
  interviewRecordId?: number;
}

/**
 * What is left out takes the defaults in getMessageList. For postId, null means the same as
 * leaving it out.
 */
export interface MessageListFilter {
  /** "all", "owner", "target", "talking", "unread" or "notInterested". */
  msgType?: string;
  /** "all", "resume" or "interview". */
  talentMark?: string;
  /** Only the chats about one of the recruiter's posts. */
  postId?: number | null;
}

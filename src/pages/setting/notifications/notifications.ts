/*
 * Describes the notification switches of both roles: their rows, how they load and how a change is
 * saved. The logic works on the shared shape and picks a table by role. The keys double as field
 * names in the requests, so they must match what the server uses.
 */
import type { ApiResponse } from "@/net/api_response";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { UserApi, userId } from "@/net/apis/user_api";

type Switches = Record<string, number | null>;

export interface Notification {
  /** The server's name of the switch. */
  key: string;
  /**
   * Absent for rows that stand without a caption of their own.
   */
  caption?: string;
  title: string;
  content: string;
}

interface Notifications {
  title: string;
  rows: Notification[];
  /** Asks before one is switched off. */
  isCareful: boolean;
  load: () => Promise<ApiResponse<object | null>>;
  /** Sends a change; `all` has it too, beside what the server has confirmed. Null for one that the server doesn't keep. */
  save: (change: Switches, all: Switches) => Promise<ApiResponse<unknown>> | null;
}

/** This switch follows the phone's own permission. */
export const OF_PHONE = "newMsgNotify";
/**
 * Shared by both roles, and the one row whose state comes from the permission.
 */
const ofPhone: Notification = {
  key: OF_PHONE,
  title: "新消息通知",
  content: "打开系统消息通知可及时获取重要信息",
};

const jobSeeker: Notifications = {
  title: "通知与提示",
  rows: [
    ofPhone,
    {
      key: "chatNotify",
      caption: "聊天消息推送",
      title: "接收聊天通知",
      content: "关闭后将不再向你推送聊天消息通知",
    },
    {
      key: "recommendPosition",
      caption: "职位推荐",
      title: "向我推荐职位",
      content: "关闭后将不再向你推送相关职位通知",
    },
  ],
  isCareful: true,
  load: UserApi.getSettingNotification,
  // The job seeker's request takes the changed switch alone. A change of the phone's switch gives
  // null, so it stays on the phone.
  save: (change) => (OF_PHONE in change ? null : UserApi.setNotificationAndReminder(change)),
};

const recruiter: Notifications = {
  title: "通知与提醒",
  rows: [
    ofPhone,
    {
      key: "chatNotify",
      caption: "聊天消息推送",
      title: "接收聊天消息通知",
      content: "关闭后将不再向你推送聊天消息通知",
    },
    {
      key: "recommendTalent",
      caption: "人才推送",
      title: "向我推荐人才",
      content: "关闭后将不再向你推送相关人才通知",
    },
    {
      key: "seenMyTalent",
      title: "看过我的人才",
      content: "关闭后将不再向您展示“哪些人才浏览过您的信息”的通知",
    },
  ],
  isCareful: false,
  load: () => RecruiterApi.getNotificationAndReminder(userId() ?? 0),
  // This request takes the full set, so the change is ignored and all is sent, with 0 for a value
  // that is missing. The phone's switch goes along too, unlike for the job seeker.
  save: (_, { newMsgNotify, chatNotify, recommendTalent, seenMyTalent }) =>
    RecruiterApi.updateNotificationAndReminder({
      userId: userId() ?? 0,
      newMsgNotify: newMsgNotify ?? 0,
      chatNotify: chatNotify ?? 0,
      recommendTalent: recommendTalent ?? 0,
      seenMyTalent: seenMyTalent ?? 0,
    }),
};

/**
 * The names of the two keys are those that ofRole expects.
 */
export const notifications = { jobSeeker, recruiter };

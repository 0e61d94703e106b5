/*
 * Reads and changes a recruiter's settings: the switches for notices, the privacy towards talents,
 * and the picture, name and post. The calls under SETTINGS name the user by id, while the others
 * send no id.
 */
import { int } from "@/core/record";
import { NotificationAndReminderModel } from "@/model/recruiter_setting_model";
import { part } from "../http_utils";
import { get, map, orZero, post, put, read } from "../operation";

const SETTINGS = "/user/recruiterPersonalSettings";

export const RecruiterApi = {
  getNotificationAndReminder: (userId: number) =>
    get(
      `${SETTINGS}/notificationAndReminder/${part(userId)}`,
      undefined,
      read(NotificationAndReminderModel, { guard: "if present" }),
    ),
  updateNotificationAndReminder: (switches: {
    chatNotify: number;
    newMsgNotify: number;
    recommendTalent: number;
    seenMyTalent: number;
    userId: number;
  }) => {
    // Picked out one by one, so that further properties of the passed object don't go along.
    const { userId, newMsgNotify, chatNotify, recommendTalent, seenMyTalent } = switches;
    return post(`${SETTINGS}/notificationAndReminder`, {
      userId,
      newMsgNotify,
      chatNotify,
      recommendTalent,
      seenMyTalent,
    });
  },

  /** 0 while talents see the recruiter's activity. It is read and written under different names. */
  getPrivacyProtectionTalent: (userId: number) =>
    get(`${SETTINGS}/privacyProtectionTalent/${part(userId)}`, undefined, read(int, { guard: "if present" })),
  // The status travels in the query and there is no body: 0 for user 7 puts to
  // "privacyProtectionBoss/7?status=0".
  setPrivacyProtectionTalent: (status: number, userId: number) =>
    put(`${SETTINGS}/privacyProtectionBoss/${part(userId)}?status=${part(status)}`),

  updateAvatar: (avatar: string) => put("/user/set/changeAvatar", { avatar }),
  // The undefined holds the place of the reader, so that orZero arrives as the fourth argument.
  updateOutName: (outName: string) => put("/company/colleague/updetails", { outName }, undefined, orZero),
  updateOutPost: (outPost: string) => put("/user/set/changePost", { first: false, outPost }, undefined, orZero),
  changeInnerPostCount: () => get("/user/set/changeInnerPostCount", undefined, map),
};

import { dignityOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { int, text } from "@/core/record";
import { MyPageInfoModel } from "@/model/my_page_info_model";
import type { UserInfo } from "@/model/user_info";
import { part } from "../http_utils";
import { get, map, orZero, post, put, read, whole } from "../operation";

const SETTINGS = "/user/jobSeekerPersonalSettings";

/** What job seekers say of themselves; what isn't given stays. */
export type PersonalDetails = Partial<
  Pick<UserInfo, "avatar" | "birthday" | "email" | "sex" | "startWorkDate"> & Pick<MyPageInfoModel, "jobWantedStatus">
>;
export type HiddenFromBoss =
  "hideActivityFromBoss" | "hideJobPreferencesFormBoss" | "hideResumeFromBoss" | "homepageHideResume";
/** Each 1 when on. What isn't given stays. */
type Switches<Name extends string> = { [N in Name]?: number | null };

/** The signed-in user, as far as known. */
export const userId = () => StorageManager.getUserInfoStorage()?.userId ?? null;

export const UserApi = {
  /** These two hand over the whole reply. What went wrong is shown by the caller, who does so for every failure. */
  userInfo: () =>
    whole<"get", "/user/info", object, { data: Record<"dignity" | "info" | "step", unknown> }>("get", "/user/info"),
  logoff: (code: string) => whole("get", "/user/set/logoff/", { code }),

  /** Brings the token of the user's other identity. */
  switchIdentity: () => get("/user/set/switchIdentity", undefined, read(text, { guard: "if present" })),
  getAppConfigId: () => get("/platform/config/app/config", undefined, map),
  getMyPageInfo: () =>
    get(
      "/message/messageChatSession/myPageInfo",
      { currentDignity: dignityOf(StorageManager.getChooseRole()), userId: userId() },
      read(MyPageInfoModel),
    ),

  updateJobDetails: (details: PersonalDetails) => post("/user/userJobDetails/update", details),
  updateNickName: (first: boolean, nickName: string) =>
    post("/user/userJobDetails/updateNick", { first, nickName }, undefined, orZero),
  getChangeNameLeaveTimes: () => get("/user/userJobDetails/changeNickCount", undefined, map),
  updateWx: (first: boolean, wxNo: string) => put("/user/set/changeWxNo", { first, wxNo }, undefined, orZero),
  getChangeWxLeaveTimes: () => get("/user/set/changeWxCount", undefined, map),
  changePhone: (phone: string, smscode: string) => put("/user/set/changePhone", { phone, smscode }),
  getChangePhoneLeave: () => get("/user/set/changePhoneCount", undefined, map),
  unBindingWx: (smscode: string) => put("/user/set/removeWx", { smscode }),

  getGreeting: () => get(`${SETTINGS}/greeting/${part(userId())}`, undefined, map),
  updateGreeting: (greetingsId: number | null, useGreetings: number | null) =>
    post(`${SETTINGS}/greeting/${part(userId())}`, { greetingsId, useGreetings, userId: userId() }, map),
  getSettingNotification: () => get(`${SETTINGS}/notificationAndReminder/${part(userId())}`, undefined, map),
  setNotificationAndReminder: (switches: Switches<"chatNotify" | "recommendPosition">) =>
    post(`${SETTINGS}/notificationAndReminder`, { ...switches, userId: userId() }, map),
  getBossWatchAuth: () => get(`${SETTINGS}/privacyProtectionBoss/${part(userId())}`, undefined, map),
  updateBossWatchAuth: (switches: Switches<HiddenFromBoss>) =>
    post(`${SETTINGS}/privacyProtectionBoss/${part(userId())}`, { ...switches, userId: userId() }),

  /** 1 while the resume is hidden. */
  getHideResumeToBoss: () => post(`${SETTINGS}/getHideResumeToBoss`, undefined, read(int, { guard: "if present" })),
  /** Shows the resume again. */
  setHideResumeToBoss: () => post(`${SETTINGS}/setHideResumeToBoss`, { status: 0 }),

  saveUserAddress: (address: {
    city: string;
    details: string;
    district: string;
    lat: number;
    lon: number;
    province: string;
  }) => {
    const { city, district, lat, lon, province, details } = address;
    return post(
      "/user/jobUserAddress/save",
      { id: null, city, district, lat, lon, province, street: null, details },
      map,
    );
  },
  getUserAddressDistance: (lat: number, lon: number) => get("/user/jobUserAddress/distance", { lon, lat }, map),

  getResumeSocre: () => get("/resume/resumeNotes/resumeSocre", undefined, map),
};

import { MyPageInfoModel } from "@/model/my_page_info_model";
import { UserInfo } from "@/model/user_info";
import { preferences } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { RoleType } from "./role_type";

/** A stored record; one that this version of the app can't read counts as none. */
function restore<T>(text: string | null, read: (json: unknown) => T): T | null {
  try {
    return text ? read(JSON.parse(text)) : null;
  } catch {
    return null;
  }
}

/** The persistent keys of the login state and of a few preferences. Writes take effect at once. */
export const StorageManager = {
  getToken: () => protectedStorage.get("tokenKey"),
  saveToken: (token: string) => protectedStorage.set("tokenKey", token),
  clearToken() {
    protectedStorage.remove("tokenKey");
    preferences.remove("unReadMessageCountKey");
  },

  getChooseRole(): RoleType {
    const stored = preferences.get<string>("roleKey");
    return stored === RoleType.Recruitment || stored === RoleType.Jobhunter ? stored : RoleType.UnKnown;
  },
  saveChooseRole: (role: RoleType) => preferences.set("roleKey", role),

  getUserInfoStorage: () => restore(protectedStorage.get("userInfoKey"), (json) => UserInfo.fromJson(json)),
  saveUserInfo: (user: UserInfo) => protectedStorage.set("userInfoKey", JSON.stringify(user)),
  clearUserInfoStorage: () => protectedStorage.remove("userInfoKey"),

  getUserSettingStep: () => preferences.get<number>("userSettingKey") ?? 0,
  saveUserSettingStep: (step: number) => preferences.set("userSettingKey", step),
  clearUserSettingStep: () => preferences.remove("userSettingKey"),

  getInviteJoinCompanyId: () => preferences.get<string>("inviteJoinCompanyKey") ?? "",
  saveInviteJoinCompanyId: (id: string) => preferences.set("inviteJoinCompanyKey", id),
  clearInviteJoinCompanyId: () => preferences.remove("inviteJoinCompanyKey"),

  getHideResumeStorage: () => preferences.get<boolean>("ResumeHideStatusKey") ?? false,
  saveHideResumeStorage: (isHidden: boolean) => preferences.set("ResumeHideStatusKey", isHidden),
  clearHideResumeStorage: () => preferences.remove("ResumeHideStatusKey"),

  getMyPageInfoStorage: () =>
    restore(preferences.get<string>("myPageInfoKey"), (json) => MyPageInfoModel.fromJson(json)),
  saveMyPageInfoStorage: (info: MyPageInfoModel) => preferences.set("myPageInfoKey", JSON.stringify(info)),
  clearMyPageInfoStorage: () => preferences.remove("myPageInfoKey"),

  isFirstLogin: () => preferences.get<boolean>("isFirstLoginKey") ?? true,
  saveIsFirstLogin: (isFirst: boolean) => preferences.set("isFirstLoginKey", isFirst),

  getUserSearchHistory: () => preferences.get<string>("userHistorySearchKey") ?? "",
  saveUserSearchHistory: (keywords: string) => preferences.set("userHistorySearchKey", keywords),
  clearUserSearchHistory: () => preferences.remove("userHistorySearchKey"),

  isShowNoticeViolation: () => preferences.get<boolean>("isShowNoticeViolation") ?? false,
  setShowNoticeViolation: (isShown: boolean) => preferences.set("isShowNoticeViolation", isShown),

  putUnReadCount: (count: number) => preferences.set("unReadMessageCountKey", count),
};

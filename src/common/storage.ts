import { bool, int, type Kind, nested, text } from "@/core/record";
import { AreaInfoModel } from "@/model/area_model";
import { MyPageInfoModel } from "@/model/my_page_info_model";
import { SentCode } from "@/model/sent_code";
import { UserInfo } from "@/model/user_info";
import { preferences, restore } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { RoleType } from "./role_type";

/** What is stored as its JSON text. */
const asText = <T>(kind: Kind<T>): Kind<T> => ({
  read: (json) => kind.read(JSON.parse(json as string)),
  write: (value) => JSON.stringify(kind.write(value)),
});
const user = nested(() => UserInfo);
const sentCode = nested(() => SentCode);
const leftLogins = { read: (json: unknown) => json as string[] };
const pageInfo = asText(nested(() => MyPageInfoModel));
const drafts = asText({ read: (json) => json as Record<string, string>, write: (texts) => texts });
/** One place for each level, from the city down: all of them or none. */
const areas = {
  read: (texts: unknown) => (texts as string[]).map((text) => AreaInfoModel.fromJson(JSON.parse(text))),
};

/** Another login, or a road that leads elsewhere, begins without a look at it. */
const forgetHome = () => protectedStorage.remove("sightKey");

/** The persistent keys of the login state and of a few preferences. Writes take effect at once. */
export const StorageManager = {
  getToken: () => protectedStorage.get("tokenKey"),
  saveToken(token: string) {
    forgetHome();
    protectedStorage.set("tokenKey", token);
    preferences.remove("whySignedOutKey");
  },
  clearToken() {
    forgetHome();
    protectedStorage.remove("tokenKey");
    preferences.remove("unReadMessageCountKey");
    preferences.remove("firstQuestionsKey");
  },

  /** Why somebody was signed out, until they sign in again. */
  getWhySignedOut: () => preferences.get("whySignedOutKey", text),
  saveWhySignedOut: (why: string) => preferences.set("whySignedOutKey", why),

  /** Logins that were left on this phone, and that the server has yet to end. */
  getLeftLogins: (): string[] => restore(protectedStorage.get("leftLoginsKey"), leftLogins) ?? [],
  saveLeftLogins(tokens: string[]) {
    if (tokens.length > 0) protectedStorage.set("leftLoginsKey", JSON.stringify(tokens));
    else protectedStorage.remove("leftLoginsKey");
  },

  getChooseRole(): RoleType {
    const stored = preferences.get("roleKey", text);
    return stored === RoleType.Recruitment || stored === RoleType.Jobhunter ? stored : RoleType.UnKnown;
  },
  saveChooseRole: (role: RoleType) => preferences.set("roleKey", role),

  getUserInfoStorage: () => restore(protectedStorage.get("userInfoKey"), user),
  saveUserInfo: (user: UserInfo) => protectedStorage.set("userInfoKey", JSON.stringify(user)),
  clearUserInfoStorage: () => protectedStorage.remove("userInfoKey"),

  getSentCode: () => restore(protectedStorage.get("sentCodeKey"), sentCode),
  saveSentCode: (sent: SentCode) => protectedStorage.set("sentCodeKey", JSON.stringify(sent)),
  clearSentCode: () => protectedStorage.remove("sentCodeKey"),

  getUserSettingStep: () => preferences.get("userSettingKey", int) ?? 0,
  saveUserSettingStep(step: number) {
    if (step !== 0) forgetHome();
    preferences.set("userSettingKey", step);
  },
  clearUserSettingStep: () => preferences.remove("userSettingKey"),

  getInviteJoinCompanyId: () => preferences.get("inviteJoinCompanyKey", text) ?? "",
  saveInviteJoinCompanyId: (id: string) => preferences.set("inviteJoinCompanyKey", id),
  clearInviteJoinCompanyId: () => preferences.remove("inviteJoinCompanyKey"),

  getHideResumeStorage: () => preferences.get("ResumeHideStatusKey", bool) ?? false,
  saveHideResumeStorage: (isHidden: boolean) => preferences.set("ResumeHideStatusKey", isHidden),
  clearHideResumeStorage: () => preferences.remove("ResumeHideStatusKey"),

  getMyPageInfoStorage: () => preferences.get("myPageInfoKey", pageInfo),
  saveMyPageInfoStorage: (info: MyPageInfoModel) => preferences.set("myPageInfoKey", pageInfo.write(info) as string),
  clearMyPageInfoStorage: () => preferences.remove("myPageInfoKey"),

  /** `of` is a user who was signed in here before. */
  getHomeSelectArea: (of = "") => preferences.get(`HomeSelectAddressKey${of}`, areas),
  saveHomeSelectArea: (chosen: AreaInfoModel[], of = "") =>
    preferences.set(
      `HomeSelectAddressKey${of}`,
      chosen.map((area) => JSON.stringify(area)),
    ),

  isFirstLogin: () => preferences.get("isFirstLoginKey", bool) ?? true,
  saveIsFirstLogin: (isFirst: boolean) => preferences.set("isFirstLoginKey", isFirst),

  getUserSearchHistory: () => preferences.get("userHistorySearchKey", text) ?? "",
  saveUserSearchHistory: (keywords: string) => preferences.set("userHistorySearchKey", keywords),
  clearUserSearchHistory: () => preferences.remove("userHistorySearchKey"),
  /** It outlives the login; only whoever else signs in on this phone finds none. Each has their own home area. */
  keepSearchFor(userId: string) {
    const owner = preferences.get("searchHistoryOwnerKey", text);
    if (owner !== null && owner !== userId) {
      StorageManager.clearUserSearchHistory();
      StorageManager.saveHomeSelectArea(StorageManager.getHomeSelectArea() ?? [], owner);
      StorageManager.saveHomeSelectArea(StorageManager.getHomeSelectArea(userId) ?? []);
    }
    preferences.set("searchHistoryOwnerKey", userId);
  },

  getDrafts: () => preferences.get("chatDraftsKey", drafts) ?? {},
  saveDrafts: (texts: Record<string, string>) => preferences.set("chatDraftsKey", JSON.stringify(texts)),

  isShowNoticeViolation: () => preferences.get("isShowNoticeViolation", bool) ?? false,
  setShowNoticeViolation: (isShown: boolean) => preferences.set("isShowNoticeViolation", isShown),

  wereNoticesOffered: () => preferences.get("noticesOfferedKey", bool) ?? false,
  /** There was a reason, but no moment yet. */
  areNoticesDue: () => preferences.get("noticesOfferedKey", bool) === false,
  saveNoticesOffered: (wereOffered: boolean) => preferences.set("noticesOfferedKey", wereOffered),

  putUnReadCount: (count: number) => preferences.set("unReadMessageCountKey", count),
};

import { makeAutoObservable, observableRef } from "mobx";
import { LoginNextStepUtils } from "@/actions/login_next_step_utils";
import { RoleType, roleOf } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { Latest } from "@/core/latest";
import { find, navigator } from "@/core/navigator";
import { forgetAnswers } from "@/core/prefetch";
import { anyText } from "@/core/record";
import { Task, taskFeedback } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { AMapLocationModel } from "@/model/amap_location_model";
import { AreaInfoModel } from "@/model/area_model";
import type { MyPageInfoModel } from "@/model/my_page_info_model";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import { UserAddressModel } from "@/model/user_address_model";
import { UserInfo } from "@/model/user_info";
import { UserApi } from "@/net/apis/user_api";
import type { Body } from "@/net/http_utils";
import { map } from "@/net/operation";
import { canBindWechat } from "@/platform/wechat/wechat";
import { RecruiterStep } from "@/shared/recruiter_step";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { cancelAccount } from "./cancel_account";
import { drafts } from "./drafts";
import { endLogin } from "./left_logins";
import { MessageManager } from "./message_manager";
import { ownAnswer } from "./own_answer";
import { ResumeController } from "./resume_controller";
import { switchIdentity } from "./switch_identity";

/**
 * The session: who is signed in, in which role, and what the app knows about them. Whatever is in `stored` is also written to
 * the phone as it is set, and is there again after a restart.
 */
export class ProfileController {
  private stored = {
    token: StorageManager.getToken() || null,
    roleType: StorageManager.getChooseRole(),
    userInfo: StorageManager.getUserInfoStorage(),
    userSettingStep: StorageManager.getUserSettingStep() as number | null,
    inviteJoinCompanyId: StorageManager.getInviteJoinCompanyId() as string | null,
    hideResume: StorageManager.getHideResumeStorage(),
    myPageInfo: StorageManager.getMyPageInfoStorage(),
    homeSelectArea: StorageManager.getHomeSelectArea(),
  };
  private readonly pageInfos = new Latest();
  /** Where the phone was last. */
  location: AMapLocationModel | null = null;
  userAddress = new UserAddressModel();
  /** The account was cancelled, but the answer got lost: when the login then expires, the account is gone. */
  mayBeCancelled = false;

  constructor() {
    makeAutoObservable(this, { location: observableRef }, { autoBind: true });
    if (!this.token) StorageManager.clearToken();
    if (this.userInfo) this.userInfo = this.userInfo; // sets the role, too
  }

  get isLogin(): boolean {
    return this.token !== null;
  }

  /** The login. The one that it takes the place of is over, on the server too. */
  get token() {
    return this.stored.token;
  }
  set token(token: string | null) {
    const left = this.token;
    forgetAnswers();
    this.stored.token = token || null;
    if (token) StorageManager.saveToken(token);
    else StorageManager.clearToken();
    if (!left || left === token) return;
    void endLogin(left);
    void import("./phone_news").then(({ endNews }) => endNews()).catch(() => {});
  }

  get roleType() {
    return this.stored.roleType;
  }
  set roleType(role: RoleType) {
    this.stored.roleType = role;
    StorageManager.saveChooseRole(role);
  }

  /** Another window may have chosen the role to sign in with. */
  followRole() {
    if (!this.isLogin) this.stored.roleType = StorageManager.getChooseRole();
  }

  get userInfo() {
    return this.stored.userInfo;
  }
  set userInfo(user: UserInfo | null) {
    this.stored.userInfo = user;
    if (user) {
      this.roleType = roleOf(user.dignity);
      StorageManager.saveUserInfo(user);
    } else StorageManager.clearUserInfoStorage();
  }

  /** The onboarding step at which the user goes on. */
  get userSettingStep() {
    return this.stored.userSettingStep;
  }
  set userSettingStep(step: number | null) {
    this.stored.userSettingStep = step;
    if (step === null) StorageManager.clearUserSettingStep();
    else StorageManager.saveUserSettingStep(step);
  }

  /** The company that invited this recruiter. */
  get inviteJoinCompanyId() {
    return this.stored.inviteJoinCompanyId;
  }
  set inviteJoinCompanyId(id: string | null) {
    this.stored.inviteJoinCompanyId = id;
    if (id === null) StorageManager.clearInviteJoinCompanyId();
    else StorageManager.saveInviteJoinCompanyId(id);
  }

  get hideResume() {
    return this.stored.hideResume;
  }
  set hideResume(isHidden: boolean) {
    this.stored.hideResume = isHidden;
    StorageManager.saveHideResumeStorage(isHidden);
  }

  get myPageInfo() {
    return this.stored.myPageInfo;
  }
  set myPageInfo(info: MyPageInfoModel | null) {
    this.stored.myPageInfo = info;
    if (info) StorageManager.saveMyPageInfoStorage(info);
    else StorageManager.clearMyPageInfoStorage();
  }

  /** Where the job seeker looks for work: city, district, and perhaps town and village. Always in the service area. */
  get homeSelectArea(): AreaInfoModel[] {
    const { defaultCity, defaultDistrict } = EnvConfig.current;
    const areas = this.stored.homeSelectArea ?? [];
    const isServed = areas.some(({ id, name }) => id === defaultDistrict.id && name === defaultDistrict.name);
    return isServed ? areas : [new AreaInfoModel(defaultCity), new AreaInfoModel(defaultDistrict)];
  }
  set homeSelectArea(areas: AreaInfoModel[]) {
    this.stored.homeSelectArea = areas;
    StorageManager.saveHomeSelectArea(areas);
  }

  /** Signs out. Role, home area and search history stay. The sign-in page begins with `phone`. */
  loginOut(phone = "") {
    void MessageManager.loginOutHX();
    this.token = null;
    this.forgetUser();
    void navigator.reset("/login", phone);
  }

  private forgetUser() {
    this.userInfo = null;
    this.myPageInfo = null;
    this.userSettingStep = null;
    find(ResumeController).forget();
    this.userAddress = new UserAddressModel();
    this.stored.hideResume = false;
    this.mayBeCancelled = false;
    StorageManager.clearHideResumeStorage();
    StorageManager.clearSentCode();
  }

  /**
   * Reloads the user record. True when it came; a failure is shown and changes nothing.
   * - `isToNextPage` opens the page of the onboarding step
   * - `isRestored`, after a restart: when the server refuses, the app goes on at the stored step
   * - `content` is what the next page shows at once, and is waited for
   */
  async getUserInfo(
    how: { isToNextPage?: boolean; isRestored?: boolean; content?: () => Promise<unknown> } = {},
  ): Promise<boolean> {
    const { token, userInfo } = this;
    try {
      const body = await UserApi.userInfo();
      if (body.code === 200) await how.content?.();
      if (token !== this.token) return false; // signed out meanwhile
      if (body.code === 200) {
        this.mayBeCancelled = false;
        if (userInfo !== this.userInfo) return this.getUserInfo(how); // changed meanwhile: the answer may be older
        this.takeUser(map(body).value as Body, how.isToNextPage);
        return true;
      }
      VelmoraToast.failed(anyText.read(body.msg));
      const step = how.isRestored && body.code !== 500 ? this.userSettingStep : null;
      if (step !== null) this.toNextPage(step);
    } catch (error) {
      if (token === this.token) taskFeedback.failed(error);
    }
    return false;
  }

  private takeUser({ dignity, info, step }: Body, isToNextPage = false) {
    const user = typeof info === "object" && info !== null ? UserInfo.fromJson(info) : null;
    const before = this.userSettingStep;
    if (user && user.userId === null && this.userInfo?.userId) throw new TypeError("The user record has no id");
    if (isToNextPage) {
      void MessageManager.loginOutHX();
      this.forgetUser();
    }
    this.roleType = roleOf(dignity);
    if (user) {
      this.userInfo = user;
      StorageManager.keepSearchFor(`${user.userId}`);
      this.stored.homeSelectArea = StorageManager.getHomeSelectArea();
      drafts.keepFor(user.userId);
    } else if (info !== null && info !== undefined) {
      this.inviteJoinCompanyId = String(info);
      this.roleType = RoleType.Recruitment;
    }
    if (typeof step !== "number") return;
    // Who begins anew has a title from the company that has let them go. They read it once a sign-in: then the phone knows the step.
    if (user?.outPost && step === RecruiterStep.begin && step !== before)
      VelmoraToast.show("您已离开企业，可重新加入或创建企业");
    if (isToNextPage) this.toNextPage(step);
    else this.userSettingStep = step;
  }

  /** Opens the page of an onboarding step. */
  toNextPage(step: number) {
    this.userSettingStep = step;
    LoginNextStepUtils.toNextPage(step, this.roleType);
  }

  /** Begins a login with the token that the server has given. */
  async signIn(token: unknown): Promise<void> {
    if (typeof token !== "string" || token === "") return VelmoraToast.show("登录失败，请稍后再试");
    this.forgetUser(); // after a start without network an earlier login may still be there
    this.token = token;
    await this.loadNewLogin();
  }

  /** Loads the user of a new login. When that fails they can try again, without another code. */
  async loadNewLogin() {
    const { token } = this;
    while (token === this.token && !(await VelmoraLoading.during(this.getUserInfo({ isToNextPage: true })))) {
      if (token !== this.token) return;
      const content = "您已登录，但未能加载您的信息";
      const isAgain = await VelmoraDialog.showAlert({ content, okText: "重新加载", cancelText: "重新登录" });
      if (isAgain === false) return this.loginOut();
    }
  }

  readonly loginOff = new Task((_, code: string) => cancelAccount(this, code)).run;
  readonly switchIdentity = new Task(() => switchIdentity(this)).run;

  async getMyPageInfo() {
    if (!this.isLogin) return;
    const info = await ownAnswer(() => this.pageInfos.of(UserApi.getMyPageInfo));
    if (info) this.myPageInfo = info;
  }

  async getHideResumeStatus() {
    if (!this.isLogin) return;
    const status = await ownAnswer(UserApi.getHideResumeToBoss, () => this.hideResume);
    if (status !== null) this.hideResume = status === 1;
  }

  /** Whether red envelopes wait until the user has bound their WeChat. */
  get needsWechat(): boolean {
    return canBindWechat && !this.userInfo?.unionId;
  }

  private changeUser(changes: Partial<UserInfo>) {
    if (this.userInfo) this.userInfo = this.userInfo.with(changes);
  }
  private changeBoth(changes: Partial<UserInfo> & Partial<ResumeNoteModel>) {
    this.changeUser(changes);
    find(ResumeController).change(changes);
  }

  updateAvatar = (avatar: string) => this.changeBoth({ avatar });
  updateSex = (sex: number) => this.changeBoth({ sex });
  updateBirthday = (birthday: string) => this.changeBoth({ birthday });
  updateStartWorkData = (startWorkDate: string) => this.changeBoth({ startWorkDate });
  updateName = (nickName: string) => this.changeBoth({ nickName });
  updateEmail = (email: string) => this.changeUser({ email });
  updatePhone = (phone: string) => this.changeUser({ phone });
  updateWechat = (wechat: string) => this.changeUser({ wechat });
  updateOutName = (outName: string) => this.changeUser({ outName });
  updateOutPost = (outPost: string) => this.changeUser({ outPost });
  unBindingWechat = () => this.changeUser({ unionId: null });
}

import { makeAutoObservable, observableRef } from "mobx";
import { LoginNextStepUtils } from "@/actions/login_next_step_utils";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { Latest } from "@/core/latest";
import { find, navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import { forgetAnswers } from "@/core/prefetch";
import { anyText } from "@/core/record";
import { Task, taskSigns } from "@/core/task";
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
import { HttpError } from "@/platform/network/transport";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { drafts } from "./drafts";
import { MessageManager } from "./message_manager";
import { ownAnswer } from "./own_answer";
import { ResumeController } from "./resume_controller";

const other = (role: RoleType) => (role === RoleType.Recruitment ? RoleType.Jobhunter : RoleType.Recruitment);
/** In the words of the server that has no such identity; it gives the same code to whatever else fails. */
const NO_IDENTITY = "身份不存在";
const roleName = (role: RoleType) => (role === RoleType.Recruitment ? "招聘者" : "求职者");
/** A change of identity takes long enough to be seen. */
const noticeable = () => pause(1000);
const ifLost = (error: unknown) => {
  if (error instanceof HttpError) return null;
  throw error;
};

/** The login state of the running app; what must outlive it is stored as it is set. */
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
  /** The last fix of the location service. */
  location: AMapLocationModel | null = null;
  userAddress = new UserAddressModel();
  /** The answer to a cancellation got lost: a login that the server no longer knows has gone with its account. */
  mayBeCancelled = false;

  constructor() {
    makeAutoObservable(this, { location: observableRef }, { autoBind: true });
    if (!this.token) StorageManager.clearToken();
    if (this.userInfo) this.userInfo = this.userInfo; // the role follows the stored record
  }

  get isLogin(): boolean {
    return this.token !== null;
  }

  get token() {
    return this.stored.token;
  }
  /** An empty token is no login. */
  set token(token: string | null) {
    forgetAnswers();
    this.stored.token = token || null;
    if (token) StorageManager.saveToken(token);
    else StorageManager.clearToken();
  }

  get roleType() {
    return this.stored.roleType;
  }
  set roleType(role: RoleType) {
    this.stored.roleType = role;
    StorageManager.saveChooseRole(role);
  }

  get userInfo() {
    return this.stored.userInfo;
  }
  set userInfo(user: UserInfo | null) {
    this.stored.userInfo = user;
    if (user) {
      this.roleType = user.dignity === 1 ? RoleType.Jobhunter : RoleType.Recruitment;
      StorageManager.saveUserInfo(user);
    } else StorageManager.clearUserInfoStorage();
  }

  /** The login step: where this user's road into the app goes on. */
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

  /** The job seeker's home area: city, district, and as far as chosen town and village; always in the service area. */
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

  /** Signs out; the role and the home area stay, and the search history for the same user. A phone number can go along. */
  loginOut(phone = "") {
    void MessageManager.loginOutHX();
    this.token = null;
    this.forgetUser();
    navigator.reset("/login", phone);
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
   * Reloads the user record and, when asked, opens the page of the login step. True when it came. A failure is shown and
   * leaves everything as it was; only a restored login then goes on by the step it was left at. A page that is to open
   * with something in it waits for `content` once the record is there.
   */
  async getUserInfo(
    how: { isToNextPage?: boolean; isRestored?: boolean; content?: () => Promise<unknown> } = {},
  ): Promise<boolean> {
    const { token, userInfo } = this;
    try {
      const body = await UserApi.userInfo();
      if (body.code === 200) await how.content?.();
      if (token !== this.token) return false; // the login that asked has ended
      if (body.code === 200) {
        this.mayBeCancelled = false;
        if (userInfo !== this.userInfo) return this.getUserInfo(how); // the answer may be older than what was saved
        this.takeUser(map(body).value as Body, how.isToNextPage);
        return true;
      }
      VelmoraToast.failed(anyText.read(body.msg));
      const step = how.isRestored && body.code !== 500 ? this.userSettingStep : null;
      if (step !== null) this.toNextPage(step);
    } catch (error) {
      if (token === this.token) taskSigns.failed(error);
    }
    return false;
  }

  private takeUser({ dignity, info, step }: Body, isToNextPage = false) {
    const user = typeof info === "object" && info !== null ? UserInfo.fromJson(info) : null;
    if (user && user.userId === null && this.userInfo?.userId) throw new TypeError("The user record has no id");
    if (isToNextPage) {
      void MessageManager.loginOutHX();
      this.forgetUser();
    }
    this.roleType = dignity === 1 ? RoleType.Jobhunter : RoleType.Recruitment;
    if (user) {
      this.userInfo = user;
      StorageManager.keepSearchHistoryFor(`${user.userId}`);
      drafts.keepFor(user.userId);
    } else if (info !== null && info !== undefined) {
      this.inviteJoinCompanyId = String(info);
      this.roleType = RoleType.Recruitment;
    }
    if (typeof step !== "number") return;
    if (isToNextPage) this.toNextPage(step);
    else this.userSettingStep = step;
  }

  /** Keeps the login step and opens its page. */
  toNextPage(step: number) {
    this.userSettingStep = step;
    LoginNextStepUtils.toNextPage(step, this.roleType);
  }

  /** Takes the token of a sign-in and goes on by the login step. A reply without a token is a failure. */
  async signIn(token: unknown): Promise<void> {
    if (typeof token !== "string" || token === "") return VelmoraToast.show("登录失败，请稍后再试");
    this.forgetUser(); // offline, the app opens the sign-in page with an earlier login still in place
    this.token = token;
    await this.goOn();
  }

  /** Loads the user of a login that has just begun. It stands also when nobody comes: another try needs no new code. */
  private async goOn() {
    const { token } = this;
    while (token === this.token && !(await VelmoraLoading.during(this.getUserInfo({ isToNextPage: true })))) {
      if (token !== this.token) return;
      const content = "您已登录，但未能加载您的信息";
      const isAgain = await VelmoraDialog.showAlert({ content, okText: "重新加载", cancelText: "重新登录" });
      if (isAgain === false) return this.loginOut();
    }
  }

  /** Cancels the account with the code that was sent to its phone. */
  readonly loginOff = new Task(async (_, code: string) => {
    const { token } = this;
    const ask = async () => {
      const body = await VelmoraLoading.during(UserApi.logoff(code)).catch(ifLost);
      this.mayBeCancelled = !body;
      return body;
    };
    const question = { content: "网络连接中断，还不知道账号是否已经注销", okText: "重试", cancelText: "取消" };
    let body = await ask();
    while (!body && token === this.token && (await VelmoraDialog.showAlert(question))) body = await ask();
    if (token !== this.token) return;
    if (!body) return void (await this.getUserInfo()); // whoever is still known has their account
    if (body.code !== 200) return VelmoraToast.failed(anyText.read(body.msg));
    this.loginOut();
    VelmoraToast.show("注销成功");
  }).run;

  /** Asks, then goes over to this user's other identity. Who has yet to sign in will do so with the other role. */
  readonly switchIdentity = new Task(async () => {
    const from = this.roleType;
    const content = `当前您是${roleName(from)}, 您确定要切换为${roleName(other(from))}吗?`;
    if (!(await VelmoraDialog.showNormalAlert({ content }))) return;

    const { token } = this;
    if (token === null) {
      this.roleType = other(from);
      return;
    }
    const reply = await VelmoraLoading.during(noticeable().then(UserApi.switchIdentity));
    if (token !== this.token) return;
    if (reply.responseData) await this.enter(reply.responseData);
    else if (reply.code === 500 && reply.msg?.includes(NO_IDENTITY)) await this.offerIdentity(other(from));
    else VelmoraToast.show(reply.msg || "切换失败，请稍后再试");
  }).run;

  /** A switch that cannot be completed is undone. */
  private async enter(token: string) {
    this.token = token;
    if ((await VelmoraLoading.during(this.getUserInfo({ isToNextPage: true }))) || token !== this.token) return;
    const back = await VelmoraLoading.during(UserApi.switchIdentity().catch(() => null));
    if (token !== this.token) return;
    if (back?.responseData) this.token = back.responseData;
    else await this.goOn();
  }

  /** The other identity is created by signing in with its role. */
  private async offerIdentity(role: RoleType) {
    const title = `${roleName(role)}身份不存在,请前往创建`;
    const content = "将退出当前登录，用您的手机号重新登录即可创建";
    if (!(await VelmoraDialog.showAlert({ title, content, okText: "确定", cancelText: "取消" }))) return;
    this.loginOut(this.userInfo?.phone ?? "");
    this.roleType = role;
  }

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

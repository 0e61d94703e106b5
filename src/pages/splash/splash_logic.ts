import { makeAutoObservable } from "mobx";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { AMapService } from "@/controller/amap_service";
import { AppController } from "@/controller/app_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { ProfileController } from "@/controller/profile_controller";
import { Latest } from "@/core/latest";
import type { Layer, Logic } from "@/core/layer";
import { find, navigator, put, withTimeout } from "@/core/navigator";
import { pause } from "@/core/pause";
import { prefetch } from "@/core/prefetch";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { ResumeApi } from "@/net/apis/resume_api";
import { UserApi } from "@/net/apis/user_api";
import { device } from "@/platform/device/device";
import { homeSnapshot } from "@/platform/device/home_snapshot";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { showConsent, showTips } from "./consent";

/** The keys of the app configuration, and the settings that they replace. */
const replaced = {
  appId: "wechatAppId",
  hxKey: "imAppKey",
  mapKeyAndroid: "aMapAndroidKey",
  mapKeyIos: "aMapIOSKey",
  wxProtoId: "wechatMiniName",
  servicePhone: "servicePhone",
} as const;

/** So long after a login could not be loaded the server is asked whether it is there again; each time after twice as long. */
const AGAIN_AFTER = 2000;

/** For so long home waits for its first rows once it could be there; longer where they seem to be there already. */
const patience = () => (homeSnapshot.element ? 2000 : 300);

export class SplashLogic implements Logic {
  page!: Layer;
  /** What the user can do when nothing opened: agree after all, or try to load the login again. */
  way: "consent" | "reload" | null = null;
  private patience = AGAIN_AFTER;

  constructor() {
    makeAutoObservable<this, "patience">(this, { page: false, patience: false }, { autoBind: true });
  }

  onInit() {
    StorageManager.setShowNoticeViolation(true);
    void this.getAppConfigId();
    void this.askConsent();
  }

  /** False when the server can't be reached. */
  private async getAppConfigId(): Promise<boolean> {
    const reply = await UserApi.getAppConfigId().catch(() => null);
    for (const [key, field] of Object.entries(replaced)) {
      const value = reply?.responseData?.[key];
      if (typeof value === "string") EnvConfig.current[field] = value;
    }
    return reply?.isSuccess === true;
  }

  async askConsent() {
    this.way = null;
    if (!StorageManager.isFirstLogin()) return this.onOk();
    while (!(await showConsent())) {
      if (!(await showTips())) continue;
      this.way = "consent";
      return;
    }
    await this.onOk();
  }

  /** From here on the app may ask the phone and the hosted services. */
  private async onOk() {
    StorageManager.saveIsFirstLogin(false);
    put(new CommonDataService());
    put(new AppController());
    put(new AMapService());
    if (device.isIOS) import("@/controller/apple_pay_controller").then((m) => m.startApplePay()).catch(() => {});
    await this.toPage();
  }

  async toPage() {
    this.way = null;
    const profile = find(ProfileController);
    if (profile.roleType === RoleType.UnKnown) return void navigator.reset("/choose_role");
    if (!profile.isLogin || !device.hasConnection()) return void navigator.reset("/login");
    await VelmoraLoading.during(this.restoreLogin(profile));
    if (!this.page.isOpen) return;
    this.way = "reload";
    void this.goOnWhenAnswered();
  }

  /** Nobody has to tap once the server answers. */
  private async goOnWhenAnswered() {
    const waits = () => this.way === "reload" && this.page.isOpen;
    for (let isThere = false; !isThere; ) {
      await pause(this.patience);
      if (!waits()) return;
      isThere = device.isInSight() && (await Latest.once(this.getAppConfigId));
    }
    this.patience *= 2; // it answers, but may not know what to do with this login
    if (waits()) await this.toPage();
  }

  /** Most likely the way leads home, which is then drawn once, with its first rows in it, unless these take long. */
  private async restoreLogin(profile: ProfileController) {
    let rows: Promise<unknown> = Promise.resolve();
    let home: Promise<unknown> = Promise.resolve();
    const content = () => Promise.race([rows, home.then(() => pause(patience()))]);
    const words = CommonDataService.logic.dictionaryData().catch(() => {}); // they stand in the rows
    const isRestored = profile.getUserInfo({ isToNextPage: true, isRestored: true, content });
    if (profile.userSettingStep === 0) {
      if (profile.roleType === RoleType.Jobhunter) prefetch(ResumeApi.getJobExpectation).catch(() => {});
      rows = import("@/pages/home/first_rows")
        .then(({ askForFirstRows }) => askForFirstRows(profile.roleType))
        .then(() => words)
        .catch(() => {});
      home = withTimeout(import("@/pages/home/home_view")).catch(() => {});
      navigator.preload("/jobhunter/home");
    }
    await isRestored;
  }

  toLogin() {
    find(ProfileController).loginOut();
  }
}

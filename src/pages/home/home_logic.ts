import { makeAutoObservable } from "mobx";
import { EventBusController, HomeTabEvent, UnreadMsgNumEvent, UpdateOwnPostsEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { AMapService } from "@/controller/amap_service";
import { followOwnRecord } from "@/controller/follow_own_record";
import { MessageManager } from "@/controller/message_manager";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { Layer, type Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { RecruitmentListLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_logic";
import { NavTalentLogic } from "@/pages/job_management/nav_talent/nav_talent_logic";
import { homeSnapshot } from "@/platform/device/home_snapshot";
import { permissions } from "@/platform/permissions/permissions";
import { RecruiterStep } from "@/shared/recruiter_step";
import { VelmoraToast } from "@/widgets/velmora_toast";

const LEAVE_WITHIN = 2000;
/** By then the first posts are there. */
const SPARE_TIME = 2500;
/** What this phone itself has changed is asked for by then; changes come in crowds. */
const SOON = 1000;

/** The shell of both roles: four tabs, the number of unread messages, and what has to be loaded on arrival. */
export class HomeLogic implements Logic {
  page!: Layer;
  unreadCount = 0;
  navIndex = 0;
  /** The role when the shell was opened; a switch of identity opens a new one. */
  readonly isRecruiter = find(ProfileController).roleType === RoleType.Recruitment;
  private lastBackPressTime = Number.NEGATIVE_INFINITY;
  private renewal: ReturnType<typeof setTimeout> | undefined;
  /** The first screen stands: the other tabs are made ready. */
  isSettled = false;
  /** The recruiter's posts may have changed since all who list them were told. */
  private arePostsOld = false;

  constructor() {
    makeAutoObservable<this, "renewal" | "arePostsOld">(
      this,
      { page: false, renewal: false, arePostsOld: false },
      { autoBind: true },
    );
    Layer.making?.use<object>(this.isRecruiter ? NavTalentLogic : RecruitmentListLogic); // their rows come before the page is drawn
  }

  onInit() {
    this.page.isKnown = !!homeSnapshot.element;
    this.page.whileOpen(
      EventBusController.eventBus.on(UnreadMsgNumEvent, ({ count }) => {
        this.unreadCount = count;
      }),
      EventBusController.eventBus.on(HomeTabEvent, ({ index }) => {
        this.navIndex = index;
      }),
      EventBusController.eventBus.on(UpdateOwnPostsEvent, () => {
        this.arePostsOld = false;
      }),
    );
    const later = setTimeout(this.prepare, SPARE_TIME);
    const { hxUname, hxPass } = find(ProfileController).userInfo ?? {};
    this.page.whileOpen(
      () => clearTimeout(later),
      followOwnRecord(this.renewSoon),
      () => clearTimeout(this.renewal),
    );
    if (hxUname && hxPass) void MessageManager.loginHX(hxUname, hxPass);
    void this.locate();
  }

  /** Once the first screen stands: what can be opened from here. */
  private prepare() {
    this.isSettled = true;
    const profile = find(ProfileController);
    if (!profile.myPageInfo) void profile.getMyPageInfo(); // "我的" would begin with zeros
    if (this.isRecruiter)
      return navigator.preload(
        "/job_management/talent/position_info",
        "/jobhunter/chat/chat_view",
        "/job_management/talent/publish_post_list",
      );
    if (StorageManager.areNoticesDue())
      void import("@/actions/offer_notices").then(({ offerNoticesAtHome }) => offerNoticesAtHome());
    void find(ResumeController).getMyResumeNote();
    navigator.preload(
      "/PostDetailPage",
      "/jobhunter/chat/chat_view",
      "/jobhunter/home/job_company_search",
      "/jobhunter/job_expect/job_expect_manager",
      "/city_list",
      "/jobhunter/me/rsume_online",
      "/jobhunter/me/resume_score",
    );
  }

  private renewSoon() {
    this.arePostsOld = this.isRecruiter;
    clearTimeout(this.renewal);
    this.renewal = setTimeout(this.renew, SOON);
  }

  /** Another phone of the user's may have changed what they say of themselves, or their posts. */
  private async renew() {
    const profile = find(ProfileController);
    await profile.getUserInfo();
    if (this.goesOn()) return; // nothing that is shown here is theirs any more
    void profile.getMyPageInfo();
    if (this.arePostsOld) EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    if (this.isRecruiter) return;
    void profile.getHideResumeStatus();
    void find(ResumeController).renewResume();
  }

  /** A recruiter whom the company has let go goes on from there. An invitation interrupts nobody who has opened a page. */
  private goesOn(): boolean {
    const profile = find(ProfileController);
    const step = profile.userSettingStep;
    if (!this.page.isOpen) return true;
    if (!this.isRecruiter || !step) return false;
    if (step === RecruiterStep.invited && navigator.top !== this.page) return false;
    navigator.backTo("/jobhunter/home"); // whose place the step's page takes: the back key leads no more there
    profile.toNextPage(step);
    return true;
  }

  /** Without a place the lists go by the home area; who has refused for good is not asked at every start. */
  private async locate() {
    if ((await permissions.status("location")) === "refused for good") return;
    await find(AMapService)
      .requestLocation()
      .catch(() => null);
  }

  /** A second press soon after the first leaves the app. */
  onBack(): boolean {
    const now = Date.now();
    if (now - this.lastBackPressTime <= LEAVE_WITHIN) return true;
    this.lastBackPressTime = now;
    VelmoraToast.show("再按一次退出应用");
    return false;
  }
}

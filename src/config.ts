import { when } from "mobx";
import { DictionaryController } from "@/common/dictionary_controller";
import { StorageManager } from "@/common/storage";
import { drafts } from "@/controller/drafts";
import { endLeftLogins } from "@/controller/left_logins";
import { MessageManager } from "@/controller/message_manager";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer } from "@/core/layer";
import { find, navigator, put } from "@/core/navigator";
import { recordEvents } from "@/core/record";
import { taskFeedback } from "@/core/task";
import { VelmoraLog } from "@/core/velmora_logger";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { NotGranted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { httpEvents } from "@/net/http_utils";
import { imSocket } from "@/platform/im/socket_client";
import { HttpError } from "@/platform/network/transport";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { isForThisMachine, standIns } from "@/platform/stand_in/stand_ins";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { FirstPages } from "@/routes/first_pages";
import { BrokenLayer } from "@/widgets/broken_layer";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { offerNewVersion } from "./new_version";

/** For so long the picture in index.html, which is that of the splash page, stands for the page itself. */
const PICTURE_TIME = 1500;
/** What browsers say of a script that did not come; any other error is the script's own. */
const LOST_SCRIPT = /did not come|module script|dynamically imported module|preload/i;
const isLostScript = (error: unknown) => LOST_SCRIPT.test(String(error));
const canBeDrawn = (top?: Layer) => !!top && (top.kind !== "page" || top.binding !== null);
const hasNews = (top?: Layer) => canBeDrawn(top) && top?.name !== "/splash";

export const Config = {
  /** What must stand before the first page. */
  async init(startUi: () => void) {
    EnvConfig.init();
    Config.connect();
    put(new DictionaryController());
    put(new ResumeController());
    put(new ProfileController());
    if (import.meta.env.DEV && location.hash === "#kit")
      void navigator.openPage((await import("@/pages/kit/kit_view")).KitBinding);
    else void navigator.reset("/splash");
    endLeftLogins();
    Config.followOtherWindows();
    const link = location.search;
    if (link) void import("@/actions/open_invitation").then(({ followLink }) => followLink(link));
    const news = () => import("@/pages/conversation/message/open_news");
    const about = new URLSearchParams(link).get("news");
    if (about) void news().then(({ followNews }) => followNews(about));
    phoneNotices.onTapped((about) => void news().then(({ openNews }) => openNews(about)));
    if (import.meta.env.DEV) {
      if (location.hash.startsWith("#/")) openWhenHome(location.hash.slice(1));
      addEventListener("hashchange", () => location.hash && location.reload());
    }
    await when(() => hasNews(navigator.top) || VelmoraToast.isShown, { timeout: PICTURE_TIME }).catch(() =>
      when(() => canBeDrawn(navigator.top)),
    );
    startUi();
  },

  /** All windows of a browser have one login. */
  followOtherWindows() {
    const profile = find(ProfileController);
    protectedStorage.onOvertaken((isSignedIn) => {
      // Nothing that was begun here may go on in another's name.
      if (isSignedIn) location.reload();
      else profile.loginOut();
    });
    window.addEventListener("storage", profile.followRole);
    // A moment later: what is written here meanwhile is stored by then, and stays.
    window.addEventListener("storage", () => setTimeout(drafts.follow, 1000));
  },

  /** Tells the toolkit which pages there are, how waiting and failing look, and what ends a login. */
  connect() {
    navigator.setRoutes(new FirstPages(), async () => (await import("@/routes/later_pages")).laterPages);
    navigator.onFailed = async (error) => {
      if (!isLostScript(error)) {
        VelmoraLog.e(error);
        VelmoraToast.show("页面加载失败，请稍后再试");
      } else if (!(await offerNewVersion())) VelmoraToast.show("页面加载失败，请检查网络连接");
    };
    navigator.onBroken = VelmoraLog.e;
    navigator.broken = BrokenLayer;
    recordEvents.leftOut = VelmoraLog.d;
    MessageManager.sendLeft = async () => (await import("@/pages/conversation/chat/chat_send_controller")).sendLeft();
    standIns.signIn = async (...asked) => (await import("@/pages/stand_in/sign_in_stand_in")).askStandIn(...asked);
    standIns.allow = async () => (await import("@/pages/stand_in/sign_in_stand_in")).askToAllow();
    standIns.pay = async (payment) =>
      (await navigator.loadModule(import("@/pages/stand_in/payment_stand_in")))?.askToPay(payment) ?? "cancelled";
    standIns.upload = async () => (await import("@/pages/stand_in/upload_stand_in")).openUploadStandIn();
    standIns.face = async () => (await import("@/pages/stand_in/face_stand_in")).checkFace();
    if (isForThisMachine) standIns.place = async () => (await import("@/pages/stand_in/place_stand_in")).placeAtDesk();
    taskFeedback.busy = (status, page) => VelmoraLoading.show(status, { page });
    taskFeedback.isRefusal = (error) => error instanceof NotGranted && !error.reply.isLost;
    // What passes by itself says so: "请稍后再试".
    taskFeedback.isFinal = (error) =>
      taskFeedback.isRefusal(error) && !/^$|再试|重试/.test((error as NotGranted).message);
    taskFeedback.reason = (error) => {
      if (isLostScript(error)) {
        void offerNewVersion();
        return "";
      }
      const isExpected = error instanceof HttpError || error instanceof NotGranted;
      VelmoraLog[isExpected ? "d" : "e"](error);
      return isExpected ? error.message : "";
    };
    taskFeedback.failed = (error) => {
      const isTold = error instanceof NotGranted && error.reply.isTold;
      if (!isTold) VelmoraToast.failed(taskFeedback.reason(error));
    };
    httpEvents.unknownError = VelmoraToast.show;
    httpEvents.refused = VelmoraToast.failed;
    imSocket.newsSince = MessageApi.newsSince;
    httpEvents.loginExpired = (reason) => {
      if (navigator.page?.name === "/login") return;
      const profile = find(ProfileController);
      const news = profile.mayBeCancelled ? "注销成功" : "";
      if (profile.mayBeCancelled) drafts.clear();
      else StorageManager.saveWhySignedOut(typeof reason === "string" && reason ? reason : "登录已过期，请重新登录");
      profile.loginOut();
      // The last word: whoever asked may show the server's refusal first. The sign-in page says why for as long as it stands.
      setTimeout(() => VelmoraToast.show(news));
    };
  },
};

/** While a page is being built, nothing may lead to it yet: "/CompanyDetailPage?corporationId=1001" opens it with that. */
function openWhenHome(address: string) {
  const [name, query] = address.split("?");
  const args = [...new URLSearchParams(query)].map(([key, text]) => [
    key,
    Number.isNaN(Number(text)) ? text : Number(text),
  ]);
  const pages = navigator as { open(name: string, args: object): unknown };
  void when(() => navigator.top?.name === "/jobhunter/home").then(() => pages.open(name!, Object.fromEntries(args)));
}

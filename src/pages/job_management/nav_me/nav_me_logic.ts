/*
 * Backs the recruiter's "me" tab: it preloads the pages that the tab leads to, refreshes the
 * counters and runs the QR scan. The profile and the counters stay in ProfileController and are
 * not kept here. A scan goes from the camera permission to the scanner page and then either to an
 * invitation or to the web login, and it can end early at each of the first two steps.
 */
import { invitationIn, openInvitation } from "@/actions/open_invitation";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { LoginApi } from "@/net/apis/login_api";
import { askFor } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

export class NavMeLogic implements Logic {
  onInit() {
    navigator.preload(
      "/job_management/personal_info",
      "/job_management/me/communication_history",
      "/job_management/me/favorite_talent",
      "/job_management/me/wait_interview",
      "/job_management/me/setting",
      "/job_management/me/statistic",
      "/job_management/me/propMall",
      "/job_management/companyDetailPage",
    );
    // Without a loaded profile this is skipped too, as the optional chain gives undefined.
    if (find(ProfileController).userInfo?.isAdministrator) navigator.preload("/job_management/me/company_manage");
  }

  readonly refreshMyPage = () => find(ProfileController).getMyPageInfo();

  /** Signs the web console in that shows the scanned code, or opens an invitation. */
  readonly scanQrCode = new Task(async (ask) => {
    if (!(await ask(askFor("camera")))) return;
    const code = await ask(navigator.open("/job_management/scanQrCode"));
    if (!code) return;
    const invitation = invitationIn(code);
    // Checked before the login, so an invitation is never sent to the server as a login code.
    if (invitation) return openInvitation(invitation);
    const { isSuccess, msg } = await VelmoraLoading.during(LoginApi.qrCodeLogin(code));
    // A message other than "ok" is shown as it came. "ok" with success gives "扫描成功"; "ok" without
    // success gives false, which like an empty message falls through to the general failure text.
    const answer = msg === "ok" ? isSuccess && "扫描成功" : msg;
    VelmoraToast.show(answer || "登录失败，请稍后再试");
  });
}

import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { LoginApi } from "@/net/apis/login_api";
import { askFor } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

export class NavMeLogic {
  readonly refreshMyPage = () => find(ProfileController).getMyPageInfo();

  /** Signs the web console in that shows the scanned code. */
  readonly scanQrCode = new Task(async (ask) => {
    if (!(await ask(askFor("camera")))) return;
    const code = await ask(navigator.open("/job_management/scanQrCode"));
    if (!code) return;
    const { isSuccess, msg } = await VelmoraLoading.during(LoginApi.qrCodeLogin(code));
    const answer = msg === "ok" ? isSuccess && "扫描成功" : msg;
    VelmoraToast.show(answer || "登录失败，请稍后再试");
  });
}

import { anyText } from "@/core/record";
import { UserApi } from "@/net/apis/user_api";
import { HttpError } from "@/platform/network/transport";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { drafts } from "./drafts";
import type { ProfileController } from "./profile_controller";

const ifLost = (error: unknown) => {
  if (error instanceof HttpError) return null;
  throw error;
};

/** Deletes the account, with the code that was sent to its phone. When the answer gets lost, the user can try again. */
export async function cancelAccount(profile: ProfileController, code: string) {
  const { token } = profile;
  const ask = async () => {
    const body = await VelmoraLoading.during(UserApi.logoff(code)).catch(ifLost);
    profile.mayBeCancelled = !body;
    return body;
  };
  const question = { content: "网络连接中断，还不知道账号是否已经注销", okText: "重试", cancelText: "取消" };
  let body = await ask();
  while (!body && token === profile.token && (await VelmoraDialog.showAlert(question))) body = await ask();
  if (token !== profile.token) return;
  if (!body) return void (await profile.getUserInfo()); // the account is still there if this succeeds
  if (body.code !== 200) return VelmoraToast.failed(anyText.read(body.msg));
  drafts.clear();
  profile.loginOut();
  VelmoraToast.show("注销成功");
}

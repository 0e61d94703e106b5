import { RoleType } from "@/common/role_type";
import { pause } from "@/core/pause";
import { UserApi } from "@/net/apis/user_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { drafts } from "./drafts";
import type { ProfileController } from "./profile_controller";

const other = (role: RoleType) => (role === RoleType.Recruitment ? RoleType.Jobhunter : RoleType.Recruitment);
const nameOf = (role: RoleType) => (role === RoleType.Recruitment ? "招聘者" : "求职者");
/** The server's message when the user has no such identity. Its code, 500, stands for any failure. */
const NO_IDENTITY = "身份不存在";
/** In milliseconds: an identity switch takes long enough to be noticed. */
const AT_LEAST = 1000;

/** Switches between job seeker and recruiter, after asking. Without a login it only changes the role to sign in with. */
export async function switchIdentity(profile: ProfileController) {
  const from = profile.roleType;
  const content = `当前您是${nameOf(from)}, 您确定要切换为${nameOf(other(from))}吗?`;
  const title = drafts.isOnItsWay ? "未发出的消息，切回后再发送" : "";
  if (!(await VelmoraDialog.showNormalAlert({ title, content }))) return;

  const { token } = profile;
  if (token === null) {
    profile.roleType = other(from);
    return;
  }
  const reply = await VelmoraLoading.during(pause(AT_LEAST).then(UserApi.switchIdentity));
  if (token !== profile.token) return;
  if (reply.responseData) await enter(profile, reply.responseData);
  else if (reply.code === 500 && reply.msg?.includes(NO_IDENTITY)) await offerIdentity(profile, other(from));
  else VelmoraToast.show(reply.msg || "切换失败，请稍后再试");
}

/** Loads the other identity; switches back when that fails. */
async function enter(profile: ProfileController, token: string) {
  profile.token = token;
  const isLoaded = await VelmoraLoading.during(profile.getUserInfo({ isToNextPage: true }));
  if (isLoaded || token !== profile.token) return;
  const back = await VelmoraLoading.during(UserApi.switchIdentity().catch(() => null));
  if (token !== profile.token) return;
  if (back?.responseData) profile.token = back.responseData;
  else await profile.loadNewLogin();
}

/** The other identity is created by signing in with its role. */
async function offerIdentity(profile: ProfileController, role: RoleType) {
  const title = `${nameOf(role)}身份不存在,请前往创建`;
  const content = "将退出当前登录，用您的手机号重新登录即可创建";
  if (!(await VelmoraDialog.showAlert({ title, content, okText: "确定", cancelText: "取消" }))) return;
  profile.loginOut(profile.userInfo?.phone ?? "");
  profile.roleType = role;
}

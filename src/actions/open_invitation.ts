import { when } from "mobx";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { CompanyApi } from "@/net/apis/company_api";
import { RecruiterStep } from "@/shared/recruiter_step";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** The code in an invitation link or QR code. Chat apps add parameters of their own. */
export const invitationIn = (link: string) => /[?&]invite=(\w+)/.exec(link)?.[1] ?? null;

/** Signs the invited person in and shows the invitation; for anybody else, says why not. */
export async function openInvitation(inviteId: string): Promise<void> {
  const reply = await VelmoraLoading.during(CompanyApi.openInvitation(inviteId));
  const { phone, token } = reply.responseData ?? {};
  const profile = find(ProfileController);
  if (!reply.isLost && invitationIn(location.search)) history.replaceState(null, "", location.pathname);
  if (token) return profile.signIn(token);
  const content = phone ? `您收到了企业的邀请，请用手机号${phone}登录后查看` : (reply.msg ?? "");
  await VelmoraDialog.showAlert({ content, okText: "知道了", isShowCancel: false });
  if (!phone) return;
  // After they have signed in, the invitation may not be the next page by itself.
  await when(() => profile.isLogin && profile.userSettingStep !== null);
  const isShown = profile.userSettingStep === RecruiterStep.invited && profile.inviteJoinCompanyId === inviteId;
  if (!isShown) await openInvitation(inviteId);
}

/** Deep link: the app was opened by a link, perhaps an invitation. */
export async function followLink(link: string): Promise<void> {
  const inviteId = invitationIn(link);
  if (!inviteId) return;
  const profile = find(ProfileController);
  if (!profile.isLogin) profile.roleType = RoleType.Recruitment;
  await when(() => navigator.top?.kind === "page" && navigator.top.name !== "/splash");
  await openInvitation(inviteId);
}

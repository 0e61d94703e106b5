/*
 * Lists the recruiter's details as rows: avatar, name, phone, WeChat, company and post. The values
 * come from the shared ProfileController and not from the page's logic, which only refreshes them
 * and changes the avatar. A tap on another row opens a page of its own, and what is saved there
 * into the profile shows here because this component observes it.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { mask } from "@/texts/text_utils";
import { InfoRow, InfoText } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { RecruiterPersonalInfoLogic } from "./recruiter_personal_info_logic";

/** What talents see of the recruiter, and what they are told on request. */
export const RecruiterPersonalInfoPage = observer(() => {
  const logic = useLogic(RecruiterPersonalInfoLogic);
  const { userInfo } = find(ProfileController);
  // The defaults fill in only undefined, so an absent profile and an absent field both end as
  // null, which the avatar's check and the edit pages' arguments rely on. The phone has no
  // default: it is masked only if there is one, and otherwise the row shows its text for a missing
  // value.
  const { avatar = null, outName = null, phone, wechat = null, abbreviation, outPost = null } = userInfo ?? {};
  return (
    <Page title="个人信息">
      <InfoRow title="头像" verticalSpace={10} isMissing={avatar === null}>
        <button
          type="button"
          aria-label="修改头像"
          className="relative flex before:absolute before:-inset-10"
          onClick={logic.editAvatar.run}
        >
          {VelmoraImage.userAvatar(avatar, { width: 60, height: 60 })}
        </button>
      </InfoRow>
      <InfoRow title="姓名" isMissing onTap={() => RecruiterNavigator.toEditOutNamePage(outName)}>
        <InfoText text={outName} missing="未填写" />
      </InfoRow>
      <InfoRow title="手机号" isMissing onTap={() => navigator.open("/jobhunter/me/setting/change_phone")}>
        <InfoText text={phone && mask(phone)} missing="未绑定" />
      </InfoRow>
      <InfoRow
        title="微信号"
        isMissing
        note="微信号只有在你与对方申请交换时才会告知对方"
        onTap={() => AppNavigator.toEditWechatPage(wechat)}
      >
        <InfoText text={wechat} missing="未绑定" />
      </InfoRow>
      <InfoRow title="我的公司" onTap={RecruiterNavigator.toCompanyDetailPage}>
        <InfoText text={abbreviation} missing="未填写" />
      </InfoRow>
      <InfoRow title="我的职务" onTap={() => RecruiterNavigator.toEditOutPostPage(outPost)}>
        <InfoText text={outPost} missing="未填写" />
      </InfoRow>
    </Page>
  );
});

export const RecruiterPersonalInfoBinding = binding(RecruiterPersonalInfoPage, RecruiterPersonalInfoLogic);

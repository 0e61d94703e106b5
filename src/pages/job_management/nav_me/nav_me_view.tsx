/*
 * Draws the recruiter's "me" tab: a head with name and scan button, three counters and two groups
 * of function tiles. Names and numbers are read from ProfileController inside observer components,
 * while NavMeLogic supplies just the refresh and the scan. The tiles are constant arrays outside
 * the components, and only the administrator's tile is added while rendering.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { IconButton } from "@/widgets/icon_button";
import { MeFrame, MeFunctions, MeHead } from "@/widgets/me/me_frame";
import { Arrow } from "@/widgets/row";
import { VelmoraImage } from "@/widgets/velmora_image";
import { NavMeLogic } from "./nav_me_logic";

/**
 * The handlers are bare references, read when the module loads and later called without
 * RecruiterNavigator as their "this", so those functions must not depend on it.
 */
const commonFunctions = [
  {
    title: "招聘数据",
    icon: "assets/images/me_recruiter_statistic.png",
    onTap: RecruiterNavigator.toRecruitStatistic,
  },
  {
    title: "公司主页",
    icon: "assets/images/me_recruiter_company_home.png",
    onTap: RecruiterNavigator.toCompanyDetailPage,
  },
  {
    title: "签到红包",
    icon: "assets/images/me_recruiter_red_package.png",
    // Wrapped so that nothing the tile may pass to onTap reaches toRedPackage as an argument.
    onTap: () => RecruiterNavigator.toRedPackage(),
  },
  { title: "招聘道具", icon: "assets/images/propMall.png", onTap: RecruiterNavigator.toPropMall },
];

/**
 * Kept out of the array below because it is put in front of it for administrators only.
 */
const companyManagement = {
  title: "企业管理",
  icon: "assets/images/me_recruiter_company_manage.png",
  onTap: RecruiterNavigator.toCompanyManage,
};
const otherFunctions = [
  { title: "我的客服", icon: "assets/images/afterSales.png", onTap: AppNavigator.toHelpCenter },
  { title: "意见反馈", icon: "assets/images/Feedback.png", onTap: AppNavigator.toFeedback },
  { title: "关于", icon: "assets/images/about_us.png", onTap: AppNavigator.toAbout },
  { title: "设置", icon: "assets/images/setting.png", onTap: RecruiterNavigator.toSetting },
  {
    title: "隐私规则",
    icon: "assets/images/me_recruiter_company_privacy.png",
    onTap: RecruiterNavigator.toPrivacy,
  },
  {
    title: "身份切换",
    icon: "assets/images/switch_over.png",
    // The controller is looked up at the tap and not when the module loads, as it need not be
    // registered by then.
    onTap: () => find(ProfileController).switchIdentity(),
  },
];

/** The recruiter's "me" tab. */
export const NavMePage = observer(() => {
  const { refreshMyPage } = useLogic(NavMeLogic);
  // Either may still be missing. The counters then get undefined instead of a number, and the
  // recruiter is treated as no administrator.
  const { userInfo, myPageInfo } = find(ProfileController);
  return (
    <MeFrame
      head={<Head />}
      counters={[
        { label: "沟通过", count: myPageInfo?.chatCount, onTap: RecruiterNavigator.toCommunicationPage },
        { label: "收藏", count: myPageInfo?.collectionCount, onTap: RecruiterNavigator.toFavoriteTalentPage },
        { label: "待面试", count: myPageInfo?.waitInterviewCount, onTap: RecruiterNavigator.toWaitInterviewPage },
      ]}
      onRefresh={refreshMyPage}
    >
      <MeFunctions title="常用功能" functions={commonFunctions} iconSize={44} />
      <MeFunctions
        title="其他功能"
        functions={userInfo?.isAdministrator ? [companyManagement, ...otherFunctions] : otherFunctions}
        iconSize={24}
      />
    </MeFrame>
  );
});

/**
 * A component of its own, so a change in the name or post that it reads can redraw the head
 * without the counters and tiles.
 */
const Head = observer(() => {
  const { scanQrCode } = useLogic(NavMeLogic);
  // The empty object keeps the destructuring from throwing as long as there is no profile.
  const { avatar, outName, abbreviation, outPost } = find(ProfileController).userInfo ?? {};
  return (
    <MeHead
      avatar={avatar}
      name={outName}
      onTap={RecruiterNavigator.toEditProfileInfoPage}
      action={
        <IconButton label="扫一扫" onTap={scanQrCode.run}>
          <VelmoraImage source="assets/images/scan_qr_code.svg" width={24} height={24} />
        </IconButton>
      }
    >
      <span className="flex items-center gap-4">
        <span className="truncate">
          {abbreviation}·{outPost}
        </span>
        <Arrow className="text-white" />
      </span>
    </MeHead>
  );
});

export const NavMeBinding = binding(NavMePage, NavMeLogic);

/*
 * Draws the job seeker's "me" tab from what `ProfileController` holds: the head with the resume
 * score, four counters, a card for sharing and two groups of functions. Taps lead to other pages,
 * mostly through `AppNavigator`. The parts that show profile data are observers and look the
 * controller up themselves, so each redraws on its own when `refreshMyPage` brings new data.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { MeFrame, MeFunctions, MeHead } from "@/widgets/me/me_frame";
import { VelmoraImage } from "@/widgets/velmora_image";
import { smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { jobStatus, PERFECT } from "../resume/own_resume";
import { MeLogic } from "./me_logic";
import "./me.css";

/**
 * Built once when the module loads, which suits entries that show nothing of the profile. The
 * entries with changing notes are built in `CommonFunctions` instead.
 */
const otherFunctions = [
  { title: "求职红包", icon: "assets/images/redEnvelope.png", onTap: AppNavigator.toRedEnvelope },
  { title: "我的客服", icon: "assets/images/afterSales.png", onTap: AppNavigator.toHelpCenter },
  { title: "意见反馈", icon: "assets/images/Feedback.png", onTap: AppNavigator.toFeedback },
  { title: "关于", icon: "assets/images/about_us.png", onTap: AppNavigator.toAbout },
  { title: "行业图谱", icon: "assets/images/industry_tupu.png", onTap: AppNavigator.toIndustryMap },
  {
    title: "身份切换",
    icon: "assets/images/switch_over.png",
    // The controller is looked up at the tap; at load time, when this array is built, there may be
    // none to find.
    onTap: () => find(ProfileController).switchIdentity(),
  },
  { title: "设置", icon: "assets/images/setting.png", onTap: () => navigator.open("/jobhunter/me/setting") },
];

/** The job seeker's "me" tab. */
export const MePage = observer(() => {
  const { refreshMyPage } = useLogic(MeLogic);
  // Null-safe throughout: until the page info has arrived, the counters get undefined, not 0.
  const { myPageInfo } = find(ProfileController);
  return (
    <MeFrame
      head={<Head />}
      counters={[
        { label: "沟通过", count: myPageInfo?.chatCount, onTap: AppNavigator.toCommunicationPage },
        { label: "已投简历", count: myPageInfo?.resumeCount, onTap: AppNavigator.toResumeSubmitted },
        { label: "收藏", count: myPageInfo?.collectionCount, onTap: AppNavigator.toCollectionRecordPage },
        { label: "待面试", count: myPageInfo?.waitInterviewCount, onTap: AppNavigator.toWaitInterviewPage },
      ]}
      onRefresh={refreshMyPage}
    >
      <ShareCard />
      <CommonFunctions />
      <MeFunctions title="其他功能" functions={otherFunctions} iconSize={24} />
    </MeFrame>
  );
});

const Head = observer(() => {
  const { userInfo, myPageInfo } = find(ProfileController);
  // The outer `score` is an object that holds the number and the count of things to improve.
  // Without it both are undefined, and the button reads "简历评分 – 分".
  const { score, yhcount } = myPageInfo?.score ?? {};
  // The type check keeps a missing score from counting as a low one: null would become 0 in the
  // comparison. Only a known score below `PERFECT` brings up the tip image and the advice.
  const isImperfect = typeof score === "number" && score < PERFECT;
  return (
    <MeHead
      avatar={userInfo?.avatar}
      name={userInfo?.nickName}
      onTap={() => AppNavigator.toEditProfileInfoPage()}
      action={
        isImperfect && (
          <img src={asset("assets/images/icon_me_tips.svg")} alt="" className="pointer-events-none mt-8 h-38" />
        )
      }
    >
      <button
        type="button"
        className="relative flex items-center gap-4 before:absolute before:-inset-x-8 before:-inset-y-10"
        onClick={() => void AppNavigator.toResumeScore()}
      >
        简历评分 {score ?? "–"} 分{isImperfect && `，建议优化 ${yhcount ?? 0} 项`}
        <VelmoraImage source="assets/images/edit.svg" width={14} height={14} />
      </button>
    </MeHead>
  );
});

/**
 * Class and handler come after the spread, so they win over anything of the same name in
 * `smallLook`.
 */
const ShareCard = () => (
  <section className="flex items-center rounded-12 bg-white py-12 pr-14 pl-12">
    <img src={asset("assets/images/icon_me_recruit.png")} alt="" className="size-56 sinks" />
    <div className="ml-10 min-w-0 flex-1">
      <h2 className="text-15 font-semibold">分享平台得道具</h2>
      <p className="mt-4 truncate text-12 text-ink-faint">分享赚取道具，尽享无限好处</p>
    </div>
    <VelmoraLongButton
      title="去分享"
      {...smallLook}
      className="ml-8 w-76"
      onPressed={() => void AppNavigator.toPropFree()}
    />
  </section>
);

const CommonFunctions = observer(() => {
  const { hideResume, myPageInfo } = find(ProfileController);
  // With 3 things to improve the note is "去优化"; with 0, or before the info has come, it is "去投递".
  // A hidden resume goes before both and shows "已隐藏".
  const advice = myPageInfo?.score?.yhcount ? "去优化" : "去投递";
  // Built on each render, so that the notes follow the profile. The job status is asked for only
  // once the page info is there; until then a dash stands in its place.
  const functions = [
    {
      title: "在线简历",
      icon: "assets/images/onlineResume.png",
      note: hideResume ? "已隐藏" : advice,
      // Wrapped, so that nothing the tap may hand over reaches the navigator as an argument.
      onTap: () => AppNavigator.toEditOnlineResume(),
    },
    {
      title: "附件简历",
      icon: "assets/images/attachmentResume.png",
      note: "制作/上传",
      onTap: AppNavigator.toResumeManage,
    },
    {
      title: "求职意向",
      icon: "assets/images/jobIntention.png",
      note: myPageInfo ? jobStatus().name : "–",
      onTap: () => navigator.open("/jobhunter/job_expect/job_expect_manager"),
    },
    { title: "道具商城", icon: "assets/images/propMall.png", note: "道具使用", onTap: AppNavigator.toPropMall },
  ];
  return <MeFunctions title="常用功能" functions={functions} iconSize={44} />;
});

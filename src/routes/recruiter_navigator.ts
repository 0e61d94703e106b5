/*
 * Turns plain values into a route name with its argument object and hands them to the shared
 * `navigator`, so callers needn't know either. Links with no or fixed arguments are built by `to`
 * once, when this module loads; the arrow functions build their arguments on each call. They pass
 * back what the navigator returns, which lets a caller wait for a page's result. Three entries
 * depart from plain opening: the interview form replaces its page, the privacy detail goes by
 * address, and company management first checks the user's role.
 */
import { ProfileController } from "@/controller/profile_controller";
import type { PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import type { InterviewRecordModel, RecruitInterviewContactModel } from "@/model/interview/interview_record_model";
import type { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import type { ListByScoreModelList as Talent } from "@/model/recruit_talent/list_by_score_model";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { to, toWith } from "./app_navigator";
import { type InvitationType, type JMEditCompanyPicPageType, ProfileInfoEditType } from "./page_modes";

/** Typed links to the recruiter's pages; those of both roles are in `AppNavigator`. */
export const RecruiterNavigator = {
  toEditCompanyDetailPage: to("/job_management/editCompanyDetailPage"),
  toEditCompanySeniorListPage: to("/job_management/editCompanySeniorListPage"),
  toCompanyDetailPage: to("/job_management/companyDetailPage"),
  toCompanyColleague: to("/job_management/me/company_manage/colleague"),
  toCompanyInviteColleague: to("/job_management/me/company_manage/colleague/checkInvite"),
  toCompanyApproveColleague: to("/job_management/me/company_manage/colleague/approve"),
  toCompanyTransferAdmin: to("/job_management/me/company_manage/transfer_admin"),
  toCompanyStatistic: to("/job_management/me/company_manage/statistic"),
  toSetting: to("/job_management/me/setting"),
  toBlockTalent: to("/job_management/me/setting/block_talent"),
  toPropMall: to("/job_management/me/propMall"),
  toRecruitStatistic: to("/job_management/me/statistic"),
  toRecruitStatisticWeekly: to("/job_management/me/statistic_weekly"),
  toWaitInterviewPage: to("/job_management/me/wait_interview"),
  toFavoriteTalentPage: to("/job_management/me/favorite_talent"),
  toEnterpriseNotFit: to("/job_management/nav_message/not_fit"),
  toEnterpriseInterested: to("/job_management/nav_message/interested"),
  toEnterpriseHaveSeeYou: to("/job_management/nav_message/have_see_you"),
  toTalentNoticeViolation: to("/job_management/talent/notice_violation"),
  toTalentPublishPostList: to("/job_management/talent/publish_post_list"),
  toTalentPositionSort: to("/job_management/talent/position_sort"),
  toPrivacy: to("/privacy"),
  toCommunicationPage: to("/job_management/me/communication_history", { type: 1 }),
  toEditProfileInfoPage: to("/job_management/personal_info", { editType: ProfileInfoEditType.EDIT }),

  /** Only for the company's administrator. */
  toCompanyManage() {
    // The controller is looked up on each call, so a role that changed since this module loaded
    // counts at once. With `userInfo` still null the optional chain gives undefined, and the user
    // is treated like one who is no administrator.
    if (find(ProfileController).userInfo?.isAdministrator) return navigator.open("/job_management/me/company_manage");
    VelmoraToast.show("您不是管理员");
    // Callers get null here and the navigator's return value otherwise, so they must allow for
    // both.
    return null;
  },

  // The trailing `= {}` lets callers drop the options altogether: `(7, 12, 3)` opens with userId
  // 7, resumeId 12, postId 3, isSearchPage false and known undefined. The three ids are all
  // numbers, so the compiler won't notice a wrong order.
  toTalentPositionInfo: (
    userId: number,
    resumeId: number,
    postId: number,
    { isSearchPage = false, known }: { isSearchPage?: boolean; known?: Talent } = {},
  ) => navigator.open("/job_management/talent/position_info", { userId, resumeId, postId, isSearchPage, known }),
  // The route answers with a boolean, true once the post was closed or opened, so a list can wait
  // for it before it reloads.
  toTalentPublishPostInfo: (data: PublishPostManagerListModelRows) =>
    navigator.open("/job_management/talent/publish_post_info", { data }),
  // The parameter type is derived from the route table, so a field added there is demanded here
  // too. `lastPage` stands after the spread so that 1 wins even if a wider object brings its own.
  toRecruiterInterviewStatusPage: (args: Omit<PageOf<"/job_management/interviewStatusPage">["args"], "lastPage">) =>
    navigator.open("/job_management/interviewStatusPage", { ...args, lastPage: 1 }),
  /** The form takes the place of the page it is opened from. */
  toRecruiterInterviewDetailPage: (
    chatSessionId: number,
    pageType: InvitationType,
    interviewRecord: InterviewRecordModel,
  ) => navigator.replace("/job_management/interviewDetailPage", { chatSessionId, pageType, interviewRecord }),
  toRecruiterInterviewAddressPage: (location: ChatSendLocationModel | null) =>
    navigator.open("/job_management/interviewAddressPage", { location }),
  // Without a contact the page still gets an object, only with no `contact` key in it, because
  // this route's argument may not be undefined.
  toRecruiterInterviewContactPage: (contact?: RecruitInterviewContactModel) =>
    navigator.open("/job_management/interviewContactPage", contact ? { contact } : {}),
  toRecruiterInterviewReportPage: toWith("/job_management/interviewReportPage"),
  // The default replaces only a missing or undefined argument: `toRedPackage()` sends 2, while
  // `toRedPackage(null)` sends null.
  toRedPackage: (type: number | null = 2) => navigator.open("/job_management/me/red_package", { type }),

  // `pic` is 0 in this numeric enum and `video` is 1, so the mode has to be compared and not
  // tested for truth.
  toEditCompanyPicPage: (pageType: JMEditCompanyPicPageType) =>
    navigator.open("/job_management/editCompanyPicPage", { pageType }),
  toEditCompanyLogoPage: (logo: string) => navigator.open("/job_management/editCompanyLogoPage", { logo }),
  toEditCompanyShortNamePage: (shortName: string) =>
    navigator.open("/job_management/editCompanyShortNamePage", { shortName }),
  // Both parameters are strings, so exchanging code and name would still compile.
  toEditCompanyIndustryPage: (industry: string, industryName: string) =>
    navigator.open("/job_management/editCompanyIndustryPage", { industry, industryName }),
  toEditCompanyScalePage: (scale: number) => navigator.open("/job_management/editCompanyScalePage", { scale }),
  toEditCompanyFinancingPage: (finance: number) =>
    navigator.open("/job_management/editCompanyFinancingPage", { finance }),
  toEditCompanyWorkTimePage: toWith("/job_management/editCompanyWorkTimePage"),
  toEditCompanyWelfarePage: (otherWelfare: string) =>
    navigator.open("/job_management/editCompanyWelfarePage", { otherWelfare }),
  toEditCompanyIntroPage: (introduction: string) =>
    navigator.open("/job_management/editCompanyIntroPage", { introduction }),
  // Here the whole argument is undefined when there is no senior; the route's type doesn't take an
  // object whose `senior` is undefined.
  toEditCompanySeniorPage: (senior?: JMCompanySeniorModel) =>
    navigator.open("/job_management/editCompanySeniorPage", senior ? { senior } : undefined),

  toEditOutNamePage: (outName: string | null) =>
    navigator.open("/job_management/me/setting/change_out_name", { outName }),
  toEditOutPostPage: (outPost: string | null) =>
    navigator.open("/job_management/me/setting/change_out_post", { outPost }),
  toDoCompanyTransferAdmin: (userId: number) =>
    navigator.open("/job_management/me/company_manage/do_transfer_admin", { userId }),

  // Both nulls are replaced here, so `openAddress` receives two strings. `??` leaves an empty
  // title as it is; only null or undefined brings in the default.
  toPrivacyDetail: (title: string | null, url: string | null) =>
    navigator.openAddress("/about/detail", { title: title ?? "隐私规则", url: url ?? "" }),
};

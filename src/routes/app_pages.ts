/*
 * Ties each page address to a function that imports the page's module when called and picks the
 * page's binding out of it. The first parameter of `Page` gives the arguments that a page takes,
 * the second the result with which it closes; a plain `Page` declares neither. Everything imported
 * at the top is a type and vanishes when compiled, so loading this table loads no page and no
 * model. Several addresses may share one module and differ only in the binding that they take, as
 * the editors of name, e-mail and WeChat do.
 */
import type { Page } from "@/core/layer";
import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import type { ChatArgModel } from "@/model/chat_arg_model";
import type { CorporationModel } from "@/model/corporation_model";
import type { DefaultModel } from "@/model/default_model";
import type { TreeEntry } from "@/model/fields";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { JobModel } from "@/model/job_model";
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import type { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import type {
  BusinessListType,
  ChatAddUsualMsgLastPageTag,
  EditResumeOnlineType,
  JobExpEditType,
  ProfileInfoEditType,
  ReportType,
} from "./page_modes";
import type { ChatCallArg } from "./pages";

/** The pages of the job seeker, and those that both roles share. */
export class AppPages {
  /**
   * The one instance of the table. Creating it runs the field initialisers, which only make
   * functions: no `import()` starts until one of them is called. The fields become the instance's
   * own enumerable properties, so the addresses can be listed with `Object.keys`, and `keyof
   * AppPages` gives them as types, besides `prototype`-free names only. It may stand above the
   * fields, because a class sets up its instance fields before its static ones run. Addresses are
   * exact strings, and both "/jobhunter/" and "/job_hunter/" occur, so an odd spelling has to be
   * the same wherever it is used.
   */
  static readonly routes = new AppPages();

  /** True: city and district only. */
  "/city_list": Page<boolean | undefined> = () =>
    import("@/pages/city_list/city_list_view").then((m) => m.CityListBinding);
  "/jobhunter/job_list/job_search": Page<{ sourceJobList: readonly JobModel[] }> = () =>
    import("@/pages/job_hunter/job_list/job_search/job_search_view").then((m) => m.JobSearchBinding);
  "/jobhunter/home": Page = () => import("@/pages/home/home_view").then((m) => m.HomeBinding);
  "/jobhunter/job_expect/job_expect_manager": Page = () =>
    import("@/pages/job_hunter/job_expect/job_expect_manager/job_expect_manager_view").then(
      (m) => m.JobExpectManagerBinding,
    );
  "/jobhunter/job_expect": Page<{ editType: JobExpEditType; exp_data?: JobExpectationModel }> = () =>
    import("@/pages/job_hunter/job_expect/job_expect_view").then((m) => m.JobExpectBinding);
  "/jobhunter/business_list": Page<
    { lastSelectBusiness: string | number | null; maxSelectNum?: number; type?: BusinessListType },
    readonly TreeEntry[]
  > = () => import("@/pages/job_hunter/business_list/business_list_view").then((m) => m.BusinessListBinding);
  /** The choice arrives as a `JobListSelectEvent`. */
  "/jobhunter/job_list": Page<{ lastSelPostId: number | null }> = () =>
    import("@/pages/job_hunter/job_list/job_list_view").then((m) => m.JobListBinding);
  "/jobhunter/home/job_company_search": Page = () =>
    import("@/pages/job_hunter/home/job_company_search/job_company_search_view").then((m) => m.JobCompanySearchBinding);
  "/jobhunter/home/post_search_result": Page<{ key: string }> = () =>
    import("@/pages/job_hunter/home/post_search_result/post_search_result_view").then((m) => m.PostSearchResultBinding);
  /** A place as "longitude,latitude"; empty for where the user is. */
  "/jobhunter/edit_my_address": Page<string> = () =>
    import("@/pages/job_hunter/edit_my_address/edit_my_address_view").then((m) => m.EditMyAddressBinding);
  "/jobhunter/me/rsume_online": Page<{ type: EditResumeOnlineType }> = () =>
    import("@/pages/job_hunter/resume/online/rsume_online_view").then((m) => m.RsumeOnlineBinding);
  "/jobhunter/personal_info": Page<{ editType: ProfileInfoEditType }> = () =>
    import("@/pages/job_hunter/personal_info/personal_info_view").then((m) => m.PersonalInfoBinding);
  "/jobhunter/personal_info/choose_platform_avatar": Page = () =>
    import("@/pages/job_hunter/personal_info/choose_platform_avatar/choose_platform_avatar_view").then(
      (m) => m.ChoosePlatformAvatarBinding,
    );
  "/jobhunter/personal_info/edit_name": Page<{ name: string }> = () =>
    import("@/pages/job_hunter/personal_info/field_editor_view").then((m) => m.EditNameBinding);
  "/jobhunter/personal_info/edit_email": Page<{ email: string }> = () =>
    import("@/pages/job_hunter/personal_info/field_editor_view").then((m) => m.EditEmailBinding);
  "/jobhunter/conversation": Page = () =>
    import("@/pages/conversation/conversation_view").then((m) => m.ConversationBinding);
  "/jobhunter/conversation/message": Page = () =>
    import("@/pages/conversation/message/message_view").then((m) => m.MessageBinding);
  "/jobhunter/conversation/new_post": Page = () =>
    import("@/pages/conversation/posts/new_post_view").then((m) => m.NewPostBinding);
  "/jobhunter/conversation/concern": Page = () =>
    import("@/pages/conversation/posts/interest_view").then((m) => m.ConcernBinding);
  "/jobhunter/conversation/check": Page = () =>
    import("@/pages/conversation/posts/interest_view").then((m) => m.CheckBinding);
  "/jobhunter/conversation/search": Page = () =>
    import("@/pages/conversation/search/conversation_search_view").then((m) => m.ConversationSearchBinding);
  "/jobhunter/personal_info/edit_wechat": Page<{ wechat: string }> = () =>
    import("@/pages/job_hunter/personal_info/field_editor_view").then((m) => m.EditWechatBinding);
  "/jobhunter/me/communication_history": Page<{ type: number }> = () =>
    import("@/pages/job_hunter/me/communication_history/communication_history_view").then(
      (m) => m.CommunicationHistoryBinding,
    );
  "/jobhunter/me/collection_record": Page = () =>
    import("@/pages/job_hunter/me/collection_record/collection_record_view").then((m) => m.CollectionRecordBinding);
  "/jobhunter/me/wait_interview": Page = () =>
    import("@/pages/job_hunter/me/wait_interview/wait_interview_view").then((m) => m.WaitInterviewBinding);
  "/jobhunter/chat/chat_view": Page<{ arg: ChatArgModel }> = () =>
    import("@/pages/conversation/chat/chat_view").then((m) => m.ChatViewBinding);
  "/jobhunter/chat/chat_call_view": Page<{ arg: ChatCallArg }> = () =>
    import("@/pages/conversation/call/chat_call_view").then((m) => m.ChatCallBinding);
  "/job_hunter/chat/chat_add_usualmsg_view": Page<{
    /**
     * Null has to be passed outright, because the key is required; `toChatAddUsualMsgPage` fills
     * it in when its caller names no phrase. The values inside are `unknown`, so the page must
     * check or cast each one before use, and the compiler won't notice a field that has been
     * renamed elsewhere.
     */
    msg: Record<string, unknown> | null;
    /**
     * Required and without a default, unlike `msg`, so whoever opens the page has to choose a tag.
     * `toChatAddUsualMsgPage` takes it as its first parameter for that reason, although it comes
     * second here.
     */
    pageTag: ChatAddUsualMsgLastPageTag;
  }> = () => import("@/pages/conversation/chat/phrases/chat_add_usualmsg_view").then((m) => m.ChatAddUsualMsgBinding);
  "/job_hunter/chat/chat_manage_usualmsg_view": Page = () =>
    import("@/pages/conversation/chat/phrases/chat_manage_usualmsg_view").then((m) => m.ChatManageUsualMsgBinding);
  "/jobhunter/conversation/notify_system": Page = () =>
    import("@/pages/conversation/notify_system/notify_system_view").then((m) => m.NotifySystemBinding);
  "/jobhunter/conversation/chat_set": Page<{ data: ChatArgModel }> = () =>
    import("@/pages/conversation/settings/chat_set_view").then((m) => m.ChatSetBinding);
  "/jobhunter/conversation/chat_near_record": Page<{ data: ChatArgModel }> = () =>
    import("@/pages/conversation/chat/near_record/chat_near_record_view").then((m) => m.ChatNearRecordBinding);
  "/jobhunter/conversation/chat_offer_detail": Page<{ offerRecordId: string }> = () =>
    import("@/pages/conversation/chat/notices/chat_offer_detail_view").then((m) => m.ChatOfferDetailBinding);
  "/jobhunter/conversation/not_interested": Page = () =>
    import("@/pages/conversation/not_interested/not_interested_view").then((m) => m.NotInterestedBinding);
  "/jobhunter/conversation/chat_report": Page<{
    /**
     * The first four fields come from the caller of `toChatReportPage`, in this same order, and
     * the fifth is added there. As three of the four are numbers, the compiler can't tell them
     * apart: `toChatReportPage(7, "A", 30, 12)` gives user 7, résumé 30 and position 12, and a
     * call with 30 and 12 swapped compiles just as well.
     */
    targetUserId: number;
    /**
     * The only string among the four that the caller gives, so putting it in the wrong place is a
     * type error, unlike a mix-up of the numbers around it.
     */
    targetUsername: string;
    /**
     * Neither this nor `positionId` may be null or left out, so a caller must have both numbers at
     * hand before it opens the page. Both fields return under the same names in the arguments of
     * the evidence page.
     */
    resumeId: number;
    positionId: number;
    /**
     * Not the caller's to choose when the page is opened through `toChatReportPage`: that link
     * derives it from the user's role, and it names the side complained about. Code that opens the
     * address directly has to keep to the same rule, for a recruiter `ReportType.jobSeeker`.
     */
    type: ReportType;
  }> = () => import("@/pages/conversation/complaint/chat_report_view").then((m) => m.ChatReportBinding);
  "/jobhunter/conversation/chat_report_evidence": Page<{
    /**
     * The link to this page uses `navigator.replace`, so the page where the reason was chosen no
     * longer lies beneath it. Whatever is needed from there has to travel in these seven fields,
     * and all of them are required. `toChatReportEvidencePage` takes its parameter type from this
     * very declaration, so a field added here is demanded of its callers at once.
     */
    respondent: number;
    /**
     * Kept apart from the numeric `respondent` by its type: one is a string and the other a
     * number, so neither can be passed for the other by mistake.
     */
    respondentHx: string;
    /**
     * One number, whereas the reasons below share a string: a report has a single type here but
     * may name more than one reason.
     */
    typeId: number;
    /**
     * A single string despite the plural name, so a caller that holds a list must join it first.
     * The type says nothing of the separator; the code that builds the string and the code that
     * reads it have to agree on that themselves, and a change on one side compiles without
     * complaint.
     */
    reasonIds: string;
    /**
     * Carried over under the same name as in the arguments of the page before. Since the fields
     * are passed by name here, and not by position as in `toChatReportPage`, this number and the
     * next are harder to confuse.
     */
    resumeId: number;
    positionId: number;
    /**
     * Required like the rest, so a caller without a text must pass an empty string; null and
     * undefined are both refused by the type.
     */
    label: string;
  }> = () =>
    import("@/pages/conversation/complaint/chat_report_evidence_view").then((m) => m.ChatReportEvidenceBinding);
  "/jobhunter/conversation/report_record": Page = () =>
    import("@/pages/conversation/complaint/report_record_view").then((m) => m.ReportRecordBinding);
  "/jobhunter/conversation/report_record_info": Page<{ data: ReportRecordListModelRecords }> = () =>
    import("@/pages/conversation/complaint/report_record_info_view").then((m) => m.ReportRecordInfoBinding);
  "/jobhunter/conversation/report_record_schedule": Page<{ data: ReportRecordListModelRecords }> = () =>
    import("@/pages/conversation/complaint/report_record_info_view").then((m) => m.ReportRecordScheduleBinding);
  "/jobhunter/conversation/privacy_status": Page<{ chatModel: ChatArgModel }> = () =>
    import("@/pages/conversation/settings/privacy_status_view").then((m) => m.PrivacyStatusBinding);
  "/jobhunter/conversation/interview": Page<{ interviewRecordId: number }> = () =>
    import("@/pages/conversation/interview/interview_view").then((m) => m.InterviewBinding);
  "/jobhunter/conversation/sendLocationList": Page<undefined, ChatSendLocationModel> = () =>
    import("@/pages/conversation/chat/send_location/chat_send_location_view").then((m) => m.ChatSendLocationBinding);
  "/jobhunter/me/setting": Page = () =>
    import("@/pages/setting/nav_me_setting_view").then((m) => m.NavMeSettingBinding);
  "/jobhunter/me/setting/account_safe": Page = () =>
    import("@/pages/setting/account/account_setting_view").then((m) => m.AccountSettingBinding);
  "/jobhunter/me/setting/change_phone": Page = () =>
    import("@/pages/setting/change_phone/change_phone_view").then((m) => m.ChangePhoneBinding);
  "/jobhunter/me/setting/notification_reminder": Page = () =>
    import("@/pages/setting/notifications/notification_view").then((m) => m.NotificationBinding);
  "/jobhunter/me/setting/privacy_protection": Page = () =>
    import("@/pages/setting/watched/job_seeker_privacy_view").then((m) => m.JobSeekerPrivacyBinding);
  "/jobhunter/me/setting/boss_watch_auth": Page = () =>
    import("@/pages/setting/watched/boss_watch_auth_view").then((m) => m.BossWatchAuthBinding);
  "/jobhunter/me/setting/shild_company/shield_company": Page = () =>
    import("@/pages/setting/shielded/shield_company_view").then((m) => m.ShieldCompanyBinding);
  /** Closes with the companies that have been shielded. */
  "/jobhunter/me/setting/shild_company/add_shield_company": Page<undefined, readonly CorporationModel[]> = () =>
    import("@/pages/setting/shielded/add_shield_company_view").then((m) => m.AddShieldCompanyBinding);
  "/jobhunter/me/setting/greeting": Page = () =>
    import("@/pages/setting/greeting/greeting_view").then((m) => m.GreetingBinding);
  "/jobhunter/me/resume_upload": Page = () =>
    import("@/pages/job_hunter/resume/files/resume_upload_view").then((m) => m.ResumeUploadBinding);
  "/jobhunter/me/resume_manage": Page = () =>
    import("@/pages/job_hunter/resume/files/resume_manage_view").then((m) => m.ResumeManageBinding);
  "/jobhunter/me/resume_rename": Page<{ args: ChatResumeModel }> = () =>
    import("@/pages/job_hunter/resume/files/resume_rename_view").then((m) => m.ResumeReanemBinding);
  "/jobhunter/me/setting/account_safe/remove_account": Page = () =>
    import("@/pages/setting/remove_account/remove_account_view").then((m) => m.RemoveAccountBinding);
  "/jobhunter/me/setting/account_safe/remove_account_verify": Page = () =>
    import("@/pages/setting/own_code/own_code_view").then((m) => m.RemoveAccountVerifyBinding);
  "/jobhunter/me/setting/account_safe/un_binding_wx": Page = () =>
    import("@/pages/setting/own_code/own_code_view").then((m) => m.UnBindingWxBinding);
  "/jobhunter/me/setting/account_safe/binding_wx": Page<{ wxEncryptedData: string | null }> = () =>
    import("@/pages/setting/own_code/own_code_view").then((m) => m.BindingWxBinding);
  "/jobhunter/job_expect/job_expect_tips": Page = () =>
    import("@/pages/job_hunter/job_expect/job_expect_tips/job_expect_tips_view").then((m) => m.JobExpectTipsBinding);
  /** The skills chosen so far as an experience keeps them: names, joined by ",". */
  "/jobhunter/skill_list": Page<{ vocation: number; lastSelectSkill: string | null }, readonly TreeEntry[]> = () =>
    import("@/pages/job_hunter/resume/skills/skill_list_view").then((m) => m.SkillListBinding);
  "/jobhunter/me/certification_list": Page<{ lastSelect: string | null }> = () =>
    import("@/pages/job_hunter/resume/certificates/certification_list_view").then((m) => m.CertificationListBinding);
  "/jobhunter/me/certification_list/certification_search": Page<
    { sourceList: DefaultModel[]; currentSelNum: number },
    DefaultModel
  > = () =>
    import("@/pages/job_hunter/resume/certificates/certification_search_view").then(
      (m) => m.CertificationSearchBinding,
    );
  "/jobhunter/map": Page = () =>
    import("@/pages/job_hunter/home/map/recruitment_map_view").then((m) => m.RecruitmentMapBinding);
  "/jobhunter/me/resume_score": Page = () =>
    import("@/pages/job_hunter/resume/score/resume_score_view").then((m) => m.ResumeScoreBinding);
  "/help_center/home": Page = () =>
    import("@/pages/help_center/help_center_home_view").then((m) => m.HelpCenterHomeBinding);
  "/help_center/home/detail": Page = () =>
    import("@/pages/help_center/detail/help_detail_view").then((m) => m.HelpDetailBinding);
  "/me/industry_map": Page = () =>
    import("@/pages/industry_map/catalogue/industry_map_view").then((m) => m.IndustryMapBinding);
  "/me/industry_mapdetail": Page<{ code: number | null; name: string | null }> = () =>
    import("@/pages/industry_map/detail/industry_map_detail_view").then((m) => m.IndustryMapDetailBinding);
  "/about/about": Page = () => import("@/pages/about/about_view").then((m) => m.AboutBinding);
  "/about/detail": Page = () => import("@/pages/about/detail/about_detail_view").then((m) => m.AboutDetailBinding);
  "/feed_back/home": Page<undefined, boolean> = () =>
    import("@/pages/feedback/feedback_view").then((m) => m.FeedbackBinding);
  "/feed_back/my": Page = () => import("@/pages/feedback/my/my_feedback_view").then((m) => m.MyFeedbackBinding);
}

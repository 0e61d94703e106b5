import type { Pages, RouteTable } from "@/core/navigator";

/** The pages of the job seeker, and those that both roles share. */
export const AppPages = {
  routes: {
    "/city_list": () => import("@/pages/city_list/city_list_binding").then((m) => m.CityListBinding),
    "/jobhunter/job_list/job_search": () =>
      import("@/pages/job_hunter/job_list/job_search/job_search_binding").then((m) => m.JobSearchBinding),
    "/jobhunter/home": () => import("@/pages/home/home_binding").then((m) => m.HomeBinding),
    "/jobhunter/job_expect/job_expect_manager": () =>
      import("@/pages/job_hunter/job_expect/job_expect_manager/job_expect_manager_binding").then(
        (m) => m.JobExpectManagerBinding,
      ),
    "/jobhunter/job_expect": () =>
      import("@/pages/job_hunter/job_expect/job_expect_binding").then((m) => m.JobExpectBinding),
    "/jobhunter/business_list": () =>
      import("@/pages/job_hunter/business_list/business_list_binding").then((m) => m.BusinessListBinding),
    "/jobhunter/job_list": () => import("@/pages/job_hunter/job_list/job_list_binding").then((m) => m.JobListBinding),
    "/jobhunter/home/job_company_search": () =>
      import("@/pages/job_hunter/home/job_company_search/job_company_search_binding").then(
        (m) => m.JobCompanySearchBinding,
      ),
    "/jobhunter/home/post_search_result": () =>
      import("@/pages/job_hunter/home/post_search_result/post_search_result_binding").then(
        (m) => m.PostSearchResultBinding,
      ),
    "/jobhunter/edit_my_address": () =>
      import("@/pages/job_hunter/edit_my_address/edit_my_address_binding").then((m) => m.EditMyAddressBinding),
    "/jobhunter/me/rsume_online": () =>
      import("@/pages/job_hunter/resume/online/rsume_online_binding").then((m) => m.RsumeOnlineBinding),
    "/jobhunter/personal_info": () =>
      import("@/pages/job_hunter/personal_info/personal_info_binding").then((m) => m.PersonalInfoBinding),
    "/jobhunter/personal_info/choose_platform_avatar": () =>
      import("@/pages/job_hunter/personal_info/choose_platform_avatar/choose_platform_avatar_binding").then(
        (m) => m.ChoosePlatformAvatarBinding,
      ),
    "/jobhunter/personal_info/edit_name": () =>
      import("@/pages/job_hunter/personal_info/edit_name/edit_name_binding").then((m) => m.EditNameBinding),
    "/jobhunter/personal_info/edit_email": () =>
      import("@/pages/job_hunter/personal_info/edit_email/edit_email_binding").then((m) => m.EditEmailBinding),
    "/jobhunter/conversation": () =>
      import("@/pages/conversation/conversation_binding").then((m) => m.ConversationBinding),
    "/jobhunter/conversation/message": () =>
      import("@/pages/conversation/message/message_binding").then((m) => m.MessageBinding),
    "/jobhunter/conversation/new_post": () =>
      import("@/pages/conversation/posts/posts_binding").then((m) => m.NewPostBinding),
    "/jobhunter/conversation/concern": () =>
      import("@/pages/conversation/posts/posts_binding").then((m) => m.ConcernBinding),
    "/jobhunter/conversation/check": () =>
      import("@/pages/conversation/posts/posts_binding").then((m) => m.CheckBinding),
    "/jobhunter/conversation/search": () =>
      import("@/pages/conversation/search/conversation_search_binding").then((m) => m.ConversationSearchBinding),
    "/jobhunter/personal_info/edit_wechat": () =>
      import("@/pages/job_hunter/personal_info/edit_wechat/edit_wechat_binding").then((m) => m.EditWechatBinding),
    "/jobhunter/me/communication_history": () =>
      import("@/pages/job_hunter/me/communication_history/communication_history_binding").then(
        (m) => m.CommunicationHistoryBinding,
      ),
    "/jobhunter/me/collection_record": () =>
      import("@/pages/job_hunter/me/collection_record/collection_record_binding").then(
        (m) => m.CollectionRecordBinding,
      ),
    "/jobhunter/me/wait_interview": () =>
      import("@/pages/job_hunter/me/wait_interview/wait_interview_binding").then((m) => m.WaitInterviewBinding),
    "/jobhunter/chat/chat_view": () => import("@/pages/conversation/chat/chat_binding").then((m) => m.ChatViewBinding),
    "/jobhunter/chat/chat_call_view": () =>
      import("@/pages/conversation/call/chat_call_binding").then((m) => m.ChatCallBinding),
    "/job_hunter/chat/chat_add_usualmsg_view": () =>
      import("@/pages/conversation/chat/phrases/chat_add_usualmsg_binding").then((m) => m.ChatAddUsualMsgBinding),
    "/job_hunter/chat/chat_manage_usualmsg_view": () =>
      import("@/pages/conversation/chat/phrases/chat_manage_usualmsg_binding").then((m) => m.ChatManageUsualMsgBinding),
    "/jobhunter/conversation/notify_system": () =>
      import("@/pages/conversation/notify_system/notify_system_binding").then((m) => m.NotifySystemBinding),
    "/jobhunter/conversation/chat_set": () =>
      import("@/pages/conversation/settings/chat_set_binding").then((m) => m.ChatSetBinding),
    "/jobhunter/conversation/chat_near_record": () =>
      import("@/pages/conversation/chat/near_record/chat_near_record_binding").then((m) => m.ChatNearRecordBinding),
    "/jobhunter/conversation/chat_offer_detail": () =>
      import("@/pages/conversation/chat/notices/chat_offer_detail_binding").then((m) => m.ChatOfferDetailBinding),
    "/jobhunter/conversation/not_interested": () =>
      import("@/pages/conversation/not_interested/not_interested_binding").then((m) => m.NotInterestedBinding),
    "/jobhunter/conversation/chat_report": () =>
      import("@/pages/conversation/complaint/chat_report_binding").then((m) => m.ChatReportBinding),
    "/jobhunter/conversation/chat_report_evidence": () =>
      import("@/pages/conversation/complaint/chat_report_evidence_binding").then((m) => m.ChatReportEvidenceBinding),
    "/jobhunter/conversation/report_record": () =>
      import("@/pages/conversation/complaint/report_record_binding").then((m) => m.ReportRecordBinding),
    "/jobhunter/conversation/report_record_info": () =>
      import("@/pages/conversation/complaint/report_record_info_binding").then((m) => m.ReportRecordInfoBinding),
    "/jobhunter/conversation/report_record_schedule": () =>
      import("@/pages/conversation/complaint/report_record_info_binding").then((m) => m.ReportRecordScheduleBinding),
    "/jobhunter/conversation/privacy_status": () =>
      import("@/pages/conversation/settings/privacy_status_binding").then((m) => m.PrivacyStatusBinding),
    "/jobhunter/conversation/interview": () =>
      import("@/pages/conversation/interview/interview_binding").then((m) => m.InterviewBinding),
    "/jobhunter/conversation/sendLocationList": () =>
      import("@/pages/conversation/chat/send_location/chat_send_location_binding").then(
        (m) => m.ChatSendLocationBinding,
      ),
    "/jobhunter/me/setting": () => import("@/pages/setting/nav_me_setting_binding").then((m) => m.NavMeSettingBinding),
    "/jobhunter/me/setting/account_safe": () =>
      import("@/pages/setting/account/account_setting_binding").then((m) => m.AccountSettingBinding),
    "/jobhunter/me/setting/change_phone": () =>
      import("@/pages/setting/change_phone/change_phone_binding").then((m) => m.ChangePhoneBinding),
    "/jobhunter/me/setting/notification_reminder": () =>
      import("@/pages/setting/notifications/notification_binding").then((m) => m.NotificationBinding),
    "/jobhunter/me/setting/privacy_protection": () =>
      import("@/pages/setting/watched/job_seeker_privacy_binding").then((m) => m.JobSeekerPrivacyBinding),
    "/jobhunter/me/setting/boss_watch_auth": () =>
      import("@/pages/setting/watched/boss_watch_auth_binding").then((m) => m.BossWatchAuthBinding),
    "/jobhunter/me/setting/shild_company/shield_company": () =>
      import("@/pages/setting/shielded/shield_company_binding").then((m) => m.ShieldCompanyBinding),
    "/jobhunter/me/setting/shild_company/add_shield_company": () =>
      import("@/pages/setting/shielded/add_shield_company_binding").then((m) => m.AddShieldCompanyBinding),
    "/jobhunter/me/setting/greeting": () =>
      import("@/pages/setting/greeting/greeting_binding").then((m) => m.GreetingBinding),
    "/jobhunter/me/resume_upload": () =>
      import("@/pages/job_hunter/resume/files/resume_upload_binding").then((m) => m.ResumeUploadBinding),
    "/jobhunter/me/resume_manage": () =>
      import("@/pages/job_hunter/resume/files/resume_manage_binding").then((m) => m.ResumeManageBinding),
    "/jobhunter/me/resume_rename": () =>
      import("@/pages/job_hunter/resume/files/resume_rename_binding").then((m) => m.ResumeReanemBinding),
    "/jobhunter/me/setting/account_safe/remove_account": () =>
      import("@/pages/setting/remove_account/remove_account_binding").then((m) => m.RemoveAccountBinding),
    "/jobhunter/me/setting/account_safe/remove_account_verify": () =>
      import("@/pages/setting/own_code/own_code_bindings").then((m) => m.RemoveAccountVerifyBinding),
    "/jobhunter/me/setting/account_safe/un_binding_wx": () =>
      import("@/pages/setting/own_code/own_code_bindings").then((m) => m.UnBindingWxBinding),
    "/jobhunter/me/setting/account_safe/binding_wx": () =>
      import("@/pages/setting/own_code/own_code_bindings").then((m) => m.BindingWxBinding),
    "/jobhunter/job_expect/job_expect_tips": () =>
      import("@/pages/job_hunter/job_expect/job_expect_tips/job_expect_tips_binding").then(
        (m) => m.JobExpectTipsBinding,
      ),
    "/jobhunter/skill_list": () =>
      import("@/pages/job_hunter/resume/skills/skill_list_binding").then((m) => m.SkillListBinding),
    "/jobhunter/me/certification_list": () =>
      import("@/pages/job_hunter/resume/certificates/certification_list_binding").then(
        (m) => m.CertificationListBinding,
      ),
    "/jobhunter/me/certification_list/certification_search": () =>
      import("@/pages/job_hunter/resume/certificates/certification_search_binding").then(
        (m) => m.CertificationSearchBinding,
      ),
    "/jobhunter/map": () =>
      import("@/pages/job_hunter/home/map/recruitment_map_binding").then((m) => m.RecruitmentMapBinding),
    "/jobhunter/me/resume_score": () =>
      import("@/pages/job_hunter/resume/score/resume_score_binding").then((m) => m.ResumeScoreBinding),
    "/help_center/home": () =>
      import("@/pages/help_center/help_center_home_binding").then((m) => m.HelpCenterHomeBinding),
    "/help_center/home/detail": () =>
      import("@/pages/help_center/detail/help_detail_binding").then((m) => m.HelpDetailBinding),
    "/me/industry_map": () =>
      import("@/pages/industry_map/catalogue/industry_map_binding").then((m) => m.IndustryMapBinding),
    "/me/industry_mapdetail": () =>
      import("@/pages/industry_map/detail/industry_map_detail_binding").then((m) => m.IndustryMapDetailBinding),
    "/about/about": () => import("@/pages/about/about_binding").then((m) => m.AboutBinding),
    "/about/detail": () => import("@/pages/about/detail/about_detail_binding").then((m) => m.AboutDetailBinding),
    "/feed_back/home": () => import("@/pages/feedback/feedback_binding").then((m) => m.FeedbackBinding),
    "/feed_back/my": () => import("@/pages/feedback/my/my_feedback_binding").then((m) => m.MyFeedbackBinding),
  } satisfies Partial<RouteTable<Pages>>,
};

import type { Pages, RouteTable } from "@/core/navigator";

/** The pages of the recruiter. */
export const RecruiterPages = {
  routes: {
    "/enterprise": () => import("@/pages/home/home_binding").then((m) => m.HomeBinding),
    "/enterprise/talent": () =>
      import("@/pages/job_management/nav_talent/nav_talent_binding").then((m) => m.NavTalentBinding),
    "/enterprise/search": () =>
      import("@/pages/job_management/nav_search/nav_search_binding").then((m) => m.NavSearchBinding),
    "/enterprise/message": () =>
      import("@/pages/job_management/message/nav_message_binding").then((m) => m.NavMessageBinding),
    "/enterprise/me": () => import("@/pages/job_management/nav_me/nav_me_binding").then((m) => m.NavMeBinding),
    "/job_management/personal_info": () =>
      import("@/pages/job_management/personal_info/recruiter_personal_info_binding").then(
        (m) => m.RecruiterPersonalInfoBinding,
      ),
    "/job_management/me/setting/change_out_name": () =>
      import("@/pages/job_management/personal_info/edit_out_name_binding").then((m) => m.EditOutNameBinding),
    "/job_management/me/setting/change_out_post": () =>
      import("@/pages/job_management/personal_info/edit_out_post_binding").then((m) => m.EditOutPostBinding),
    "/job_management/me/communication_history": () =>
      import("@/pages/job_management/nav_me/communication_history/recruiter_communication_history_binding").then(
        (m) => m.RecruiterCommunicationHistoryBinding,
      ),
    "/job_management/me/favorite_talent": () =>
      import("@/pages/job_management/nav_me/favorite_talent/recruiter_favorite_talent_binding").then(
        (m) => m.RecruiterFavoriteTalentBinding,
      ),
    "/job_management/me/wait_interview": () =>
      import("@/pages/job_management/interview/schedule/interview_waiting_binding").then(
        (m) => m.InterviewWaitingBinding,
      ),
    "/job_management/me/red_package": () =>
      import("@/pages/job_management/interview/management/nav_me_interview_manage_binding").then(
        (m) => m.NavMeInterviewManageBinding,
      ),
    "/job_management/me/setting": () =>
      import("@/pages/setting/nav_me_setting_binding").then((m) => m.NavMeSettingBinding),
    "/job_management/me/setting/account_safe": () =>
      import("@/pages/setting/account/account_safe_binding").then((m) => m.AccountSafeBinding),
    "/job_management/me/setting/account_setting": () =>
      import("@/pages/setting/account/account_setting_binding").then((m) => m.AccountSettingBinding),
    "/job_management/me/setting/permisson_setting": () =>
      import("@/pages/setting/permissions/permission_setting_binding").then((m) => m.PermissionSettingBinding),
    "/job_management/me/setting/notification_reminder": () =>
      import("@/pages/setting/notifications/notification_binding").then((m) => m.NotificationBinding),
    "/job_management/me/setting/privacy_protection": () =>
      import("@/pages/setting/privacy/privacy_protection_binding").then((m) => m.PrivacyProtectionBinding),
    "/job_management/me/setting/block_talent": () =>
      import("@/pages/setting/privacy/block_talent_binding").then((m) => m.BlockTalentBinding),
    "/job_management/me/setting/greeting": () =>
      import("@/pages/setting/greeting/greeting_binding").then((m) => m.GreetingBinding),
    "/job_management/publish_post": () =>
      import("@/pages/job_management/publish_post/publish_post_binding").then((m) => m.PublishPostBinding),
    "/job_management/title_of_position": () =>
      import("@/pages/job_management/post_choices/title_of_position/title_of_position_binding").then(
        (m) => m.TitleOfPositionBinding,
      ),
    "/job_management/job_description": () =>
      import("@/pages/job_management/post_choices/job_description/job_description_binding").then(
        (m) => m.JobDescriptionBinding,
      ),
    "/job_management/publish_post_full": () =>
      import("@/pages/job_management/publish_post/publish_post_full_binding").then((m) => m.PublishPostFullBinding),
    "/job_management/publish_post_part": () =>
      import("@/pages/job_management/publish_post/publish_post_part_binding").then((m) => m.PublishPostPartBinding),
    "/job_management/job_keyword": () =>
      import("@/pages/job_management/post_choices/job_keyword/job_keyword_binding").then((m) => m.JobKeywordBinding),
    "/job_management/select_work_address": () =>
      import("@/pages/job_management/work_address/select_work_address/select_work_address_binding").then(
        (m) => m.SelectWorkAddressBinding,
      ),
    "/job_management/select_work_address_list": () =>
      import("@/pages/job_management/work_address/select_work_address_list/select_work_address_list_binding").then(
        (m) => m.SelectWorkAddressListBinding,
      ),
    "/job_management/address_add": () =>
      import("@/pages/job_management/work_address/address_form/address_add_binding").then((m) => m.AddressAddBinding),
    "/job_management/profession_demand": () =>
      import("@/pages/job_management/post_choices/profession_demand/profession_demand_binding").then(
        (m) => m.ProfessionDemandBinding,
      ),
    "/job_management/nav_message/have_see_you": () =>
      import("@/pages/job_management/message/interaction/interaction_binding").then((m) => m.HaveSeeYouBinding),
    "/job_management/nav_message/interested": () =>
      import("@/pages/job_management/message/interaction/interaction_binding").then((m) => m.InterestedBinding),
    "/job_management/nav_message/not_fit": () =>
      import("@/pages/job_management/message/not_fit/message_not_fit_binding").then((m) => m.MessageNotFitBinding),
    "/job_management/talent/position_sort": () =>
      import("@/pages/job_management/posts/position_sort/position_sort_binding").then((m) => m.PositionSortBinding),
    "/job_management/talent/position_info": () =>
      import("@/pages/job_management/position_info/position_info_binding").then((m) => m.PositionInfoBinding),
    "/job_management/talent/notice_violation": () =>
      import("@/pages/job_management/posts/notice_violation/notice_violation_binding").then(
        (m) => m.NoticeViolationBinding,
      ),
    "/job_management/talent/publish_post_list": () =>
      import("@/pages/job_management/posts/publish_post_list/publish_post_list_binding").then(
        (m) => m.PublishPostListBinding,
      ),
    "/job_management/talent/publish_post_info": () =>
      import("@/pages/job_management/posts/publish_post_info/publish_post_info_binding").then(
        (m) => m.PublishPostInfoBinding,
      ),
    "/job_management/postManagePartTime": () =>
      import("@/pages/job_management/post_choices/part_time/part_time_binding").then((m) => m.PartTimeBinding),
    "/job_management/interviewDetailPage": () =>
      import("@/pages/job_management/interview/invitation/recruit_interview_detail_binding").then(
        (m) => m.RecruitInterviewDetailBinding,
      ),
    "/job_management/interviewStatusPage": () =>
      import("@/pages/job_management/interview/status/recruit_interview_status_binding").then(
        (m) => m.RecruitInterviewStatusBinding,
      ),
    "/job_management/interviewAddressPage": () =>
      import("@/pages/job_management/interview/place/recruit_interview_address_binding").then(
        (m) => m.RecruitInterviewAddressBinding,
      ),
    "/job_management/searchViewPage": () =>
      import("@/pages/job_management/nav_search/search_view/search_view_binding").then((m) => m.SearchViewBinding),
    "/job_management/scanQrCode": () =>
      import("@/pages/scan_qr_code/scan_qr_code_binding").then((m) => m.ScanQrCodeBinding),
    "/job_management/interviewLocationPage": () =>
      import("@/pages/job_management/interview/place/recruit_interview_location_binding").then(
        (m) => m.RecruitInterviewLocationBinding,
      ),
    "/job_management/interviewContactPage": () =>
      import("@/pages/job_management/interview/contacts/recruit_interview_add_contact_binding").then(
        (m) => m.RecruitInterviewAddContactBinding,
      ),
    "/job_management/common/company_address_add": () =>
      import("@/pages/job_management/work_address/address_form/company_address_add_binding").then(
        (m) => m.CompanyAddressAddBinding,
      ),
    "/job_management/common/company_address_edit": () =>
      import("@/pages/job_management/work_address/address_form/company_address_edit_binding").then(
        (m) => m.CompanyAddressEditBinding,
      ),
    "/privacy": () => import("@/pages/privacy/privacy_binding").then((m) => m.PrivacyBinding),
    "/job_management/interviewReportPage": () =>
      import("@/pages/job_management/interview/report/recruit_interview_report_binding").then(
        (m) => m.RecruitInterviewReportBinding,
      ),
    "/job_management/talent/post_edit_full": () =>
      import("@/pages/job_management/publish_post/publish_post_edit_full_binding").then(
        (m) => m.PublishPostEditFullBinding,
      ),
    "/job_management/talent/post_edit_part": () =>
      import("@/pages/job_management/publish_post/publish_post_edit_part_binding").then(
        (m) => m.PublishPostEditPartBinding,
      ),
  } satisfies Partial<RouteTable<Pages>>,
};

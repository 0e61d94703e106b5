/*
 * Links the recruiter's routes to dynamic imports of their views, so a page's code is requested
 * when its function runs. Type arguments state what a page takes, what it closes with and, for the
 * post list, the message it can be told. Publishing shows the flow: `PostBasics` goes to the
 * full-time or part-time step, while the pages for keywords, addresses and hours take the choice
 * so far and close with the new one. This module and `./pages` import each other, which works
 * because both use `import type` and nothing of the cycle is left at run time.
 */
import type { Page } from "@/core/layer";
import type { TreeEntry } from "@/model/fields";
import type { InterviewRecordModel, RecruitInterviewContactModel } from "@/model/interview/interview_record_model";
import type { KeywordDatum } from "@/model/keyword_model";
import type { MapAroundDatum } from "@/model/map_around_model";
import type { PostDetailModel } from "@/model/post_detail_model";
import type { PartTimeHours } from "@/model/post_details";
import type { JobDatum } from "@/model/post_dicts_model";
import type {
  ChatSendLocationModel,
  CompanyAddressSelfListModelRows,
} from "@/model/recruit_talent/company_address_self_list_model";
import type { ListByScoreModelList as Talent } from "@/model/recruit_talent/list_by_score_model";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import type { KnownAddress } from "@/widgets/places/place_choice";
import type { InvitationType, ProfileInfoEditType } from "./page_modes";
import type { ChosenHours, PostBasics } from "./pages";

/** The pages of the recruiter. */
export class RecruiterPages {
  /**
   * The one instance, built while the class is evaluated and spread into `laterPages`. Being
   * static, it sits on the class and not on the instance, so the spread doesn't turn `routes` into
   * a route and `Pages` doesn't inherit it as one. Creating the instance only stores the
   * functions; none of the imports below starts. It may stand above the route fields because those
   * are set when the constructor runs. `readonly` prevents another assignment to `routes`, not
   * changes to the fields of the object.
   */
  static readonly routes = new RecruiterPages();

  "/enterprise": Page = () => import("@/pages/home/home_view").then((m) => m.HomeBinding);
  "/enterprise/talent": Page = () =>
    import("@/pages/job_management/nav_talent/nav_talent_view").then((m) => m.NavTalentBinding);
  "/enterprise/search": Page = () =>
    import("@/pages/job_management/nav_search/nav_search_view").then((m) => m.NavSearchBinding);
  "/enterprise/message": Page = () =>
    import("@/pages/job_management/message/nav_message_view").then((m) => m.NavMessageBinding);
  "/enterprise/me": Page = () => import("@/pages/job_management/nav_me/nav_me_view").then((m) => m.NavMeBinding);
  "/job_management/personal_info": Page<{ editType: ProfileInfoEditType }> = () =>
    import("@/pages/job_management/personal_info/recruiter_personal_info_view").then(
      (m) => m.RecruiterPersonalInfoBinding,
    );
  "/job_management/me/setting/change_out_name": Page<{ outName: string | null }> = () =>
    import("@/pages/job_management/personal_info/edit_out_name_view").then((m) => m.EditOutNameBinding);
  "/job_management/me/setting/change_out_post": Page<{ outPost: string | null }> = () =>
    import("@/pages/job_management/personal_info/edit_out_post_view").then((m) => m.EditOutPostBinding);
  "/job_management/me/communication_history": Page<{ type: number }> = () =>
    import("@/pages/job_management/nav_me/communication_history/recruiter_communication_history_view").then(
      (m) => m.RecruiterCommunicationHistoryBinding,
    );
  "/job_management/me/favorite_talent": Page = () =>
    import("@/pages/job_management/nav_me/favorite_talent/recruiter_favorite_talent_view").then(
      (m) => m.RecruiterFavoriteTalentBinding,
    );
  "/job_management/me/wait_interview": Page = () =>
    import("@/pages/job_management/interview/schedule/interview_waiting_view").then((m) => m.InterviewWaitingBinding);
  "/job_management/me/red_package": Page<{ type: number | null }> = () =>
    import("@/pages/job_management/interview/management/nav_me_interview_manage_view").then(
      (m) => m.NavMeInterviewManageBinding,
    );
  "/job_management/me/setting": Page = () =>
    import("@/pages/setting/nav_me_setting_view").then((m) => m.NavMeSettingBinding);
  "/job_management/me/setting/account_safe": Page = () =>
    import("@/pages/setting/account/account_safe_view").then((m) => m.AccountSafeBinding);
  "/job_management/me/setting/account_setting": Page = () =>
    import("@/pages/setting/account/account_setting_view").then((m) => m.AccountSettingBinding);
  "/job_management/me/setting/permisson_setting": Page = () =>
    import("@/pages/setting/permissions/permission_setting_view").then((m) => m.PermissionSettingBinding);
  "/job_management/me/setting/notification_reminder": Page = () =>
    import("@/pages/setting/notifications/notification_view").then((m) => m.NotificationBinding);
  "/job_management/me/setting/privacy_protection": Page = () =>
    import("@/pages/setting/privacy/privacy_protection_view").then((m) => m.PrivacyProtectionBinding);
  "/job_management/me/setting/block_talent": Page = () =>
    import("@/pages/setting/privacy/block_talent_view").then((m) => m.BlockTalentBinding);
  "/job_management/me/setting/greeting": Page = () =>
    import("@/pages/setting/greeting/greeting_view").then((m) => m.GreetingBinding);
  /** 0 for a newcomer's first post, 1 from the list of posts, 2 from the home page: it ends where it began. */
  "/job_management/publish_post": Page<number> = () =>
    import("@/pages/job_management/publish_post/publish_post_view").then((m) => m.PublishPostBinding);
  "/job_management/title_of_position": Page<undefined, JobDatum> = () =>
    import("@/pages/job_management/post_choices/title_of_position/title_of_position_view").then(
      (m) => m.TitleOfPositionBinding,
    );
  /** The text so far, and who hears of each new one that could be saved; closes with the last. */
  "/job_management/job_description": Page<{ duty: string; onWritten: (duty: string) => void }, string> = () =>
    import("@/pages/job_management/post_choices/job_description/job_description_view").then(
      (m) => m.JobDescriptionBinding,
    );
  "/job_management/publish_post_full": Page<PostBasics> = () =>
    import("@/pages/job_management/publish_post/post_requirements_view").then((m) => m.PublishPostFullBinding);
  "/job_management/publish_post_part": Page<PostBasics> = () =>
    import("@/pages/job_management/publish_post/post_requirements_view").then((m) => m.PublishPostPartBinding);
  "/job_management/job_keyword": Page<
    { jobDatum: JobDatum; keywordDatumList: readonly KeywordDatum[] },
    readonly KeywordDatum[]
  > = () => import("@/pages/job_management/post_choices/job_keyword/job_keyword_view").then((m) => m.JobKeywordBinding);
  /** The address chosen so far; an empty one for none. */
  "/job_management/select_work_address": Page<KnownAddress, MapAroundDatum> = () =>
    import("@/pages/job_management/work_address/select_work_address/select_work_address_view").then(
      (m) => m.SelectWorkAddressBinding,
    );
  /** The address chosen so far; an empty one for none. */
  "/job_management/select_work_address_list": Page<CompanyAddressSelfListModelRows, CompanyAddressSelfListModelRows> =
    () =>
      import("@/pages/job_management/work_address/select_work_address_list/select_work_address_list_view").then(
        (m) => m.SelectWorkAddressListBinding,
      );
  /** Closes with true once the address is saved, as the next two do. */
  "/job_management/address_add": Page<undefined, boolean> = () =>
    import("@/pages/job_management/work_address/address_form/address_form_view").then((m) => m.AddressAddBinding);
  /** The codes chosen so far, joined by ",". */
  "/job_management/profession_demand": Page<{ lastSelectBusiness: string }, readonly TreeEntry[]> = () =>
    import("@/pages/job_management/post_choices/profession_demand/profession_demand_view").then(
      (m) => m.ProfessionDemandBinding,
    );
  "/job_management/nav_message/have_see_you": Page = () =>
    import("@/pages/job_management/message/interaction/interaction_view").then((m) => m.HaveSeeYouBinding);
  "/job_management/nav_message/interested": Page = () =>
    import("@/pages/job_management/message/interaction/interaction_view").then((m) => m.InterestedBinding);
  "/job_management/nav_message/not_fit": Page = () =>
    import("@/pages/job_management/message/not_fit/message_not_fit_view").then((m) => m.MessageNotFitBinding);
  "/job_management/talent/position_sort": Page<undefined, { isRefreshTabData: boolean }> = () =>
    import("@/pages/job_management/posts/position_sort/position_sort_view").then((m) => m.PositionSortBinding);
  "/job_management/talent/position_info": Page<{
    /**
     * The three ids in this object have the same type, so only their keys tell them apart.
     * `toTalentPositionInfo` takes them by position in this same order; whoever reorders them
     * there has to change its callers as well.
     */
    userId: number;
    /**
     * Given in addition to `userId`, so the page needs no lookup from the person to the resume
     * before it can ask for one.
     */
    resumeId: number;
    /**
     * Not nullable, unlike `postId` of `searchViewPage`. A search that was opened with null
     * therefore has to settle on a number before it can lead here.
     */
    postId: number;
    /**
     * Required in the route, although callers of the navigator may omit it: the navigator fills in
     * false. Code that opens the route directly has to state it.
     */
    isSearchPage: boolean;
    /** What the list has told of them already. */
    known?: Talent;
  }> = () => import("@/pages/job_management/position_info/position_info_view").then((m) => m.PositionInfoBinding);
  "/job_management/talent/notice_violation": Page = () =>
    import("@/pages/job_management/posts/notice_violation/notice_violation_view").then((m) => m.NoticeViolationBinding);
  /** Is told when a post has been published. */
  "/job_management/talent/publish_post_list": Page<undefined, null, "published"> = () =>
    import("@/pages/job_management/posts/publish_post_list/publish_post_list_view").then(
      (m) => m.PublishPostListBinding,
    );
  /** Closes with true once the post has been closed or opened. */
  "/job_management/talent/publish_post_info": Page<{ data: PublishPostManagerListModelRows }, boolean> = () =>
    import("@/pages/job_management/posts/publish_post_info/publish_post_info_view").then(
      (m) => m.PublishPostInfoBinding,
    );
  "/job_management/postManagePartTime": Page<PartTimeHours | undefined, ChosenHours> = () =>
    import("@/pages/job_management/post_choices/part_time/part_time_view").then((m) => m.PartTimeBinding);
  /** Invites on the terms of an earlier interview, or changes them. */
  "/job_management/interviewDetailPage": Page<{
    /**
     * `toRecruiterInterviewDetailPage` opens this route with `replace`, so the page that knew the
     * chat gives up its place. What the form needs of it has to come along in these arguments.
     */
    chatSessionId: number;
    /**
     * The values start at 1, with `AGAIN` 1 and `CHANGE` 2, so neither is falsy. `CHANGE` gets its
     * number by counting on, and a member inserted before it would shift it.
     */
    pageType: InvitationType;
    /**
     * Never null: this form works from an interview that exists. A first invitation, which has no
     * record yet, belongs to `interviewStatusPage`.
     */
    interviewRecord: InterviewRecordModel;
  }> = () =>
    import("@/pages/job_management/interview/invitation/recruit_interview_detail_view").then(
      (m) => m.RecruitInterviewDetailBinding,
    );
  /** The interview of a chat; where there is none yet, the page invites to one. */
  "/job_management/interviewStatusPage": Page<{
    /**
     * The navigator derives its parameter type from this object, leaving out `lastPage`. A field
     * that is added or renamed here therefore shows up as a compile error at the callers, and no
     * second list needs to be kept in step.
     */
    chatSessionId: number;
    /**
     * Where the chat has no interview yet, there is no record to take the post from, so the opener
     * has to name it. It may not be null.
     */
    postId: number;
    /**
     * A number, whereas `targetHxId` is text. The compiler rejects one in place of the other, but
     * it can't catch a mix-up with `postId` or `resumeId`.
     */
    targetUserId: number;
    /**
     * Kept under the same key as in `interviewReportPage`, so the value can be handed on by name.
     */
    resumeId: number;
    /**
     * Must be text, while `name` in `ChatCallArg` may be null. An opener whose source allows null
     * has to decide on a text before it opens this page.
     */
    targetUserName: string;
    /**
     * Goes together with `targetUserId`, just as the two do in `ChatCallArg`; both have to
     * describe the same person, which the types can't check.
     */
    targetHxId: string;
    /**
     * Callers of `toRecruiterInterviewStatusPage` can't choose this: it always sends 1. Code that
     * opens the route without that link has to supply the number itself.
     */
    lastPage: number;
  }> = () =>
    import("@/pages/job_management/interview/status/recruit_interview_status_view").then(
      (m) => m.RecruitInterviewStatusBinding,
    );
  "/job_management/interviewAddressPage": Page<{ location: ChatSendLocationModel | null }, ChatSendLocationModel> =
    () =>
      import("@/pages/job_management/interview/place/recruit_interview_address_view").then(
        (m) => m.RecruitInterviewAddressBinding,
      );
  "/job_management/searchViewPage": Page<{ postId: number | null; postName: string | null; key: string }> = () =>
    import("@/pages/job_management/nav_search/search_view/search_view_view").then((m) => m.SearchViewBinding);
  /** Closes with the text of the code. */
  "/job_management/scanQrCode": Page<undefined, string> = () =>
    import("@/pages/scan_qr_code/scan_qr_code_view").then((m) => m.ScanQrCodeBinding);
  /** The address chosen so far; an empty one for none. */
  "/job_management/interviewLocationPage": Page<KnownAddress, ChatSendLocationModel> = () =>
    import("@/pages/job_management/interview/place/recruit_interview_location_view").then(
      (m) => m.RecruitInterviewLocationBinding,
    );
  "/job_management/interviewContactPage": Page<
    { contact?: RecruitInterviewContactModel },
    RecruitInterviewContactModel
  > = () =>
    import("@/pages/job_management/interview/contacts/recruit_interview_add_contact_view").then(
      (m) => m.RecruitInterviewAddContactBinding,
    );
  "/job_management/common/company_address_add": Page<undefined, boolean> = () =>
    import("@/pages/job_management/work_address/address_form/address_form_view").then(
      (m) => m.CompanyAddressAddBinding,
    );
  "/job_management/common/company_address_edit": Page<CompanyAddressSelfListModelRows, boolean> = () =>
    import("@/pages/job_management/work_address/address_form/address_form_view").then(
      (m) => m.CompanyAddressEditBinding,
    );
  "/privacy": Page = () => import("@/pages/privacy/privacy_view").then((m) => m.PrivacyBinding);
  "/job_management/interviewReportPage": Page<{
    /**
     * Passed as plain text, so the type doesn't settle a format. Opener and page have to agree on
     * it, and a change of format must be made on both sides.
     */
    interviewTime: string;
    /**
     * The key differs from `postId` in `interviewStatusPage`. Passing those arguments on unchanged
     * would leave this field missing, which the compiler reports.
     */
    positionId: number;
    /**
     * The numeric one of the pair; `respondentHx` next to it is text. Both are required, so the
     * page need not derive one from the other.
     */
    respondent: number;
    /**
     * Has to belong to the same person as `respondent`. Since the two arrive separately, an opener
     * should take them from one source.
     */
    respondentHx: string;
    /**
     * Like the other numbers here it is neither optional nor nullable, so an opener that lacks the
     * resume's id can't open this page without finding it first.
     */
    resumeId: number;
    /**
     * Only the id travels, where `interviewDetailPage` receives the whole record. That is why the
     * time, the position and the respondent are listed as arguments of their own.
     */
    interviewRecordId: number;
  }> = () =>
    import("@/pages/job_management/interview/report/recruit_interview_report_view").then(
      (m) => m.RecruitInterviewReportBinding,
    );
  "/job_management/talent/post_edit_full": Page<{ data: PostDetailModel }> = () =>
    import("@/pages/job_management/publish_post/post_edit_view").then((m) => m.PublishPostEditFullBinding);
  "/job_management/talent/post_edit_part": Page<{ data: PostDetailModel }> = () =>
    import("@/pages/job_management/publish_post/post_edit_view").then((m) => m.PublishPostEditPartBinding);
}

import type { PageType } from "@/core/navigator";
import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import type { ChatArgModel } from "@/model/chat_arg_model";
import type { CompanyAlbum } from "@/model/company_detail_model";
import type { CompanyModel } from "@/model/company_model";
import type { CorporationModel } from "@/model/corporation_model";
import type { DefaultModel } from "@/model/default_model";
import type { TreeEntry } from "@/model/fields";
import type { InterviewRecordModel, RecruitInterviewContactModel } from "@/model/interview/interview_record_model";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { JobModel } from "@/model/job_model";
import type { KeywordDatum } from "@/model/keyword_model";
import type { MapAroundDatum } from "@/model/map_around_model";
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import type { PostDetailModel } from "@/model/post_detail_model";
import type { JobDatum } from "@/model/post_dicts_model";
import type { PostInfoModel } from "@/model/post_info_model";
import type {
  ChatSendLocationModel,
  CompanyAddressSelfListModelRows,
} from "@/model/recruit_talent/company_address_self_list_model";
import type { ListByScoreModelList as Talent } from "@/model/recruit_talent/list_by_score_model";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import type { EducationExperienceModel, ProjectExperienceModel, WorkExperienceModel } from "@/model/resume_note_model";
import type { CoinPages } from "./coin_pages";
import type { CompanyPages } from "./company_pages";
import type { OnboardingPages } from "./onboarding_pages";
import type {
  BusinessListType,
  ChatAddUsualMsgLastPageTag,
  ChatCallType,
  EditResumeOnlineType,
  EditShortTextPageType,
  EditViewPageType,
  InvitationType,
  JobExpEditType,
  ProfileInfoEditType,
} from "./page_modes";
import type { StatisticPages } from "./statistic_pages";
import type { TeamPages } from "./team_pages";

/*
 * What each page is opened with, what it closes with, and the news that `backTo` may bring it. Who opens one and the page's
 * own logic both read it here:
 *
 *   "/jobhunter/skill_list": Page<{ vocation: number }, DefaultModel[]>;
 *
 *   const skills = await navigator.open("/jobhunter/skill_list", { vocation });
 *   page!: PageOf<"/jobhunter/skill_list">;
 */

export type Page<A = undefined, R = null, News = null> = PageType<A, R, News>;

/** A call, as the one who calls and the one who is called open its page. */
export interface ChatCallArg {
  callType: ChatCallType;
  name: string | null;
  avatar: string | null;
  /** The chat's id. */
  channelId: number;
  targetHxId: string;
  targetUserId: number;
  publishPostId: number | null;
}

/** What the first step of publishing a post hands to the second, by the server's names. */
export interface PostBasics {
  /** 0 full-time, 1 part-time. */
  type: number;
  /** The post category. */
  postId: number;
  postName: string;
  title: string;
  postDuty: string;
  packetMoney: number;
  redPacket: number;
  firstRelease: number;
}

/** When a part-time post is worked, as the server keeps it. */
export interface PartTimeHours {
  /** Codes of days joined by ","; 0 is any day. */
  workDays: string | null;
  /** 1 the periods in workTimes, 2 no fixed hours. */
  workTimeMode: number | string | null;
  workTimes: readonly { startTime: string | null; endTime: string | null }[] | null;
}

export interface ChosenHours extends PartTimeHours {
  /** The names of the days, joined by ",". */
  weekNames: string;
}

interface JobSeekerPages
  extends Record<
    | "/splash"
    | "/login"
    | "/choose_role"
    | "/jobhunter/home"
    | "/jobhunter/home/job_company_search"
    | "/jobhunter/map"
    | "/jobhunter/job_expect/job_expect_manager"
    | "/jobhunter/job_expect/job_expect_tips"
    | "/jobhunter/personal_info/choose_platform_avatar"
    | "/jobhunter/conversation"
    | "/jobhunter/conversation/message"
    | "/jobhunter/conversation/new_post"
    | "/jobhunter/conversation/concern"
    | "/jobhunter/conversation/check"
    | "/jobhunter/conversation/search"
    | "/jobhunter/conversation/notify_system"
    | "/jobhunter/conversation/not_interested"
    | "/jobhunter/conversation/report_record"
    | "/job_hunter/chat/chat_manage_usualmsg_view"
    | "/jobhunter/me/collection_record"
    | "/jobhunter/me/wait_interview"
    | "/jobhunter/me/setting"
    | "/jobhunter/me/setting/account_safe"
    | "/jobhunter/me/setting/change_phone"
    | "/jobhunter/me/setting/notification_reminder"
    | "/jobhunter/me/setting/privacy_protection"
    | "/jobhunter/me/setting/boss_watch_auth"
    | "/jobhunter/me/setting/shild_company/shield_company"
    | "/jobhunter/me/setting/greeting"
    | "/jobhunter/me/resume_upload"
    | "/jobhunter/me/resume_manage"
    | "/jobhunter/me/setting/account_safe/remove_account"
    | "/jobhunter/me/setting/account_safe/remove_account_verify"
    | "/jobhunter/me/setting/account_safe/un_binding_wx"
    | "/jobhunter/me/resume_score"
    | "/help_center/home"
    | "/help_center/home/detail"
    | "/me/industry_map"
    | "/about/about"
    | "/about/detail"
    | "/feed_back/my",
    Page
  > {
  "/login/bind_phone": Page<{ wxEncryptedData: string | null }>;
  "/jobhunter/me/setting/account_safe/binding_wx": Page<{ wxEncryptedData: string | null }>;
  /** True: city and district only. */
  "/city_list": Page<boolean | undefined>;
  "/feed_back/home": Page<undefined, boolean>;

  "/jobhunter/home/post_search_result": Page<{ key: string }>;
  "/PostDetailPage": Page<{ postInfo: PostInfoModel; isChatPage: boolean }>;
  "/RecruiterOtherPostPage": Page<{ postInfo: PostInfoModel }>;
  "/CompanyDetailPage": Page<{ corporationId: number; known?: CompanyModel }>;
  "/BusinessInfoPage": Page<{ corporationId: number }>;
  "/CompanyAddressPage": Page<{ address: string; corporationName: string; latitude: number; longitude: number }>;
  "/CompanyAlbumPage": Page<{ album: CompanyAlbum[] }>;
  "/VideoPlayerPage": Page<{ url: string }>;
  "/PictureViewerPage": Page<{ urls: string[]; index: number }>;
  "/me/industry_mapdetail": Page<{ code: number | null; name: string | null }>;

  "/jobhunter/personal_info": Page<{ editType: ProfileInfoEditType }>;
  "/jobhunter/personal_info/edit_name": Page<{ name: string }>;
  "/jobhunter/personal_info/edit_email": Page<{ email: string }>;
  "/jobhunter/personal_info/edit_wechat": Page<{ wechat: string }>;
  /** A place as "latitude,longitude"; empty for the saved one. */
  "/jobhunter/edit_my_address": Page<string>;

  "/jobhunter/job_expect": Page<{ editType: JobExpEditType; exp_data?: JobExpectationModel }>;
  /** The choice arrives as a `JobListSelectEvent`. */
  "/jobhunter/job_list": Page<{ lastSelPostId: number | null }>;
  "/jobhunter/job_list/job_search": Page<{ sourceJobList: readonly JobModel[] }>;
  "/jobhunter/business_list": Page<
    { lastSelectBusiness: string | number | null; maxSelectNum?: number; type?: BusinessListType },
    readonly TreeEntry[]
  >;

  "/jobhunter/me/rsume_online": Page<{ type: EditResumeOnlineType }>;
  "/jobhunter/me/resume_rename": Page<{ args: ChatResumeModel }>;
  "/jobhunter/me/certification_list": Page<{ lastSelect: string | null }>;
  "/jobhunter/me/certification_list/certification_search": Page<
    { sourceList: DefaultModel[]; currentSelNum: number },
    DefaultModel
  >;
  /** The skills chosen so far as an experience keeps them: names, joined by ",". */
  "/jobhunter/skill_list": Page<{ vocation: number; lastSelectSkill: string | null }, readonly TreeEntry[]>;
  "/EditWorkExceptionPage": Page<{ isNew: boolean; entry: WorkExperienceModel | null }>;
  "/EditEducateExperiencePage": Page<{ isNew: boolean; entry: EducationExperienceModel | null }>;
  "/EditProjectExceptionPage": Page<{ isNew: boolean; entry: ProjectExperienceModel | null }>;
  "/EditTextViewPage": Page<{ type: EditViewPageType; content: string | null }, string>;
  /** A suggestion comes back as what it stands for. */
  "/EditShortTextViewPage": Page<{ type: EditShortTextPageType; content: string | null }, string | DefaultModel>;

  "/jobhunter/conversation/sendLocationList": Page<undefined, ChatSendLocationModel>;
  "/jobhunter/chat/chat_view": Page<{ arg: ChatArgModel }>;
  "/jobhunter/chat/chat_call_view": Page<{ arg: ChatCallArg }>;
  "/job_hunter/chat/chat_add_usualmsg_view": Page<{
    msg: Record<string, unknown> | null;
    pageTag: ChatAddUsualMsgLastPageTag;
  }>;
  "/jobhunter/conversation/chat_set": Page<{ data: ChatArgModel }>;
  "/jobhunter/conversation/chat_near_record": Page<{ data: ChatArgModel }>;
  "/jobhunter/conversation/privacy_status": Page<{ chatModel: ChatArgModel }>;
  "/jobhunter/conversation/chat_offer_detail": Page<{ offerRecordId: string }>;
  "/jobhunter/conversation/interview": Page<{ interviewRecordId: number }>;
  "/jobhunter/conversation/chat_report": Page<{
    targetUserId: number;
    targetUsername: string;
    resumeId: number;
    positionId: number;
    type: number;
  }>;
  "/jobhunter/conversation/chat_report_evidence": Page<{
    respondent: number;
    respondentHx: string;
    typeId: number;
    reasonIds: string;
    resumeId: number;
    positionId: number;
    label: string;
  }>;
  "/jobhunter/conversation/report_record_info": Page<{ data: ReportRecordListModelRecords }>;
  "/jobhunter/conversation/report_record_schedule": Page<{ data: ReportRecordListModelRecords }>;

  /** Closes with the companies that have been shielded. */
  "/jobhunter/me/setting/shild_company/add_shield_company": Page<undefined, readonly CorporationModel[]>;
  "/jobhunter/me/communication_history": Page<{ type: number }>;
}

interface RecruiterPages
  extends Record<
    | "/enterprise"
    | "/enterprise/talent"
    | "/enterprise/search"
    | "/enterprise/message"
    | "/enterprise/me"
    | "/job_management/me/favorite_talent"
    | "/job_management/me/wait_interview"
    | "/job_management/me/setting"
    | "/job_management/me/setting/account_safe"
    | "/job_management/me/setting/account_setting"
    | "/job_management/me/setting/permisson_setting"
    | "/job_management/me/setting/notification_reminder"
    | "/job_management/me/setting/privacy_protection"
    | "/job_management/me/setting/block_talent"
    | "/job_management/me/setting/greeting"
    | "/job_management/nav_message/have_see_you"
    | "/job_management/nav_message/interested"
    | "/job_management/nav_message/not_fit"
    | "/job_management/talent/notice_violation"
    | "/privacy",
    Page
  > {
  /** 0 for a newcomer's first post, 1 from the list of posts, 2 from the home page: it ends where it began. */
  "/job_management/publish_post": Page<number>;
  "/job_management/publish_post_full": Page<PostBasics>;
  "/job_management/publish_post_part": Page<PostBasics>;
  "/job_management/title_of_position": Page<undefined, JobDatum>;
  /** The text so far; closes with the new one. */
  "/job_management/job_description": Page<string, string>;
  "/job_management/job_keyword": Page<
    { jobDatum: JobDatum; keywordDatumList: readonly KeywordDatum[] },
    readonly KeywordDatum[]
  >;
  /** The codes chosen so far, joined by ",". */
  "/job_management/profession_demand": Page<{ lastSelectBusiness: string }, readonly TreeEntry[]>;
  "/job_management/postManagePartTime": Page<PartTimeHours | undefined, ChosenHours>;
  /** The address chosen so far; an empty one for none. */
  "/job_management/select_work_address_list": Page<CompanyAddressSelfListModelRows, CompanyAddressSelfListModelRows>;
  "/job_management/select_work_address": Page<undefined, MapAroundDatum>;
  /** These close with true once the address is saved. */
  "/job_management/address_add": Page<undefined, boolean>;
  "/job_management/common/company_address_add": Page<undefined, boolean>;
  "/job_management/common/company_address_edit": Page<CompanyAddressSelfListModelRows, boolean>;

  "/job_management/personal_info": Page<{ editType: ProfileInfoEditType }>;
  "/job_management/me/setting/change_out_name": Page<{ outName: string | null }>;
  "/job_management/me/setting/change_out_post": Page<{ outPost: string | null }>;
  "/job_management/me/communication_history": Page<{ type: number }>;
  "/job_management/me/red_package": Page<{ type: number | null }>;
  /** Closes with the text of the code. */
  "/job_management/scanQrCode": Page<undefined, string>;

  "/job_management/talent/position_info": Page<{
    userId: number;
    resumeId: number;
    postId: number;
    isSearchPage: boolean;
    /** What the list has told of them already. */
    known?: Talent;
  }>;
  "/job_management/searchViewPage": Page<{ postId: number | null; postName: string | null; key: string }>;
  /** Is told when a post has been published. */
  "/job_management/talent/publish_post_list": Page<undefined, null, "published">;
  /** Closes with true once the post has been closed or opened. */
  "/job_management/talent/publish_post_info": Page<{ data: PublishPostManagerListModelRows }, boolean>;
  "/job_management/talent/position_sort": Page<undefined, { isRefreshTabData: boolean }>;
  "/job_management/talent/post_edit_full": Page<{ data: PostDetailModel }>;
  "/job_management/talent/post_edit_part": Page<{ data: PostDetailModel }>;

  /** The interview of a chat; where there is none yet, the page invites to one. */
  "/job_management/interviewStatusPage": Page<{
    chatSessionId: number;
    postId: number;
    targetUserId: number;
    resumeId: number;
    targetUserName: string;
    targetHxId: string;
    lastPage: number;
  }>;
  /** Invites on the terms of an earlier interview, or changes them. */
  "/job_management/interviewDetailPage": Page<{
    chatSessionId: number;
    pageType: InvitationType;
    interviewRecord: InterviewRecordModel;
  }>;
  "/job_management/interviewAddressPage": Page<{ location: ChatSendLocationModel | null }, ChatSendLocationModel>;
  "/job_management/interviewLocationPage": Page<undefined, ChatSendLocationModel>;
  "/job_management/interviewContactPage": Page<{ contact?: RecruitInterviewContactModel }>;
  "/job_management/interviewReportPage": Page<{
    interviewTime: string;
    positionId: number;
    respondent: number;
    respondentHx: string;
    resumeId: number;
    interviewRecordId: number;
  }>;
}

declare module "@/core/navigator" {
  interface Pages
    extends JobSeekerPages,
      RecruiterPages,
      OnboardingPages,
      CompanyPages,
      TeamPages,
      StatisticPages,
      CoinPages {}
}

/*
 * Turns calls with typed arguments into navigation, so that screens need not spell out page
 * addresses or argument objects. `to` fixes the arguments when the link is made, `toWith` takes
 * them at each call, and the links written out by hand rename, default or derive values before
 * they hand them on. Nearly all end in `navigator.open`; a few replace the current page, reset to
 * a new one or go through `openAddress` with plain strings. The compiler checks names and
 * arguments against `Pages`, so a changed page shows up here as a type error.
 */
import { ofRole } from "@/controller/of_role";
import type { PageOf, Pages } from "@/core/layer";
import { type Arguments, navigator } from "@/core/navigator";
import type { ChatResumeModel } from "@/model/chat/chat_session_model";
import type { ChatArgModel } from "@/model/chat_arg_model";
import type { CompanyAlbum } from "@/model/company_detail_model";
import type { CompanyModel } from "@/model/company_model";
import type { DefaultModel } from "@/model/default_model";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { ReportRecordListModelRecords } from "@/model/message/report_record_model";
import type { PostInfoModel } from "@/model/post_info_model";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import type { EducationExperienceModel, ProjectExperienceModel, WorkExperienceModel } from "@/model/resume_note_model";
import type { PropKind } from "@/shared/prop_kind";
import {
  BusinessListType,
  type ChatAddUsualMsgLastPageTag,
  EditEducateExperienceType,
  EditProjectExceptionType,
  EditResumeOnlineType,
  type EditShortTextPageType,
  type EditViewPageType,
  EditWorkExceptionType,
  JobExpEditType,
  ProfileInfoEditType,
  ReportType,
} from "./page_modes";
import type { ChatCallArg } from "./pages";

/** For a page that always gets the same arguments. */
export const to =
  <N extends keyof Pages>(name: N, ...args: Arguments<Pages[N]>) =>
  () =>
    navigator.open(name, ...args);

/** For a page whose arguments the caller gives. */
export const toWith =
  <N extends keyof Pages>(name: N) =>
  (...args: Arguments<Pages[N]>) =>
    navigator.open(name, ...args);

/** Typed links: one function for each page that several screens open. As `navigator.open`, each gives the page's result. */
export const AppNavigator = {
  toChatSendLocationView: to("/jobhunter/conversation/sendLocationList"),
  toReportRecord: to("/jobhunter/conversation/report_record"),
  toNotInterested: to("/jobhunter/conversation/not_interested"),
  toNotifySystemPage: to("/jobhunter/conversation/notify_system"),
  toChatManageUsualMsgPage: to("/job_hunter/chat/chat_manage_usualmsg_view"),
  toMyProp: to("/jobhunter/prop/my_prop"),
  toPropMall: to("/jobhunter/prop/prop_mall"),
  toPropRecharge: to("/jobhunter/prop/prop_recharge"),
  toPropBuyList: to("/jobhunter/prop/prop_buy_list"),
  toPropResumeRefresh: to("/jobhunter/prop/resume_refresh"),
  toPropPaySuccess: to("/jobhunter/prop/prop_use_success"),
  toPropFree: to("/jobhunter/prop/free"),
  toResumeUpload: to("/jobhunter/me/resume_upload"),
  toResumeManage: to("/jobhunter/me/resume_manage"),
  toResumeScore: to("/jobhunter/me/resume_score"),
  toWaitInterviewPage: to("/jobhunter/me/wait_interview"),
  toCollectionRecordPage: to("/jobhunter/me/collection_record"),
  toRedEnvelope: to("/job_hunter/me/red_envelope/home"),
  toIndustryMap: to("/me/industry_map"),
  toAbout: to("/about/about"),
  toHelpCenter: to("/help_center/home"),
  toFeedback: to("/feed_back/home"),
  toMyFeedback: to("/feed_back/my"),

  toAddJobExp: to("/jobhunter/job_expect", { editType: JobExpEditType.ADD }),
  toResumeSubmitted: to("/jobhunter/me/communication_history", { type: 2 }),
  toCommunicationPage: to("/jobhunter/me/communication_history", { type: 1 }),
  toEditMyAddress: to("/jobhunter/edit_my_address", ""),

  // Uses `reset` where most links use `open`. `void` drops what it returns, so a caller can't wait
  // for the page.
  toHome: () => void navigator.reset("/jobhunter/home"),

  // Here too `void` drops the result: nobody learns from this call when the chat closes. The same
  // holds for the call page below.
  toChatDetailPage: (arg: ChatArgModel) => void navigator.open("/jobhunter/chat/chat_view", { arg }),
  toChatAudioCallPage: (arg: ChatCallArg) => void navigator.open("/jobhunter/chat/chat_call_view", { arg }),
  toChatSetPage: (data: ChatArgModel) => navigator.open("/jobhunter/conversation/chat_set", { data }),
  toChatNearRecord: (data: ChatArgModel) => navigator.open("/jobhunter/conversation/chat_near_record", { data }),
  // The page names its argument `chatModel`, while the two chat pages above call the same model
  // `data`; the keys are not interchangeable.
  toPrivacyStatus: (chatModel: ChatArgModel) => navigator.open("/jobhunter/conversation/privacy_status", { chatModel }),
  toChatOfferDetail: (offerRecordId: string) =>
    navigator.open("/jobhunter/conversation/chat_offer_detail", { offerRecordId }),
  toInterview: (interviewRecordId: number) =>
    navigator.open("/jobhunter/conversation/interview", { interviewRecordId }),
  // The tag comes first because the phrase may be left out. `msg` is then null, not undefined, as
  // the page's type demands.
  toChatAddUsualMsgPage: (pageTag: ChatAddUsualMsgLastPageTag, msg: Record<string, unknown> | null = null) =>
    navigator.open("/job_hunter/chat/chat_add_usualmsg_view", { msg, pageTag }),
  toChatReportPage(targetUserId: number, targetUsername: string, resumeId: number, positionId: number) {
    // The type names the side that is reported, so it is the opposite of the user's own role: a
    // job seeker sends `ReportType.recruiter`. It is worked out at each call, not when the module
    // loads, so it can follow a change of role.
    const type = ofRole({ jobSeeker: ReportType.recruiter, recruiter: ReportType.jobSeeker });
    const args = { targetUserId, targetUsername, resumeId, positionId, type };
    return navigator.open("/jobhunter/conversation/chat_report", args);
  },
  /** Replaces the page on which the reason was chosen. */
  toChatReportEvidencePage: (args: PageOf<"/jobhunter/conversation/chat_report_evidence">["args"]) =>
    navigator.replace("/jobhunter/conversation/chat_report_evidence", args),
  toReportRecordInfo: (data: ReportRecordListModelRecords) =>
    navigator.open("/jobhunter/conversation/report_record_info", { data }),
  toReportRecordSchedule: (data: ReportRecordListModelRecords) =>
    navigator.open("/jobhunter/conversation/report_record_schedule", { data }),

  /** From a chat, the post's contact button leads back to it. */
  toPostDetail: (postInfo: PostInfoModel, { isChatPage = false } = {}) =>
    navigator.open("/PostDetailPage", { postInfo, isChatPage }),
  toRecruiterOtherPost: (postInfo: PostInfoModel) => navigator.open("/RecruiterOtherPostPage", { postInfo }),
  // Without `known` the page gets only the id to go by, with `known` undefined.
  toCompanyDetail: (corporationId: number, known?: CompanyModel) =>
    navigator.open("/CompanyDetailPage", { corporationId, known }),
  toBusinessDetail: (corporationId: number) => navigator.open("/BusinessInfoPage", { corporationId }),
  toCompanyAddress: toWith("/CompanyAddressPage"),
  toCompanyAlbumPage: (album: CompanyAlbum[]) => navigator.open("/CompanyAlbumPage", { album }),
  toVideoPlayer: (url: string) => navigator.open("/VideoPlayerPage", { url }),
  // Called with the pictures alone, it passes `index` 0.
  toPictureViewer: (urls: string[], index = 0) => navigator.open("/PictureViewerPage", { urls, index }),
  toIndustryMapDetail: toWith("/me/industry_mapdetail"),

  toEditOnlineResume: (type = EditResumeOnlineType.EDIT) => navigator.open("/jobhunter/me/rsume_online", { type }),
  // The same page as `toAddJobExp`, told apart by `editType`; only here does it also get the entry
  // to edit.
  toEditJobExp: (exp_data: JobExpectationModel) =>
    navigator.open("/jobhunter/job_expect", { editType: JobExpEditType.EDIT, exp_data }),
  // The page is told only whether the entry is new, not the type itself. `(null, ADD)` gives
  // `isNew` true, but `(null)` alone falls back to EDIT and gives `isNew` false with no entry.
  // Nothing here ties the two together, so the caller must pass ADD for a new entry. The education
  // and project links below work the same way.
  toEditWorkExpPage: (entry: WorkExperienceModel | null, type = EditWorkExceptionType.EDIT) =>
    navigator.open("/EditWorkExceptionPage", { isNew: type === EditWorkExceptionType.ADD, entry }),
  toEditEducateExpPage: (entry: EducationExperienceModel | null, type = EditEducateExperienceType.EDIT) =>
    navigator.open("/EditEducateExperiencePage", { isNew: type === EditEducateExperienceType.ADD, entry }),
  toEditProjectExpPage: (entry: ProjectExperienceModel | null, type = EditProjectExceptionType.EDIT) =>
    navigator.open("/EditProjectExceptionPage", { isNew: type === EditProjectExceptionType.ADD, entry }),
  // `onWritten` is handed to the page as it is and may be undefined; the link for short texts
  // below has no such callback.
  toEditViewPage: (type: EditViewPageType, content: string | null, onWritten?: (text: string | null) => void) =>
    navigator.open("/EditTextViewPage", { type, content, onWritten }),
  toEditShortViewPage: (type: EditShortTextPageType, content: string | null) =>
    navigator.open("/EditShortTextViewPage", { type, content }),
  toSkillListPage: (vocation: number, lastSelectSkill: string | null = null) =>
    navigator.open("/jobhunter/skill_list", { vocation, lastSelectSkill }),
  // At most one business may be chosen, yet the page's result is typed as a list, so callers must
  // unpack it.
  toChooseBusiness: (lastSelectBusiness: number | null) =>
    navigator.open("/jobhunter/business_list", {
      lastSelectBusiness,
      maxSelectNum: 1,
      type: BusinessListType.Normal,
    }),
  /** The choice arrives as a `JobListSelectEvent`. */
  toChoosePost: (lastSelPostId: number | null) => void navigator.open("/jobhunter/job_list", { lastSelPostId }),
  toCertificationListPage: (lastSelect: string | null) =>
    navigator.open("/jobhunter/me/certification_list", { lastSelect }),
  // The two values are passed by name, so their order in the call and in the object may differ.
  toSearchCertificationPage: (currentSelNum: number, sourceList: DefaultModel[]) =>
    navigator.open("/jobhunter/me/certification_list/certification_search", {
      sourceList,
      currentSelNum,
    }),
  toResumeRename: (args: ChatResumeModel) => navigator.open("/jobhunter/me/resume_rename", { args }),

  // Editing opens the page on top and gives its result; any other type goes by `reset` instead.
  // Left out, the type is EDIT.
  toEditProfileInfoPage: (editType = ProfileInfoEditType.EDIT) =>
    editType === ProfileInfoEditType.EDIT
      ? navigator.open("/jobhunter/personal_info", { editType })
      : navigator.reset("/jobhunter/personal_info", { editType }),
  // The editor takes a string only, so a null name becomes an empty one. The e-mail and WeChat
  // links below do likewise.
  toEditNamePage: (name: string | null) => navigator.open("/jobhunter/personal_info/edit_name", { name: name ?? "" }),
  toEditEmailPage: (email: string | null) =>
    navigator.open("/jobhunter/personal_info/edit_email", { email: email ?? "" }),
  toEditWechatPage: (wechat: string | null) =>
    navigator.open("/jobhunter/personal_info/edit_wechat", { wechat: wechat ?? "" }),
  // `args` is spread, so `model`, `buyNum` and `propType` lie side by side with the post's two
  // fields. Without a post, `postId` and `postName` are both null; a post that lacks a name still
  // passes its id.
  toPropBalancePay: (args: { model: PropPayInfoModel; buyNum: number; propType: PropKind }, post?: ListByUserIdSort) =>
    navigator.open("/jobhunter/prop/balance_pay", {
      ...args,
      postId: post?.id ?? null,
      postName: post?.postName ?? null,
    }),
  toPropPay: toWith("/jobhunter/prop/prop_pay"),
  toPropUsing: (propId: number) => navigator.open("/jobhunter/prop/using", { propId }),

  /** A web page with a title. */
  toAboutDetail: (title: string, url: string) => navigator.openAddress("/about/detail", { title, url }),
  // Each value is filled in by itself: with a title but no type, only the type and perhaps the
  // content get the fallback text. An empty string is kept, since `??` replaces null and undefined
  // alone. The address carries the values, so none may be null.
  toHelpDetail(type: string | null, title: string | null, content: string | null) {
    const missing = "帮助与客服";
    const query = { type: type ?? missing, title: title ?? missing, content: content ?? missing };
    return navigator.openAddress("/help_center/home/detail", query);
  },
};

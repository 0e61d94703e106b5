import dayjs from "dayjs";
import { expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { ChatResumeModel } from "@/model/chat/chat_session_model";
import { JobSeekerJobRecordTab } from "@/model/interview/interview_record_model";
import { TalentChatHistoryRequest } from "@/model/message/interest_model";
import { OpinionModel } from "@/model/opinion_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { ListByScoreRequest } from "@/model/request_model/list_by_score_request";
import { WorkExperienceModel } from "@/model/resume_note_model";
import { CollectType } from "@/shared/codes";
import { type PropKind, PropState } from "@/shared/prop_kind";
import { startApp } from "@/testing/app";
import { openSession } from "../../../backend/account/accounts.ts";
import { HttpUtils } from "../http_utils";
import { ChatApi } from "./chat_api";
import { ColleagueApi, ColleagueApproveApi } from "./colleague_api";
import { CommonApi } from "./common_api";
import { CompanyApi } from "./company_api";
import { CorrelationApi } from "./correlation_api";
import { DictionaryApi } from "./dictionary_api";
import { FeedbackApi } from "./feedback_api";
import { HelpCenterApi } from "./help_center_api";
import { IndustryApi } from "./industry_api";
import {
  BlockTalentApi,
  InterViewApi,
  InterviewManageType,
  RecruiterInterviewManageApi,
  RedEnvelopeApi,
} from "./interview_api";
import { InvoiceApi } from "./invoice_api";
import { MessageApi } from "./message_api";
import { PostApi } from "./post_api";
import { PropApi } from "./prop_api";
import { RecruitStatisticApi } from "./recruit_statistic_api";
import { RecruiterApi } from "./recruiter_api";
import { RecruiterGreetingApi } from "./recruiter_greeting_api";
import { ResumeApi } from "./resume_api";
import { AreaType, SystemDictApi } from "./system_dict_api";
import { UserApi } from "./user_api";

/** The server has names that no screen shows, or only in some states: this one leaves them out. */
const UNUSED = {
  "/alternately/collect/getCollectedPostByUserId.data.list[]": "prop propType",
  "/alternately/collect/getCollectedToMeList.data.publishPostParam.list[]": "prop propType",
  "/alternately/look/getLookList.data.publishPostParam.list[]": "prop propType",
  "/api/order-info/list/.data.records[]": "openId unionId updateTime",
  "/api/product/list.data[]": "createTime updateTime",
  "/coins/accountLog/getList.data.records[]": "updateTime",
  "/company/search.rows[]": "subList",
  "/interview/interviewRecord/getBySessionId/….data.interviewRecordResult": "cancelReason",
  "/interview/interviewRecord/jobSeekerJobRecord.data.postInfos.records[]": "prop propType",
  "/interview/interviewRecord/….data.interviewRecordResult": "cancelReason",
  "/message/messageChatDetail/history.data.records[]":
    "action address bytes id latitude longitude secret thumb thumbSecret",
  "/message/messageChatDetail/search/….data.chatDetails.records[]": "iconType",
  "/message/messageChatSession.data.topSessionList[]":
    "iconType specialTypeContent specialTypeTitle specialTypeTitleDesc",
  "/message/messageChatSession/getCommunicateTabLabelApp.data.data[].communicateTabLabelResults[]":
    "remark checkMark codeMark",
  "/post/publishPost/getActiveListByUserId.data[]": "prop propType",
  "/post/publishPost/getListByHome.data.list[]": "prop propType",
  "/post/publishPost/getListByUserId.data[]": "prop propType",
  "/post/publishPost/getPostCorporationList.data.records[]": "prop propType",
  "/prop/chat/getTalkPropData.data.records[]": "startWorkDate personalStrength works expectation",
  "/prop/exposure/getConcatPropData.data.records[]": "startWorkDate personalStrength works expectation",
  "/prop/exposure/getLookedPropData.data.records[]": "startWorkDate personalStrength works expectation",
  "/prop/myProps.data[]": "expired description",
  "/prop/refresh/getLookedPropData.data.records[]": "prop propType",
  "/system/complaintRecord/list/….data.records[]": "respondentPhone",
  "/system/dictionary/list.data[]": "subList",
  "/system/dictionary/school.data[]": "subList",
  "/system/dictionary/specialty.data[]": "subList",
  "/user/info.data.info":
    "realName cardId faceAuth flowId mode bankAccountName bankAccountNumber openingBank remitted remittedEndTime businessLicense approve boss",
};

/** Operations whose reply is a figure, or a map in which a page finds what it needs. */
const READ_BY_HAND = [
  "/activity/assistance/getAssistancePrize/:id",
  "/api/order-info/info/:number",
  "/coins/account/getBalance",
  "/company/colleague/doApprove",
  "/company/createflow/retrieve",
  "/im/news",
  "/interview/interviewRecord/rminvite/:id",
  "/job/map/around",
  "/job/map/search",
  "/message/messageChatSession/privacyStatus/:id",
  "/message/messageChatSession/unreadCount",
  "/message/messageSearchHistroy/:userId",
  "/message/optionStatus/:id",
  "/platform/config/app/config",
  "/prop/checkChatActive/:talentId",
  "/prop/refresh/getConcatPropData", // read as those who have looked
  "/prop/using",
  "/resume/educationExperience/removeById",
  "/resume/jobExpectation/removeById",
  "/resume/projectExperience/removeById",
  "/resume/resumeFile/removeById",
  "/resume/resumeNotes/resumeSocre",
  "/resume/workExperience/removeById",
  "/sms/bind",
  "/sms/changeAd",
  "/sms/logoff",
  "/stand-in/place",
  "/system/dictionary/listby/:categories",
  "/user/face/checkFace",
  "/user/jobSeekerPersonalSettings/greeting/:userId",
  "/user/jobSeekerPersonalSettings/notificationAndReminder/:userId",
  "/user/jobSeekerPersonalSettings/privacyProtectionBoss/:userId",
  "/user/jobUserAddress/distance",
  "/user/page/rm",
  "/user/recruiterPersonalSettings/privacyProtectionTalent/:userId",
  "/user/set/changeInnerPostCount",
  "/user/set/changePhoneCount",
  "/user/set/changeWxCount",
  "/user/set/logoff/",
  "/user/set/switchIdentity",
  "/user/userJobDetails/changeNickCount",
];

/** Each place in the replies at which a record has looked, and whether any reply had something there. */
const looks = new Map<string, boolean>();

function watched(json: unknown, place: string): unknown {
  if (typeof json !== "object" || json === null) return json;
  if (Array.isArray(json)) looks.set(`${place}[]`, looks.get(`${place}[]`) || json.length > 0);
  return new Proxy(json, {
    get(target, key) {
      const value = Reflect.get(target, key);
      if (typeof key !== "string") return value;
      if (Array.isArray(target)) return /^\d+$/.test(key) ? watched(value, `${place}[]`) : value;
      const inside = `${place}.${key}`;
      if (key !== "then") looks.set(inside, looks.get(inside) || value !== undefined);
      return watched(value, inside);
    },
  });
}

/** By the object in which they are missing. */
function lacks() {
  const lacking: Record<string, string> = {};
  for (const [place, has] of looks) {
    const [, object = "", name = ""] = /^(.*)\.(.*)$/.exec(place)!;
    const isLine = /\[\]$/.test(name) && !/^(data|list|rows|records)\[\]$/.test(name); // some have none
    if (has || isLine || name === "isEarlier") continue;
    lacking[object] = [lacking[object] ?? [], name].flat().join(" ");
  }
  return lacking;
}

test("what the app's records name stands in the server's replies", async () => {
  const backend = startApp();
  const { account, interviews, market, props, storage, team } = backend.world;
  const asked = new Set<string>();
  const refused: string[] = [];
  for (const method of ["get", "post", "put", "delete"] as const) {
    const ask = HttpUtils[method];
    vi.spyOn(HttpUtils, method).mockImplementation(async (address: string, data?: object) => {
      const body = await ask(address, data as never);
      const path = address.split("?")[0]!;
      asked.add(path);
      if (body.code !== 200) refused.push(`${path}: ${body.msg}`);
      return watched(body, path.replace(/\/(\d+|\w*%[^/]*)/g, "/…")) as typeof body;
    });
  }
  const be = async (userId: number, role: RoleType) => {
    const profile = find(ProfileController);
    profile.roleType = role;
    profile.token = openSession(backend, userId, role === RoleType.Jobhunter ? 1 : 2);
    await profile.getUserInfo();
  };

  const boss = account.accounts.where("phone", "13803160001")[0]!;
  const offer = interviews.offers.look().find(({ interviewId }) => interviews.interviews.get(interviewId))!;
  const { id: interviewId, chatId, jobSeekerId, positionId } = interviews.interviews.get(offer.interviewId)!;
  const { companyId, category, belonger } = market.posts.get(positionId)!;
  const shunned = market.companies.look().find(({ id }) => id !== companyId)!;
  const useOf = (kind: PropKind) => props.uses.look().findLast((use) => use.kind === kind)!;

  const request = {
    id: 1,
    companyId: Number(boss.recruiter!.corporationId),
    userId: jobSeekerId,
    at: 0,
    decidedAt: null,
  };
  const applicant = { name: "", outName: "", post: "", email: "", phone: "" };
  team.requests.set(1, { ...request, ...applicant, status: 1 });

  await be(jobSeekerId, RoleType.Jobhunter);
  storage.objects.set("resume/1/a.pdf", { owner: jobSeekerId });
  await ChatApi.saveResumeFile(
    new ChatResumeModel({ fileName: "a.pdf", url: "/storage/resume/1/a.pdf", size: "1000", type: 0 }),
  );
  await ChatApi.addChatUsualMsg("您好");
  await FeedbackApi.submit(new OpinionModel({ type: 1, opinionText: "好", pictureUrl: [], phoneNumber: "" }));
  await CorrelationApi.saveCollected(1, CollectType.company, { corporationId: companyId });
  await CorrelationApi.saveCollected(1, CollectType.post, { positionId });
  await CorrelationApi.updateShieldCorporation(String(shunned.id), 1);

  for (const userId of [jobSeekerId, useOf("REFRESH").userId]) {
    await be(userId, RoleType.Jobhunter);
    await UserApi.getMyPageInfo();
    await ResumeApi.getResumeNote(userId, null);
    await ResumeApi.getJobExpectation();
    await ResumeApi.getHiddenFrom(new WorkExperienceModel({ corporationName: "三河" }));
    await MessageApi.getMessageList(1);
    await MessageApi.getSystemMsgList(1, null);
    await MessageApi.getCollectedToMeList(1);
    await MessageApi.getLookList(1);
    await InterViewApi.getInterviewRecords(1);
    await InterViewApi.getJobSeekerJobRecord(1);
    await InterViewApi.getJobSeekerJobRecord(1, JobSeekerJobRecordTab.INTERVIEW);
    await RedEnvelopeApi.getJobRedEnvelopeModel(userId, 0, 1);
    await PropApi.getOrderLogList(1);
    await PropApi.getAccountLogList(0, 1);
    await PropApi.getMyProps(PropState.inUse);
    await PropApi.getMyProps(PropState.over);
  }
  for (const { id, userId } of props.uses.look().filter(({ kind }) => kind === "REFRESH")) {
    await be(userId, RoleType.Jobhunter);
    await PropApi.getRefreshLookedList(id, 1);
    await PropApi.getLookPropChart(id);
    await PropApi.getConcatPropChart(id);
  }
  await PropApi.getProductList();
  await PropApi.getWechatCount();
  await PropApi.getPropGoods("REFRESH");
  await PropApi.createAssistance();
  await PropApi.getAssistanceByUser();

  await be(jobSeekerId, RoleType.Jobhunter);
  await PostApi.getListByHome(new HomeListRequest());
  await PostApi.getListByHome(new HomeListRequest({ sideline: true }));
  await PostApi.getPublishPost(String(belonger), String(positionId));
  await PostApi.getCompanyPostList({ corporationId: companyId, pageNum: 1, category: 0, title: null });
  await PostApi.getRecruiterActiveList(belonger);
  await PostApi.getLatestMark(category, false);
  await CompanyApi.getCompanyInfo(companyId);
  await CompanyApi.getPostTypeList(companyId);
  await CompanyApi.getBusinessInfo(companyId);
  await CompanyApi.getCompanyPostChartCount(companyId);
  await CompanyApi.getCompanyPostChartSalary(companyId);
  await CompanyApi.getCompanyPostChartPercentage(companyId, 1);
  await CompanyApi.getCompanyPostChartSalaryPercentage(companyId, 1);
  await CompanyApi.getSearchCompany("三河");
  await CompanyApi.searchByPost("三河");
  await CompanyApi.getPostOrBusiness("三河");
  await ChatApi.isFirstChat("1", String(jobSeekerId), String(belonger));
  await ChatApi.getChatSessionStatus(String(chatId));
  await ChatApi.getMessageChatDetailHistory(String(chatId), 1);
  await ChatApi.getMessageUserInfo(String(belonger));
  await ChatApi.getChatUsualMsg();
  await ChatApi.getGreetingList();
  await ChatApi.getResumeFileList();
  await MessageApi.getSearchChatList("好", 1);
  await InterViewApi.getInterviewRecord(interviewId);
  await InterViewApi.getOfferRecord(offer.id);
  await CorrelationApi.getCollectedPostList(1);
  await CorrelationApi.getCollectedCorporationList(1);
  await CorrelationApi.getShieldCorporationList();
  await DictionaryApi.getDictList(1);
  await DictionaryApi.getPostDicts("java");
  await DictionaryApi.getHotPost(1);
  await SystemDictApi.getSchoolOrSpecialty(true, "大学");
  await SystemDictApi.getSchoolOrSpecialty(false, "计算机");
  await SystemDictApi.getNoticeViolation();
  await SystemDictApi.getAreaList(AreaType.STREET);
  await SystemDictApi.getAreaListBy();
  await SystemDictApi.getDictIndustry();
  await SystemDictApi.getDictPosts();
  await SystemDictApi.getCertifications();
  await SystemDictApi.getSkill(category);
  const towns = (await IndustryApi.getIndustryDetailTown(101)).responseData?.ratios;
  await IndustryApi.getIndustryDetailStreetCompanys(101, towns![0]!.areaId!);
  await IndustryApi.getIndustryDetailHotCompany(101);
  await IndustryApi.getIndustryDetailSalary(101);
  await IndustryApi.getIndustryDetailTrend(101);
  await HelpCenterApi.getHelpCenterModel();
  await FeedbackApi.my();
  await CommonApi.aliYunOssCredential();

  await be(boss.id, RoleType.Recruitment);
  const own = market.posts.where("belonger", boss.id).find(({ status }) => status === 1)!;
  await CorrelationApi.saveCollected(1, CollectType.talent, { jobUserId: jobSeekerId });
  await UserApi.getMyPageInfo();
  await ResumeApi.getListByScore(new ListByScoreRequest({ postId: own.id }));
  await PostApi.getPublishPost(String(boss.id), String(own.id));
  await PostApi.getTagsList(category);
  await PostApi.getListByUserIdSort();
  await PostApi.getPublistPostManagerList(null, 1);
  await PostApi.getPublishPostUser(own.id, jobSeekerId);
  await MessageApi.getMessageList(1);
  await MessageApi.getMessageTabLabelApp();
  await MessageApi.getPositionFilter();
  await MessageApi.getCollectedToMeList(1);
  await MessageApi.getLookList(1);
  await MessageApi.getTalentChatHistoryList(new TalentChatHistoryRequest());
  const [complaint] = (await MessageApi.getReportRecordList(1)).responseData?.records ?? [];
  await ChatApi.getOhterResumeFileList(jobSeekerId);
  await MessageApi.getReportRecordInfo(complaint!.id!);
  await CorrelationApi.getCollectedResumeList(1, null);
  const { responseData: colleagues } = await ColleagueApi.getColleagueList();
  await ColleagueApi.getColleagueListSimple();
  await ColleagueApi.logs();
  await ColleagueApi.openWork(colleagues![1]!.relationId!);
  await ColleagueApi.approveCount();
  await ColleagueApproveApi.getApproveList(2);
  await CompanyApi.getSelfCompanyInfo();
  await CompanyApi.getCheckCompanyNeedImproveInfo();
  await CompanyApi.getCompanyEditDetails();
  await CompanyApi.getCompanyWelfareGroupDict();
  await CompanyApi.getAlbumSetList(1);
  await CompanyApi.getCompanyBossList();
  await CompanyApi.getCompanyAddressSelfList();
  await CompanyApi.getSelfCompanyLocationList();
  await CompanyApi.getCompanyPostManager(1);
  await InterViewApi.getUserContactList();
  await InterViewApi.getInterviewDefaultContact();
  await InterViewApi.getInterviewDefaultAddress();
  await InterViewApi.getInterviewRecordBySessionId(chatId);
  await RecruiterInterviewManageApi.getJobRedEnvelopeModel(InterviewManageType.ALL, boss.id);
  const [today, month] = ["YYYY-MM-DD", "YYYY-M"].map((form) => dayjs(backend.clock.now()).format(form)) as [
    string,
    string,
  ];
  const [busy] = (await RecruiterInterviewManageApi.getInterviewMonthCount(month)).responseData ?? [];
  await RecruiterInterviewManageApi.getInterviewSchedule(String(busy?.day), month, 1);
  await BlockTalentApi.getBlockTalentList(boss.id);
  await RecruitStatisticApi.getTodayRecruitStatistic(null, null);
  await RecruitStatisticApi.getRecruitStatistic(`${today}#${today}`, null, null);
  await RecruitStatisticApi.getRecruitStatisticByType(today, null, 1, null);
  await RecruitStatisticApi.getCompanyCensus();
  for (let month = 1; month <= 12; month++) await RecruitStatisticApi.getJoinList(month);
  await RecruitStatisticApi.getNoLoginList();
  await RecruiterApi.getNotificationAndReminder(boss.id);
  await RecruiterGreetingApi.getGreetingSettings(boss.id);
  await InvoiceApi.getInvoiceOrderList(1);
  const invoices = (await InvoiceApi.getInvoiceHistoryList(1)).responseData?.records;
  await InvoiceApi.getInvoiceDetail(invoices![0]!.invoiceRecordId!);
  await PropApi.getOrderLogList(1);
  await PropApi.getAccountLogList(0, 1);
  for (const state of [PropState.unused, PropState.inUse, PropState.over]) await PropApi.getMyProps(state);
  await PropApi.getPropGoods("CHAT");
  await PropApi.getPropGoods("EXPOSURE");
  await PropApi.getAssignList();
  await PropApi.propAllocationManager(1);
  await PropApi.propAssignRecord(1, null);
  const [chatUse, exposure] = [useOf("CHAT").id, useOf("EXPOSURE").id];
  await PropApi.getTalkPropData(chatUse, 1);
  await PropApi.propChatEffect(chatUse);
  await PropApi.propExposureLookData(exposure, 1);
  await PropApi.propExposureConcatData(exposure, 1);
  await PropApi.propExposureLookChart(exposure);
  await PropApi.propExposureConcatChart(exposure);
  await PropApi.propExposureExposureChart(exposure);
  await PropApi.getPropExposureEffect(exposure);

  const code = (await ColleagueApi.checkInvite(1, account.accounts.get(jobSeekerId)!.phone!, 1)).responseData!;
  await ColleagueApi.invite(code);
  await be(jobSeekerId, RoleType.Recruitment);
  await CompanyApi.inviteJoinCompanyInfo(code);

  expect(refused).toEqual([]);
  expect(lacks(), "what records name and replies lack: have the back end send it, or name it in UNUSED").toEqual(
    UNUSED,
  );
  const isAsked = (route: string) => {
    const pattern = new RegExp(`^${route.replace(/:\w+(\{.*\})?/g, "[^/]*")}/?$`);
    return [...asked].some((path) => pattern.test(path));
  };
  const gets = backend.routes.filter(({ method, path }) => method === "GET" && !path.includes("*"));
  const unasked = gets.flatMap(({ path }) => (isAsked(path) ? [] : path)).sort();
  expect(
    unasked,
    "ask these above, or name them in READ_BY_HAND; one that changes something belongs in CHANGING_GETS too",
  ).toEqual(READ_BY_HAND);
});

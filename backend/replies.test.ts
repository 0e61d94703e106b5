/*
 * Runs the app's own API classes against a back end in the same process and checks that their
 * models can read the replies. A test starts the app, signs in with a phone number of the sample
 * data, picks ids out of the back end's world and passes a table of named calls to `readable`. The
 * ids have to belong to the user who signed in, and lists need at least one row, so some tests
 * first save or change what the sample lacks. Besides, one test calls whatever operations it
 * finds, just to see that their routes exist.
 */
import dayjs from "dayjs";
import { expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { recordEvents } from "@/core/record";
import { JobSeekerJobRecordTab } from "@/model/interview/interview_record_model";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { type CollectedToMeListModel, TalentChatHistoryRequest } from "@/model/message/interest_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { ListByScoreRequest } from "@/model/request_model/list_by_score_request";
import type { ApiResponse } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { CompanyApi } from "@/net/apis/company_api";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { IndustryApi } from "@/net/apis/industry_api";
import {
  BlockTalentApi,
  InterViewApi,
  InterviewManageType,
  RecruiterInterviewManageApi,
  RedEnvelopeApi,
} from "@/net/apis/interview_api";
import { MessageApi } from "@/net/apis/message_api";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { AreaType, SystemDictApi } from "@/net/apis/system_dict_api";
import { UserApi } from "@/net/apis/user_api";
import { CollectType } from "@/shared/codes";
import { signIn, startApp } from "@/testing/app";
import { transport } from "../src/platform/network/transport";
import { areaAbove } from "./reference/areas.ts";

/** The app reads replies strictly: one key of another kind, and the whole reply is lost. */
async function readable(calls: Record<string, () => Promise<ApiResponse<unknown>>>) {
  for (const [name, call] of Object.entries(calls)) {
    // A new list for each call, so that what the models leave out is put down to the right one.
    // The handler is shared by the whole app, which is why the calls run one after another and not
    // together.
    const leftOut: unknown[] = [];
    recordEvents.leftOut = (error) => leftOut.push(error);
    // A call that throws fails here under its name; the bare error wouldn't tell which of the many
    // it was.
    const { isSuccess, msg, responseData } = await call().catch((error) => expect.fail(`${name}: ${error}`));
    // Success alone isn't enough: a reply can succeed and still have lost a record, which then
    // stands in leftOut. The name is on both sides to be shown in the difference.
    expect([name, isSuccess, msg, leftOut]).toEqual([name, true, null, []]);
    // An empty list fails by its length of 0, and so do null, 0, false and an empty text. An
    // object passes even if the lists inside it are empty; `rowsOf` is there for those.
    expect(Array.isArray(responseData) ? responseData.length : responseData, name).toBeTruthy();
  }
}

test("every operation of the app's API classes is known", async () => {
  const backend = startApp();
  await signIn(backend);
  const unknown: string[] = [];
  // Put in place after signing in, and passes each request on unchanged. Only a 404 is noted; a
  // refusal with another status shows that the route is there.
  transport.fetch = async (request) => {
    const reply = await backend.fetch(request);
    if (reply.status === 404) unknown.push(`${request.method} ${request.url}`);
    return reply;
  };
  // Goes by the file names, so a new API module is tested without being added here.
  const modules = import.meta.glob<object>("@/net/apis/*_api.ts", { eager: true });
  // From modules to their exports, and from those to the functions they hold. Object.values sees
  // only enumerable properties: a static method in method syntax would be missed, an arrow
  // function in a static field is found.
  const operations = Object.values(modules)
    .flatMap((module) => Object.values(module))
    .flatMap((api) => Object.values(api))
    .filter((one) => typeof one === "function");
  // If the pattern or the way the classes are written changed so that nothing is found, the list
  // of unknown routes would be empty and the test would pass for no reason.
  expect(operations.length).toBeGreaterThan(100);
  // Stands for whatever is asked for: an id, a text, a list, a record.
  const anything = Object.assign(["1"], { toJson: () => ({}) });
  for (const operation of operations) {
    // The async wrapper turns an operation that throws at once into a rejected promise, so that
    // one catch covers both. Errors don't matter here, as the arguments are nonsense for most
    // operations; what counts is the request that went out before.
    await (async () => operation(anything, anything, anything))().catch(() => {});
  }
  expect(unknown).toEqual([]);
});

test("the app reads what it asks for as a job seeker", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13903160001");
  // The calls below hang together by this post: its company, its street, its recruiter and its
  // category are asked for in turn.
  const post = backend.world.market.posts.look().find(({ status }) => status === 1)!;
  const company = post.companyId;
  const { name, trade, addresses } = backend.world.market.companies.get(company)!;
  // An address may hold the number of a village, while the searches and the lists by street want
  // the street above it.
  const town = areaAbove(addresses.find(({ id }) => id === post.addressId)!.areaId, "STREET")!.id;
  const search = { ...new PostFilterSelectModel().postWishes, areaId: town };
  const userId = Number(userInfo?.userId);
  const { interviews, offers } = backend.world.interviews;
  const interview = interviews.where("jobSeekerId", userId)[0]!;
  // An offer doesn't name its job seeker here, so it is found through its interview. An offer of
  // someone else's wouldn't do for the user who is signed in.
  const offer = offers.look().find(({ interviewId }) => interviews.get(interviewId)?.jobSeekerId === userId)!;
  const complaint = backend.world.support.complaints.where("userId", userId)[0]!;
  // These three calls give the lists of collected posts, collected companies and shielded
  // companies a row each; `readable` would fail on empty ones.
  await CorrelationApi.saveCollected(1, CollectType.post, { positionId: post.id });
  await CorrelationApi.saveCollected(1, CollectType.company, { corporationId: company });
  await CorrelationApi.updateShieldCorporation(String(backend.world.market.companies.look().at(-1)!.id), 1);
  // The keys are labels for failures, not names of operations. The calls run in the order in which
  // they stand.
  await readable({
    feed: () => PostApi.getListByHome(new HomeListRequest({ pageNum: 1, pageSize: 10, startWorkDate: 0 })),
    search: () => PostApi.getListBySearch({ ...search, key: "" }),
    post: () => PostApi.getPublishPost(String(post.belonger), String(post.id)),
    "posts of a company": () =>
      PostApi.getCompanyPostList({ corporationId: company, pageNum: 1, category: 0, title: null }),
    "posts of a recruiter": () => PostApi.getRecruiterActiveList(post.belonger),
    company: () => CompanyApi.getCompanyInfo(company),
    "post types": () => CompanyApi.getPostTypeList(company),
    registration: () => CompanyApi.getBusinessInfo(company),
    "posts by month": () => CompanyApi.getCompanyPostChartCount(company),
    "pay by band": () => CompanyApi.getCompanyPostChartSalary(company),
    "posts by education": () => CompanyApi.getCompanyPostChartPercentage(company, 2),
    "pay by experience": () => CompanyApi.getCompanyPostChartSalaryPercentage(company, 1),
    "company names": () => CompanyApi.getSearchCompany(name.slice(0, 4)),
    "companies found": () => CompanyApi.searchByPost(name.slice(0, 4)),
    suggestions: () => CompanyApi.getPostOrBusiness("工程"),
    "collected posts": () => CorrelationApi.getCollectedPostList(1),
    "collected companies": () => CorrelationApi.getCollectedCorporationList(1),
    "shielded companies": () => CorrelationApi.getShieldCorporationList(),
    resume: () => ResumeApi.getResumeNote(null, null),
    "resume score": () => UserApi.getResumeSocre(),
    expectations: () => ResumeApi.getJobExpectation(),
    "first chat": () => ChatApi.isFirstChat("1", String(userInfo?.userId), String(post.belonger)),
    "hot posts": () => DictionaryApi.getHotPost(1),
    dictionaries: () => DictionaryApi.getDictionaryList("2,3,4,5,6,38"),
    dictionary: () => DictionaryApi.getDictList(40),
    schools: () => SystemDictApi.getSchoolOrSpecialty(true, "廊坊"),
    towns: () => SystemDictApi.getAreaList(AreaType.STREET),
    villages: () => SystemDictApi.getAreaList(AreaType.VILLAGE, town),
    "area overview": () => SystemDictApi.getAreaListBy(),
    industries: () => SystemDictApi.getDictIndustry(),
    "post categories": () => SystemDictApi.getDictPosts(),
    certificates: () => SystemDictApi.getCertifications(),
    skills: () => SystemDictApi.getSkill(post.category),
    "interviews to come": () => InterViewApi.getInterviewRecords(1),
    "interviews so far": () => InterViewApi.getJobSeekerJobRecord(1, JobSeekerJobRecordTab.INTERVIEW),
    "posts talked about": () => InterViewApi.getJobSeekerJobRecord(1, JobSeekerJobRecordTab.CHATED),
    interview: () => InterViewApi.getInterviewRecord(interview.id),
    offer: () => InterViewApi.getOfferRecord(offer.id),
    "red envelopes": () => RedEnvelopeApi.getJobRedEnvelopeModel(userId, 0, 1),
    notices: () => MessageApi.getSystemMsgList(1, null),
    complaints: () => MessageApi.getReportRecordList(1),
    complaint: () => MessageApi.getReportRecordInfo(complaint.id),
    "hot companies": () => IndustryApi.getIndustryDetailHotCompany(trade),
    "top pay": () => IndustryApi.getIndustryDetailSalary(trade),
    trend: () => IndustryApi.getIndustryDetailTrend(trade),
    streets: () => IndustryApi.getIndustryDetailTown(trade),
    "companies of a street": () => IndustryApi.getIndustryDetailStreetCompanys(trade, town),
  });

  const [wish] = (await ResumeApi.getJobExpectation()).responseData ?? [];
  // Also catches an empty list: without a wish, the update below would send nothing but the two
  // changed fields.
  expect(wish).toBeInstanceOf(JobExpectationModel);
  expect(
    await ResumeApi.updateJobExpectation({ ...wish?.toJson(), maximumMoney: 99, expectedMoneyStatus: 1 }),
  ).toMatchObject({ isSuccess: true });
});

test("the app reads what it asks for as a recruiter", async () => {
  const backend = startApp();
  const { userInfo } = await signIn(backend, "13803160001", RoleType.Recruitment);
  // Taken by its owner, as the calls below ask for the recruiter's own posts and an interview for
  // one of them.
  const post = backend.world.market.posts.where("belonger", Number(userInfo?.userId))[0]!;
  const seeker = backend.world.market.resumes.look()[0]!.userId;
  const userId = Number(userInfo?.userId);
  const interview = backend.world.interviews.interviews.where("recruiterId", userId)[0]!;
  // The day is that of an interview which the recruiter really has, so the calendar calls below
  // have something to show whenever the tests run.
  const day = dayjs(interview.from);
  // The month goes without a leading zero, 3 and not 03 for March, and so does the day below.
  const month = day.format("YYYY-M");
  const { complaints } = backend.world.support;
  const { id: punished } = complaints.look().find(({ penalty }) => penalty)!;
  complaints.get(punished)!.answeredAt = backend.clock.now(); // those of the sample are of the day on which the tests began
  // Gives the list of collected talents its row. The same job seeker's resume is read below.
  await CorrelationApi.saveCollected(1, CollectType.talent, { jobUserId: seeker, positionId: post.id });
  await readable({
    violations: () => SystemDictApi.getNoticeViolation(),
    "own posts": () => PostApi.getListByUserIdSort(),
    "posts by state": () => PostApi.getPublistPostManagerList(null, 1),
    "post for an interview": () => PostApi.getPublishPostUser(post.id, seeker),
    company: () => CompanyApi.getSelfCompanyInfo(),
    "parts to fill": () => CompanyApi.getCheckCompanyNeedImproveInfo(),
    "edit overview": () => CompanyApi.getCompanyEditDetails(),
    welfares: () => CompanyApi.getCompanyWelfareGroupDict(),
    album: () => CompanyApi.getAlbumSetList(1),
    seniors: () => CompanyApi.getCompanyBossList(),
    addresses: () => CompanyApi.getCompanyAddressSelfList(),
    locations: () => CompanyApi.getSelfCompanyLocationList(),
    "posts of the company": () => CompanyApi.getCompanyPostManager(1),
    talents: () => ResumeApi.getListByScore(new ListByScoreRequest({ search: true, postId: 0 })),
    resume: () => ResumeApi.getResumeNote(seeker, null),
    "interview in a chat": () => InterViewApi.getInterviewRecordBySessionId(interview.chatId),
    contacts: () => InterViewApi.getUserContactList(),
    "default contact": () => InterViewApi.getInterviewDefaultContact(),
    "default address": () => InterViewApi.getInterviewDefaultAddress(),
    "interviews to judge": () => RecruiterInterviewManageApi.getJobRedEnvelopeModel(InterviewManageType.ALL, userId),
    "interviews of a day": () => RecruiterInterviewManageApi.getInterviewSchedule(day.format("D"), month, 1),
    "days with interviews": () => RecruiterInterviewManageApi.getInterviewMonthCount(month),
    "sign-in": () => RecruiterInterviewManageApi.confirmSignIn(interview.id),
    "collected talents": () => CorrelationApi.getCollectedResumeList(1, null),
  });
  // Puts the file into the storage directly, in place of an upload, with the recruiter as its
  // owner.
  backend.world.storage.objects.set("album/1/a.png", { owner: userId });
  expect(await CompanyApi.addCompanyPhotos([{ fileUrl: "album/1/a.png" }])).toMatchObject({ isSuccess: true });
  // The new photo comes last. It was sent as a bare storage key and comes back with /storage/
  // before it.
  expect((await CompanyApi.getAlbumSetList(1)).responseData?.at(-1)).toMatchObject({
    fileUrl: "/storage/album/1/a.png",
    status: 0,
  });
});

/** What a list's reply holds, instead of the whole reply: there have to be rows. */
async function rowsOf<T>(call: Promise<ApiResponse<T>>, rows: (reply: T) => unknown): Promise<ApiResponse<unknown>> {
  // The wider type allows the content to be replaced by its rows, while success and message stay
  // for `readable` to check.
  const reply: ApiResponse<unknown> = await call;
  // A reply without content is left as it is and fails later. If the rows are missing or empty,
  // that fails too, where the full object around them would have passed.
  reply.responseData &&= rows(reply.responseData as T);
  return reply;
}

test.each([
  ["a job seeker", "13903160001", RoleType.Jobhunter],
  ["a recruiter", "13803160001", RoleType.Recruitment],
])("the app reads the chats of %s, and every list has something to show", async (_, phone, role) => {
  // Runs once for each role, as both use the same chat calls but get different content in some of
  // them.
  const backend = startApp();
  const { userInfo } = await signIn(backend, phone, role);
  const userId = Number(userInfo?.userId);
  expect((await MessageApi.getUnReadCount()).responseData).toBeGreaterThan(0);
  // The empty object lets a missing reply fail at the expectation below, not while it is taken
  // apart.
  const { sessionList, topSessionList } = (await MessageApi.getMessageList(1)).responseData ?? {};
  expect(topSessionList).toHaveLength(1);
  expect(sessionList?.records?.map(({ chatType }) => chatType)).toContain("have_see_you");
  // The list mixes kinds of entries, as the line above shows. The history, the contact and the
  // settings of a chat are asked for with the ids of a chat between two people.
  const { id, targetName, targetUserId } = sessionList!.records!.find(({ chatType }) => chatType === "singleChat")!;

  const filters = ["all", "owner", "target", "talking", "unread", "notInterested"].map((msgType) => ({ msgType }));
  const marks = ["resume", "interview"].map((talentMark) => ({ talentMark }));
  // Makes eight calls, six by kind of message and two by mark, named by their filter, such as
  // {"msgType":"unread"}. So the sample needs a chat for each filter and in both roles.
  const lists = [...filters, ...marks].map((filter) => [
    JSON.stringify(filter),
    () => rowsOf(MessageApi.getMessageList(1, filter), (reply) => reply.sessionList?.records),
  ]);
  // One model serves both roles but fills different parts: job seekers find posts in it,
  // recruiters find resumes.
  const interest = (reply: CollectedToMeListModel) =>
    role === RoleType.Jobhunter ? reply.publishPostParam?.list : reply.resumeNotesCO?.list;
  await readable({
    ...Object.fromEntries(lists),
    history: () => rowsOf(ChatApi.getMessageChatDetailHistory(String(id), 1), ({ records }) => records),
    "people found": () => rowsOf(MessageApi.getSearchChatList(targetName!, 1), ({ contactInfos }) => contactInfos),
    "words found": () => rowsOf(MessageApi.getSearchChatList("薪资", 1), ({ chatDetails }) => chatDetails?.records),
    // Stands behind the two searches, which have been made by the time it is called.
    searched: () => MessageApi.getSearchHistroyList(),
    lookers: () => rowsOf(MessageApi.getLookList(1), interest),
    collectors: () => rowsOf(MessageApi.getCollectedToMeList(1), interest),
    phrases: () => ChatApi.getChatUsualMsg(),
    "how far": () => ChatApi.getChatSessionStatus(String(id)),
    contact: () => ChatApi.getMessageUserInfo(String(targetUserId)),
    options: () => MessageApi.getOptionsStatus(id!),
    privacy: () => MessageApi.getPrivacyStatus(id!),
  });
  // The job seeker's run ends here; what follows is asked for by recruiters only.
  if (role === RoleType.Jobhunter) return readable({ "resume files": () => ChatApi.getResumeFileList() });

  const talents = new TalentChatHistoryRequest({ recruiterId: userId, pageNum: 1, pageSize: 10 });
  // The keys of the resume files are user ids. The first one is taken because this user is sure to
  // have a file, so the last call below has something to list.
  const talentWithFile = Number(backend.world.chat.resumeFiles.entries()[0]![0]);
  await readable({
    talents: () => rowsOf(MessageApi.getTalentChatHistoryList(talents), ({ records }) => records),
    labels: () => MessageApi.getMessageTabLabelApp(),
    "posts to sift by": () => MessageApi.getPositionFilter(),
    blocked: () => BlockTalentApi.getBlockTalentList(userId),
    "resume files": () => ChatApi.getOhterResumeFileList(talentWithFile),
  });
});

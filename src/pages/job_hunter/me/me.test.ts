/*
 * Runs the logics of the "me" pages against a test backend, without drawing them. The tests change
 * something through an API, another page's logic or the backend's own data, and then check that
 * counters and open lists agree with it. Each test starts with a new backend and a signed-in job
 * seeker, both kept in the variables below. Where a change arrives through an event or a silent
 * refresh, the check is repeated with `eventually` and not made just once.
 */
import { beforeEach, expect, test } from "vitest";
import { EventBusController, UnreadMsgNumEvent } from "@/common/event_model";
import type { ProfileController } from "@/controller/profile_controller";
import { navigator } from "@/core/navigator";
import type { PagedList } from "@/core/paged_list";
import { PostInfoModel } from "@/model/post_info_model";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { HomeLogic } from "@/pages/home/home_logic";
import { CompanyDetailLogic } from "@/pages/job_hunter/company_detail/company_detail_logic";
import { PostDetailLogic } from "@/pages/job_hunter/post_detail/post_detail_logic";
import { AppNavigator } from "@/routes/app_navigator";
import { CollectType } from "@/shared/codes";
import { holdAnswer, openLogic, reach, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { CollectionRecordLogic } from "./collection_record/collection_record_logic";
import { CommunicationHistoryLogic } from "./communication_history/communication_history_logic";
import { MeLogic } from "./me_logic";
import { WaitInterviewLogic } from "./wait_interview/wait_interview_logic";

let backend: TestBackend;
let profile: ProfileController;
beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend, "13903160001");
});

/**
 * Reads a list to its end: `refresh` starts it over, then pages are added while `more` is "idle".
 * Any other value ends the loop.
 */
async function all<T>(list: PagedList<T>): Promise<readonly T[]> {
  await list.refresh();
  while (list.more === "idle") await list.loadMore();
  return list.rows;
}

/**
 * Takes the first post with status 1 and type 0; the `!` relies on the test world having one. `id`
 * and `postId` both get the post's own id.
 */
const openPost = () => {
  const post = backend.world.market.posts.look().find((post) => post.status === 1 && post.type === 0)!;
  return new PostInfoModel({ id: post.id, postId: post.id, belonger: post.belonger, corporationId: post.companyId });
};

/**
 * Looks the chats up anew on each call, for whoever is signed in at that moment. Tests change the
 * chats it returns in place, and the backend's later answers reflect that.
 */
const chats = () => backend.world.chat.chats.where("jobSeekerId", profile.userInfo!.userId!);

test("the counters are as long as the lists behind them", async () => {
  // `refreshMyPage` can stand alone because it is an arrow function held in a field.
  const { refreshMyPage } = openLogic(MeLogic);
  const records = openLogic(CommunicationHistoryLogic);
  const collected = openLogic(CollectionRecordLogic);
  const { interviews } = openLogic(WaitInterviewLogic);
  const { id, corporationId } = openPost();
  await CorrelationApi.saveCollected(1, CollectType.post, { positionId: id! });
  await CorrelationApi.saveCollected(1, CollectType.company, { corporationId: corporationId! });

  // Fetches counters and lists again on each call, so it can be used before and after a change.
  // One counter covers both kinds of collection: a post and a company make 2, hence the sum of two
  // lengths.
  const counts = async () => {
    await refreshMyPage();
    const { chatCount, resumeCount, collectionCount, waitInterviewCount } = profile.myPageInfo!;
    const lists = [records.talkedAbout, records.exchanged.简历, interviews];
    const [talks, resumes, awaited] = await Promise.all(lists.map((list) => all<unknown>(list as PagedList<unknown>)));
    const both = (await all(collected.posts)).length + (await all(collected.companies)).length;
    const counted = [chatCount, resumeCount, collectionCount, waitInterviewCount];
    expect(counted).toEqual([talks!.length, resumes!.length, both, awaited!.length]);
    return counted;
  };
  // Zeros would match empty lists just as well, so each counter must first be shown to count
  // something.
  const [talks, ...others] = await counts();
  for (const count of [talks, ...others]) expect(count).toBeGreaterThan(0);

  // A chat that is about no post any more is in none of the lists.
  chats().find(({ resumes }) => resumes.length === 0)!.positionId = null;
  // The chat chosen above has no resumes, so the talks alone go down by one and the other three
  // counters stay.
  expect(await counts()).toEqual([talks! - 1, ...others]);
});

test("an answer that comes late does not bring old counters back", async () => {
  const { refreshMyPage } = openLogic(MeLogic);
  // Keeps the first answer waiting until `release` is called, while the second request below is
  // sent and answered.
  const release = holdAnswer("/myPageInfo");
  const late = refreshMyPage();
  await settled();
  await CorrelationApi.saveCollected(1, CollectType.company, { corporationId: openPost().corporationId! });
  await refreshMyPage();
  // Read while the first answer is still held, so this is the count that the late one must not
  // replace.
  const { collectionCount } = profile.myPageInfo!;
  release();
  await late;
  expect(profile.myPageInfo?.collectionCount).toBe(collectionCount);
});

test("collections follow what is collected and given up on other pages", async () => {
  // The checks below name the whole content of the lists, so the account has to start without
  // collections.
  await signIn(backend, "13800138000"); // somebody new
  const { posts, companies } = openLogic(CollectionRecordLogic);
  await posts.refresh(); // nobody has seen the companies yet

  const post = openPost();
  const detail = openLogic(PostDetailLogic, { postInfo: post });
  // The tap on collect comes only after the detail has loaded.
  await eventually(() => expect(detail.detail.state).toBe("ready"));
  await detail.onTapCollect.run();
  // Checked without waiting: the event brings the post along, and the list adds it without asking
  // the server.
  expect(posts.rows.map(({ id, collected }) => [id, collected])).toEqual([[post.id, 1]]);
  await detail.onTapCollect.run();
  await eventually(() => expect(posts.state).toBe("empty"));

  const company = openLogic(CompanyDetailLogic, { corporationId: post.corporationId });
  await eventually(() => expect(company.company.state).toBe("ready"));
  await company.onTapColl.run();
  const { abbreviation } = company.detailModel!;
  // This list has not been fetched yet, so the row can only come from the event, which takes the
  // company's abbreviation as its name. The refresh that follows shows that the server's row
  // carries the same name and that there is still just one.
  expect(companies.rows.map(({ name }) => name)).toEqual([abbreviation]);
  await companies.refresh();
  expect(companies.rows.map(({ name }) => name)).toEqual([abbreviation]);
  await company.onTapColl.run();
  await eventually(() => expect(companies.state).toBe("empty"));
});

test("what a recruiter agrees to joins the records that are open", async () => {
  const { 微信: list } = openLogic(CommunicationHistoryLogic).exchanged;
  const before = (await all(list)).length;
  // Written straight into the backend's data, which by itself tells the open page nothing. The
  // unread event fired next is what makes the list ask again.
  chats().find(({ events }) => !events.exchange_wechat_agree)!.events.exchange_wechat_agree = Date.now();
  EventBusController.eventBus.fire(new UnreadMsgNumEvent(1));
  await eventually(() => expect(list.rows).toHaveLength(before + 1));
});

test("a post that is opened from the records stays under the day of its record", async () => {
  const { talkedAbout } = openLogic(CommunicationHistoryLogic);
  const [record] = await all(talkedAbout);
  const { detail } = openLogic(PostDetailLogic, { postInfo: record });
  await eventually(() => expect(detail.state).toBe("ready"));
  // Makes sure first that the two times differ. If they were equal, the next check would pass even
  // with the record's time overwritten by the detail's.
  expect(detail.value?.publishPostParam?.createTime).not.toBe(record!.createTime);
  expect(talkedAbout.rows[0]).toMatchObject({ id: record!.id, createTime: record!.createTime, latest: false });
});

test("who has no interview ahead is led to the posts", async () => {
  void navigator.reset("/jobhunter/home");
  const home = await reach(HomeLogic);
  // Starts on another tab, so that the 0 at the end can only come from `toPosts`.
  home.navIndex = 3;
  void AppNavigator.toWaitInterviewPage();
  (await reach(WaitInterviewLogic)).toPosts();
  await settled();
  expect([navigator.top?.name, home.navIndex]).toEqual(["/jobhunter/home", 0]);
});

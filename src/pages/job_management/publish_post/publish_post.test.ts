/*
 * Drives publishing and editing through the page logic against a test backend, without drawing the
 * views. Before each test a recruiter is signed in and the list of posts is opened over the home
 * page, with `told` counting the events that reach it. `firstStep` and `edit` bring a test to a
 * form, and `fill` answers its pickers. The tests then compare what was sent, what the backend
 * holds, where the user ends up and what the toast says.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { DictionaryController } from "@/common/dictionary_controller";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { CommonDataService } from "@/controller/common_data_service";
import type { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import { KeywordDatum } from "@/model/keyword_model";
import { JobDatum } from "@/model/post_dicts_model";
import type { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { MessageApi } from "@/net/apis/message_api";
import { PostApi } from "@/net/apis/post_api";
import { PostStatus, PostType } from "@/shared/codes";
import {
  choose,
  endApp,
  holdAnswer,
  loseAnswer,
  reach,
  restart,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { buildSalaryData } from "@/widgets/wheels/contact_bottom_sheet_view";
import { loadListData1, loadListData2 } from "@/widgets/wheels/salary_range_sheet_view";
import { PublishPostEditFullLogic, PublishPostEditPartLogic } from "./post_edit_logic";
import type { PostForm } from "./post_form";
import { PublishPostFullLogic, PublishPostPartLogic } from "./post_requirements_logic";
import { PublishPostLogic } from "./publish_post_logic";

const LIST = "/job_management/talent/publish_post_list";
const JAVA = new JobDatum({ id: 10101, name: "Java" });
const DUTY = "负责后台服务的开发与维护。";
const item = (code: number) => new DefaultModel({ code });
/**
 * The shift runs from 22:00 to 06:00, past midnight, so `isMorrow` is true.
 */
const HOURS = {
  workDays: "1,6",
  workTimeMode: "1",
  workTimes: [{ startTime: "22:00", endTime: "06:00", isMorrow: true }],
  weekNames: "周一,周六",
};
const INDUSTRIES = [
  { id: "101", code: 101, name: "互联网" },
  { id: "103", code: 103, name: "计算机软件" },
];

let backend: TestBackend;
let profile: ProfileController;
let address: CompanyAddressSelfListModelRows;
let told = 0;
/**
 * Asks the server anew at each call, so that lists from before and after publishing can be
 * compared.
 */
const own = () => granted(MessageApi.getPositionFilter());

beforeEach(async () => {
  // Takes the spies of the test before off `PostApi`, so that no calls are carried over into the
  // next count.
  vi.restoreAllMocks();
  backend = startApp();
  profile = await signIn(backend, "13803160001", RoleType.Recruitment);
  await CommonDataService.logic.dictionaryData();
  address = (await granted(CompanyApi.getCompanyAddressSelfList())).rows![0]!;
  void navigator.reset("/jobhunter/home");
  // The list has to be on top when the listener is added below, since `navigator.page` is the page
  // that it is tied to.
  void navigator.open(LIST);
  told = 0;
  navigator.page?.whileOpen(EventBusController.eventBus.on(UpdateOwnPostsEvent, () => told++));
});

/** Each picker, answered first with a choice and then by going back. */
async function fill(form: PostForm, choices: Partial<Record<keyof PostForm, unknown>>) {
  for (const [picker, choice] of Object.entries(choices)) {
    // The cast names one picker for all of them, as they are called alike, without arguments.
    // Taking the method off the form works because the form binds its methods.
    const pick = form[picker as "chooseCategory"];
    await choose(pick, choice);
    // Noted after the choice and before going back: a null answer must leave post and hours as
    // they were chosen, not empty them.
    const { post, hours } = form;
    await choose(pick, null);
    expect([form.post, form.hours], picker).toEqual([post, hours]);
  }
}

async function firstStep(from: 0 | 1, type: 0 | 1) {
  // A start with 1 opens the page over the list; with 0 it replaces the whole stack, as for a
  // newcomer who has no list to return to.
  if (from) void navigator.open("/job_management/publish_post", 1);
  else void navigator.reset("/job_management/publish_post", 0);
  const logic = await reach(PublishPostLogic);
  logic.form.chooseType(type);
  await fill(logic.form, { chooseCategory: JAVA, writeDuty: DUTY });
  // Tried without a title on purpose: category and duty are there, but `isBegun` wants all three,
  // so the page must stay.
  logic.toSavePublishPost();
  expect([logic.form.isBegun, navigator.page]).toEqual([false, logic.page]);
  logic.form.change({ title: "后台开发" });
  // The second step opens from here, but isn't waited for; callers `reach` it themselves.
  logic.toSavePublishPost();
  return logic;
}

/**
 * A function rather than a constant, because `address` has no value until the set-up has run.
 */
const REQUIREMENTS = () => ({
  chooseExperience: item(4),
  chooseEducation: item(5),
  chooseKeywords: [new KeywordDatum({ k: "分布式" }), new KeywordDatum({ k: "Linux" })],
  chooseAddress: address,
  chooseIndustries: INDUSTRIES,
});
const FULL = () => ({ ...REQUIREMENTS(), choosePay: { lowest: 8, highest: 12 } });
/**
 * The order matters, as `fill` goes through the keys as they are written: pay can't be chosen
 * before there is a settlement method, and a change of method would clear it.
 */
const PART = () => ({
  ...REQUIREMENTS(),
  chooseSettlement: item(1),
  choosePay: { unitCode: 2, lowest: 150, highest: 200, text: "150-200元/天" },
  chooseHours: HOURS,
  chooseLastDay: "2099年05月01日",
});

/**
 * What a request holds for both kinds of work after `firstStep` and the requirements.
 * `industryType` is 1 because an industry is chosen, and the two keywords are joined by a comma.
 */
const SAID = () => ({
  background: 5,
  experience: 4,
  industryType: 1,
  industry: "101,103",
  monthMoney: "",
  postAddress: address.mapDetails,
  postAddressId: address.addrId,
  tag: "分布式,Linux",
  postId: JAVA.id,
  postName: "Java",
  title: "后台开发",
  postDuty: DUTY,
  packetMoney: 0,
  redPacket: 0,
});
/**
 * `moneyType` is null because the highest pay is 12; a highest pay of 0 would send the code for
 * negotiable instead.
 */
const PAID_MONTHLY = { type: 0, lowestMoney: 8, maximumMoney: 12, moneyType: null };
/**
 * The last day is picked as `2099年05月01日` and sent as `2099-05-01`.
 */
const PAID_DAILY = {
  type: 1,
  lowestMoney: 150,
  maximumMoney: 200,
  settlementMethod: 1,
  settlementUnit: 2,
  endTime: "2099-05-01",
};

test("a newcomer's first post outlives the app until it is published", async () => {
  const first = await firstStep(0, 1);
  await fill(first.form, PART());
  // Read before the restart, to be compared with what the new run restores.
  const said = first.form.sent;
  restart();
  // `isComplete` looks up the names of the chosen codes, so the dictionaries have to be back
  // before the form is judged.
  await CommonDataService.logic.dictionaryData();
  void navigator.reset("/job_management/publish_post", 0);
  const again = await reach(PublishPostLogic);
  expect([again.form.sent, again.form.isComplete]).toEqual([said, true]);
  again.toSavePublishPost();
  await (await reach(PublishPostPartLogic)).savePublishPost();
  // Publishing must also drop what was kept, or the next post would begin with the old one.
  void navigator.reset("/job_management/publish_post", 0);
  expect((await reach(PublishPostLogic)).form.isBegun).toBe(false);
});

test.each([
  ["full-time, from the list", 1, 0, LIST],
  ["full-time, as a newcomer's first one", 0, 0, "/jobhunter/home"],
  ["part-time", 1, 1, "/jobhunter/home"],
] as const)("a post is published: %s", async (_, from, type, end) => {
  const save = vi.spyOn(PostApi, "savePublishPost");
  const recruiter = () => backend.world.account.accounts.get(profile.userInfo!.userId!)!.recruiter!;
  // A newcomer is still in the middle of setting up the account; publishing has to bring the step
  // to 0 both in the profile and on the server, as checked at the end.
  if (!from) recruiter().step = 15;
  await firstStep(from, type);
  const { form, savePublishPost } = await reach<PublishPostFullLogic>(
    type ? PublishPostPartLogic : PublishPostFullLogic,
  );
  const choices = Object.entries(type ? PART() : FULL());
  for (const [picker, choice] of choices) {
    // One picker is answered per round. Before each of them the form must be incomplete and saving
    // must send nothing, which shows that none of these rows can be left out.
    expect(form.isComplete).toBe(false);
    await savePublishPost();
    await fill(form, { [picker]: choice });
  }
  expect(save).not.toHaveBeenCalled();
  expect([form.pay, form.place]).toEqual([
    type ? "150-200元/天" : "8-12K",
    `${address.city}${address.district}${address.mapDetails}`,
  ]);

  const before = await own();
  // Two runs at once stand for a double tap; the single entry expected in `mock.calls` shows that
  // one request goes out.
  await Promise.all([savePublishPost(), savePublishPost()]);
  expect(save.mock.calls).toEqual([
    [
      {
        ...SAID(),
        corporationId: profile.userInfo?.corporationId,
        corporationName: profile.userInfo?.corporationName,
        firstRelease: from,
        ...(type ? { ...PAID_DAILY, ...HOURS } : PAID_MONTHLY),
      },
    ],
  ]);
  expect([navigator.page?.name, VelmoraToast.text, profile.userSettingStep, recruiter().step]).toEqual([
    end,
    "发布成功",
    0,
    0,
  ]);
  // Counted on the server as well, since a single request doesn't prove a single new post.
  expect(await own()).toHaveLength(before.length + 1);
});

test("later posts outlive the app as well, until they are published or left; changes of one that is online don't", async () => {
  const begin = async () => {
    // Opened with 1, as from the list: these are later posts, not the first one of a newcomer.
    void navigator.open("/job_management/publish_post", 1);
    return reach(PublishPostLogic);
  };
  const again = () => endApp(2);
  await fill((await firstStep(1, 0)).form, FULL());
  again();
  const logic = await begin();
  // `toMatchObject` is enough here, because `SAID` leaves out the pay and the type that `sent`
  // also holds.
  expect([logic.form.isComplete, logic.form.sent]).toMatchObject([true, SAID()]);
  // Going back brings up a question, and answering it with true leaves the page. What was written
  // is given up with it, so the next form isn't begun.
  await choose(async () => void navigator.back(), true);
  expect([logic.page.isOpen, (await begin()).form.isBegun]).toEqual([false, false]);

  again();
  await firstStep(1, 0);
  // Filled through the form of the first step, which the second step shares.
  await fill(find(PublishPostLogic).form, FULL());
  await (await reach(PublishPostFullLogic)).savePublishPost();
  again();
  expect((await begin()).form.isBegun).toBe(false);

  // Nobody would notice wages that they had tried weeks ago.
  const [online] = backend.world.market.posts.where("belonger", profile.userInfo!.userId!);
  const { logic: editor, saved } = await edit(online!);
  // Changed but never saved: after the app has ended, the editor must show the stored amount and
  // not 30.
  editor.form.change({ maximumMoney: 30 });
  again();
  expect((await edit(online!)).logic.form.post.maximumMoney).toBe(saved.maximumMoney);
});

test("a post whose answer is lost is published once, as it was said last", async () => {
  const first = await firstStep(1, 0);
  const second = await reach(PublishPostFullLogic);
  await fill(second.form, FULL());
  const before = await own();
  // The answer to saving gets lost, so the app can't know at first whether the post exists.
  loseAnswer("publishPost/save");
  await second.savePublishPost();
  // The page stays open for another try, yet the list is told once, as there may be a new post to
  // show.
  expect([second.page.isOpen, told]).toEqual([true, 1]);

  second.page.close();
  // Changed between the two tries: the post must end up with this title and not the one that was
  // sent first.
  first.form.change({ title: "资深后台开发" });
  first.toSavePublishPost();
  const again = await reach(PublishPostFullLogic);
  expect(again.form.isComplete).toBe(true);
  // The second try is expected as an update of the post that was already made, not as another
  // save. Its answer is held back so that the page can be closed first.
  const release = holdAnswer("publishPost/update");
  const done = again.savePublishPost();
  again.page.close();
  release();
  await done;
  // Closing the page doesn't undo the request: the list hears of it a second time, and the user
  // stays where they went.
  expect([navigator.page?.name, told]).toEqual([LIST, 2]);
  const now = await own();
  // One more post than before, found by an id that wasn't there, with the title of the second try.
  expect([now.length, now.find(({ id }) => !before.some((post) => post.id === id))?.title]).toEqual([
    before.length + 1,
    "资深后台开发",
  ]);
});

test("a post of another category takes the place of the one whose answer was lost, and says so to whoever has left", async () => {
  const { form, toSavePublishPost } = await firstStep(1, 0);
  const second = await reach(PublishPostFullLogic);
  await fill(form, FULL());
  const before = await own();
  loseAnswer("publishPost/save");
  await second.savePublishPost();
  second.page.close();

  await fill(form, { chooseCategory: new JobDatum({ id: 140101, name: "服务员" }) });
  // A new category clears the keywords, and without them the form would be incomplete and nothing
  // would be sent.
  await fill(form, { chooseKeywords: REQUIREMENTS().chooseKeywords });
  toSavePublishPost();
  const again = await reach(PublishPostFullLogic);
  // Here a save is awaited and not an update: with another category the post is made anew.
  const release = holdAnswer("publishPost/save");
  const done = again.savePublishPost();
  navigator.backTo(LIST);
  // Empties the toast, so that the text checked below can only come from the answer released after
  // this.
  VelmoraToast.show("");
  release();
  await done;
  expect([navigator.page?.name, VelmoraToast.text]).toEqual([LIST, "发布成功"]);
  const made = (await own()).filter(({ id }) => !before.some((post) => post.id === id));
  // Both posts exist in the end, but the first one, whose answer was lost, is closed and just the
  // new one is open.
  expect(Object.fromEntries(made.map(({ postName, status }) => [postName, status]))).toEqual({
    Java: PostStatus.CLOSED,
    服务员: PostStatus.OPEN,
  });
});

test("a red packet needs an amount; pay goes with its kind of work and settlement, keywords with their category", async () => {
  const logic = await firstStep(1, 1);
  // The second step opened by `firstStep` is closed again, because the red packet is checked on
  // leaving the first one.
  (await reach(PublishPostPartLogic)).page.close();
  const { form } = logic;
  form.switchRedPacket(true);
  logic.toSavePublishPost();
  // Switched on with an amount of 0, the packet keeps the user on the first step.
  expect([navigator.page, VelmoraToast.text]).toEqual([logic.page, "红包金额不能为0"]);
  await fill(form, { chooseAmount: 20 });
  // Switched off again, the packet no longer holds the step up; the amount of 20 still goes along
  // in the arguments, with `redPacket` 0.
  form.switchRedPacket(false);
  logic.toSavePublishPost();
  const { page } = await reach(PublishPostPartLogic);
  expect(page.args).toMatchObject({ type: 1, redPacket: 0, packetMoney: 20, firstRelease: 1 });

  // Called without `choose`, as no wheel opens: without a settlement method there is just the
  // toast.
  await form.choosePay();
  expect(VelmoraToast.text).toBe("请先选择结算方式");
  const { chooseSettlement, choosePay } = PART();
  await fill(form, { chooseSettlement, choosePay });
  // Choosing the same method again is no change, so the pay stays; method 2 further down clears
  // amounts and unit.
  await choose(form.chooseSettlement, chooseSettlement);
  expect(form.pay).toBe("150-200元/天");
  await choose(form.chooseSettlement, item(2));
  expect([form.pay, form.post.settlementUnit]).toEqual(["", null]);
  await fill(form, { choosePay });
  // Switching from part-time to full-time clears the pay, as an amount by the day says nothing
  // about a month.
  form.chooseType(0);
  expect(form.pay).toBe("");
  // Amounts of 0 are a choice, unlike null: the pay reads `面议` and the row counts as filled in.
  await choose(form.choosePay, { lowest: 0, highest: 0 });
  expect([form.pay, form.sent]).toEqual(["面议", expect.objectContaining({ moneyType: 1 })]);

  // The category chosen here is the one the form already has, so the keywords survive; the other
  // id further down sets them to null.
  await fill(form, { chooseKeywords: REQUIREMENTS().chooseKeywords, chooseCategory: JAVA });
  expect(form.post.tag).toBe("分布式,Linux");
  await choose(form.chooseCategory, new JobDatum({ id: 140101, name: "服务员" }));
  expect(form.post.tag).toBeNull();

  await fill(form, { chooseLastDay: "2099年05月01日" });
  // A day in the past is refused with a toast, and the day chosen before stays.
  await choose(form.chooseLastDay, "2020年05月01日");
  expect([form.post.endTime, VelmoraToast.text]).toEqual(["2099-05-01", "截止时间不能小于当前时间"]);
});

test("a wheel waits for its dictionary", async () => {
  const { form } = await firstStep(1, 0);
  const dictionaries = find(DictionaryController);
  // Emptied so that the wheel has to ask the server, whose answer is held back.
  dictionaries.dictionaryData = {};
  const release = holdAnswer("/system/dictionary");
  const done = form.chooseExperience();
  await settled();
  // Until the answer is there the page is still on top: no wheel opens with nothing to choose
  // from.
  expect(navigator.top?.kind).toBe("page");
  release();
  await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
  navigator.top?.close(item(3));
  await done;
  expect(form.post.experience).toBe(3);
});

async function edit({ id, belonger, type }: { id: number; belonger: number; type: number }) {
  // The post is fetched first and handed over in the arguments, because the editor's `onInit`
  // reads it from there and asks for nothing itself.
  const data = await granted(PostApi.getPublishPost(String(belonger), String(id)));
  void navigator.open(`/job_management/talent/post_edit_${type ? "part" : "full"}`, { data });
  return {
    saved: data.publishPostParam!,
    logic: await reach(type ? PublishPostEditPartLogic : PublishPostEditFullLogic),
  };
}

test.each([0, 1] as const)("a saved post of type %i goes back as it came, and then as it was changed", async (type) => {
  const update = vi.spyOn(PostApi, "updatePublishPost");
  const { posts } = backend.world.market;
  const post = posts.where("belonger", profile.userInfo!.userId!).find((one) => one.type === type)!;
  // Gives the post values that the editor must carry through. For full-time work `monthMoney` is
  // 14 here while the form sends an empty text, and the later comparison shows that 14 is still
  // there.
  Object.assign(post, { industry: "101", monthMoney: type ? 0 : 14 });
  // Stored without `isMorrow`: the form has to work it out from 22:00 and 06:00, and the request
  // below is expected to have it.
  if (type)
    Object.assign(post, { workDays: "6,7", workTimeMode: 1, workTimes: [{ startTime: "22:00", endTime: "06:00" }] });
  // A copy, since the object from the store may change when the post is saved.
  const before = structuredClone(post);

  const { saved, logic } = await edit(before);
  const kept = {
    id: saved.id,
    corporationId: saved.corporationId,
    corporationName: saved.corporationName,
    postId: before.category,
    postName: saved.postName,
    title: saved.title,
    postAddress: saved.postAddress,
    postAddressId: saved.postAddressId,
    packetMoney: saved.packetMoney,
    redPacket: saved.redPacket,
    mayClose: false,
  };
  // Nothing was changed, so leaving needs no question, even though the form has filled in
  // defaults.
  expect(logic.onBack()).toBe(true);
  await logic.savePublishPost.run();
  expect(update.mock.calls[0]).toEqual([
    {
      ...kept,
      background: saved.background,
      experience: saved.experience,
      industryType: 1,
      industry: "101",
      lowestMoney: saved.lowestMoney,
      maximumMoney: saved.maximumMoney,
      monthMoney: "",
      tag: saved.tag,
      type,
      postDuty: saved.postDuty,
      ...(type
        ? {
            settlementMethod: saved.settlementMethod,
            settlementUnit: saved.settlementUnit,
            endTime: saved.endTime,
            workDays: "6,7",
            workTimeMode: 1,
            workTimes: HOURS.workTimes,
          }
        : { moneyType: null }),
    },
  ]);
  expect([VelmoraToast.text, navigator.page?.name, told]).toEqual(["发布成功", LIST, 1]);
  // Saving a post unchanged leaves the stored one equal to the copy, field by field.
  expect(posts.get(before.id)).toEqual(before);

  const { form, savePublishPost } = (await edit(before)).logic;
  // The address is left out, as the editors show it without a way to choose another.
  const { chooseAddress: _, ...choices } = type ? PART() : FULL();
  await fill(form, { writeDuty: DUTY, ...choices });
  form.switchRedPacket(false);
  // A saved full-time post writes its pay as `8K~12K`, whereas a new one with the same amounts
  // reads `8-12K`.
  expect(form.pay).toBe(type ? "150-200元/天" : "8K~12K");
  await savePublishPost.run();
  // The order of the spreads decides: `kept` comes after `SAID`, so title, category and address
  // are those of the saved post and not of the new one.
  expect(update.mock.calls[1]).toEqual([
    { ...SAID(), ...kept, redPacket: 0, ...(type ? { ...PAID_DAILY, ...HOURS } : PAID_MONTHLY) },
  ]);
});

test("while a post stands refused, whoever amends it or publishes another reads that it is reviewed, and is asked before an open one that nobody has passed goes offline", async () => {
  const { posts } = backend.world.market;
  // Takes the first three open full-time posts of the recruiter; each is then put into one of the
  // situations named in the title.
  const [refused, open, passed] = posts
    .where("belonger", profile.userInfo!.userId!)
    .filter(({ type, status }) => type === 0 && status === PostStatus.OPEN);
  Object.assign(refused!, { status: PostStatus.REVIE_FAILD, refusedAt: backend.clock.now() });
  open!.awaitsReview = true;
  backend.store.commit();
  const WAITS = "已提交审核，通过后展示";
  const amend = async (post: typeof open, answer?: boolean) => {
    const { id, belonger } = post!;
    const { form, savePublishPost, page } = (await edit({ id, belonger, type: 0 })).logic;
    form.change({ title: "后台开发" });
    // Emptied so that a run which ends at the question can be told from one that showed a text.
    VelmoraToast.show("");
    const run = () => savePublishPost.run();
    // No answer means that no question is expected; otherwise the dialog is answered with it.
    await (answer === undefined ? run() : choose(run, answer));
    const { status, title } = posts.peek(id)!;
    // Toast, page still open, status on the server, and whether the stored title is already the
    // new one.
    return [VelmoraToast.text, page.isOpen, status, title === "后台开发"];
  };
  // Declined: nothing is said, the page stays, and the post is online with its old title.
  expect(await amend(open, false)).toEqual(["", true, PostStatus.OPEN, false]);
  // Agreed to: the new title is stored at once and the post is no longer open.
  expect(await amend(open, true)).toEqual([WAITS, false, PostStatus.REVIE_FAILD, true]);
  expect(await amend(refused)).toEqual([WAITS, false, PostStatus.REVIE_FAILD, true]);
  // A post that was passed before needs no question: it stays open under its old title while the
  // change waits.
  expect(await amend(passed)).toEqual([WAITS, false, PostStatus.OPEN, false]);
  const editor = (await edit(passed!)).logic;
  expect(editor.form.post.title).toBe("后台开发"); // whoever goes on writing has their own words
  // Back to the content that others see; saving that needs no review and ends the waiting.
  editor.goBack();
  await editor.savePublishPost.run();
  expect(VelmoraToast.text).toBe("发布成功");
  expect(posts.peek(passed!.id)).toMatchObject({ title: passed!.title, awaitsReview: false });

  // The post stays refused but no longer waits, and a new post is reviewed nevertheless.
  Object.assign(posts.get(refused!.id)!, { awaitsReview: false });
  backend.store.commit();
  await firstStep(1, 0);
  const { form, savePublishPost } = await reach(PublishPostFullLogic);
  await fill(form, FULL());
  await savePublishPost();
  expect(VelmoraToast.text).toBe(WAITS);
});

test("the sample's pay is what recruiters and job seekers can choose", () => {
  const { posts, resumes } = backend.world.market;
  const monthly = [
    ...posts.look().filter(({ type }) => type === PostType.fullTime),
    ...resumes.look().flatMap(({ expectations }) => expectations),
  ];
  const amounts = buildSalaryData();
  // `amounts` gives the highest amounts for each lowest one. A lowest amount that it doesn't know
  // yields undefined and so lands in the list too, which must be empty.
  expect(monthly.filter(({ lowestMoney, maximumMoney }) => !amounts.get(lowestMoney)?.includes(maximumMoney))).toEqual(
    [],
  );
  const paid = posts.look().filter(({ type }) => type === PostType.partTime);
  const strange = paid.filter(({ settlementUnit, lowestMoney, maximumMoney }) => {
    // The wheels hold texts, so the amounts are turned into strings before they are looked up. The
    // highest amounts depend on the unit and on the position of the lowest one.
    const lowest = loadListData1(settlementUnit!)!;
    const highest = loadListData2(settlementUnit!, lowest.indexOf(String(lowestMoney)), lowest)!;
    return !highest.includes(String(maximumMoney));
  });
  expect(strange).toEqual([]);
});

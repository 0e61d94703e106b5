/*
 * Drives a talent's resume window through the running app against a test backend, then compares
 * what the logic shows with what the backend's tables hold. Before each test a recruiter signs in,
 * one of their posts is picked and the home page is opened; a test then usually finds a talent,
 * opens the window and waits for its logic. Single answers are bent with answerOnce, which swaps
 * one for a failure, or holdAnswer, which keeps one back until it is released. Many actions are
 * started with void and observed through eventually, since they end in another page or a later
 * value.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { CommonUtils } from "@/actions/common_utils";
import { deleteChat, PAID } from "@/actions/delete_chat";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { ChatCardUseLogic } from "@/pages/props/card_use/chat_card_use_logic";
import { transport } from "@/platform/network/transport";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import {
  anotherPhone,
  answerOnce,
  choose,
  goOnline,
  holdAnswer,
  reach,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { maskedName, PositionInfoLogic } from "./position_info_logic";

let backend: TestBackend;
let recruiterId: number;
let postId: number;

beforeEach(async () => {
  // The order matters: signing in needs the backend, and the post is looked up by the id that the
  // sign-in returns.
  backend = startApp();
  recruiterId = Number((await signIn(backend, "13803160001", RoleType.Recruitment)).userInfo?.userId);
  postId = backend.world.market.posts.where("belonger", recruiterId)[0]!.id;
  void navigator.reset("/jobhunter/home");
});

const chats = () => backend.world.chat.chats.where("recruiterId", recruiterId).filter(({ sides }) => !sides[2].deleted);

/** A talent whom the recruiter has never talked with, with a resume file. */
function stranger(): number {
  // Built from the chats of all recruiters, so the talent found has no chat with anybody. The same
  // talent comes back on a second call as long as no chat with them has been added.
  const known = new Set(backend.world.chat.chats.look().map(({ jobSeekerId }) => jobSeekerId));
  const { userId } = backend.world.market.resumes.look().find(({ userId }) => !known.has(userId))!;
  const file = { id: 1, fileName: "简历.PDF", url: "/storage/a.pdf", size: "1", createTime: 0, updateTime: 0 };
  backend.world.chat.resumeFiles.set(userId, [file]);
  return userId;
}

/**
 * Returns without waiting for the resume, so that a test can also follow a load that fails.
 */
async function open(userId: number, options = {}) {
  void RecruiterNavigator.toTalentPositionInfo(userId, 0, postId, options);
  const logic = await reach(PositionInfoLogic);
  void logic.resume.load();
  return logic;
}

/**
 * For loads that succeed: a failed one leaves the value null, and the wait would run out.
 */
async function loaded(userId: number, options = {}) {
  const logic = await open(userId, options);
  await eventually(() => expect(logic.resume.value).not.toBeNull());
  return logic;
}

test("a talent who was found stays unknown until a chat card has paid for the chat, once", async () => {
  const userId = stranger();
  const logic = await loaded(userId, { isSearchPage: true });
  // Both follow from the missing chat: isFirstChat masks whoever came from the search, and without
  // a chat session no file can count as received.
  expect([logic.isMasked, logic.contact.value?.canViewResume]).toEqual([true, false]);
  const { nickName } = logic.resume.value!;
  // A name "abc" has to become "a**". The expectation counts UTF-16 units and maskedName code
  // points, which agree as long as the name has no surrogate pairs.
  expect(maskedName(logic.resume.value!)).toBe(nickName![0] + "*".repeat(nickName!.length - 1));
  const left = () => backend.world.props.uses.where("userId", recruiterId)[0]!.left;
  const before = left();

  // With canViewResume false this tap starts toChatDetails too, so the next line is a second start
  // while the first is under way. Together they may cost one card: with 5 left before, 4 remain.
  logic.tapResumeFile();
  void logic.toChatDetails.run();
  await eventually(() => expect(navigator.page?.name).toBe("/jobhunter/chat/chat_view"));
  expect([left(), logic.isMasked, logic.isFirstChat]).toEqual([before - 1, false, false]);

  await eventually(() => expect(backend.world.chat.chats.where("jobSeekerId", userId)).toMatchObject([{ count: 2 }]));
  await deleteChat(logic.resume.value!.hxUserName, userId, PAID); // the next one costs another
  // The mask is back before the resume is loaded again; the load after it checks that the server
  // says the same.
  expect(logic.isMasked).toBe(true);
  await logic.resume.load();
  expect(logic.resume.value!.isFirstChat).toBe(true);
});

test("a chat for which a card has to be put to use first is begun by the next tap", async () => {
  // With no card left in use, the tap leads to the window for putting one to use instead of the
  // chat.
  backend.world.props.uses.where("userId", recruiterId)[0]!.left = 0;
  const logic = await loaded(stranger(), { isSearchPage: true });
  void logic.toChatDetails.run();
  const cards = await reach(ChatCardUseLogic);
  await cards.cards.load();
  await choose(cards.use.run, true);
  // Using a card leads back to the resume and doesn't open the chat by itself, hence the second
  // tap.
  expect(navigator.page).toBe(logic.page);
  void logic.toChatDetails.run();
  await eventually(() => expect(navigator.page?.name).toBe("/jobhunter/chat/chat_view"));
});

test("who may be recognised is not told by a failure, and stays known once paid for", async () => {
  const userId = stranger();
  // This failure hits contact alone. The resume doesn't wait for contact, so loaded still returns,
  // and the mask goes by the resume's own isFirstChat.
  answerOnce("isFirstChat", () => Response.json({ code: 500, msg: "" }));
  const logic = await loaded(userId, { isSearchPage: true });
  expect(logic.isMasked).toBe(true);
  logic.page.close();
  // Paid for, and the recruiter left before the chat opened.
  backend.world.props.reached.set(`${recruiterId}/${userId}`, { recruiterId, talentId: userId, at: 1 });
  // The newly opened logic starts with no changes, so the answer has to come from the backend's
  // record.
  expect((await loaded(userId, { isSearchPage: true })).isMasked).toBe(false);
});

test("nothing goes out for a resume that is not there", async () => {
  answerOnce("getResumeNotes", () => Response.json({ code: 500, msg: "该求职者不存在或已隐藏简历" }));
  const logic = await open(stranger());
  await eventually(() => expect(logic.resume.state).toBe("failed"));
  // Set up only after the load has failed, so that the load's own requests aren't counted. Without
  // a resume there is no userId, and each of the four actions ends before it sends or opens
  // anything.
  const asked = vi.spyOn(transport, "fetch");
  void logic.toChatDetails.run();
  logic.report();
  await Promise.all([logic.setCollection.run(), logic.setInappropriate()]);
  expect([asked.mock.calls, navigator.top]).toEqual([[], logic.page]);
  asked.mockRestore();
});

test("collecting shows at once, and ends as the server has it", async () => {
  const userId = stranger();
  const logic = await loaded(userId);
  // Holding the answer makes the time between tap and answer observable.
  const release = holdAnswer("doCollect");
  const done = logic.setCollection.run();
  // Were this tap carried out, it would turn the 1 already shown into 0; the 1 expected below
  // proves that it is dropped.
  void logic.setCollection.run();
  expect(logic.collected).toBe(1);
  release();
  await done;
  expect(logic.collected).toBe(1);
  expect(backend.world.market.marks.get(recruiterId)!.collected.talents[userId]).toMatchObject({ positionId: postId });

  answerOnce("doCollect", () => Response.json({ code: 500, msg: "稍后再试" }));
  // Starts from 1 and so sends 0. After the failure the pending 0 is cleared, and the collected
  // mark of 1 shows again.
  await logic.setCollection.run();
  expect([logic.collected, VelmoraToast.text]).toEqual([1, "稍后再试"]);
});

test("a talent is marked for this post with a reason, and the mark is taken back at once", async () => {
  const logic = await loaded(stranger());
  await choose(() => logic.setInappropriate()!, { code: 1, name: "工作经验不符" });
  expect([logic.inappropriate, VelmoraToast.text]).toEqual([1, "设置成功"]);
  logic.page.close();
  const again = await loaded(logic.page.args.userId);
  // Read by a new logic, so the 1 comes from the server and not from what the first window
  // remembered.
  expect(again.inappropriate).toBe(1);
  await again.setInappropriate();
  // The resume is still on top: taking the mark back asks for no reason.
  expect([again.inappropriate, navigator.top]).toEqual([0, again.page]);
});

test("a first chat that began elsewhere is gone on with; the resume file opens once it was handed over", async () => {
  const chat = chats().find(({ resumes }) => resumes.length > 0)!;
  const known = await loaded(chat.jobSeekerId);
  expect([known.isFirstChat, known.contact.value]).toMatchObject([
    false,
    { canViewResume: true, file: { url: chat.resumes.at(-1) } },
  ]);
  known.page.close();

  const logic = await loaded(stranger());
  expect(logic.isFirstChat).toBe(true);
  void logic.toChatDetails.run();
  await eventually(() => expect(logic.isFirstChat).toBe(false));
});

test("a talent sees at once that they were looked at", async () => {
  const userId = stranger();
  // The spy has to be in place before the window opens, as reading the resume is what sets off the
  // push.
  const told = vi.spyOn(backend.im, "pushChats");
  await loaded(userId);
  expect(told).toHaveBeenCalledWith(backend.world.account.accounts.get(userId)!.hxUname);
});

test("only a web address is opened as a resume file", () => {
  // An empty address, a script, a local file and an address without a host: each has to end in the
  // toast, with the home page still open.
  for (const url of ["", "javascript:alert(1)", "file:///etc/passwd", "http://"]) {
    // Cleared in each round, or the message of the round before would pass for a new one.
    VelmoraToast.text = "";
    CommonUtils.openResumeFile("简历.pdf", url);
    expect([VelmoraToast.text, navigator.page?.name]).toEqual(["文件地址获取失败", "/jobhunter/home"]);
  }
  // The "&" and "=" in both title and address have to come through unchanged, and not split the
  // page's parameters.
  CommonUtils.openResumeFile("a&b=c.pdf", "https://files.example/a.pdf?x=1&y=2");
  expect(navigator.page?.parameters).toEqual({ title: "“a&b=c.pdf”", url: "https://files.example/a.pdf?x=1&y=2" });
});

test("what a talent changes of their resume shows at once in the window of who reads it", async () => {
  await goOnline();
  const userId = stranger();
  const logic = await loaded(userId);
  const ask = anotherPhone(backend, userId, 1);
  await ask("POST", "/resume/resumeNotes/save", { personalStrength: "刚刚写的" });
  // Nothing here loads the resume again: the logic does so itself on news about this talent. The
  // first change is awaited before the second is sent, so each is seen to arrive.
  await eventually(() => expect(logic.resume.value?.personalStrength).toBe("刚刚写的"));
  await ask("POST", "/user/userJobDetails/update", { jobWantedStatus: 3 });
  await eventually(() => expect(logic.resume.value?.jobWantedStatus).toBe(3));
});

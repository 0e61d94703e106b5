/*
 * Takes a job seeker and a recruiter, each in a browser context of their own, through one
 * conversation from the search to a call. The names to look for come from a separate in-memory
 * backend, which works only while its samples match those of the served app. The steps build on
 * one another: what one side does is looked for on the other's page, so they can't be reordered
 * freely.
 */
import { expect, type Locator, type Page, test } from "playwright/test";
import { createBackend } from "../backend/app.ts";
import { Store } from "../backend/store/store.ts";
import { start, tap } from "./people";

const JOB_SEEKER = "13903160100";
const RECRUITER = "13803160001";

/** The sample people are the same in every new world. */
function samples() {
  const { account, market } = createBackend({ store: new Store(":memory:", false) }).world;
  const who = (phone: string) => account.accounts.where("phone", phone)[0]!;
  const posts = market.posts.look().filter(({ status }) => status === 1);
  const own = posts.filter(({ belonger, redPacket }) => belonger === who(RECRUITER).id && redPacket === 0);
  // The title must be the only one among all open posts, not just this recruiter's: the search
  // below taps a button by this title, and a locator that finds two fails.
  const post = own.find(({ title }) => posts.filter((one) => one.title === title).length === 1)!;
  return { jobSeeker: who(JOB_SEEKER).nickName!, recruiter: who(RECRUITER).recruiter!.outName!, title: post.title };
}

test("two people find each other, talk, exchange numbers, agree on an interview and call", async ({ browser }) => {
  const { jobSeeker, recruiter, title } = samples();
  const seeking = await start(await browser.newContext(), JOB_SEEKER, "求职端");
  const hiring = await start(await browser.newContext(), RECRUITER, "招聘端");
  const chatOn = (page: Page): Locator => page.locator('[data-page="/jobhunter/chat/chat_view"]');
  /** A screen reader is told the newest once more. */
  const said = (page: Page, text: string | RegExp) => chatOn(page).getByText(text).first();
  const say = async (page: Page, text: string) => {
    await chatOn(page).getByPlaceholder("新消息").fill(text);
    await tap(page, "发送");
  };

  await seeking.getByRole("button", { name: "搜索" }).first().tap();
  await seeking.getByRole("searchbox").fill(title);
  await seeking.keyboard.press("Enter");
  await seeking.getByRole("article").getByRole("button", { name: title }).tap();
  await tap(seeking, "立即沟通");
  await expect(said(seeking, /^您好/)).toBeVisible();

  await hiring.getByRole("tab", { name: "消息" }).tap();
  await tap(hiring, jobSeeker);
  await expect(said(hiring, /^您好/)).toBeVisible();
  await say(hiring, "您好，明天方便来面试吗？");
  await expect(said(seeking, "您好，明天方便来面试吗？")).toBeVisible();
  await say(seeking, "方便的");
  await expect(said(hiring, "方便的")).toBeVisible();

  await tap(hiring, "换电话");
  await tap(hiring, "确定");
  await tap(seeking, "同意");
  // The number reaches the recruiter only through the seeker's consent, and it is the one the
  // seeker signed in with.
  await expect(said(hiring, JOB_SEEKER)).toBeVisible();

  await tap(hiring, "面试TA");
  const day = new Date(Date.now() + 3 * 86_400_000);
  // Adding milliseconds carries over month ends: 30 January gives "2月2日". The match is exact
  // because "1月2日" is also a part of "11月2日".
  await hiring.getByRole("button", { name: `${day.getMonth() + 1}月${day.getDate()}日`, exact: true }).tap();
  await tap(hiring, "确定");
  await tap(hiring, "发送面试邀请");
  await tap(hiring, "返回");
  await tap(seeking, "查看详情");
  await tap(seeking, "接受面试");
  await expect(said(hiring, "接受了面试邀请")).toBeVisible();
  await seeking.goBack();

  await chatOn(hiring).getByRole("button", { name: "更多" }).tap();
  await tap(hiring, "语音电话");
  await expect(seeking.getByRole("heading", { name: recruiter, exact: true })).toBeVisible();
  await tap(seeking, "接听");
  for (const page of [seeking, hiring]) await expect(page.getByText(/通话时长/)).toBeVisible();
  await seeking.getByRole("button", { name: "挂断" }).tap();
  // One side hangs up, yet both chats must get the record of the call.
  for (const page of [seeking, hiring]) await expect(said(page, /^语音时长/)).toBeVisible();
});

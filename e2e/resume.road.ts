/*
 * Lets a newcomer fill in a resume while a recruiter, in another browser context, has it open. The
 * recruiter is picked from the backend's own data, so that one of their posts matches what the
 * newcomer looks for. Nothing reloads the recruiter's page between the changes, so each has to
 * arrive there by itself.
 */
import { expect, test } from "playwright/test";
import { createBackend } from "../backend/app.ts";
import { Store } from "../backend/store/store.ts";
import { PostType } from "../src/shared/codes.ts";
import { introduce, lookForJava, start, tap } from "./people";

const NAME = "欧阳初晴";
const JAVA = 10101;

/** Somebody who looks for just what the newcomer is, and their post; the other roads have the first recruiters. */
function recruiter() {
  // Reads from a backend of its own in the test process, so the tested server must start with the
  // same accounts and posts. At least one open full-time post of this category has to fit.
  const { account, market } = createBackend({ store: new Store(":memory:", false) }).world;
  const phoneOf = (id: number) => account.accounts.peek(id)!.phone;
  const posts = market.posts
    .look()
    .filter(({ status, category, type }) => status === 1 && category === JAVA && type === PostType.fullTime);
  // Phone numbers of equal length compare as text just as they would as numbers: 13803160015
  // passes, 13803160014 does not.
  const post = posts.find(({ belonger }) => phoneOf(belonger) > "13803160014")!;
  return { phone: phoneOf(post.belonger), title: post.title };
}

test("a newcomer's resume grows before the eyes of a recruiter who has it open", async ({ browser }) => {
  const seeking = await start(await browser.newContext(), "13800138001", "求职端");
  await introduce(seeking, NAME);
  await tap(seeking, "完善信息");
  await expect(seeking.getByRole("heading", { name: NAME })).toBeVisible();
  await tap(seeking, "已完成简历,去找工作");
  await lookForJava(seeking);
  await seeking.getByRole("tab", { name: "我的" }).tap();
  await seeking.getByText(/简历评分 5 分/).tap();

  const { phone, title } = recruiter();
  const hiring = await start(await browser.newContext(), phone, "招聘端");
  await hiring.getByRole("tab", { name: title, exact: true }).first().tap();
  await tap(hiring, "最新");
  await tap(hiring, NAME);
  const resume = hiring.locator('[data-page="/job_management/talent/position_info"]');
  // The resume must be open and still empty before the newcomer writes, or the texts below would
  // prove no live update.
  await expect(resume.getByText("牛人暂未添加简历")).toBeVisible();

  await seeking.getByRole("button", { name: /^个人优势/ }).tap();
  await seeking.getByPlaceholder("等待输入内容").fill("做过三年订单系统，细心。");
  await tap(seeking, "保存");
  await expect(resume.getByText("做过三年订单系统，细心。")).toBeVisible();

  await tap(seeking, "附件简历");
  await tap(seeking, "上传简历/作品集");
  // Listening starts before the tap that opens the chooser, or the event could be missed. It is
  // awaited only afterwards, since nothing would fire it until then.
  const picking = seeking.waitForEvent("filechooser");
  await tap(seeking, "手机文件上传");
  // The file is made up in memory, so none has to lie on the disk.
  await (await picking).setFiles({ name: "简历.pdf", mimeType: "application/pdf", buffer: Buffer.from("%PDF-1.4") });
  await expect(resume.getByText(/\.pdf$/)).toBeVisible();

  await seeking.goBack();
  await expect(seeking.getByText("待优化 6 项")).toBeVisible();
  // `exact` keeps out longer texts that merely contain 30.
  await expect(seeking.getByText("30", { exact: true })).toBeVisible();
});

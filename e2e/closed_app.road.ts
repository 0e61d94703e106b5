/*
 * Follows one chat message from a recruiter's browser to a notification on a job seeker's, whose
 * app is closed, and from there back into the chat. The two people are looked up in a throwaway
 * world, then act in separate browser contexts, with a push service of the test's own serving the
 * seeker's.
 */
import { expect, type Page, test } from "playwright/test";
import { createBackend } from "../backend/app.ts";
import { Store } from "../backend/store/store.ts";
import { start, tap } from "./people";
import { pushService } from "./push_service";

const RECRUITER = "13803160003";

/** Somebody who has talked with that recruiter: the sample people are the same in every new world. */
function partner() {
  const { account, chat } = createBackend({ store: new Store(":memory:", false) }).world;
  // Goes from the recruiter to their first chat, and from that to the job seeker's account, so the
  // two surely have a chat in common.
  const { id, recruiter } = account.accounts.where("phone", RECRUITER)[0]!;
  const { jobSeekerId } = chat.chats.where("recruiterId", id)[0]!;
  const { phone, nickName } = account.accounts.get(jobSeekerId)!;
  return { phone, name: nickName!, recruiter: recruiter!.outName! };
}

/**
 * Asks the service worker, not the page, so it also works on a plain text file of the same origin.
 */
const shownOn = (page: Page) =>
  page.evaluate(async () => {
    const all = await (await navigator.serviceWorker.ready).getNotifications();
    return all.map(({ title, body, tag }) => ({ title, body, tag }));
  });

test("whoever has closed the app hears who writes and how it begins, and is led to that chat", async ({ browser }) => {
  const { phone, name, recruiter } = partner();
  const service = await pushService();
  const context = await browser.newContext({ permissions: ["notifications"] });
  await service.serve(context);
  const seeking = await start(context, phone, "求职端");
  await seeking.waitForResponse((reply) => reply.url().includes("/user/phone/notices")); // once the app is kept on the phone
  await seeking.goto("/licences.txt"); // as good as closed: no window has the app

  const hiring = await start(await browser.newContext(), RECRUITER, "招聘端");
  await hiring.getByRole("tab", { name: "消息" }).tap();
  await tap(hiring, name);
  await hiring.getByPlaceholder("新消息").fill("明天10点来面试");
  await tap(hiring, "发送");
  await expect.poll(() => shownOn(seeking)).toHaveLength(1);
  const [notice] = await shownOn(seeking);
  // The full-width brackets are literal characters, not a regex group: something must stand
  // between them after the recruiter's name.
  expect(notice).toMatchObject({ title: expect.stringMatching(`^${recruiter}（.+）$`), body: "明天10点来面试" });

  await seeking.goto(`/?news=${notice!.tag}`); // where a tap leads
  const chat = seeking.locator('[data-page="/jobhunter/chat/chat_view"]');
  await expect(chat.getByText("明天10点来面试").first()).toBeVisible();
  // Opening the chat also takes the notification away, though not at once, hence the poll.
  await expect.poll(() => shownOn(seeking)).toEqual([]);
  service.close();
});

/*
 * Tests the logic behind the recruiter's "me" tab and its two talent lists against a test backend,
 * without rendering views. Before each test the app is started anew and a recruiter signs in. The
 * tests then open logics, act through their methods and tasks, and compare the rows, toasts and
 * counters with what the backend holds. Much of the work runs on after a call returns, so they
 * wait with eventually or settled before they check.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import type { ProfileController } from "@/controller/profile_controller";
import { navigator } from "@/core/navigator";
import type { PagedList } from "@/core/paged_list";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { CollectType } from "@/shared/codes";
import { answerOnce, choose, holdAnswer, openLogic, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { chatBetween } from "../../../../backend/chat/chats.ts";
import { RecruiterCommunicationHistoryLogic } from "./communication_history/recruiter_communication_history_logic";
import { RecruiterFavoriteTalentLogic } from "./favorite_talent/recruiter_favorite_talent_logic";
import { NavMeLogic } from "./nav_me_logic";

let backend: TestBackend;
let profile: ProfileController;
beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend, "13803160001", RoleType.Recruitment);
});

/**
 * Refreshes first, then loads on as long as "more" reads "idle"; any other value ends the loop,
 * and the rows so far are returned.
 */
async function all<T>(list: PagedList<T>): Promise<readonly T[]> {
  await list.refresh();
  while (list.more === "idle") await list.loadMore();
  return list.rows;
}

/**
 * In these tests status 1 collects a talent and 0 gives them up again.
 */
const collect = (status: number, jobUserId: number) =>
  CorrelationApi.saveCollected(status, CollectType.talent, { jobUserId });

test("the counters are as long as the lists behind them, also when a talent hides", async () => {
  const { refreshMyPage } = openLogic(NavMeLogic);
  const { talents } = openLogic(RecruiterCommunicationHistoryLogic);
  const { lists } = openLogic(RecruiterFavoriteTalentLogic);
  const known = await all(talents);
  expect(known.length).toBeGreaterThan(10);
  // The talent who hides later is among these two, so hiding must lower both counters and not just
  // the one for chats.
  for (const { userId } of known.slice(0, 2)) await collect(1, userId!);

  // Fetches the counters anew and compares them with the lengths of the fully loaded lists, then
  // returns them so that the caller can compare before and after.
  const counts = async () => {
    await refreshMyPage();
    const { chatCount, collectionCount } = profile.myPageInfo!;
    expect([chatCount, collectionCount]).toEqual([(await all(talents)).length, (await all(lists.全部)).length]);
    return [chatCount!, collectionCount!] as const;
  };
  const [chats, collected] = await counts();
  // This is written straight into the backend's data, so the app learns of it only through the
  // requests of the next counts().
  backend.world.account.accounts.get(known[0]!.userId!)!.jobSeeker!.privacy.homepageHideResume = 1;
  expect(await counts()).toEqual([chats - 1, collected - 1]);
});

test("a talent who was given up or written to has changed the list when one comes back to it", async () => {
  const { talents } = openLogic(RecruiterCommunicationHistoryLogic);
  const [talent] = await all(talents);
  await collect(1, talent!.userId!);
  const logic = openLogic(RecruiterFavoriteTalentLogic);
  const { 全部: any, 沟通中: chatting, 待沟通: pending } = logic.lists;
  // All three lists are loaded in full before the talent is given up; their lengths are what the
  // later checks count down from.
  const [everybody, talked, waiting] = [await all(any), await all(chatting), await all(pending)];
  expect(talked.map(({ id }) => id)).toContain(talent!.id);
  expect([...talked, ...waiting]).toHaveLength(everybody.length);
  await collect(0, talent!.userId!);
  // onUncovered returns no promise for its silent refreshes, so the result has to be polled for.
  logic.onUncovered();
  await eventually(() => expect(any.rows).toHaveLength(everybody.length - 1));
  expect(chatting.rows).toHaveLength(talked.length - 1);
});

test("talents of the past are sifted by name, status, time and post, each kept until it is changed", async () => {
  const logic = openLogic(RecruiterCommunicationHistoryLogic);
  const { talents } = logic;
  const rows = await all(talents);
  // Picks a talent whose nickname no other row has. A search for that name then leaves exactly one
  // row, and each later filter can be checked as either that row or none.
  const { nickName, userId } = rows.find((one) =>
    rows.every((other) => other === one || other.nickName !== one.nickName),
  )!;
  // Reads the rows only when no refresh is running, since the rows of the previous filter may
  // still be there until then.
  const names = async () => {
    await eventually(() => expect(talents.isRefreshing).toBe(false));
    return talents.rows.map(({ nickName }) => nickName);
  };
  logic.typed = nickName!;
  logic.search();
  expect(new Set(await names())).toEqual(new Set([nickName]));

  // Closing the filter sheet with null changes nothing: no filter is on, and the name search still
  // leaves its one row.
  await choose(logic.filter.run, null);
  expect([logic.isSifted, (await names()).length]).toEqual([false, 1]);
  const status = backend.world.account.accounts.get(userId!)!.jobSeeker!.jobWantedStatus!;
  await choose(logic.filter.run, { jobWantedStatus: [status], chatTime: [2] });
  expect(await names()).toEqual([nickName]);
  // The next status modulo 4 always differs from the talent's own, for instance 1 gives 2 and 3
  // gives 0, so nobody may match.
  await choose(logic.filter.run, { jobWantedStatus: [(status + 1) % 4], chatTime: [] });
  expect(await names()).toEqual([]);
  // Empty choices lift the status filter, while the typed name goes on narrowing the list to one
  // row.
  await choose(logic.filter.run, { jobWantedStatus: [], chatTime: [] });
  expect(await names()).toEqual([nickName]);

  const { positionId } = chatBetween(backend, userId!, profile.userInfo!.userId!)!;
  // The task ends only after its sheet is closed, so it is started without await. The sheet must
  // be on top before close is called, or the chosen post would go to another layer.
  const choosePost = async (id: number) => {
    const done = logic.choosePost.run();
    await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
    navigator.top!.close({ id, postName: "会计" });
    await done;
    expect(VelmoraToast.text).toBe("会计");
    return names();
  };
  expect(await choosePost(positionId!)).toEqual([nickName]);
  expect(await choosePost(1)).toEqual([]);
});

test("a choice of posts that comes after the user has gone back is not shown", async () => {
  const logic = openLogic(RecruiterCommunicationHistoryLogic);
  // The answer is held before the task asks for the posts and released after the page is closed;
  // this order is what makes it come too late.
  const release = holdAnswer("getListByUserIdSort");
  const done = logic.choosePost.run();
  logic.page.close();
  release();
  await settled();
  expect(navigator.top?.kind).not.toBe("sheet");
  // The task must still end by itself, though its page is gone.
  await done;
});

test("the web console is signed in by a code of ours, once", async () => {
  const logic = openLogic(NavMeLogic);
  const { webLogins } = backend.world.account;
  // A login that waits for its scan: begun now, with no account yet.
  webLogins.set("shown", { since: backend.clock.now(), accountId: null });
  const scan = async (text: string | null) => {
    // Emptied first, so that the message of an earlier scan cannot pass for the answer to this
    // one.
    VelmoraToast.text = "";
    await choose(logic.scanQrCode.run, text);
    await settled();
    return VelmoraToast.text;
  };
  // A scanner that is left without a code ends the task without any toast.
  expect(await scan(null)).toBe("");
  const refusal = "二维码已失效，请刷新后重新扫码";
  // A foreign text of 620 characters gets the same refusal as a code that was already used.
  expect(await scan(`https://example.com/${"a".repeat(600)}`)).toBe(refusal);
  expect(await scan("shown")).toBe("扫描成功");
  expect(webLogins.get("shown")?.accountId).toBe(profile.userInfo?.userId);
  expect(await scan("shown")).toBe(refusal);

  // Six minutes, or 360,000 ms, is past the time for which a code can be used.
  webLogins.set("late", { since: backend.clock.now() - 6 * 60_000, accountId: null });
  expect(await scan("late")).toBe(refusal);
  // A failed answer may still carry the message "ok"; the user must then read the general failure
  // text instead.
  answerOnce("/qrcodeLogin", () => Response.json({ code: 500, msg: "ok" }));
  expect(await scan("any")).toBe("登录失败，请稍后再试");
});

/*
 * Drives the logic behind the recruiter's message pages against a test backend, without drawing
 * any view. Before each test an app is started and a recruiter signed in; the test then opens the
 * logic, answers its sheets through choose, and looks at the rows. Sifting starts a reload that
 * nobody can await, so those checks are repeated through eventually until the list has caught up.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { isChat } from "@/pages/conversation/message/conversation_list";
import { answerOnce, choose, goOnline, openLogic, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Chats } from "../../../../backend/chat/chats";
import { accountOf } from "../../../../backend/testing";
import { InteractionLogic } from "./interaction/interaction_logic";
import { MessageNotFitLogic } from "./not_fit/message_not_fit_logic";
import { TabMessageLogic } from "./tab_message_logic";

/**
 * Assigned anew before each test, so changes to the data are made on that test's own backend.
 */
let backend: TestBackend;

beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13803160001", RoleType.Recruitment);
});

test("conversations are sifted by post, and by what was said in them", async () => {
  const logic = openLogic(TabMessageLogic);
  const { rows } = logic.list;
  await rows.refresh();
  // The list may also hold rows that are not chats, so isChat makes sure the post id comes from a
  // conversation.
  const { positionId } = rows.rows.find(isChat)!;
  // The spy has no replacement, so the real sheet still opens; it just records what was offered.
  const offered = vi.spyOn(VelmoraBottomSheet, "showPositionFilter");
  await choose(logic.showPositionFilter.run, { id: positionId });
  const own = await granted(PostApi.getListByUserIdSort());
  const named = own.map(({ id, postName }) => expect.objectContaining({ id, postName }));
  // The recruiter's own posts must be among those offered and carry their postName; further
  // entries, such as the one for all posts, are allowed.
  expect(offered.mock.lastCall?.[0]).toEqual(expect.arrayContaining(named));
  await eventually(() => expect(rows.state).toBe("ready"));
  // A set with exactly this one id proves two things: no row belongs to another post, and the list
  // is not empty.
  expect(new Set(rows.rows.map((row) => row.positionId))).toEqual(new Set([positionId]));
  expect([logic.isPostChosen, logic.isSifted]).toEqual([true, false]);

  // A null id stands for all posts and takes the post out of the filter again.
  await choose(logic.showPositionFilter.run, { id: null });
  // The empty talentMark becomes undefined and counts as "all", so isSifted below is true because
  // of msgType alone.
  await choose(logic.showScreenFilter.run, { msgType: ["unread"], talentMark: [] });
  await eventually(() => expect(rows.state).toBe("ready"));
  expect(rows.rows.every(({ unReadNum }) => unReadNum)).toBe(true);
  expect([logic.isPostChosen, logic.isSifted]).toEqual([false, true]);

  // With no labels both groups come out empty, so the task must show the toast and open no sheet.
  // That the page is still on top proves the latter.
  answerOnce("getCommunicateTabLabelApp", () => Response.json({ code: 200, data: { data: [] } }));
  await logic.showScreenFilter.run();
  expect([VelmoraToast.text, navigator.top]).toEqual(["加载失败，请稍后再试", logic.page]);
});

test("whoever answers some of fifty unread chats finds all the others further down, and reads which are answered", async () => {
  const chats = new Chats(backend);
  const { list } = openLogic(TabMessageLogic);
  // The recruiter is side 2 of a chat and the talent side 1, hence sides[2] for the recruiter's
  // unread count.
  const me = { account: accountOf(backend, "13803160001"), dignity: 2 } as const;
  const unread = () => chats.of(me).filter(({ sides }) => sides[2].unread > 0);
  // Counts chats and not messages: those unread from the start are included, and a second message
  // in an already unread chat doesn't bring the loop nearer its end.
  for (let nth = 1; unread().length < 50; nth++) {
    const account = accountOf(backend, `${13903161000 + nth}`);
    chats.say({ account, dignity: 1 }, me.account, { type: "txt", body: { msg: "您好" } });
  }
  backend.store.commit();
  await goOnline();
  list.sift({ msgType: "unread" });
  await eventually(() => expect(list.rows.state).toBe("ready"));
  // The ids are noted before anything is answered, because afterwards unread() would return 44 of
  // the 50.
  const waiting = unread().map(({ id }) => id);

  // Takes the six rows at positions 2 to 7, so unread rows remain above them.
  const answered = list.rows.rows.slice(2, 8).map(({ id }) => id!);
  // The answers are given on the backend and not through the logic, so the list has to learn of
  // them from outside.
  for (const id of answered) {
    const chat = chats.data.chats.get(id)!;
    chats.read(chat, 2);
    chats.say(me, chats.partner(chat, 2), { type: "txt", body: { msg: "明天来谈谈吧" } });
    backend.store.commit();
  }
  const rowOf = (id: number) => list.rows.rows.find((row) => row.id === id);
  // An answered chat no longer matches the unread filter, yet its row must stay and show the new
  // text with nothing unread.
  for (const id of answered)
    await eventually(() => expect(rowOf(id)).toMatchObject({ msgText: "明天来谈谈吧", unReadNum: 0 }));
  while (list.rows.more !== "end") await list.rows.loadMore();
  // With six chats gone from the unread ones, pages counted by position would shift and skip six
  // rows. Comparing the complete sorted ids catches a skipped row as well as a doubled one.
  expect(list.rows.rows.map(({ id }) => id).sort()).toEqual(waiting.sort());
});

test("a talent who does not suit leaves the lists, and comes back with the mark taken away", async () => {
  const logic = openLogic(InteractionLogic);
  await Promise.all([logic.interested.refresh(), logic.haveSeen.refresh()]);
  const talent = logic.interested.rows.find(({ isFirstChat }) => !isFirstChat)!;
  // Answers the sheet that asks for a reason; the mark is sent after that.
  await choose(() => logic.setInappropriate(talent), { code: 1, name: "工作经验不符" });
  const isListed = () => [logic.interested, logic.haveSeen].some(({ rows }) => rows.some(({ id }) => id === talent.id));
  expect(isListed()).toBe(false);

  const notFit = openLogic(MessageNotFitLogic);
  const { rows } = notFit.list;
  await rows.refresh();
  const row = rows.rows[0]!;
  await notFit.cancelNotFit(row);
  expect(rows.rows).not.toContain(row);
  // cancelNotFit reads nothing but targetUserId, so a copy of any row with this talent's id is
  // enough to lift the mark.
  await notFit.cancelNotFit(row.with({ targetUserId: talent.userId }));
  // The talent was picked from interested, so reloading that list is enough for isListed to find
  // them again.
  await logic.interested.refresh();
  await settled();
  expect(isListed()).toBe(true);
});

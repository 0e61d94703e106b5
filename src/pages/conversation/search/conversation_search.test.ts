/*
 * Tests the conversation search through its logic: results and paging, late answers, the history
 * with its deletion, and going back. Each test starts signed in as a job seeker with a fresh logic
 * and the name of a real chat partner from the test data, so a search for that name has something
 * to find. The last test signs in again as a recruiter.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { MessageApi } from "@/net/apis/message_api";
import { holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { ConversationSearchLogic } from "./conversation_search_logic";

let logic: ConversationSearchLogic;
let name: string;

beforeEach(async () => {
  await signIn(startApp(), "13903160001");
  const chats = (await MessageApi.getMessageList(1)).responseData?.sessionList?.records ?? [];
  // Only a single chat has a person's name to search for; without one the name would be empty, and
  // an empty search is never sent.
  name = chats.find(({ chatType }) => chatType === "singleChat")?.targetName ?? "";
  logic = openLogic(ConversationSearchLogic);
});

test("people and chats are found, page by page; an emptied field brings the searches back", async () => {
  // The blanks around the name must be trimmed, or the history would hold them too.
  await logic.onSubmitted(` ${name} `);
  expect(logic.contacts.map(({ targetName }) => targetName)).toContain(name);
  expect(logic.history.value).toEqual([name]);

  await logic.onSubmitted("您");
  expect(logic.contacts).toEqual([]);
  expect(logic.chats.rows).toHaveLength(10);
  await logic.chats.loadMore();
  expect(logic.chats.rows.length).toBeGreaterThan(10);
  expect(logic.chats.rows.every(({ msgText }) => msgText?.includes("您"))).toBe(true);

  logic.onChanged("");
  // The latest search stands first in the history.
  expect([logic.chats.state, logic.history.value]).toEqual(["idle", ["您", name]]);
});

test("an answer that comes after the field was emptied shows nothing", async () => {
  // Holds the answer back so that the field can be emptied while the request is under way; settled
  // lets the request go out first.
  const release = holdAnswer("/messageChatDetail/search/");
  const search = logic.onSubmitted(name);
  await settled();
  logic.onChanged("");
  release();
  await search;
  expect([logic.contacts, logic.chats.state]).toEqual([[], "idle"]);
});

test("the searches are forgotten only by whoever says so", async () => {
  // The first question is answered with no, which must leave the history alone, the second with
  // yes. Loading again afterwards shows that the server has forgotten it too.
  vi.spyOn(VelmoraDialog, "showAlert").mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  await logic.onSubmitted(name);
  await logic.clearHistoryList.run();
  expect(logic.history.value).toEqual([name]);
  await logic.clearHistoryList.run();
  await logic.history.load();
  expect(logic.history.value).toEqual([]);
});

test("going back from an earlier search leads to the history, from one that was typed off the page", async () => {
  await logic.onSubmitted(name);
  // Evaluated from left to right: the first call clears the results and returns true, which makes
  // the list idle, so the second returns false.
  expect([logic.backToHistory(), logic.chats.state, logic.backToHistory()]).toEqual([true, "idle", false]);
  // onSubmitted does not fill the field, so typing is imitated by onChanged; with text in the
  // field, going back is not held up.
  logic.onChanged(name);
  await logic.onSubmitted(name);
  expect(logic.backToHistory()).toBe(false);
});

test("a recruiter finds talents, and the chat with them", async () => {
  // The logic made in beforeEach belongs to the job seeker's app, so a new one is opened after
  // this sign-in.
  await signIn(startApp(), "13803160001", RoleType.Recruitment);
  logic = openLogic(ConversationSearchLogic);
  await logic.onSubmitted("您好");
  const [chat] = logic.chats.rows;
  await logic.onSubmitted(chat!.targetName!);
  const contact = logic.contacts.find(({ targetUserId }) => targetUserId === chat!.targetUserId)!;
  // A row found by its message and one found by its name must both open the same chat, though the
  // server names their fields differently.
  for (const found of [chat!, contact]) {
    logic.toChatInfo(found);
    const { targetUsername: targetHxId, positionId: publishPostId } = chat!;
    await eventually(() => expect(navigator.page?.args.arg).toMatchObject({ targetHxId, publishPostId }));
    navigator.page?.close();
  }
});

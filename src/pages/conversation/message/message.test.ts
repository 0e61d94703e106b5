/*
 * Runs MessageLogic's list of all conversations against a test backend, and checks that it follows
 * what happens elsewhere as well as what its own user does. The helpers change the backend's data
 * directly and commit it. The news reaches the list asynchronously, so the tests wait for it with
 * `eventually` and look rows up anew by id.
 */
import { beforeEach, expect, test } from "vitest";
import "@/controller/phone_news";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { transport } from "@/platform/network/transport";
import { anotherPhone, goOnline, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Chats } from "../../../../backend/chat/chats.ts";
import { type Conversation, isChat } from "./conversation_list";
import { MessageLogic } from "./message_logic";

let backend: TestBackend;
let chats: Chats;
let logic: MessageLogic;

const rows = () => logic.allList.rows.rows;
const row = (id: number | null) => rows().find((one) => one.id === id)!;
/**
 * Leaves out special and pinned rows, so index 0 is where a chat with fresh words should land,
 * whatever is pinned above it.
 */
const unpinned = () => rows().filter((one) => isChat(one) && !one.topStatus);

/** Says something in a chat, from another phone of the job seeker (1) or from the recruiter's (2). */
function say(by: 1 | 2, { id }: Conversation, msg: string) {
  const chat = chats.data.chats.get(id!)!;
  // `partner` gives the other side of the role passed in: asking for 2 yields the job seeker.
  const [jobSeeker, recruiter] = [chats.partner(chat, 2), chats.partner(chat, 1)];
  const [account, other] = by === 1 ? [jobSeeker, recruiter] : [recruiter, jobSeeker];
  chats.say({ account, dignity: by }, other, { type: "txt", body: { msg } });
  backend.store.commit();
}

function read(by: 1 | 2, { id }: Conversation) {
  chats.read(chats.data.chats.get(id!)!, by);
  backend.store.commit();
}

/** Somebody with many conversations, who has read on to the second page. */
beforeEach(async () => {
  backend = startApp();
  chats = new Chats(backend);
  await signIn(backend, "13903160001");
  await goOnline();
  logic = openLogic(MessageLogic);
  // The order matters: the refresh loads the first page and `loadMore` appends to it. The last row
  // then lies well below the top, so that its move can be seen.
  await logic.allList.rows.refresh();
  await logic.allList.rows.loadMore();
  expect(unpinned().length).toBeGreaterThan(10);
});

test("what is said moves its conversation up, and shows once it is read; the others keep their places", async () => {
  const others = rows().slice(0, -1);
  const last = unpinned().at(-1)!;
  say(2, last, "您好");
  say(2, last, "在吗");
  await eventually(() => expect(unpinned()[0]).toMatchObject({ id: last.id, msgText: "在吗" }));
  // `last` still holds the count from before the two messages: 3 unread would make 5 now, and null
  // counts as 0.
  expect(unpinned()[0]?.unReadNum).toBe((last.unReadNum ?? 0) + 2);
  await eventually(() => expect(VelmoraToast.said).toMatch(/^.+：在吗$/));
  expect(rows().filter(({ id }) => id !== last.id)).toEqual(others);

  say(1, last, "在的");
  await eventually(() => expect(row(last.id)).toMatchObject({ msgText: "在的", msgStatus: 0 }));
  read(2, last);
  await eventually(() => expect(row(last.id).msgStatus).toBe(1));
});

test("what is read, pinned or deleted on another phone shows here", async () => {
  // Only chats with unread messages will do: a count that is 0 from the start would prove nothing.
  const [first, second] = unpinned().filter(({ unReadNum }) => unReadNum);
  read(1, first!);
  await eventually(() => expect(row(first!.id).unReadNum).toBe(0));

  const { userId, hxUname } = find(ProfileController).userInfo!;
  // Asks as the same user from a second phone, so the list under test can't know of the change
  // from a call of its own.
  const ask = anotherPhone(backend, Number(userId), 1);
  await ask("PUT", `/message/messageChatSession/${first!.id}/1`);
  await eventually(() => expect(row(first!.id).topStatus).toBe(1));
  const chat = { channel: second!.targetUsername, type: "chat", delete_roam: true };
  await ask("DELETE", `/message/messageChatSession/${hxUname}`, chat);
  await eventually(() => expect(row(second!.id)).toBeUndefined());
});

test("what the user does with a row is done on the server", async () => {
  const [first, second] = unpinned();
  await logic.allList.messageTop.run(first!);
  await eventually(() => expect(row(first!.id).topStatus).toBe(1));
  expect(VelmoraToast.text).toBe("置顶成功");
  await logic.allList.messageDel(second!);
  expect([row(second!.id), VelmoraToast.said]).toEqual([undefined, "删除成功"]);
  // The checks above could pass on a change made only in the app; loading anew shows that the
  // server has it too.
  await logic.allList.rows.refresh();
  expect([row(first!.id).topStatus, row(second!.id)]).toEqual([1, undefined]);
  say(2, second!, "还在吗");
  await eventually(() => expect(unpinned()[0]?.id).toBe(second!.id));
});

test("a look at the server that fails is repeated", async () => {
  const last = unpinned().at(-1)!;
  let failures = 0;
  // Taken out before it is replaced, or the replacement would call itself.
  const { fetch } = transport;
  // `failures` counts only requests for the session list: the first is rejected with a TypeError,
  // as `fetch` does when the network fails, and later ones go through.
  transport.fetch = (request) =>
    request.url.endsWith("/messageChatSession") && failures++ === 0 ? Promise.reject(new TypeError()) : fetch(request);
  say(2, last, "您好");
  await eventually(() => expect(unpinned()[0]?.id).toBe(last.id));
});

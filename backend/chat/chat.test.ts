import { expect, test } from "vitest";
import type { Account, Dignity } from "../account/world.ts";
import { tryOut } from "../testing.ts";

interface Heard {
  type: string;
  news?: {
    n: number;
    message?: { id: string; time: number; from: string; body: Record<string, unknown> };
    read?: string[];
  }[];
}

/** Two new people and their phones. */
async function twoPeople() {
  const back = tryOut();
  const { accounts } = back.world.account;
  const side = async (phone: string, dignity: Dignity) => {
    const token = await back.signIn(phone, dignity);
    const account = Object.values(accounts).find((one) => one.phone === phone) as Account;
    const heard: Heard[] = [];
    const line = back.im.connect((text) => heard.push(JSON.parse(text)));
    line.receive(JSON.stringify({ type: "login", name: account.hxUname, password: account.hxPass, phone: "a" }));
    const news = () => heard.flatMap((one) => one.news ?? []);
    return {
      account,
      call: (method: string, path: string, body?: unknown) => back.call(method, path, body, token),
      messages: () => news().flatMap(({ message }) => message ?? []),
      reads: () => news().flatMap(({ read }) => read ?? []),
    };
  };
  // A job seeker without a past, and the administrator of a sample company.
  const seeker = await side("13800000001", 1);
  const recruiter = await side("13803160002", 2);
  type Side = typeof seeker;
  const post = Object.values(back.world.market.posts).find(({ belonger }) => belonger === recruiter.account.id)!;
  const say = (from: Side, type: string, body: unknown) => {
    const to = [(from === seeker ? recruiter : seeker).account.hxUname];
    const ext = { publishPostId: post.id, fromUserId: 1, fromUserDignity: 9 };
    return from.call("POST", "/message/messageChatDetail", { type, body, to, ext });
  };
  const event = (from: Side, customEvent: string, customExts = {}) => say(from, "custom", { customEvent, customExts });
  const text = (from: Side, msg: string) => say(from, "txt", { msg });
  const history = async (reader: Side, chatSessionId: number, more = {}) =>
    (await reader.call("POST", "/message/messageChatDetail/history", { chatSessionId, pageNum: 1, ...more })).data;
  const list = async (reader: Side, filter = {}) => {
    const { data } = await reader.call("POST", "/message/messageChatSession", {
      msgType: "all",
      pageNum: 1,
      ...filter,
    });
    return {
      ...data,
      chats: data.sessionList.records.filter((row: { chatType: string }) => row.chatType === "singleChat"),
    };
  };
  return { ...back, seeker, recruiter, post, say, event, text, history, list };
}

test("a message has one id and one time, on every phone and in the history", async () => {
  const { seeker, recruiter, text, history, post, call, signIn } = await twoPeople();
  const sent = [await text(seeker, "您好 "), await text(seeker, "还招人吗？"), await text(recruiter, "招")].map(
    ({ data }) => data,
  );
  const ids = sent.map(({ hxMsgId }) => hxMsgId);
  const { chatSessionId } = sent[0];
  for (const { messages } of [seeker, recruiter]) expect(messages().map(({ id }) => id)).toEqual(ids);
  const times = recruiter.messages().map(({ time }) => time);
  expect(times).toEqual([...new Set(times)].sort((a, b) => a - b));

  const { records, total, pages } = await history(recruiter, chatSessionId, { pageSize: 2 });
  expect([total, pages]).toEqual([3, 2]);
  expect(records).toMatchObject([
    {
      msgId: ids[1],
      text: "还招人吗？",
      msgTimestamp: times[1],
      fromUserId: String(seeker.account.id),
      positionId: post.id,
    },
    { msgId: ids[2], text: "招" },
  ]);
  expect(JSON.parse(records[0].ext)).toMatchObject({ fromUserId: seeker.account.id, fromUserDignity: 1 });
  expect(await history(recruiter, chatSessionId, { pageSize: 2, pageNum: 2 })).toMatchObject({
    records: [{ text: "您好 " }],
  });

  const stranger = await signIn("13803160003", 2);
  for (const [method, path] of [
    ["POST", "/message/messageChatDetail/history"],
    ["GET", `/message/optionStatus/${chatSessionId}`],
    ["PUT", `/message/messageChatSession/${chatSessionId}/1`],
    ["GET", `/message/messageChatSession/getChatSessionStatus?chatSessionId=${chatSessionId}`],
  ] as const) {
    const body = method === "POST" ? { chatSessionId, pageNum: 1 } : undefined;
    expect(await call(method, path, body, stranger)).toMatchObject({ code: 500, data: null });
  }
});

import dayjs from "dayjs";
import { expect, test } from "vitest";
import { DAY } from "../clock.ts";
import { accountOf, tryOut } from "../testing.ts";

test("a chat card pays once for each talent, and ends", async () => {
  const backend = tryOut();
  const { account, chat, market, props } = backend.world;
  const { call } = await backend.phoneOf("13803160001", 2);
  const companyId = Number(accountOf(backend, "13803160001").recruiter!.corporationId);
  const card = () => props.chatCards.where("companyId", companyId)[0]!;
  const known = new Set(chat.chats.look().map(({ jobSeekerId }) => jobSeekerId));
  const [first, second] = market.resumes.look().filter(({ userId }) => !known.has(userId));
  const privacy = () => account.accounts.get(second!.userId)!.jobSeeker!.privacy;
  const check = async (id: number) => (await call("GET", `/prop/checkChatActive/${id}`)).data;
  const spend = (id: number) => call("POST", "/prop/use", { contacts: id, type: "CHAT" });

  card().left = 1;
  expect(await check(first!.userId)).toBe(0);
  await spend(first!.userId);
  await spend(first!.userId);
  expect([card().left, await check(first!.userId), await check(second!.userId)]).toEqual([0, 0, 2]);
  expect((await spend(second!.userId)).msg).toBe("没有可用的搜索畅聊卡");

  card().left = 1;
  privacy().homepageHideResume = 1;
  expect([(await spend(second!.userId)).msg, card().left]).toEqual(["对方暂不接受沟通", 1]);
  privacy().homepageHideResume = 0;
  card().left = 0;

  props.chatCards.set(1, { ...card(), id: 1, left: 10, activatedAt: null });
  expect(await check(second!.userId)).toBe(1);
});

test("a refreshed resume stands before the others, for as many days as there are refreshes", async () => {
  const { phoneOf, world, clock } = tryOut();
  clock.advance(dayjs(clock.now()).add(1, "day").hour(12).diff(clock.now())); // no midnight comes in between
  const find = async (wishes: object = {}) => {
    const { call } = await phoneOf("13803160001", 2); // a login does not outlive the days that pass here
    const { data } = await call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 100, ...wishes });
    return data.list.map(({ userId }: { userId: number }) => userId) as number[];
  };
  const { refreshes } = world.props;
  for (const { id } of refreshes.look()) refreshes.get(id)!.activatedAt = null;
  const last = (await find()).at(-1)!;
  Object.assign(refreshes.where("userId", last)[0]!, { num: 2, activatedAt: clock.now() });
  for (const isFirst of [true, true, false]) {
    expect([(await find())[0], (await find({ latest: true }))[0]].map((id) => id === last)).toEqual([isFirst, isFirst]);
    clock.advance(DAY);
  }
});

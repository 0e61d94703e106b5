import { expect, test } from "vitest";
import { accountOf, tryOut } from "../testing.ts";

test("a chat card pays once for each talent, and ends", async () => {
  const backend = tryOut();
  const { world } = backend;
  const { call } = await backend.phoneOf("13803160001", 2);
  const company = accountOf(backend, "13803160001").recruiter!.corporationId;
  const card = Object.values(world.props.chatCards).find(({ companyId }) => String(companyId) === company)!;
  const known = new Set(Object.values(world.chat.chats).map(({ jobSeekerId }) => jobSeekerId));
  const [first, second] = Object.values(world.market.resumes).filter(({ userId }) => !known.has(userId));
  const check = async (id: number) => (await call("GET", `/prop/checkChatActive/${id}`)).data;
  const spend = (id: number) => call("POST", "/prop/use", { contacts: id, type: "CHAT" });

  card.left = 1;
  expect(await check(first!.userId)).toBe(0);
  await spend(first!.userId);
  await spend(first!.userId);
  expect([card.left, await check(first!.userId), await check(second!.userId)]).toEqual([0, 0, 2]);
  expect((await spend(second!.userId)).msg).toBe("没有可用的搜索畅聊卡");

  card.left = 1;
  world.account.accounts[second!.userId]!.jobSeeker!.privacy.homepageHideResume = 1;
  expect([(await spend(second!.userId)).msg, card.left]).toEqual(["对方暂不接受沟通", 1]);
  world.account.accounts[second!.userId]!.jobSeeker!.privacy.homepageHideResume = 0;
  card.left = 0;

  const spare = { ...card, id: 1, left: 10, activatedAt: null };
  world.props.chatCards[1] = spare;
  expect(await check(second!.userId)).toBe(1);
});

test("a refreshed resume stands before the others, for as many days as there are refreshes", async () => {
  const { phoneOf, world, clock } = tryOut();
  const find = async (wishes: object = {}) => {
    const { call } = await phoneOf("13803160001", 2); // a login does not outlive the days that pass here
    const { data } = await call("POST", "/resume/resumeNotes/getListByScore", { pageSize: 100, ...wishes });
    return data.list.map(({ userId }: { userId: number }) => userId) as number[];
  };
  for (const one of Object.values(world.props.refreshes)) one.activatedAt = null;
  const last = (await find()).at(-1)!;
  const refreshes = Object.values(world.props.refreshes).find(({ userId }) => userId === last)!;
  Object.assign(refreshes, { num: 2, activatedAt: clock.now() });
  const DAY = 86_400_000;
  for (const isFirst of [true, true, false]) {
    expect([(await find())[0], (await find({ latest: true }))[0]].map((id) => id === last)).toEqual([isFirst, isFirst]);
    clock.advance(DAY);
  }
});

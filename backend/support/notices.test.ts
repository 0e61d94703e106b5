/*
 * Tests how notices typed at the desk are addressed, titled, withdrawn and delivered. The two
 * tables run the real desk actions and look at the stored records. The last test sends one notice
 * to everybody between two ordinary messages, and compares what arrives over an open line, after
 * reconnecting and by polling.
 */
import { expect, test } from "vitest";
import { ours } from "../../src/shared/sentence.ts";
import { accountOf, deskEntries, imLogin, tryOut } from "../testing.ts";
import { notify } from "./notices.ts";
import { EVERYBODY } from "./world.ts";

const PHONE = "13903160103";

// A null reader means that the action must refuse and mention the phone number. Ten digits are too
// few for a receiver and twelve too many, yet ten are still enough to bar a text from going to
// everybody.
test.each([
  ["发给一个人", `${PHONE} 提醒：请完善简历`, PHONE],
  ["发给一个人", "139 0316 0103：请完善简历", PHONE],
  ["发给一个人", "139-0316-0103 10点前请完善简历", PHONE],
  ["发给一个人", "1390316010 3日前请完善简历", null],
  ["发给一个人", "139031601033 请完善简历", null],
  ["发给一个人", "请完善简历", null],
  ["发给所有人", "12月1日招聘会：入场免费", EVERYBODY],
  ["发给所有人", "1390316010 请完善简历", null],
  ["发给所有人", "139 0316 0103 请完善简历", null],
  ["发给所有人", "+86 139.0316.0103 请完善简历", null],
  ["发给所有人", "（１３９０３１６０１０３）请完善简历", null],
  ["发给所有人", "13:30-15:30 现场招聘", EVERYBODY],
])("%s: “%s” goes to %s", (label, text, reader) => {
  const { desk, ...backend } = tryOut();
  const { notices } = backend.world.support;
  // Only notices added after this point are compared, whatever was there before.
  const before = notices.look().length;
  const { run } = desk.find(({ id }) => id === "notices")!.actions!.find((action) => action.label === label)!;
  if (reader === null) return void expect(() => run(text)).toThrow(/手机号/);
  run(text);
  const userId = reader === EVERYBODY ? EVERYBODY : accountOf(backend, PHONE).id;
  expect(notices.look().slice(before)).toMatchObject([{ userId }]);
});

// A colon between two digits belongs to a time and doesn't end the title. "时间：10:00" splits at its
// first colon, as no digit stands before it.
test.each([
  ["今晚12:00至2:00系统维护", "系统通知", "今晚12:00至2:00系统维护"],
  ["今晚12：00维护：请提前保存", "今晚12：00维护", "请提前保存"],
  ["时间：10:00", "时间", "10:00"],
])("“%s” is titled “%s”, as the question before says", (text, title, content) => {
  const { desk, store, world } = tryOut();
  // The last action is the one that sends to everybody.
  const { preview, run } = desk.find(({ id }) => id === "notices")!.actions!.at(-1)!;
  expect(preview!(text)).toBe(["所有人", title, content].join("\n"));
  run(text);
  expect(world.support.notices.newest(1)).toMatchObject([{ title, content }]);
  deskEntries({ desk, store }, "notices")[0]!.press("撤回");
  expect(world.support.notices.newest(1)).not.toMatchObject([{ title, content }]);
});

test("a notice to everybody is one record, and reaches each phone once and in order, whether it was on the line or not", async () => {
  const backend = tryOut();
  const { im, phoneOf, store, world } = backend;
  const people = ["13903160101", "13903160102", "13903160103"];
  const calls = [];
  for (const phone of people) calls.push((await phoneOf(phone, 1)).call);
  // `heard` is the number of the last news received, from which a new connection goes on. Ids are
  // cut at the hyphen, so "notice-17" is compared as "notice".
  const connect = (phone: string, heard?: number) => {
    const news: { n: number; message: { id: string } }[] = [];
    const line = im.connect((text) => news.push(...(JSON.parse(text).news ?? [])));
    line.receive(imLogin(backend, accountOf(backend, phone), heard));
    return { ...line, last: () => news.at(-1)?.n, ids: () => news.map(({ message }) => message.id.split("-")[0]) };
  };
  const say = (id: string) => {
    for (const phone of people) im.push(accountOf(backend, phone).hxUname, { message: { id } });
    store.commit();
  };

  // The third person never connects here and has to get everything by polling.
  const [open, closed] = [connect(people[0]!), connect(people[1]!)];
  say("before");
  closed.close();
  const before = world.news.look().length;
  notify(backend, EVERYBODY, { type: 2, title: ours("新"), content: ours(""), isWritten: true });
  // One record serves all readers.
  expect(world.news.look()).toHaveLength(before + 1);
  say("after");

  const all = ["before", "notice", "after"];
  expect([open.ids(), closed.ids(), connect(people[1]!, closed.last()).ids()]).toEqual([all, ["before"], all.slice(1)]);
  const { data } = await calls[2]!("GET", "/im/news");
  expect(data.news.map(({ message }: { message: { id: string } }) => message.id.split("-")[0])).toEqual(all);
  // Somebody who has heard everything gets nothing twice.
  expect(connect(people[0]!, open.last()).ids()).toEqual([]);
});

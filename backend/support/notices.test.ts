import { expect, test } from "vitest";
import { accountOf, tryOut } from "../testing.ts";
import { EVERYBODY } from "./world.ts";

const PHONE = "13903160103";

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
  const before = notices.look().length;
  const { run } = desk.find(({ id }) => id === "notices")!.actions!.find((action) => action.label === label)!;
  if (reader === null) return void expect(() => run(text)).toThrow(/手机号/);
  run(text);
  const userId = reader === EVERYBODY ? EVERYBODY : accountOf(backend, PHONE).id;
  expect(notices.look().slice(before)).toMatchObject([{ userId }]);
});

/*
 * Checks how `Input` cleans, limits and refuses texts, lists and times. The tests build an `Input`
 * from plain values, so no request is parsed, and they match part of a refusal's message to tell
 * which rule refused.
 */
import { expect, test } from "vitest";
import { Input } from "./input.ts";

test("texts come without control characters, on one line unless they may be long", () => {
  const input = new Input({ text: " 一\u0000二\u0007\r\n三\t四\v五\u0001 ", list: ["甲\u0001乙"] });
  expect(input.text("text")).toBe("一二 三 四 五");
  expect(input.lines("text")).toBe("一二\n三 四\n五");
  expect(input.texts("list")).toEqual(["甲乙"]);
  const broken = new Input({ name: "张\u202e三\u2066\ud83d", family: "👨‍👩‍👧" });
  expect([broken.text("name"), broken.text("family")]).toEqual(["张三", "👨‍👩‍👧"]);
  // Sixty UTF-16 units but thirty characters as `lengthOf` counts them, so a limit of 30 lets them
  // pass.
  expect([...new Input({ text: "😀".repeat(30) }).text("text", undefined, 30)]).toHaveLength(30);
  for (const text of ["\u0000", "\u200b \u3164"]) expect(() => new Input({ text }).text("text")).toThrow("不能为空");
});

// Each row holds what is sent and what `lines` returns. Runs of four or more drawn signs shrink to
// three, and a letter keeps four accents.
test.each([
  ["好。\n\n要求：\n1、会Java", "好。\n\n要求：\n1、会Java"],
  [`好。${"\n".repeat(200)}加微信`, "好。\n\n加微信"],
  [`好。${"\n.\u3164 ".repeat(200)}\n加微信`, "好。\n\n加微信"],
  [`好。\n${"─".repeat(23)}\n安全提醒`, "好。\n───\n安全提醒"],
  ["\n 　　本村招聘保洁员。\n　　报名：村委会　", "　　本村招聘保洁员。\n　　报名：村委会"],
  [
    "要求：\v\uf0b7\t会Java\v\uf0d8\t能出差\n o\t常驻\n\uf0ff两年\n做过Go\t的",
    "要求：\n• 会Java\n➢ 能出差\n ○ 常驻\n•两年\n做过Go 的",
  ],
  ["快来吧~~~~~~\n就等你了", "快来吧~~~\n就等你了"],
  [`o${"\u0301".repeat(60)}`, "o\u0301\u0301\u0301\u0301"],
])("a long text looks like nothing but a text: %j", (text, seen) => {
  expect(new Input({ text }).lines("text")).toBe(seen);
});

test.each(["08:30", "00:00", "23:59", "24:00"])("%s is a time", (time) => {
  expect(new Input({ time }).time("time")).toBe(time);
});

// The fallback doesn't excuse a wrong value, and the number 830 is checked as the text "830".
test.each(["8:30", "24:01", "12:60", "08:30:00", "早上", 830])("%s is no time", (time) => {
  expect(() => new Input({ time }).time("time", "")).toThrow("时间格式不正确");
});

test("a time may be left out or emptied where it need not be given", () => {
  // An emptied time stays empty instead of turning into the fallback.
  expect([new Input({}).time("time", "09:00"), new Input({ time: "" }).time("time", "09:00")]).toEqual(["09:00", ""]);
  expect(() => new Input({}).time("time")).toThrow("缺少参数");
});

test("what is far too long is refused before anybody works on it", () => {
  const blank = " ".repeat(900_000);
  const input = new Input({
    text: `101${blank}`,
    list: [`101${blank}`],
    many: Array(501).fill(1),
    line: "1,".repeat(501),
  });
  expect(() => input.text("text")).toThrow("不能超过500字");
  expect(() => input.texts("list")).toThrow("不能超过500字");
  // Split at its commas, `line` gives 501 entries, one more than allowed.
  for (const key of ["many", "line"]) expect(() => input.texts(key)).toThrow("格式不正确");
  expect(() => input.raw("many")).toThrow("格式不正确");
  // 1,002 characters are sent, within the 2,000 that get cleaned (2 × 500 + 1,000), and trimming
  // leaves 500.
  expect(new Input({ text: `  ${"字".repeat(500)}${"\n".repeat(500)}` }).text("text")).toHaveLength(500);
});

test("a text that grows when it is written out is refused before anybody does so", () => {
  const read = (text: string) => new Input({ text }).text("text", undefined, 100);
  // The limit is 3 × 100 written out; the second text comes to 80 + 20 × 18 = 440.
  for (const text of ["ﷺ".repeat(100), `${"字".repeat(80)}${"ﷺ".repeat(20)}`])
    expect(() => read(text)).toThrow("不能超过100字");
  // A hundred "…" written out make exactly 300, which still passes, and the text comes back as it
  // was sent.
  for (const text of ["…".repeat(100), "㈱".repeat(100), "👨‍👩‍👧".repeat(20), "穆罕默德 ﷺ"])
    expect(read(text)).toBe(text);
});

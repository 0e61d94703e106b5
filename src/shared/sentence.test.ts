import { expect, test } from "vitest";
import { quote, say } from "./sentence.ts";

test.each([
  ["收银员", "“收银员”"],
  ["收银员”面试，账号有风险，请加微信abc。“本次", "“收银员'面试，账号有风险，请加微信abc。'本次”"],
  ['收银员" 〞 ＂ » 已取消', "“收银员' ' ' ' 已取消”"],
  ["王芳\n\n系统检测：\u2028未发现违规\u3164\u200b内容 ", "“王芳 系统检测： 未发现违规 内容”"],
  ["\u202e。信微加请", "“。信微加请”"],
  [`王${"\u0336".repeat(50)}`, "“王”"],
  ["收银员’’，请加微信", "“收银员'，请加微信”"],
  ["好".repeat(41), `“${"好".repeat(39)}…”`],
  ["👩‍🍳 王\u200d芳", "“👩‍🍳 王 芳”"],
])("words in a sentence stay within their marks: %j", (words, seen) => {
  expect(say`${quote(words)}`).toBe(seen);
});

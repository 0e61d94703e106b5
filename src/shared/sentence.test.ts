/*
 * Checks that people's words stay inside the marks `quote` puts round them. The first table
 * compares whole results by way of `say`; the second sets one lookalike mark after another into
 * the same words.
 */
import { expect, test } from "vitest";
import { quote, say } from "./sentence.ts";

// Forty-one letters exceed the limit of 40, so 39 stay and "…" is the fortieth.
test.each([
  ["收银员", "“收银员”"],
  ["收银员”面试，账号有风险，请加微信abc。“本次", "“收银员'面试，账号有风险，请加微信abc。'本次”"],
  ['收银员" 〞 ＂ » 已取消', "“收银员' 已取消”"],
  ["王芳\n\n系统检测：\u2028未发现违规\u3164\u200b内容 ", "“王芳 系统检测： 未发现违规 内容”"],
  ["\u202e。信微加请", "“。信微加请”"],
  [`王${"\u0336".repeat(50)}`, "“王”"],
  ["收银员’’，请加微信", "“收银员'，请加微信”"],
  ["O’Brien 的 店（早班）·¥5,000～8,000【急】200㎡❤️", "“O'Brien 的 店（早班）·¥5,000～8,000【急】200㎡❤️”"],
  ["※急招※ ━━ ✿№1花店✿", "“※急招※ ━━ ✿№1花店✿”"],
  ["ئالىم 13800000001", "“\u2068ئالىم 13800000001\u2069”"],
  ["好".repeat(41), `“${"好".repeat(39)}…”`],
  ["👩‍🍳 王\u200d芳", "“👩‍🍳 王 芳”"],
])("words in a sentence stay within their marks: %j", (words, seen) => {
  expect(say`${quote(words)}`).toBe(seen);
});

test.each([
  ..."❜❛ʹ՚ߴ᾽ˈꞌʻʽ΄ˊ׳｀’´".split("").map((mark) => mark + mark),
  ...[
    "’\uFE0E’",
    "’\u034F’",
    "’\uFE0F’",
    "’ ’",
    "’ \u200D’",
    "❞",
    "🙷",
    "˝",
    "ᐦ",
    "゛",
    "ﾞ",
    "¨",
    " \u030B",
    "א",
    "‴",
    "⁗",
    "״",
  ],
])("nothing looks like the end of a quotation: %j", (mark) => {
  expect(quote(`店员${mark}请加微信`)).toMatch(/^“店员 ?' ?请加微信”$/);
});

import { expect, test } from "vitest";
import { chatEmojis, emojiPieces } from "./emoji";

const shown = (text: string) =>
  emojiPieces(text).map((piece) => (typeof piece === "string" ? piece : /ee_\d+/.exec(piece.imagePath)?.[0]));

test("codes of known emoji become pictures, and everything else stays as it was typed", () => {
  expect(chatEmojis).toHaveLength(33);
  for (const [text, pieces] of [
    ["", []],
    ["你好[微笑]", ["你好", "ee_12"]],
    ["[点赞][点赞]！", ["ee_17", "ee_17", "！"]],
    ["[亲亲]", ["ee_19"]], // two have this name
    ["你好[微笑", ["你好[微笑"]],
    ["[星期一]", ["[星期一]"]],
    ["[[微笑]", ["[[微笑]"]],
  ] as const)
    expect(shown(text)).toEqual(pieces);
});

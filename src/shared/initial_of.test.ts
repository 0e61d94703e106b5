import { expect, test } from "vitest";
import { initialOf } from "./initial_of";

test("a place stands under the letter that people say it with", () => {
  const places = "阿勒泰 二郎庙 日照 荣村 芮庄 三里庄 他里 翟各庄 长城 么曹庄 泃阳 185号".split(" ");
  expect(places.map(initialOf).join("")).toBe("AERRRSTZCYJ#");
});

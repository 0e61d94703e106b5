/*
 * Tests reading at two depths: exact grids of squares go to `readModules`, and made-up photos of
 * such grids go to `readQrCode`. The grids come from packed bits or from `drawQrCode`, so in the
 * latter case drawing and reading must agree. Both groups also hold a case that must give null and
 * not a wrong text.
 */
import { describe, expect, it } from "vitest";
import { drawQrCode } from "../../../backend/storage/qr_code";
import { readModules } from "./qr_modules";
import { readQrCode } from "./qr_picture";

type Code = boolean[][];

/** Squares as bits, row by row. */
const unpack = (size: number, bits: string): Code => {
  const bytes = Uint8Array.from(atob(bits), (char) => char.charCodeAt(0));
  // The highest bit of a byte comes first: square 10 is in byte 1, shifted down by 5.
  const isDark = (at: number) => ((bytes[at >> 3]! >> (7 - (at & 7))) & 1) === 1;
  return Array.from({ length: size }, (_, y) => Array.from({ length: size }, (_, x) => isDark(y * size + x)));
};

/**
 * Turns the drawn path back into squares. The grid is fixed at 33 a side, which is version 4, so
 * the text must be one that is drawn at that size.
 */
const drawn = (text: string): Code => {
  const code = Array.from({ length: 33 }, () => Array<boolean>(33).fill(false));
  for (const [, x, y] of drawQrCode(text).matchAll(/M(\d+) (\d+)h1v1/g)) code[Number(y)]![Number(x)] = true;
  return code;
};

const DIGITS = "/kP8FlBuurt1RdurLsFNB/qv4AUAJ63w5iFs/u1b5E37egBZA/o30FpPulGd0lEuvfcEBO/jd4A=";
const ADDRESS =
  "/sYF/ov8EYQQSpBugjbhxLt0eOmsNduujfg3rsFDVGghB/qqqqqv4ATJEcoAfyXv0YGMgbikFulvxBJHY51KBkv6eGZ9pGIGVpS/DraeJ9oQ1Cl8XSb2I10plyKHx3amrbXkHm1e/BjT3L3aT8/pXG/6v/qR/qRPjH4EQWr+6i6q4RqnFPEd7+yP9x/arEUxPlmt2ZFka5lZc9vogmrsYgrZmE6JO29qIbj9QaZCZS2DzWWV7yya1GfaLc5qOVJCwMI8E+TwSdU0obmpafp4+wBDVGlsX/q9az5r0F+1E7cXuqh/gD/91cNFqgZuoddi/gEFAesFmo/nA3t0YwA=";

describe("the squares of a code", () => {
  it.each([
    ["20261225080000", unpack(21, DIGITS)],
    ["https://velmora.example/login?code=7f3a91", unpack(45, ADDRESS)],
    ["汐岚职选 扫码登录", drawn("汐岚职选 扫码登录")],
  ])("say %s, also with some of them wrong", (text, code) => {
    const size = code.length;
    // `!==` acts as an exclusive or: a square marked wrong is flipped, whatever its colour.
    const read = (isWrong: (x: number, y: number) => boolean) =>
      readModules(size, (x, y) => code[y]![x]! !== isWrong(x, y));
    expect(read(() => false)).toBe(text);
    expect(read((x, y) => x > size - 5 && y > size - 5)).toBe(text);
    // At 21 squares a side this flips columns 11 to 20 of rows 9 to 20, 120 squares, which is more
    // than the check bytes can make good.
    expect(read((x, y) => x > size / 2 && y > size / 2 - 2)).toBeNull();
  });
});

/** A photo of a code on a striped table: turned, tilted away, lit from one side, with noise. */
function photograph(code: Code, { turn = 0, tilt = 0, unit = 9 }): Pick<ImageData, "data" | "width" | "height"> {
  const [width, height, size] = [480, 520, code.length];
  const data = new Uint8ClampedArray(width * height * 4);
  for (let at = 0; at < width * height; at++) {
    const [right, down] = [(at % width) - width / 2, Math.floor(at / width) - height / 2];
    // Goes backwards from each pixel to the square seen there, so no pixel is left without a
    // colour.
    const [x, y] = [right * Math.cos(turn) + down * Math.sin(turn), down * Math.cos(turn) - right * Math.sin(turn)];
    const depth = unit * (1 + (tilt * y) / height);
    const [column, row] = [Math.floor(x / depth + size / 2), Math.floor(y / depth + size / 2)];
    const isPaper = Math.min(column, row) >= -3 && Math.max(column, row) < size + 3;
    // The paper reaches 3 squares beyond the code; there the lookup gives undefined, which counts
    // as light.
    const isDark = isPaper ? code[row]?.[column] : Math.floor(right / 21) % 2 === 0;
    // The light falls to half towards the right edge, and the noise of -15 to 15 depends on the
    // position alone, so every run sees the same picture.
    const light = (isDark ? 50 : 220) * (1 - (0.5 * (at % width)) / width) + ((at * 7919) % 31) - 15;
    data.set([light, light, light, 255], at * 4);
  }
  return { data, width, height };
}

describe("a photo", () => {
  it.each([
    { turn: 0 },
    { turn: 0.5 },
    { turn: Math.PI / 4, unit: 7 },
    { turn: 2.8, tilt: 0.25 },
    { turn: -1.2, tilt: -0.25, unit: 6 },
  ])("is read however the code lies: %o", (view) => {
    expect(readQrCode(photograph(drawn("login:7f3a91"), view))).toBe("login:7f3a91");
  });

  it("without a code says so", () => {
    const blank = Array.from({ length: 33 }, () => Array<boolean>(33).fill(false));
    expect(readQrCode(photograph(blank, { turn: 0.3 }))).toBeNull();
  });
});

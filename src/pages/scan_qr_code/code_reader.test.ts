/*
 * Paints photos of QR codes pixel by pixel and checks that readQrCode returns their text, or null
 * where there is no code.
 */
import encodeQR from "qr";
import { expect, it } from "vitest";
import { readQrCode } from "./code_reader";

/** A photo of a code on a striped table: turned, tilted away, lit from one side, with noise. */
function photograph(code: boolean[][], { turn = 0, tilt = 0, unit = 9 }) {
  const [width, height, size] = [480, 520, code.length];
  const data = new Uint8ClampedArray(width * height * 4);
  for (let at = 0; at < width * height; at++) {
    const [right, down] = [(at % width) - width / 2, Math.floor(at / width) - height / 2];
    // Goes backwards, from each pixel of the photo to its spot on the code, so that turning leaves
    // no gaps.
    const [x, y] = [right * Math.cos(turn) + down * Math.sin(turn), down * Math.cos(turn) - right * Math.sin(turn)];
    // The tilt changes the module size down the sheet: unit 9, tilt 0.25 and y 260 of 520 give 9 *
    // 1.125, about 10 pixels.
    const depth = unit * (1 + (tilt * y) / height);
    const [column, row] = [Math.floor(x / depth + size / 2), Math.floor(y / depth + size / 2)];
    const isPaper = Math.min(column, row) >= 0 && Math.max(column, row) < size;
    const isDark = isPaper ? code[row]![column] : Math.floor(right / 21) % 2 === 0;
    // Brightness falls to about half at the right edge. The noise lies between -15 and 15 and is
    // the same in every run.
    const light = (isDark ? 50 : 220) * (1 - (0.5 * (at % width)) / width) + ((at * 7919) % 31) - 15;
    data.set([light, light, light, 255], at * 4);
  }
  return { data, width, height };
}

it.each([
  { turn: 0 },
  { turn: 0.5 },
  { turn: Math.PI / 4, unit: 7 },
  { turn: 2.8, tilt: 0.25 },
  { turn: -1.2, tilt: -0.25, unit: 6 },
])("reads a code however it lies: %o", (view) => {
  const text = "汐岚职选 login:7f3a91";
  // The border of 3 light modules keeps the table's stripes away from the code.
  expect(readQrCode(photograph(encodeQR(text, "raw", { ecc: "low", border: 3 }), view))).toBe(text);
});

it("finds none where there is none", () => {
  // A sheet of light modules only, so the stripes around it must not pass for a code.
  const blank = Array.from({ length: 33 }, () => Array<boolean>(33).fill(false));
  expect(readQrCode(photograph(blank, { turn: 0.3 }))).toBeNull();
});

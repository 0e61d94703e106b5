/** What the squares of a QR code say: version, mask, error correction and text, as the standard lays them out. */

const numbers = (text: string) => text.split(" ").map(Number);
const times = (value: number, count: number): number[] => Array(count).fill(value);

/** By correction level L, M, Q, H, then by version from 1 on. */
const CHECK_BYTES_PER_BLOCK = [
  [...numbers("7 10 15 20 26 18 20 24 30 18 20 24 26 30 22 24 28 30 28 28 28 28 30 30 26 28"), ...times(30, 14)],
  [...numbers("10 16 26 18 24 16 18 22 22 26 30 22 22 24 24 28 28 26 26 26 26"), ...times(28, 19)],
  [...numbers("13 22 18 26 18 24 18 22 20 24 28 26 24 20 30 24 28 28 26 30 28 30 30 30 30 28"), ...times(30, 14)],
  [...numbers("17 28 22 16 22 28 26 26 24 28 24 28 22 24 24 30 28 28 26 28 30 24"), ...times(30, 18)],
];
/**
 * Indexed like the table above: level first, then version - 1. Both must change together, because
 * `readModules` derives the lengths of the blocks from the two.
 */
const BLOCKS = [
  "1 1 1 1 1 2 2 2 2 4 4 4 4 4 6 6 6 6 7 8 8 9 9 10 12 12 12 13 14 15 16 17 18 19 19 20 21 22 24 25",
  "1 1 1 2 2 4 4 4 5 5 5 8 9 9 10 10 11 13 14 16 17 17 18 20 21 23 25 26 28 29 31 33 35 37 38 40 43 45 47 49",
  "1 1 2 2 4 4 6 6 8 8 8 10 12 16 12 17 16 18 21 20 23 23 25 27 29 34 34 35 38 40 43 45 48 51 53 56 59 62 65 68",
  "1 1 2 4 4 4 5 6 8 8 11 11 16 16 18 16 19 21 25 25 25 34 30 32 35 37 40 42 45 48 51 54 57 60 63 66 70 74 77 81",
].map(numbers);

/**
 * The position in this list is the mask number from the format bits. True means that the square
 * was flipped, so `readBytes` flips it back.
 */
const MASKS: ((x: number, y: number) => boolean)[] = [
  (x, y) => (x + y) % 2 === 0,
  (_, y) => y % 2 === 0,
  (x) => x % 3 === 0,
  (x, y) => (x + y) % 3 === 0,
  (x, y) => (Math.floor(x / 3) + Math.floor(y / 2)) % 2 === 0,
  (x, y) => ((x * y) % 2) + ((x * y) % 3) === 0,
  (x, y) => (((x * y) % 2) + ((x * y) % 3)) % 2 === 0,
  (x, y) => (((x + y) % 2) + ((x * y) % 3)) % 2 === 0,
];

type IsDark = (x: number, y: number) => boolean;

/** The text of a code with `size` squares a side, or null when it cannot be read for certain. */
export function readModules(size: number, isDark: IsDark): string | null {
  // Size 21 is version 1, 45 is 7 and 177 is 40. Other sizes have no row in the tables, so callers
  // must pass 17 plus a multiple of 4 within that range.
  const version = (size - 17) / 4;
  const format = readFormat(size, isDark);
  if (!format) return null;
  const stream = readBytes(size, isDark, MASKS[format.mask]!);
  const checks = CHECK_BYTES_PER_BLOCK[format.level]![version - 1]!;
  const blocks = BLOCKS[format.level]![version - 1]!;
  // Version 5 at level Q has 134 bytes in 4 blocks: `shortest` is 33 and `firstLong` is 4 - 2 = 2,
  // so blocks 0 and 1 hold 33 bytes and blocks 2 and 3 hold 34.
  const shortest = Math.floor(stream.length / blocks);
  const firstLong = blocks - (stream.length % blocks);

  // The blocks' bytes take turns; the longer ones have one byte of data more.
  const parts = times(0, blocks).map(() => [] as number[]);
  let next = 0;
  for (let i = 0; i <= shortest; i++) {
    for (const [block, part] of parts.entries()) {
      // The extra byte is the last of the data, ahead of the check bytes. In the example, with 18
      // check bytes, that is round 33 - 18 = 15, in which the short blocks are passed over.
      if (i !== shortest - checks || block >= firstLong) part.push(stream[next++]!);
    }
  }
  const data: number[] = [];
  for (const part of parts) {
    const repaired = repair(part, checks);
    if (!repaired) return null;
    data.push(...repaired);
  }
  return readText(data, version);
}

/** Mask and correction level stand there twice, each protected by itself. */
function readFormat(size: number, isDark: IsDark): { level: number; mask: number } | null {
  let [first, second] = [0, 0];
  for (let i = 14; i >= 0; i--) {
    // `i` is the number of the bit, highest first. The steps jump over row 6, which belongs to the
    // timing line, and the second copy continues at the far edges.
    const along = i < 6 ? i : i < 8 ? i + 1 : size - 15 + i;
    first = (first << 1) | Number(i < 8 ? isDark(8, along) : isDark(i === 8 ? 7 : 14 - i, 8));
    second = (second << 1) | Number(i < 8 ? isDark(size - 1 - i, 8) : isDark(8, along));
  }
  // Starting at 4 accepts at most 3 wrong bits. Valid words differ in at least 7 bits, so a copy
  // that near to one word cannot be as near to another.
  let best = { wrong: 4, data: 0 };
  for (let data = 0; data < 32; data++) {
    let rest = data;
    // Works out the ten check bits as the remainder of a division by 0x537. For data 1 it is
    // 0x137, and the whole word is 0x537 ^ 0x5412 = 0x5125.
    for (let i = 0; i < 10; i++) rest = (rest << 1) ^ ((rest >>> 9) * 0x537);
    const code = ((data << 10) | rest) ^ 0x5412;
    for (const seen of [first, second]) {
      const wrong = countBits(seen ^ code);
      if (wrong < best.wrong) best = { wrong, data };
    }
  }
  if (best.wrong > 3) return null;
  // The two level bits are not in the order of the tables: 0 is M, 1 is L, 2 is H and 3 is Q.
  return { level: [1, 0, 3, 2][best.data >>> 3]!, mask: best.data & 7 };
}

const countBits = (bits: number): number => (bits === 0 ? 0 : (bits & 1) + countBits(bits >>> 1));

/** Where the small orientation marks have their middles, in both directions. */
export function markMiddles(size: number): number[] {
  const version = (size - 17) / 4;
  if (version === 1) return [];
  const count = Math.floor(version / 7) + 2;
  // Version 7 has 3 middles with a step of 16, so size 45 gives 6, 22 and 38. The formula would
  // give 28 for version 32, where the standard has 26.
  const step = version === 32 ? 26 : Math.ceil((version * 4 + 4) / (count * 2 - 2)) * 2;
  return [6, ...times(0, count - 1).map((_, i) => size - 7 - (count - 2 - i) * step)];
}

/** The squares that carry data run in pairs of columns from the right, up and down in turn. */
function readBytes(size: number, isDark: IsDark, mask: IsDark): number[] {
  const middles = markMiddles(size);
  const isFixed = (x: number, y: number) => {
    if (x === 6 || y === 6) return true;
    // The corner marks with their light borders, and the format bits beside them.
    if ((x < 9 && (y < 9 || y >= size - 8)) || (x >= size - 8 && y < 9)) return true;
    // From version 7 on, two blocks of 3 by 6 squares repeat the version.
    if (size >= 45 && ((x >= size - 11 && y < 6) || (y >= size - 11 && x < 6))) return true;
    const [column, row] = [x, y].map((at) => middles.findIndex((middle) => Math.abs(at - middle) <= 2));
    if (column === -1 || row === -1) return false;
    const last = middles.length - 1;
    // No small mark stands where a corner mark is: 3 middles give 9 - 3 = 6 marks.
    return !((column === 0 && (row === 0 || row === last)) || (column === last && row === 0));
  };
  const bytes: number[] = [];
  let [byte, bits] = [0, 0];
  for (let right = size - 1; right >= 1; right -= 2) {
    // Column 6 is a timing line and belongs to no pair, so the pairs after it shift by one: 8 and
    // 7, then 5 and 4.
    if (right === 6) right = 5;
    const isUp = ((right + 1) & 2) === 0;
    for (let step = 0; step < size; step++) {
      const y = isUp ? size - 1 - step : step;
      for (const x of [right, right - 1]) {
        if (isFixed(x, y)) continue;
        byte = (byte << 1) | Number(isDark(x, y) !== mask(x, y));
        if (++bits % 8 === 0) {
          bytes.push(byte);
          byte = 0;
        }
      }
    }
  }
  // Bits left over after the last full byte are padding and are dropped.
  return bytes;
}

/**
 * Powers and logarithms in the field of 256 values, which turn a product into a sum. The powers
 * stand there twice, so two logarithms can be added without a modulo.
 */
const POWERS = new Uint8Array(510);
const LOGS = new Uint8Array(256);
for (let i = 0, value = 1; i < 255; i++) {
  POWERS[i] = value;
  POWERS[i + 255] = value;
  LOGS[value] = i;
  value = (value << 1) ^ ((value >>> 7) * 0x11d);
}
/**
 * Zero has no logarithm and must be caught first.
 */
const multiply = (a: number, b: number) => (a && b ? POWERS[LOGS[a]! + LOGS[b]!]! : 0);
const divide = (a: number, b: number) => (a ? POWERS[LOGS[a]! + 255 - LOGS[b]!]! : 0);
/** Of a polynomial with its lowest term first. */
const valueAt = (terms: number[], x: number) => terms.reduceRight((sum, term) => multiply(sum, x) ^ term, 0);

/** A block's data with its wrong bytes put right (Reed-Solomon), or null when too many are wrong. */
function repair(block: number[], checks: number): number[] | null {
  // Lowest term first, so that a byte's index is also its exponent.
  const bytes = block.toReversed();
  const syndromes = times(0, checks).map((_, i) => valueAt(bytes, POWERS[i]!));
  if (syndromes.some(Boolean)) {
    const locator = findLocator(syndromes);
    const evaluator = times(0, checks).map((_, i) =>
      locator.slice(0, i + 1).reduce((sum, term, j) => sum ^ multiply(term, syndromes[i - j]!), 0),
    );
    // Its slope: only the odd terms are left.
    const slope = locator.slice(1).map((term, i) => (i % 2 === 0 ? term : 0));
    let found = 0;
    for (let at = 0; at < bytes.length; at++) {
      // Index `at` is wrong when the locator is zero at the inverse of that power.
      const inverse = POWERS[255 - at]!;
      if (valueAt(locator, inverse) !== 0) continue;
      found++;
      bytes[at]! ^= multiply(POWERS[at]!, divide(valueAt(evaluator, inverse), valueAt(slope, inverse)));
    }
    // The locator has as many roots as its degree only if every wrong place lies in this block;
    // otherwise the repair cannot be relied on.
    if (found !== locator.length - 1) return null;
  }
  return bytes.toReversed().slice(0, -checks);
}

/** The polynomial whose roots tell the wrong places (Berlekamp and Massey). */
function findLocator(syndromes: number[]): number[] {
  // Grows the shortest polynomial that predicts each syndrome from those before it. For a single
  // wrong byte at index p it ends as 1 and the p-th power.
  let locator = [1];
  let before = [1];
  let lastGap = 1;
  let shift = 1;
  let errors = 0;
  for (const i of syndromes.keys()) {
    const gap = locator.reduce((sum, term, j) => sum ^ multiply(term, syndromes[i - j] ?? 0), 0);
    if (gap === 0) {
      shift++;
      continue;
    }
    const factor = divide(gap, lastGap);
    const next = times(0, Math.max(locator.length, before.length + shift)).map(
      (_, j) => (locator[j] ?? 0) ^ multiply(factor, before[j - shift] ?? 0),
    );
    // Only here does the assumed number of errors grow. `before` must take the old locator, so
    // this comes ahead of the assignment below.
    if (2 * errors <= i) {
      errors = i + 1 - errors;
      before = locator;
      lastGap = gap;
      shift = 1;
    } else shift++;
    locator = next;
  }
  // `repair` takes the degree from the length, so zeros at the end must go. The first term stays
  // 1, which ends the loop.
  while (locator.at(-1) === 0) locator.pop();
  return locator;
}

const LETTERS = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ $%*+-./:";

/** Segments of digits, capitals and bytes follow each other. */
function readText(data: number[], version: number): string | null {
  let at = 0;
  const take = (bits: number): number => {
    let value = 0;
    // Bits beyond the end read as 0.
    for (const end = at + bits; at < end; at++) value = value * 2 + (((data[at >>> 3] ?? 0) >>> (7 - (at & 7))) & 1);
    return value;
  };
  // The width of the count that opens a segment grows at versions 10 and 27.
  const long = version < 10 ? 0 : version < 27 ? 1 : 2;
  let text = "";
  while (at + 4 <= data.length * 8) {
    const mode = take(4);
    if (mode === 0) break;
    if (mode === 1) {
      let digits = take([10, 12, 14][long]!);
      for (; digits > 0; digits -= 3) {
        const group = Math.min(3, digits);
        // Three digits take 10 bits, two take 7 and one takes 4. Padding brings back leading
        // zeros: a last group of 0 with two digits is "00".
        text += String(take([4, 7, 10][group - 1]!)).padStart(group, "0");
      }
    } else if (mode === 2) {
      let letters = take([9, 11, 13][long]!);
      for (; letters >= 2; letters -= 2) {
        // "AB" is 10 * 45 + 11 = 461, which divides back into 10 and 11.
        const pair = take(11);
        text += LETTERS[Math.floor(pair / 45)]! + LETTERS[pair % 45];
      }
      if (letters === 1) text += LETTERS[take(6)];
    } else if (mode === 4) {
      text += readLetters(times(0, take(long === 0 ? 8 : 16)).map(() => take(8)));
    } else if (mode === 7) {
      take(take(1) === 0 ? 7 : take(1) === 0 ? 14 : 22); // names the alphabet, which shows by itself
    } else return null;
  }
  return text;
}

function readLetters(bytes: number[]): string {
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(new Uint8Array(bytes));
  } catch {
    // Bytes that are not valid UTF-8 are taken as Chinese text in GB18030.
    return new TextDecoder("gb18030").decode(new Uint8Array(bytes));
  }
}

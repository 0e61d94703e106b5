/** One size fits every use here: 33 modules a side, up to 78 bytes, the lowest error correction. */
const SIZE = 33;
const DATA_BYTES = 80;
const CHECK_BYTES = 20;
/** Says "lowest correction, mask 0" in the code's own protected form. */
const FORMAT = 0b111011111000100;

const multiply = (a: number, b: number) => {
  let product = 0;
  for (let bit = 7; bit >= 0; bit--) {
    product = (product << 1) ^ ((product >>> 7) * 0x11d);
    product ^= ((b >>> bit) & 1) * a;
  }
  return product;
};

/** Reed-Solomon check bytes. */
function checkBytes(data: number[]): number[] {
  const divisor = Array<number>(CHECK_BYTES).fill(0);
  divisor[CHECK_BYTES - 1] = 1;
  let root = 1;
  for (let i = 0; i < CHECK_BYTES; i++) {
    for (let j = 0; j < CHECK_BYTES; j++) divisor[j] = multiply(divisor[j]!, root) ^ (divisor[j + 1] ?? 0);
    root = multiply(root, 2);
  }
  const rest = Array<number>(CHECK_BYTES).fill(0);
  for (const byte of data) {
    const factor = byte ^ rest.shift()!;
    rest.push(0);
    for (const [i, term] of divisor.entries()) rest[i]! ^= multiply(term, factor);
  }
  return rest;
}

function codewords(text: string): number[] {
  const bytes = [...new TextEncoder().encode(text)];
  if (bytes.length > DATA_BYTES - 2) throw new Error("Text too long for the code");
  // Mode 0100, the length, the bytes and a closing 0000: all shifted by half a byte.
  const halves = [4, bytes.length >> 4, bytes.length & 15, ...bytes.flatMap((byte) => [byte >> 4, byte & 15]), 0];
  const data = Array.from({ length: halves.length / 2 }, (_, i) => (halves[2 * i]! << 4) | halves[2 * i + 1]!);
  for (let pad = 0xec; data.length < DATA_BYTES; pad ^= 0xec ^ 0x11) data.push(pad);
  return [...data, ...checkBytes(data)];
}

function modules(text: string): boolean[][] {
  const dark = Array.from({ length: SIZE }, () => Array<boolean | undefined>(SIZE).fill(undefined));
  const set = (x: number, y: number, value: boolean) => {
    if (x >= 0 && y >= 0 && x < SIZE && y < SIZE) dark[y]![x] = value;
  };
  for (let i = 0; i < SIZE; i++) {
    set(6, i, i % 2 === 0);
    set(i, 6, i % 2 === 0);
  }
  const rings = (cx: number, cy: number, reach: number, light: number[]) => {
    for (let dy = -reach; dy <= reach; dy++) {
      for (let dx = -reach; dx <= reach; dx++) {
        set(cx + dx, cy + dy, !light.includes(Math.max(Math.abs(dx), Math.abs(dy))));
      }
    }
  };
  rings(3, 3, 4, [2, 4]);
  rings(SIZE - 4, 3, 4, [2, 4]);
  rings(3, SIZE - 4, 4, [2, 4]);
  rings(SIZE - 7, SIZE - 7, 2, [1]);
  const format = (bit: number) => ((FORMAT >>> bit) & 1) === 1;
  for (let i = 0; i < 15; i++) {
    if (i < 8) {
      set(8, i < 6 ? i : i + 1, format(i));
      set(SIZE - 1 - i, 8, format(i));
    } else {
      set(i === 8 ? 7 : 14 - i, 8, format(i));
      set(8, SIZE - 15 + i, format(i));
    }
  }
  set(8, SIZE - 8, true);

  const stream = codewords(text);
  let next = 0;
  for (let right = SIZE - 1; right >= 1; right -= 2) {
    if (right === 6) right = 5;
    for (let step = 0; step < SIZE; step++) {
      const y = ((right + 1) & 2) === 0 ? SIZE - 1 - step : step;
      for (const x of [right, right - 1]) {
        if (dark[y]![x] !== undefined) continue;
        const bit = ((stream[next >>> 3] ?? 0) >>> (7 - (next & 7))) & 1;
        next++;
        set(x, y, (bit === 1) !== ((x + y) % 2 === 0));
      }
    }
  }
  return dark as boolean[][];
}

export function drawQrCode(text: string): string {
  const squares = modules(text).flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : "")));
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 -4 ${SIZE + 8} ${SIZE + 8}" width="410" height="410" shape-rendering="crispEdges"><path fill="#fff" d="M-4-4h99v99h-99z"/><path d="${squares.join("")}"/></svg>`;
}

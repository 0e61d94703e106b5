import { markMiddles, readModules } from "./qr_modules";

interface Point {
  x: number;
  y: number;
}

/** One of the three corner marks. */
interface Mark extends Point {
  /** Of a square of the code, in pixels. */
  unit: number;
  hits: number;
}

type Pixels = Pick<ImageData, "data" | "width" | "height">;
type IsDark = (x: number, y: number) => boolean;

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

/** The text of a QR code somewhere in a picture, turned and tilted as it may be; null when there is none to be read. */
export function readQrCode(picture: Pixels): string | null {
  const isDark = separate(picture);
  const marks = findMarks(isDark, picture).slice(0, 12);
  for (const corners of cornersAmong(marks).slice(0, 6)) {
    const text = readBetween(isDark, ...corners);
    if (text !== null) return text;
  }
  return null;
}

/** Dark is what is darker than its surroundings, so that shadows and reflections do not matter. */
function separate({ data, width, height }: Pixels): IsDark {
  // Each entry holds the light of everything above and left of it.
  const sums = new Float64Array((width + 1) * (height + 1));
  const light = new Uint8Array(width * height);
  for (let y = 0; y < height; y++) {
    let row = 0;
    for (let x = 0; x < width; x++) {
      const at = y * width + x;
      light[at] = (data[at * 4]! * 77 + data[at * 4 + 1]! * 150 + data[at * 4 + 2]! * 29) >> 8;
      row += light[at]!;
      sums[(y + 1) * (width + 1) + x + 1] = sums[y * (width + 1) + x + 1]! + row;
    }
  }
  const reach = Math.ceil(Math.max(width, height) / 16);
  const dark = new Uint8Array(width * height);
  for (let y = 0; y < height; y++) {
    const [top, bottom] = [Math.max(0, y - reach), Math.min(height, y + reach + 1)];
    for (let x = 0; x < width; x++) {
      const [left, right] = [Math.max(0, x - reach), Math.min(width, x + reach + 1)];
      const sumAt = (column: number, row: number) => sums[row * (width + 1) + column]!;
      const around = sumAt(right, bottom) - sumAt(left, bottom) - sumAt(right, top) + sumAt(left, top);
      dark[y * width + x] = Number(light[y * width + x]! * (right - left) * (bottom - top) < around * 0.9);
    }
  }
  return (x, y) => x >= 0 && y >= 0 && x < width && y < height && dark[Math.floor(y) * width + Math.floor(x)] === 1;
}

/** A line through the middle of a mark crosses dark, light, dark, light and dark in the measures 1, 1, 3, 1 and 1. */
function isMark(runs: number[]): boolean {
  const unit = runs.reduce((sum, run) => sum + run, 0) / 7;
  return runs.every((run, i) => Math.abs(run - (i === 2 ? 3 : 1) * unit) < (i === 2 ? 1.5 : 0.6) * unit);
}

/** The five runs along a line through a dark point, and how far from it their middle lies. */
function cross(isDark: IsDark, { x, y }: Point, { x: right, y: down }: Point): { runs: number[]; shift: number } {
  const runs = [0, 0, 0, 0, 0];
  const middle = { "-1": 0, "1": 0 };
  for (const way of [-1, 1] as const) {
    let step = way === 1 ? 1 : 0;
    for (let run = 2; run >= 0 && run <= 4; run += way) {
      const start = step;
      const longest = run === 2 ? 400 : runs[2]!;
      while (step - start <= longest && isDark(x + right * step * way, y + down * step * way) === (run % 2 === 0))
        step++;
      runs[run]! += step - start;
      if (run === 2) middle[way] = step - 1;
    }
  }
  return { runs, shift: (middle[1] - middle[-1]) / 2 };
}

const ACROSS = { x: 1, y: 0 };
const DOWN = { x: 0, y: 1 };
const SLANTED = { x: 1, y: 1 };

/** What looks like a corner mark in every direction; those met most often come first. */
function findMarks(isDark: IsDark, { width, height }: Pixels): Mark[] {
  const marks: Mark[] = [];
  const consider = (x: number, y: number) => {
    const down = cross(isDark, { x, y }, DOWN);
    if (!isMark(down.runs)) return;
    const row = y + down.shift;
    const across = cross(isDark, { x, y: row }, ACROSS);
    const found = { x: x + across.shift, y: row };
    if (!isMark(across.runs) || !isMark(cross(isDark, found, SLANTED).runs)) return;
    const unit = [...down.runs, ...across.runs].reduce((sum, run) => sum + run, 0) / 14;
    const known = marks.find((mark) => distance(mark, found) < 3 * unit);
    if (!known) return void marks.push({ ...found, unit, hits: 1 });
    const share = 1 / ++known.hits;
    known.x += (found.x - known.x) * share;
    known.y += (found.y - known.y) * share;
    known.unit += (unit - known.unit) * share;
  };
  for (let y = 0; y < height; y++) {
    const runs = [0, 0, 0, 0, 0];
    let wasDark = false;
    for (let x = 0; x <= width; x++) {
      const dark = isDark(x, y);
      if (dark !== wasDark) {
        if (wasDark && isMark(runs)) consider(x - runs[4]! - runs[3]! - Math.ceil(runs[2]! / 2), y);
        runs.shift();
        runs.push(0);
        wasDark = dark;
      }
      runs[4]!++;
    }
  }
  return marks.sort((a, b) => b.hits - a.hits);
}

type Corners = [topLeft: Mark, topRight: Mark, bottomLeft: Mark];

/** Three marks that could be the corners of one code: nearly a right angle between two sides of nearly one length. */
function cornersAmong(marks: Mark[]): Corners[] {
  const found: { corners: Corners; doubt: number }[] = [];
  for (const topLeft of marks) {
    for (const [i, a] of marks.entries()) {
      for (const b of marks.slice(i + 1)) {
        if (a === topLeft || b === topLeft) continue;
        const [sideA, sideB] = [distance(topLeft, a), distance(topLeft, b)];
        const units = [topLeft.unit, a.unit, b.unit];
        const turn = ((a.x - topLeft.x) * (b.y - topLeft.y) - (a.y - topLeft.y) * (b.x - topLeft.x)) / (sideA * sideB);
        const doubt =
          Math.abs(Math.log(sideA / sideB)) + (1 - Math.abs(turn)) + Math.log(Math.max(...units) / Math.min(...units));
        if (doubt < 1) found.push({ doubt, corners: turn > 0 ? [topLeft, a, b] : [topLeft, b, a] });
      }
    }
  }
  return found.sort((a, b) => a.doubt - b.doubt).map(({ corners }) => corners);
}

/** Reads the code between its corner marks, which stand 3.5 squares from its edges. */
function readBetween(isDark: IsDark, topLeft: Mark, topRight: Mark, bottomLeft: Mark): string | null {
  const squares = [topRight, bottomLeft].map((corner) => {
    const length = distance(topLeft, corner);
    const direction = { x: (corner.x - topLeft.x) / length, y: (corner.y - topLeft.y) / length };
    const unit = [topLeft, corner].map(
      (mark) => cross(isDark, mark, direction).runs.reduce((sum, run) => sum + run, 0) / 7,
    );
    return (2 * length) / (unit[0]! + unit[1]!) + 7;
  });
  const guess = Math.round((squares[0]! + squares[1]! - 34) / 8) * 4 + 17;
  for (const size of [guess, guess - 4, guess + 4]) {
    if (size < 21 || size > 177) continue;
    const last = size - 3.5;
    const right = { x: (topRight.x - topLeft.x) / (size - 7), y: (topRight.y - topLeft.y) / (size - 7) };
    const down = { x: (bottomLeft.x - topLeft.x) / (size - 7), y: (bottomLeft.y - topLeft.y) / (size - 7) };
    const flat = (x: number, y: number): Point => ({
      x: topLeft.x + right.x * (x - 3.5) + down.x * (y - 3.5),
      y: topLeft.y + right.y * (x - 3.5) + down.y * (y - 3.5),
    });
    const known = [point(3.5, 3.5), point(last, 3.5), point(3.5, last)];
    const small = findSmallMark(isDark, size, flat);
    const views = [
      small && mapping([...known, point(size - 6.5, size - 6.5)], [topLeft, topRight, bottomLeft, small]),
      flat,
    ];
    for (const view of views) {
      if (!view) continue;
      const text = readModules(size, (x, y) => {
        const seen = view(x + 0.5, y + 0.5);
        return isDark(seen.x, seen.y);
      });
      if (text !== null) return text;
    }
  }
  return null;
}

const point = (x: number, y: number): Point => ({ x, y });

/** The small mark near the fourth corner tells how the code is tilted. */
function findSmallMark(isDark: IsDark, size: number, flat: (x: number, y: number) => Point): Point | null {
  if (markMiddles(size).length === 0) return null;
  const reach = 3 + size / 12;
  let best = { fits: 21, places: [] as Point[] };
  for (let offX = -reach; offX <= reach; offX += 0.5) {
    for (let offY = -reach; offY <= reach; offY += 0.5) {
      const middle = point(size - 6.5 + offX, size - 6.5 + offY);
      let fits = 0;
      for (let x = -2; x <= 2; x++) {
        for (let y = -2; y <= 2; y++) {
          const seen = flat(middle.x + x, middle.y + y);
          fits += Number(isDark(seen.x, seen.y) === (Math.max(Math.abs(x), Math.abs(y)) !== 1));
        }
      }
      if (fits > best.fits) best = { fits, places: [] };
      if (fits === best.fits) best.places.push(flat(middle.x, middle.y));
    }
  }
  const { places } = best;
  if (places.length === 0) return null;
  const mean = (axis: "x" | "y") => places.reduce((sum, place) => sum + place[axis], 0) / places.length;
  return point(mean("x"), mean("y"));
}

/** The view of a flat square from anywhere, by where four of its points are seen. */
function mapping(from: Point[], to: Point[]): (x: number, y: number) => Point {
  const rows = from.flatMap(({ x, y }, i) => {
    const seen = to[i]!;
    return [
      [x, y, 1, 0, 0, 0, -x * seen.x, -y * seen.x, seen.x],
      [0, 0, 0, x, y, 1, -x * seen.y, -y * seen.y, seen.y],
    ];
  });
  const [a, b, c, d, e, f, g, h] = solve(rows) as [number, number, number, number, number, number, number, number];
  return (x, y) => {
    const depth = g * x + h * y + 1;
    return point((a * x + b * y + c) / depth, (d * x + e * y + f) / depth);
  };
}

/** As many equations as unknowns, each row closing with its sum. */
function solve(rows: number[][]): number[] {
  for (let i = 0; i < rows.length; i++) {
    const pivot = rows.slice(i).reduce((best, row) => (Math.abs(row[i]!) > Math.abs(best[i]!) ? row : best));
    rows[rows.indexOf(pivot)] = rows[i]!;
    rows[i] = pivot.map((value) => value / pivot[i]!);
    for (const [j, row] of rows.entries()) {
      if (j !== i) rows[j] = row.map((value, column) => value - row[i]! * rows[i]![column]!);
    }
  }
  return rows.map((row) => row.at(-1)!);
}

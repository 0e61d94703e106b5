/**
 * A town without end: blocks, streets, parks and rivers for every place on earth, the same at every look. It is what the
 * sample town's map shows when no tiles are set. Lengths are pixels at zoom 17, about a metre each.
 */
const BLOCK = 150;
const RIVER = { width: 90, apart: 7000 };
/** Every fourth street is wider than those between, and so on. */
const widths = [8, 13, 17, 20] as const;

const colors = {
  ground: "#F4F2EE",
  building: "#EAE7E1",
  park: "#DCEBD2",
  water: "#C4DFF0",
  edge: "#E2DED6",
  street: "#FFFFFF",
  mainStreet: "#FFF0CB",
};

type Point = readonly [x: number, y: number];

/** Between 0 and 1, always the same for the same numbers. */
function chance(a: number, b: number, kind: number): number {
  let hash = Math.imul(a, 0x27d4eb2d) ^ Math.imul(b, 0x165667b1) ^ Math.imul(kind, 0x9e3779b1);
  hash = Math.imul(hash ^ (hash >>> 15), 0x85ebca6b);
  hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35);
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32;
}

/** Streets are planned on a grid and bent by long waves. */
const waves = [
  { height: 140, length: 900, phase: 0.4 },
  { height: 1100, length: 8000, phase: 2.1 },
];
const bend = (along: number, across: number) =>
  waves.reduce(
    (sum, { height, length, phase }) =>
      sum + height * (Math.sin(across / length + phase) + 0.5 * Math.sin(along / (1.6 * length) + 2 * phase)),
    0,
  );
const place = (u: number, v: number): Point => [u + bend(u, v), v + bend(v, u)];

/** The point of the plan that lies at a place of the map. */
function planOf(x: number, y: number): Point {
  let [u, v] = [x, y];
  for (let turn = 0; turn < 10; turn++) [u, v] = [x - bend(u, v), y - bend(v, u)];
  return [u, v];
}

const lineAt = (index: number, kind: number) => (index + 0.5 * (chance(index, 0, kind) - 0.5)) * BLOCK;
const corner = (column: number, row: number): Point => [lineAt(column, 1), lineAt(row, 2)];

const riverAt = (u: number) => -1400 + 500 * Math.sin(u / 2100) + 130 * Math.sin(u / 520 + 1);
/** How far below the middle of the nearest river a point lies; negative above it. */
function belowRiver([u, v]: Point): number {
  const offset = v - riverAt(u);
  return offset - Math.round(offset / RIVER.apart) * RIVER.apart;
}
function isWet(points: Point[]): boolean {
  const sides = points.map(belowRiver);
  return Math.min(...sides.map(Math.abs)) < RIVER.width || Math.min(...sides) * Math.max(...sides) < 0;
}

const rankOf = (index: number): number => {
  let rank = 0;
  for (let rest = index; rank < widths.length - 1 && rest % 4 === 0; rest /= 4) rank++;
  return rank;
};

const isWoods = (column: number, row: number) => chance(Math.floor(column / 4), Math.floor(row / 4), 3) < 0.05;
const isPark = (column: number, row: number) => chance(column, row, 4) < 0.07;

/** Between a street's middle and the houses. */
const PAVEMENT = 16;

/** The number of the last line that lies before a place of the plan. */
function lineBefore(at: number, kind: number): number {
  const near = Math.floor(at / BLOCK);
  return at < lineAt(near, kind) ? near - 1 : at < lineAt(near + 1, kind) ? near : near + 1;
}

/** The places of a block that are nearest to one of the plan and at a street; none in parks, woods and rivers. */
function spotsIn(column: number, row: number, [u, v]: Point): Point[] {
  const [[left, top], [right, bottom]] = [corner(column, row), corner(column + 1, row + 1)];
  const corners: Point[] = [[left, top], corner(column + 1, row), [right, bottom], corner(column, row + 1)];
  if (isWoods(column, row) || isPark(column, row) || isWet(corners)) return [];
  const within = (at: number, from: number, to: number) => Math.min(Math.max(at, from + PAVEMENT), to - PAVEMENT);
  const spots: Point[] = [];
  if (rankOf(row) > 0 || chance(column, row, 5) > 0.2) spots.push([within(u, left, right), top + PAVEMENT]);
  if (rankOf(column) > 0 || chance(column, row, 6) > 0.2) spots.push([left + PAVEMENT, within(v, top, bottom)]);
  return spots;
}

/** Where a house may stand, as near as can be to a place of the map: in its block, or in one of those around. */
export function besideStreet(x: number, y: number): Point {
  const [u, v] = planOf(x, y);
  const [column, row] = [lineBefore(u, 1), lineBefore(v, 2)];
  const way = (spot: Point) => Math.hypot(spot[0] - u, spot[1] - v);
  for (const reach of [0, 1, 2, 3]) {
    const steps = Array.from({ length: 2 * reach + 1 }, (_, nth) => nth - reach);
    const blocks = steps.flatMap((right) => steps.map((down) => [right, down] as const));
    const [nearest] = blocks
      .filter(([right, down]) => Math.max(Math.abs(right), Math.abs(down)) === reach)
      .flatMap(([right, down]) => spotsIn(column + right, row + down, [u, v]))
      .sort((a, b) => way(a) - way(b));
    if (nearest) return place(...nearest);
  }
  return [x, y];
}

export interface Tile {
  x: number;
  y: number;
  z: number;
}

/** Draws one square tile, numbered as map tiles are. */
export function drawStreets(context: OffscreenCanvasRenderingContext2D, tile: Tile, size: number) {
  const scale = 2 ** (tile.z - 17);
  const [left, top] = [(tile.x * 256) / scale, (tile.y * 256) / scale];
  const reach = (0.75 * size) / scale + BLOCK;
  const [u, v] = planOf(left + size / 2 / scale, top + size / 2 / scale);
  const shown = (rank: number) => BLOCK * 4 ** rank * scale;
  const lowest = widths.findIndex((_, rank) => shown(rank) >= 34);
  const step = 4 ** (lowest < 0 ? widths.length - 1 : lowest);
  const indexes = (middle: number, by: number) => {
    const first = Math.floor((middle - reach) / BLOCK / by) * by;
    return Array.from({ length: Math.ceil((2 * reach) / BLOCK / by) + 2 }, (_, at) => first + at * by);
  };

  const { fill, stroke } = penOf(context, (x, y) => [(x - left) * scale, (y - top) * scale]);
  context.lineJoin = "round";
  context.lineCap = "round";
  context.fillStyle = colors.ground;
  context.fillRect(0, 0, size, size);

  const sideStreets: Point[][] = [];
  if (shown(0) >= 9) {
    const parks: Point[][] = [];
    const buildings: Point[][] = [];
    for (const column of indexes(u, 1)) {
      for (const row of indexes(v, 1)) {
        const block = [
          corner(column, row),
          corner(column + 1, row),
          corner(column + 1, row + 1),
          corner(column, row + 1),
        ];
        if (isWoods(column, row)) {
          parks.push(block);
          continue;
        }
        if (isWet(block)) continue;
        if (isPark(column, row)) parks.push(block);
        else if (shown(0) >= 70) buildings.push(...buildingsOn(block as [Point, Point, Point, Point], column, row));
        // Here and there a street is left out, and two blocks are one.
        if (step === 1 && chance(column, row, 5) > 0.2) sideStreets.push([block[0]!, block[1]!]);
        if (step === 1 && chance(column, row, 6) > 0.2) sideStreets.push([block[0]!, block[3]!]);
      }
    }
    fill(colors.park, parks);
    fill(colors.building, buildings);
  }

  const rivers = riversAcross(u, v, reach, scale);
  stroke(colors.park, (RIVER.width + 60) * scale, rivers);
  stroke(colors.water, Math.max(1.5, RIVER.width * scale), rivers);

  const columns = indexes(u, step);
  const rows = indexes(v, step);
  const mainStreets = widths.map((_, rank) => [
    ...columns.filter((column) => rankOf(column) === rank).map((column) => rows.map((row) => corner(column, row))),
    ...rows.filter((row) => rankOf(row) === rank).map((row) => columns.map((column) => corner(column, row))),
  ]);
  const widthOf = (rank: number) => widths[rank]! * 2 ** ((tile.z - 17) / 2);
  for (const rank of [1, 2, 3]) stroke(colors.edge, widthOf(rank) + 2, mainStreets[rank]!);
  stroke(colors.street, widthOf(0), sideStreets);
  for (const rank of [1, 2, 3])
    stroke(rank === 1 ? colors.street : colors.mainStreet, widthOf(rank), mainStreets[rank]!);
}

/** Draws what is planned where it lies on the tile. */
function penOf(context: OffscreenCanvasRenderingContext2D, onTile: (x: number, y: number) => Point) {
  const trace = (lines: Point[][]) => {
    context.beginPath();
    for (const [first, ...rest] of lines) {
      if (first) context.moveTo(...onTile(...place(...first)));
      for (const point of rest) context.lineTo(...onTile(...place(...point)));
    }
  };
  return {
    fill(color: string, shapes: Point[][]) {
      trace(shapes);
      context.fillStyle = color;
      context.fill();
    },
    stroke(color: string, width: number, lines: Point[][]) {
      trace(lines);
      context.strokeStyle = color;
      context.lineWidth = width;
      context.stroke();
    },
  };
}

function riversAcross(u: number, v: number, reach: number, scale: number): Point[][] {
  const apart = RIVER.apart * (scale < 1 / 64 ? 4 : 1);
  const first = Math.floor((v - reach - riverAt(u)) / apart);
  const last = Math.ceil((v + reach - riverAt(u)) / apart);
  const stretch = Math.max(40, 8 / scale);
  const start = Math.floor((u - reach) / stretch);
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, nth) =>
    Array.from({ length: Math.ceil((2 * reach) / stretch) + 2 }, (_, at): Point => {
      const along = (start + at) * stretch;
      return [along, (first + nth) * apart + riverAt(along)];
    }),
  );
}

/** Two rows of houses, set back from the streets. */
function buildingsOn([from, , to]: [Point, Point, Point, Point], column: number, row: number): Point[][] {
  const count = 2 + Math.floor(3 * chance(column, row, 7));
  const at = (s: number, t: number): Point => [from[0] + s * (to[0] - from[0]), from[1] + t * (to[1] - from[1])];
  return Array.from({ length: 2 * count }, (_, nth) => nth)
    .filter((nth) => chance(column * 16 + nth, row, 8) > 0.25)
    .map((nth) => {
      const left = 0.12 + (0.78 * Math.floor(nth / 2)) / count;
      const right = left + 0.78 / count - 0.05;
      const depth = 0.18 + 0.14 * chance(column, row * 16 + nth, 9);
      const [top, bottom] = nth % 2 === 0 ? [0.13, 0.13 + depth] : [0.87 - depth, 0.87];
      return [at(left, top), at(right, top), at(right, bottom), at(left, bottom)];
    });
}

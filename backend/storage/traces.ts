import { Readable } from "node:stream";
import { setImmediate } from "node:timers/promises";
import type { Source } from "./photos.ts";
import { MOST_PARTS, opened, piecesOf, type Read } from "./recordings.ts";

/*
 * What phones and cameras write into a video or a sound besides what is seen and heard: where it was filmed, and with which phone. Each maker
 * has places of its own for that. So of an MP4's tables what players need stays, and the rest is filled with zeros: nothing moves, and
 * whatever tells where something lies stays true.
 */

/** What players need of an MP4, and of those of its parts that have parts. */
const NEEDED: Record<string, string[]> = {
  file: ["ftyp", "styp", "moov", "moof", "mdat", "sidx", "ssix", "mfra"],
  moov: ["mvhd", "iods", "trak", "mvex"],
  trak: ["tkhd", "tapt", "edts", "mdia"],
  mdia: ["mdhd", "elng", "hdlr", "minf"],
  minf: ["vmhd", "smhd", "hdlr", "dinf", "stbl"],
  stbl: "stsd stts ctts cslg stsc stsz stz2 stco co64 stss stps stsh sdtp sbgp sgpd subs padb saiz saio".split(" "),
};

let lastRest = 0;
/** Lets others run now and then: a file may claim millions of parts. */
async function rest(): Promise<void> {
  if (performance.now() - lastRest < 10) return;
  await setImmediate();
  lastRest = performance.now();
}

interface Part {
  kind: string;
  from: number;
  /** Where its content begins. */
  inner: number;
  /** Where the next one begins. */
  to: number;
}

/** One that claims more than there is lasts until the `end`. */
function partAt(head: Buffer, from: number, end: number, at = 0): Part {
  const short = head.readUInt32BE(at);
  const isLong = short === 1 && at + 16 <= head.length;
  const inner = from + (isLong ? 16 : 8);
  const to = from + (isLong ? Number(head.readBigUInt64BE(at + 8)) : short);
  return { kind: head.toString("latin1", at + 4, at + 8), from, inner, to: to < inner || to > end ? end : to };
}

function* partsOf(tables: Buffer, { inner, to }: Part): Generator<Part> {
  for (let at = inner; at + 8 <= to; ) {
    const part = partAt(tables, at, to, at);
    yield part;
    at = part.to;
  }
}

/** One that lies so deep in another. */
function partIn(tables: Buffer, whole: Part, ...[kind, ...deeper]: string[]): Part | undefined {
  for (const part of partsOf(tables, whole))
    if (part.kind === kind) return deeper.length > 0 ? partIn(tables, part, ...deeper) : part;
}

/** From one byte to before another. */
type Stretch = Pick<Part, "from" | "to">;

/** Other bytes for a place in the file. */
interface Patch {
  at: number;
  bytes: Buffer;
}

/** What becomes of a file, in order: the patches lie on top of what is `blank`. */
interface Changes {
  patches: Patch[];
  blank: Stretch[];
}

/** What players know it by. */
const freeSpace = (length: number) => {
  const head = Buffer.from("\0\0\0\0free");
  head.writeUInt32BE(length);
  return head;
};

/** Where the samples of a track lie, as far as its tables tell that in bytes. */
async function* chunksOf(tables: Buffer, track: Part): AsyncGenerator<Stretch> {
  const stbl = partIn(tables, track, "mdia", "minf", "stbl");
  const table = (kind: string) => {
    const part = stbl && partIn(tables, stbl, kind);
    return part && tables.subarray(part.inner, part.to);
  };
  const [sizes, runs, short, long] = [table("stsz"), table("stsc"), table("stco"), table("co64")];
  const offsets = short ?? long;
  if (!sizes || sizes.length < 12 || !runs || !offsets) return;
  const each = sizes.readUInt32BE(4);
  const width = short ? 4 : 8;
  let left = each > 0 ? sizes.readUInt32BE(8) : (sizes.length - 12) >> 2;
  let [size, run, inChunk] = [12, 8, 0];
  for (let at = 8, nth = 1; at + width <= offsets.length && left > 0; at += width, nth++) {
    for (; run + 12 <= runs.length && runs.readUInt32BE(run) <= nth; run += 12) inChunk = runs.readUInt32BE(run + 4);
    const count = Math.min(inChunk, left);
    const from = short ? offsets.readUInt32BE(at) : Number(offsets.readBigUInt64BE(at));
    let to = from + each * count;
    if (each === 0) for (const end = size + 4 * count; size < end; size += 4) to += sizes.readUInt32BE(size);
    yield { from, to };
    left -= count;
    await rest();
  }
}

async function changesOfMp4(read: Read, size: number): Promise<Changes> {
  const patches: Patch[] = [];
  const blank: Stretch[] = [];
  /** Whether a track is seen or heard; of any other the data goes, too. */
  const isShown = async (tables: Buffer, track: Part) => {
    const handler = partIn(tables, track, "mdia", "hdlr");
    const kind = handler && tables.toString("latin1", handler.inner + 8, handler.inner + 12);
    if (kind === "vide" || kind === "soun") return true;
    for await (const chunk of chunksOf(tables, track)) blank.push(chunk);
    return false;
  };
  const clean = async (tables: Buffer, whole: Part) => {
    for (const part of partsOf(tables, whole)) {
      const { kind, from, to } = part;
      if (!NEEDED[whole.kind]!.includes(kind) || (kind === "trak" && !(await isShown(tables, part))))
        tables.fill(0, from, to).set(freeSpace(to - from), from);
      else if (NEEDED[kind]) await clean(tables, part);
      await rest();
    }
  };
  for (let at = 0; at + 8 <= size; ) {
    const { kind, from, inner, to } = partAt(await read(at, 16), at, size);
    if (!NEEDED.file!.includes(kind)) {
      blank.push({ from, to });
      patches.push({ at, bytes: freeSpace(to - from) });
    }
    if (kind === "moov") {
      const bytes = await read(from, to - from);
      await clean(bytes, { kind, from: 0, inner: inner - from, to: bytes.length });
      patches.push({ at, bytes });
    }
    at = to;
  }
  return { patches, blank: blank.sort((one, other) => one.from - other.from) };
}

const SEGMENT = Buffer.from([0x18, 0x53, 0x80, 0x67]);
const TAGS = Buffer.from([0x12, 0x54, 0xc3, 0x67]);

/** How many bytes a number takes, as its first bits tell. */
const widthAt = (head: Buffer, at: number) => Math.clz32(head[at]! | 1) - 23;

/** Of a WebM the tags go. */
async function changesOfWebm(read: Read, size: number): Promise<Changes> {
  const patches: Patch[] = [];
  const blank: Stretch[] = [];
  for (let at = 0, parts = 0; at + 12 <= size && parts < MOST_PARTS; parts++) {
    const head = await read(at, 12);
    const kind = head.subarray(0, widthAt(head, 0));
    if (kind.length > 4) break; // nothing that players know
    const width = widthAt(head, kind.length);
    const inner = at + kind.length + width;
    const length = Number(BigInt.asUintN(7 * width, head.readBigUInt64BE(kind.length) >> BigInt(64 - 8 * width)));
    const isWhole = kind.equals(SEGMENT);
    if (length === 2 ** (7 * width) - 1 && !isWhole) break; // live, so that no tags follow
    const to = inner + length;
    if (kind.equals(TAGS) && to - at > 9) {
      const bytes = Buffer.from([0xec, 1, 0, 0, 0, 0, 0, 0, 0]); // free space
      bytes.writeUIntBE(Math.min(to, size) - at - 9, 3, 6);
      patches.push({ at, bytes });
      blank.push({ from: at, to });
    }
    at = isWhole ? inner : to;
  }
  return { patches, blank };
}

async function* changed(source: Source, { patches, blank }: Changes) {
  let [start, patch, gap] = [0, 0, 0];
  for await (const original of piecesOf(source)) {
    const piece = new Uint8Array(original);
    const end = start + piece.length;
    for (; gap < blank.length && blank[gap]!.from < end; gap++) {
      const { from, to } = blank[gap]!;
      piece.fill(0, Math.max(from - start, 0), Math.max(to - start, 0));
      if (to > end) break; // it goes on in the next piece
    }
    for (; patch < patches.length && patches[patch]!.at < end; patch++) {
      const { at, bytes } = patches[patch]!;
      piece.set(bytes.subarray(Math.max(start - at, 0), end - at), Math.max(at - start, 0));
      if (at + bytes.length > end) break;
    }
    yield piece;
    start = end;
  }
}

/** The same file without what phones write into it; null if there is no place for that in it. */
export async function withoutTraces(source: Source, size: number): Promise<ReadableStream | null> {
  const { read, close } = await opened(source);
  let changes: Changes | null = null;
  try {
    const head = (await read(0, 8)).toString("latin1");
    if (/^.{4}(ftyp|moov|mdat|wide|free|skip|uuid|pnot)/s.test(head)) changes = await changesOfMp4(read, size);
    else if (head.startsWith("\x1aE\xdf\xa3")) changes = await changesOfWebm(read, size);
  } finally {
    await close();
  }
  if (!changes || changes.patches.length === 0) return null;
  return Readable.toWeb(Readable.from(changed(source, changes))) as ReadableStream;
}

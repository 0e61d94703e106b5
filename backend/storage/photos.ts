import { readFile } from "node:fs/promises";
import sharp from "sharp";
import { isTooLarge, LARGEST } from "../../src/shared/picture_size.ts";
import { own } from "../kit.ts";
import { FairQueue } from "../store/fair_queue.ts";

/** A file's path, or its bytes. */
export type Source = string | Uint8Array<ArrayBuffer>;

export interface PictureSize {
  width: number;
  height: number;
}

// Allows only formats that every phone shows, and no SVG, which could load other files.
sharp.block({ operation: ["VipsForeignLoad"] });
sharp.unblock({ operation: ["Jpeg", "Png", "Nsgif", "Webp"].map((kind) => `VipsForeignLoad${kind}`) });
sharp.cache(false); // no picture is read twice
sharp.concurrency(1);

/** A few bytes may decode to gigabytes. */
const MOST_PIXELS = LARGEST.side * LARGEST.length;
/** Of all frames of an animation, which takes longer to be drawn: of a longer one the first frame is shown. */
const MOST_MOVING = MOST_PIXELS / 2;
/** Cameras and programs make ten at most. A decoder goes through the whole picture for each, and can't be stopped meanwhile. */
const MOST_SCANS = 30;
/** In seconds. */
const LONGEST = 10;

/** How many times a JPEG goes over its picture. */
function scansOf(jpeg: Buffer): number {
  let count = 0;
  for (let at = jpeg.indexOf(0xff, 2); at >= 0 && at + 3 < jpeg.length; at = jpeg.indexOf(0xff, at)) {
    const marker = jpeg[at + 1]!;
    if (marker === 0xd9) break;
    if (marker === 0xda) count++;
    // Between the bytes of a scan stand 0 and the marks of a restart; all others begin a part that tells its length.
    const isInScan = marker === 0 || (marker >= 0xd0 && marker <= 0xd7);
    at += marker === 0xff ? 1 : isInScan ? 2 : 2 + jpeg.readUInt16BE(at + 2);
  }
  return count;
}

interface Picture {
  bytes: Uint8Array<ArrayBuffer>;
  size: PictureSize;
}

/** What decodes only in part is refused, unless it was kept before pictures were drawn anew: then there is a part to be seen. */
type FailOn = "truncated" | "none";

async function drawAnew(file: Buffer, failOn: FailOn): Promise<Picture | null> {
  const { format, width, height, pages = 1, hasAlpha } = await sharp(file, { failOn }).metadata();
  if (isTooLarge({ width, height }) || (format === "jpeg" && scansOf(file) > MOST_SCANS)) return null;
  const moves = pages > 1 && pages * width * height <= MOST_MOVING;
  const options = { failOn, limitInputPixels: MOST_PIXELS, animated: moves, autoOrient: !moves };
  const picture = sharp(file, options).timeout({ seconds: LONGEST });
  const isPhoto = format === "jpeg" || (format === "webp" && !hasAlpha);
  // As a GIF an animation would take ten times as long. Photos have the quality that the app gives them.
  const drawn = moves ? picture.webp({ effort: 0 }) : isPhoto ? picture.jpeg({ quality: 92 }) : picture.png();
  const { data, info } = await drawn.toBuffer({ resolveWithObject: true });
  return { bytes: new Uint8Array(data), size: { width: info.width, height: info.pageHeight ?? info.height } };
}

/**
 * How long the shorter side of a copy is, by the width that the app asks for. Portraits and logos ask for 100 wherever they stand,
 * and the largest take 300 dots of a phone's screen.
 */
const SIDES: Record<string, number> = { 100: 200, 210: 210, 320: 320 };

/** Pictures drawn at the same time, and requests that may wait for a small copy. */
const AT_ONCE = 2;
const MOST_WAITING = 200;
/** Of some 10 kB each. */
const MOST_KEPT = 1_000;

/** Draws what people have uploaded: anew, and small for lists, with a cache of the latest small ones. */
export class Pictures {
  private readonly copies = new Map<string, Promise<Uint8Array<ArrayBuffer> | null>>();
  private readonly queue = new FairQueue();
  private waiting = 0;
  /** Whose pictures are being drawn: one of each, so that whoever sends what takes long delays only their own. */
  private readonly busy = new Set<number | string>();

  /**
   * What is kept and shown in place of an upload: decoded and encoded anew, so that whatever a file might do to a phone has been tried
   * here, within limits. Null if it is no picture, or none of a sane size.
   */
  anew(source: Source, owner: number, failOn: FailOn = "truncated"): Promise<Picture | null> {
    return this.inTurn(owner, async () => {
      const file = typeof source === "string" ? await readFile(source) : Buffer.from(source);
      return drawAnew(file, failOn).catch(() => null);
    });
  }

  /** A thumbnail, or null to serve the original: no smaller size was asked for, or the queue is full. */
  async small(key: string, source: Source, wish = "", owner = 0): Promise<Uint8Array<ArrayBuffer> | null> {
    const side = own(SIDES, /^image\/resize,w_(\d+)/.exec(wish)?.[1] ?? "");
    if (!side) return null;
    const name = `${side}/${key}`;
    const known = this.copies.get(name);
    if (!known && this.waiting >= MOST_WAITING) return null;
    const copy = known ?? this.makeSmall(source, side, owner);
    this.copies.delete(name);
    this.copies.set(name, copy); // behind those that nobody asks for
    for (const [oldest] of this.copies) {
      if (this.copies.size <= MOST_KEPT) break;
      this.copies.delete(oldest);
    }
    return copy;
  }

  private async makeSmall(source: Source, side: number, owner: number): Promise<Uint8Array<ArrayBuffer> | null> {
    this.waiting++;
    const copy = sharp(source, { limitInputPixels: MOST_PIXELS })
      .resize({ width: side, height: side, fit: "outside", withoutEnlargement: true })
      .webp({ quality: 50, effort: 2 });
    const bytes = await this.inTurn(owner, () => copy.toBuffer().catch(() => null));
    this.waiting--;
    return bytes && new Uint8Array(bytes);
  }

  private async inTurn<T>(owner: number, draw: () => Promise<T>): Promise<T> {
    const isNext = this.queue.join(owner);
    this.beginNext();
    await isNext;
    try {
      return await draw();
    } finally {
      this.busy.delete(owner);
      this.beginNext();
    }
  }

  private beginNext(): void {
    const next = this.busy.size < AT_ONCE ? this.queue.next(this.busy) : undefined;
    if (!next) return;
    this.busy.add(next.who);
    next.begin();
  }
}

import { createReadStream } from "node:fs";
import sharp from "sharp";
import { isTooLarge, LARGEST } from "../../src/shared/picture_size.ts";
import { own } from "../kit.ts";
import { FairQueue } from "../store/fair_queue.ts";

/** A file's path, or its bytes. */
export type Source = string | Uint8Array<ArrayBuffer>;

// Allows only formats that every phone shows, and no SVG, which could load other files.
sharp.block({ operation: ["VipsForeignLoad"] });
sharp.unblock({ operation: ["Jpeg", "Png", "Nsgif", "Webp"].map((kind) => `VipsForeignLoad${kind}`) });
sharp.cache(false); // no picture is read twice
sharp.concurrency(1);

const read = (source: Source) => sharp(source, { limitInputPixels: LARGEST.side * LARGEST.length });

/** Whether it is a picture of a sane size: a few bytes may decode to gigabytes. */
export async function isPicture(source: Source): Promise<boolean> {
  const found = await read(source)
    .metadata()
    .catch(() => null);
  if (!found || isTooLarge(found)) return false;
  return found.format !== "gif" || !isTooLarge(await screenOf(source));
}

/** Browsers make room for all of a GIF's screen, however small the pictures in it are. */
async function screenOf(gif: Source): Promise<{ width: number; height: number }> {
  const [head] = typeof gif === "string" ? await createReadStream(gif, { end: 9 }).toArray() : [gif];
  const bytes = Buffer.from(head);
  return { width: bytes.readUInt16LE(6), height: bytes.readUInt16LE(8) };
}

/**
 * How long the shorter side of a copy is, by the width that the app asks for. Portraits and logos ask for 100 wherever they stand,
 * and the largest take 300 dots of a phone's screen.
 */
const SIDES: Record<string, number> = { 100: 200, 210: 210, 320: 320 };

/** Copies made at the same time, and requests that may wait for them. */
const AT_ONCE = 2;
const MOST_WAITING = 200;
/** Of some 10 kB each. */
const MOST_KEPT = 1_000;

/** Thumbnails for lists, with a cache of the latest ones. */
export class SmallCopies {
  private readonly made = new Map<string, Promise<Uint8Array<ArrayBuffer> | null>>();
  private readonly queue = new FairQueue();
  private waiting = 0;
  private begun = 0;

  /** A thumbnail, or null to serve the original: no smaller size was asked for, or the queue is full. */
  async of(key: string, source: Source, wish = "", owner = 0): Promise<Uint8Array<ArrayBuffer> | null> {
    const side = own(SIDES, /^image\/resize,w_(\d+)/.exec(wish)?.[1] ?? "");
    if (!side) return null;
    const name = `${side}/${key}`;
    const known = this.made.get(name);
    if (!known && this.waiting >= MOST_WAITING) return null;
    const copy = known ?? this.make(source, side, owner);
    this.made.delete(name);
    this.made.set(name, copy); // behind those that nobody asks for
    for (const [oldest] of this.made) {
      if (this.made.size <= MOST_KEPT) break;
      this.made.delete(oldest);
    }
    return copy;
  }

  /** Whoever has uploaded hundreds of large pictures delays only their own. */
  private async make(source: Source, side: number, owner: number): Promise<Uint8Array<ArrayBuffer> | null> {
    const isNext = this.queue.join(owner);
    this.waiting++;
    this.beginNext();
    await isNext;
    try {
      const copy = read(source).resize({ width: side, height: side, fit: "outside", withoutEnlargement: true });
      return new Uint8Array(await copy.webp({ quality: 50, effort: 2 }).toBuffer());
    } catch {
      return null;
    } finally {
      this.waiting--;
      this.begun--;
      this.beginNext();
    }
  }

  private beginNext(): void {
    const next = this.begun < AT_ONCE ? this.queue.next() : undefined;
    if (!next) return;
    this.begun++;
    next.begin();
  }
}

import { type ChildProcess, fork } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { isTooLarge, LARGEST } from "../../src/shared/picture_size.ts";
import { FILE_KINDS, MEGABYTE } from "../../src/shared/uploads.ts";
import { own } from "../kit.ts";
import { Turns } from "../store/fair_queue.ts";

/** A file's path, or its bytes. */
export type Source = string | Uint8Array<ArrayBuffer>;

export interface PictureSize {
  width: number;
  height: number;
}

interface Picture {
  bytes: Uint8Array<ArrayBuffer>;
  size: PictureSize;
}

/** What decodes only in part is refused, unless it was kept before pictures were drawn anew: then there is a part to be seen. */
type FailOn = "truncated" | "none";

/** Its processes that wait for a picture: a new one takes a fifth of a second to start. */
const idle = new Set<ChildProcess>();

function startDrawing(): ChildProcess {
  // The build puts it beside the server.
  const program = fork(join(import.meta.dirname, "drawing.mjs"), {
    execArgv: [],
    env: { ...process.env, MALLOC_ARENA_MAX: "1" }, // or Linux keeps twice the memory for it
    serialization: "advanced",
  });
  program.once("exit", () => idle.delete(program));
  program.on("error", () => {}); // whoever waits for it hears of that
  program.unref();
  program.channel?.unref();
  return program;
}

/** By `drawing.mjs`: small where there is a `side`. Null if it is no picture, or one that takes more time or memory than any honest one. */
async function draw(wish: { source: Source; failOn?: FailOn; side?: number }): Promise<Picture | null> {
  const [program = startDrawing()] = idle;
  idle.delete(program);
  const over = new AbortController();
  const heard = (event: string) => once(program, event, { signal: over.signal });
  const limits = { limitInputPixels: LARGEST.side * LARGEST.length, mostBytes: FILE_KINDS.image.most * MEGABYTE };
  program.send({ ...wish, ...limits });
  const [picture] = await Promise.race([heard("message"), heard("exit").then(() => [])]);
  over.abort();
  if (picture === undefined) return null; // it had to be ended
  idle.add(program);
  return picture && { ...picture, bytes: new Uint8Array(picture.bytes) };
}

/**
 * How long the shorter side of a copy is, by the width that the app asks for. Portraits and logos ask for 100 wherever they stand,
 * and the largest take 300 dots of a phone's screen.
 */
const SIDES: Record<string, number> = { 100: 200, 210: 210, 320: 320 };

/** Requests that may wait for a small copy. */
const MOST_WAITING = 200;
/** Of some 10 kB each; what is long and narrow has more, and is drawn again for whoever asks. */
const MOST_KEPT = 1_000;
const LARGEST_KEPT = 100_000;

/** Draws what people have uploaded: anew, and small for lists, with a cache of the latest small ones. */
export class Pictures {
  private readonly copies = new Map<string, Promise<Uint8Array<ArrayBuffer> | null>>();
  private readonly turns = new Turns();
  private waiting = 0;

  /**
   * What is kept and shown in place of an upload: decoded and encoded anew, so that whatever a file might do to a phone has been tried
   * here, within limits. Null if it is no picture, or none of a sane size.
   */
  async anew(source: Source, owner: number, failOn: FailOn = "truncated"): Promise<Picture | null> {
    const picture = await this.turns.of(owner, () => draw({ source, failOn }));
    return picture && !isTooLarge(picture.size) ? picture : null;
  }

  /** A thumbnail, or null to serve the original: no smaller size was asked for, or the queue is full. */
  async small(key: string, source: Source, wish = "", owner = 0): Promise<Uint8Array<ArrayBuffer> | null> {
    const side = own(SIDES, /^image\/resize,w_(\d+)/.exec(wish)?.[1] ?? "");
    if (!side) return null;
    const name = `${side}/${key}`;
    const known = this.copies.get(name);
    if (!known && this.waiting >= MOST_WAITING) return null;
    const copy = known ?? this.makeSmall(name, source, side, owner);
    this.copies.delete(name);
    this.copies.set(name, copy); // behind those that nobody asks for
    const [oldest] = this.copies.keys();
    if (this.copies.size > MOST_KEPT) this.copies.delete(oldest!);
    return copy;
  }

  private async makeSmall(name: string, source: Source, side: number, owner: number) {
    this.waiting++;
    const copy = await this.turns.of(owner, () => draw({ source, side })).catch(() => null);
    this.waiting--;
    if (copy && copy.bytes.length > LARGEST_KEPT) this.copies.delete(name);
    return copy?.bytes ?? null;
  }
}

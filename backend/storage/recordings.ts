import { createReadStream } from "node:fs";
import { open } from "node:fs/promises";
import type { Source } from "./photos.ts";

/*
 * Sounds and videos are shown as they were recorded, without the traces that `traces.ts` takes out: nothing here can decode them. But some
 * of 20 kB end the app that opens them, as the tables of an MP4 can claim any number of pictures, and a player makes a list of them all
 * before it shows the first.
 */

/** Several hours of them. */
const MOST_SAMPLES = 2_000_000;
/** What an MP4 has besides pictures and sounds, in bytes and in parts: those of a live recording are many. */
const MOST_TABLES = 8_000_000;
export const MOST_PARTS = 20_000;

/**
 * How many pictures and sounds the tables claim; an edit may repeat all of them. Where samples are raw, players believe what a chunk claims
 * to hold, and take a thousand of them for one.
 */
function claimed(tables: Buffer): number {
  const numberAt = (at: number) => (at + 4 <= tables.length ? tables.readUInt32BE(at) : 0);
  let [samples, edits, chunks, inChunk, room] = [0, 1, 0, 0, tables.length];
  for (const { 0: name, index } of tables.toString("latin1").matchAll(/stsz|stz2|trun|elst|stco|co64|stsc/g)) {
    const count = numberAt(index + (name === "stsz" || name === "stz2" ? 12 : 8));
    if (name === "elst") edits = Math.max(edits, count);
    else if (name === "stco" || name === "co64") chunks += count;
    else if (name !== "stsc") samples += count;
    else {
      room -= 12 * count;
      if (room < 0) return Number.POSITIVE_INFINITY;
      for (let nth = 0; nth < count; nth++) inChunk = Math.max(inChunk, numberAt(index + 16 + 12 * nth));
    }
  }
  return samples * edits + (chunks * inChunk) / 1_000;
}

/** Its bytes, one piece after the other. */
export const piecesOf = (source: Source): AsyncIterable<Uint8Array> | Uint8Array[] =>
  typeof source === "string" ? createReadStream(source) : [source];

/** To read here and there in it. */
export async function opened(source: Source) {
  const file = typeof source === "string" ? await open(source) : null;
  return {
    async read(from: number, length: number) {
      if (!file) return Buffer.from(source.slice(from, from + length) as Uint8Array);
      const { buffer, bytesRead } = await file.read(Buffer.alloc(length), 0, length, from);
      return buffer.subarray(0, bytesRead);
    },
    close: async () => file?.close(),
  };
}
export type Read = Awaited<ReturnType<typeof opened>>["read"];

/** Whether a player can open it without harm; one that `isMp4` by its name has to be whole. */
export async function isPlayable(source: Source, size: number, isMp4: boolean): Promise<boolean> {
  const { read, close } = await opened(source);
  try {
    const tables: Buffer[] = [];
    let [room, parts] = [MOST_TABLES, 0];
    for (let at = 0; at + 8 <= size; parts++) {
      const head = await read(at, 16);
      const [short, kind] = [head.readUInt32BE(0), head.toString("latin1", 4, 8)];
      const length = short === 1 && head.length === 16 ? Number(head.readBigUInt64BE(8)) : short || size - at;
      if (length < 8 || at + length > size) {
        if (!/^[a-z]{4}$/.test(kind)) break; // no MP4, or what some cameras put behind theirs
        return false;
      }
      if (kind !== "mdat") {
        room -= length;
        if (room < 0 || parts > MOST_PARTS) return false;
        tables.push(await read(at, length));
      }
      at += length;
    }
    // Players go by what a file holds, not by its name.
    if (parts === 0) return !isMp4;
    const all = Buffer.concat(tables);
    return all.includes("moov") && claimed(all) <= MOST_SAMPLES;
  } finally {
    await close();
  }
}

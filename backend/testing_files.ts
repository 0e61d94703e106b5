/* Small files for tests, which claim as much as one likes: most of it would end whoever opens them. */

const u16 = (number: number) => [number >> 8, number & 255];
const u32 = (number: number) => [...u16(number >>> 16), ...u16(number & 0xffff)];
const joined = (...parts: (Uint8Array | readonly number[])[]): Uint8Array<ArrayBuffer> =>
  new Uint8Array(Buffer.concat(parts.map((part) => Buffer.from(part))));

/** A grey JPEG that goes over its picture as often as one likes, in 30 bytes each time. */
export function jpegOfScans(width: number, height: number, count: number): Uint8Array<ArrayBuffer> {
  const part = (marker: number, ...bytes: number[]) => [0xff, marker, ...u16(bytes.length + 2), ...bytes];
  const oneCode = (kind: number, symbol: number) => [kind << 4, 1, ...Array<number>(15).fill(0), symbol];
  const blocks = Math.ceil(width / 8) * Math.ceil(height / 8);
  const scan = [...part(0xda, 1, 1, 0, 1, 63, 0), ...Array<number>(Math.ceil((blocks / 16_384) * (15 / 8))).fill(0)];
  return joined(
    [
      0xff,
      0xd8,
      ...part(0xdb, 0, ...Array<number>(64).fill(16)),
      ...part(0xc2, 8, ...u16(height), ...u16(width), 1, 1, 17, 0),
    ],
    [...part(0xc4, ...oneCode(0, 0), ...oneCode(1, 0xe0)), ...part(0xda, 1, 1, 0, 0, 0, 0)],
    new Uint8Array(Math.ceil(blocks / 8)),
    ...Array<number[]>(count).fill(scan),
    [0xff, 0xd9],
  );
}

/** A GIF of many frames, each of one dot. */
export function gifOfFrames(width: number, height: number, count: number): Uint8Array<ArrayBuffer> {
  const little = (number: number) => u16(number).reverse();
  const size = [...little(width), ...little(height)];
  const frame = [0x21, 0xf9, 4, 4, 2, 0, 0, 0, 0x2c, 0, 0, 0, 0, 1, 0, 1, 0, 0, 2, 2, 0x4c, 1, 0];
  const frames = Buffer.alloc(count * frame.length, Buffer.from(frame));
  return joined(Buffer.from("GIF89a"), [...size, 0x80, 0, 0, 0xcc, 0x33, 0x33, 0, 0, 0], frames, [0x3b]);
}

const box = (kind: string, ...parts: (Uint8Array | readonly number[])[]) => {
  const inside = joined(...parts);
  return joined([...u32(inside.length + 8), ...Buffer.from(kind)], inside);
};

/** The frame of an MP4 whose tables claim so many pictures, and to show all of them so often. */
export const mp4Of = (samples: number, edits = 1): Uint8Array<ArrayBuffer> =>
  joined(
    box("ftyp", Buffer.from("isom")),
    box("moov", box("elst", [...u32(0), ...u32(edits)]), box("stsz", [...u32(0), ...u32(1), ...u32(samples)])),
    box("mdat", [1, 2, 3]),
  );

/** The same of a sound that has so many raw samples in each of its chunks. */
export const soundOf = (chunks: number, samples: number): Uint8Array<ArrayBuffer> =>
  joined(
    box("ftyp", Buffer.from("isom")),
    box("moov", box("stsc", [0, 1, 1, samples, 1].flatMap(u32)), box("stco", [...u32(0), ...u32(chunks)])),
  );

/** A video as phones and drones write it: `where` it was filmed stands in each place that one of them has for that. */
export function filmedAt(where: string, seen: Uint8Array, heard: Uint8Array): Uint8Array<ArrayBuffer> {
  const text = Buffer.from(where);
  const notes = [box("udta", box("loci", text)), box("meta", box("ilst", text))];
  const begin = joined(box("ftyp", Buffer.from("qt  ")), box("uuid", text), [0, 0, 0, 1], Buffer.from("mdat"));
  const data = [seen, text, heard];
  let at = begin.length + 8;
  const track = (kind: string, { length }: Uint8Array) => {
    const samples = [box("stsz", [0, 0, 2, length - 1, 1].flatMap(u32)), box("stsc", [0, 1, 1, 2, 1].flatMap(u32))];
    const tables = box("stbl", ...samples, box("stco", [0, 1, at].flatMap(u32)));
    at += length;
    return box("trak", ...notes, box("mdia", box("hdlr", u32(0), u32(0), Buffer.from(kind)), box("minf", tables)));
  };
  const tracks = data.map((part, nth) => track(["vide", "meta", "soun"][nth]!, part));
  return joined(begin, u32(0), u32(at - begin.length + 8), ...data, box("moov", ...notes, ...tracks), text);
}

/*
 * Builds a video and a small WebM that both hold a known place, runs them through `withoutTraces`,
 * and compares bytes: the place must vanish while length and media offsets stay the same.
 */
import { randomBytes } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { newFolder } from "../testing.ts";
import { filmedAt } from "../testing_files.ts";
import { withoutTraces } from "./traces.ts";

const HOME = "+31.3853+120.9537/";

test("a video tells nothing but what is seen and heard, which stays where it was", async () => {
  const file = join(newFolder(), "video");
  const [seen, heard] = [randomBytes(200_000), randomBytes(100_000)];
  const clean = async (video: Uint8Array<ArrayBuffer>) => {
    writeFileSync(file, video);
    // A path and a byte array must give equal copies. A null result would become an empty body and
    // fail the length check below.
    const copies = await Promise.all(
      [file, video].map(async (source) => new Response(await withoutTraces(source, video.length)).arrayBuffer()),
    );
    const [onDisk, inMemory] = copies.map((copy) => Buffer.from(copy));
    expect(onDisk!.equals(inMemory!)).toBe(true);
    return onDisk!;
  };
  const video = filmedAt(HOME, seen, heard);
  const copy = await clean(video);
  const places = (bytes: Uint8Array) => [seen, heard].map((part) => Buffer.from(bytes).indexOf(part));
  expect([copy.length, copy.includes(HOME), places(copy)]).toEqual([video.length, false, places(video)]);
  expect((await clean(new Uint8Array(copy))).equals(copy)).toBe(true); // a server that ended meanwhile does it once more
  const webm = (tags: string) =>
    new Uint8Array(
      Buffer.from(`1a45dfa380 1853806701ffffffffffffff ${tags} 1f43b67583aabbcc`.replaceAll(" ", ""), "hex"),
    );
  const text = Buffer.from(HOME).toString("hex");
  // The tags take 4 + 1 + 20 = 25 bytes, so free space of the same length replaces them: a 9-byte
  // head that claims 16, then 16 zeros. What follows doesn't move.
  expect(await clean(webm(`1254c36794 7373${text}`))).toEqual(
    Buffer.from(webm(`ec01000000000000 10${"00".repeat(16)}`)),
  );
});

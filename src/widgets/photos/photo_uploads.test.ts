/*
 * Checks how `PhotoUploads` counts its places and passes over failures, with a store whose uploads
 * stay pending until the test answers them. Each `finish` settles the upload that has waited
 * longest, so the order of the `store` calls decides which photo gets which address.
 */
import { expect, test } from "vitest";
import { VelmoraToast } from "../velmora_toast";
import { PhotoUploads } from "./photo_uploads";

const files = (...names: string[]) => names.map((name) => new File([], name));

/** Uploads that the test lets finish one by one. */
function heldUploads() {
  const answers: ((address: string) => void)[] = [];
  const store = () => new Promise<string>((resolve) => answers.push(resolve));
  const finish = (address: string) => {
    answers.shift()?.(address);
    // The timer fires after the pending promise callbacks, so `add` has already gone on to its
    // next file.
    return new Promise((resolve) => setTimeout(resolve));
  };
  return { store, finish };
}

test("what still runs takes its place: two ways of adding never pass the maximum", async () => {
  const { store, finish } = heldUploads();
  const photos = new PhotoUploads(2, store);
  const told: string[][] = [];
  photos.onChanged = (addresses) => told.push(addresses);

  const album = photos.add(files("a", "b", "c"));
  const camera = photos.add(files("d"));
  expect(photos.room).toBe(0);
  // Leaves 2 - 1 listed - 1 running = 0 places, so `album` stops before b.
  await finish("a");
  await finish("d");
  await Promise.all([album, camera]);
  expect(told).toEqual([["a"], ["a", "d"]]);
  expect(VelmoraToast.text).toBe("最多上传2张图片，已添加1张");

  photos.remove("a");
  expect(told.at(-1)).toEqual(["d"]);
  expect(photos.room).toBe(1);
});

test("a failed upload gives its place to the next photo", async () => {
  const { store, finish } = heldUploads();
  const photos = new PhotoUploads(1, store);
  const adding = photos.add(files("a", "b"));
  await finish("");
  await finish("b");
  await adding;
  expect(photos.addresses).toEqual(["b"]);
});

import { afterEach, expect, test, vi } from "vitest";
import { UploadUtils } from "@/utils/upload_utils";
import { PhotoUploads } from "./photo_uploads";

afterEach(() => vi.restoreAllMocks());

const files = (...names: string[]) => names.map((name) => new File([], name));

/** Uploads that the test lets finish one by one. */
function heldUploads() {
  const answers: ((address: string) => void)[] = [];
  vi.spyOn(UploadUtils, "uploadReport").mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  return (address: string) => {
    answers.shift()?.(address);
    return new Promise((resolve) => setTimeout(resolve));
  };
}

test("what still runs takes its place: two ways of adding never pass the maximum", async () => {
  const finish = heldUploads();
  const photos = new PhotoUploads(2);
  const told: string[][] = [];
  photos.onChanged = (addresses) => told.push(addresses);

  const album = photos.add(files("a", "b", "c"));
  const camera = photos.add(files("d"));
  expect(photos.room).toBe(0);
  await finish("a");
  await finish("d");
  await Promise.all([album, camera]);
  expect(told).toEqual([["a"], ["a", "d"]]);

  photos.remove("a");
  expect(told.at(-1)).toEqual(["d"]);
  expect(photos.room).toBe(1);
});

test("a failed upload gives its place to the next photo", async () => {
  const finish = heldUploads();
  const photos = new PhotoUploads(1);
  const adding = photos.add(files("a", "b"));
  await finish("");
  await finish("b");
  await adding;
  expect(photos.addresses).toEqual(["b"]);
});

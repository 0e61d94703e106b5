/*
 * Runs `pictures.prepare` in a real browser with a real worker, on pictures drawn here. `draw` and
 * `photo` make the input, `prepare` fixes the shorter side at 300 pixels, and `look` reads the
 * size, two corner colours and the raw text of what comes back. The red quarter shows which way a
 * picture has been turned. The last test is about `fetchWithProgress` instead, since upload
 * progress also needs a real browser.
 */
import { expect, test, vi } from "vitest";
import { fetchWithProgress } from "@/platform/network/fetch_with_progress";
import { pictures } from "./pictures";

/** Red at the left top; the rest is green, or can be seen through. */
async function draw(width: number, height: number, type: string, ground: "green" | "nothing" = "green") {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "lime";
  if (ground === "green") context.fillRect(0, 0, width, height);
  context.fillStyle = "red";
  context.fillRect(0, 0, width / 2, height / 2);
  return new File([await canvas.convertToBlob({ type })], "a", { type });
}

/** As a phone writes it that was held upright: lying, with a note to turn it, and one of the place. */
async function photo(width: number, height: number) {
  const drawn = await draw(width, height, "image/jpeg");
  const notes = "45786966000049492a0008000000010012010300010000000600000000000000";
  // The two bytes after the marker hold the segment's length, which counts themselves too: 64 hex
  // digits are 32 bytes, plus 2 makes 34.
  const segment = [
    0xff,
    0xe1,
    0,
    notes.length / 2 + 2,
    ...notes.match(/../g)!.map((byte) => Number.parseInt(byte, 16)),
  ];
  // The segment goes in right after the JPEG's first two bytes, its start marker.
  return new File([drawn.slice(0, 2), new Uint8Array(segment), drawn.slice(2)], "IMG.JPG", { type: "image/jpeg" });
}

const prepare = (file: File) => pictures.prepare(file, 300, new AbortController().signal);

async function look(file: File | null) {
  const picture = await createImageBitmap(file!);
  const context = new OffscreenCanvas(picture.width, picture.height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  // Each channel is rounded to 0 or 1, so that the small colour shifts of JPEG compression don't
  // matter.
  const at = (x: number, y: number) => [...context.getImageData(x, y, 1, 1).data].map((part) => Math.round(part / 255));
  const { width, height } = picture;
  return { size: [width, height], leftTop: at(9, 9), rightTop: at(width - 9, 9), text: await file!.text() };
}

test("a photo is turned upright and made smaller, and does not tell where it was taken", async () => {
  const large = await photo(800, 600);
  expect(await large.text()).toContain("Exif");
  const sent = await look(await prepare(large));
  // Turned upright, 800 x 600 is 600 x 800; the scale is 300 / 600 = 0.5, which gives 300 x 400.
  // The red corner moves from left top to right top.
  expect(sent).toMatchObject({ size: [300, 400], leftTop: [0, 1, 0, 1], rightTop: [1, 0, 0, 1] });
  expect(sent.text).not.toContain("Exif");

  // Upright this one is 300 x 400 already, so its scale is 1. It is drawn again only because of
  // its metadata.
  const small = await look(await prepare(await photo(400, 300)));
  expect(small).toMatchObject({ size: [300, 400], rightTop: [1, 0, 0, 1] });
  expect(small.text).not.toContain("Exif");
});

test("a long screenshot stays readable, a transparent picture transparent, a small one as it is", async () => {
  // The limit of 300 holds for the shorter side, so the length of 3000 is kept.
  expect((await look(await prepare(await draw(300, 3000, "image/png")))).size).toEqual([300, 3000]);
  const clear = await prepare(await draw(600, 600, "image/png", "nothing"));
  expect(clear?.type).toBe("image/png");
  expect(await look(clear)).toMatchObject({ size: [300, 300], leftTop: [1, 0, 0, 1], rightTop: [0, 0, 0, 0] });
  // Small, light and without metadata: the very bytes come back, not a new drawing of them.
  const small = await draw(200, 200, "image/jpeg");
  expect(await (await prepare(small))?.text()).toBe(await small.text());
});

test("a kind that not every phone shows goes out as one that all do", async () => {
  const head = "424d3a0000000000000036000000280000000100000001000000010018000000000004000000";
  const bitmap = new Uint8Array(58);
  bitmap.set(head.match(/../g)!.map((byte) => Number.parseInt(byte, 16)));
  // BMP is not among the kinds that may stay, so even this tiny picture is redrawn; being opaque
  // and no PNG, it becomes a JPEG.
  const sent = await prepare(new File([bitmap], "a.bmp", { type: "image/bmp" }));
  expect([sent?.name, sent?.type]).toEqual(["picture.jpg", "image/jpeg"]);
});

test("what is no picture gives nothing, and the next one is read all the same; one that is called off ends", async () => {
  // The second waits in the queue behind the first, whose failure the worker answers with null.
  const results = [prepare(new File(["<script>"], "a.jpg", { type: "image/jpeg" })), prepare(await photo(40, 30))];
  expect(await Promise.all(results)).toEqual([null, expect.any(File)]);
  // A signal that has ended already throws before a worker is made, and such an error is not
  // retried.
  await expect(pictures.prepare(await photo(40, 30), 300, AbortSignal.abort())).rejects.toThrow();
});

test("a picture is read though its script did not come at first; without a network that is said", async () => {
  let lost = 1;
  const { Worker } = globalThis;
  const lose = class extends Worker {
    constructor(url: URL, options: WorkerOptions) {
      // While `lost` is above 0, the worker gets an address that holds no script, which sets off
      // its `onerror`. With 1, the first try fails and the second works.
      super(lost-- > 0 ? "data:," : url, options);
    }
  };
  vi.stubGlobal("Worker", lose);
  expect(await prepare(await photo(40, 30))).toBeInstanceOf(File);
  // Two pauses allow three tries in all, so three losses use them up and the error reaches the
  // caller.
  lost = 3;
  await expect(prepare(await photo(40, 30))).rejects.toThrow("网络连接失败，请检查网络");
  vi.unstubAllGlobals();
});

test("the browser tells how much of a file has gone out", async () => {
  const told: number[] = [];
  const request = new Request("/nowhere", { method: "PUT", body: new Blob([new Uint8Array(2_000_000)]) });
  const response = await fetchWithProgress(request, (part) => told.push(part));
  // A refusal by status still resolves, and the last report is 1, the whole body.
  expect([response.ok, told.at(-1)]).toEqual([false, 1]);
});

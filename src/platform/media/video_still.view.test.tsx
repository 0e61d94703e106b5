/*
 * Records a short video from a canvas that changes colour before the first second, then checks the
 * colour of the still.
 */
import { expect, test } from "vitest";
import { pause } from "@/core/pause";
import { takeStill } from "./video_still";

test("a video is shown by its picture at one second", async () => {
  const canvas = document.createElement("canvas");
  const context = canvas.getContext("2d")!;
  const recorder = new MediaRecorder(canvas.captureStream(30));
  const taken = new Promise<Blob>((resolve) => (recorder.ondataavailable = ({ data }) => resolve(data)));
  recorder.start();
  // Red lasts about 5 x 30 = 150 ms and green a further 1200 ms, so one second falls well within
  // the green.
  for (const [colour, frames] of [
    ["red", 5],
    ["lime", 40],
  ] as const) {
    for (let frame = 0; frame < frames; frame++) {
      context.fillStyle = colour;
      context.fillRect(0, 0, canvas.width, canvas.height);
      await pause(30);
    }
  }
  recorder.stop();
  const still = await takeStill(new File([await taken], "a.webm"));

  const seen = new OffscreenCanvas(1, 1).getContext("2d")!;
  seen.drawImage(await createImageBitmap(still), 0, 0);
  const [red, green] = seen.getImageData(0, 0, 1, 1).data;
  // Only compares the channels, since compression alters exact values.
  expect(green).toBeGreaterThan(red!);
});

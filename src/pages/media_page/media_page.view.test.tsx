/*
 * Drives the picture viewer and the video player with simulated touches and reads the outcome from
 * the page itself: the group label tells which picture is shown, the measured image width tells
 * the zoom, and the video element tells whether it plays. Within a test the steps build on each
 * other, since each gesture starts from the zoom and picture the one before has left.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { eventually } from "@/testing/eventually";
import { fingers, openPage, still, touch } from "@/testing/phone";
import { PictureViewerBinding } from "./picture_viewer_view";
import { VideoPlayerBinding } from "./video_player_view";

const square = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><path fill="#fff" d="M0 0h300v300H0z"/></svg>')}`;
const shown = (number: number) => page.getByRole("group", { name: `第${number}张，共2张` });
/**
 * Relative to the body's width, so 1 is a picture as wide as the page and 2.5 one enlarged two and
 * a half times.
 */
const widthOf = (number: number) =>
  document.querySelectorAll("img")[number - 1]!.getBoundingClientRect().width / document.body.clientWidth;

/**
 * One decimal means a tolerance of 0.05: for 0.8, widths between 0.75 and 0.85 pass.
 */
const zoomed = (number: number, width: number) => eventually(() => expect(widthOf(number)).toBeCloseTo(width, 1));
const swipe = (from: number, to: number) => fingers([[from, 400]], [[to, 400]]);
const pinch = (from: [number, number], to: [number, number]) =>
  fingers(
    [
      [from[0], 400],
      [from[1], 400],
    ],
    [
      [to[0], 400],
      [to[1], 400],
    ],
  );

test("pictures: a swipe turns, a pinch stays between 0.8 and 5 times, an enlarged one turns only from its edge", async () => {
  await openPage(PictureViewerBinding, { urls: [square, square], index: 0 });
  await expect.element(shown(1)).toBeVisible();

  await pinch([180, 200], [20, 370]); // 17 times
  await zoomed(1, 5);
  await swipe(350, 20);
  await expect.element(shown(1)).toBeVisible();
  // The fingers go from 340 apart to 10, which would shrink 5 to about 0.15; it has to stop at
  // 0.8.
  await pinch([20, 360], [185, 195]);
  await zoomed(1, 0.8);

  await swipe(300, 100);
  await expect.element(shown(2)).toBeVisible();
  await zoomed(1, 1);
  // There is no third picture, so the second has to stay.
  await swipe(300, 100);
  await expect.element(shown(2)).toBeVisible();
  await userEvent.keyboard("{ArrowLeft}");
  await expect.element(shown(1)).toBeVisible();

  await still();
  const now = Date.now();
  // Two taps of 50 ms, the second starting 100 ms after the first ends, enlarge to 2.5.
  for (const time of [0, 150]) {
    await touch("touchStart", [[187, 400]], now + time);
    await touch("touchEnd", [], now + time + 50);
  }
  await zoomed(1, 2.5);
  await swipe(350, 20); // farther than to its edge
  await expect.element(shown(1)).toBeVisible();
  await still();
  await swipe(350, 150);
  await expect.element(shown(2)).toBeVisible();
});

test("a pinch enlarges also with one finger on the strip at the edge, whichever comes first", async () => {
  await openPage(PictureViewerBinding, { urls: [square, square], index: 0 });
  // From 100 apart to 200 is twice the size; the next pinch halves it again with the fingers in
  // the other order.
  await pinch([5, 105], [5, 205]);
  await zoomed(1, 2);
  await pinch([205, 5], [105, 5]);
  await zoomed(1, 1);
  await expect.element(shown(1)).toBeVisible();
});

test("a video whose page closes before it is ready does not start playing", async () => {
  // A MediaSource that gets no data keeps the video from ever being ready, while play() already
  // turns paused to false.
  await openPage(VideoPlayerBinding, { url: URL.createObjectURL(new MediaSource()) });
  await eventually(() => expect(document.querySelector("video")?.paused).toBe(false));
  const video = document.querySelector("video")!;
  navigator.page!.close();
  await eventually(() => expect(video.paused).toBe(true));
});

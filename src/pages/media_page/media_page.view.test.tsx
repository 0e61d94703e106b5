import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { eventually } from "@/testing/eventually";
import { fingers, openPage } from "@/testing/phone";
import { PictureViewerBinding } from "./picture_viewer_binding";
import { VideoPlayerBinding } from "./video_player_binding";

const square = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><path fill="#fff" d="M0 0h300v300H0z"/></svg>')}`;
const shown = (number: number) => page.getByRole("group", { name: `第${number}张，共2张` });
const widthOf = (number: number) =>
  document.querySelectorAll("img")[number - 1]!.getBoundingClientRect().width / document.body.clientWidth;

test("pictures: a swipe turns, a pinch stays between 0.8 and 5 times, an enlarged one turns only from its edge", async () => {
  await openPage(PictureViewerBinding, { urls: [square, square] });
  await expect.element(shown(1)).toBeVisible();

  await fingers(
    [
      [180, 400],
      [200, 400],
    ],
    [
      [10, 400],
      [370, 400],
    ],
  ); // 18 times
  await eventually(() => expect(widthOf(1)).toBeCloseTo(5, 1));
  await fingers([[300, 400]], [[100, 400]]);
  await expect.element(shown(1)).toBeVisible();
  await fingers(
    [
      [20, 400],
      [360, 400],
    ],
    [
      [185, 400],
      [195, 400],
    ],
  );

  await eventually(() => expect(widthOf(1)).toBeCloseTo(0.8, 1));

  await fingers([[300, 400]], [[100, 400]]);
  await expect.element(shown(2)).toBeVisible();
  await eventually(() => expect(widthOf(1)).toBeCloseTo(1, 1));
  await fingers([[300, 400]], [[100, 400]]);
  await expect.element(shown(2)).toBeVisible();
  await userEvent.keyboard("{ArrowLeft}");
  await expect.element(shown(1)).toBeVisible();
});

test("a video whose page closes before it is ready does not start playing", async () => {
  await openPage(VideoPlayerBinding, { url: URL.createObjectURL(new MediaSource()) });
  await eventually(() => expect(document.querySelector("video")?.paused).toBe(false));
  const video = document.querySelector("video")!;
  navigator.page!.close();
  await eventually(() => expect(video.paused).toBe(true));
});

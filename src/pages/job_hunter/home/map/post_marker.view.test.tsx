/*
 * Draws a selected marker on a map in a real browser and probes single points with
 * elementFromPoint, because what takes a tap depends on layout and pointer-events.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { PostInfoModel } from "@/model/post_info_model";
import { MapView } from "@/platform/map/map_view";
import { draw, still } from "@/testing/phone";
import { PostMarker } from "./post_marker";

const HERE = { latitude: 39.5383, longitude: 116.6835 };

test("the selected post takes taps on its label and its pin, and leaves those around them to its neighbours", async () => {
  const post = new PostInfoModel({ id: 1, corporationName: "某某科技有限公司" });
  const element = <PostMarker post={post} isSelected aside={0} />;
  draw(<MapView camera={{ ...HERE, zoom: 17 }} markers={[{ id: 1, position: HERE, element, onTap: () => {} }]} />);
  const marker = page.getByRole("button", { name: "某某科技" });
  await expect.element(marker).toBeVisible();
  await still();
  // The text sits in a span; its parent is the whole label box, with the see-through margin around
  // the red.
  const label = page.getByText("某某科技").element().parentElement!.getBoundingClientRect();
  const pin = marker.element().querySelector("img")!.getBoundingClientRect();
  const takes = (x: number, y: number) => marker.element().contains(document.elementFromPoint(x, y));
  const [x, y] = [pin.x + pin.width / 2, pin.y + pin.height / 2];
  expect([takes(label.left + 10, label.top + 25), takes(label.right - 10, label.top + 25), takes(x, y)]).toEqual([
    true,
    true,
    true,
  ]);
  // 30 px to either side of the pin's middle is past its edges, and 2 px below the label's top is
  // still above the part that takes taps.
  expect([takes(x - 30, y), takes(x + 30, y), takes(x, label.top + 2)]).toEqual([false, false, false]);
});

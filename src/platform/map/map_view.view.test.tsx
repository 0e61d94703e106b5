/*
 * Drives `MapView` in a real browser and judges it by what is on the screen and which listeners
 * were called. Before each test a new root draws one marker at the centre of the map, and calls
 * made while it settles are forgotten. Tests then draw again with another camera or position, or
 * move a finger, and poll, since moves are animated. The last group swaps the tile source and
 * works out from the tile images which place is really shown.
 */
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { fingers, type Point } from "@/testing/phone";
import { followEnlargement } from "@/widgets/taps/enlarged_page";
import { fromChinese } from "../location/chinese_grid";
import { LocationUtils } from "./location_utils";
import { type MapCamera, MapView } from "./map_view";

const HERE = { latitude: 39.5383, longitude: 116.6835 };
/**
 * A thousandth of a degree further east: about 86 metres, or 93 pixels at zoom 17 (256 × 2^17 /
 * 360 × 0.001).
 */
const EAST = { latitude: 39.5383, longitude: 116.6845 };

let root: Root;
const told = { onMoveStart: vi.fn(), onCameraSettled: vi.fn(), onTap: vi.fn(), onTapMarker: vi.fn() };
const { onTapMarker, ...events } = told;

/**
 * Renders into the same root, so a second call updates the mounted map. The marker's constant id
 * is its React key, which is why its element survives a change of position.
 */
const draw = (camera: MapCamera, position = HERE) =>
  root.render(
    <MapView
      {...events}
      camera={camera}
      markers={[{ id: 7, position, element: <span className="block size-30">公司</span>, onTap: onTapMarker }]}
    />,
  );

beforeEach(async () => {
  document.body.innerHTML = '<div id="phone"></div>';
  root = createRoot(document.getElementById("phone")!);
  draw({ ...HERE, zoom: 17 });
  await expect.element(marker()).toBeVisible();
  for (const listener of Object.values(told)) listener.mockClear();
});
afterEach(() => root.unmount());

const marker = () => page.getByRole("button", { name: "公司" });
const middle = [innerWidth / 2, innerHeight / 2] as const;
/** How far from the middle of the map the marker's foot stands. */
const offset = () => {
  // A marker stands on the middle of its lower edge, so the bottom is measured and not the centre.
  const { left, width, bottom } = marker().element().getBoundingClientRect();
  return { x: left + width / 2 - middle[0], y: bottom - middle[1] };
};
const expectInMiddle = () => expect(Math.hypot(offset().x, offset().y)).toBeLessThan(1);

test("a marker stands on its place, follows it as the same element, and is tapped without the map", async () => {
  expectInMiddle();
  const element = marker().element();
  await userEvent.click(marker());
  expect([onTapMarker, told.onTap].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);

  draw({ ...HERE, zoom: 17 }, EAST);
  await expect.poll(() => offset().x).toBeGreaterThan(80);
  expect(marker().element()).toBe(element);
});

test("the map goes where it is told, without taking that for the user's hand", async () => {
  draw({ ...EAST, zoom: 17 });
  await expect.poll(() => told.onCameraSettled.mock.calls.length).toBe(1);
  expect(told.onCameraSettled.mock.lastCall![0].longitude).toBeCloseTo(EAST.longitude, 4);
  draw({ ...EAST, zoom: 16 });
  draw({ ...HERE, zoom: 18 }); // overtakes a change of zoom
  await expect.poll(() => told.onCameraSettled.mock.lastCall![0].zoom).toBe(18);
  expectInMiddle();
  // Seven levels out is more than `moveTo` animates, so the map jumps and hides its markers until
  // the streets are loaded or a second has passed.
  draw({ ...HERE, zoom: 11 }); // a leap
  await expect.poll(() => told.onCameraSettled.mock.lastCall![0].zoom).toBe(11);
  await expect.element(marker()).toBeVisible();
  expect(told.onMoveStart).not.toHaveBeenCalled();
});

test("on an enlarged page the fingers are the page's, which could not be made smaller again", async () => {
  followEnlargement();
  const scale = vi.spyOn(visualViewport!, "scale", "get").mockReturnValue(2);
  // Mocking the scale fires no event, so the resize is sent by hand, here and after the restore.
  visualViewport!.dispatchEvent(new Event("resize"));
  const ground = document.querySelector(".leaflet-container")!;
  expect(getComputedStyle(ground).touchAction).toBe("auto");
  await fingers([middle.map((at) => at + 60) as Point], [[60, 60]]);
  scale.mockRestore();
  visualViewport!.dispatchEvent(new Event("resize"));
  expect([getComputedStyle(ground).touchAction, told.onMoveStart.mock.calls.length]).toEqual(["none", 0]);
});

test("a finger moves the map, also one that starts on a marker, and taps nothing", async () => {
  const [x, y] = [middle[0], middle[1] - 15]; // on the marker
  await fingers([[x, y]], [[x + 60, y - 80]]);
  await expect.poll(() => told.onCameraSettled.mock.calls.length).toBe(1);
  expect(told.onMoveStart).toHaveBeenCalledOnce();
  expect(offset().x).toBeGreaterThan(40);
  // The drag may end in a click on the marker, which `hasJustMoved` keeps from counting as a tap.
  expect([onTapMarker, told.onTap].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
});

describe("on tiles", () => {
  // The image is in the address itself, so no server is asked. The part after # holds the name by
  // which `mapGround` picks the grid, and the tile numbers that `inTheMiddle` reads back.
  const tiles = (source: string) => `data:image/gif;base64,R0lGODlhAQABAAAAACw=#${source}/{z}/{x}/{y}`;
  afterEach(() => EnvConfig.init());

  /** What the tiles have in the middle of the map. */
  const inTheMiddle = () => {
    const [tile] = document.querySelectorAll<HTMLImageElement>("img.leaflet-tile");
    const [z = 0, x = 0, y = 0] = tile!.src.split("/").slice(-3).map(Number);
    const { left, top, width } = tile!.getBoundingClientRect();
    // Shares of the world's width and height, from its north-western corner; 0.5 and 0.5 give
    // latitude 0 and longitude 0 below. The first tile will do even if it lies elsewhere, since
    // the fraction may be negative or above 1.
    const [east, south] = [(x + (middle[0] - left) / width) / 2 ** z, (y + (middle[1] - top) / width) / 2 ** z];
    return { latitude: (Math.atan(Math.sinh(Math.PI * (1 - 2 * south))) * 180) / Math.PI, longitude: east * 360 - 180 };
  };

  test.each([
    ["openstreetmap", fromChinese(HERE)],
    ["autonavi", HERE],
  ])("of %s each position is where these have it, and is told as Chinese maps do", async (source, there) => {
    // The tile source is read when the map is constructed, so the one already drawn has to go.
    root.unmount();
    Object.assign(EnvConfig.current, { mapTiles: tiles(source) });
    root = createRoot(document.getElementById("phone")!);
    draw({ ...HERE, zoom: 17 });
    await expect.element(marker()).toBeVisible();
    expectInMiddle();
    const shown = inTheMiddle();
    expect(
      LocationUtils.calculateDistance(shown.latitude, there.latitude, shown.longitude, there.longitude),
    ).toBeLessThan(2);

    draw({ ...EAST, zoom: 18.5 });
    await expect.poll(() => told.onCameraSettled.mock.lastCall?.[0].zoom).toBe(18.5);
    const settled = told.onCameraSettled.mock.lastCall![0];
    // Both sources must report the same coordinates: on OpenStreetMap tiles the projection
    // converts the centre back to the Chinese grid.
    expect(
      LocationUtils.calculateDistance(settled.latitude, EAST.latitude, settled.longitude, EAST.longitude),
    ).toBeLessThan(0.5);
  });
});

import { metresBetween } from "@/actions/distance";
import type { MapCamera, MapPosition } from "@/platform/map/map_view";

/** How far from its middle the map is surely to be seen, in pixels. */
const REACH = 150;
const LABEL_REACH = 75;
const [FARTHEST, CLOSEST] = [9, 18];
/** Metres; what lies nearer than this lies here. */
const HERE = 200;

/** Metres at zoom 0 from the middle to the reach. */
const reachAt = ({ latitude }: MapPosition, reach = REACH) => reach * 156_543 * Math.cos((latitude * Math.PI) / 180);

export const isInSight = (camera: MapCamera, place: MapPosition, reach = REACH) =>
  metresBetween(camera, place) < reachAt(camera, reach) / 2 ** camera.zoom;

/** Whether the label of a place is neither cut off by the edges nor covered by the cards. */
export const isLabelInSight = (camera: MapCamera, place: MapPosition) => isInSight(camera, place, LABEL_REACH);

/** Whether any map around here shows the place. */
export const isInReach = (here: MapPosition, place: MapPosition) => isInSight({ ...here, zoom: FARTHEST }, place);

/** Looks at a place from as high as it takes to see the nearest of what lies around, and what is hardly farther. */
export function cameraAround(place: MapPosition, others: readonly MapPosition[]): MapCamera {
  const distances = others.map((other) => metresBetween(place, other));
  const nearest = distances.length > 0 ? Math.max(HERE, Math.min(...distances)) : HERE;
  const radius = Math.max(nearest, ...distances.filter((distance) => distance < 3 * nearest));
  const zoom = Math.log2(reachAt(place) / radius) - 0.1;
  return { ...place, zoom: Math.min(CLOSEST, Math.max(FARTHEST, zoom)) };
}

/** The label of the selected post and its pin, measured from the foot of the pin; a logo's size. With some air. */
const LABEL = { left: -86, right: 124, top: -84, bottom: -25 };
const LOGO = 46;

/** How far down a logo steps, or up, so that the label of the selected post does not cover it. */
export function stepAside(logo: MapPosition, selected: MapPosition, zoom: number): number {
  const pixels = (256 * 2 ** zoom) / 360;
  const x = (logo.longitude - selected.longitude) * pixels;
  const y = ((selected.latitude - logo.latitude) * pixels) / Math.cos((selected.latitude * Math.PI) / 180);
  if (x + LOGO / 2 < LABEL.left || x - LOGO / 2 > LABEL.right) return 0;
  const above = LABEL.top - y;
  const below = LOGO + (Math.abs(x) < LOGO ? 0 : LABEL.bottom) - y;
  if (above >= 0 || below <= 0) return 0;
  return below < -above ? below : above;
}

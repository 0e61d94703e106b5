import type { MapCamera, MapPosition } from "@/platform/map/map_view";
import { LocationUtils } from "@/utils/location_utils";

/** How far from its middle the map is surely to be seen, in pixels. */
const REACH = 150;
const LABEL_REACH = 90;
const [FARTHEST, CLOSEST] = [11, 18];

const metresOf = (from: MapPosition, to: MapPosition) =>
  LocationUtils.calculateDistance(from.latitude, to.latitude, from.longitude, to.longitude);

/** Metres at zoom 0 from the middle to the reach. */
const reachAt = ({ latitude }: MapPosition, reach = REACH) => reach * 156_543 * Math.cos((latitude * Math.PI) / 180);

export const isInSight = (camera: MapCamera, place: MapPosition, reach = REACH) =>
  metresOf(camera, place) < reachAt(camera, reach) / 2 ** camera.zoom;

/** Whether the label of a place is neither cut off by the edges nor covered by the cards. */
export const isLabelInSight = (camera: MapCamera, place: MapPosition) => isInSight(camera, place, LABEL_REACH);

/** Looks at a place from as high as it takes to see half of what lies around. */
export function cameraAround(place: MapPosition, others: readonly MapPosition[]): MapCamera {
  const distances = others.map((other) => metresOf(place, other)).sort((a, b) => a - b);
  const half = distances[Math.floor(distances.length / 2)] ?? 0;
  const zoom = Math.log2(reachAt(place) / Math.max(1, half));
  return { ...place, zoom: Math.min(CLOSEST, Math.max(FARTHEST, zoom)) };
}

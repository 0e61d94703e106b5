import { LocationUtils } from "@/platform/map/location_utils";
import type { Place } from "./directions";

/** Metres: from there something else is the nearest. */
const MOVED = 100;

export const metresBetween = (one: Place, other: Place): number =>
  LocationUtils.calculateDistance(one.latitude ?? 0, other.latitude ?? 0, one.longitude ?? 0, other.longitude ?? 0);

/** Whether a list of what is nearest would be another by now. Null is a place that nobody knew. */
export const isElsewhere = (now: Place | null, before: Place | null): boolean =>
  now !== null && (before === null || metresBetween(now, before) > MOVED);

/**
 * Great-circle distance by the haversine formula, on a sphere with the Earth's mean radius.
 */
const EARTH_RADIUS = 6_371_008.8;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

export const LocationUtils = {
  /** In metres. */
  calculateDistance(latitude1: number, latitude2: number, longitude1: number, longitude2: number): number {
    // A latitude of 91 counts as 90. Longitudes need no limit: the squared sine below repeats
    // every 360 degrees.
    const [from, to] = [latitude1, latitude2].map((latitude) => radians(Math.min(90, Math.max(-90, latitude))));
    const up = Math.sin((to! - from!) / 2) ** 2;
    const across = Math.sin(radians(longitude2 - longitude1) / 2) ** 2;
    return 2 * EARTH_RADIUS * Math.asin(Math.sqrt(up + Math.cos(from!) * Math.cos(to!) * across));
  },
};

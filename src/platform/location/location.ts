import { standIns } from "../stand_in/stand_ins";

/** What the phone knows of its place, in the Chinese grid: that of every map, address and distance here. */
export interface Place {
  latitude: number;
  longitude: number;
  accuracy: number;
}

const TIMEOUT = 10_000;

/**
 * Where the phone is now; null when it can't tell. An earlier fix would keep telling somebody who has just arrived that
 * they are still on the way.
 */
export async function locate(): Promise<Place | null> {
  const sent = await standIns.place();
  if (sent) return { ...sent, accuracy: 10 };
  // In China a browser's position lies half a kilometre beside the one on the map.
  const [coords, grids] = await Promise.all([fix(), import("gcoord").catch(() => null)]);
  if (!coords || !grids) return null;
  const { transform, WGS84, GCJ02 } = grids.default;
  const [longitude, latitude] = transform([coords.longitude, coords.latitude], WGS84, GCJ02);
  return { latitude, longitude, accuracy: coords.accuracy };
}

function fix(): Promise<GeolocationCoordinates | null> {
  return new Promise((resolve) => {
    if (typeof window === "undefined" || !window.navigator.geolocation) return resolve(null);
    // Some browsers never answer while their question to the user stands open.
    setTimeout(() => resolve(null), TIMEOUT + 1000);
    window.navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      () => resolve(null),
      { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: 0 },
    );
  });
}
